/*
 * Judges a pass by where the ball ends up, with the number of successes as the index of the field
 * in play. Place shows that field alone and clears isInside, which Entered sets when the ball
 * rolls in. Tick decides once the ball is free and its outcome is settled, while leaving the field
 * or the pitch fails at once.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>The pass must come to rest in a field. Each success leads to another field.</summary>
internal sealed class PassCareer2 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "targets:3");

    private PratciseCheckpoint[] targets = [];
    private SceneObject flag = null!;
    private bool isInside;

    protected override void Build()
    {
        targets = Zones("targets");
        flag = Toys.Put(Object, "finish-post", default, solid: false);
        // The index is capped because the success count can reach the number of fields: 3
        // successes with 3 fields still give index 2.
        AimLine.On(this, Game).Into = () => targets[Math.Min(Game.ActualObjectives, targets.Length - 1)];
    }

    protected override void Place(bool first)
    {
        isInside = false;
        for (int i = 0; i < targets.Length; i++)
        {
            if (i != Game.ActualObjectives)
            {
                targets[i].Hide();
                continue;
            }
            targets[i].WhiteColors();
            flag.Position = targets[i].Position + new Vector3(0, 0, targets[i].Size.Y / 2);
        }
        Me.Controller.LockMovement(true);
    }

    protected override Vector3 WonAt => Ball.Position;

    protected override void Tick(float dt)
    {
        // Inside the field, only a ball at rest counts. Outside it, the wait ends as soon as the
        // ball has passed the field or stopped short.
        if (Ball.HasOwner || (Ball.IsMoving && (isInside || !Ball.HasPassed(targets[Game.ActualObjectives])))) return;
        if (isInside) Success(); else Fail(Missed);
    }

    private string Missed => Why.OfField(Me.Position, targets[Game.ActualObjectives], Ball.Position);

    protected override void BallLeft(BallExit exit) => Fail(Missed);

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object) return;
        isInside = true;
        zone.GreenColors(audio: true);
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Ball.Object) Fail(zone, Why.Rolled);
    }
}
