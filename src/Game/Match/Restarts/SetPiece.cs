using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>How the ball comes back after it went out. Corners and penalties aren't here, because they are states of the match.</summary>
internal enum Restart
{
    None,
    /// <summary>Called, but the taker is still on his way.</summary>
    ThrowInAhead, GoalKickAhead,
    /// <summary>The taker is ready, with the ball.</summary>
    ThrowIn, GoalKick,
}

/// <summary>
/// What throw-ins, corners, goal kicks and penalties have in common. The whistle stops play, a wipe covers the pitch while everybody is placed, and
/// then the taker may play the ball.
/// </summary>
internal sealed class SetPiece(Game game) : MatchPart(game)
{
    /// <summary>Seconds that the computer's taker has waited, also at corners and throw-ins.</summary>
    private float aiPenaltyTimer;

    public Restart Restart { get; set; }
    /// <summary>The goal line where it is taken.</summary>
    public FieldSide StandardSide { get; set; }
    public SoccerPlayer? StandardTaker { get; set; }
    /// <summary>The pitch is visible again, and the throw-in, corner or penalty may be taken.</summary>
    public bool MayBeTaken { get; set; }
    /// <summary>Players and their markers who move while somebody aims.</summary>
    public SetPieceRuns? Runs { get; set; }

    /// <summary>A player of the computer takes it, but hasn't started yet.</summary>
    public bool WaitingForAI { get; private set; }
    /// <summary>Keys and sticks turn an arrow. Swipes point at the target directly.</summary>
    public bool AimsWithArrow => !PlayerSettings.Swipe || !PlayerSettings.OnlyPoints(Game.World.Input);

    public void End() => (Restart, StandardTaker) = (Restart.None, null);

    public void RunFree()
    {
        if (MayBeTaken) Runs?.Tick(Ball.Position, Time.DeltaTime);
    }

    // ---------------------------------------------------------------- taken by the computer

    /// <param name="longer">Additional seconds to wait.</param>
    public void WaitForComputer(SoccerPlayer? taker, float longer = 0)
    {
        if (taker?.ParentTeam is { IsPlayerControlled: false }) (WaitingForAI, aiPenaltyTimer) = (true, -longer);
    }

    /// <summary>Ends the additional waiting time.</summary>
    public void WaitNoLonger() => aiPenaltyTimer = MathF.Max(aiPenaltyTimer, 0);

    /// <summary>Returns true once, after he has waited this long.</summary>
    public bool ComputerActs(float after)
    {
        if (!WaitingForAI) return false;
        aiPenaltyTimer += Time.DeltaTime;
        if (aiPenaltyTimer < after) return false;
        WaitingForAI = false;
        return true;
    }

    /// <summary>The computer takes a corner or penalty after a moment. Starts the run-up again if the end of another movement has interrupted it.</summary>
    /// <returns>True if the run-up starts now.</returns>
    public bool ComputerKicks()
    {
        if (!WaitingForAI && Game.CanShootSetPiece && StandardTaker is { IsLocked: false, HasBall: true } idle) WaitForComputer(idle);
        if (!ComputerActs(Core.AIPenaltyTimeout)) return false;
        StandardTaker?.ShootBall();
        return true;
    }
}
