using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// What a man does for the shape of his team while it has the ball. His lane across the pitch is that of the formation, his line along it
/// goes with the ball.
/// </summary>
/// <param name="Lead">So far ahead of the ball, or behind it.</param>
/// <param name="Depth">No nearer to the opponents' goal line.</param>
/// <param name="Follows">The part of the way across the pitch that he moves over to the ball.</param>
internal sealed record Post(float Lead, float Depth, float Follows)
{
    /// <summary>On the shoulder of their last defender, wherever the ball is.</summary>
    public static readonly Post Forward = new(Lead: 65, Depth: 16, Follows: 0.2f);
    /// <summary>On the touch line, on both sides at once: that keeps the pitch wide.</summary>
    public static readonly Post Winger = new(Lead: 18, Depth: 20, Follows: 0);
    /// <summary>Between their lines, and in the box when the ball comes there.</summary>
    public static readonly Post Playmaker = new(Lead: 20, Depth: 16, Follows: 0.25f);
    /// <summary>Behind the ball: whoever is pressed can play it back to him, and he is there when it is lost.</summary>
    public static readonly Post Anchor = new(Lead: -10, Depth: 36, Follows: 0.3f);
    public static readonly Post FullBack = new(Lead: -14, Depth: 45, Follows: 0.25f);
    public static readonly Post CentreBack = new(Lead: -42, Depth: 90, Follows: 0.2f);

    /// <summary>They stand at least so far up, from 0 at their places in defence to 1 at those in attack.</summary>
    private const float WaitsFrom = 0.25f;
    /// <summary>From the middle of the pitch: whose place is beyond the first is a wide man, and a winger has the second.</summary>
    private const float WideFrom = 40, AtTouchLine = 56;
    /// <summary>
    /// Once the ball may come over from the other wing, nobody waits for it on the touch line: so much of his way out is left before the
    /// goal, the last of it with the ball so near to the goal line.
    /// </summary>
    private const float FarPost = 0.35f, ComesInFrom = 60, ComesInTill = 35;

    public static Post Of(AiTestPlayer man)
    {
        bool isWide = MathF.Abs(man.OffenseFormationPosition.Z) > WideFrom;
        return man.PositionType switch
        {
            TeamPositionType.Attacker => isWide ? Winger : Forward,
            TeamPositionType.Midfielder => isWide ? Winger : IsAnchor(man) ? Anchor : Playmaker,
            _ => isWide ? FullBack : CentreBack,
        };
    }

    /// <summary>The first in the middle of the midfield.</summary>
    private static bool IsAnchor(AiTestPlayer man)
    {
        foreach (AiTestPlayer p in man.AiParentTeam!.Players)
            if (p is { PositionType: TeamPositionType.Midfielder, SideType: TeamPositionSide.Center }) return ReferenceEquals(p, man);
        return false;
    }

    public Vector3 Place(AiTestPlayer man, Vector3 ball)
    {
        float along = ball.X * man.Ahead, lane = man.OffenseFormationPosition.Z;
        if (this == Winger) lane = MathF.CopySign(AtTouchLine, lane);
        // They go up with the man who has the ball; while it is still at the back, they wait for it farther up.
        float least = man.Ahead * man.GetPositionByLerp(man.AiParentTeam!.TeamBlock.AtLeast(WaitsFrom)).X;
        float line = Math.Min(Math.Max(along + Lead, least), PitchMeasures.HalfLength - Depth);
        if (lane * ball.Z < 0) lane *= Mathx.Lerp(1, FarPost, Mathx.InverseLerp(ComesInFrom, ComesInTill, PitchMeasures.HalfLength - along));
        return new Vector3(line * man.Ahead, 0, Mathx.Lerp(lane, ball.Z, Follows));
    }
}
