using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Audio;

/// <summary>A sound file in memory: 16 bits a sample, one or two channels side by side.</summary>
internal sealed class Recording
{
    public short[] Samples { get; private init; } = [];
    public int Channels { get; private init; } = 1;
    public int Rate { get; private init; } = Mixer.Rate;
    public int Length => Samples.Length / Channels;

    /// <exception cref="FormatException">Not a wave file of the kind that the content builder makes.</exception>
    public static Recording Read(Stream stream)
    {
        Span<byte> head = stackalloc byte[44];
        stream.ReadExactly(head);
        if (!head.StartsWith("RIFF"u8) || !head[36..].StartsWith("data"u8) || head[34] != 16 || head[22] is not (1 or 2))
            throw new FormatException("no plain 16-bit wave file");
        var samples = new short[(stream.Length - head.Length) / 2];
        stream.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return new Recording { Samples = samples, Channels = head[22], Rate = BinaryPrimitives.ReadInt32LittleEndian(head[24..]) };
    }
}
