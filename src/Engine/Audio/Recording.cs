using System.Buffers.Binary;
using System.IO.MemoryMappedFiles;

namespace Corvane.Engine.Audio;

/// <summary>
/// A sound file with 16 bits per sample and one or two channels. Only parts that have been played are in memory, and the system may free them again:
/// all the music is larger than the rest of the game.
/// </summary>
internal sealed unsafe class Recording : IDisposable
{
    private readonly MemoryMappedViewAccessor view;
    private readonly short* samples;
    private readonly int count;

    public int Channels { get; }
    public int Rate { get; }
    public int Length => count / Channels;
    public ReadOnlySpan<short> Samples => new(samples, count);

    /// <exception cref="FormatException">The file isn't a wave file of the expected kind.</exception>
    public Recording(string path)
    {
        long size = new FileInfo(path).Length;
        using var file = MemoryMappedFile.CreateFromFile(path, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
        view = file.CreateViewAccessor(0, size, MemoryMappedFileAccess.Read);
        byte* start = null;
        view.SafeMemoryMappedViewHandle.AcquirePointer(ref start);
        ReadOnlySpan<byte> head = new(start, (int)Math.Min(size, WaveHeader.Size));
        if (head.Length < WaveHeader.Size || !head.StartsWith("RIFF"u8) || !head[36..].StartsWith("data"u8)
            || head[34] != 16 || head[22] is not (1 or 2))
        {
            Dispose();
            throw new FormatException($"{path} is no plain 16-bit wave file");
        }
        (Channels, Rate) = (head[22], BinaryPrimitives.ReadInt32LittleEndian(head[24..]));
        samples = (short*)(start + WaveHeader.Size);
        count = (int)(size - WaveHeader.Size) / 2;
    }

    public void Dispose()
    {
        view.SafeMemoryMappedViewHandle.ReleasePointer();
        view.Dispose();
    }
}
