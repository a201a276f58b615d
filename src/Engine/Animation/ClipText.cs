using System.Globalization;
using Corvane.Engine.Content;

namespace Corvane.Engine.Animation;

/// <summary>
/// Reads clips. Times are per cent of the clip, places centimetres, turns degrees; <see cref="Pose"/> names the channels.
/// <code>
/// clip jog seconds 0.70 speed 3.3 gait        # loop | gait (a loop of two equal halves), heading DEGREES, turning DEGREES a second
/// clip pass seconds 0.55 grass                # feet and ball are written where they are on the grass since the start
/// clip passL like pass mirrored               # takes everything over; a newly written channel replaces the old one
/// plant footL 0 33 23                         # on the grass from 0 to 33 %, first 23 cm ahead (and, if given, so far out)
/// 50 footL y 23 pitch 92  arms elbow 80       # arms, hands, feet, legs: both sides
/// event 40 PassingBall                        # and, if wanted, a whole number
/// </code>
/// </summary>
public static class ClipText
{
    private static readonly Dictionary<string, string[]> Pairs = new()
    {
        ["arms"] = ["armL", "armR"], ["hands"] = ["handL", "handR"], ["feet"] = ["footL", "footR"], ["legs"] = ["legL", "legR"],
    };

    /// <summary>All clips of a content folder, by name.</summary>
    public static Dictionary<string, Clip> ReadFolder(ContentFolder content)
    {
        const string Folder = "Clips";
        var read = new Dictionary<string, ClipTracks>();
        foreach (string file in content.Names(Folder, ".clip").Select(name => name + ".clip"))
            Read(File.ReadLines(content.FullPath($"{Folder}/{file}")), file, read);
        return read.ToDictionary(r => r.Key, r => new Clip(r.Value));
    }

    public static Clip ReadOne(string text)
    {
        var read = new Dictionary<string, ClipTracks>();
        Read(text.Split('\n'), "text", read);
        return new Clip(read.Values.Last());
    }

    private static void Read(IEnumerable<string> lines, string file, Dictionary<string, ClipTracks> read)
    {
        ClipTracks? clip = null;
        int number = 0;
        foreach (string line in lines)
        {
            number++;
            string[] words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            try
            {
                if (words[0] == "clip")
                {
                    if (clip is { IsGait: true }) clip.CompleteGait();
                    clip = Begin(words, read);
                    if (!read.TryAdd(clip.Name, clip)) throw new FormatException($"a second clip '{clip.Name}'");
                }
                else ReadLine(clip ?? throw new FormatException("expected 'clip' first"), words);
            }
            catch (Exception e) when (e is FormatException or KeyNotFoundException or IndexOutOfRangeException)
            {
                throw new FormatException($"{file}({number}): {e.Message}", e);
            }
        }
        if (clip is { IsGait: true }) clip.CompleteGait();
    }

    private static ClipTracks Begin(string[] words, Dictionary<string, ClipTracks> read)
    {
        ClipTracks? like = Option("like") is { } name ? read.GetValueOrDefault(name) ?? throw new FormatException($"no clip '{name}' above") : null;
        bool mirrored = words.Contains("mirrored");
        var clip = new ClipTracks
        {
            Name = words[1],
            Length = Number(Option("seconds")) ?? like?.Length ?? throw new FormatException("a clip needs 'seconds'"),
            Speed = Number(Option("speed")) ?? like?.Speed ?? 0,
            Heading = Number(Option("heading")) ?? (like?.Heading ?? 0) * (mirrored ? -1 : 1),
            Turning = Number(Option("turning")) ?? 0,
            IsOnGrass = words.Contains("grass") || like is { IsOnGrass: true },
            IsGait = words.Contains("gait"),
            Loops = words.Contains("gait") || words.Contains("loop") || like is { Loops: true } && !words.Contains("once"),
        };
        if (like != null) clip.TakeOver(like, mirrored);
        return clip;

        string? Option(string option) => Array.IndexOf(words, option) is > 0 and var i ? words[i + 1] : null;
        float? Number(string? word) => word == null ? null : ClipText.Number(word);
    }

    private static void ReadLine(ClipTracks clip, string[] words)
    {
        switch (words[0])
        {
            case "plant":
                clip.Plant(words[1], Number(words[2]) / 100, Number(words[3]) / 100, Number(words[4]), words.Length > 5 ? Number(words[5]) : null);
                break;
            case "event":
                clip.Events.RemoveAll(e => e.Name == words[2]);
                clip.Events.Add(new ClipEvent(Number(words[1]) / 100, words[2], words.Length > 3 ? (int)Number(words[3]) : 0));
                break;
            case "silent":
                clip.Events.Clear();
                break;
            default:
                ReadKeys(clip, words);
                break;
        }
    }

    /// <summary>Reads a line such as "30 pelvis y -4 pitch 8 arms elbow 90": a pose at 30 % of the clip.</summary>
    private static void ReadKeys(ClipTracks clip, string[] words)
    {
        float time = Number(words[0]) / 100;
        string[] parts = [];
        for (int i = 1; i < words.Length; i++)
        {
            if (i + 1 == words.Length || !float.TryParse(words[i + 1], CultureInfo.InvariantCulture, out float value))
            {
                parts = Pairs.GetValueOrDefault(words[i]) ?? [words[i]];
                continue;
            }
            foreach (string part in parts)
            {
                if (!Pose.TryIndex($"{part} {words[i]}", out int channel)) throw new FormatException($"no channel '{part} {words[i]}'");
                clip.AddKey(channel, time, value);
            }
            i++;
        }
    }

    private static float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float value) ? value : throw new FormatException($"'{word}' is no number");
}
