using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>Moves a goalkeeper who throws himself at a carrier's feet, so that his hands meet the ball, and tells whether they do.</summary>
internal sealed class Smother(NewBrankarController keeper) : LegsPart(keeper)
{
    // Units.
    private const float HandsAhead = 2.6f; // from his root, when he lies stretched
    private const float Touches = 1.3f; // from his hands to the ball
    private const float MissesBy = 2.4f; // when he is beaten

    private const float TopPace = 15; // units a second
    private const float TurnRate = 400; // degrees a second

    /// <summary>Seconds of the clip until his hands close.</summary>
    private float left;

    public void Begin(float untilCatch) => left = untilCatch;

    /// <summary>Replaces the clip's movement by one that leads to the ball.</summary>
    public Vector3 Slide(Vector3 move, bool beaten)
    {
        if (Ball == null || left <= 0) return move;
        float soon = left / Animator!.Speed, part = MathF.Min(1, Time.DeltaTime / soon);
        left -= Time.DeltaTime * Animator.Speed;
        if (Ball.Owner is not { } carrier) return beaten ? move : move + AsideTo(Ball, soon);
        Vector3 pace = carrier.Transform.Forward * carrier.Controller.RealAvgSpeed;
        Vector3 meets = Ball.Position + pace * soon, way = (meets - Position).Flat(), ahead = way.Normalized();
        if (beaten)
        {
            var aside = new Vector3(-ahead.Z, 0, ahead.X);
            meets -= aside * (Vector3.Dot(aside, pace) < 0 ? -MissesBy : MissesBy); // the ball goes past him on the other side
        }
        float turn = Mathx.DeltaAngle(Mathx.YawOf(Legs.Transform.Forward), Mathx.YawOf(ahead)), most = TurnRate * Time.DeltaTime;
        Legs.Transform.Rotation = Mathx.Turn(Mathx.YawOf(Legs.Transform.Forward) + Math.Clamp(turn, -most, most));
        Vector3 slide = (meets - ahead * HandsAhead - Position).Flat() * part;
        return Vector3.Dot(slide, ahead) <= 0 ? default : slide.Normalized() * MathF.Min(slide.Length(), TopPace * Time.DeltaTime);
    }

    /// <summary>Against a shot he can only still move to the side.</summary>
    private Vector3 AsideTo(Ball shot, float soon)
    {
        Vector3 ahead = Legs.Transform.Forward, hands = Position + ahead * HandsAhead, pace = shot.Movement.Body.Velocity.Flat();
        float until = Math.Clamp(Vector3.Dot(hands - shot.Position, pace) / MathF.Max(pace.LengthSquared(), 1), 0, soon);
        Vector3 off = (shot.Position + pace * until - hands).Flat();
        off -= ahead * Vector3.Dot(off, ahead);
        return off.Normalized() * MathF.Min(off.Length(), TopPace * Time.DeltaTime);
    }

    public bool HandsAreThere =>
        Ball != null && Vector3.Distance(Legs.Transform.ToWorld(Animator!.Body.BetweenHandsOfClips()), Ball.Position) < Touches;
}
