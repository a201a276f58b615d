using System.Runtime.InteropServices;

namespace Corvane.Engine.Audio;

/// <summary>
/// Records what a player would hear, in game time, and lists when each sound began. Useful for checking sound on machines without a loudspeaker.
/// </summary>
public sealed class SoundRecorder(string path) : IDisposable
{
    private readonly FileStream wave = new(path, FileMode.Create) { Position = WaveHeader.Size }; // which is written at the end
    private readonly StreamWriter list = new(Path.ChangeExtension(path, ".txt"));
    private readonly float[] stereo = new float[Mixer.Rate];
    private readonly short[] samples = new short[Mixer.Rate];
    private long written;

    internal void Note(string clip, float volume, float pan) =>
        list.WriteLine(FormattableString.Invariant($"{written / (double)Mixer.Rate,8:0.000} {clip,-18} {volume:0.00} {pan,5:0.00}"));

    internal void Write(Mixer mixer, double now)
    {
        int frames = (int)Math.Min((long)(now * Mixer.Rate) - written, stereo.Length / 2);
        Span<float> mix = stereo.AsSpan(0, frames * 2);
        mixer.Render(mix);
        for (int i = 0; i < mix.Length; i++) samples[i] = (short)(Math.Clamp(mix[i], -1, 1) * 32767);
        wave.Write(MemoryMarshal.AsBytes(samples.AsSpan(0, mix.Length)));
        written += frames;
    }

    public void Dispose()
    {
        wave.Position = 0;
        wave.Write(WaveHeader.Make(channels: 2, Mixer.Rate, (int)(written * 4)));
        wave.Dispose();
        list.Dispose();
    }
}
