using System.Diagnostics;
using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Software;
using Corvane.Engine.Scenes;
using Raylib_cs;

namespace Corvane.Engine.Desktop;

/// <summary>Runs a world in a window until the player or the settings end it.</summary>
public sealed class DesktopHost
{
    private const float Frame = 1 / 60f;
    private const int WarmUpFrames = 30;

    private readonly World world;
    private readonly HostSettings settings;
    private readonly FrameTimes frameTimes = new();
    private long frames, bytesAtStart;
    private int shotsTaken;
    private readonly MemoryLog memory = new();
    private bool focused = true;

    private DesktopHost(World world, HostSettings settings) => (this.world, this.settings) = (world, settings);

    /// <summary>Does nothing without a window.</summary>
    public static void ToggleFullScreen()
    {
        if (Raylib.IsWindowReady()) Raylib.ToggleBorderlessWindowed();
    }

    /// <exception cref="NoWindowException">There is no display.</exception>
    public static FrameStatistics Run(World world, HostSettings settings)
    {
        var host = new DesktopHost(world, settings);
        host.OpenWindow();
        try
        {
            return host.Run();
        }
        finally
        {
            Raylib.CloseWindow(); // takes along all that lies on the graphics card
        }
    }

    /// <summary>Seconds before a picture in which every frame is drawn, even at high speed, so that clothes and textures are loaded in time.</summary>
    private const float LoadTime = 0.5f;

    private bool Counted => settings.Reproducible || settings.Shots.Count > 0 || settings.Frames > 0;

    private FrameStatistics Run()
    {
        using var end = new EndCall();
        using SoundCard? sound = settings.Sound ? SoundCard.Open(world) : null;
        var picture = new Picture(world);
        var input = new WindowInput(world.Input);
        Shot[] shots = [.. settings.Shots.OrderBy(s => s.Seconds)];
        long start = Stopwatch.GetTimestamp(), last = start;
        double debt = 0;

        while (!Raylib.WindowShouldClose() && !world.QuitAsked && !end.HasCome && !Finished(shots))
        {
            long now = Stopwatch.GetTimestamp();
            double passed = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
            last = now;
            Measure(passed);
            if (picture.HasNew) passed = Math.Min(passed, Frame); // a screen that opens must not skip the beginning of its animation
            FollowWindow();
            input.Read(focused);
            if (input.HasLostPad) Interrupt();

            debt += Counted ? Frame * settings.Speed : Settle(passed) * settings.Speed;
            while (debt > 1e-5)
            {
                // At high speed there are more steps, not longer ones, so the game plays the same.
                float dt = (float)Math.Min(debt, Frame * 1.5);
                if (Counted || settings.WholeFrames) dt = Frame;
                debt -= dt;
                settings.BeforeStep?.Invoke();
                world.Step(dt);
                if (Due(shots) || Finished(shots)) break;
                if (Due(shots, LoadTime)) debt = 0;
            }

            picture.Draw();
            while (Due(shots)) Take(shots[shotsTaken++]);
            Raylib.EndDrawing();
            frames++;
            memory.Look(world.Input.Now, picture.Bytes);
        }
        FrameStatistics result = Statistics(Stopwatch.GetElapsedTime(start).TotalSeconds);
        world.Close();
        return result;
    }

    private void OpenWindow()
    {
        Display.Check();
        SystemHeap.KeepPicturesApart();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        ConfigFlags smooth = Display.HasGraphicsCard ? ConfigFlags.Msaa4xHint : 0, inStep = Counted ? 0 : ConfigFlags.VSyncHint;
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | smooth | inStep);
        if (!Display.HasGraphicsCard) ProcessorGl.PaintWithoutThreads();
        Task begun = settings.Begin == null ? Task.CompletedTask : Task.Run(settings.Begin);
        Raylib.InitWindow(settings.Width, settings.Height, settings.Title);
        begun.GetAwaiter().GetResult();
        if (!Raylib.IsWindowReady()) throw new NoWindowException("No window could be opened: the game needs OpenGL 3.3.");
        if (settings.Icon is { } icon) ShowIcon(world.Content.FullPath(icon));
        Raylib.SetExitKey(KeyboardKey.Null); // the game uses Escape
        Raylib.SetWindowMinSize(640, 360);
        if (!Counted)
        {
            Raylib.SetTargetFPS(60);
            FitSmallScreen();
        }
        FollowWindow();
    }

    /// <summary>On small screens, Windows would place the title bar above the screen or the bottom below the task bar.</summary>
    private void FitSmallScreen()
    {
        const int titleAndTaskBar = 80;
        int screen = Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor());
        if (OperatingSystem.IsWindows() && screen < settings.Height + titleAndTaskBar) Raylib.MaximizeWindow();
    }

    private static void ShowIcon(string file)
    {
        const int size = 64;
        if (!File.Exists(file)) return; // a missing icon is no error
        // The library can't read file names with accents on Windows.
        Image picture = Raylib.LoadImageFromMemory(".png", File.ReadAllBytes(file));
        if (picture.Width == 0) return;
        Raylib.ImageResize(ref picture, size, size);
        Raylib.SetWindowIcon(picture);
        Raylib.UnloadImage(picture);
    }

    private void FollowWindow()
    {
        var size = new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        if (size is { X: > 0, Y: > 0 }) world.Input.ScreenSize = size; // some systems give a minimised window the size 0
        bool isAway = !Counted && Raylib.IsWindowMinimized();
        Notice(Counted || Raylib.IsWindowFocused() && !isAway || !Raylib.IsWindowReady());
        // A minimised window may sleep, but only now that the game has noticed it, is silent and has saved.
        if (isAway) Raylib.ClearWindowState(ConfigFlags.AlwaysRunWindow); else Raylib.SetWindowState(ConfigFlags.AlwaysRunWindow);
    }

    private void Notice(bool isFocused)
    {
        if (isFocused == focused) return;
        focused = isFocused;
        if (!isFocused) world.Input.ReleaseAll();
        world.SetFocus(isFocused);
    }

    /// <summary>Pauses the game, as when the window loses the focus.</summary>
    private void Interrupt()
    {
        world.SetFocus(false);
        world.SetFocus(true);
    }

    /// <summary>Small variations of the clock would be visible as jitter, so a frame of about 1/60 s counts as exactly that.</summary>
    private static double Settle(double passed) => Math.Abs(passed - Frame) < 0.003 ? Frame : Math.Min(passed, 0.1);

    private bool Due(Shot[] shots, float within = 0) => shotsTaken < shots.Length && world.Input.Now >= shots[shotsTaken].Seconds - within - 1e-4;

    private bool Finished(Shot[] shots) =>
        settings.Frames > 0 && frames >= settings.Frames
        || settings.Seconds > 0 && world.Input.Now >= settings.Seconds - 1e-4 && !Due(shots)
        || settings.Until?.Invoke() == true;

    private static void Take(Shot shot)
    {
        Rlgl.DrawRenderBatchActive();
        Image image = Raylib.LoadImageFromScreen();
        if (Path.GetDirectoryName(Path.GetFullPath(shot.File)) is { } folder) Directory.CreateDirectory(folder);
        bool saved = Raylib.ExportImage(image, shot.File);
        Raylib.UnloadImage(image);
        if (!saved) throw new IOException($"cannot write the picture {shot.File}");
    }

    private void Measure(double passed)
    {
        if (frames < WarmUpFrames) bytesAtStart = GC.GetTotalAllocatedBytes();
        else frameTimes.Add(passed * 1000);
    }

    private FrameStatistics Statistics(double wall)
    {
        double bytes = frameTimes.Count == 0 ? 0 : (GC.GetTotalAllocatedBytes() - bytesAtStart) / (double)frameTimes.Count;
        return new FrameStatistics(frames, world.Input.Now, wall, frameTimes.At(0.5), frameTimes.At(0.99), bytes) { Memory = memory };
    }
}
