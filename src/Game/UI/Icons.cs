using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>White shapes in a box of 48, tinted where they are used.</summary>
public static class Icons
{
    public static readonly Drawing Home = Shape("home", "M24 5 44 22v4h-5v16H28V30h-8v12H9V26H4v-4Z");
    public static readonly Drawing Back = Shape("back", "M20 7 4 24l16 17v-10h23V17H20Z");
    public static readonly Drawing Left = Shape("left", "M32 5 12 24l20 19Z");
    public static readonly Drawing Right = Shape("right", "M16 5 36 24 16 43Z");
    public static readonly Drawing Play = Shape("play", "M12 5 42 24 12 43Z");
    public static readonly Drawing Pause = Shape("pause", "M10 6h10v36H10ZM28 6h10v36H28Z");
    public static readonly Drawing Gear = Shape("gear", "M20 3h8l1.6 5.6 3.9 1.7 5.2-2.9 5.6 5.6-2.9 5.2 1.7 3.8L48 23.600v.8L43.100 26l-1.700 3.800 2.900 5.200-5.600 5.600-5.200-2.900-3.900 1.700L28 45h-8l-1.600-5.600-3.900-1.700-5.200 2.900L3.700 35l2.900-5.200L4.900 26 0 24.400v-.8L4.900 22l1.700-3.800L3.700 13l5.600-5.600 5.200 2.900 3.900-1.700ZM24 15.500a8.500 8.500 0 1 0 0 17 8.500 8.500 0 1 0 0-17Z");
    public static readonly Drawing Trophy = Shape("trophy", "M13 4h22v4h9v6c0 7-4 11-10 12-1.600 3.400-4 5.600-7 6.500V37h7v7H14v-7h7v-4.500c-3-.9-5.400-3.100-7-6.500C8 25 4 21 4 14V8h9ZM8.500 12.500V14c0 3.500 1.500 6 4.500 7.200V12.500ZM39.500 12.500H35v8.700c3-1.200 4.500-3.700 4.500-7.200Z");
    public static readonly Drawing Shop = Shape("shop", "M6 14h36l-3 30H9ZM15 18v3h4v-3ZM29 18v3h4v-3ZM15 14C15 7 18 3 24 3s9 4 9 11h-4.500c0-4.500-1.300-6.500-4.500-6.500s-4.500 2-4.500 6.500Z");
    public static readonly Drawing Medal = Shape("medal", "M8 2h12l4 8 4-8h12L31 18.500A14 14 0 1 1 17 18.500ZM24 21l-3 6.300-6.800.8 5 4.700-1.300 6.800L24 36.200l6.100 3.400-1.300-6.800 5-4.700-6.800-.8Z");
    public static readonly Drawing Quest = Shape("quest", "M10 6h6V3h16v3h6v38H10ZM18 7v4h12V7ZM14.500 26l6.500 6.500 13-13-3.200-3.200L21 26l-3.300-3.200Z");
    public static readonly Drawing Shirt = Shape("shirt", "M16 4c2 4.500 14 4.500 16 0l14 8-5 12-6-2v22H13V22l-6 2L2 12Z");
    public static readonly Drawing Edit = Shape("edit", "M34 4l10 10-6 6L28 10ZM25 13l10 10L16 42 4 44l2-12Z");
    public static readonly Drawing Calendar = Shape("calendar", "M6 8h8V3h5v5h10V3h5v5h8v36H6ZM11 19v20h26V19ZM15 23h7v6h-7ZM26 23h7v6h-7Z");
    public static readonly Drawing Coin = Shape("coin", "M24 3a21 21 0 1 0 0 42 21 21 0 1 0 0-42ZM15 14h7l4 13 4-13h6l-8 22h-5Z");
    public static readonly Drawing Bolt = Shape("bolt", "M28 2 8 27h13l-4 19 22-27H25Z");
    public static readonly Drawing Star = Shape("star", "M24 2l6.800 14.200L46 18.300 34.900 29.200 37.700 45 24 37.400 10.300 45l2.800-15.800L2 18.300l15.200-2.100Z");
    public static readonly Drawing Lock = Shape("lock", "M12 20v-6a12 12 0 0 1 24 0v6h4v24H8V20ZM18 20h12v-6a6 6 0 0 0-12 0ZM24 27a4 4 0 0 0-2 7.400V39h4v-4.600A4 4 0 0 0 24 27Z");
    public static readonly Drawing Check = Shape("check", "M18.500 41 3 25.500 9.500 19l9 9L38.500 8 45 14.500Z");
    public static readonly Drawing Cross = Shape("cross", "M11 4.500 24 17.500 37 4.500 43.500 11 30.500 24 43.500 37 37 43.500 24 30.500 11 43.500 4.500 37 17.500 24 4.500 11Z");
    public static readonly Drawing Plus = Shape("plus", "M19 5h10v14h14v10H29v14H19V29H5V19h14Z");
    public static readonly Drawing Swap = Shape("swap", "M14 4v8h28v7H14v8L2 15.500ZM34 21v8H6v7h28v8l12-11.500Z");
    public static readonly Drawing Dice = Shape("dice", "M6 6h36v36H6ZM15 11a4 4 0 1 0 0 8 4 4 0 1 0 0-8ZM33 11a4 4 0 1 0 0 8 4 4 0 1 0 0-8ZM24 20a4 4 0 1 0 0 8 4 4 0 1 0 0-8ZM15 29a4 4 0 1 0 0 8 4 4 0 1 0 0-8ZM33 29a4 4 0 1 0 0 8 4 4 0 1 0 0-8Z");
    public static readonly Drawing Sound = Shape("sound", "M4 17h9L25 6v36L13 31H4ZM30 15c5 4 5 14 0 18v-5c1.800-2.500 1.800-5.500 0-8ZM34 7c11 7 11 27 0 34v-5.600c6.500-6 6.500-16.800 0-22.800Z");
    public static readonly Drawing Music = Shape("music", "M16 8 42 3v30a7 6 0 1 1-5-5.800V13.500L21 16.600V38a7 6 0 1 1-5-5.800Z");
    public static readonly Drawing Swipe = Shape("swipe", "M20 18V7a4 4 0 0 1 8 0v13l12 3c3 .8 4 3 3.500 6L41 45H22L9 30c-2-3 2-6.500 5-4l6 4.500ZM4 13 14 4v5h3v8h-3v5ZM44 13 34 4v5h-3v8h3v5Z");
    public static readonly Drawing Tap = Shape("tap", "M19 22V12a4.500 4.500 0 0 1 9 0v11l11 3c3 .8 4 3 3.500 6L40 46H21L8 32c-2.500-3 2-7 5-4.500l6 4.500ZM10 14a13.500 13.500 0 0 1 27 0h-5a8.500 8.500 0 0 0-17 0Z");
    public static readonly Drawing Stick = Shape("stick", "M14 10h20c8 0 12 8 13 20 .8 9-7 12-12 5l-3-4H16l-3 4C8 42 .2 39 1 30 2 18 6 10 14 10ZM13 15v4H9v5h4v4h5v-4h4v-5h-4v-4ZM33 15.500a3 3 0 1 0 0 6 3 3 0 1 0 0-6ZM38 22a3 3 0 1 0 0 6 3 3 0 1 0 0-6Z");
    public static readonly Drawing Globe = Shape("globe", "M24 3a21 21 0 1 0 0 42 21 21 0 1 0 0-42ZM21.500 8.500v11h-7c1-6 3.500-10 7-11ZM26.500 8.500c3.500 1 6 5 7 11h-7ZM13 11c-1.500 2.500-2.600 5.300-3 8.500H7.800C8.600 16 10.500 13 13 11ZM35 11c2.500 2 4.400 5 5.200 8.500H38c-.4-3.200-1.500-6-3-8.500ZM7.800 28.500H10c.4 3.200 1.500 6 3 8.500-2.500-2-4.400-5-5.200-8.500ZM14.500 28.500h7v11c-3.500-1-6-5-7-11ZM26.500 28.500h7c-1 6-3.500 10-7 11ZM38 28.500h2.200C39.400 32 37.500 35 35 37c1.500-2.500 2.600-5.300 3-8.500Z");
    public static readonly Drawing Info = Shape("info", "M24 3a21 21 0 1 0 0 42 21 21 0 1 0 0-42ZM20.500 11h7v7h-7ZM20.500 21h7v16h-7Z");
    public static readonly Drawing Bulb = Shape("bulb", "M24 2a15 15 0 0 0-8 27.700V35h16v-5.300A15 15 0 0 0 24 2ZM17 38h14v3.500H27V46h-6v-4.500h-4Z");
    public static readonly Drawing Sun = Shape("sun", "M24 13a11 11 0 1 0 0 22 11 11 0 1 0 0-22ZM21.500 1h5v8h-5ZM21.500 39h5v8h-5ZM1 21.500h8v5H1ZM39 21.500h8v5h-8ZM6 9.500 9.500 6l5.700 5.700-3.500 3.500ZM32.800 36.300l3.500-3.500L42 38.500 38.500 42ZM38.500 6 42 9.500l-5.700 5.700-3.500-3.500ZM11.700 32.800l3.500 3.500L9.500 42 6 38.500Z");
    public static readonly Drawing Rain = Shape("rain", "M13 28a10 10 0 0 1-1-19.900A13 13 0 0 1 36 11a9 9 0 0 1 0 17ZM12 32h5l-4 12H8ZM23 32h5l-4 12h-5ZM34 32h5l-4 12h-5Z");
    public static readonly Drawing Snow = Shape("snow", "M21.7 24.0L26.3 24.0L26.3 2.0L21.7 2.0ZM24.0 13.0L30.5 6.5L33.5 9.5L24.0 18.5L14.5 9.5L17.5 6.5ZM22.9 22.0L25.1 26.0L44.2 15.0L41.9 11.0ZM33.5 18.5L42.4 20.9L41.3 25.0L28.8 21.2L31.8 8.5L35.9 9.6ZM25.1 22.0L22.9 26.0L41.9 37.0L44.2 33.0ZM33.5 29.5L35.9 38.4L31.8 39.5L28.8 26.8L41.3 23.0L42.4 27.1ZM26.3 24.0L21.7 24.0L21.7 46.0L26.3 46.0ZM24.0 35.0L17.5 41.5L14.5 38.5L24.0 29.5L33.5 38.5L30.5 41.5ZM25.2 26.0L22.8 22.0L3.8 33.0L6.1 37.0ZM14.5 29.5L5.6 27.1L6.7 23.0L19.2 26.8L16.2 39.5L12.1 38.4ZM22.9 26.0L25.1 22.0L6.1 11.0L3.8 15.0ZM14.5 18.5L12.1 9.6L16.2 8.5L19.2 21.2L6.7 25.0L5.6 20.9Z", evenOdd: false);
    public static readonly Drawing Clock = Shape("clock", "M24 3a21 21 0 1 0 0 42 21 21 0 1 0 0-42ZM21.500 11h5v11.500l8 6-3 4-10-7.500Z");
    public static readonly Drawing Stadium = Shape("stadium", "M4 14C4 8 44 8 44 14v20c0 7-40 7-40 0ZM10 16.500c3 3.500 25 3.500 28 0-3-2.500-25-2.500-28 0ZM10 24v9c1.500 1 3.500 1.700 6 2.200V26ZM21 26.500v9.300h6v-9.300ZM32 26v9.200c2.500-.5 4.500-1.200 6-2.200v-9Z");
    public static readonly Drawing Ball = Shape("ball", "M24 3a21 21 0 1 0 0 42 21 21 0 1 0 0-42ZM24 15l8.500 6.200L29.300 31H18.700l-3.200-9.800ZM22 7.500v4L13.500 17.600 9.800 16.400C12.500 11.700 16.900 8.400 22 7.500ZM26 7.500c5.100.9 9.500 4.200 12.200 8.900l-3.700 1.200L26 11.500ZM8 21.300l3.700 1.200L15 32.600 12.700 35.800C9.300 32 7.500 26.500 8 21.300ZM40 21.300c.5 5.200-1.300 10.700-4.700 14.500L33 32.600l3.300-10.100ZM18.500 35h11l2.300 3.200c-4.700 2.900-10.900 2.900-15.600 0Z");
    public static readonly Drawing Boot = Shape("boot", "M4 8c4 2 8 2 12-1l7 11 16 7c5 2 7 5 7 10H30l-2-3-3 3H4ZM5 38h6v5H5ZM14 38h6v5h-6ZM31 38h5v5h-5ZM39 38h5v5h-5Z");
    public static readonly Drawing Shoot = Shape("shoot", "M33 6a10 10 0 1 1 0 20 10 10 0 1 1 0-20ZM2 14h16v5H8ZM6 24h15l3 5H2ZM2 34h24l6-2 0 6H10Z");
    public static readonly Drawing Pass = Shape("pass", "M10 16a8 8 0 1 0 0 16 8 8 0 1 0 0-16ZM22 20h10v-9l14 13-14 13v-9H22Z");
    public static readonly Drawing Sprint = Shape("sprint", "M3 7h12l13 17L15 41H3l13-17ZM24 7h10l12 17-12 17H24l12-17Z");
    public static readonly Drawing Trick = Shape("trick", "M24 4C35 4 43 12 43 22h5L39 34 30 22h6c0-7-5-11-12-11-5 0-9 2.500-11 6L7 13C11 7.500 17 4 24 4ZM24 44C13 44 5 36 5 26H0L9 14l9 12h-6c0 7 5 11 12 11 5 0 9-2.500 11-6l6 4C37 40.500 31 44 24 44Z");
    public static readonly Drawing Tackle = Shape("tackle", "M9 4a5 5 0 1 1 0 10 5 5 0 1 1 0-10ZM4 17h10l8 10 22 8c2 1 3 3 2 6H30l-14-6L4 27ZM38 14a7 7 0 1 1 0 14 7 7 0 1 1 0-14Z");
    public static readonly Drawing Glove = Shape("glove", "M10 20V9a3.500 3.500 0 0 1 7 0v8h1V5.500a3.500 3.500 0 0 1 7 0V17h1V7a3.500 3.500 0 0 1 7 0v12h1v-6a3.300 3.300 0 0 1 6.600 0V28c0 6-3 9-6 11H14C11 36 10 33 8 30L4 24c-2-4 2.500-6.500 6-4ZM14 41h21v5H14Z");
    public static readonly Drawing Target = Shape("target", "M24 2a22 22 0 1 0 0 44 22 22 0 1 0 0-44ZM24 9a15 15 0 1 1 0 30 15 15 0 1 1 0-30ZM24 16a8 8 0 1 0 0 16 8 8 0 1 0 0-16Z");
    public static readonly Drawing Repeat = Shape("repeat", "M24 5c6 0 11 2.500 14.500 6.500L44 6v17H27l5.500-5.500C30.500 15 27.500 13.500 24 13.500a10.500 10.500 0 1 0 9.800 14.300l8 2.900A19 19 0 1 1 24 5Z");
    public static readonly Drawing Gift = Shape("gift", "M4 13h9C8 6 17 0 24 9c7-9 16-3 11 4h9v9H4ZM7 25h14v19H7ZM27 25h14v19H27Z");
    public static readonly Drawing Team = Shape("team", "M24 5a7 7 0 1 1 0 14 7 7 0 1 1 0-14ZM10 11a5.500 5.500 0 1 1 0 11 5.500 5.500 0 1 1 0-11ZM38 11a5.500 5.500 0 1 1 0 11 5.500 5.500 0 1 1 0-11ZM13 42V30c0-5 4-8 11-8s11 3 11 8v12ZM1 38V30c0-3.500 3-6 9-5.500-1 2-1.500 3.500-1.500 5.500v8ZM47 38V30c0-3.500-3-6-9-5.500 1 2 1.500 3.500 1.500 5.500v8Z");
    public static readonly Drawing Table = Shape("table", "M4 6h40v8H4ZM4 18h8v8H4ZM16 18h28v8H16ZM4 30h8v8H4ZM16 30h20v8H16Z");
    public static readonly Drawing Bracket = Shape("bracket", "M4 6h16v8H4ZM4 34h16v8H4ZM22 8h8v12h14v8H30v12h-8v-5h3V13h-3Z");
    public static readonly Drawing Map = Shape("map", "M9 4a7 7 0 0 1 2.500 13.500v8.500h10.800a7 7 0 0 1 12.400-1.500l4 -5.500a7 7 0 1 1 4 3l-5 7a7 7 0 0 1-15.500 2H6.500V17.500A7 7 0 0 1 9 4Z", evenOdd: false);
    public static readonly Drawing Whistle = Shape("whistle", "M4 14h30l12 3v8l-12 1a14 14 0 1 1-26-4H4ZM21 22a7 7 0 1 0 0 14 7 7 0 1 0 0-14ZM20 3h5v7h-5ZM10 5l4-2 3 7h-5ZM32 3l4 2-4 6h-4Z");
    public static readonly Drawing Crown = Shape("crown", "M4 12l10 9L24 6l10 15 10-9-4 22H8ZM8 37h32v6H8Z");
    public static readonly Drawing Up = Shape("up", "M24 8 44 38H4Z");
    public static readonly Drawing Down = Shape("down", "M24 40 4 10h40Z");
    public static readonly Drawing ArrowUp = Shape("arrowup", "M24 4 42 24H31v20H17V24H6Z");
    public static readonly Drawing Cap = Shape("cap", "M6 6h36v26L24 44 6 32ZM31 18.500C29.500 14.800 26.500 13 23 13c-6 0-10 4.300-10 9.800S17 32.500 23 32.500c3.600 0 6.700-1.900 8.200-5.700l-5.200-2c-.6 1.500-1.600 2.300-3 2.300-2.500 0-4.200-1.800-4.200-4.400s1.700-4.300 4.200-4.300c1.300 0 2.300.7 2.900 2Z");
    public static readonly Drawing Flag = Shape("flag", "M7 3h6v3c8-4 14 5 29 0v24c-15 5-21-4-29 0v15H7Z");
    public static readonly Drawing Eye = Shape("eye", "M24 9c11 0 19 9 23 15-4 6-12 15-23 15S5 30 1 24C5 18 13 9 24 9ZM24 15a9 9 0 1 0 0 18 9 9 0 1 0 0-18ZM24 20a4 4 0 1 1 0 8 4 4 0 1 1 0-8Z");
    public static readonly Drawing Expand = Shape("expand", "M4 4h16v7H11v9H4ZM44 44H28v-7h9v-9h7Z");
    public static readonly Drawing Fire = Shape("fire", "M27 2c2 8 13 13 13 26 0 10-7 18-16 18S8 38 8 29c0-6 3-10 6-14 1 3 2 5 4 6 0-8 3-14 9-19ZM24 27c-4 4-6 6-6 10a6 6 0 0 0 12 0c0-4-3-6-6-10Z");

    private static Drawing Shape(string name, string path, bool evenOdd = true) =>
        new("icon-" + name, 48, 48, [new Stroke(path) { Fill = Colour.White, EvenOdd = evenOdd }]);
}
