using System.Globalization;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Practice;

/// <summary>Says briefly what went wrong in an attempt: nobody learns from "not this time".</summary>
public static class Why
{
    // Reasons that concern the ball.
    public static string Out => Loc.Get("pratcise_failed_out");
    public static string OwnGoal => Loc.Get("own_goal");
    /// <summary>The shot missed the goal, with advice on what to change.</summary>
    public static string Wide => HasMetThing ? IsFreeKick ? IntoTheWall : InTheWay : Past(Ball.Instance!.Position, IsOverTheBar);
    private static string Past(Vector3 at, bool isHigh) => Loc.Get(isHigh ? "pratcise_failed_high" : !IsSeenFromBehind ? "pratcise_failed_wide"
        : at.Z > 0 ? "pratcise_failed_aim_right" : "pratcise_failed_aim_left");
    /// <summary>The shot hit the dummies in front of a free kick.</summary>
    public static string IntoTheWall => Loc.Get("pratcise_failed_wall");
    public static string Weak => Loc.Get("pratcise_failed_weak");
    public static string High => Loc.Get("pratcise_failed_high");
    private static string Strong => Loc.Get("pratcise_failed_strong");
    /// <summary>The ball rolled into something, or not far enough.</summary>
    public static string Low => Loc.Get("pratcise_failed_low");
    public static string Beside => Loc.Get("pratcise_failed_beside");
    public static string Blocked => HasMetThing ? InTheWay : Loc.Get("pratcise_failed_blocked");
    /// <summary>Something was in the way.</summary>
    public static string InTheWay => Loc.Get("pratcise_failed_gap");
    public static string Bounced => HasMetThing ? InTheWay : OffTheFrame ?? Loc.Get("pratcise_failed_bounced");
    public static string Rolled => Loc.Get("pratcise_failed_rolled");
    public static string Gate => Loc.Get("pratcise_failed_gate");
    public static string Stray => Loc.Get("pratcise_failed_stray");
    /// <summary>Stopped by the frame or the goalkeeper. If he had to dive far for a soft shot, only power was missing.</summary>
    public static string Saved => OffTheFrame ?? Loc.Get(IsNearPost && IsPenalty ? "pratcise_failed_guessed"
        : IsNearPost && !WasHard ? "pratcise_failed_weak" : "pratcise_failed_saved");
    /// <summary>On which side or how high the ball hit the frame of the goal. Null if it didn't.</summary>
    private static string? OffTheFrame =>
        Ball.Instance?.MetFrameAt is { } frame ? Past(frame, isHigh: frame.Y > PitchMeasures.GoalHeight - 1) : null;
    public static string Target => Loc.Get("pratcise_failed_target");
    public static string Lost => Loc.Get("pratcise_failed_lost");
    /// <summary>The player lost the ball although a team-mate was free.</summary>
    public static string Robbed => Loc.Get("pratcise_failed_robbed");

    /// <summary>The ball hit a dummy or a barrier. Telling that is more useful than by how much the shot would have missed the goal.</summary>
    private static bool HasMetThing => Ball.Instance is { MetObstacle: true };
    /// <summary>At a penalty the goalkeeper guesses a side, and saves what comes there.</summary>
    private static bool IsPenalty => PratciseGame.Instance is { Task: PratciseGameMode.PenaltyAttacking };
    private static bool IsFreeKick => PratciseGame.Instance is { Task: PratciseGameMode.FreeKick };

    /// <summary>Only if the camera looks along the shot at the right goal are left and right the same for the player.</summary>
    private static bool IsSeenFromBehind => Ball.Instance != null && PratciseGame.Instance is { } game && game.Camera.Object.Forward.X > 0.8f;

    private static bool IsOverTheBar =>
        Ball.Instance is { Position: { Y: > PitchMeasures.GoalHeight } at }
        && MathF.Abs(at.X) > PitchMeasures.HalfLength - 1 && MathF.Abs(at.Z) < PitchMeasures.GoalHalfWidth;

    private const float HardShot = 0.6f; // share of full power
    private static bool WasHard => PratciseGame.Instance is { ControlledPlayer.ShotPower: > HardShot };
    private static bool IsNearPost => Ball.Instance is { } ball && MathF.Abs(ball.Position.Z) > PitchMeasures.GoalHalfWidth * 0.55f;

    // Cosines of the angle between the pass and the direction to the receiver.
    private const float StraightAtHim = 0.985f; // the pass was only too strong
    private const float RoughlyAtHim = 0.94f; // a short pass was only too weak

    /// <summary>How a pass missed its receiver.</summary>
    public static string OfPass(Vector3 from, Vector3 man, Vector3 ball)
    {
        Vector3 way = (ball - from).Flat(), toHim = (man - from).Flat();
        float straight = Vector3.Dot(way.Normalized(), toHim.Normalized());
        if (way.Length() < toHim.Length() && straight > RoughlyAtHim) return Weak;
        return straight > StraightAtHim && !World.Current.Input.IsByPointer ? Strong : Beside; // a click has no power
    }

    /// <summary>How a ball missed the zone where it should have stopped.</summary>
    public static string OfField(Vector3 from, PratciseCheckpoint field, Vector3 ball)
    {
        Vector3 toIt = (field.Position - from).Flat(), way = (ball - from).Flat();
        float along = Vector3.Dot(way, toIt.Normalized()), beyond = along - toIt.Length(), half = MathF.Min(field.Size.X, field.Size.Y) / 2;
        if (Vector3.Distance(way, toIt.Normalized() * along) > half) return Target;
        return beyond < -half ? Weak : beyond > half ? Strong : Target;
    }

    // Reasons that concern the player.
    public static string Outside => Loc.Get("pratcise_failed_outside");
    public static string Half => Loc.Get("pratcise_failed_half");
    public static string Left => Loc.Get("pratcise_failed_left");
    public static string Red => Loc.Get("pratcise_failed_red");
    /// <summary>The wall behind him was faster.</summary>
    public static string Wall => Loc.Get("pratcise_failed_caught");
    /// <summary>He ran into the red field round a guard, who walks on and leaves the way behind him free.</summary>
    public static string Guard => Loc.Get("pratcise_failed_guard");
    public static string Lava => Loc.Get("pratcise_failed_lava");
    public static string Sank => Loc.Get("pratcise_failed_sank");
    public static string Keep => Loc.Get("pratcise_failed_keep");
    public static string Cone => Loc.Get("pratcise_failed_cone");
    public static string Barrier => Loc.Get("pratcise_failed_barrier");
    public static string Rest => Loc.Get("pratcise_failed_rest");
    public static string Points => Loc.Get("pratcise_failed_points");
    public static string Goal => Loc.Get("pratcise_failed_goal");
    public static string Coins => Loc.Get("pratcise_failed_coins");
    public static string NotFetched => Loc.Get("pratcise_failed_fetch");
    public static string Time => Loc.Get("pratcise_failed_time");

    // Reasons that concern the opponent.
    public static string First => Loc.Get("pratcise_failed_first");
    public static string Through => Loc.Get("pratcise_failed_through");
    public static string Scored => Loc.Get("pratcise_failed_scored");

    /// <summary>The player tapped for a sprint, or held the button for a trick.</summary>
    public static string TapOrHold => Loc.Get("help_special");

    /// <param name="what">What he did, but not in the yellow field.</param>
    public static string Elsewhere(string what) => string.Format(CultureInfo.CurrentCulture, Loc.Get("pratcise_failed_elsewhere"), what);

    /// <param name="what">What has to be done first.</param>
    public static string NotBefore(string what) => string.Format(CultureInfo.CurrentCulture, Loc.Get("pratcise_failed_order"), what);
}
