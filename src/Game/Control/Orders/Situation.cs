using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>What the user may do now, and what the match waits for.</summary>
internal sealed class Situation(PlayerInputManager hands)
{
    public bool MayPress(Can button) => hands.Allowed.HasFlag(button);
    /// <summary>The player may run after the ball and its carrier. Some lessons forbid it.</summary>
    public bool CanFocusBall => hands.Allowed.HasFlag(Can.AlwaysChase)
        || (hands.Allowed.HasFlag(Can.Shoot) && (hands.Allowed & (Can.Move | Can.Turn)) != 0);
    /// <summary>A swipe without the ball may slide.</summary>
    public bool CanSwipeSlide => hands.Allowed.HasFlag(Can.AlwaysSwipeSlide) || hands.Allowed.HasFlag(Can.SwipeSlide | Can.Special);

    // ---------------------------------------------------------------- state of the game

    public GameState State => hands.Game?.State ?? GameState.Match;
    public bool IsLevelFreeKick => hands.Game is { IsMatch: false, State: GameState.FreeKick };
    public bool GameIsPlaying => hands.Game?.TakesInput ?? true;

    public bool CanMove => hands.Player is { CanMove: true, IsFocusing: false };
    public bool AllowSprint => hands.Game is { GameSettings.AllowSprint: true };

    public bool CanPressShootButton => hands.InputEnabled && MayPress(Can.Shoot) && hands.Game is not { LockedByKickoff: true } && State switch
    {
        GameState.Match or GameState.BrankarKickIn => hands.Game is not { IsMatch: false, CanShootSetPiece: false },
        GameState.PenaltyAttacking or GameState.Corner or GameState.FreeKick => hands.Game!.CanShootSetPiece,
        _ => false,
    };

    public bool CanPressPassButton => MayPress(Can.Pass) && hands.Game is not { LockedByKickoff: true };

    /// <summary>Also true for the player behind a ball that he is to kick at a set piece.</summary>
    public bool HasBall => hands.Player is { } player && (player.HasBall || (IsSetKick && hands.Game!.IsStandardTaker(player)));
    public bool IsSetKick => State is GameState.PenaltyAttacking or GameState.Corner or GameState.FreeKick or GameState.BrankarKickIn;

    public bool SteersOutfield => hands.CurrentController?.Type == FieldObjectType.FieldPlayer;
    public bool TheyHaveBall => hands.Ball?.Owner is { } owner && owner.ParentTeam != hands.Player!.ParentTeam;
    public bool CanTackle => SteersOutfield && TheyHaveBall && hands.CurrentController!.CanTackle;
    public bool CanSlide => SteersOutfield && (TheyHaveBall || hands.Ball is { HasOwner: false, Object.Active: true })
        && hands.CurrentController is { IsOnTheGround: false }; // or he would slide after getting up, when the user no longer means it

    /// <summary>An opponent tackles right now. A press shouldn't wait for its release, because the ball may be gone by then.</summary>
    public bool IsBeingTackled
    {
        get
        {
            const float longestReach = 3.4f; // units from the tackler to the ball: his foot gets there with his next steps
            if (!OpenPlay || hands.OtherTeam(hands.Player!.ParentTeam) is not { } rivals) return false;
            foreach (SoccerPlayer? rival in rivals.Players) // one who is unlocked again has already missed
                if (rival is { Type: FieldObjectType.FieldPlayer, IsLocked: true }
                    && Vector3.Distance(rival.Position, hands.Ball!.Position) < longestReach) return true;
            return false;
        }
    }

    public bool IsPenaltyDefend => hands.InputEnabled && State == GameState.PenaltyDefending;
    private bool UserHasBall => hands.Ball?.Owner is { IsPlayerControlled: true };
    public bool CanThrowIn => hands.InputEnabled && hands.Game is { IsThrowIn: true } && UserHasBall;
    public bool IsCorner => hands.InputEnabled && UserHasBall && hands.Game is { State: GameState.Corner, CanShootSetPiece: true };
    public bool IsKickIn => State is GameState.PenaltyAttacking or GameState.BrankarKickIn || (IsLevelFreeKick && !SteersOutfield);

    /// <summary>What the match waits for the user to do, if anything.</summary>
    public SetPieceTask Task
    {
        get
        {
            if (IsPenaltyDefend) return SetPieceTask.Save;
            if (OpenPlay || !CanPressShootButton || !HasBall) return SetPieceTask.None;
            if (IsLevelFreeKick && !SteersOutfield) return SetPieceTask.Corner; // here too, a tap gives the target
            if (IsKickIn) return State == GameState.BrankarKickIn ? SetPieceTask.GoalKick : SetPieceTask.Kick;
            if (CanThrowIn) return SetPieceTask.Throw;
            return State == GameState.Corner ? SetPieceTask.Corner : SetPieceTask.None;
        }
    }

    /// <summary>The user steers an outfield player in open play of a match, not of a lesson.</summary>
    public bool IsMatchPlay => hands.Game is { IsMatch: true } && OpenPlay && SteersOutfield;
    /// <summary>The ball is in play: no set piece and no break.</summary>
    public bool OpenPlay => hands.Game == null || (hands.Game.State == GameState.Match && hands.Game.IsPlaying);
    public bool BallFlies => hands.Ball is { HasOwner: false, IsMoving: true, HriskoHit: false };
}
