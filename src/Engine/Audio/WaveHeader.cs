using System.Buffers.Binary;

namespace Corvane.Engine.Audio;

/// <summary>The header of a sound file with 16 bits per sample.</summary>
public static class WaveHeader
{
    public const int Size = 44;

    /// <param name="bytes">Total size of all samples.</param>
    public static byte[] Make(int channels, int rate, int bytes)
    {
        const int Plain = 1, BytesASample = 2;
        var head = new byte[Size];
        "RIFF    WAVEfmt "u8.CopyTo(head);
        "data"u8.CopyTo(head.AsSpan(36));
        Write(4, Size - 8 + bytes);
        Write(16, 16); // bytes up to "data"
        Write(20, Plain | channels << 16);
        Write(24, rate);
        Write(28, rate * channels * BytesASample);
        Write(32, channels * BytesASample | 8 * BytesASample << 16);
        Write(40, bytes);
        return head;

        void Write(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(at), value);
    }
}
