using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>Passes and shots of the user, whichever way he asked for them.</summary>
public sealed partial class PlayerInputManager
{
    private const float MinPassDistance = 4, MaxPassDistance = 100, MaxPassDistanceGk = 65;

    private const float BallHeight = PitchMeasures.BallRadius;
    /// <summary>So near a point means the man who stands there.</summary>
    private const float OnHisShirt = 5;
    /// <summary>Who swipes has to hit the corner himself: less of what makes shots by key stray counts for his.</summary>
    private const float SwipesAstray = 0.8f;
    /// <summary>A flick is over before a press: in a match the usual one strikes the ball as hard as the usual press does.</summary>
    private const float FlickStrikes = 0.65f;

    /// <summary>Strikes the ball, or remembers the shot until the player can.</summary>
    private void ShootBall(Shot shot, bool isOneTouch = false)
    {
        if (CurrentController == null || ball == null || !CanPressShootButton || !HasBall) return;
        if (!CurrentController.CanShoot)
        {
            queuedShot = shot;
            return;
        }
        queuedPass = null;
        SoccerPlayer player = Player!;
        if (isOneTouch) player.SetShotPower(ButtonShotPower);
        float power = Math.Clamp(shot.Power, 0, shootMaxPower);
        if (OpenPlay && game?.SmallGoal(shot.IsSwipe ? shot.Direction : Aim) is { } mouth)
            player.ShootAtGoal(mouth, PhysicsBallMovement.KickSpeed(power), power);
        else if (shot.Aim is { } point)
        {
            // Keepers would stand no chance against a hard ball that also goes where the finger points.
            float speed = game is { IsMatch: true } ? PhysicsBallMovement.KickSpeed(power * FlickStrikes)
                : ball.Movement.SwipeSpeed(power, shot.ReferenceDistance);
            player.ShootAtGoal(Scatter(WellInside(point, player), player, 0, player.AimFault * SwipesAstray), speed, power);
        }
        else if (shot.IsSwipe) player.SwipeShootBall(shot.Direction, 0, power, shot.ReferenceDistance);
        else if (OpenPlay && SteersOutfield && GoalAim(player) is { } aim)
            player.ShootAtGoal(Scatter(WellInside(aim, player), player, player.ShotPower, player.AimFault),
                PhysicsBallMovement.KickSpeed(player.ShotPower), player.ShotPower);
        else if (CanThrowIn && ThrowReceiver(player.ParentTeam!, player, player.ShotPower) is { } mate) player.ThrowBall(mate);
        else player.ShootBall(ShotTarget(player, isOneTouch) with { Y = BallHeight });
    }

    private Vector3 ShotTarget(SoccerPlayer player, bool isOneTouch)
    {
        SoccerPlayer? keeper = game is { IsMatch: false, State: GameState.PenaltyAttacking }
            ? Stadium.Instance?.Branka((int)FieldSide.Right).Brankar
            : OtherTeam(player.ParentTeam)?.Brankar;
        // At a set piece the arrow decides; the keeper only gives the direction of the run-up.
        if (IsSetKick && keeper != null) return keeper.Position;

        Vector3? aim = keeper?.Position ?? GoalSpotAgainst(player);
        float distance = ball!.Movement.ClampMultDistance(aim is { } a ? Vector3.Distance(a, player.Position) : 30);
        Vector3 direction = Aim;
        if (!SteersOutfield && player.ParentTeam is { } keepers) direction = OutOfTheGoal(direction, keepers);
        if (isOneTouch && aim is { } goal)
        {
            Vector3 toGoal = (goal with { Y = BallHeight } - player.Position).Normalized();
            if (Vector3.Dot(toGoal, direction) >= 0) direction = toGoal;
        }
        return player.Position + direction.Flat() * distance;
    }

    private Vector3? GoalSpotAgainst(SoccerPlayer player) =>
        OtherTeam(player.ParentTeam) is { } other ? Stadium.Instance?.Branka((int)other.FieldSide).BrankarSpot : null;

    /// <summary>In the direction he faces, as far as the power says: to the man who was meant, else into the open.</summary>
    private void PassToBest()
    {
        if (CurrentController == null || Player is not { HasBall: true } player) return;
        if (!CurrentController.CanPass)
        {
            queuedPass = new Pass(Power: player.ShotPower);
            return;
        }
        queuedShot = null;
        passed = Time.Now;
        Vector3 origin = CurrentController.Transform.Position;
        if (player.ParentTeam is not { } team)
        {
            player.PassBall(origin + Aim * 30);
            return;
        }
        Vector3 direction = PassAim(team);
        float power = float.IsNaN(player.ShotPower) ? 0 : Mathx.Clamp01(player.ShotPower);
        player.SetShotPower(PassFirmness); // how far is settled: a limp pass would end halfway
        if (PassesToAMan && MeantReceiver(team, player, direction, MeantLength(player, power)) is { } receiver)
            PassInto(player, receiver, direction, MeantLength(player, power));
        else PassWrapper(origin + direction * Mathx.Lerp(MinPassDistance, LongestPassOf(player), power), isSwipe: false);
    }

    /// <summary>Towards a point, to the man nearest to it.</summary>
    private void PassWrapper(Vector3 passPoint, bool isSwipe)
    {
        if (CurrentController == null || Player is not { HasBall: true } player) return;
        bool keeper = CurrentController.Type == FieldObjectType.Goalkeeper;
        SoccerPlayer? receiver = player.ParentTeam?.GetClosestPlayer(passPoint, null, isSwipe && keeper);
        if (receiver != null && receiver != player)
        {
            // Who must not leave his place gets it there: a finger on his shirt points at the grass behind him.
            if (receiver.Controller.LockedMovement && Vector3.Distance(receiver.Position, passPoint) < OnHisShirt) passPoint = receiver.Position;
            // A tap on a man means him, and he runs on while the finger comes down.
            if (isSwipe && PassesToAMan && game is { IsMatch: true } && Vector3.Distance(receiver.Position, passPoint) < ReceiverReach)
                PassInto(player, receiver, default, 0);
            else player.PassBall(receiver, true, passPoint);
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
