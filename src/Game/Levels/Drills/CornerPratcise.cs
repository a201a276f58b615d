using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>
/// A corner kick that has to end in the goal. Each attempt is taken from the next of the four corners; places in the file are
/// those of the lower right one. Where the file gives "seconds", nobody else chases the ball, but that is all the time there is.
/// </summary>
internal sealed class CornerPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2");

    private const float FarOff = 40, OutOfReach = 50, Cleared = 60, TackleReach = 3, ClearPower = 0.8f, WidestAim = 22.5f;
    /// <summary>However long one holds, the ball comes down among the men and does not fly over them.</summary>
    private const float Hardest = 0.6f;
    /// <summary>Of the way from the ball to where he stands in a match.</summary>
    private const float RunUp = 0.55f;

    /// <summary>Units.</summary>
    private const float BesideWords = 4.5f;

    /// <summary>Who gets to the ball first may also shoot.</summary>
    private const float RivalPace = 1;

    private FieldSide cornerSide;
    /// <summary>Which end of the goal line: 0 bottom, 1 top.</summary>
    private int cornerSubSide;
    private bool isTaken;
    /// <summary>Who runs for the ball.</summary>
    private SoccerPlayer? focusingDefender, focusingAttacker;
    /// <summary>Counted since the ball came down, and anew from each touch.</summary>
    private float? failTimer;

    /// <summary>Dummies before one half of the goal: whoever heads it in looks first where it is open.</summary>
    private DummyRow? wall;
    private const int WallOf = 5;
    private const float WallBefore = 3, WallBeside = 5.5f;

    private bool IsAlone => Layout.Numbers.ContainsKey("seconds");
    private SoccerPlayer Taker => Mates[0];
    private static Stadium Pitch => Stadium.Instance!;
    /// <summary>The goal: far from it the corner is over.</summary>
    private Vector3 DistancePoint => Pitch.Branka((int)cornerSide).BrankarSpot;

    protected override bool StartsWithBall => false;

    protected override void Build()
    {
        Game.PenaltyArrow.SetConstraintsX(-WidestAim, WidestAim);
        if (!IsAlone) return;
        wall = new DummyRow(this, default);
        wall.SetPanaci(WallOf);
    }

    /// <summary>Lower right, upper right, lower left, upper left.</summary>
    private void NextSide(bool first)
    {
        if (first) (cornerSide, cornerSubSide) = (FieldSide.Right, 0);
        else if (cornerSubSide == 0) cornerSubSide = 1;
        else (cornerSide, cornerSubSide) = (cornerSide.Other(), 0);
        (TeamA.FieldSide, TeamB.FieldSide) = (cornerSide.Other(), cornerSide); // who aims by keys aims at their goal
    }

    protected override void Place(bool first)
    {
        NextSide(first);
        (isTaken, focusingDefender, focusingAttacker, failTimer) = (false, null, null, null);
        ShowTime();
        StadiumCorner corner = Pitch.Corner((int)cornerSide, cornerSubSide);
        (Game.StandardSide, Game.CornerSide) = (cornerSide, cornerSubSide);
        Game.SetMode(PratciseGameMode.Corner);
        Game.CanShoot = true;
        Game.Screens.PowerBooster.SetMode(PowerBoosterMode.Corner);

        RestartPlayerPositions(Mates, UserPlaces, corner);
        RestartPlayerPositions(Rivals, RivalPlaces, corner);
        foreach (SoccerPlayer rival in Rivals) rival.Controller.SetMaxSpeed(RivalPace);
        if (wall != null) CloseHalfOfTheGoal(wall.Place);
        Taker.Controller.ForceStopAnimations();
        Taker.SetPosition(Vector3.Lerp(corner.BallPosition.Position, corner.PlayerPosition.Position, RunUp), useDefaultY: true);
        Taker.SetAngle(corner.PlayerPosition.Yaw);
        Taker.GiveBall(Ball);
        Ball.LieAt(corner.BallPosition.Position);

        HandOver(Taker);
        Game.GameControls.SetShootMaxPower(Game.IsSwipe ? 1 : Hardest);
        Game.GameControls.SetupControls(Can.Shoot | Can.Run);
        float yaw = cornerSide == FieldSide.Right ? Core.CornerKickRightAngle : Core.CornerKickLeftAngle;
        Game.PenaltyArrow.Setup(corner.BallPosition.Position, cornerSubSide == 1 ? -yaw : yaw, onlyLine: true);
        Game.SetShootingArrow(0, 25);
        Game.ShootingArrowShow();
        Camera.SwitchCameraMode(Core.CameraModeCorner);
        UpdateCamera();
    }

    private void CloseHalfOfTheGoal(SceneObject dummies)
    {
        float line = MathF.CopySign(PitchMeasures.HalfLength - WallBefore, DistancePoint.X);
        dummies.Position = new Vector3(line, 0, Random.Value < 0.5f ? -WallBeside : WallBeside);
        dummies.Yaw = cornerSide == FieldSide.Right ? 90 : -90;
    }

    /// <summary>As in a match, from the side through a long lens: the men before the goal are as large as the taker.</summary>
    private void UpdateCamera()
    {
        (int right, int top) = (cornerSide == FieldSide.Right ? 1 : -1, cornerSubSide == 1 ? 1 : -1);
        SceneObject place = Object.AddChild("corner camera");
        place.Rotation = CameraFollowTarget.Turned(CornerCamera.Looks(right, top));
        View view = place.Add(new CornerCamera(right, top) { FieldOfView = CornerCamera.Lens(top) }).Film(0);
        place.Destroy();
        // The first one is read about: with all of it at the right the words hide neither goal nor taker.
        float aside = (right, top) == (1, -1) ? BesideWords : 0;
        (Camera.Transform.Position, Camera.Transform.Rotation) = (view.Position - Vector3.Transform(new Vector3(aside, 0, 0), view.Rotation), view.Rotation);
        Game.Camera.FieldOfView = view.FieldOfView;
    }

    private void RestartPlayerPositions(SoccerPlayer[] players, string places, StadiumCorner corner)
    {
        LevelPlace[] spots = Spots(places);
        for (int i = 0; i < players.Length; i++)
        {
            Vector3 at = spots[i].At;
            players[i].SetPosition(new Vector3(cornerSide == FieldSide.Left ? -at.X : at.X, 0, cornerSubSide == 1 ? -at.Z : at.Z), useDefaultY: true);
            players[i].Controller.LookAt(corner.BallPosition.Position);
        }
    }

    /// <summary>The kick has left the foot: from now on everybody plays.</summary>
    public override void Next()
    {
        if (isTaken) return;
        isTaken = true;
        Game.HideShootingArrow();
        Game.GameControls.ResetShootMaxPower();
        Game.SetMode(PratciseGameMode.Normal);
        Game.GameControls.SetupControls(Can.Pass | Can.Shoot | Can.Run);
        if (TeamA.GetClosestPlayer(Ball.Target, Taker) is { } receiver)
        {
            HandOver(receiver);
            receiver.MovePlayerTo(Ball.Target, allowSprint: true); // until the user steers him elsewhere
            receiver.Controller.LockOnBall(true);
        }
        Camera.Setup(Layout.Camera);
        ComposePicture(cut: true);
    }

    /// <summary>The goal and everybody before it; a ball in the air is looked for where it comes down.</summary>
    private protected override void Compose(Framing frame)
    {
        foreach (SoccerPlayer player in Mates)
            if (player != Taker) frame.Add(player.Position);
        foreach (SoccerPlayer player in Rivals) frame.Add(player.Position);
        foreach (int post in (ReadOnlySpan<int>)[-1, 1]) // who is to shoot sees where
            frame.Add(new Vector3(MathF.CopySign(PitchMeasures.HalfLength, DistancePoint.X), 0, post * PitchMeasures.GoalHalfWidth));
    }

    private Vector3 BallComesTo => Ball.HasOwner || Ball.HriskoHit ? Ball.Position : Ball.Target;

    /// <summary>Not in the stands behind the net, and no farther from the goal than one still sees those before it.</summary>
    protected override Vector3 BallSeen
    {
        get
        {
            const float ahead = 35, aside = 20;
            Vector3 ball = BallComesTo;
            float end = MathF.CopySign(1, DistancePoint.X), fromMiddle = Math.Clamp(ball.X * end, PitchMeasures.HalfLength - ahead, PitchMeasures.HalfLength);
            return ball with { X = end * fromMiddle, Z = Math.Clamp(ball.Z, -aside, aside) };
        }
    }

    protected override void GotBall(SoccerPlayer who)
    {
        focusingDefender?.StopAll(force: true);
        focusingAttacker?.StopAll(force: true);
        focusingDefender = focusingAttacker = null;
        if (IsAlone && isTaken) failTimer = Number("seconds");
    }

    private void ShowTime()
    {
        if (IsAlone) Game.UpdateTimer(MathF.Ceiling(failTimer ?? Number("seconds")));
    }

    protected override void Tick(float dt)
    {
        if (!isTaken) return;
        if (IsAlone)
        {
            if (failTimer == null && Ball is { HasOwner: false, HriskoHit: true }) failTimer = Number("seconds");
            failTimer -= dt;
            ShowTime();
            if (failTimer <= 0) Fail(Why.Time);
            else if (failTimer != null && Vector3.Distance(Ball.Position, DistancePoint) >= OutOfReach) Fail(Why.Blocked);
            return;
        }
        if (Ball is { HasOwner: false, HriskoHit: true } && Vector3.Distance(Ball.Position, DistancePoint) >= (Ball.IsSpent() ? FarOff : Cleared))
        {
            Fail(Why.Lost);
            return;
        }
        Vector3 at = BallComesTo;
        Defend(focusingDefender ??= TeamB.GetClosestPlayer(at), at);
        if (!Ball.HasOwner) focusingAttacker ??= TeamA.GetClosestPlayer(at, Taker);
        if (focusingAttacker is { IsPlayerControlled: false, HasBall: false }) focusingAttacker.MoveAndChangeState(at, allowSprint: false);
    }

    /// <summary>Whoever is nearest goes for the ball, and hits it far away.</summary>
    private void Defend(SoccerPlayer? defender, Vector3 at)
    {
        if (defender == null) return;
        if (defender.HasBall)
        {
            if (defender.CanShoot && Vector3.Dot(-defender.Position, defender.Object.Forward) >= 0)
            {
                defender.SetShotPower(ClearPower);
                defender.ShootBall(Vector3.Zero);
            }
            else defender.MoveAndChangeState(Vector3.Zero, allowSprint: false);
        }
        else if (!defender.Controller.IsMoving) defender.MoveAndChangeState(at, allowSprint: false);
        else if (Ball.Owner is SoccerPlayer carrier && carrier.ParentTeam == TeamA && defender.Controller.CanTackle
            && Vector3.Distance(carrier.Position, defender.Position) < TackleReach)
        {
            defender.SetTackleTarget(carrier);
            defender.TacklePlayer(slide: false);
        }
    }

    protected override void BallLeft(bool goal, bool behindGoal, bool aut)
    {
        if (goal) Success(); else Fail(behindGoal ? Why.Wide : Why.Out);
    }
}
