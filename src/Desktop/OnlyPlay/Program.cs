using System.Diagnostics;
using Corvane.Dravolin;
using Corvane.Dravolin.Desktop;
using Corvane.Engine.Content;
using Corvane.Engine.Desktop;
using Corvane.Engine.Scenes;
using Corvane.Engine.Storage;

// The program without command-line options and tools, for releasing only the game.
ErrorOutput.Install();
string folder = DesktopPlatform.DataFolderFor(null);
using FolderLock? hold = FolderLock.Take(folder);
if (hold == null)
{
    Notice.Show("Dravolin", "Dravolin is already running.");
    return 2;
}
var world = new World((ulong)Stopwatch.GetTimestamp(), new DesktopPlatform(folder, null), ContentFolder.Beside);
int steps = 0;
try
{
    DesktopHost.Run(world, new HostSettings
    {
        Title = "Dravolin", Icon = "Balls/1-preview.png",
        Begin = () =>
        {
            GameScenes.Register(world, seen: true);
            GameScenes.Start(world);
        },
        BeforeStep = () => { if (steps++ == 1) CompileAhead.Begin(); },
    });
    return 0;
}
catch (NoWindowException e)
{
    Notice.Show("Dravolin", e.Message);
    return 2;
}
