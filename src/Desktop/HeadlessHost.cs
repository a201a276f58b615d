using System.Diagnostics;
using Corvane.Engine.Desktop;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Desktop;

/// <summary>Runs a world without a window, as fast as possible.</summary>
internal static class HeadlessHost
{
    private const float Frame = 1 / 60f;
    private const int WarmUpFrames = 60;

    public static FrameStatistics Run(World world, HostSettings settings)
    {
        settings.Begin?.Invoke();
        var memory = new MemoryLog();
        var times = new FrameTimes();
        long start = Stopwatch.GetTimestamp(), bytes = 0, frames = 0;
        while (!world.QuitAsked
            && (settings.Frames == 0 || frames < settings.Frames)
            && (settings.Seconds == 0 || world.Input.Now < settings.Seconds)
            && settings.Until?.Invoke() != true)
        {
            if (frames == WarmUpFrames) bytes = GC.GetAllocatedBytesForCurrentThread();
            long before = Stopwatch.GetTimestamp();
            settings.BeforeStep?.Invoke();
            world.Step(Frame);
            times.Add(Stopwatch.GetElapsedTime(before).TotalMilliseconds);
            frames++;
            memory.Look(world.Input.Now);
        }
        world.Close();
        double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        double bytesPerFrame = frames > WarmUpFrames ? (double)bytes / (frames - WarmUpFrames) : 0;
        return new FrameStatistics(frames, world.Input.Now, seconds, times.At(0.5), times.At(0.99), bytesPerFrame) { Memory = memory };
    }
}
