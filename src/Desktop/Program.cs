using System.Diagnostics;
using Corvane.Dravolin;
using Corvane.Dravolin.Checks;
using Corvane.Dravolin.Desktop;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Workshop;
using Corvane.Dravolin.Levels;
using Corvane.Engine.Audio;
using Corvane.Engine.Content;
using Corvane.Engine.Desktop;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

const string Title = "Dravolin";

// Exit codes: 0 success, 1 error, 2 wrong option or no window.
StartOptions options;
try
{
    options = StartOptions.Parse(args);
}
catch (FormatException e)
{
    bool help = args is ["--help" or "-h"];
    if (help) Console.WriteLine(e.Message); else Notice.Show(Title, e.Message);
    return help ? 0 : 2;
}

try
{
    return options.CheckContent ? CheckContent() : options.List is { } what ? PrintNames(what) : Play(options, args);
}
catch (Exception e) when (e is NoWindowException or WrongOptionException)
{
    Notice.Show(Title, e.Message);
    return 2;
}
catch (Exception e) when (e is IOException or FormatException)
{
    Notice.Show(Title, e.Message);
    return 1;
}
catch (Exception e)
{
    Notice.Show(Title, $"Dravolin has stopped: {e.Message} ({WriteDown(e, options)})");
    return 1;
}

// Writes the error to the progress folder, or to the temporary folder if that fails. If neither works, the caller prints all of it.
static string WriteDown(Exception fault, StartOptions options)
{
    foreach (Func<string> folder in (Func<string>[])[() => DesktopPlatform.DataFolderFor(options.Data), Path.GetTempPath])
        try
        {
            string log = Path.Combine(Directory.CreateDirectory(folder()).FullName, "crash.log");
            File.WriteAllText(log, fault.ToString());
            return $"details in {log}";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    return fault.ToString();
}

static int CheckContent()
{
    IReadOnlyList<ContentProblem> problems = ContentCheck.Run(ContentFolder.Beside, isMade: true);
    foreach (ContentProblem problem in problems) Console.Error.WriteLine(problem);
    Console.WriteLine(problems.Count switch
    {
        0 => "The content is sound.",
        1 => "The content has a fault.",
        var n => $"The content has {n} faults.",
    });
    return problems.Count == 0 ? 0 : 1;
}

static int PrintNames(string what)
{
    IEnumerable<string> names = what switch
    {
        "screens" => GameScenes.Screens.Select(s => s.Name),
        "workshops" => Workbench.Tools.Select(t => $"{t.Name,-14}{t.Answers}"),
        _ => LevelEntry.Names(ContentFolder.Beside),
    };
    foreach (string name in names) Console.WriteLine(name);
    return 0;
}

static int Play(StartOptions options, string[] args)
{
    ErrorOutput errors = ErrorOutput.Install();
    using var progress = new ProgressFolder(options);
    DateTime? begin = options.Date ?? (options.IsRepeatable ? new DateTime(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc) : null);
    var platform = new DesktopPlatform(progress.Path, begin);
    ulong seed = options.Seed ?? (options.IsRepeatable ? 1 : (ulong)Stopwatch.GetTimestamp());
    var world = new World(seed, platform, ContentFolder.Beside) { IsUnseen = options is { Headless: true, HasPointer: false } };
    world.Input.ScreenSize = new(options.Size.Width, options.Size.Height);
    using SoundRecorder? ear = options.Listen == null ? null : new SoundRecorder(options.Listen);
    if (ear != null) (world.Audio.Recorder, world.Audio.Mixer) = (ear, new Mixer(world.Content));
    IObserver? observer = null;

    InputScript? script = options.Input == null ? null : InputScript.Read(options.Input);
    if (script != null) script.FocusChanged = world.SetFocus;
    using StreamWriter? recording = options.Record == null ? null : new StreamWriter(options.Record);
    recording?.WriteLine($"# {string.Join(' ', args)}"); // to play this recording, use the same options without the bot
    InputRecorder? recorder = recording == null ? null : new InputRecorder(recording);
    int steps = 0;
    var settings = new HostSettings
    {
        Title = Title,
        Icon = "Balls/1-preview.png",
        Width = options.Size.Width,
        Height = options.Size.Height,
        Speed = options.Speed,
        Reproducible = options.IsReproducible,
        WholeFrames = options.Record != null,
        Shots = [.. options.Shots.Select(s => new Shot(s.File, s.Seconds))],
        Frames = options.Frames ?? 0,
        Seconds = options.Seconds ?? 0,
        Begin = Begin,
        BeforeStep = BeforeStep,
        Until = options.UntilEnd ? () => observer!.IsOver : null,
    };
    FrameStatistics run = options.Headless ? HeadlessHost.Run(world, settings) : DesktopHost.Run(world, settings);
    if (options.Report) Console.WriteLine(Report.Write(run, observer!, errors.Lines));
    return 0;

    void Begin()
    {
        GameScenes.Register(world, seen: !options.Headless || options.Listen != null);
        observer = Entry.Begin(world, options);
    }

    void BeforeStep()
    {
        if (steps++ == 1 && !options.Headless) CompileAhead.Begin(); // the first picture is on the screen, so this no longer delays the start
        script?.Play(world.Input, world.Input.Now);
        recorder?.Record(world.Input, world.Input.Now);
    }
}
