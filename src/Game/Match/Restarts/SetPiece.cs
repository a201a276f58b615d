using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>How a ball that went out comes back. Corners and penalties are states of the match.</summary>
internal enum Restart
{
    None,
    /// <summary>Called; whoever takes it is on his way there.</summary>
    ThrowInAhead, GoalKickAhead,
    /// <summary>He stands with the ball.</summary>
    ThrowIn, GoalKick,
}

/// <summary>
/// What throw-ins, corners, goal kicks and penalties have in common. All run alike: the whistle stops play, a wipe covers the pitch,
/// behind it everybody is placed, and when it has gone the taker may play the ball.
/// </summary>
internal sealed class SetPiece(Game game) : MatchPart(game)
{
    /// <summary>Seconds for which the computer's taker has waited, also at a corner or throw-in.</summary>
    private float aiPenaltyTimer;

    public Restart Restart { get; set; }
    /// <summary>The goal line at which it is taken.</summary>
    public FieldSide StandardSide { get; set; }
    public SoccerPlayer? StandardTaker { get; set; }
    /// <summary>The pitch is seen again: throw-in, corner or penalty may be taken.</summary>
    public bool MayBeTaken { get; set; }
    /// <summary>Who runs free, and who goes with him, while somebody aims.</summary>
    public SetPieceRuns? Runs { get; set; }

    /// <summary>One of the computer's men takes it, and has not begun.</summary>
    public bool WaitingForAI { get; private set; }
    /// <summary>Fingers swipe at the place itself; keys and sticks turn an arrow.</summary>
    public bool AimsWithArrow => !PlayerSettings.Swipe || !PlayerSettings.OnlyPoints(Game.World.Input);

    public void End() => (Restart, StandardTaker) = (Restart.None, null);

    public void RunFree()
    {
        if (MayBeTaken) Runs?.Tick(Ball.Position, Time.DeltaTime);
    }

    // ---------------------------------------------------------------- the computer's

    /// <param name="longer">Seconds besides the usual ones.</param>
    public void WaitForComputer(SoccerPlayer? taker, float longer = 0)
    {
        if (taker?.ParentTeam is { IsPlayerControlled: false }) (WaitingForAI, aiPenaltyTimer) = (true, -longer);
    }

    /// <summary>What it waited for besides has come.</summary>
    public void WaitNoLonger() => aiPenaltyTimer = MathF.Max(aiPenaltyTimer, 0);

    /// <summary>Once, when he has waited so long.</summary>
    public bool ComputerActs(float after)
    {
        if (!WaitingForAI) return false;
        aiPenaltyTimer += Time.DeltaTime;
        if (aiPenaltyTimer < after) return false;
        WaitingForAI = false;
        return true;
    }

    /// <summary>A corner or penalty, after a moment. A run-up that the end of an earlier movement has cut short begins again.</summary>
    /// <returns>Whether the run-up begins now.</returns>
    public bool ComputerKicks()
    {
        if (!WaitingForAI && Game.CanShootSetPiece && StandardTaker is { IsLocked: false, HasBall: true } idle) WaitForComputer(idle);
        if (!ComputerActs(Core.AIPenaltyTimeout)) return false;
        StandardTaker?.ShootBall();
        return true;
    }
}
