using System.Globalization;
using Corvane.Dravolin.DevTools;

namespace Corvane.Dravolin.Desktop;

/// <summary>What can be said on the command line. Players need none of it; tests, pictures and measurements do.</summary>
public sealed record StartOptions
{
    public string? Data { get; private set; }
    public (int Width, int Height) Size { get; private set; } = (1280, 720);
    public ulong? Seed { get; private set; }
    public (int Home, int Away)? Match { get; private set; }
    public int? Length { get; private set; }
    public bool CpuVsCpu { get; private set; }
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
    public string? Screen { get; private set; }
    public string? Profile { get; private set; }
    public string? List { get; private set; }
    /// <summary>The calendar begins here and follows the time played.</summary>
    public DateTime? Date { get; private set; }
    public float Patience { get; private set; } = Spectator.UsualPatience;
    public bool Report { get; private set; }
    public bool CheckContent { get; private set; }

    /// <summary>Pictures and measurements want every run to be the same: each frame is then exactly 1/60 s.</summary>
    public bool IsReproducible => Headless || Shots.Count > 0 || Frames != null || UntilEnd || Input != null || Listen != null;

    public const string Usage = """
        Dravolin                       play
          --data DIR                   keep progress in DIR
          --size WxH                   window size                     --seed N        random seed
          --match HOMEID AWAYID        straight into a match           --length 1..5   match length
          --cpu-vs-cpu                 the computer plays both sides   --controls swipe|buttons
          --level NAME                 straight into a mini-game       --screen NAME[:ID]  straight to a screen of the menu;
                                                                       of several (A,B,C) each for three seconds
          --list levels|screens        print all their names and leave
          --profile NAME               prepare the player's progress: new, basics-done, everything ...
          --date 2026-05-31[T18:30]    the day it is
          --bot STYLE                  a pretended user. Matches: idle, dribbler, passer, shooter, defender, swiper;
                                       levels: idle, good (keys), presser (buttons on the screen), swiper, and each of
                                       them clumsy, hopeless or wild, as in clumsy-swiper; everybody: all but idle,
                                       in all levels whose names begin with NAME;
                                       everything: clicker presses and drags at random,
                                       evening and evening-good play two hours from a new start,
                                       evening:copa spends them in that competition
          --headless                   no window, as fast as it goes   --speed N       game seconds per second
          --input FILE                 written or recorded input       --record FILE   write the input down
          --shot FILE@SECONDS          picture, may be given many times
          --listen FILE.wav            write down what is heard, and a list of all sounds beside it
          --frames N | --seconds N | --until end                       when to leave
          --close-up WHOM              film from nearby: ball, home0 to home10, away0 to away10
          --patience SECONDS           how long the computer looks at line-ups and celebrations before it goes on
          --report                     one line of JSON when leaving
          --check-content              check all game data and leave
        """;

    /// <exception cref="FormatException">Says in one line what is wrong.</exception>
    public static StartOptions Parse(string[] args)
    {
        var o = new StartOptions();
        var rest = new Queue<string>(args);
        while (rest.TryDequeue(out string? name))
        {
            string Next(string what) => rest.TryDequeue(out string? word) && !word.StartsWith("--", StringComparison.Ordinal)
                ? word : throw new FormatException($"{name} needs {what}");
            double Number(string what, double least, double most) =>
                double.TryParse(Next(what), CultureInfo.InvariantCulture, out double n) && n >= least && n <= most
                    ? n : throw new FormatException($"{name} needs {what}");

            switch (name)
            {
                case "--data": o.Data = Path.GetFullPath(Next("a folder")); break;
                case "--size":
                    if (Next("a size such as 1280x720").Split('x') is not [var across, var down]
                        || !int.TryParse(across, out int wide) || !int.TryParse(down, out int high)
                        || wide is < 320 or > 7680 || high is < 240 or > 4320)
                        throw new FormatException("--size needs a size such as 1280x720");
                    o.Size = (wide, high);
                    break;
                case "--seed": o.Seed = (ulong)Number("a whole number", 0, long.MaxValue); break;
                case "--match": o.Match = ((int)Number("two team ids", 1, 99999), (int)Number("two team ids", 1, 99999)); break;
                case "--length": o.Length = (int)Number("a number from 1 to 5", 1, 5); break;
                case "--cpu-vs-cpu": o.CpuVsCpu = true; break;
                case "--bot": o.Bot = Next("a style"); break;
                case "--controls":
                    o.Controls = Next("'swipe' or 'buttons'");
                    if (o.Controls is not ("swipe" or "buttons")) throw new FormatException("--controls needs 'swipe' or 'buttons'");
                    break;
                case "--level": o.Level = Next("the name of a level; --list levels prints them"); break;
                case "--screen": o.Screen = Next("the name of a screen; --list screens prints them"); break;
                case "--profile": o.Profile = Next("the name of a profile"); break;
                case "--list":
                    o.List = Next("'levels' or 'screens'");
                    if (o.List is not ("levels" or "screens")) throw new FormatException("--list needs 'levels' or 'screens'");
                    break;
                case "--date":
                    const DateTimeStyles Universal = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
                    if (!DateTime.TryParse(Next("a date such as 2026-05-31"), CultureInfo.InvariantCulture, Universal, out DateTime day))
                        throw new FormatException("--date needs a date such as 2026-05-31 or 2026-05-31T18:30");
                    o.Date = day;
                    break;
                case "--headless": o.Headless = true; break;
                case "--speed": o.Speed = (float)Number("a factor from 0.1 to 100", 0.1, 100); break;
                case "--input": o.Input = Next("a file"); break;
                case "--record": o.Record = Next("a file"); break;
                case "--shot":
                    string shot = Next("FILE@SECONDS");
                    int at = shot.LastIndexOf('@');
                    if (at < 1 || !double.TryParse(shot[(at + 1)..], CultureInfo.InvariantCulture, out double when) || when < 0)
                        throw new FormatException("--shot needs FILE@SECONDS, such as goal.png@12.5");
                    o.Shots.Add((shot[..at], when));
                    break;
                case "--listen":
                    o.Listen = Next("a wave file");
                    if (!o.Listen.EndsWith(".wav", StringComparison.Ordinal)) throw new FormatException("--listen needs a name that ends in .wav");
                    break;
                case "--frames": o.Frames = (long)Number("a number of frames", 1, 1e12); break;
                case "--seconds": o.Seconds = Number("a number of seconds", 0, 1e9); break;
                case "--until":
                    if (Next("'end'") != "end") throw new FormatException("--until needs 'end'");
                    o.UntilEnd = true;
                    break;
                case "--patience": o.Patience = (float)Number("a number of seconds", 0, 60); break;
                case "--close-up":
                    o.CloseUp = Next("'ball' or a player such as home9");
                    if (!DevTools.CloseUp.Knows(o.CloseUp)) throw new FormatException("--close-up needs 'ball' or a player such as home9");
                    break;
                case "--report": o.Report = true; break;
                case "--check-content": o.CheckContent = true; break;
                case "--help" or "-h": throw new FormatException(Usage);
                default: throw new FormatException($"unknown option '{name}'; --help lists them");
            }
        }
        if (o.Headless && o.Shots.Count > 0) throw new FormatException("--shot needs a window: leave out --headless");
        if (o.Headless && o is { Frames: null, Seconds: null, UntilEnd: false, CheckContent: false, List: null })
            throw new FormatException("--headless needs an end: --frames N, --seconds N or --until end");
        return o;
    }
}

/// <summary>An option that can only be judged once the data is read.</summary>
internal sealed class WrongOptionException(string message) : Exception(message);
