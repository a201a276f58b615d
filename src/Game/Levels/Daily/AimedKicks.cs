using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>
/// Shots at targets that are worth points. Against the clock, the user goes on shooting until he has hit enough. For points, or with few balls, each
/// shot is an attempt of its own.
/// </summary>
internal abstract class AimedKicks : KickRun
{
    /// <summary>Points for each step in a target's value.</summary>
    protected const int PointsEach = 250;
    private const float AboveSign = 3.5f; // height above a target at which its points appear
    private const float SeenToMiss = 0.4f; // seconds until a ball that has passed all targets counts as a miss

    private const float ClearlyAbove = 2; // height above the middle of the highest target

    private Sparkles sparkles = null!;
    private bool hasHit, isHigh;
    private float gone;

    /// <summary>Shots in this run.</summary>
    protected int Shots { get; private set; }
    /// <summary>The code of the most valuable target.</summary>
    protected abstract int Dearest { get; }
    /// <summary>Whether misses count, too, as balls used.</summary>
    protected virtual bool CountsBalls => false;

    protected override void Build()
    {
        base.Build();
        sparkles = new Sparkles(Object);
    }

    protected override void BeginRun() => Shots = 0;

    protected override void Place(bool first)
    {
        base.Place(first);
        (hasHit, isHigh, gone) = (false, false, 0);
    }

    public override void Next()
    {
        if (Kick.Kicked()) Shots++;
    }

    protected override void Fly()
    {
        if (gone == 0 && HasPassedAll()) isHigh = Ball.Position.Y > ClearlyAbove + KickTargets.Max(target => target.Y);
        gone = gone > 0 || HasPassedAll() ? gone + Time.DeltaTime : 0; // even if it comes back from the net
        if (gone > SeenToMiss) Missed(isHigh ? Why.High : null);
        else if (Ball.IsSpent()) Missed(Why.Low);
    }

    /// <summary>The ball is flying away from everything that could be hit, so nobody has to wait until it stops.</summary>
    private bool HasPassedAll()
    {
        Vector3 way = Ball.Movement.Body.Velocity;
        foreach (Vector3 target in KickTargets)
            if (Vector3.Dot((target - Ball.Position).Flat(), way) > 0) return false;
        return true;
    }

    protected override void BallLeft(BallExit exit) => Missed();

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object || !Kick.HasLeft || zone.IntData <= 0) return; // the ball may go on and hit another target behind the first
        if (!hasHit || !IsTimed) Hit(zone);
    }

    /// <summary>Removes a target that was hit, or makes it look hit.</summary>
    protected virtual void Struck(PratciseCheckpoint zone) { }

    private void Hit(PratciseCheckpoint zone)
    {
        hasHit = true;
        Vector3 at = zone.Position;
        int points = PointsEach * zone.IntData;
        sparkles.Burst(at + new Vector3(0, 2, 0), 3, 90);
        if (zone.IntData == Dearest) Marvel(at);
        Struck(zone);
        if (!CountsBalls) Book.Objectives++;
        Vector3 told = at + new Vector3(0, AboveSign, 0);
        Gain(told, points);
        if (IsTimed) Game.CreateScoreText(told, 1, Good);
        Success(checkpoint: IsTimed);
    }

    private void Missed(string? why = null)
    {
        if (IsTimed) NextKick();
        else Fail(why ?? Why.Target);
    }

    protected override void Ended(bool won)
    {
        if (CountsBalls) Book.Objectives++;
    }

    /// <summary>The squared distance to the farthest of these, which decides how hard shots are.</summary>
    protected static bool FarthestOf(IEnumerable<SceneObject> things, Vector3 ball, out float distance)
    {
        distance = 0;
        foreach (SceneObject thing in things)
            if (thing.Active) distance = MathF.Max(distance, (ball - thing.Position.Flat()).LengthSquared());
        return distance > 0;
    }
}
