namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Men see each other come and run round each other in time, in curves that one sees from the main stand.</summary>
public sealed partial class PersonalSpace
{
    /// <summary>
    /// Units across the picture that they leave each other where their ways meet, and that he who goes for the carrier keeps to his side;
    /// seconds that they look ahead.
    /// </summary>
    private const float Wide = 10, WideInDuel = 4, LooksAhead = 1.5f;
    /// <summary>
    /// Where a man's own way counts 1, the way round others counts at most so much; and the way to the side from which he comes to the
    /// carrier so much: with more he would hardly ever win the ball.
    /// </summary>
    private const float Widest = 1.6f, FromTheSide = 0.6f;

    /// <summary>
    /// Whoever goes for the carrier runs faster than that one by so many units a second for each unit between them; close by only so much.
    /// </summary>
    private const float Brakes = 1.8f, Jockeys = 3;

    /// <param name="struggle">They are at the ball: the last step leads to it.</param>
    private static void GoRound(ref Man one, ref Man other, Vector3 way, bool struggle)
    {
        StayWith(one, other, way);
        StayWith(other, one, way);
        if (struggle) return;
        if (one.IsAtTheBall && other.IsAtTheBall)
        {
            if (StandsWithBall(one) || StandsWithBall(other)) return; // nobody would ever get to him
            ComeFromTheSide(ref one, way);
            ComeFromTheSide(ref other, -way);
            return;
        }
        Vector3 closing = other.Pace - one.Pace;
        float soon = Math.Clamp(-Vector3.Dot(way, closing) / MathF.Max(closing.LengthSquared(), 1), 0, LooksAhead);
        Vector3 miss = way + closing * soon, across = one.Right * Vector3.Dot(miss, one.Right);
        miss = Vector3.Lerp(across, miss, Deep);
        if (miss.LengthSquared() < 0.1f) miss = new Vector3(closing.Z, 0, -closing.X).Normalized(); // head on: both keep to one side
        Vector3 round = miss.Normalized() * Mathx.InverseLerp(Wide, Wide / 2, miss.Length());
        if (!one.IsAtTheBall) one.Detour -= round;
        if (!other.IsAtTheBall) other.Detour += round;
    }

    /// <summary>Who walks about before a corner finds men on all sides, and would end up behind the line, in the goal.</summary>
    private static Vector3 KeepOnPitch(Vector3 detour, Vector3 place)
    {
        const float fromLine = 5;
        if (detour.X * place.X > 0 && MathF.Abs(place.X) > PitchMeasures.HalfLength - fromLine) detour.X = 0;
        if (detour.Z * place.Z > 0 && MathF.Abs(place.Z) > PitchMeasures.HalfWidth - fromLine) detour.Z = 0;
        return detour;
    }

    /// <summary>Before or behind the other man he would hide the ball or be hidden himself.</summary>
    private static void ComeFromTheSide(ref Man man, Vector3 way)
    {
        if (man.Player.HasBall) return;
        float beside = Vector3.Dot(way, man.Right), deep = (way - man.Right * beside).Length();
        float covers = Mathx.InverseLerp(WideInDuel, WideInDuel / 2, MathF.Abs(beside)) * Mathx.InverseLerp(Sight, Hides, deep);
        man.Detour -= man.Right * MathF.CopySign(covers * FromTheSide, beside);
    }

    /// <summary>Whoever goes for the carrier arrives at a pace at which he can turn with him, and does not dash past him.</summary>
    private static void StayWith(in Man man, in Man carrier, Vector3 way)
    {
        if (!carrier.Player.HasBall || !man.IsAtTheBall || man.Player.IsPlayerControlled || man.Player.ParentTeam == carrier.Player.ParentTeam
            || StandsWithBall(carrier)) return;
        float his = MathF.Max(0, Vector3.Dot(carrier.Pace, man.Player.Object.Forward));
        float pace = his + MathF.Max(Jockeys, (way.Length() - Width) * Brakes);
        man.Player.Controller.MostPace = MathF.Min(man.Player.Controller.MostPace, pace);
    }
}
