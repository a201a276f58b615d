using System.Globalization;
using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Audio;

/// <summary>Plays the sounds of the world as they are heard from the camera. A pause silences those that were playing.</summary>
public sealed class AudioDirector(World world)
{
    /// <summary>Up to here everything is equally loud: the microphones stand along the pitch.</summary>
    private const float Near = 45;
    private const float Width = 0.8f;
    /// <summary>Tangent of half the usual angle of view: a longer lens brings sounds nearer, too.</summary>
    private const float UsualLens = 0.364f;

    private Dictionary<string, float>? lengths;
    private bool standsStill;

    public World World { get; } = world;
    /// <summary>None when nobody listens: the game runs silently and in the same way.</summary>
    public Mixer? Mixer { get; set; }
    /// <summary>Writes down what is heard.</summary>
    public SoundRecorder? Recorder { get; set; }

    /// <summary>Seconds, from "Sounds/lengths.txt" of the content. Unknown ones last a second.</summary>
    public float LengthOf(string clip) => Lengths.GetValueOrDefault(clip, 1);

    /// <summary>All sounds there are, and how long they last.</summary>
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

    /// <summary>How much of a sound at this place arrives, and from which side.</summary>
    internal (float Volume, float Pan) Hear(Vector3 place)
    {
        if (World.Stage.Camera is not { } ear) return (1, 0);
        Vector3 way = Vector3.Transform(place - ear.Object.Position, Quaternion.Inverse(ear.Object.Rotation));
        // What a long lens shows from nearby is also heard from nearby.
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
