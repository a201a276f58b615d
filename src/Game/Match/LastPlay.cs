using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Time is up: may the referee whistle? Never during an attack; and a ball that a restart has brought back into play first finds
/// somebody.
/// </summary>
internal sealed class LastPlay(Game game) : MatchPart(game)
{
    /// <summary>Seconds for which somebody must have had the ball after a restart: no pass is whistled off as it arrives.</summary>
    private const float HeldBeforeWhistle = 0.5f;
    /// <summary>Units over the grass.</summary>
    private const float Knee = 1.2f;

    /// <summary>How far a ball has come that was brought back into play after the end of time.</summary>
    private enum Stage { None, Restarted, OnItsWay, Arrived }

    private Stage stage;
    /// <summary>Seconds for which it has been held since it arrived.</summary>
    private float heldFor;

    /// <summary>The ball is brought back into play: if time is up, one waits for who gets it.</summary>
    public void ValidateOwnerChange() => stage = Game.Clock.ShouldFinish ? Stage.Restarted : Stage.None;
    public void End() => stage = Stage.None;

    public void SomebodyHasBall()
    {
        if (stage == Stage.OnItsWay) (stage, heldFor) = (Stage.Arrived, 0);
    }

    /// <summary>To be asked once in every frame of play.</summary>
    /// <returns>Whether the whistle may come in this one.</returns>
    public bool Update()
    {
        if (stage == Stage.Arrived && Ball.HasOwner) heldFor += Time.DeltaTime;
        if (stage == Stage.Restarted && Ball is { HasOwner: false, IsMoving: true }) stage = Stage.OnItsWay;
        return gameCanFinish;
    }

    /// <summary>What is played now allows the whistle.</summary>
    public bool gameCanFinish => Game.BallIsInPlay && (Ball.Owner is SoccerPlayer holder ? MayEndWith(holder) : MayEndWithFreeBall);

    private bool MayEndWithFreeBall => !Ball.IsMoving && stage != Stage.Restarted
        && (Ball.IsInactive || Stad?.IsInAttackingPosition(Ball.Position) != true);

    private bool MayEndWith(SoccerPlayer holder)
    {
        bool loadsShot = Controls is { LoadsShot: true } && holder == Game.ControlledPlayer;
        if (holder.IsLocked || loadsShot) return false; // he is about to kick it
        if (stage == Stage.Arrived && heldFor <= HeldBeforeWhistle) return false;
        if (holder.Type == FieldObjectType.Goalkeeper) return true;
        if (Ball.Position.Y > Knee) return false; // whistled off there it would drop out of the air, as if out of somebody's hands
        if (Stad is { } stadium && holder.ParentTeam is { } team)
        {
            if (!stadium.IsInAttackingPosition(holder.Position, (int)team.FieldSide)) return true;
            if (!holder.Controller.IsInactive) return false;
        }
        return stage != Stage.Restarted;
    }
}
