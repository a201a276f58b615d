using Corvane.Dravolin.Audio;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>The sounds of the ball: grass, boards, posts, net, gloves and dribbling feet. Kicks have a cue of their own.</summary>
public sealed class BallSounds : Component
{
    // Speeds in units a second.
    private const float Audible = 3, Loud = 32;
    private const float HardShot = 48, HardestShot = 95;
    // Seconds before the same sound may play again.
    private const float Pause = 0.12f, NetPause = 1, StepPause = 0.16f;

    private Ball ball = null!;
    private BallOwner? lastOwner;
    private GameSound? lastMet;
    private Vector3 lastPlace;
    private float speed, ahead;
    private double quietUntil, nextStep;
    private bool draws, wasReflected, metPlayer;

    protected override void Awake() => ball = Get<Ball>()!;

    private void Play(GameSound sound, float strength) => AudioManager.Instance?.Play(sound, Math.Clamp(strength, 0.1f, 1), ball.Position);

    /// <summary>Fingertips turn the ball on its way.</summary>
    internal void Brush() => Play(Cues.Catch, speed / Loud);

    protected override void OnCollision(in Collision collision)
    {
        int layer = collision.Other.Object.Layer;
        metPlayer |= layer == Layers.Player;
        if (collision.ApproachSpeed < Audible) return;
        GameSound? sound = layer switch
        {
            Layers.GoalFrame => Cues.Post,
            Layers.Net => Cues.Net,
            Layers.Ground => Cues.Bounce,
            Layers.Obstacle => Cues.Knock,
            Layers.Player => Cues.Tackle,
            _ => null,
        };
        if (sound == null || (sound == lastMet && Time.Now < quietUntil)) return;
        lastMet = sound;
        quietUntil = Time.Now + (sound == Cues.Net ? NetPause : Pause);
        Play(sound, collision.ApproachSpeed / Loud);
    }

    protected override void LateUpdate()
    {
        if (Time.DeltaTime <= 0) return;
        BallOwner? owner = ball.Owner;
        Vector3 place = ball.Position;
        float now = owner is null ? ball.Speed : (place - lastPlace).Length() / Time.DeltaTime;
        bool wasMoved = Ball.WasMoved(lastPlace, place);
        if (!ReferenceEquals(owner, lastOwner) && !wasMoved) ChangeHands(owner, now);
        else if (owner is { BallInHands: false }) Dribble(owner, place);
        // A hand or body that only deflects the ball doesn't become its owner, and there may have been no collision.
        if (ball.WasReflected && !wasReflected && !metPlayer)
            Play(ball.PreviousOwner is { Type: FieldObjectType.Goalkeeper } ? Cues.Catch : Cues.Tackle, speed / Loud);
        (lastOwner, lastPlace, speed, wasReflected, metPlayer) = (owner, place, now, ball.WasReflected, false);
    }

    private void ChangeHands(BallOwner? owner, float now)
    {
        if (owner is null)
        {
            if (now > HardShot) Play(Cues.Boot, Mathx.InverseLerp(HardShot / 2, HardestShot, now));
        }
        else if (speed > Audible) Play(owner.BallInHands ? Cues.Catch : Cues.Touch, speed / Loud);
        draws = false;
    }

    /// <summary>The foot touches the ball where it is closest, and pushes it ahead again.</summary>
    private void Dribble(BallOwner owner, Vector3 place)
    {
        float before = ahead;
        ahead = Vector3.Dot(place - owner.Position, owner.Object.Forward);
        bool touched = draws && ahead > before;
        draws = ahead < before;
        if (!touched || Time.Now < nextStep || speed < Audible) return;
        nextStep = Time.Now + StepPause;
        Play(Cues.Touch, speed / Loud);
    }
}
