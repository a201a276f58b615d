using System.Globalization;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>
/// Music that loops, from a few lines of text (content/Sounds/*.song):
/// <code>
/// tempo 112
/// chords C G Am F                     # one a bar, as often as wanted
/// pluck 0.5 0.3 : 1358 3583           # instrument, volume, place from -1 (left) to 1; then steps of each bar
/// lead  0.4 0   : E5 . G5 - | A5 . .  # or notes with spaces; a bar ends at |
/// </code>
/// Steps: 1 3 5 8 are tones of the chord, . is a rest, - holds the tone, x is a beat and o a soft one. x...x...*3 fills three bars.
/// Patterns repeat to the end.
/// </summary>
public sealed class Song
{
    private sealed record Track(string Instrument, float Volume, float Place, string[][] Bars);

    private const float Late = 0.011f, Uneven = 0.22f; // seconds, and part of the loudness

    private readonly List<Track> tracks = [];
    private float tempo = 110;
    private string[] chords = [];

    public static Song Read(string path)
    {
        var song = new Song();
        int number = 0;
        foreach (string line in File.ReadLines(path))
        {
            number++;
            string text = line.StartsWith('#') ? "" : line.Split(" #")[0].Trim();
            if (text.Length == 0) continue;
            try
            {
                song.Take(text);
            }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException)
            {
                throw new InvalidDataException($"{path}({number}): {e.Message}", e);
            }
        }
        return song;
    }

    private void Take(string text)
    {
        string[] halves = text.Split(" : "), head = halves[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (head[0] == "tempo") tempo = Number(head[1]);
        else if (head[0] == "chords") chords = [.. chords, .. head[1..]];
        else if (halves.Length == 2 && Band.Plays(head[0]))
        {
            string[][] bars = halves[1].Contains('|')
                ? [.. halves[1].Split('|').Select(bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries))]
                : [.. halves[1].Split(' ', StringSplitOptions.RemoveEmptyEntries).SelectMany(Repeated)];
            tracks.Add(new Track(head[0], Number(head[1]), Number(head[2]), bars));
        }
        else throw new FormatException($"'{head[0]}' is no instrument");
    }

    private static IEnumerable<string[]> Repeated(string pattern)
    {
        string[] parts = pattern.Split('*');
        int times = parts.Length > 1 ? int.Parse(parts[1], CultureInfo.InvariantCulture) : 1;
        return Enumerable.Repeat(parts[0].Select(c => c.ToString()).ToArray(), times);
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    public Wave Play()
    {
        float bar = 240 / tempo;
        var parts = new Wave[tracks.Count];
        Parallel.For(0, parts.Length, i =>
        {
            parts[i] = new Wave(bar * chords.Length, 2);
            for (int b = 0; b < chords.Length; b++) PlayBar(parts[i], tracks[i], b, bar);
        });
        // One after the other: sums in another order would give another file each time.
        Wave wave = new(bar * chords.Length, 2), hall = new(bar * chords.Length, 2);
        for (int i = 0; i < parts.Length; i++)
        {
            wave.Add(parts[i], 1);
            hall.Add(parts[i], Band.Distance(tracks[i].Instrument));
        }
        Room.Add(hall, 1, wrap: true, size: 1.2f);
        wave.Add(hall, 0.5f);
        return wave.Master(0.45f, drive: 1.4f); // behind clicks and voices
    }

    private void PlayBar(Wave part, Track track, int bar, float length)
    {
        string[] steps = track.Bars[bar % track.Bars.Length];
        int[] chord = Chord(chords[bar]);
        var hand = new Random(bar * 31 + tracks.IndexOf(track));
        for (int i = 0; i < steps.Length; i++)
        {
            string step = steps[i];
            if (step is "." or "-") continue;
            int held = 1;
            while (i + held < steps.Length && steps[i + held] == "-") held++;
            float at = (bar + i / (float)steps.Length) * length, lasts = held * length / steps.Length;
            float accent = step == "o" ? 0.45f : i % 4 == 0 ? 1 : 0.85f;
            // Nobody plays like a clock.
            at += hand.NextSingle() * Late;
            accent *= 1 - Uneven * hand.NextSingle();
            if (step == "c")
                foreach (int tone in chord[..3])
                    Band.Play(part, track.Instrument, tone, at, lasts, track.Volume * 0.6f * accent, track.Place);
            else Band.Play(part, track.Instrument, KeyOf(step, chord), at, lasts, track.Volume * accent, track.Place);
        }
    }

    private static float KeyOf(string step, int[] chord) => step switch
    {
        "x" or "o" => 60,
        "1" => chord[0], "3" => chord[1], "5" => chord[2], "8" => chord[0] + 12, "0" => chord[1] + 12, "9" => chord[2] + 12,
        _ => Pitch.Key(step),
    };

    /// <summary>Root, third, fifth around middle C.</summary>
    private static int[] Chord(string name)
    {
        string root = name.TrimEnd('m');
        int key = Pitch.Key(root + "4");
        if (key > 66) key -= 12;
        return [key, key + (name.EndsWith('m') ? 3 : 4), key + 7];
    }
}
