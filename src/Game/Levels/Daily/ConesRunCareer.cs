using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Take the ball through a gate of cones, and the gate moves. A player who is close to it already sees where to.</summary>
internal sealed class ConesRunCareer : PieceRun
{
    public static readonly Needs Needs = new(Places: "start", Zones: "area", Numbers: "halfWidth reach");

    private const float Fresh = 1.25f; // size of a new gate
    private const float ShrinksBy = 0.1f; // a second
    private const float Preview = 20; // the next gate begins to show when the player is this close to the present one
    private const float ApartFromMe = 10; // units from the player to the first gate
    private const float ApartAtFirst = 15; // from the first gate to the second
    private const float Apart = 12; // from each later gate to the next
    private const int FullPoints = 100;
    private const int InARow = 7;
    private const int Tries = 40; // to find a good place

    private ConeGate gate = null!, ghost = null!;
    private Sparkles sparkles = null!;
    private float size;
    private bool placed;

    protected override bool ClockRuns => Spent > 0;

    protected override void Build()
    {
        base.Build();
        (gate, ghost) = (new ConeGate(this, Number("halfWidth")), new ConeGate(this, Number("halfWidth"), ghost: true));
        sparkles = new Sparkles(Object);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        if (first) placed = false;
        GateRandomPosition();
        Me.SetAngle(Mathx.YawOf(gate.Position - Me.Position));
    }

    protected override void Tick(float dt)
    {
        if (!Ball.HasOwner && !Ball.IsMoving)
        {
            Fail(Why.Keep);
            return;
        }
        if (Spent > 0) size -= ShrinksBy * dt;
        gate.UpdateGateSizes(size);
        ShowGhost();
        GateTouch touch = gate.Watch(Ball.Position);
        if (touch == GateTouch.Through)
        {
            sparkles.Burst(gate.Position, gate.Half * 2, gate.Yaw);
            Got(gate.Position, (int)MathF.Round(Mathx.Clamp01(size) * FullPoints), InARow);
            GateRandomPosition();
        }
        else if (touch == GateTouch.Cone || size <= 0)
        {
            Wasted(gate.Position, touch == GateTouch.Cone ? Why.Cone : Why.Time);
            GateRandomPosition();
        }
        if (!BlockAll) base.Tick(dt);
    }

    /// <summary>Moves the gate to where its ghost was, and the ghost to a new place.</summary>
    private void GateRandomPosition()
    {
        size = Fresh;
        gate.UpdateGateSizes(size);
        if (placed) gate.PutAt(ghost.Position, ghost.Yaw);
        else
        {
            Vector3 at = Draw(Me.Position, ApartFromMe);
            gate.PutAt(at, Mathx.YawOf(Me.Position - at));
        }
        Vector3 next = Draw(gate.Position, placed ? Apart : ApartAtFirst);
        ghost.PutAt(next, Mathx.YawOf(gate.Position - next));
        ghost.Fade(0);
        gate.Show(HasMore);
        placed = true;
    }

    private Vector3 Draw(Vector3 from, float apart)
    {
        Vector3 middle = Zone("area").Position, best = middle;
        float reach = Number("reach");
        for (int i = 0; i < Tries && Vector3.Distance(best, from.Flat()) < apart; i++)
        {
            Vector3 at = middle + new Vector3(Random.Range(-reach, reach), 0, Random.Range(-reach, reach));
            if (Vector3.Distance(at, from.Flat()) > Vector3.Distance(best, from.Flat())) best = at;
        }
        return best;
    }

    private void ShowGhost()
    {
        bool follows = ChallengeType != LevelChallengeType.Score || Spent < MaxNumSpawns - 1;
        ghost.Fade(follows ? 1 - MathF.Min(Vector3.Distance(Me.Position.Flat(), gate.Position) / Preview, 1) : 0);
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Me.Object) Fail(zone, Why.Left);
    }
}
