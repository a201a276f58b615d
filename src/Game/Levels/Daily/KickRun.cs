using System.Numerics;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>One dead ball after the other, as long as the run goes. The place "start" of the file is the ball's; its yaw is the kick's.</summary>
internal abstract class KickRun : DailyChallengePratcise
{
    private const float InTheAir = 2;

    protected StagedKick Kick { get; private set; } = null!;
    protected float SinceKick { get; private set; }

    /// <summary>At which the arrow begins.</summary>
    protected virtual float Elevation => 25;
    protected override bool StartsWithBall => false;
    protected override bool RunSpansAttempts => true;
    protected override bool FailureEarnsNothing => false;
    protected override float Grace => Kick.HasLeft ? InTheAir : 0;

    protected override void Build()
    {
        base.Build();
        Kick = new StagedKick(Game);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        SinceKick = 0;
        LevelPlace ball = DrawSpot(Spot(UserPlaces));
        Kick.Stage(Me, ball.At, ball.Yaw, Elevation);
    }

    public override IEnumerable<Vector3> KickTargets => Object.AllInChildren<PratciseCheckpoint>()
        .Where(z => z is { IntData: > 0, Object.Active: true, IsShown: true }).Select(z => z.Position + new Vector3(0, z.Height / 2, 0));

    /// <summary>Where the ball lies this time.</summary>
    protected virtual LevelPlace DrawSpot(LevelPlace ball) => ball;

    public override void Next() => Kick.Kicked();

    protected override void Tick(float dt)
    {
        base.Tick(dt);
        if (IsBlocked || !Kick.HasLeft) return;
        SinceKick += dt;
        Fly();
    }

    /// <summary>Every frame after the kick.</summary>
    protected abstract void Fly();

    /// <summary>Without a word and without a tap; the clock goes on.</summary>
    protected void NextKick() => Restart(first: false);
}
