using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Ai;

/// <summary>Where the team stands without the ball, and who pushes ahead of his post with it.</summary>
internal sealed class TeamBlock(AiTestTeam team) : TeamThought(team)
{
    /// <summary>How far players of each line push ahead of their posts when a team-mate has the ball.</summary>
    public const float AttackerOffsetBase = 10, MidfielderOffsetBase = 7.5f, DefenderOffsetBase = 5;
    /// <summary>The back line narrows when the carrier is nearer than this to the goal, the more the nearer he is to the middle.</summary>
    private const float NarrowingDistance = 80, TurtleThreshold = 50;
    private float formationMinX, formationMaxX;
    private float lastEnemyDefenderX, lastEnemyAttackerX;
    /// <summary>Where the block stands without the ball: 0..1 along that half of the formation in which the ball is.</summary>
    public float LerpPosition { get; private set; }

    public void ResetFormationX()
    {
        (formationMinX, formationMaxX) = (float.MaxValue, float.MinValue);
        foreach (AiTestPlayer player in Men)
        {
            if (player.Type == FieldObjectType.Goalkeeper) continue;
            (float back, float front) = (player.DefenseFormationPosition.X, player.OffenseFormationPosition.X);
            formationMinX = Math.Min(formationMinX, Side == FieldSide.Left ? back : front);
            formationMaxX = Math.Max(formationMaxX, Side == FieldSide.Left ? front : back);
        }
    }

    // ---------------------------------------------------------------- the block of the team

    public void UpdateLerpPosition(Ball ball)
    {
        float x = ball.Position.X, min = formationMinX, max = formationMaxX;
        float along = Between(x, min, max);
        bool keeperRestart = Game!.IsKickIn || Game.WasGoalkeeperKickIn;

        if (ball.Owner is { Type: FieldObjectType.Goalkeeper } keeper && (keeper.BallInHands || keeperRestart))
            LerpPosition = keeperRestart && keeper.ParentTeam != ParentTeam ? 0.75f : 0.5f;
        else if (!ball.HasOwner && ball.PreviousOwner is { Type: FieldObjectType.Goalkeeper } && Game.WasGoalkeeperKickIn && !ball.HriskoHit)
            LerpPosition = Mathx.InverseLerp(min, max, ball.Target.X);
        else LerpPosition = x < 0 ? Mathx.InverseLerp(min, 0, along) : Mathx.InverseLerp(0, max, along);
    }

    /// <summary>Like a clamp, but a team without outfield players, whose range is upside down, is no error.</summary>
    private static float Between(float v, float min, float max) => Math.Max(min, Math.Min(max, v));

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

    /// <summary>Without the ball the team moves over to where it is: the more, the farther out on a wing and the nearer to its own goal.</summary>
    public Vector3 CloseUp(Vector3 place, Ball ball)
    {
        const float always = 0.1f, most = 0.35f, from = 130, fully = 60;
        float danger = Mathx.InverseLerp(from, fully, Team.FromOwnLine(ball.Position));
        float part = Mathx.Lerp(always, most, danger * Mathx.Clamp01(Math.Abs(ball.Position.Z) / TurtleThreshold));
        return place with { Z = Mathx.Lerp(place.Z, ball.Position.Z, part) };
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
