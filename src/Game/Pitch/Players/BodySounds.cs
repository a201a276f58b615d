using Corvane.Dravolin.Audio;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Sounds that a player makes without the ball: his falls, and his steps while he has the ball or the user controls him.</summary>
internal sealed class BodySounds : Component
{
    private const float Jog = 7; // speed at which steps become audible (units a second)
    private const float Sprint = 18; // speed at which they are loudest
    private const double BetweenSteps = 0.15;
    private const float Lying = 1.1f; // hips lower than this are on the grass
    private const float Hard = 7; // speed of a hard fall (units a second)

    private Animator animator = null!;
    private SoccerPlayer man = null!;
    private int step;
    private double nextStep;
    /// <summary>Height of his hips in the last frame; null unless he is falling.</summary>
    private float? hips;
    private bool lies;

    protected override void Awake() => (animator, man) = (Get<Animator>()!, Get<SoccerPlayer>()!);

    protected override void LateUpdate()
    {
        if (Audio.Mixer == null || Time.DeltaTime <= 0) return;
        if (man.IsPlayerControlled || man.HasBall) Run();
        if (man.Controller.IsOnTheGround || man.Controller.IsDownForMates) ComeDown();
        else (lies, hips) = (false, null);
    }

    /// <summary>A gait cycle has two steps: one at its start and one in its middle.</summary>
    private void Run()
    {
        int now = (int)(animator.NormalizedTime(0) * 2);
        float speed = man.Controller.RealAvgSpeed;
        if (now == step) return;
        step = now;
        if (speed < Jog || Time.Now < nextStep || !man.Controller.CanUpdateMovement) return;
        nextStep = Time.Now + BetweenSteps;
        Play(Cues.Step, Mathx.InverseLerp(0, Sprint, speed));
    }

    private void ComeDown()
    {
        if (lies) return;
        float now = man.Object.ToWorld(animator.Body.Joint(Bone.Pelvis)).Y;
        lies = now < Lying;
        if (lies && hips is { } before)
            Play(man.Controller.IsSlideFull() ? Cues.Slide : Cues.Fall, Mathx.Lerp(0.5f, 1, (before - now) / Time.DeltaTime / Hard));
        hips = now;
    }

    private void Play(GameSound sound, float strength) => AudioManager.Instance?.Play(sound, strength, man.Position);
}
