using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>A goalkeeper throws himself at a carrier's feet: the way that brings his hands to the ball, and whether they are there.</summary>
internal sealed class Smother(NewBrankarController keeper) : LegsPart(keeper)
{
    /// <summary>Units: his hands from his root when he lies stretched, what arms still reach, and by how much he misses when he does.</summary>
    private const float Stretched = 2.6f, Touches = 1.3f, Past = 2.4f;
    private const float Quickest = 15, Turns = 400; // units a second, degrees a second

    /// <summary>Seconds of his clip until his hands close.</summary>
    private float left;

    public void Begin(float untilCatch) => left = untilCatch;

    /// <summary>Where the clip would have him slide, he goes where he meets the ball.</summary>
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
            meets -= aside * (Vector3.Dot(aside, pace) < 0 ? -Past : Past); // the ball has gone the other way
        }
        float turn = Mathx.DeltaAngle(Mathx.YawOf(Legs.Transform.Forward), Mathx.YawOf(ahead)), most = Turns * Time.DeltaTime;
        Legs.Transform.Rotation = Mathx.Turn(Mathx.YawOf(Legs.Transform.Forward) + Math.Clamp(turn, -most, most));
        Vector3 slide = (meets - ahead * Stretched - Position).Flat() * part;
        return Vector3.Dot(slide, ahead) <= 0 ? default : slide.Normalized() * MathF.Min(slide.Length(), Quickest * Time.DeltaTime);
    }

    /// <summary>A shot past him: he only still comes to its side.</summary>
    private Vector3 AsideTo(Ball shot, float soon)
    {
        Vector3 ahead = Legs.Transform.Forward, hands = Position + ahead * Stretched, pace = shot.Movement.Body.Velocity.Flat();
        float until = Math.Clamp(Vector3.Dot(hands - shot.Position, pace) / MathF.Max(pace.LengthSquared(), 1), 0, soon);
        Vector3 off = (shot.Position + pace * until - hands).Flat();
        off -= ahead * Vector3.Dot(off, ahead);
        return off.Normalized() * MathF.Min(off.Length(), Quickest * Time.DeltaTime);
    }

    public bool HandsAreThere =>
        Ball != null && Vector3.Distance(Legs.Transform.ToWorld(Animator!.Body.BetweenHandsOfClips()), Ball.Position) < Touches;
}
