using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Corvane.Engine.Audio;
using Corvane.Engine.Scenes;
using Raylib_cs;

namespace Corvane.Engine.Desktop;

/// <summary>Plays the world's mixer through the loudspeakers, which ask for sound on a thread of their own.</summary>
internal sealed unsafe class SoundCard : IDisposable
{
    /// <summary>Longer ones, music above all, are read when they are wanted.</summary>
    private const float ReadBeforehand = 30;

    private static Mixer? mixer;

    private readonly World world;
    private readonly AudioStream stream;

    private SoundCard(World world)
    {
        this.world = world;
        world.Audio.Mixer = mixer = new Mixer(world.Content);
        string[] known = [.. world.Audio.Lengths.Where(l => l.Value < ReadBeforehand).Select(l => l.Key)];
        Task.Run(() => mixer.Warm(known));
        stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>None on a machine without sound: the game runs on silently.</summary>
    public static SoundCard? Open(World world)
    {
        if (world.Audio.Mixer != null) return null; // somebody writes the sound down
        if (OperatingSystem.IsLinux() && !HasSound()) return null; // asking anyway fills the terminal with complaints
        Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new SoundCard(world) : null;
    }

    private static bool HasSound()
    {
        string session = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/none";
        return Directory.Exists("/dev/snd") || Directory.Exists(session + "/pulse") || File.Exists(session + "/pipewire-0");
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* samples, uint frames) => mixer?.Render(new Span<float>(samples, (int)frames * 2));

    public void Dispose()
    {
        world.Audio.Mixer = null;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
        mixer?.Dispose();
        mixer = null;
    }
}
