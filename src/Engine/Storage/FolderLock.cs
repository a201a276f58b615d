namespace Corvane.Engine.Storage;

/// <summary>Holds a folder for one program at a time, until it is let go or the program ends, however it ends.</summary>
public sealed class FolderLock : IDisposable
{
    /// <summary>What the systems answer when somebody else has a file.</summary>
    private const int WindowsSharing = 32, WindowsLocked = 33, LinuxAgain = 11, MacAgain = 35;

    private readonly FileStream? file;

    private FolderLock(FileStream? file) => this.file = file;

    /// <summary>Null when somebody else has it. A folder in which nothing can be written needs no holding.</summary>
    public static FolderLock? Take(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return new FolderLock(new FileStream(Path.Combine(folder, "in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
        }
        catch (IOException e) when ((e.HResult & 0xFFFF) is WindowsSharing or WindowsLocked or LinuxAgain or MacAgain)
        {
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return new FolderLock(null);
        }
    }

    public void Dispose() => file?.Dispose();
}
