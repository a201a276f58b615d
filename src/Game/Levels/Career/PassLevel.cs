using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Two team-mates in their fields pass to each other. The receiver is the next to pass.</summary>
internal abstract class PassLevel : LevelFrame
{
    private const string Stand = "stand";

    /// <summary>How far walls of dummies move to either side.</summary>
    private const float WallEdge = 50;

    private bool swapped, isOnItsWay, isOpen;
    private float free;

    protected PratciseCheckpoint[] Stands { get; private set; } = [];
    /// <summary>Walls that move between the two players, if the level file has any.</summary>
    protected DummyRow[] Walls { get; private set; } = [];
    protected SoccerPlayer Passer => Mates[swapped ? 1 : 0];
    protected SoccerPlayer Receiver => Mates[swapped ? 0 : 1];

    /// <summary>Users who tap the receiver don't need walls or arrows: for them the pass itself is the task.</summary>
    protected bool Taps => !Game.AimsWithArrow;

    /// <summary>The passer may look for the gap from anywhere in his field.</summary>
    private bool MayWalk => Layout.Can.HasFlag(Can.Move);

    /// <summary>The ball has stopped in the receiver's field, so he only needs a step to get it.</summary>
    private bool DiesOnHisStand =>
        MayWalk && !Ball.HasOwner && Vector3.Distance(Stands[swapped ? 0 : 1].Nearest(Ball.Position), Ball.Position.Flat()) < 0.01f;

    /// <summary>Seconds in which a pass must arrive.</summary>
    protected virtual float Patience => float.PositiveInfinity;
    /// <summary>Where a player stands. By default, his place in the level file.</summary>
    protected virtual Vector3 StandOf(int player) => Spots(UserPlaces)[player].At;

    protected override void Build()
    {
        Stands = Zones(Stand);
        Walls = [.. Spots("walls").Select(spot => new DummyRow(this, spot.At))];
    }

    protected override void Place(bool first)
    {
        if (first) swapped = false;
        (isOnItsWay, free) = (false, 0);
        for (int i = 0; i < 2; i++)
        {
            Stands[i].Position = StandOf(i);
            Mates[i].SetPosition(StandOf(i), useDefaultY: true);
            Mates[i].Controller.LookAt(StandOf(1 - i));
            Mates[i].Controller.LockMovement(!MayWalk || Mates[i] != Passer); // he can turn, but not move
            Stands[i].Look = Mates[i] == Passer ? ZoneState.Later : ZoneState.Receiver;
        }
        Passer.GiveBall(Ball);
        HandOver(Passer);
        FillWalls();
        foreach (DummyRow wall in Walls) wall.LookAt(Passer.Position);
    }

    private void FillWalls()
    {
        isOpen = Taps;
        foreach (DummyRow wall in Walls)
            if (isOpen) wall.SetPanaci(0); else wall.ShowSome(Random);
    }

    protected override void Tick(float dt)
    {
        if (isOpen && !Taps && Passer.HasBall) FillWalls(); // the user started with touch and has switched to the keys
        foreach (DummyRow wall in Walls) wall.Drive(dt, WallEdge, Random);
        if (!Ball.HasOwner && (free += dt) > Patience)
        {
            Fail(Missed);
            return;
        }
        if (isOnItsWay && Ball.IsSpent()) Arrived(); else isOnItsWay = Ball is { HasOwner: false, IsMoving: true };
    }

    private void Arrived()
    {
        if (DiesOnHisStand)
        {
            Receiver.Controller.LockMovement(false);
            Receiver.MoveAndChangeState(Ball.Position, allowSprint: false);
            return;
        }
        isOnItsWay = false;
        if (Ball.Owner == Receiver) Success(); else Fail(Missed);
    }

    protected override void BallLeft(BallExit exit) => Fail(Missed);

    /// <summary>The text for a missed pass. A wall may have stopped one that was strong enough.</summary>
    private string Missed => Why.OfPass(Passer.Position, Receiver.Position, Ball.Position) is var why && why == Why.Weak && Walls.Length > 0
        ? Why.InTheWay : why;

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone.Name == Stand || who != Ball.Object) return;
        if (zone.Name == Turner.Danger) Turner.Repel(Ball);
        Fail(zone, Why.InTheWay);
    }

    /// <summary>The passer may not take the ball out of his field. But his run may carry him out after the kick.</summary>
    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (MayWalk && zone.Name == Stand && who == Passer.Object && Passer is { HasBall: true, IsReleasing: false }) Fail(zone, Why.Left);
    }

    protected override void Ended(bool won)
    {
        if (won) swapped = !swapped;
    }
}
