using Corvane.Engine.Maths;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>
/// Keeps a defender's chest turned to his opponent. Where the game simply runs, the body steps sideways or backwards. In a fast run, only the trunk
/// turns.
/// </summary>
internal sealed class Footwork(BodyPose body) : BodyPart(body)
{
    private readonly float[] steps = new float[Pose.Count], sample = new float[Pose.Count];
    private float by, stride, twist;

    /// <summary>Degrees to the left of his running direction.</summary>
    public float Turn { get; private set; }

    public void SquareUp(float dt)
    {
        const float ahead = 30; // degrees; for smaller angles he doesn't turn
        const float aside = 60; // degrees; from here on he turns fully
        const float turns = 5; // change per second
        const float jogs = 4.6f; // m/s; up to here the whole body turns
        const float runs = 5.8f; // m/s; from here on mainly the trunk
        const float sprints = 7.5f; // m/s; at this speed he doesn't turn
        const float hips = 40; // degrees that the hips can turn in a run
        const float trunk = 38; // degrees that the trunk can turn in addition
        const float twists = 300; // degrees per second
        if (Animator.Graph.Sidesteps == null) return;
        float off = 0, wanted = 0, pace = Animator.Values.Pace, slow = Mathx.InverseLerp(runs, jogs, pace);
        if (Body.SquaresUpTo is { } point && !Balance.IsActing && !Balance.IsPivoting)
        {
            off = Mathx.DeltaAngle(0, Mathx.YawOf(Local(point).Flat()) + Balance.Lag);
            wanted = Mathx.InverseLerp(ahead, aside, MathF.Abs(off)) * Mathx.InverseLerp(sprints, runs, pace);
        }
        by = dt < BodyPose.Forgotten ? Mathx.MoveTowards(by, wanted, dt * turns) : wanted;
        float most = Mathx.Lerp(hips, 180, slow);
        Turn = Math.Clamp(off, -most, most) * by;
        // Smoothly, also when the opponent runs past behind his back.
        twist = Mathx.MoveTowards(twist, Math.Clamp(off - Turn, -trunk, trunk) * by * (1 - slow), dt * twists);
        Values[Channels.SpineTurn] += twist;
        if (by * slow > 0) StepThere(pace, dt, by * slow);
    }

    private void StepThere(float pace, float dt, float share)
    {
        Clip[] clips = Animator.Graph.Sidesteps!;
        (float left, float ahead) = MathF.SinCos(-Balance.Lag * Mathx.Deg2Rad); // relative to his body, the game moves him this way
        Span<float> shares = stackalloc float[clips.Length];
        float round = Sidesteps.Share(clips, left, ahead, MathF.Min(1, pace), shares).Length();
        stride = (stride + pace * dt / MathF.Max(0.3f, round)) % 1;
        Array.Clear(steps);
        for (int i = 0; i < clips.Length; i++)
        {
            if (shares[i] < 0.002f) continue;
            clips[i].Sample(stride, sample);
            for (int k = 0; k < steps.Length; k++) steps[k] += sample[k] * shares[i];
        }
        for (int k = 0; k < steps.Length; k++) Toward(k, steps[k], share);
    }
}
