using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Decides when the referee may end the match once time is up: never during an attack, and after a restart only when somebody has the ball.
/// </summary>
internal sealed class LastPlay(Game game) : MatchPart(game)
{
    /// <summary>
    /// Seconds that a team must have had the ball before the whistle, so that no pass is cut off as it arrives and everybody sees who ended the
    /// attack.
    /// </summary>
    private const float HeldBeforeWhistle = 0.5f;
    /// <summary>Height above the grass.</summary>
    private const float Knee = 1.2f;

    /// <summary>The ball is being brought back into play after the end of time, and hasn't left the player who does that.</summary>
    private bool isRestarted;
    private Team? holders;
    private double heldSince;
    /// <summary>The team that was attacking when time was up. It may continue until it loses the ball or turns back into its own half.</summary>
    private Team? attackers;

    /// <summary>The last attack is being played to its end, which the screen may tell.</summary>
    public bool IsAttack => attackers != null;

    /// <summary>The ball is brought back into play. If time is up, the whistle waits for somebody to get it.</summary>
    public void ValidateOwnerChange() => (isRestarted, holders) = (Game.Clock.ShouldFinish, null);
    public void End() => (isRestarted, attackers) = (false, null);

    public void SomebodyHasBall(BallOwner who)
    {
        if (who.ParentTeam != holders) (holders, heldSince) = (who.ParentTeam, Time.Now);
    }

    /// <summary>Call this once in every frame of play.</summary>
    /// <returns>True if the match may end in this frame.</returns>
    public bool Update()
    {
        if (Ball is { HasOwner: false, IsMoving: true }) isRestarted = false;
        if (Ball.Owner is SoccerPlayer { ParentTeam: { } team } holder && Attacks(holder, team)) attackers = team;
        return gameCanFinish;
    }

    /// <summary>The current situation allows the whistle.</summary>
    public bool gameCanFinish => Game.BallIsInPlay && (Ball.Owner is SoccerPlayer holder ? MayEndWith(holder) : MayEndWithFreeBall);

    private bool MayEndWithFreeBall => !Ball.IsMoving && !isRestarted
        && (Ball.IsInactive || Stad?.IsInAttackingPosition(Ball.Position) != true);

    private bool MayEndWith(SoccerPlayer holder)
    {
        bool loadsShot = Controls is { LoadsShot: true } && holder == Game.ControlledPlayer;
        if (holder.IsLocked || loadsShot) return false; // he is about to shoot
        if (Time.Now - heldSince <= HeldBeforeWhistle) return false;
        if (holder.Type == FieldObjectType.Goalkeeper) return true;
        if (Ball.Position.Y > Knee) return false; // if the whistle stopped play now, the ball would drop from the air as if somebody had let go of it
        if (holder.ParentTeam is { } team)
        {
            if (!Attacks(holder, team)) return true;
            if (!holder.Controller.IsInactive) return false;
        }
        return !isRestarted;
    }

    private bool Attacks(SoccerPlayer holder, Team team) => Stad?.IsInAttackingPosition(holder.Position, (int)team.FieldSide) == true
        || (team == attackers && holder.Position.X * team.FieldSide.Attack() > 0);
}
