using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Sprint through the first field, past red fields whose gap changes every time, and shoot from the second field.</summary>
internal sealed class TrickCareer3 : SkillLevel
{
    public static readonly Needs Needs = new(Places: "start", Zones: "skill next", Numbers: "aside");

    private const float SwipePower = 0.8f;
    private const float ToTheSide = 15; // in the cup the lane moves this far, to one side and then to the other
    private const float Around = 16; // things this close to the field move with it
    /// <summary>Seconds in the second field after which a hint says what to do there.</summary>
    private const float Ponders = 4;

    /// <summary>Everything around the first field. In the cup it changes sides with every attempt.</summary>
    private (SceneObject Thing, Vector3 Home)[] lane = [];
    private float side = -ToTheSide;
    private bool mayShoot;
    private float pondered;

    protected override bool Shows => Me.Controller.IsSprinting;
    protected override HandState Gesture => HandState.TapAndHold;
    protected override bool ExplainsInPlace => false;
    protected override Vector3 Ahead => RightGoal;

    protected override void Build()
    {
        float middle = Zone(Skill).Position.X;
        lane = [.. Object.Children.Where(c => MathF.Abs(c.Position.X - middle) < Around).Select(c => (c, c.Position))];
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        (mayShoot, pondered) = (false, 0);
        if (Game.IsSwipe) Game.GameControls.SetShootMaxPower(SwipePower); else Game.GameControls.ResetShootMaxPower();
        bool moves = Game.GameType == GameType.Qatar && Game.ActualObjectives > 0;
        if (moves) side = -side;
        foreach ((SceneObject thing, Vector3 home) in lane) thing.Position = home + new Vector3(0, 0, moves ? side : 0);
        if (!moves) MoveGaps(Number("aside"));
    }

    protected override void Reached(PratciseCheckpoint next)
    {
        if (!Me.HasBall) return;
        mayShoot = true;
        next.Look = Practice.Props.ZoneState.Receiver;
    }

    /// <summary>A shot that was begun in the field counts, even if he runs out of it while the gauge fills.</summary>
    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Me.Object && zone == Inside && mayShoot && Me.HasBall && !Game.GameControls.LoadsShot)
        {
            mayShoot = false;
            zone.WhiteColors();
        }
        base.Left(zone, who);
    }

    protected override void Tick(float dt)
    {
        if (mayShoot && !Ball.HasOwner && Ball.WhyNoGoal() is { } why) Fail(why);
        base.Tick(dt);
        if (!Ball.HasOwner && !mayShoot) Fail(Zone(Then), Why.Outside); // he shot from outside the field
        RemindOfShot(dt);
    }

    private void RemindOfShot(float dt)
    {
        if (!mayShoot || !Ball.HasOwner)
        {
            Game.Bubble.Hide();
            return;
        }
        if ((pondered += dt) < Ponders || !Game.Bubble.IsHidden) return;
        Game.Bubble.Setup(Heading, "", Can.Shoot, Me.Position);
        Game.Bubble.Show();
    }

    protected override void BallLeft(BallExit exit)
    {
        if (exit == BallExit.Goal && !mayShoot) Fail(Zone(Then), Why.Outside); // dribbled in
        else WinByGoal(exit);
    }

    protected override IEnumerator<Wait> LeadThrough()
    {
        yield return Wait.For(LeadToSkill());
        while (!mayShoot)
        {
            RunOn();
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(0.2f);
        yield return Wait.For(TeachShot());
    }
}
