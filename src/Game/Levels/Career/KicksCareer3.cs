using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A goalkeeper kicks off the ground. The ball must come to rest in the yellow field.</summary>
internal sealed class KicksCareer3 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "keeper", Zones: "targets:3");

    private const float Aside = 14.5f; // the kick is taken up to this far to either side
    private const float TargetAside = 23; // and so are the fields where the ball must land
    private const float ToTheLeft = 270; // degrees
    // For fingers, each field is farther away than the last.
    private const float NearestToSwipe = 45; // X of the first
    private const float StepToSwipe = 10;
    /// <summary>Degrees. The usual limit is too small for a field on the other side.</summary>
    private const float WidestAim = 45;

    private StagedKick kick = null!;
    private PratciseCheckpoint[] targets = [];
    private PratciseCheckpoint? target;
    private SceneObject flags = null!;
    private bool isInside;

    protected override void Build()
    {
        Mates = [Spawn(TeamA, Spot("keeper"), keeper: true)];
        TeamA.Players = Mates;
        kick = new StagedKick(Game);
        Game.PenaltyArrow.SetConstraintsX(-WidestAim, WidestAim);
        targets = Zones("targets");
        flags = Object.AddChild("flags");
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            Toys.Put(flags, "finish-post", new Vector3(0, 0, side * targets[0].Size.Y / 2), solid: false);
        Ball.Movement.SetShotHeightLerpValues(1, 30);
        Ball.Movement._shotAnglePowerMod = 0.85f;
    }

    protected override void Place(bool first)
    {
        isInside = false;
        kick.Stage(Me, Spot("keeper").At + new Vector3(0, 0, Random.Range(-Aside, Aside)), ToTheLeft);
        for (int i = 0; i < targets.Length; i++)
        {
            if (i != Game.ActualObjectives)
            {
                targets[i].Hide();
                continue;
            }
            target = targets[i];
            float x = Game.IsSwipe ? NearestToSwipe - StepToSwipe * i : target.Position.X;
            target.Position = new Vector3(x, target.Position.Y, Random.Range(-TargetAside, TargetAside));
            target.WhiteColors();
            flags.Position = target.Position;
        }
    }

    public override void Next()
    {
        if (!kick.Kicked()) return;
        kick.OpenPlay(view: Core.CameraModeBehindToLeft);
        Game.GameControls.SetupControls(Can.None); // so that he doesn't run after the ball
    }

    protected override Vector3 WonAt => Ball.Position;

    protected override void Tick(float dt)
    {
        if (!kick.HasLeft || (Ball.IsMoving && (isInside || !Ball.HasPassed(target!)))) return;
        if (isInside) Success(); else Fail(Why.OfField(Spot("keeper").At, target!, Ball.Position));
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object || !kick.HasLeft) return;
        isInside = true;
        zone.GreenColors(audio: true);
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Ball.Object && kick.HasLeft) Fail(zone, Why.Rolled);
    }

    /// <summary>The farther the field, the stronger a swipe.</summary>
    public override bool HasLocalRefDistance(Vector3 ballPos, out float refDistance)
    {
        refDistance = target == null ? 0 : Vector3.DistanceSquared(ballPos, target.Position);
        return refDistance > 0;
    }
}
