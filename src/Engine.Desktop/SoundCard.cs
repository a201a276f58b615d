using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Corvane.Engine.Audio;
using Corvane.Engine.Scenes;
using Raylib_cs;

namespace Corvane.Engine.Desktop;

/// <summary>Plays the world's mixer through the sound card, which requests sound on its own thread.</summary>
internal sealed unsafe class SoundCard : IDisposable
{
    /// <summary>Longer sounds, mostly music, are only read when needed.</summary>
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

    /// <summary>Null on a machine without sound. The game then runs silently.</summary>
    public static SoundCard? Open(World world)
    {
        if (world.Audio.Mixer != null) return null; // the sound is being recorded
        if (OperatingSystem.IsLinux() && !HasSound()) return null; // opening it anyway would fill the terminal with error messages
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
