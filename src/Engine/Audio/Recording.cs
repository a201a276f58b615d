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
        using var file = new MemoryStream();
        stream.CopyTo(file);
        ReadOnlySpan<byte> bytes = file.GetBuffer().AsSpan(0, (int)file.Length);
        if (bytes.Length < 44 || !bytes.StartsWith("RIFF"u8) || !bytes[36..].StartsWith("data"u8) || bytes[34] != 16 || bytes[22] is not (1 or 2))
            throw new FormatException("no plain 16-bit wave file");
        return new Recording
        {
            Samples = MemoryMarshal.Cast<byte, short>(bytes[44..]).ToArray(),
            Channels = bytes[22],
            Rate = BinaryPrimitives.ReadInt32LittleEndian(bytes[24..]),
        };
    }
}
