using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A pass within the corridor, then the receiver's shot. Both players stand somewhere else each time.</summary>
internal sealed class PassAndShoot : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2");

    private const float PasserX = 45;
    private const float ReceiverX = 70;
    private const float CorridorWidth = 25; // the pass has to stay in this corridor
    private const float Beyond = 7.5f; // units that it reaches beyond passer and receiver
    private const float Patience = 3; // seconds that a pass may take
    private const float OpenAside = 7.5f; // units from the middle of the goal to the part that the wall leaves open
    private const float OpenWidth = 4; // a ball aimed anywhere into it misses the post
    /// <summary>How far the camera moves to the open side. The receiver is so close to the goal that he would hide it.</summary>
    private const float CameraAside = 5;
    private const float ShotPower = 0.75f;
    private const float SwipePower = 0.8f;

    private SceneObject eye = null!;
    private GroundArrow arrow = null!;
    private AimLine aim = null!;
    /// <summary>Marks the open side of the goal for the shot. From this low camera an arrow on the grass would seem to point elsewhere.</summary>
    private Pane gap = null!;
    private SceneObject? corridor;
    private bool mayShoot, isFree;
    private float free;
    /// <summary>Where the stick pointed during the pass.</summary>
    private Vector3 aimedPass;

    private SoccerPlayer Receiver => Mates[1];
    /// <summary>Where the goal is open, on the receiver's side.</summary>
    private Vector3 BesideWall => RightGoal with { Z = MathF.Sign(Receiver.Position.Z) * OpenAside };

    protected override void Build()
    {
        eye = Object.AddChild("eye");
        arrow = Arrow(default, Vector3.UnitZ * 8, GroundPictures.Aqua);
        gap = new Pane(this, "gap", new Vector3(99, 0, 0), new Vector2(OpenWidth, PitchMeasures.GoalHeight)) { Look = ZoneState.Next };
        aim = AimLine.On(this, Game);
        Game.GameControls.SetShootMaxPower(Game.IsSwipe ? SwipePower : ShotPower);
    }

    protected override void Place(bool first)
    {
        (mayShoot, isFree, free) = (false, false, 0);
        gap.Appear(false);
        float side = Game.ActualObjectives % 2 == 0 ? 1 : -1;
        Stand(Me, new Vector3(PasserX, 0, -side * Random.Range(10f, 15)));
        Stand(Receiver, new Vector3(ReceiverX, 0, side * Random.Range(5f, 10)));
        aim.Object.SetActive(true);
        Me.Controller.LookAt(Receiver.Position);
        Receiver.Controller.LookAt(Me.Position);
        ShowCorridor();
        ShowPass();
        Camera.Setup(Layout.Camera);
        Camera.SetTarget(eye);
        Camera.ForceUpdate();

        static void Stand(SoccerPlayer player, Vector3 at)
        {
            player.SetPosition(at, useDefaultY: true);
            player.Controller.LockMovement(true);
        }
    }

    /// <summary>Makes the corridor as long as the way between the two players.</summary>
    private void ShowCorridor()
    {
        corridor?.Destroy();
        Vector3 from = Me.Position.Flat(), to = Receiver.Position.Flat();
        corridor = Object.AddChild("corridor", (from + to) / 2);
        corridor.Yaw = Mathx.YawOf(to - from);
        float half = Vector3.Distance(from, to) / 2 + Beyond;
        GroundMarks.Mat(corridor, default, CorridorWidth, half * 2, Colour.Hex("#2C9C9C"));
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            GroundMarks.Border(corridor, new Vector3(side * CorridorWidth / 2, 0, -half), new Vector3(side * CorridorWidth / 2, 0, half));
    }

    private void ShowPass()
    {
        (Vector3 from, Vector3 to) = (Me.Position, Receiver.Position);
        eye.Position = Vector3.Lerp(from, to, 0.3f);
        arrow.Object.Position = Vector3.Lerp(from, to, 0.25f).Flat();
        arrow.Object.Yaw = Mathx.YawOf(to - from);
        arrow.Object.SetActive(true);
    }

    protected override void Begin()
    {
        Game.GameControls.SetupControls(Can.Pass | Aim | Can.SwipeSlide | Can.Trick);
        if (IsTaught) ShowHand(HandState.Tap, Receiver.Position);
    }

    protected override Vector3 WonAt => Ball.Position;

    protected override void Tick(float dt)
    {
        if (Ball.HasOwner)
        {
            if (isFree && !Ball.IsMoving) Arrived();
            return;
        }
        if (!isFree)
        {
            (isFree, free, aimedPass) = (true, 0, Game.GameControls.Steering.Pointed);
            arrow.Object.SetActive(false);
            aim.Object.SetActive(false); // the receiver is still looking back
            HideHand();
        }
        if (mayShoot && Ball.WhyNoGoal() is { } why) Fail(why);
        if (Ball.IsSpent() || (free += dt) > Patience || HasStrayed) Fail(Missed);
    }

    private string Missed => mayShoot ? Why.Blocked : Why.OfPass(Me.Position, Receiver.Position, Ball.Position);

    private bool HasStrayed => !mayShoot && corridor!.ToLocal(Ball.Position) is var at
        && (MathF.Abs(at.X) > CorridorWidth / 2 || MathF.Abs(at.Z) > Vector3.Distance(Me.Position, Receiver.Position) / 2 + Beyond);

    private void Arrived()
    {
        isFree = false;
        if (mayShoot || Ball.Owner != Receiver)
        {
            Fail(Missed);
            return;
        }
        mayShoot = true;
        corridor!.SetActive(false);
        Receiver.StopAll(); // otherwise he would keep running to the ball
        Run(FaceTheGoal());
        aim.Object.SetActive(true);
        gap.Zone.Position = gap.Zone.Position with { Z = BesideWall.Z };
        gap.Appear(true);
        AimedShot.FilmFromBehind(Game, Receiver.Position, RightGoal, -MathF.Sign(Receiver.Position.Z) * CameraAside);
        const float sameWay = 0.9f; // cosine: a stick that has moved since the pass is meant for the shot
        if (Vector3.Dot(aimedPass.Normalized(), Game.GameControls.Steering.Pointed.Normalized()) > sameWay)
            Game.GameControls.HeldStick.BeginInNewPicture();
        Game.Sound(SoundType.PratciseCheckpoint);
        AllowShot();
        Game.GameControls.ShootByHeldKey(isForBallToCome: true);
        if (IsTaught) Run(ShowTheShot());
    }

    /// <summary>
    /// Turns the receiver to the goal, where he has to aim past the wall. It takes a few frames, because the last input for the pass still turns him.
    /// </summary>
    private IEnumerator<Wait> FaceTheGoal()
    {
        const int moment = 3; // frames
        for (int i = 0; i < moment; i++)
        {
            Receiver.Controller.LookAt(RightGoal);
            yield return Wait.Frame;
        }
    }

    private void AllowShot() => Game.GameControls.SetupControls(Can.Shoot | Aim | Can.SwipeSlide | Can.Trick);
    /// <summary>With swipes, no stick is needed to aim.</summary>
    private Can Aim => Game.AimsWithArrow ? Can.Turn : Can.None;

    /// <summary>The second part of the lesson: if the user doesn't shoot, a hand shows how.</summary>
    private IEnumerator<Wait> ShowTheShot()
    {
        yield return Wait.Seconds(1);
        if (mayShoot && Receiver.HasBall) ShowHand(HandState.Swipe, Receiver.Position, BesideWall);
    }

    protected override void BallLeft(BallExit exit) => WinByGoal(exit, mayShoot ? Why.Wide : Missed);
}
