using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>How far up the pitch the team stands, its shape without the ball, and who pushes ahead of his post with it.</summary>
internal sealed class TeamBlock(AiTestTeam team) : TeamThought(team)
{
    /// <summary>How far players of each line push ahead of their posts when a team-mate has the ball.</summary>
    public const float AttackerOffsetBase = 10, MidfielderOffsetBase = 7.5f, DefenderOffsetBase = 5;
    // The back line narrows when the carrier is close to the goal.
    private const float NarrowingDistance = 80; // units from the goal where it begins
    private const float TurtleThreshold = 50; // units from the middle: the closer to the middle he is, the more it narrows
    private float lastEnemyDefenderX, lastEnemyAttackerX;

    // ---------------------------------------------------------------- how far up it stands

    /// <summary>Position of the team along the pitch, from 0 at its left end to 1 at its right end.</summary>
    public float GetLerpPosition { get; private set; }

    /// <summary>The same, counted from the own end.</summary>
    private float FromOwnEnd => Turned(GetLerpPosition);

    public void UpdateLerpPosition() => GetLerpPosition = Turned(Mathx.Clamp01(HasBall ? WithBall() : WithoutBall()));

    /// <summary>Position of the team, but at least this far from the own end.</summary>
    public float AtLeast(float up) => Turned(Math.Max(up, FromOwnEnd));

    private float Turned(float part) => Side == FieldSide.Left ? part : 1 - part;

    /// <summary>Everybody goes as far up as the carrier has come from his place in defence to that in attack.</summary>
    private float WithBall()
    {
        const float half = 0.5f;
        if ((Ball!.Owner ?? Ball.PreviousOwner) is not AiTestPlayer { Type: FieldObjectType.FieldPlayer } carrier) return half;
        float ball = Team.FromOwnLine(Ball.Position), place = Team.FromOwnLine(carrier.DefaultFormationPosition);
        return ball < place
            ? half * Mathx.InverseLerp(Team.FromOwnLine(carrier.DefenseFormationPosition), place, ball)
            : half + half * Mathx.InverseLerp(place, Team.FromOwnLine(carrier.OffenseFormationPosition), ball);
    }

    /// <summary>The last line keeps its share of the way from the own goal to the ball.</summary>
    private float WithoutBall()
    {
        bool isKeepers = Ball!.Owner is { Type: FieldObjectType.Goalkeeper } || Game!.IsKickIn || Game.WasGK_KickIn;
        float high = Math.Min((isKeepers ? AwaitsKeeper : Team.FromOwnLine(Team.BallSoon)) * Upwards, Highest) - Team.Style.Deep;
        return high / (2 * PitchMeasures.HalfLength);
    }

    // ---------------------------------------------------------------- without the ball

    private const float Upwards = 0.6f; // the back line stands at this share of the way from its goal to the ball
    private const float Highest = 78; // but no farther up than this
    private const float AwaitsKeeper = 115; // where the ball counts as being while the opponents' goalkeeper has it

    private const float BetweenLines = 2.1f; // distance of the midfielders from the back line, compared with the formation
    // Forwards wait ahead of the back line, out of the crowd, so that a player who wins the ball can pass to them.
    private const float ForwardsWait = 90; // units ahead of the back line
    private const float Foremost = 150; // units from the own goal line: they don't stand behind the opponents who build up play

    private const float Width = 1.15f; // compared with the formation
    private const float GoesAlong = 0.3f; // how much the team follows the ball to a wing

    /// <summary>The formation's last line, as a distance from the own goal line.</summary>
    private float lastLine;

    /// <summary>Call this whenever the formation or the side has changed.</summary>
    public void ResetFormationX()
    {
        lastLine = float.MaxValue;
        foreach (AiTestPlayer man in Men)
            if (man.Type != FieldObjectType.Goalkeeper) lastLine = Math.Min(lastLine, Team.FromOwnLine(man.DefenseFormationPosition));
    }

    /// <summary>
    /// His place in the team's shape without the ball. All lines move with the ball as one, and the last two stay close together: there is no room
    /// between them, and nobody is drawn out of them towards the ball.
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

    /// <summary>How far a player pushes ahead of his post, depending on who has the ball.</summary>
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

    /// <summary>A defender who leaves the back line, or whom the user leads out of it, leaves a gap. His neighbours share it.</summary>
    /// <returns>How far this player moves across the pitch to fill it.</returns>
    public float FillGaps(AiTestPlayer me)
    {
        const float half = 0.5f;
        float way = 0;
        foreach (AiTestPlayer mate in Men)
            if (mate.PositionType == TeamPositionType.Defender && !HoldsLine(mate) && mate != me && AreNeighbours(me, mate))
                way += half * (mate.DefenseFormationPosition.Z - me.DefenseFormationPosition.Z);
        return way;
    }

    private bool HoldsLine(AiTestPlayer p)
    {
        const float aStepOut = 12; // units
        return p.PositionType == TeamPositionType.Defender && Team.FromOwnLine(p.Spot) < Team.BackLine + aStepOut;
    }

    private bool AreNeighbours(AiTestPlayer one, AiTestPlayer other)
    {
        foreach (AiTestPlayer p in Men)
            if (HoldsLine(p) && (p.DefenseFormationPosition.Z - one.DefenseFormationPosition.Z)
                * (p.DefenseFormationPosition.Z - other.DefenseFormationPosition.Z) < 0) return false;
        return true;
    }

    /// <summary>How far a defender moves towards the middle of the pitch to close the way to the goal.</summary>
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
