using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>How far up the team stands, its order without the ball, and who pushes ahead of his post with it.</summary>
internal sealed class TeamBlock(AiTestTeam team) : TeamThought(team)
{
    /// <summary>How far players of each line push ahead of their posts when a team-mate has the ball.</summary>
    public const float AttackerOffsetBase = 10, MidfielderOffsetBase = 7.5f, DefenderOffsetBase = 5;
    /// <summary>The back line narrows when the carrier is nearer than this to the goal, the more the nearer he is to the middle.</summary>
    private const float NarrowingDistance = 80, TurtleThreshold = 50;
    private float lastEnemyDefenderX, lastEnemyAttackerX;

    // ---------------------------------------------------------------- how far up it stands

    /// <summary>Team position along the pitch, from 0 at its left end to 1 at its right one.</summary>
    public float GetLerpPosition { get; private set; }

    /// <summary>The same from the own end.</summary>
    private float FromOwnEnd => Turned(GetLerpPosition);

    public void UpdateLerpPosition() => GetLerpPosition = Turned(Mathx.Clamp01(HasBall ? WithBall() : WithoutBall()));

    /// <summary>Team position, but from the own end at least so much.</summary>
    public float AtLeast(float up) => Turned(Math.Max(up, FromOwnEnd));

    private float Turned(float part) => Side == FieldSide.Left ? part : 1 - part;

    /// <summary>They all go as far up as the man with the ball has come from his place in defence to that in attack.</summary>
    private float WithBall()
    {
        const float half = 0.5f;
        if ((Ball!.Owner ?? Ball.PreviousOwner) is not AiTestPlayer { Type: FieldObjectType.FieldPlayer } carrier) return half;
        float ball = Team.FromOwnLine(Ball.Position), place = Team.FromOwnLine(carrier.DefaultFormationPosition);
        return ball < place
            ? half * Mathx.InverseLerp(Team.FromOwnLine(carrier.DefenseFormationPosition), place, ball)
            : half + half * Mathx.InverseLerp(place, Team.FromOwnLine(carrier.OffenseFormationPosition), ball);
    }

    /// <summary>Its last line keeps its part of the way from the own goal to the ball.</summary>
    private float WithoutBall()
    {
        bool isKeepers = Ball!.Owner is { Type: FieldObjectType.Goalkeeper } || Game!.IsKickIn || Game.WasGK_KickIn;
        float high = Math.Min((isKeepers ? AwaitsKeeper : Team.FromOwnLine(Team.BallSoon)) * Upwards, Highest) - Team.Style.Deep;
        return high / (2 * PitchMeasures.HalfLength);
    }

    // ---------------------------------------------------------------- without the ball

    /// <summary>
    /// The back line stands at this part of the way from its goal to the ball, and no farther up than the second measure. While their
    /// goalkeeper has the ball they wait as if it were at the third.
    /// </summary>
    private const float Upwards = 0.6f, Highest = 78, AwaitsKeeper = 115;
    /// <summary>
    /// Midfielders keep their distance to it, wherever the ball is. Forwards wait so far ahead of it, out of the crowd: whoever wins the ball
    /// has somebody to play to. But they never stand behind the men who open their game, beyond the third measure.
    /// </summary>
    private const float BetweenLines = 2.1f, ForwardsWait = 90, Foremost = 150;
    /// <summary>How wide it stands, and how much of the ball's way to a wing it goes along.</summary>
    private const float Width = 1.15f, GoesAlong = 0.3f;

    /// <summary>The formation's last line, from the own goal line.</summary>
    private float lastLine;

    /// <summary>Whenever the formation or its side has changed.</summary>
    public void ResetFormationX()
    {
        lastLine = float.MaxValue;
        foreach (AiTestPlayer man in Men)
            if (man.Type != FieldObjectType.Goalkeeper) lastLine = Math.Min(lastLine, Team.FromOwnLine(man.DefenseFormationPosition));
    }

    /// <summary>
    /// His place in the team's order. All lines move with the ball as one, the last two close behind each other: between them there is no
    /// room, and nobody is drawn to the ball out of it.
    /// </summary>
    public Vector3 PlaceOf(AiTestPlayer man, Ball ball)
    {
        float high = FromOwnEnd * 2 * PitchMeasures.HalfLength;
        float ahead = man.PositionType == TeamPositionType.Attacker ? ForwardsWait
            : (Team.FromOwnLine(man.DefenseFormationPosition) - lastLine) * BetweenLines;
        float line = Math.Min(Math.Min(high, Team.BackLine) + ahead, Foremost);
        float lane = man.DefenseFormationPosition.Z * Width + ball.Position.Z * GoesAlong;
        return new Vector3((line - PitchMeasures.HalfLength) * man.Ahead, 0, lane) + man.Offset;
    }

    /// <summary>The opponents' last defender and most advanced attacker.</summary>
    public void EnemyPlayersClampX()
    {
        float low = 200, high = -200;
        foreach (AiTestPlayer enemy in Opponents!.Men)
        {
            if (enemy.Type == FieldObjectType.Goalkeeper) continue;
            low = Math.Min(low, enemy.Spot.X);
            high = Math.Max(high, enemy.Spot.X);
        }
        (lastEnemyDefenderX, lastEnemyAttackerX) = Opponents.Side == FieldSide.Right ? (high, low) : (low, high);
    }

    public float GetEnemyPlayerClampX(bool defender) => defender ? lastEnemyDefenderX : lastEnemyAttackerX;

    /// <summary>How far a player pushes ahead of his post, given who has the ball.</summary>
    public float GetLerpRolePosition(AiTestPlayer me)
    {
        if (!ParentTeam.HasBall || (Ball!.Owner ?? Ball.PreviousOwner) is not SoccerPlayer carrier || carrier == me) return 0;
        bool wide = IsWide(me), carrierWide = IsWide(carrier);
        return (carrier.PositionType, me.PositionType) switch
        {
            (TeamPositionType.Defender, TeamPositionType.Defender) when wide => DefenderOffsetBase,
            (TeamPositionType.Defender, TeamPositionType.Midfielder) when wide && carrierWide => MidfielderOffsetBase,
            (TeamPositionType.Defender or TeamPositionType.Midfielder, TeamPositionType.Attacker) when carrierWide => AttackerOffsetBase,
            (TeamPositionType.Attacker, TeamPositionType.Attacker) => AttackerOffsetBase,
            (TeamPositionType.Midfielder or TeamPositionType.Attacker, TeamPositionType.Midfielder) when wide => MidfielderOffsetBase,
            _ => 0,
        };

        static bool IsWide(SoccerPlayer p) => p.SideType is TeamPositionSide.Left or TeamPositionSide.Right;
    }

    /// <summary>Whoever steps out of the back line, or is led out of it by the user, leaves a gap: his neighbours share it.</summary>
    /// <returns>How far he moves across the pitch for it.</returns>
    public float FillGaps(AiTestPlayer me)
    {
        const float half = 0.5f;
        float way = 0;
        foreach (AiTestPlayer mate in Men)
            if (mate != me && mate.PositionType == TeamPositionType.Defender && !HoldsLine(mate) && AreNeighbours(me, mate))
                way += half * (mate.DefenseFormationPosition.Z - me.DefenseFormationPosition.Z);
        return way;
    }

    private bool HoldsLine(AiTestPlayer p)
    {
        const float aStepOut = 12;
        return p.PositionType == TeamPositionType.Defender && Team.FromOwnLine(p.Spot) < Team.BackLine + aStepOut;
    }

    private bool AreNeighbours(AiTestPlayer one, AiTestPlayer other)
    {
        foreach (AiTestPlayer p in Men)
            if (HoldsLine(p) && (p.DefenseFormationPosition.Z - one.DefenseFormationPosition.Z)
                * (p.DefenseFormationPosition.Z - other.DefenseFormationPosition.Z) < 0) return false;
        return true;
    }

    /// <summary>How far a defender moves in from his place across the pitch, towards the middle, to close the way to the goal.</summary>
    public float GetOffsetZ(float targetPosZ, TeamPositionType role)
    {
        if (role != TeamPositionType.Defender || Ball?.Owner is not { } carrier || ParentTeam.HasBall) return 0;
        Vector3 at = carrier.Position;
        if (Vector3.DistanceSquared(at, Team.BrankaPosition) >= NarrowingDistance * NarrowingDistance) return 0;
        float most = Math.Abs(targetPosZ) / 3;
        float narrowed = most * (1 - Mathx.Clamp01(Math.Abs(at.Z) / TurtleThreshold));
        return targetPosZ > 0 ? -narrowed : narrowed;
    }
}
