using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// A player's part in the team's shape while it has the ball. His lane across the pitch comes from the formation. His line along the pitch moves with
/// the ball.
/// </summary>
/// <param name="Lead">How far ahead of the ball he stands. Negative: behind it.</param>
/// <param name="Depth">His smallest distance from the opponents' goal line.</param>
/// <param name="Follows">The share of the way across the pitch that he moves towards the ball.</param>
internal sealed record Post(float Lead, float Depth, float Follows)
{
    /// <summary>Next to the opponents' last defender, wherever the ball is.</summary>
    public static readonly Post Forward = new(Lead: 65, Depth: 16, Follows: 0.2f);
    /// <summary>On the touch line, on both sides at once, which keeps the pitch wide.</summary>
    public static readonly Post Winger = new(Lead: 18, Depth: 20, Follows: 0);
    /// <summary>Between the opponents' lines, and in the box when the ball gets there.</summary>
    public static readonly Post Playmaker = new(Lead: 20, Depth: 16, Follows: 0.25f);
    /// <summary>Behind the ball: a team-mate under pressure can pass back to him, and he is there if the ball is lost.</summary>
    public static readonly Post Anchor = new(Lead: -10, Depth: 36, Follows: 0.3f);
    public static readonly Post FullBack = new(Lead: -14, Depth: 45, Follows: 0.25f);
    public static readonly Post CentreBack = new(Lead: -42, Depth: 90, Follows: 0.2f);

    /// <summary>Players stand at least this far up, from 0 (their places in defence) to 1 (those in attack).</summary>
    private const float WaitsFrom = 0.25f;
    private const float WideFrom = 40; // a player whose lane is farther from the middle than this is a wide player
    private const float AtTouchLine = 56; // lane of the wingers, from the middle
    // When the ball comes close to the goal line on the other wing, wide players move in towards the far post, to this share of their lane.
    private const float FarPost = 0.35f;
    private const float ComesInFrom = 60; // units from the ball to the goal line where they begin to move in
    private const float ComesInTill = 35; // and where they have arrived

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

    /// <summary>The first central midfielder.</summary>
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
        // They move up with the carrier. While he is still far back, they wait for the ball farther up.
        float least = man.Ahead * man.GetPositionByLerp(man.AiParentTeam!.TeamBlock.AtLeast(WaitsFrom)).X;
        float line = Math.Min(Math.Max(along + Lead, least), PitchMeasures.HalfLength - Depth);
        if (lane * ball.Z < 0) lane *= Mathx.Lerp(1, FarPost, Mathx.InverseLerp(ComesInFrom, ComesInTill, PitchMeasures.HalfLength - along));
        return new Vector3(line * man.Ahead, 0, Mathx.Lerp(lane, ball.Z, Follows));
    }
}
