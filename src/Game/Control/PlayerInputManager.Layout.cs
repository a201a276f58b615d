using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>A throw-in or corner finds its man, a penalty or goal kick is struck, a penalty is saved.</summary>
public enum SetPieceTask { None, Throw, Corner, Kick, Save, GoalKick }

/// <summary>Which controls there are now, and what they may do.</summary>
public sealed partial class PlayerInputManager
{
    public void SwitchByState(GameState s, bool hasBall)
    {
        bool open = s == GameState.Match, save = s == GameState.PenaltyDefending;
        bool kick = s is GameState.PenaltyAttacking or GameState.FreeKick || (s == GameState.Corner && hasBall); // at theirs he waits
        SetupControls(Can.Run | (open ? Can.Play : kick ? Can.Shoot : save ? Can.Jump : Can.None));
        if (save && IsSwipe) Joystick.Wanted = false; // a tap is a dive, there too
        if (hasBall || kick || (s == GameState.BrankarKickIn && ball?.Owner is { IsPlayerControlled: true })) ShootButton.SetHasBall(true);
    }

    /// <summary>What he may do now.</summary>
    public Can Allowed { get; private set; } = Can.Play;

    private bool MayPress(Can button) => Allowed.HasFlag(button);
    private bool MayChase => Allowed.HasFlag(Can.AlwaysChase) || (Allowed.HasFlag(Can.Shoot) && (Allowed & (Can.Move | Can.Turn)) != 0);
    private bool MaySwipeSlide => Allowed.HasFlag(Can.AlwaysSwipeSlide) || Allowed.HasFlag(Can.SwipeSlide | Can.Special);

    public void SetupControls(Can can)
    {
        Allowed = can;
        bool move = (can & (Can.Move | Can.Turn)) != 0;
        Show(PassButton, can.HasFlag(Can.Pass) && !IsSwipe);
        Show(ShootButton, can.HasFlag(Can.Shoot) && !IsSwipe);
        Show(SpecialButton, can.HasFlag(Can.Special) && !IsSwipe);
        Show(SwipeSpecialButton, can.HasFlag(Can.Special) && IsSwipe);
        Show(JumpLeftButton, can.HasFlag(Can.JumpLeft) && !IsSwipe);
        Show(JumpRightButton, can.HasFlag(Can.JumpRight) && !IsSwipe);
        Joystick.Wanted = can.HasFlag(Can.Move) || (move && !IsSwipe); // a finger shows where to, and needs no turning
        Joystick.HasWholePitch = (can & ~Can.Legs) == 0;
        if (!IsSwipe && !move && Joystick.JoystickEvent) Joystick.DoOnPointerUp(force: true);
        if (IsLevelFreeKick) ShootButton.SetHasBall(true); // the ball lies there and is nobody's
    }

    private static void Show(ControlButton button, bool on) => button.Object.SetActive(on);

    /// <summary>A goalkeeper neither sprints nor slides.</summary>
    private void ShowSpecialButton()
    {
        if (State != GameState.Match || CurrentController == null) return;
        Show(SpecialButton, SteersOutfield && MayPress(Can.Special) && !IsSwipe);
        Show(SwipeSpecialButton, SteersOutfield && MayPress(Can.Special) && IsSwipe);
    }

    /// <summary>The buttons say what they would do: "pass" and "shoot", or "switch" and "tackle".</summary>
    private void ShowFaces(BallOwner? owner)
    {
        bool canBeLost = ball is { Object.Active: true } && TeamB?.Players.Length > 0; // some levels have no ball, or no opponents
        bool kicksIn = State == GameState.BrankarKickIn && !SteersOutfield; // the ball lies there, and he runs up to it
        bool withBall = !canBeLost || State == GameState.PenaltyAttacking || IsLevelFreeKick
            || kicksIn || owner?.ParentTeam is { IsPlayerControlled: true };
        PassButton.SetHasBall(withBall);
        ShootButton.SetHasBall(withBall);
        SpecialButton.SetHasBall(withBall);
        SwipeSpecialButton.SetHasBall(withBall);
    }

    public void CanPressButtons(bool active)
    {
        const Can Buttons = Can.Pass | Can.Shoot | Can.Special | Can.Jump;
        Allowed = active ? Allowed | Buttons : Allowed & ~Buttons;
    }

    public void LockJoystick(bool a) => Joystick.Lock(a);

    /// <summary>Cap on the power of every shot of the user.</summary>
    public void SetShootMaxPower(float p) => shootMaxPower = Mathx.Clamp01(p);
    public void ResetShootMaxPower() => shootMaxPower = 1;

    // ---------------------------------------------------------------- may he now

    private GameState State => game?.State ?? GameState.Match;
    private bool IsLevelFreeKick => game is { IsMatch: false, State: GameState.FreeKick };
    private bool GameIsPlaying => game?.TakesInput ?? true;

    private bool CanMove => Player is { CanMove: true, IsFocusing: false };
    private bool AllowSprint => game?.GameSettings.AllowSprint ?? AllowSprintDefault;

    private bool CanPressShootButton => InputEnabled && MayPress(Can.Shoot) && game is not { LockedByKickoff: true } && State switch
    {
        GameState.Match or GameState.BrankarKickIn => game is not { IsMatch: false, CanShootSetPiece: false },
        GameState.PenaltyAttacking or GameState.Corner or GameState.FreeKick => game!.CanShootSetPiece,
        _ => false,
    };

    private bool CanPressPassButton => MayPress(Can.Pass) && game is not { LockedByKickoff: true };

    /// <summary>Also true for the man who stands behind a ball that waits to be kicked.</summary>
    private bool HasBall => Player is { } player && (player.HasBall || (IsSetKick && game!.IsStandardTaker(player)));
    private bool IsSetKick => State is GameState.PenaltyAttacking or GameState.Corner or GameState.FreeKick or GameState.BrankarKickIn;

    private bool SteersOutfield => CurrentController?.Type == FieldObjectType.FieldPlayer;
    private bool CanTackle => SteersOutfield && ball?.Owner is { } owner && owner.ParentTeam != Player!.ParentTeam && CurrentController!.CanTackle;
    private bool CanSlide => SteersOutfield && ball != null
        && (ball.Owner is not { } owner || owner.ParentTeam != Player!.ParentTeam) && CurrentController!.CanTackle;

    private bool IsPenaltyDefend => InputEnabled && State == GameState.PenaltyDefending;
    private bool UserHasBall => ball?.Owner is { IsPlayerControlled: true };
    private bool CanThrowIn => InputEnabled && game is { IsThrowIn: true } && UserHasBall;
    private bool IsCorner => InputEnabled && UserHasBall && game is { State: GameState.Corner, CanShootSetPiece: true };
    private bool IsKickIn => State is GameState.PenaltyAttacking or GameState.BrankarKickIn || (IsLevelFreeKick && !SteersOutfield);

    /// <summary>What the match waits for the user to do, if anything.</summary>
    public SetPieceTask Task
    {
        get
        {
            if (IsPenaltyDefend) return SetPieceTask.Save;
            if (OpenPlay || !CanPressShootButton || !HasBall) return SetPieceTask.None;
            if (IsLevelFreeKick && !SteersOutfield) return SetPieceTask.Corner; // there, too, a tap says where to
            if (IsKickIn) return State == GameState.BrankarKickIn ? SetPieceTask.GoalKick : SetPieceTask.Kick;
            if (CanThrowIn) return SetPieceTask.Throw;
            return State == GameState.Corner ? SetPieceTask.Corner : SetPieceTask.None;
        }
    }

    /// <summary>Neither a set piece nor a break.</summary>
    public bool IsOpenPlay => OpenPlay;
    private bool OpenPlay => game == null || (game.State == GameState.Match && game.IsPlaying);
    private bool BallFlies => ball is { HasOwner: false, IsMoving: true, HriskoHit: false };
}
