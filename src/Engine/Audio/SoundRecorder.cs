using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Audio;

/// <summary>
/// Writes down what a player would hear, sample for sample in game time, and beside it a list of all sounds with their moments:
/// for looking at sound where nobody can listen.
/// </summary>
public sealed class SoundRecorder(string path) : IDisposable
{
    private const int Header = 44;

    private readonly FileStream wave = new(path, FileMode.Create) { Position = Header }; // which is written at the end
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
        Span<byte> head = stackalloc byte[Header];
        int bytes = (int)written * 4;
        "RIFF    WAVEfmt "u8.CopyTo(head);
        BinaryPrimitives.WriteInt32LittleEndian(head[4..], bytes + Header - 8);
        BinaryPrimitives.WriteInt32LittleEndian(head[16..], 16);
        BinaryPrimitives.WriteInt32LittleEndian(head[20..], 1 | 2 << 16); // plain samples, two channels
        BinaryPrimitives.WriteInt32LittleEndian(head[24..], Mixer.Rate);
        BinaryPrimitives.WriteInt32LittleEndian(head[28..], Mixer.Rate * 4);
        BinaryPrimitives.WriteInt32LittleEndian(head[32..], 4 | 16 << 16);
        "data"u8.CopyTo(head[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(head[40..], bytes);
        wave.Position = 0;
        wave.Write(head);
        wave.Dispose();
        list.Dispose();
    }
}
