using Corvane.Dravolin.Audio;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>What is heard of a footballer without the ball: his steps, while all look at him, and how he comes down on the grass.</summary>
internal sealed class BodySounds : Component
{
    /// <summary>Units a second. Who walks is not heard.</summary>
    private const float Jog = 7, Sprint = 18;
    private const double BetweenSteps = 0.15;
    /// <summary>Hips so low lie on the grass; so fast (units a second) they come down hard.</summary>
    private const float Lying = 1.1f, Hard = 7;

    private Animator animator = null!;
    private SoccerPlayer man = null!;
    private int step;
    private double nextStep;
    /// <summary>Height; none while he stands or lies.</summary>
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

    /// <summary>A gait is one step of each foot; they tread at its beginning and in its middle.</summary>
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
