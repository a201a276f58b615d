using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Desktop;

/// <summary>
/// The folder where this run stores progress, locked against other runs. Reproducible runs and prepared profiles never touch the player's own
/// progress: unless `--data` names a folder, they get an empty one that is deleted afterwards.
/// </summary>
internal sealed class ProgressFolder : IDisposable
{
    private readonly FolderLock hold;
    private readonly bool isPassing;

    /// <exception cref="WrongOptionException">Another instance of the game is using the folder.</exception>
    public ProgressFolder(StartOptions options)
    {
        isPassing = options is { Data: null } and ({ IsRepeatable: true } or { Profile: not null } or { IsExperiment: true });
        Path = isPassing ? Directory.CreateTempSubdirectory("dravolin-").FullName : DesktopPlatform.DataFolderFor(options.Data);
        hold = FolderLock.Take(Path) ?? throw new WrongOptionException(
            $"Dravolin is already running with the progress in {Path}. Close it first, or start this one with --data and another folder.");
    }

    public string Path { get; }

    public void Dispose()
    {
        hold.Dispose();
        if (isPassing) Directory.Delete(Path, recursive: true);
    }
}
