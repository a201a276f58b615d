using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>
/// A corner kick that has to end in a goal. Each attempt is taken from the next of the four corners; places in the level file are for the lower right
/// one. If the file gives "seconds", there are no opponents who chase the ball, but only so much time.
/// </summary>
internal sealed class CornerPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2");

    // Distances of the ball from the goal at which the chance is gone.
    private const float Cleared = 60; // while it still moves
    private const float FarOff = 40; // once it has come to rest
    private const float OutOfReach = 50; // where the user plays alone
    private const float TackleReach = 3;
    private const float ClearPower = 0.8f;
    private const float WidestAim = 22.5f; // degrees
    /// <summary>The hardest kick. However long the user holds, the ball comes down among the players instead of flying over them.</summary>
    private const float Hardest = 0.6f;

    /// <summary>Units to the side that leave room for the instructions.</summary>
    private const float BesideWords = 2.5f;

    /// <summary>Full speed: a player who gets to the ball first should also be able to shoot.</summary>
    private const float RivalPace = 1;

    private FieldSide cornerSide;
    /// <summary>Which end of the goal line: 0 bottom, 1 top.</summary>
    private int cornerSubSide;
    private bool isTaken;
    /// <summary>The players who run for the ball.</summary>
    private SoccerPlayer? focusingDefender, focusingAttacker;
    /// <summary>Seconds that are left. They start when the ball comes down, and again with every touch.</summary>
    private float? failTimer;

    /// <summary>Dummies in front of one half of the goal, so that a header must be aimed at the other.</summary>
    private DummyRow? wall;
    /// <summary>
    /// The half that they close, as the sign of z. It changes with the goal, so no two presses win all four corners, wherever the header goes.
    /// </summary>
    private int closed = 1;
    /// <summary>Marks the other half. From the corner nobody sees which one the dummies close.</summary>
    private Pane? open;
    private const int WallOf = 3; // dummies
    private const float WallSize = 2; // as tall as the goal: a header would fly over smaller ones
    private const float WallBefore = 3; // units from the goal line
    private const float WallBeside = 5.5f; // from the middle of the goal

    private bool IsAlone => Layout.Numbers.ContainsKey("seconds");
    private SoccerPlayer Taker => Mates[0];
    private static Stadium Pitch => Stadium.Instance!;
    /// <summary>The goal. When the ball is far from it, the corner is over.</summary>
    private Vector3 DistancePoint => Pitch.Branka((int)cornerSide).BrankarSpot;

    protected override bool StartsWithBall => false;

    protected override void Build()
    {
        Game.PenaltyArrow.SetConstraintsX(-WidestAim, WidestAim);
        if (!IsAlone) return;
        wall = new DummyRow(this, default, WallSize);
        wall.SetPanaci(WallOf);
        open = new Pane(this, "open half", default, new Vector2(PitchMeasures.GoalHalfWidth - 1, PitchMeasures.GoalHeight)) { Look = ZoneState.Next };
    }

    /// <summary>Lower right, upper right, lower left, upper left.</summary>
    private void NextSide(bool first)
    {
        if (first) (cornerSide, cornerSubSide) = (FieldSide.Right, 0);
        else if (cornerSubSide == 0) cornerSubSide = 1;
        else (cornerSide, cornerSubSide) = (cornerSide.Other(), 0);
        (TeamA.FieldSide, TeamB.FieldSide) = (cornerSide.Other(), cornerSide); // keys aim at the other team's goal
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
        if (wall != null && open != null) CloseHalfOfTheGoal(wall.Place, open.Zone);
        Taker.Controller.ForceStopAnimations();
        Taker.SetPosition(corner.PlayerPosition.Position, useDefaultY: true);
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

    private void CloseHalfOfTheGoal(SceneObject dummies, PratciseCheckpoint other)
    {
        float line = MathF.CopySign(PitchMeasures.HalfLength - WallBefore, DistancePoint.X);
        if (cornerSubSide == 0) closed = cornerSide == FieldSide.Right && Random.Value < 0.5f ? closed : -closed;
        dummies.Position = new Vector3(line, 0, closed * WallBeside);
        other.Position = new Vector3(MathF.CopySign(PitchMeasures.HalfLength - 1, line), 0, -closed * PitchMeasures.GoalHalfWidth / 2);
        dummies.Yaw = cornerSide == FieldSide.Right ? 90 : -90;
    }

    /// <summary>As in a match: from the side with a long lens, so that the players in front of the goal are as large as the taker.</summary>
    private void UpdateCamera()
    {
        (int right, int top) = (cornerSide == FieldSide.Right ? 1 : -1, cornerSubSide == 1 ? 1 : -1);
        SceneObject place = Object.AddChild("corner camera");
        place.Rotation = CameraFollowTarget.Turned(CornerCamera.Looks(right, top));
        View view = place.Add(new CornerCamera(right, top) { FieldOfView = CornerCamera.Lens(top) }).Film(0);
        place.Destroy();
        // The first corner has instructions on the left, so everything else moves to the right.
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

    /// <summary>The kick has left the foot. From now on everybody plays.</summary>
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

    /// <summary>Films the goal and everybody in front of it.</summary>
    private protected override void Compose(Framing frame)
    {
        foreach (SoccerPlayer player in Mates)
            if (player != Taker) frame.Add(player.Position);
        foreach (SoccerPlayer player in Rivals) frame.Add(player.Position);
        foreach (int post in (ReadOnlySpan<int>)[-1, 1]) // the user has to see where to shoot
            frame.Add(new Vector3(MathF.CopySign(PitchMeasures.HalfLength, DistancePoint.X), 0, post * PitchMeasures.GoalHalfWidth));
    }

    private Vector3 BallComesTo => Ball.HasOwner || Ball.HriskoHit ? Ball.Position : Ball.Target;

    /// <summary>Never in the stands behind the net, and not so far from the goal that the players there would be out of the picture.</summary>
    protected override Vector3 BallSeen
    {
        get
        {
            const float ahead = 35, aside = 20; // units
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

    /// <summary>The closest defender goes for the ball and clears it.</summary>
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

    protected override void BallLeft(BallExit exit) => WinByGoal(exit, exit == BallExit.BesideGoal ? Why.Wide : Why.Out);
}
