using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>Time is up: may the referee whistle? Nobody is whistled off during an attack, nor before a restart has found its man.</summary>
internal sealed class LastPlay(Game game) : MatchPart(game)
{
    /// <summary>So long a ball that was under way at the end must have been held before the whistle.</summary>
    private const float HeldBeforeWhistle = 0.5f;

    /// <summary>So many seconds an attack from farther away may still take: who leads must be able to trust the clock.</summary>
    private const float LastAttack = 2;
    /// <summary>And one near the goal, where everybody sees a shot coming. Against the user it may not: he has held out until the end.</summary>
    private const float LastChance = 7;
    /// <summary>The last third of the pitch, also at the wings: who runs at the goal from there is in the box two seconds later.</summary>
    private const float NearGoal = PitchMeasures.HalfLength * 2 / 3;

    private enum Stage { None, Restarted, OnItsWay, Arrived }

    /// <summary>A restart has brought the ball back after the end: it must still find its man.</summary>
    private Stage stage;
    /// <summary>Seconds since it has.</summary>
    private float heldFor;
    /// <summary>Seconds played since then, in all: a goal wins nobody another attack.</summary>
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

    public bool MayEnd
    {
        get
        {
            if (!Game.BallIsInPlay || Game.LockedByKickoff) return false;
            if (Ball.Owner is SoccerPlayer holder)
            {
                if (holder.IsLocked || (stage == Stage.Arrived && heldFor <= HeldBeforeWhistle)) return false;
                // A touch does not end the user's attack: the next one may be his again.
                if (holder.ParentTeam is { } defenders && IsAgainstUser(defenders) && hasHeld <= HeldBeforeWhistle
                    && Ball.PreviousOwner?.ParentTeam != defenders) return false;
                if (holder.Type == FieldObjectType.Goalkeeper) return true;
                if (Stad is not { } stadium || holder.ParentTeam is not { } team) return stage != Stage.Restarted;
                if (!stadium.IsInAttackingPosition(holder.Position, (int)team.FieldSide)) return true;
                if (Controls is { LoadsShot: true } && holder == Game.ControlledPlayer) return false; // as for the computer, whose men need no gauge
                int goal = (int)team.FieldSide.Other();
                bool isChance = MathF.Abs(stadium.Branka(goal).Object.Position.X - holder.Position.X) < NearGoal;
                float patience = IsAgainstUser(team) ? LastAttack
                    : stadium.IsInPenaltyArea(holder.Position, goal) ? float.PositiveInfinity : isChance ? LastChance : LastAttack;
                if (overdue > patience) return stage != Stage.Restarted;
                return holder.Controller.IsInactive && stage != Stage.Restarted;
            }
            if (Ball.IsMoving) return false;
            bool attacked = Stad?.IsInAttackingPosition(Ball.Position) ?? false;
            return (!attacked || Ball.IsInactive) && stage != Stage.Restarted;
        }
    }
}
