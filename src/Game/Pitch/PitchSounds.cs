using Corvane.Dravolin.Audio;
using Corvane.Engine.Audio;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>What is heard on a pitch besides the cues: the ball against grass, wood and net, and people who see a goal coming.</summary>
public static class PitchSounds
{
    public static void AddTo(SceneObject scene, Ball ball)
    {
        scene.Add<AudioManager>();
        ball.Object.Add<BallSounds>();
        scene.AddChild("excitement").Add(new CrowdExcitement(ball));
    }
}

/// <summary>Sits on the ball.</summary>
public sealed class BallSounds : Component
{
    private const float Audible = 5, Loud = 32, Pause = 0.12f; // units a second; seconds

    private AudioSource source = null!;
    private double quietUntil;

    protected override void Awake() => source = Object.AddChild("sound").Add<AudioSource>();

    protected override void OnCollision(in Collision collision)
    {
        if (collision.ApproachSpeed < Audible || Time.Now < quietUntil || !PlayerSettings.Sounds) return;
        string? clip = collision.Other.Object.Layer switch
        {
            Layers.GoalFrame => Cues.Post,
            Layers.Net => Cues.Net,
            Layers.Ground or Layers.Obstacle => Cues.Bounce,
            _ => null,
        };
        if (clip == null) return;
        quietUntil = Time.Now + (clip == Cues.Net ? 1 : Pause);
        source.PlayOneShot(clip, Math.Clamp(collision.ApproachSpeed / Loud, 0.15f, 1));
    }
}

/// <summary>The stands grow louder as the ball comes near a goal, and sigh when nothing came of it.</summary>
public sealed class CrowdExcitement(Ball ball) : Component
{
    private const float Rise = 0.9f, Fall = 0.35f;             // volume a second
    private const float Disappointed = 0.55f, Patience = 6;    // seconds between two sighs

    private AudioSource voices = null!;
    private float excitement;
    private bool wasBehind;
    private double nextSigh;

    protected override void Awake() =>
        voices = Object.Add(new AudioSource { Clip = Cues.CrowdSwell, Loop = true, Volume = 0 });

    protected override void Update()
    {
        float wish = PlayerSettings.Sounds ? Danger() : 0;
        excitement = wish > excitement ? Math.Min(wish, excitement + Rise * Time.DeltaTime)
            : Math.Max(wish, excitement - Fall * Time.DeltaTime);
        if (excitement > 0.02f != voices.IsPlaying)
        {
            if (voices.IsPlaying) voices.Stop(); else voices.Play();
        }
        voices.Volume = excitement * 0.75f;
        Sigh();
    }

    /// <summary>0 in midfield, 1 in front of the goal.</summary>
    private float Danger()
    {
        float away = PitchMeasures.HalfLength - MathF.Abs(ball.Position.X),
            aside = MathF.Max(0, MathF.Abs(ball.Position.Z) - PitchMeasures.GoalHalfWidth);
        return Math.Clamp(1.15f - (away + aside * 0.9f) / 48, 0, 1);
    }

    private void Sigh()
    {
        bool between = MathF.Abs(ball.Position.Z) < PitchMeasures.GoalHalfWidth
            && ball.Position.Y < PitchMeasures.GoalHeight;
        bool behind = MathF.Abs(ball.Position.X) > PitchMeasures.HalfLength + 1 && !between;
        if (behind && !wasBehind && excitement > Disappointed && Time.Now > nextSigh && PlayerSettings.Sounds)
        {
            voices.PlayOneShot(Cues.Sigh);
            nextSigh = Time.Now + Patience;
        }
        wasBehind = behind;
    }
}
