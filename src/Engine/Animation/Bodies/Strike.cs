using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>
/// Clips kick in one direction, but the game sends the ball anywhere. So the body turns towards the target, the foot meets the ball wherever it is,
/// and then follows it.
/// </summary>
internal sealed class Strike(BodyPose body) : BodyPart(body)
{
    // Seconds.
    private const float Aims = 0.11f; // before the touch, to bring the foot to the ball
    private const float Follows = 0.1f; // after it, to follow the ball
    private const float ComesBack = 0.16f; // to return
    /// <summary>
    /// Seconds after the touch until he has turned back. If he turned back at once, nobody would believe that he sent the ball there.
    /// </summary>
    private const float LooksAfter = 0.5f;
    /// <summary>Degrees by which he does so when he stands, and when he runs on at so many metres a second.</summary>
    private const float MostStanding = 85, MostRunning = 55, Runs = 6;
    /// <summary>How the angle between clip and target is divided: the hips take this share, the leg the rest, within its limits.</summary>
    private const float Hips = 0.85f, MostOfHips = 90, MostOfLeg = 60;

    /// <summary>Seconds. A kick that hasn't started by then was cancelled.</summary>
    private const float Soon = 0.2f;

    private Vector3? target;
    private double told;
    private AnimationState? state;
    private int layer, side;
    private float contact, rate, since;
    /// <summary>
    /// In the body's own space: where the ball is in the clip when it is hit, where it really is (cm), and the path of the clip's foot.
    /// </summary>
    private Vector3 met, lies;
    private float swings;
    /// <summary>
    /// Degrees from the clip's direction to the ball's. They continue beyond half a turn, otherwise the leg would suddenly change sides.
    /// </summary>
    private float legsWay;

    /// <summary>Degrees that the hips turn left, towards the ball's direction.</summary>
    public float Turn { get; private set; }

    /// <summary>The ball has just left his foot.</summary>
    public bool IsDone => target != null && state != null && since > 0;

    /// <param name="to">World position of the target of the next kick.</param>
    public void Begin(Vector3 to) => (target, told, state, legsWay) = (to, Animator.World.Time.Now, null, 0);

    /// <summary>Must run before the body turns, to know how far.</summary>
    public void Aim(float dt)
    {
        Turn = 0;
        if (target is not { } to) return;
        if (state == null && !Finds())
        {
            if (state != null || Animator.World.Time.Now - told > Soon) target = null;
            return;
        }
        PlayingState playing = Animator.Layers[layer].Goal;
        if (playing.State == state) since = (playing.Phase - contact) / rate;
        else since += dt;
        if (since > LooksAfter || dt >= BodyPose.Forgotten)
        {
            (target, state) = (null, null);
            return;
        }
        if (since >= Follows)
        {
            LookAfter(to);
            return;
        }
        Turn = Math.Clamp(Off(to, Balance.Lag) * Hips, -MostOfHips, MostOfHips);
        if (since < 0) FaceBall(to);
    }

    /// <summary>His chest keeps facing the ball for a moment, whatever his legs do.</summary>
    private void LookAfter(Vector3 to)
    {
        float part = (since - Follows) / (LooksAfter - Follows), most = Mathx.Lerp(MostStanding, MostRunning, Animator.Values.Pace / Runs);
        float off = Mathx.DeltaAngle(Values[PelvisTurn], Mathx.YawOf(Local(to).Flat()) + Balance.Lag);
        Turn = Math.Clamp(off * Hips, -most, most) * (1 - Mathx.Smooth(part));
    }

    /// <summary>
    /// Keeps the ball in front of him until he has hit it, otherwise his leg would cross behind his heels. If the ball comes back past him, he steps
    /// out of its way.
    /// </summary>
    private void FaceBall(Vector3 to)
    {
        const float before = 43; // degrees that the ball may be to the side
        const float close = 12; // centimetres; a closer ball has no direction
        const float room = 33; // centimetres that he needs next to the ball's path
        const float farthest = 40; // centimetres; the longest step
        Vector3 ball = (Body.MeetsAt - Animator.Object.Position).Flat(), way = (to - Body.MeetsAt).Flat().Normalized();
        if (ball.Length() * 100 > close * Body.Unit)
        {
            float lies = Mathx.YawOf(Vector3.Transform(Local(Body.MeetsAt).Flat(), Mathx.Turn(Balance.Lag)));
            Turn = lies + Math.Clamp(Mathx.DeltaAngle(lies, Turn), -before, before);
        }
        Vector3 aside = ball - way * Vector3.Dot(ball, way), right = Vector3.Cross(Vector3.UnitY, way);
        if (Vector3.Dot(ball, way) > 0) return;
        float off = Vector3.Dot(aside, right) * 100 / Body.Unit, lacks = room - MathF.Abs(off);
        if (lacks <= 0) return;
        float sign = MathF.Abs(off) < close ? (side == 0 ? 1 : -1) : -MathF.Sign(off);
        Balance.StepsTo += right * (sign * MathF.Min(lacks, farthest) * Body.Unit / 100);
    }

    /// <summary>Finds the clip that has started to play the ball: which foot, when and in which direction.</summary>
    private bool Finds()
    {
        const float knee = 60; // centimetres; higher balls aren't for the feet
        const float moment = 0.03f; // seconds before and after contact that give the foot's direction
        ReadOnlySpan<LayerPlayer> layers = Animator.Layers;
        for (layer = 1; layer < layers.Length; layer++)
        {
            PlayingState playing = layers[layer].Goal;
            if (playing.State.Motion is not { HasEvents: true } motion || layers[layer].Layer.Mask != BodyMask.All || playing.Rate <= 0) continue;
            (contact, rate) = (motion.Clips[0].Events[0].Phase, playing.Rate);
            float ago = (playing.Phase - contact) / rate;
            Clips.Compose(ago - moment, 0, Body.Unseen);
            Vector3 left = Foot(Body.Unseen, 0), right = Foot(Body.Unseen, 1);
            Clips.Compose(ago + moment, 0, Body.Unseen);
            (left, right) = (left - Foot(Body.Unseen, 0), right - Foot(Body.Unseen, 1));
            side = left.LengthSquared() > right.LengthSquared() ? 0 : 1;
            swings = Mathx.YawOf(side == 0 ? left : right);
            lies = met = new Vector3(Body.Unseen[BallX], 0, Body.Unseen[BallZ]);
            state = playing.State;
            return Body.Unseen[BallY] < knee;
        }
        return false;
    }

    private static Vector3 Foot(float[] pose, int side) => new(side == 0 ? pose[FootX] : -pose[FootX + 1], 0, pose[FootZ + side]);

    /// <summary>Degrees to the left from the clip's direction to the ball's, if the body has turned this far.</summary>
    private float Off(Vector3 to, float turned)
    {
        Vector3 way = Local(to) - lies / 100;
        return Mathx.DeltaAngle(swings, Mathx.YawOf(way.Flat()) + turned);
    }

    public void SwingThrough()
    {
        if (target is not { } to || state == null) return;
        if (since <= 0) lies = Local(Body.MeetsAt).Flat() * 100;
        float by = since < 0 ? 1 + since / Aims : 1 - Mathx.Clamp01((since - Follows) / ComesBack);
        if (by <= 0) return;
        by = Mathx.Smooth(by);
        legsWay += Mathx.DeltaAngle(legsWay, Off(to, 0));
        float outwards = side == 0 ? 1 : -1, turn = Math.Clamp(legsWay, -MostOfLeg, MostOfLeg) * by;
        Vector3 foot = Vector3.Lerp(met, lies, by) + Vector3.Transform(Foot(Values, side) - met, Mathx.Turn(turn));
        (Values[FootX + side], Values[FootZ + side]) = (foot.X * outwards, foot.Z);
        Values[FootTurn + side] += turn * outwards;
        Values[FootKnee + side] += turn * outwards / 2;
    }
}
