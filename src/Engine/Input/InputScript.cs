using System.Globalization;
using System.Numerics;

namespace Corvane.Engine.Input;

/// <summary>
/// Written or recorded input, one line a step: time in seconds, device, what. Places are shares of the window, y upwards.
/// <code>
/// 1.50 key Space down        1.60 key Space up        2.00 key D 0.35   (held so long)
/// 3.00 touch 0 down 0.5 0.4  3.10 touch 0 move 0.6 0.7  3.15 touch 0 up
/// 4.00 stick 0 1             5.00 focus lost          6.00 focus back
/// 3.20 mouse down 0.5 0.4   3.25 mouse up         (as touch 0, from a hand that has keys beside it)
/// 7.00 key PadA 0.08         8.00 type O'Hara         (letters for a field, up to the end of the line)
/// 9.00 touch 0 up 0.5 0.4    9.10 wheel -1            (the mouse goes there without a press; one notch towards the player)
/// 9.50 key MouseRight 1.2                              (its other button)
/// 9.60 source Keyboard                                 (what the hand is taken to play with from now on, whatever it touches)
/// </code>
/// </summary>
public sealed class InputScript
{
    private readonly record struct Step(double Time, Action<InputState> Report);

    /// <summary>Times are written in whole milliseconds.</summary>
    private const double Rounding = 0.0006;

    private readonly List<Step> steps = [];
    private int next;
    private InputSource? source;

    /// <summary>Called for "focus" steps. The host passes it on to the world.</summary>
    public Action<bool>? FocusChanged { get; set; }

    public static InputScript Read(string path)
    {
        var script = new InputScript();
        string[] lines = File.ReadAllLines(path);
        for (int i = 0; i < lines.Length; i++)
        {
            try
            {
                script.Add(lines[i]);
            }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException or ArgumentException)
            {
                throw new FormatException($"{Path.GetFileName(path)}({i + 1}): '{lines[i].Trim()}' is no input step: {e.Message}", e);
            }
        }
        List<Step> inOrder = [.. script.steps.OrderBy(s => s.Time)]; // steps within one frame keep their written order
        script.steps.Clear();
        script.steps.AddRange(inOrder);
        return script;
    }

    public void Add(string line)
    {
        string[] words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0) return;
        double time = double.Parse(words[0], CultureInfo.InvariantCulture);
        string[] what = words[2..];
        switch (words[1])
        {
            case "key":
                Key key = Enum.Parse<Key>(what[0]);
                bool isHeld = what[1] is not ("down" or "up");
                At(time, input => input.SetKey(key, what[1] != "up"));
                if (isHeld) At(time + Number(what[1]), input => input.SetKey(key, false));
                break;
            case "touch":
                int finger = int.Parse(what[0], CultureInfo.InvariantCulture);
                Func<InputState, Vector2> touched = Place(finger, what[1..]);
                At(time, input => input.SetFinger(finger, touched(input), what[1] != "up"));
                break;
            case "mouse":
                Func<InputState, Vector2> pointed = Place(0, what);
                At(time, input => input.SetMouse(pointed(input), what[0] != "up"));
                break;
            case "stick":
                Vector2 push = new(Number(what[0]), Number(what[1]));
                At(time, input => input.SetStick(push));
                break;
            case "wheel":
                float notches = Number(what[0]);
                At(time, input => input.AddWheel(notches));
                break;
            case "focus":
                bool isLost = what[0] == "lost";
                At(time, input =>
                {
                    if (isLost) input.ReleaseAll();
                    FocusChanged?.Invoke(!isLost);
                });
                break;
            case "source":
                InputSource used = Enum.Parse<InputSource>(what[0]);
                At(time, _ => source = used);
                break;
            case "type":
                int letters = line.IndexOf(" type ", StringComparison.Ordinal);
                if (letters < 0) throw new FormatException("it types nothing");
                string typed = line[(letters + " type ".Length)..]; // taken literally: spaces and '#' are letters too
                At(time, input => input.AddTyped(typed));
                break;
            default: throw new FormatException($"unknown device '{words[1]}'");
        }

        void At(double when, Action<InputState> report) => steps.Add(new Step(when, report));
    }

    /// <param name="what">For example "down 0.5 0.4". An "up" without a position happens where the finger was.</param>
    private static Func<InputState, Vector2> Place(int finger, string[] what)
    {
        if (what[0] == "up" && what.Length < 3) return input => input.FingerPlace(finger);
        Vector2 share = new(Number(what[1]), Number(what[2]));
        return input => Pixel(share * input.ScreenSize);
    }

    private static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);

    /// <summary>Rounds to whole pixels, because positions were rounded as shares of the window.</summary>
    private static Vector2 Pixel(Vector2 p) => new(MathF.Round(p.X * 64) / 64, MathF.Round(p.Y * 64) / 64);

    /// <summary>Reports all steps that are due.</summary>
    public void Play(InputState input, double now)
    {
        for (; next < steps.Count && steps[next].Time <= now + Rounding; next++) steps[next].Report(input);
        if (source is { } used) input.SetSource(used);
    }
}
