namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Players see each other coming and run round each other in time, in curves that can be seen from the main stand.</summary>
public sealed partial class PersonalSpace
{
    // Units across the picture.
    private const float Wide = 10; // gap between two players whose ways cross
    private const float WideInDuel = 4; // gap that a challenger keeps while he comes at the carrier from the side
    private const float LooksAhead = 1.5f; // seconds

    // Lengths of a detour, where a player's own direction has length 1.
    private const float Widest = 1.6f; // the most that avoiding others may count
    private const float FromTheSide = 0.6f; // for coming at the carrier from the side: with more, hardly anybody would win the ball

    // How much faster than the carrier a challenger may run (units a second).
    private const float Brakes = 1.8f; // for each unit between them
    private const float Jockeys = 3; // close by

    /// <param name="struggle">Both are at the ball, so neither avoids the other.</param>
    private static void GoRound(ref Man one, ref Man other, Vector3 way, bool struggle)
    {
        StayWith(one, other, way);
        StayWith(other, one, way);
        if (struggle) return;
        if (one.IsAtTheBall && other.IsAtTheBall)
        {
            if (StandsWithBall(one) || StandsWithBall(other)) return; // otherwise nobody would ever reach him
            ComeFromTheSide(ref one, way);
            ComeFromTheSide(ref other, -way);
            return;
        }
        Vector3 closing = other.Pace - one.Pace;
        float soon = Math.Clamp(-Vector3.Dot(way, closing) / MathF.Max(closing.LengthSquared(), 1), 0, LooksAhead);
        Vector3 miss = way + closing * soon, across = one.Right * Vector3.Dot(miss, one.Right);
        miss = Vector3.Lerp(across, miss, Deep);
        if (miss.LengthSquared() < 0.1f) miss = new Vector3(closing.Z, 0, -closing.X).Normalized(); // head-on: each moves to his own side
        Vector3 round = miss.Normalized() * Mathx.InverseLerp(Wide, Wide / 2, miss.Length());
        if (!one.IsAtTheBall) one.Detour -= round;
        if (!other.IsAtTheBall) other.Detour += round;
    }

    /// <summary>Before a corner there are players on all sides, and somebody who avoids them could end up off the pitch or in the goal.</summary>
    private static Vector3 KeepOnPitch(Vector3 detour, Vector3 place)
    {
        const float fromLine = 5;
        if (detour.X * place.X > 0 && MathF.Abs(place.X) > PitchMeasures.HalfLength - fromLine) detour.X = 0;
        if (detour.Z * place.Z > 0 && MathF.Abs(place.Z) > PitchMeasures.HalfWidth - fromLine) detour.Z = 0;
        return detour;
    }

    /// <summary>In front of or behind the carrier, a challenger would hide the ball or be hidden himself.</summary>
    private static void ComeFromTheSide(ref Man man, Vector3 way)
    {
        if (man.Player.HasBall) return;
        float beside = Vector3.Dot(way, man.Right), deep = (way - man.Right * beside).Length();
        float covers = Mathx.InverseLerp(WideInDuel, WideInDuel / 2, MathF.Abs(beside)) * Mathx.InverseLerp(Sight, Hides, deep);
        man.Detour -= man.Right * MathF.CopySign(covers * FromTheSide, beside);
    }

    /// <summary>A challenger slows down as he gets close, so that he can follow the carrier's turns instead of running past him.</summary>
    private static void StayWith(in Man man, in Man carrier, Vector3 way)
    {
        if (!carrier.Player.HasBall || !man.IsAtTheBall || man.Player.IsPlayerControlled || man.Player.ParentTeam == carrier.Player.ParentTeam
            || StandsWithBall(carrier)) return;
        float his = MathF.Max(0, Vector3.Dot(carrier.Pace, man.Player.Object.Forward));
        float pace = his + MathF.Max(Jockeys, (way.Length() - Width) * Brakes);
        man.Player.Controller.MostPace = MathF.Min(man.Player.Controller.MostPace, pace);
    }
}
