using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control;

/// <summary>The parts of a player's body, one class for each thing that it does. Calls from outside are passed on to them.</summary>
public partial class NewPlayerController
{
    internal Errand Errand { get; }
    internal Strides Strides { get; }
    internal Footing Footing { get; }
    internal Breath Breath { get; }
    internal Feelings Feelings { get; }
    internal Tricks Tricks { get; }
    internal Duels Duels { get; }
    internal Kicking Kicking { get; }
    internal CatchersRoom CatchersRoom { get; }
    internal GoalLines GoalLines { get; }

    public NewPlayerController()
    {
        IsKeeper = Type == FieldObjectType.Goalkeeper;
        (Errand, Strides, Footing, Breath, CatchersRoom, GoalLines) = (new(this), new(this), new(this), new(this), new(this), new(this));
        (Duels, Tricks, Kicking, Feelings) = (new(this), new(this), new(this), new(this));
    }

    // ---------------------------------------------------------------- passed on

    public override bool IsBeaten => Footing.IsBeaten;
    public override void LoseDuel() => Footing.LoseDuel();
    public override bool RunsClear => Footing.RunsClear;
    public override void WinDuel() => Footing.WinDuel();
    public override bool IsSprinting => Breath.IsSprinting;
    public override bool IsHurrying => Breath.Hurries;
    public override bool CanSprint => Breath.CanSprint;
    public override float Stamina => Breath.Share;
    public override void ResetSprintStamina() => Breath.ResetSprintStamina();
    public override void Sprint(bool s) => Breath.Sprint(s);
    public override void UpdateSprint(bool on) => Breath.UpdateSprint(on);
    public float MaxSpeed => Strides.MaxSpeed;
    public override bool IsWalking => Strides.IsWalking;
    public override bool IsLockedOnBall => Errand.LockedOnBall;
    public override void LockOnBall(bool b) => Errand.LockOnBall(b);
    public override bool LockedMovement => Strides.LockedMovement;
    public override void LockMovement(bool m) => Strides.LockMovement(m);
    public override void SetLockedTurnSpeed(float f) => Strides.SetLockedTurnSpeed(f);
    public override bool IsPointed { get => Strides.IsPointed; set => Strides.IsPointed = value; }
    public override void SetMaxSpeed(float m) => Strides.SetMaxSpeed(m);
    public override bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null) =>
        Strides.InputMovePlayerTo(dest, allowSprint, isDirection, callback);
    public override bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null) =>
        Strides.MovePlayerTo(dest, allowSprint, isDirection, callback);
    public override bool Barge(SoccerPlayer carrier) => Footing.Barge(carrier);
    public override bool IsBarging(BallOwner other) => Footing.IsBarging(other);
    public override void Jostle(Vector3 push) => Footing.Jostle(push);
    public override void Overreach(Vector3 after) => Footing.Overreach(after);
    public override void RotatePlayer(float angle, float rotationSpeed = 4.23f) => Strides.RotatePlayer(angle, rotationSpeed);
    public override bool Walk() => Strides.Walk();
    public override bool MovePlayerOnPath(Vector3[] path, bool allowSprint = false, Action? callback = null) =>
        Errand.MovePlayerOnPath(path, allowSprint, callback);
    public override void Celebrate(bool c, bool run = false, float offset = 0) => Feelings.Celebrate(c, run, offset);
    public override void CelebrateRun(Vector3 target) => Feelings.CelebrateRun(target);
    public override void Rejoice(Joy how, float offset = 0) => Feelings.Rejoice(how, offset);
    public override void Cry(bool c, bool rootMotion = true, int animId = 0, float offset = 0) => Feelings.Cry(c, rootMotion, animId, offset);
    public override void Stretch(bool s) => Feelings.Stretch(s);
    public override void LoosenUp() => Feelings.LoosenUp();
    public override void HoldTrophy(bool s) => Feelings.HoldTrophy(s);
    public override void GiveTrophy(SceneObject t) => Feelings.GiveTrophy(t);
    public override void PlayUpperBodyAnim(int animId) => Feelings.PlayUpperBodyAnim(animId);
    public override void BlockGoalAnimations(bool t) => Feelings.BlockGoalAnimations(t);
    public override bool CanSpecialMove => Tricks.CanSpecialMove;
    public override bool IsSpecialMove => Tricks.IsSpecialMove;
    public override void PassAnim(Vector3 target, float angle) => Kicking.PassAnim(target, angle);
    public override void ShootAnim(Vector3 target) => Kicking.ShootAnim(target);
    public override void PenaltyAnim() => Kicking.PenaltyAnim();
    public override void ThrowAnim(Vector3 target, bool start = false) => Kicking.ThrowAnim(target, start);
    public override void TackleAnim(bool slide) => Duels.TackleAnim(slide);
    public override void TackleWon(Vector3 way) => Duels.TackleWon(way);
    public override void KnocksBall(Vector3 way) => Duels.KnocksBall(way);
    public override void SetIsTackled() => Duels.SetIsTackled();
    public override void Stagger(bool slide, Vector3 push = default) => Duels.Stagger(slide, push);
    public override bool SpecialMoveAnim() => Tricks.SpecialMoveAnim();
    public override void BreakOffTrick() => Tricks.BreakOffTrick();
    public override void BendTrick(Vector3 way) => Tricks.Bend(way);
    public override void GetUp() => Duels.GetUp();
}
