/*
 * Holds one shared texture for each icon, so that widgets can pick a field instead of spelling a
 * path. The named fields come from Sign, which only puts the folder before the name; callers that
 * know an icon by its name can use Sign directly and get a new Texture object with each call.
 * MouseRight is drawn from a path in code instead, filled in white like the others, so that the
 * tint set by a widget such as MapNode decides the colour.
 */
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>White icons, coloured where they are used.</summary>
public static class Icons
{
    /// <summary>
    /// Filled once, when the class is first used, and shared from then on, so set a tint on the
    /// widget that shows the icon. Sign("home") gives the path Icons/home. Sign does not check the
    /// name, so a changed string needs a matching texture in the content.
    /// </summary>
    public static readonly Texture
        Home = Sign("home"),
        Back = Sign("back"),
        Left = Sign("left"),
        Right = Sign("right"),
        Play = Sign("play"),
        Pause = Sign("pause"),
        Gear = Sign("gear"),
        Trophy = Sign("trophy"),
        Shop = Sign("shop"),
        Medal = Sign("medal"),
        Quest = Sign("quest"),
        Shirt = Sign("shirt"),
        Edit = Sign("edit"),
        Calendar = Sign("calendar"),
        Coin = Sign("coin"),
        Bolt = Sign("bolt"),
        Star = Sign("star"),
        Lock = Sign("lock"),
        Check = Sign("check"),
        Cross = Sign("cross"),
        Swap = Sign("swap"),
        Dice = Sign("dice"),
        Sound = Sign("sound"),
        Music = Sign("music"),
        Drag = Sign("drag"),
        Click = Sign("click"),
        Tap = Sign("tap"),
        Stick = Sign("stick"),
        Globe = Sign("globe"),
        Info = Sign("info"),
        Bulb = Sign("bulb"),
        Sun = Sign("sun"),
        Rain = Sign("rain"),
        Snow = Sign("snow"),
        Clock = Sign("clock"),
        Stadium = Sign("stadium"),
        Ball = Sign("ball"),
        Boot = Sign("boot"),
        Shoot = Sign("shoot"),
        Pass = Sign("pass"),
        Sprint = Sign("sprint"),
        Trick = Sign("trick"),
        Tackle = Sign("tackle"),
        Glove = Sign("glove"),
        Target = Sign("target"),
        Repeat = Sign("repeat"),
        Gift = Sign("gift"),
        Team = Sign("team"),
        Table = Sign("table"),
        Bracket = Sign("bracket"),
        Whistle = Sign("whistle"),
        Crown = Sign("crown"),
        Up = Sign("up"),
        Down = Sign("down"),
        Flag = Sign("flag"),
        Eye = Sign("eye"),
        Fire = Sign("fire");

    /// <summary>A mouse with its right button highlighted.</summary>
    public static readonly Texture MouseRight = new Drawing("mouse-right", 48, 48,
    [
        new Stroke("M24 3A15 15 0 0 1 39 18V30A15 15 0 0 1 9 30V18A15 15 0 0 1 24 3ZM24 7A11 11 0 0 0 13 18V20H24Z"
            + "M13 24V30A11 11 0 0 0 35 30V24Z") { Fill = Colour.White },
    ]);

    /// <summary>An icon by the name used in the content.</summary>
    public static Texture Sign(string name) => new("Icons/" + name);
}
