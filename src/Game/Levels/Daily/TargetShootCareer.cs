using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>
/// Four of the discs in the goal are open. Against the clock all of them must be hit, one ball after another. Otherwise one ball must hit one disc.
/// </summary>
internal sealed class TargetShootCareer : KickRun
{
    public static readonly Needs Needs = new(Places: "start", Zones: "targets:4");

    private const int Opened = 4;
    private const float EachKick = 2.5f; // seconds for each ball
    private const float Seen = 0.5f; // seconds for which a ball that has missed is still shown
    private float missedFor;

    private PratciseCheckpoint[] targets = [];
    private bool[] open = [];
    private Sparkles sparkles = null!;

    protected override float Elevation => 14;
    protected override bool HasPenalties => true;
    /// <summary>Above the goal there are only the stands, and drawing thousands of people takes time.</summary>
    protected override float SeesAbove => 0;

    protected override void Build()
    {
        targets = Zones("targets");
        open = new bool[targets.Length];
        foreach (PratciseCheckpoint target in targets) Toys.Put(target.Object, "target", new(0, target.Height / 2, 0), 270, solid: false);
        sparkles = new Sparkles(Object);
        base.Build();
    }

    protected override void BeginRun()
    {
        Array.Clear(open);
        for (int left = Math.Min(Opened, open.Length); left > 0;)
        {
            int i = Random.Range(0, open.Length);
            if (open[i]) continue;
            open[i] = true;
            left--;
        }
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        missedFor = 0;
        if (Array.IndexOf(open, true) < 0) BeginRun(); // there are more balls than open discs
        for (int i = 0; i < targets.Length; i++) targets[i].Object.SetActive(open[i]);
    }

    public override void Next()
    {
        if (Kick.Kicked()) Book.Objectives++;
    }

    protected override void Fly()
    {
        if (IsTimed)
        {
            bool hasMissed = Ball.IsSpent() || MathF.Abs(Ball.Position.X) > PitchMeasures.HalfLength + 1;
            missedFor = hasMissed ? missedFor + Time.DeltaTime : 0;
            if (SinceKick >= EachKick || missedFor > Seen) NextKick();
        }
        else if (Ball.IsSpent()) Fail(Why.Target);
    }

    protected override void BallLeft(BallExit exit)
    {
        if (!IsTimed) Fail(Why.Target);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object || !Kick.HasLeft) return;
        sparkles.Burst(zone.Position + new Vector3(0, zone.Height / 2, 0), 3, 90);
        open[Array.IndexOf(targets, zone)] = false;
        zone.Object.SetActive(false);
        Game.Sound(SoundType.PratciseCheckpoint);
        Success(checkpoint: IsTimed && Array.IndexOf(open, true) >= 0);
    }
}
