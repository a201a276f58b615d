using System.Diagnostics;
using Corvane.Dravolin.DevTools;
using Corvane.Engine.Audio;
using Corvane.Engine.Content;
using Corvane.Engine.Desktop;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Desktop;

/// <summary>One run of the game, from its first frame to its last. The options say where it starts, and what it plays back, records and reports.</summary>
internal sealed class Session : IDisposable
{
    public const string Title = "Dravolin";

    private readonly StartOptions options;
    private readonly World world;
    private readonly SoundRecorder? ear;
    private readonly InputScript? script;
    private readonly StreamWriter? recording;
    private readonly InputRecorder? recorder;
    private IObserver? observer;
    private int steps;

    /// <param name="args">The command line, which is written at the top of a recording.</param>
    public Session(StartOptions options, string progressFolder, string[] args)
    {
        this.options = options;
        world = CreateWorld(options, progressFolder);
        if (options.Listen != null)
        {
            ear = new SoundRecorder(options.Listen);
            (world.Audio.Recorder, world.Audio.Mixer) = (ear, new Mixer(world.Content));
        }
        if (options.Input != null) script = InputScript.Read(options.Input);
        if (script != null) script.FocusChanged = world.SetFocus;
        if (options.Record == null) return;
        recording = new StreamWriter(options.Record);
        recording.WriteLine($"# {string.Join(' ', args)}"); // to play this recording, use the same options without the bot
        recorder = new InputRecorder(recording);
    }

    private static World CreateWorld(StartOptions options, string progressFolder)
    {
        DateTime? begin = options.Date ?? (options.IsRepeatable ? new DateTime(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc) : null);
        ulong seed = options.Seed ?? (options.IsRepeatable ? 1 : (ulong)Stopwatch.GetTimestamp());
        var world = new World(seed, new DesktopPlatform(progressFolder, begin), ContentFolder.Beside)
        {
            IsUnseen = options is { Headless: true, HasPointer: false },
        };
        world.Input.ScreenSize = new(options.Size.Width, options.Size.Height);
        return world;
    }

    public void Run(ErrorOutput errors)
    {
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
    }

    private void Begin()
    {
        GameScenes.Register(world, seen: !options.Headless || options.Listen != null);
        observer = Entry.Begin(world, options);
    }

    private void BeforeStep()
    {
        if (steps++ == 1 && !options.Headless) CompileAhead.Begin(); // the first picture is on the screen, so this no longer delays the start
        script?.Play(world.Input, world.Input.Now);
        recorder?.Record(world.Input, world.Input.Now);
    }

    public void Dispose()
    {
        recording?.Dispose();
        ear?.Dispose();
    }
}
