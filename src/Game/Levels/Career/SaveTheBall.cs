using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A chain of team-mates passes the ball away from an approaching wall. Dummies and a beam cross the way of the passes.</summary>
internal sealed class SaveTheBall : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2 walls beam", Zones: "wall finish");

    private const float WallSpeed = 5;
    private const float Edge = 40; // X where rows of dummies disappear, to come in again on the other side
    private const float TurnSpeed = 5; // radians a second
    private const float WideLens = 54; // degrees: shows the whole chain at first
    private const float Zoom = 3; // how quickly it narrows afterwards (1/s)

    private RedWall wall = null!;
    private DummyRow[] train = [];
    private Turner beam = null!;
    private SceneObject eye = null!;
    private int holder;

    protected override void Build()
    {
        wall = new RedWall(Zone("wall"), WallSpeed);
        train = [.. Spots("walls").Select(spot => new DummyRow(this, spot.At))];
        beam = Turner.Beam(this, Spot("beam").At);
        eye = Object.AddChild("eye");
        AimLine.On(this, Game);
    }

    protected override void Place(bool first)
    {
        for (int i = 0; i < Mates.Length; i++)
        {
            Mates[i].Controller.LookAt(Spots(UserPlaces)[i == 0 ? 1 : i - 1].At);
            Mates[i].Controller.LockMovement(true);
        }
        foreach (DummyRow row in train) row.ShowSome(Random);
        Zone("finish").WhiteColors();
        Camera.SetTarget(eye);
        holder = 0;
        LookAtNextPass();
        if (first) ShowWholeChain(); // the instructions mention its end
        Camera.ForceUpdate();
    }

    protected override void GotBall(SoccerPlayer who)
    {
        who.StopAll(); // otherwise he would keep running to the ball
        holder = Array.IndexOf(Mates, who);
        LookAtNextPass();
        if (holder == Mates.Length - 1) Success(); else Game.Sound(SoundType.PratciseCheckpoint);
    }

    /// <summary>Slightly to the right, because the instructions are on the left.</summary>
    private void ShowWholeChain()
    {
        eye.Position = Mates[0].Position + (Mates[^1].Position - Mates[0].Position) * 0.22f;
        Game.Camera.FieldOfView = WideLens;
    }

    protected override void Begin() => LookAtNextPass();

    /// <summary>Films the player with the ball and the one he passes to.</summary>
    private void LookAtNextPass() => eye.Position = (Mates[holder].Position + Mates[Math.Min(holder + 1, Mates.Length - 1)].Position) / 2;

    protected override void Tick(float dt)
    {
        if (!Ball.HasOwner && Ball.IsSpent())
        {
            Fail(Why.Blocked);
            return;
        }
        Game.Camera.FieldOfView = Mathx.Lerp(Game.Camera.FieldOfView, Layout.Lens, Mathx.Clamp01(Zoom * dt));
        foreach (DummyRow row in train) row.Drive(dt, Edge, Random);
        beam.Turn(dt);
        wall.Advance(dt);
        if (!Game.AimsWithArrow && Ball.HasOwner && holder + 1 < Mates.Length) RotateTowards(dt);
    }

    /// <summary>With touch, the user doesn't turn him, so he turns to the next player on his own.</summary>
    private void RotateTowards(float dt)
    {
        SoccerPlayer me = Mates[holder];
        if (me.IsLocked) return;
        float wanted = Mathx.YawOf(Mates[holder + 1].Position - me.Position), off = Mathx.DeltaAngle(me.Object.Yaw, wanted);
        me.Object.Yaw += Math.Clamp(off, -TurnSpeed * dt * Mathx.Rad2Deg, TurnSpeed * dt * Mathx.Rad2Deg);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object || zone.IntData != 1) return;
        if (zone.Name == Turner.Danger) Turner.Repel(Ball);
        Fail(zone, zone.Name == "wall" ? Why.Wall : Why.InTheWay);
    }
}
