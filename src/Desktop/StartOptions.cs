using System.Globalization;
using Corvane.Dravolin.DevTools;

namespace Corvane.Dravolin.Desktop;

/// <summary>The command-line options. Players don't need them; tests, pictures and measurements do.</summary>
public sealed record StartOptions
{
    public string? Data { get; private set; }
    public (int Width, int Height) Size { get; private set; } = (1280, 720);
    public ulong? Seed { get; private set; }
    public (int Home, int Away)? Match { get; private set; }
    public int? Length { get; private set; }
    public bool CpuVsCpu { get; private set; }
    /// <summary>The same numbers as in the match settings. 0: any.</summary>
    public int Stadium { get; private set; }
    public int Weather { get; private set; }
    public bool Restarts { get; private set; }
    public string? Bot { get; private set; }
    public string? Controls { get; private set; }
    public bool Headless { get; private set; }
    public float Speed { get; private set; } = 1;
    public string? Input { get; private set; }
    public string? Record { get; private set; }
    public List<(string File, double Seconds)> Shots { get; } = [];
    public long? Frames { get; private set; }
    public double? Seconds { get; private set; }
    public bool UntilEnd { get; private set; }
    public string? Listen { get; private set; }
    public string? CloseUp { get; private set; }
    public string? Level { get; private set; }
    public (int Home, int Away)? AiTest { get; private set; }
    public int Generation { get; private set; } = 2;
    public bool Rewind { get; private set; }
    public string? Workshop { get; private set; }
    /// <summary>Output folder for tools.</summary>
    public string Out { get; private set; } = "workshop";
    public string? Screen { get; private set; }
    public string? Profile { get; private set; }
    public string? List { get; private set; }
    /// <summary>The date on which the game's calendar starts. It then advances with the time played.</summary>
    public DateTime? Date { get; private set; }
    public float Patience { get; private set; } = Spectator.UsualPatience;
    public bool Report { get; private set; }
    public bool CheckContent { get; private set; }

    /// <summary>Each run must be the same, so every frame takes exactly 1/60 s.</summary>
    public bool IsReproducible => Headless || Shots.Count > 0 || Frames != null || UntilEnd || Input != null || Listen != null;

    /// <summary>Always starts with the same seed and empty progress, so that a recording can be played again.</summary>
    public bool IsRepeatable => IsReproducible || Record != null;

    /// <summary>Somebody may point at the pitch with a finger or mouse. What he means depends on where players are drawn.</summary>
    public bool HasPointer => Input != null || Array.Exists(Pointers, hand => Bot?.EndsWith(hand, StringComparison.Ordinal) == true);
    private static readonly string[] Pointers = ["finger", "mouse", "swiper", "clicker"];

    /// <summary>The run must not change the player's own progress.</summary>
    public bool IsExperiment => Rewind || AiTest != null || Workshop != null || Generation != 2 || Bot != null || CpuVsCpu;

    private static readonly string[] Weathers = ["sun", "rain", "snow"];

    /// <summary>All options, in the order of the help.</summary>
    private static readonly Option[] All =
    [
        new("--data", "DIR", "keep progress in DIR", (o, words) => o.Data = Path.GetFullPath(words.Next("a folder"))),
        new("--size", "WxH", "window size", (o, words) => o.Size = SizeOf(words.Next("a size such as 1280x720"))
            ?? throw words.Lack("a size such as 1280x720")),
        new("--seed", "N", "random seed", (o, words) => o.Seed = (ulong)words.Whole("a whole number", 0, long.MaxValue)),
        new("--date", "2026-05-31[T18:30]", "date on which the game starts", (o, words) => o.Date = DayOf(words.Next("a date such as 2026-05-31"))
            ?? throw words.Lack("a date such as 2026-05-31 or 2026-05-31T18:30")),
        new("--profile", "NAME", "start with prepared progress: new, basics-done, everything ...",
            (o, words) => o.Profile = words.Next("the name of a profile")),
        new("--controls", "swipe|buttons", "what mouse and touch do", (o, words) => o.Controls = words.OneOf("swipe", "buttons")),

        new("--match", "HOMEID AWAYID", "straight into a match", (o, words) =>
            o.Match = ((int)words.Whole("two team ids", 1, 99999), (int)words.Whole("two team ids", 1, 99999))),
        new("--length", "1..5", "match length", (o, words) => o.Length = (int)words.Whole("a number from 1 to 5", 1, 5)),
        new("--cpu-vs-cpu", "", "the computer plays both sides", (o, _) => o.CpuVsCpu = true),
        new("--stadium", "1|2", "the round stadium, or the one with four stands; by default they take turns",
            (o, words) => o.Stadium = (int)words.Whole("1 or 2", 1, 2)),
        new("--weather", "sun|rain|snow", "weather of a match", (o, words) =>
            o.Weather = Array.IndexOf(Weathers, words.OneOf(Weathers)) + 1),
        new("--restarts", "", "the ball goes out every few seconds, then penalties: shows all cameras of a match within three minutes",
            (o, _) => o.Restarts = true),
        new("--patience", "SECONDS", "how long --cpu-vs-cpu watches line-ups and celebrations before it continues",
            (o, words) => o.Patience = (float)words.Number("a number of seconds", 0, 60)),
        new("--level", "NAME", "straight into a mini-game; several (A,B,C) for ten seconds each",
            (o, words) => o.Level = words.Next("the name of a level; --list levels prints them")),
        new("--screen", "NAME[:ID]", "straight to a screen of the menu; several (A,B,C) for three seconds each",
            (o, words) => o.Screen = words.Next("the name of a screen; --list screens prints them")),
        new("--list", "levels|screens|workshops", "print all names and exit",
            (o, words) => o.List = words.OneOf("levels", "screens", "workshops")),
        new("--bot", "STYLE", """
            a bot plays instead of you.
            In matches: idle, clumsy, good, passer, swiper ... (a wrong name lists all).
            In levels: idle, good (keys), presser (buttons on the screen) or swiper, also clumsy,
            middling, hopeless or wild, as in clumsy-swiper; everybody: all of them except idle;
            skills: clumsy, middling and good. The last two play all levels whose names begin with NAME.
            parrot: repeats the keys of its first good attempt, and should rarely win;
            holder: holds a button and never steers.
            Everywhere: clicker presses and drags at random;
            evening, evening-fair and evening-good play for two hours, from clumsy to well, and continue the progress in DIR;
            evening:copa only plays that competition
            """, (o, words) => o.Bot = words.Next("a style")),

        new("--ai-test", "HOMEID AWAYID", "two teams on the test pitch, and what they think (docs/test-pitch.md)", (o, words) =>
            o.AiTest = ((int)words.Whole("two team ids", 1, 99999), (int)words.Whole("two team ids", 1, 99999))),
        new("--generation", "1|2|3", "version of footballers and AI: the first, today's, or a single player of the next (test pitch only)",
            (o, words) => o.Generation = int.Parse(words.OneOf("1", "2", "3"), CultureInfo.InvariantCulture)),
        new("--rewind", "", "keep the last 40 seconds of the match: R goes back to any moment and plays on from there", (o, _) => o.Rewind = true),

        new("--workshop", "NAME", "a tool for developers (docs/workshop.md); --list workshops prints all",
            (o, words) => o.Workshop = words.Next("the name of a tool; --list workshops prints them")),
        new("--out", "DIR", "where tools write tables and pictures (default ./workshop)",
            (o, words) => o.Out = Path.GetFullPath(words.Next("a folder"))),

        new("--headless", "", "no window, as fast as possible", (o, _) => o.Headless = true),
        new("--speed", "N", "game seconds per second", (o, words) => o.Speed = (float)words.Number("a factor from 0.1 to 100", 0.1, 100)),
        new("--frames", "N", "exit after this many frames", (o, words) => o.Frames = words.Whole("a whole number of frames", 1, 1_000_000_000_000)),
        new("--seconds", "N", "exit after this much game time", (o, words) => o.Seconds = words.Number("a number of seconds above 0", 0.001, 1e9)),
        new("--until", "end", "exit when the match or level is over", (o, words) => o.UntilEnd = words.OneOf("end") == "end"),

        new("--input", "FILE", "play written or recorded input", (o, words) => o.Input = words.File()),
        new("--record", "FILE", "record the input; --input plays it again, with the same options but without --bot",
            (o, words) => o.Record = words.File()),
        new("--shot", "FILE@SECONDS", "take a picture; can be used several times", (o, words) => o.Shots.Add(ShotOf(words.Next("FILE@SECONDS"))
            ?? throw words.Lack("FILE@SECONDS, such as goal.png@12.5"))),
        new("--close-up", "WHOM", "film from nearby: ball, home0 to home10, away0 to away10; ball,away9@31.5 changes at 31.5 seconds", (o, words) =>
        {
            o.CloseUp = words.Next("'ball' or a player such as home9");
            if (!DevTools.CloseUp.Knows(o.CloseUp)) throw words.Lack("'ball' or a player such as home9");
        }),
        new("--listen", "FILE.wav", "record the sound, with a list of all sounds next to it", (o, words) =>
        {
            o.Listen = words.Next("a wave file");
            if (!o.Listen.EndsWith(".wav", StringComparison.Ordinal)) throw words.Lack("a name that ends in .wav");
        }),
        new("--report", "", "print one line of JSON at the end", (o, _) => o.Report = true),
        new("--check-content", "", "check all game data and exit", (o, _) => o.CheckContent = true),
    ];

    public static string Usage => string.Join('\n', All.Select(option => option.Help).Prepend("Dravolin".PadRight(Option.Indent) + "play"));

    /// <exception cref="FormatException">Describes the problem in one line.</exception>
    public static StartOptions Parse(string[] args)
    {
        var o = new StartOptions();
        var rest = new Queue<string>(args);
        while (rest.TryDequeue(out string? name))
        {
            if (name is "--help" or "-h") throw new FormatException(Usage);
            Option option = Array.Find(All, option => option.Name == name)
                ?? throw new FormatException($"unknown option '{name}'; --help lists them");
            option.Read(o, new Words(name, rest));
        }
        if (o.Headless && o.Shots.Count > 0) throw new FormatException("--shot needs a window: leave out --headless");
        if (o.Headless && o is { Frames: null, Seconds: null, UntilEnd: false, CheckContent: false, List: null })
            throw new FormatException("--headless needs an end: --frames N, --seconds N or --until end");
        if (o is { Generation: 3, AiTest: null }) throw new FormatException("--generation 3 has no team yet: it needs --ai-test");
        return o;
    }

    // ---------------------------------------------------------------- arguments with several parts

    private static (int, int)? SizeOf(string text) =>
        text.Split('x') is [var across, var down] && int.TryParse(across, out int wide) && int.TryParse(down, out int high)
        && wide is >= 320 and <= 7680 && high is >= 240 and <= 4320 ? (wide, high) : null;

    private static DateTime? DayOf(string text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out DateTime day)
            ? day : null;

    private static (string, double)? ShotOf(string text) =>
        text.LastIndexOf('@') is >= 1 and var at && double.TryParse(text[(at + 1)..], CultureInfo.InvariantCulture, out double when) && when >= 0
            ? (text[..at], when) : null;

    /// <param name="Takes">The option's arguments, as the help shows them.</param>
    private sealed record Option(string Name, string Takes, string What, Action<StartOptions, Words> Read)
    {
        public const int Indent = 34;

        public string Help => $"  {Name} {Takes}".PadRight(Indent) + What.Replace("\n", "\n" + new string(' ', Indent));
    }

    /// <summary>Reads the arguments of an option.</summary>
    private sealed class Words(string option, Queue<string> rest)
    {
        public FormatException Lack(string what) => new($"{option} needs {what}");

        public string Next(string what) =>
            rest.TryDequeue(out string? word) && word.Length > 0 && !word.StartsWith("--", StringComparison.Ordinal) ? word : throw Lack(what);

        public double Number(string what, double least, double most) =>
            double.TryParse(Next(what), CultureInfo.InvariantCulture, out double n) && n >= least && n <= most ? n : throw Lack(what);

        public long Whole(string what, long least, long most) =>
            long.TryParse(Next(what), CultureInfo.InvariantCulture, out long n) && n >= least && n <= most ? n : throw Lack(what);

        public string File() => Next("a file") is var path && !Directory.Exists(path) ? path : throw Lack($"a file; {path} is a folder");

        public string OneOf(params string[] words)
        {
            string what = string.Join(" or ", words.Select(word => $"'{word}'")), said = Next(what);
            return words.Contains(said) ? said : throw Lack(what);
        }
    }
}

/// <summary>A wrong option that is only noticed once the data is loaded.</summary>
internal sealed class WrongOptionException(string message) : Exception(message);
