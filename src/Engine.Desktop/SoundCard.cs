using Corvane.Engine.Audio;
using Corvane.Engine.Scenes;
using Raylib_cs;

namespace Corvane.Engine.Desktop;

/// <summary>Plays "Sounds/NAME.wav" or ".ogg" of the content folder. Sounds that do not exist stay silent.</summary>
internal sealed class SoundCard : IAudioDevice, IDisposable
{
    private sealed class Voice
    {
        public Sound Sound;
        public Music Music;
        public bool Loops, Paused;
    }

    private readonly World world;
    private readonly Dictionary<string, Sound?> sounds = [];
    private readonly Dictionary<int, Voice> voices = [];
    private readonly List<int> silent = [];
    private int last;

    private SoundCard(World world)
    {
        this.world = world;
        world.Audio.Device = this;
    }

    /// <summary>None on a machine without sound: the game runs on silently.</summary>
    public static SoundCard? Open(World world)
    {
        if (OperatingSystem.IsLinux() && !HasSound()) return null; // asking anyway fills the terminal with complaints
        Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new SoundCard(world) : null;
    }

    private static bool HasSound()
    {
        string session = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/none";
        return Directory.Exists("/dev/snd") || Directory.Exists(session + "/pulse") || File.Exists(session + "/pipewire-0");
    }

    public int Play(string clip, float volume, float pitch, bool loop)
    {
        var voice = new Voice { Loops = loop };
        if (loop)
        {
            if (FileOf(clip) is not { } file) return -1;
            voice.Music = Raylib.LoadMusicStream(file);
            voice.Music.Looping = true;
            Raylib.SetMusicVolume(voice.Music, volume);
            Raylib.SetMusicPitch(voice.Music, pitch);
            Raylib.PlayMusicStream(voice.Music);
        }
        else
        {
            if (!sounds.TryGetValue(clip, out Sound? source))
                sounds[clip] = source = FileOf(clip) is { } file ? Raylib.LoadSound(file) : null;
            if (source is not { } known) return -1;
            voice.Sound = Raylib.LoadSoundAlias(known); // so that a sound can overlap itself
            Raylib.SetSoundVolume(voice.Sound, volume);
            Raylib.SetSoundPitch(voice.Sound, pitch);
            Raylib.PlaySound(voice.Sound);
        }
        voices[++last] = voice;
        return last;
    }

    private string? FileOf(string clip)
    {
        foreach (string ending in (ReadOnlySpan<string>)[".ogg", ".wav"])
            foreach (string path in (ReadOnlySpan<string>)["Sounds/" + clip + ending, clip + ending])
                if (world.Content.Exists(path)) return world.Content.FullPath(path);
        return null;
    }

    public void SetVolume(int voice, float volume)
    {
        if (!voices.TryGetValue(voice, out Voice? v)) return;
        if (v.Loops) Raylib.SetMusicVolume(v.Music, volume); else Raylib.SetSoundVolume(v.Sound, volume);
    }

    public void SetPaused(int voice, bool paused)
    {
        if (!voices.TryGetValue(voice, out Voice? v) || v.Paused == paused) return;
        v.Paused = paused;
        if (v.Loops)
            if (paused) Raylib.PauseMusicStream(v.Music); else Raylib.ResumeMusicStream(v.Music);
        else if (paused) Raylib.PauseSound(v.Sound); else Raylib.ResumeSound(v.Sound);
    }

    public void Stop(int voice)
    {
        if (!voices.Remove(voice, out Voice? v)) return;
        if (v.Loops)
        {
            Raylib.StopMusicStream(v.Music);
            Raylib.UnloadMusicStream(v.Music);
        }
        else
        {
            Raylib.StopSound(v.Sound);
            Raylib.UnloadSoundAlias(v.Sound);
        }
    }

    /// <summary>Every frame: streams want to be fed, and voices that have ended are let go.</summary>
    public void Step()
    {
        foreach ((int id, Voice v) in voices)
            if (v.Loops) Raylib.UpdateMusicStream(v.Music);
            else if (!v.Paused && !Raylib.IsSoundPlaying(v.Sound)) silent.Add(id);
        foreach (int id in silent) Stop(id);
        silent.Clear();
    }

    public void Dispose()
    {
        world.Audio.Device = null;
        foreach (int id in voices.Keys.ToArray()) Stop(id);
        foreach (Sound? s in sounds.Values)
            if (s is { } sound) Raylib.UnloadSound(sound);
        Raylib.CloseAudioDevice();
    }
}
