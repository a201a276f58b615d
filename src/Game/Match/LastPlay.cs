using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Decides when the referee may whistle once time is up: never during an attack, and after a restart only when somebody has the ball.
/// </summary>
internal sealed class LastPlay(Game game) : MatchPart(game)
{
    /// <summary>
    /// Seconds for which one side must have had the ball: no pass is whistled off as it arrives, and one sees who has ended the attack.
    /// </summary>
    private const float HeldBeforeWhistle = 0.5f;
    /// <summary>Units over the grass.</summary>
    private const float Knee = 1.2f;

    /// <summary>It is being brought back into play after the end of time, and has not left whoever does that.</summary>
    private bool isRestarted;
    private Team? holders;
    private double heldSince;
    /// <summary>They were before the goal when time was up: until they lose the ball, or turn back into their own half, they attack.</summary>
    private Team? attackers;

    /// <summary>All may be told so: it is played to its end.</summary>
    public bool IsAttack => attackers != null;

    /// <summary>The ball is brought back into play: if time is up, one waits for who gets it.</summary>
    public void ValidateOwnerChange() => (isRestarted, holders) = (Game.Clock.ShouldFinish, null);
    public void End() => (isRestarted, attackers) = (false, null);

    public void SomebodyHasBall(BallOwner who)
    {
        if (who.ParentTeam != holders) (holders, heldSince) = (who.ParentTeam, Time.Now);
    }

    /// <summary>To be asked once in every frame of play.</summary>
    /// <returns>Whether the whistle may come in this one.</returns>
    public bool Update()
    {
        if (Ball is { HasOwner: false, IsMoving: true }) isRestarted = false;
        if (Ball.Owner is SoccerPlayer { ParentTeam: { } team } holder && Attacks(holder, team)) attackers = team;
        return gameCanFinish;
    }

    /// <summary>What is played now allows the whistle.</summary>
    public bool gameCanFinish => Game.BallIsInPlay && (Ball.Owner is SoccerPlayer holder ? MayEndWith(holder) : MayEndWithFreeBall);

    private bool MayEndWithFreeBall => !Ball.IsMoving && !isRestarted
        && (Ball.IsInactive || Stad?.IsInAttackingPosition(Ball.Position) != true);

    private bool MayEndWith(SoccerPlayer holder)
    {
        bool loadsShot = Controls is { LoadsShot: true } && holder == Game.ControlledPlayer;
        if (holder.IsLocked || loadsShot) return false; // he is about to kick it
        if (Time.Now - heldSince <= HeldBeforeWhistle) return false;
        if (holder.Type == FieldObjectType.Goalkeeper) return true;
        if (Ball.Position.Y > Knee) return false; // whistled off there it would drop out of the air, as if out of somebody's hands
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
