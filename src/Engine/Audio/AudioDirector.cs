using System.Globalization;
using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Audio;

/// <summary>Plays the world's sounds as heard from the camera. A pause also pauses them.</summary>
public sealed class AudioDirector(World world)
{
    /// <summary>Sounds within this distance are equally loud, as if there were microphones along the pitch.</summary>
    private const float Near = 45;
    private const float Width = 0.8f;
    /// <summary>Tangent of half the usual field of view. A longer lens makes sounds louder too.</summary>
    private const float UsualLens = 0.364f;

    private Dictionary<string, float>? lengths;
    private bool standsStill;

    public World World { get; } = world;
    /// <summary>Null without a sound card. The game then runs the same way, but silently.</summary>
    public Mixer? Mixer { get; set; }
    /// <summary>Records what is heard.</summary>
    public SoundRecorder? Recorder { get; set; }

    /// <summary>Seconds, from the content's "Sounds/lengths.txt". Unknown sounds last one second.</summary>
    public float LengthOf(string clip) => Lengths.GetValueOrDefault(clip, 1);

    /// <summary>All sounds and their lengths.</summary>
    public IReadOnlyDictionary<string, float> Lengths => lengths ??= ReadLengths();

    private Dictionary<string, float> ReadLengths() => !World.Content.Exists("Sounds/lengths.txt") ? [] :
        World.Content.ReadText("Sounds/lengths.txt").Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split(' '))
            .ToDictionary(words => words[0], words => float.Parse(words[1], CultureInfo.InvariantCulture));

    internal int Play(string clip, float volume, float pan, float pitch, bool loop, double from = 0)
    {
        if (Mixer == null) return -1;
        Recorder?.Note(clip, volume, pan);
        return Mixer.Play(clip, volume, pan, pitch, loop, from);
    }

    /// <summary>Loudness and direction of a sound at this position.</summary>
    internal (float Volume, float Pan) Hear(Vector3 place)
    {
        if (World.Stage.Camera is not { } ear) return (1, 0);
        Vector3 way = Vector3.Transform(place - ear.Object.Position, Quaternion.Inverse(ear.Object.Rotation));
        // If a long lens shows something close up, it also sounds close.
        float nearer = MathF.Tan(ear.FieldOfView / 2 * Mathx.Deg2Rad) / UsualLens;
        way *= new Vector3(1, nearer, nearer);
        float distance = way.Length();
        return (Near / MathF.Max(Near, distance), distance < 1 ? 0 : way.X / distance * Width);
    }

    internal void SetFocus(bool focused)
    {
        if (Mixer != null) Mixer.IsMuted = !focused;
    }

    internal void Step()
    {
        if (Mixer == null) return;
        bool still = World.Time.Scale == 0;
        if (still != standsStill) Mixer.Hold(standsStill = still);
        Mixer.EndFrame();
        Recorder?.Write(Mixer, World.Time.UnscaledNow);
    }
}
