using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>Passes and shots of the user, whichever way he asked for them.</summary>
public sealed partial class PlayerInputManager
{
    private const float MinPassDistance = 4, MaxPassDistance = 100, MaxPassDistanceGk = 65;

    private const float BallHeight = PitchMeasures.BallRadius;

    /// <summary>Strikes the ball, or remembers the shot until the player can.</summary>
    private void ShootBall(bool isOneTouch, float shotPower, bool swipe = false, Vector3 swipeDir = default, float refDistanceMag = 0)
    {
        if (CurrentController == null || ball == null || !CanPressShootButton || !HasBall) return;
        if (!CurrentController.CanShoot)
        {
            queuedShot = new Shot(shotPower, swipe, swipeDir, refDistanceMag);
            return;
        }
        queuedPass = null;
        SoccerPlayer player = Player!;
        if (isOneTouch) player.SetShotPower(ButtonShotPower);
        if (swipe) player.SwipeShootBall(swipeDir, 0, Math.Clamp(shotPower, 0, shootMaxPower), refDistanceMag);
        else player.ShootBall(ShotTarget(player, isOneTouch) with { Y = BallHeight });
    }

    private Vector3 ShotTarget(SoccerPlayer player, bool isOneTouch)
    {
        SoccerPlayer? keeper = game is { IsMatch: false, State: GameState.PenaltyAttacking }
            ? Stadium.Instance?.Branka((int)FieldSide.Right).Brankar
            : OtherTeam(player.ParentTeam)?.Brankar;
        // At a set piece the arrow decides; the keeper only gives the direction of the run-up.
        bool setPiece = State is GameState.PenaltyAttacking or GameState.Corner or GameState.FreeKick or GameState.BrankarKickIn;
        if (setPiece && keeper != null) return keeper.Position;

        Vector3? aim = keeper?.Position ?? GoalSpotAgainst(player);
        float distance = ball!.Movement.ClampMultDistance(aim is { } a ? Vector3.Distance(a, player.Position) : 30);
        Vector3 direction = CurrentController!.LookDirection;
        if (isOneTouch && aim is { } goal)
        {
            Vector3 toGoal = (goal with { Y = BallHeight } - player.Position).Normalized();
            if (Vector3.Dot(toGoal, direction) >= 0) direction = toGoal;
        }
        return player.Position + direction.Flat() * distance;
    }

    private Vector3? GoalSpotAgainst(SoccerPlayer player) =>
        OtherTeam(player.ParentTeam) is { } other ? Stadium.Instance?.Branka((int)other.FieldSide).BrankarSpot : null;

    /// <summary>In the direction he faces, as far as the power says, to whoever stands nearest to that point.</summary>
    private void PassToBest()
    {
        if (CurrentController == null || Player is not { HasBall: true } player) return;
        if (!CurrentController.CanPass)
        {
            queuedPass = new Pass();
            return;
        }
        queuedShot = null;
        Vector3 origin = CurrentController.Transform.Position, direction = CurrentController.LookDirection;
        if (player.ParentTeam is not { } team)
        {
            player.PassBall(origin + direction * 30);
            return;
        }
        bool keeper = CurrentController.Type == FieldObjectType.Goalkeeper;
        float longest = keeper && player.BallInHands ? MaxPassDistanceGk : MaxPassDistance;
        float power = float.IsNaN(player.ShotPower) ? 0 : Mathx.Clamp01(player.ShotPower);
        Vector3 point = origin + direction * Mathx.Lerp(MinPassDistance, longest, power);
        SoccerPlayer? receiver = keeper ? null : BestReceiver(team, player, origin, direction, point);
        if (receiver == null) PassWrapper(point, isSwipe: false);
        else player.PassBall(receiver, true, point);
    }

    /// <summary>To whom a short pass would go now.</summary>
    public SoccerPlayer? LikelyReceiver
    {
        get
        {
            if (CurrentController is not { Type: FieldObjectType.FieldPlayer } controller || Player is not { HasBall: true, ParentTeam: { } team } player) return null;
            Vector3 origin = controller.Transform.Position, direction = controller.LookDirection;
            return BestReceiver(team, player, origin, direction, origin + direction * MinPassDistance);
        }
    }

    private static SoccerPlayer? BestReceiver(Team team, SoccerPlayer passer, Vector3 origin, Vector3 direction, Vector3 point)
    {
        SoccerPlayer? best = null;
        float nearest = float.MaxValue;
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate == null || mate == passer || Vector3.Dot(direction, (mate.Position - origin).Normalized()) <= 0) continue;
            float distance = Vector3.DistanceSquared(mate.Position, point);
            if (distance < nearest) (best, nearest) = (mate, distance);
        }
        return best;
    }

    /// <summary>Towards a point, to the man nearest to it.</summary>
    private void PassWrapper(Vector3 passPoint, bool isSwipe)
    {
        if (CurrentController == null || Player is not { HasBall: true } player) return;
        bool keeper = CurrentController.Type == FieldObjectType.Goalkeeper;
        SoccerPlayer? receiver = player.ParentTeam?.GetClosestPlayer(passPoint, null, isSwipe && keeper);
        if (receiver != null && receiver != player)
        {
            player.PassBall(receiver, true, passPoint);
            return;
        }
        if (isSwipe && Vector3.DistanceSquared(player.Position, passPoint) < 5)
        {
            Vector3 ahead = !keeper ? CurrentController.LookDirection.Flat()
                : player.ParentTeam?.FieldSide == FieldSide.Right ? -Vector3.UnitX : Vector3.UnitX;
            passPoint = (player.Position + ahead * 50) with { Y = CurrentController.DefaultY };
        }
        player.PassBall(passPoint);
    }
}
