using System.Numerics;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Time is up: may the referee whistle? Not during an attack, and not while a ball that a restart has brought back into play is still on
/// its way to somebody.
/// </summary>
internal sealed class LastPlay(Game game) : MatchPart(game)
{
    /// <summary>Seconds that somebody must have had the ball before the whistle: no pass is whistled off as it arrives.</summary>
    private const float HeldBeforeWhistle = 0.5f;

    // Seconds after the end of time for which an attack may go on.
    /// <summary>From far away: who leads must be able to trust the clock.</summary>
    private const float LastAttack = 2;
    /// <summary>Near the goal, where everybody sees a shot coming. Only the user gets it: he himself has held out until the end.</summary>
    private const float LastChance = 7;
    /// <summary>To the goal line: the last third of the pitch. Who runs at the goal from there is in the box two seconds later.</summary>
    private const float NearGoal = PitchMeasures.HalfLength * 2 / 3;

    /// <summary>How far a ball has come that was brought back into play after the end of time.</summary>
    private enum Stage { None, Restarted, OnItsWay, Arrived }

    private Stage stage;
    /// <summary>Seconds for which it has been held since it arrived.</summary>
    private float heldFor;
    /// <summary>Seconds played after the end of time, also before and after a goal: that wins nobody another attack.</summary>
    private float overdue;
    private bool hadCorner;
    private BallOwner? lastHolder;
    /// <summary>Seconds since he got the ball.</summary>
    private float hasHeld;

    public void Restart() =>
        (stage, overdue, hadCorner) = Game.Clock.ShouldFinish ? (Stage.Restarted, overdue, hadCorner) : (Stage.None, 0, false);
    public void End() => stage = Stage.None;

    /// <returns>
    /// Whether the corner that has just been won is taken: after the end only the first one is, or they could go on for ever, and none
    /// against the user.
    /// </returns>
    public bool AllowsCorner(Team by)
    {
        if (!Game.Clock.ShouldFinish) return true;
        (bool isFirst, hadCorner) = (!hadCorner, true);
        return isFirst && !IsAgainstUser(by);
    }

    private bool IsAgainstUser(Team team) => Game.Opponents(team).IsPlayerControlled;

    public void SomebodyHasBall()
    {
        if (stage == Stage.OnItsWay) (stage, heldFor) = (Stage.Arrived, 0);
    }

    /// <returns>Whether the whistle may come in this frame.</returns>
    public bool Update()
    {
        overdue += Time.DeltaTime;
        (lastHolder, hasHeld) = (Ball.Owner, Ball.Owner == lastHolder ? hasHeld + Time.DeltaTime : 0);
        if (stage == Stage.Arrived && Ball.HasOwner) heldFor += Time.DeltaTime;
        if (stage == Stage.Restarted && Ball is { HasOwner: false, IsMoving: true }) stage = Stage.OnItsWay;
        return MayEnd;
    }

    public bool MayEnd => Game.BallIsInPlay && !Game.LockedByKickoff && (Ball.Owner is SoccerPlayer holder ? MayEndWith(holder) : MayEndWithFreeBall);

    private bool MayEndWithFreeBall
    {
        get
        {
            if (Ball.IsMoving || stage == Stage.Restarted) return false;
            bool attacked = Stad?.IsInAttackingPosition(Ball.Position) ?? false;
            return !attacked || Ball.IsInactive;
        }
    }

    private bool MayEndWith(SoccerPlayer holder)
    {
        if (holder.IsLocked || (stage == Stage.Arrived && heldFor <= HeldBeforeWhistle) || HasOnlyTouchedIt(holder)) return false;
        if (holder.Type == FieldObjectType.Goalkeeper) return true;
        if (Stad is not { } stadium || holder.ParentTeam is not { } team) return stage != Stage.Restarted;
        if (!stadium.IsInAttackingPosition(holder.Position, (int)team.FieldSide)) return true;
        bool loadsShot = Controls is { LoadsShot: true } && holder == Game.ControlledPlayer; // the computer's men shoot at once
        if (loadsShot || stage == Stage.Restarted) return false;
        return overdue > PatienceWith(holder.Position, team, stadium) || holder.Controller.IsInactive;
    }

    /// <summary>An opponent's touch does not end the user's attack: the next one may be his own again.</summary>
    private bool HasOnlyTouchedIt(SoccerPlayer holder) => holder.ParentTeam is { } team && IsAgainstUser(team)
        && hasHeld <= HeldBeforeWhistle && Ball.PreviousOwner?.ParentTeam != team;

    /// <summary>Seconds after the end of time for which somebody may go on to attack from there.</summary>
    private float PatienceWith(Vector3 place, Team attackers, Stadium stadium)
    {
        if (IsAgainstUser(attackers)) return LastAttack;
        int goal = (int)attackers.FieldSide.Other();
        if (stadium.IsInPenaltyArea(place, goal)) return float.PositiveInfinity;
        return MathF.Abs(stadium.Branka(goal).Object.Position.X - place.X) < NearGoal ? LastChance : LastAttack;
    }
}
