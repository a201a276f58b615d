using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>
/// Somebody lies or slides in a player's way. If he sees it in time, he leaps over him in his stride. Otherwise his foot is caught, and he stumbles on.
/// </summary>
internal sealed class Hurdle(BodyPose body) : BodyPart(body)
{
    // Seconds.
    private const float OnGround = 0.8f; // on his feet until the next one; otherwise he would float above a player who lies there
    private const float Patience = 0.3f; // a kick may take so long before he stumbles
    private const float TakesOver = 0.12f, HandsBack = 0.12f; // until the clip has replaced his run, and the other way round
    private const float IsCaught = 0.14f, ComesFree = 0.16f; // for which his foot is caught, and then until he runs on below his falling trunk

    private readonly float[] sample = new float[Pose.Count], mirrored = new float[Pose.Count];
    private Clip? clip;
    private double began = double.NegativeInfinity;
    private float share;
    private bool leaps, waits, withRight;

    private float Since => (float)(Animator.World.Time.Now - began);

    public bool IsOn => clip != null && Since < clip.Length;

    public void Leap() => Begin(Animator.Graph.Leap, over: true);

    public void Trip() => Begin(Animator.Graph.Trip, over: false);

    private void Begin(Clip? what, bool over)
    {
        if (what == null || (clip != null && Since < clip.Length + OnGround)) return;
        (clip, began, share, leaps, waits) = (what, Animator.World.Time.Now, 0, over, true);
    }

    public void GetOver(float dt)
    {
        if (clip == null || !IsOn) return;
        bool isFree = !Balance.IsActing || Strike.IsDone;
        if (waits && (!isFree || Since > Patience)) return;
        if (waits) (withRight, waits, began) = (Values[FootY + 1] > Values[FootY], false, Animator.World.Time.Now); // the foot that is in the air anyway
        float since = Since;
        share = isFree && since < clip.Length - HandsBack ? MathF.Min(1, share + dt / TakesOver) : MathF.Max(0, share - dt / HandsBack);
        float by = Mathx.Smooth(share), feet = leaps ? by : by * (1 - Mathx.Smooth(Mathx.Clamp01((since - IsCaught) / ComesFree)));
        clip.Sample(since / clip.Length, withRight ? mirrored : sample);
        if (withRight) Pose.Reflect(mirrored, sample);
        for (int i = PelvisX; i < sample.Length; i++)
            if (i < BallX || i > BallZ) Toward(i, sample[i], i >= FootX ? feet : by);
        if (leaps && share >= 1) Life.LandOn(withRight ? 1 : 0, since - clip.Events[0].Phase * clip.Length);
    }
}
