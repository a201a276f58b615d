using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Penalties. The level file says whether the user shoots, or is the goalkeeper against the computer.</summary>
internal sealed class KicksCareer2 : LevelFrame
{
    public static readonly Needs Needs = new(Numbers: "defends");

    private const float Elevation = 14;
    /// <summary>Far enough to the side for him not to hide the ball.</summary>
    private const float Aside = 1.1f;
    /// <summary>Seconds after a save, or after the ball has come back from the goal, in which nothing has pushed it in. Then it is decided.</summary>
    private const float Sure = 0.4f;

    private SoccerPlayer kicker = null!, keeper = null!;
    private bool defends, hasShot;
    private float waited, safe;

    private static Vector3 Spot(out float yaw)
    {
        SceneObject stand = Stadium.Instance!.Side(FieldSide.Right).PlayerPenaltyPoint;
        yaw = stand.Yaw;
        return stand.Position;
    }

    protected override void Build()
    {
        defends = Number("defends") > 0;
        (Team shooting, Team saving) = defends ? (TeamB, TeamA) : (TeamA, TeamB);
        kicker = Game.CreatePlayer(shooting, new LevelPlace { Name = "kicker", At = Spot(out float yaw), Yaw = yaw });
        shooting.FieldSide = FieldSide.Left;
        shooting.Players = [kicker];
        keeper = Keepers.Put(Game, saving);
        Mates = [defends ? keeper : kicker];
        Rivals = [defends ? kicker : keeper];
        Stadium.Instance!.Branka((int)FieldSide.Right).SetPenaltyNotify(false);
        Game.StandardSide = FieldSide.Right;
        if (defends) LookOverHim();
        else Object.AddChild("crossing").Add(new CrossingMark { Game = Game, IsAiming = () => !hasShot && Game.AimsWithArrow });
    }

    /// <summary>From higher up, the user sees over the shooter's head where the ball flies, and all of him before his run-up.</summary>
    private void LookOverHim() => Camera.Modes[Layout.Camera] =
        Camera.Modes[Layout.Camera] with { DistanceOffset = new Vector3(47, 19, 0), RotationOffset = new Vector3(24.5f, 90, 0), FieldOfView = 31 };

    protected override void Place(bool first)
    {
        (hasShot, waited, safe) = (false, 0, 0);
        Game.SetMode(defends ? PratciseGameMode.PenaltyDefending : PratciseGameMode.PenaltyAttacking);
        Game.CanShoot = true;
        Game.Screens.PowerBooster.SetMode(PowerBoosterMode.Penalty);
        Keepers.SendHome(keeper);
        kicker.SetPosition(Spot(out float yaw) + new Vector3(0, 0, Aside), useDefaultY: true);
        kicker.SetAngle(yaw);
        kicker.GiveBall(Ball);
        Ball.LieAt(Stadium.Instance!.BallPenaltyPoint((int)FieldSide.Right));
        HandOver(Me);
        Camera.SetTarget(null);
        Camera.Setup(Layout.Camera);
        Me.Controller.EnableArrow(false);
        if (defends)
        {
            Game.GameControls.ResetSwipeClampType();
            Game.GameControls.SetupControls(Can.Jump | Can.Run);
            return;
        }
        Game.GameControls.SetSwipeClampType(SwipeClampType.DownUp);
        Game.GameControls.SetupControls(Can.Shoot | Can.SwipeSlide | Can.Trick | (Game.AimsWithArrow ? Can.Turn : Can.None));
        Game.PenaltyArrow.Setup(Ball.Position, 0);
        Game.SetShootingArrow(0, Elevation);
        Game.ShootingArrowShow();
    }

    /// <summary>Every shot by the computer is on target, so that the user has to save it.</summary>
    protected override void Begin()
    {
        if (defends) kicker.SetMissOverride(false);
    }

    private bool IsFirstSave => defends && Game.ActualObjectives == 0 && !Game.AimsWithArrow;

    protected override Vector3 WonAt => Ball.Position;

    protected override void Tick(float dt)
    {
        if (defends && waited < Core.AIPenaltyTimeout)
        {
            if ((waited += dt) >= Core.AIPenaltyTimeout) kicker.ShootBall();
            return;
        }
        if (!hasShot) return;
        bool comesBack = !Ball.HasOwner && Ball.Movement.Body.Velocity.X < 0, lies = !Ball.HasOwner && !Ball.IsMoving;
        safe = keeper.HasBall || comesBack ? safe + dt : 0;
        if (safe > Sure || lies) Decide(goal: false);
    }

    /// <summary>Called when the run-up begins, and again when the ball has left.</summary>
    public override void Next()
    {
        if (Game.CanShoot)
        {
            Game.CanShoot = false;
            return;
        }
        hasShot = true;
        Game.HideShootingArrow();
        if (Number("speed", 0) is > 0 and var speed) SlowDown(speed + Game.ActualObjectives * Number("faster", 0));
        if (IsFirstSave) Run(TeachSave());
    }

    /// <summary>Aims the shot at the same point of the goal, but slowly enough to be seen and answered.</summary>
    private void SlowDown(float speed)
    {
        Vector3 point = ((IBrankarController)keeper.Controller).FocusPointRaw;
        Ball.Movement.Body.Velocity = FootballMath.VelocityThrough(Ball.Position, point, speed, Ball.Movement.DragKoef);
    }

    private IEnumerator<Wait> TeachSave()
    {
        var hands = (IBrankarController)keeper.Controller;
        ShowHand(HandState.Tap, hands.FocusPointRaw);
        return StandStillUntil(() => Input.AnyPressed, Can.Jump);
    }

    protected override void GotBall(SoccerPlayer who)
    {
        if (hasShot && who != keeper) Decide(goal: false);
    }

    protected override void BallLeft(BallExit exit) => Decide(exit == BallExit.Goal, isWide: !Ball.WasReflected);

    private void Decide(bool goal, bool isWide = false)
    {
        if (goal != defends) Success();
        else Fail(defends ? Why.Scored : isWide ? Why.Wide : Why.Saved);
    }
}
