namespace Corvane.Engine.Storage;

/// <summary>Reserves a folder for one program, until it is released or the program ends in any way.</summary>
public sealed class FolderLock : IDisposable
{
    /// <summary>Error codes for a file that another program is using.</summary>
    private const int WindowsSharing = 32, WindowsLocked = 33, LinuxAgain = 11, MacAgain = 35;

    private readonly FileStream? file;

    private FolderLock(FileStream? file) => this.file = file;

    /// <summary>Null if another program has the folder. A read-only folder needs no lock.</summary>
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
