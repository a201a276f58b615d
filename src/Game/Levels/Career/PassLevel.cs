using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Two team-mates on their stands pass to each other; whoever has received is the next to pass.</summary>
internal abstract class PassLevel : LevelFrame
{
    private const string Stand = "stand";

    /// <summary>How far walls of dummies drive to either side.</summary>
    private const float WallEdge = 50;

    private bool swapped, isOnItsWay, isOpen;
    private float free;

    protected PratciseCheckpoint[] Stands { get; private set; } = [];
    /// <summary>Drive between the two, where the file has any.</summary>
    protected DummyRow[] Walls { get; private set; } = [];
    protected SoccerPlayer Passer => Mates[swapped ? 1 : 0];
    protected SoccerPlayer Receiver => Mates[swapped ? 0 : 1];

    /// <summary>Fingers that tap the receiver see neither walls nor arrows: for them the pass itself is the task.</summary>
    protected bool Taps => !Game.AimsWithArrow;

    /// <summary>He may look for the gap from anywhere on his stand.</summary>
    private bool MayWalk => Layout.Can.HasFlag(Can.Move);

    /// <summary>A step, and the receiver has it.</summary>
    private bool DiesOnHisStand =>
        MayWalk && !Ball.HasOwner && Vector3.Distance(Stands[swapped ? 0 : 1].Nearest(Ball.Position), Ball.Position.Flat()) < 0.01f;

    /// <summary>Seconds in which a pass must have arrived.</summary>
    protected virtual float Patience => float.PositiveInfinity;
    /// <summary>Where a player stands; by default as in the file.</summary>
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
            Mates[i].Controller.LockMovement(!MayWalk || Mates[i] != Passer); // he turns, but stays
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
        if (isOpen && !Taps && Passer.HasBall) FillWalls(); // he has begun by a touch and taken to the keys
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

    protected override void BallLeft(bool goal, bool behindGoal, bool aut) => Fail(Missed);

    /// <summary>Whatever stands between them may have stopped a pass that was strong enough.</summary>
    private string Missed => Why.OfPass(Passer.Position, Receiver.Position, Ball.Position) is var why && why == Why.Weak && Walls.Length > 0
        ? Why.InTheWay : why;

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone.Name == Stand || who != Ball.Object) return;
        if (zone.Name == Turner.Danger) Turner.Repel(Ball);
        Fail(zone, Why.InTheWay);
    }

    /// <summary>He takes no ball along; but who has struck it may be carried on by his run.</summary>
    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (MayWalk && zone.Name == Stand && who == Passer.Object && Passer is { HasBall: true, IsReleasing: false }) Fail(zone, Why.Left);
    }

    protected override void Ended(bool won)
    {
        if (won) swapped = !swapped;
    }
}
