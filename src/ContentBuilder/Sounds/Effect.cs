/*
 * Turns the description of an effect into a Wave by adding up its layers. Play first makes the
 * varied copy of each layer, then adds the synthesized ones to one channel, copies that to the
 * second if the effect is wide, and only then lets Band play its layers. Echoes and mastering
 * follow, because they work on the finished sum. Pitch translates note names for both kinds of
 * layers. All randomness comes from one seeded generator, so the order of the draws decides how a
 * take sounds.
 */
namespace Corvane.Dravolin.ContentBuilder.Sounds;

public enum Tone { Sine, Triangle, Square, Saw, Noise, Bell, Whistle, Band }

/// <summary>
/// One layer of a sound effect. Times are in seconds, pitches in hertz. It glides from <see cref="From"/> to <see cref="To"/>, or plays
/// <see cref="Notes"/> one after another. It fades with <see cref="Fall"/>, or holds for <see cref="Hold"/> and then stops.
/// </summary>
public sealed record Layer(Tone Tone)
{
    public float At { get; init; }
    public float From { get; init; } = 440;
    /// <summary>
    /// At 0 the pitch stays at From.
    /// </summary>
    public float To { get; init; }
    /// <summary>
    /// Separated by exactly one space; "." is a rest. Without a Player's Band tone, "-" is no note
    /// and throws a FormatException.
    /// </summary>
    public string Notes { get; init; } = "";
    /// <summary>The instrument that plays the notes. With one, "-" holds a tone.</summary>
    public string Player { get; init; } = "";
    /// <summary>Seconds from one note to the next.</summary>
    public float Step { get; init; } = 0.08f;
    /// <summary>
    /// Must be above 0, because the loudness is divided by it.
    /// </summary>
    public float Attack { get; init; } = 0.002f;
    /// <summary>
    /// Seconds until about 37% of the loudness is left. Ignored when Hold is set.
    /// </summary>
    public float Fall { get; init; }
    public float Hold { get; init; }
    public float Gain { get; init; } = 1;
    /// <summary>Vibrato: how often per second, and how strong.</summary>
    public float Tremble { get; init; }
    /// <summary>
    /// 0.1 moves the loudness by 10% and the pitch by a quarter of that, 2.5%.
    /// </summary>
    public float Depth { get; init; } = 0.1f;
    /// <summary>
    /// Low-pass limit in hertz; 0 turns the filter off. Above is the same for the high-pass.
    /// </summary>
    public float Below { get; init; }
    public float Above { get; init; }
}

/// <summary>A sound effect, as content/Sounds/effects.json describes it.</summary>
public sealed record Effect(string Name, float Seconds, Layer[] Layers)
{
    public float Peak { get; init; } = 0.8f;
    public float Echo { get; init; }
    /// <summary>Strength of the echo from the stands.</summary>
    public float Stands { get; init; }
    /// <summary>Number of slightly different versions.</summary>
    public int Takes { get; init; } = 1;

    public IEnumerable<(string Name, Func<Wave> Play)> AllTakes => Wave.Takes(Name, Takes, Play);

    private Wave Play(int take)
    {
        bool isWide = Stands > 0 || Array.Exists(Layers, layer => layer.Tone == Tone.Band);
        var wave = new Wave(Seconds, isWide ? 2 : 1);
        // Sums the letters instead of using GetHashCode, which differs from one run of .NET to the
        // next. The same name and take thus repeat the same random numbers.
        var random = new Random(Name.Sum(c => c * 31) + take);
        // Take 0 stays exactly as written. For the others, 0.25 gives a factor between 0.75 and
        // 1.25.
        float Vary(float by) => take == 0 ? 1 : 1 + (random.NextSingle() * 2 - 1) * by;
        // Shared by the layers, so that they shift together; each adds only a small deviation of
        // its own.
        float size = Vary(0.05f);
        foreach (Layer written in Layers)
        {
            float pitch = size * Vary(0.03f);
            Layer layer = take == 0 ? written : written with
            {
                From = written.From * pitch, To = written.To * pitch, Below = written.Below * pitch,
                Fall = written.Fall * Vary(0.18f), Gain = written.Gain * Vary(0.25f),
            };
            if (layer.Tone != Tone.Band) Add(wave, layer, random);
        }
        // Must come before Join, as it overwrites the second channel and would erase the notes
        // there.
        if (isWide) wave.Samples.CopyTo(wave.Channels[1], 0);
        // Uses the layers as written, so the variations above don't change Band notes.
        foreach (Layer layer in Layers)
            if (layer.Tone == Tone.Band) Join(wave, layer);
        if (Echo > 0) Room.Add(wave, Echo, wrap: false, size: 1.5f);
        if (Stands > 0) Room.AddStands(wave, Stands);
        return wave.Soften(0).Master(Peak, drive: 0.4f);
    }

    private static void Join(Wave wave, Layer layer)
    {
        string[] notes = layer.Notes.Split(' ');
        for (int i = 0; i < notes.Length; i++)
        {
            if (notes[i] is "." or "-") continue;
            // Each following "-" lengthens the note by a step: in "C4 - - E4" with a Step of 0.08,
            // C4 lasts 0.24 seconds.
            int steps = 1 + notes.Skip(i + 1).TakeWhile(next => next == "-").Count();
            Band.Play(wave, layer.Player, Pitch.Key(notes[i]), layer.At + i * layer.Step, steps * layer.Step, layer.Gain, place: 0, loops: false);
        }
    }

    private static void Add(Wave wave, Layer layer, Random random)
    {
        if (layer.Tone == Tone.Whistle) Whistle(wave.Samples, layer, random);
        else if (layer.Notes.Length == 0)
            Add(wave.Samples, layer, layer.At, layer.From, layer.To > 0 ? layer.To : layer.From, random);
        else
        {
            string[] notes = layer.Notes.Split(' ');
            // Notes are added to the buffer, so one that fades slowly rings on under the next.
            for (int i = 0; i < notes.Length; i++)
                if (notes[i] != "." && Pitch.Of(notes[i]) is var pitch)
                    Add(wave.Samples, layer, layer.At + i * layer.Step, pitch, pitch, random);
        }
    }

    /// <summary>
    /// A referee's whistle: two chambers with slightly different pitches, and a ball that runs around in them unevenly. Each time it passes the
    /// opening, the tone drops and almost stops. A hard blow starts too low and overshoots.
    /// </summary>
    private static void Whistle(float[] into, Layer layer, Random random)
    {
        const float chambers = 1.061f, rounds = 36, bends = 0.022f, breath = 0.5f;
        float phase = 0, second = 0, pea = random.NextSingle(), drift = 0, haste = 1;
        Filter air = default;
        for (int i = 0, start = (int)(layer.At * Wave.Rate); i < (int)(layer.Hold * Wave.Rate) && start + i < into.Length; i++)
        {
            float t = i / (float)Wave.Rate, left = layer.Hold - t;
            // Two random walks, each pulled back to its resting value, 0 for drift and 1 for
            // haste, so that neither runs away. Without the random part, a haste of 1.2 falls to
            // 1.19.
            if (i % 64 == 0)
            {
                drift += (random.NextSingle() - 0.5f) * 0.004f - drift * 0.02f;
                haste += (random.NextSingle() - 0.5f) * 0.16f - (haste - 1) * 0.05f;
            }
            // Rises in 10 ms and falls to zero in the last 40 ms of Hold, which avoids clicks.
            float blown = Math.Min(1, t / 0.010f) * Math.Min(1, left / 0.040f);
            pea += rounds * haste * (0.7f + 0.3f * Math.Min(1, t / 0.08f)) / Wave.Rate;
            // The cube narrows the peaks: halfway up the sine, the value is only 0.125.
            float passes = MathF.Pow(0.5f + 0.5f * MathF.Sin(pea * MathF.Tau), 3);
            // With no breath the pitch is 12% too low; the extra 2% at the start dies away with a
            // time constant of 50 ms.
            float pitch = layer.From * (1 + drift - bends * passes + 0.02f * MathF.Exp(-t / 0.05f)) * (0.88f + 0.12f * MathF.Sqrt(blown));
            phase += pitch / Wave.Rate;
            phase -= MathF.Floor(phase);
            // Needs its own phase: multiplying the wrapped first phase by 1.061 would jump at each
            // wrap.
            second += pitch * chambers / Wave.Rate;
            second -= MathF.Floor(second);
            float x = MathF.Sin(phase * MathF.Tau) + 0.5f * MathF.Sin(second * MathF.Tau)
                + 0.14f * MathF.Sin(phase * 2 * MathF.Tau) + 0.05f * MathF.Sin((phase + second * 2) * MathF.Tau)
                + breath * air.Band(random.NextSingle() * 2 - 1, pitch * 1.1f, 0.5f);
            into[start + i] += x * blown * (1 - 0.78f * passes) * layer.Gain;
        }
    }

    private static void Add(float[] into, Layer layer, float at, float from, float to, Random random)
    {
        int start = (int)(at * Wave.Rate);
        // After seven times Fall, less than 0.1% of the loudness is left, so the tone can end
        // there. With Hold, 30 ms are added for fading out.
        float phase = 0, length = layer.Hold > 0 ? layer.Hold + 0.03f : layer.Fall * 7;
        Filter below = default, above = default;
        for (int i = 0; i < (int)(length * Wave.Rate) && start + i < into.Length; i++)
        {
            // The glide ends with Hold, or after three times Fall while the tone is still audible.
            float t = i / (float)Wave.Rate, share = Math.Min(1, t / (layer.Hold > 0 ? layer.Hold : layer.Fall * 3));
            float wobble = layer.Tremble > 0 ? MathF.Sin(MathF.Tau * layer.Tremble * t) * layer.Depth : 0;
            // Glides by equal ratios, as the ear hears pitch: from 400 to 1600 Hz, it is at 800
            // halfway.
            float pitch = from * MathF.Pow(to / from, share) * (1 + wobble * 0.25f);
            // Adding up the phase keeps the wave continuous while the pitch changes.
            phase += pitch / Wave.Rate;
            phase -= MathF.Floor(phase);
            float loud = Math.Min(1, t / layer.Attack) * (1 + wobble);
            loud *= layer.Hold > 0 ? Math.Clamp((length - t) / 0.03f, 0, 1) : MathF.Exp(-t / layer.Fall);
            // The bell's overtones fade at about twice the speed of its loudness, so it starts
            // bright and ends nearly pure.
            float x = layer.Tone switch
            {
                Tone.Sine => MathF.Sin(phase * MathF.Tau),
                Tone.Triangle => 4 * MathF.Abs(phase - 0.5f) - 1,
                Tone.Square => phase < 0.5f ? 0.7f : -0.7f,
                Tone.Saw => 2 * phase - 1,
                Tone.Bell => MathF.Sin(phase * MathF.Tau
                    + 2.2f * MathF.Exp(-t / (layer.Fall * 0.5f + 0.01f)) * MathF.Sin(MathF.Tau * pitch * 3.51f * t)),
                _ => random.NextSingle() * 2 - 1,
            };
            if (layer.Below > 0) x = below.Low(x, layer.Below);
            if (layer.Above > 0) x = above.High(x, layer.Above);
            into[start + i] += x * loud * layer.Gain;
        }
    }
}

public static class Pitch
{
    /// <summary>The frequency of a note such as "A4" (440 Hz), "F#5" or "Bb3".</summary>
    public static float Of(string note) => OfKey(Key(note));

    /// <summary>
    /// Twelve keys double the frequency: 69 gives 440 Hz, 81 gives 880.
    /// </summary>
    public static float OfKey(float key) => 440 * MathF.Pow(2, (key - 69) / 12);

    /// <summary>The note's number in semitones; A4 is 69.</summary>
    public static int Key(string note)
    {
        // The position in the string is the number of semitones above C: D is 2, F is 5, B is 11.
        int key = "C.D.EF.G.A.B".IndexOf(note[0]);
        if (key < 0 || !char.IsDigit(note[^1])) throw new FormatException($"'{note}' is no note: write it like F#5");
        // A4 is 9 + 12 * 5 = 69, and Bb3 is 11 - 1 + 12 * 4 = 58. The search for b starts to count
        // after the first letter.
        return key + (note.Contains('#') ? 1 : 0) - (note.IndexOf('b') > 0 ? 1 : 0) + 12 * (note[^1] - '0' + 1);
    }
}
