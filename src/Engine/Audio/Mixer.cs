using System.Collections.Concurrent;
using Corvane.Engine.Content;

namespace Corvane.Engine.Audio;

/// <summary>
/// Mixes all sounds into one stereo stream, for the sound card or a recorder. Plays "Sounds/NAME.wav" from the content; missing files are silent. The
/// sound card requests samples on its own thread.
/// </summary>
public sealed class Mixer(ContentFolder content) : IDisposable
{
    public const int Rate = 44100;

    private const int MostVoices = 48, Block = 64;
    /// <summary>Maximum sample value, whatever is mixed. Between two samples, the real wave may go slightly higher.</summary>
    private const float Ceiling = 0.86f;
    /// <summary>How much of a change of volume happens in one block: a sudden one would click.</summary>
    private const float Glide = 0.25f, FadeOut = 0.006f, Recovery = 0.004f;
    private const float Inaudible = 1e-4f;

    private readonly ConcurrentDictionary<string, Recording?> recordings = [];
    private readonly Voice[] voices = [.. Enumerable.Range(0, MostVoices).Select(_ => new Voice())];
    private readonly Lock gate = new();
    /// <summary>The next block, already mixed but not played, so that the limiter can look ahead.</summary>
    private float[] next = new float[Block * 2], now = new float[Block * 2];
    private int given = Block;
    private float limit = 1, nextNeed = 1, open = 1;
    private bool isMuted, standsStill;

    private sealed class Voice
    {
        public Recording? Sound;
        public int Id;
        public double At, Step;
        public float Left, Right, ToLeft, ToRight;
        public bool Loops, Paused, Held, Ends, Fresh;
    }

    /// <summary>Silences everything. Sounds continue without being heard.</summary>
    public bool IsMuted
    {
        set { lock (gate) isMuted = value; }
    }

    /// <summary>Loads short sounds before they are needed. Can run in the background.</summary>
    public void Warm(IEnumerable<string> clips)
    {
        foreach (string clip in clips)
        {
            if (Find(clip) == null) continue;
            using Stream file = content.Open(PathOf(clip));
            file.CopyTo(Stream.Null); // from now on, the system has it in memory
        }
    }

    private static string PathOf(string clip) => $"Sounds/{clip}.wav";

    private Recording? Find(string clip) => recordings.GetOrAdd(clip, static (name, content) =>
    {
        string path = PathOf(name);
        return content.Exists(path) ? new Recording(content.FullPath(path)) : null;
    }, content);

    /// <param name="pan">-1 is left, 1 is right.</param>
    /// <param name="from">Start position in seconds. Beyond the end, it starts from the beginning.</param>
    /// <returns>A number for this sound, or -1 if nothing is played.</returns>
    public int Play(string clip, float volume, float pan = 0, float pitch = 1, bool loop = false, double from = 0)
    {
        if (Find(clip) is not { Length: > 1 } sound) return -1;
        lock (gate)
            for (int i = 0; i < voices.Length; i++)
            {
                Voice v = voices[i];
                if (v.Sound != null) continue;
                v.Sound = sound;
                v.Id += MostVoices;
                (v.At, v.Step) = (from * sound.Rate % sound.Length, (double)pitch * sound.Rate / Rate);
                (v.Loops, v.Paused, v.Held, v.Ends, v.Fresh) = (loop, false, loop && standsStill, false, true);
                Aim(v, volume, pan);
                (v.Left, v.Right) = v.Held ? (0, 0) : (v.ToLeft, v.ToRight);
                return v.Id + i;
            }
        return -1;
    }

    /// <summary>Equally loud in every direction. Stereo sounds keep their channels.</summary>
    private static void Aim(Voice v, float volume, float pan)
    {
        float angle = (Math.Clamp(pan, -1, 1) + 1) * MathF.PI / 4;
        (v.ToRight, v.ToLeft) = MathF.SinCos(angle);
        v.ToLeft *= volume * 1.4142f;
        v.ToRight *= volume * 1.4142f;
    }

    private Voice? Find(int id) => id >= 0 && voices[id % MostVoices] is { Sound: not null } v && v.Id + id % MostVoices == id ? v : null;

    public void SetVolume(int voice, float volume, float pan = 0)
    {
        lock (gate)
            if (Find(voice) is { Ends: false } v) Aim(v, volume, pan);
    }

    /// <summary>Fades it out very quickly.</summary>
    public void Stop(int voice)
    {
        lock (gate)
            if (Find(voice) is { } v) (v.Ends, v.ToLeft, v.ToRight) = (true, 0, 0);
    }

    public void SetPaused(int voice, bool paused)
    {
        lock (gate)
            if (Find(voice) is { } v) v.Paused = paused;
    }

    /// <summary>Pauses all sounds that started before this frame. Single sounds that start now are heard, loops wait.</summary>
    internal void Hold(bool held)
    {
        lock (gate)
        {
            standsStill = held;
            foreach (Voice v in voices) v.Held = held && (v.Loops || !v.Fresh);
        }
    }

    internal void EndFrame()
    {
        lock (gate)
            foreach (Voice v in voices) v.Fresh = false;
    }

    /// <summary>Call this when nothing requests samples any more.</summary>
    public void Dispose()
    {
        lock (gate)
        {
            foreach (Voice v in voices) v.Sound = null;
            foreach (Recording? recording in recordings.Values) recording?.Dispose();
            recordings.Clear();
        }
    }

    // ---------------------------------------------------------------- the stream

    /// <summary>Writes the next samples, left and right alternating.</summary>
    public void Render(Span<float> stereo)
    {
        lock (gate)
            for (int i = 0; i < stereo.Length; i += 2)
            {
                if (given == Block) MixBlock();
                stereo[i] = now[given * 2];
                stereo[i + 1] = now[given * 2 + 1];
                given++;
            }
    }

    private void MixBlock()
    {
        (now, next) = (next, now);
        given = 0;
        Array.Clear(next);
        foreach (Voice v in voices)
            if (v.Sound != null) Add(v, next);
        float to = isMuted ? 0 : 1, from = open, loudest = 0;
        open += (to - open) * Glide;
        for (int i = 0; i < next.Length; i++)
        {
            next[i] *= from + (open - from) * i / next.Length;
            loudest = MathF.Max(loudest, MathF.Abs(next[i]));
        }
        // Lowers the volume in time for the loudest sample of this block and the next, and raises it slowly again.
        float need = nextNeed, before = limit;
        nextNeed = loudest > Ceiling ? Ceiling / loudest : 1;
        limit = MathF.Min(MathF.Min(need, nextNeed), limit + (1 - limit) * Recovery);
        for (int i = 0; i < now.Length; i++) now[i] *= before + (limit - before) * i / now.Length;
    }

    private static void Add(Voice v, float[] into)
    {
        Recording sound = v.Sound!;
        bool silent = v.Paused || v.Held;
        float glide = v.Ends ? FadeOut : Glide, left = v.Left, right = v.Right;
        v.Left += ((silent ? 0 : v.ToLeft) - left) * glide;
        v.Right += ((silent ? 0 : v.ToRight) - right) * glide;
        if (MathF.Max(v.Left, v.Right) < Inaudible && MathF.Max(left, right) < Inaudible)
        {
            if (v.Ends) v.Sound = null;
            if (silent || v.Ends) return; // a paused sound stops here; one that is only quiet continues
        }
        float toLeft = (v.Left - left) / Block, toRight = (v.Right - right) / Block;
        ReadOnlySpan<short> samples = sound.Samples;
        int length = sound.Length, second = sound.Channels - 1;
        const float scale = 1 / 32768f;
        for (int i = 0; i < into.Length; i += 2)
        {
            int at = (int)v.At, after = at + 1;
            if (after >= length) after = v.Loops ? 0 : at;
            float share = (float)(v.At - at);
            int a = at * sound.Channels, b = after * sound.Channels;
            into[i] += (samples[a] + (samples[b] - samples[a]) * share) * scale * left;
            into[i + 1] += (samples[a + second] + (samples[b + second] - samples[a + second]) * share) * scale * right;
            left += toLeft;
            right += toRight;
            v.At += v.Step;
            if (v.At < length) continue;
            if (!v.Loops)
            {
                v.Sound = null;
                return;
            }
            v.At -= length;
        }
    }
}
