using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Run down all the dummies except the red ones. A dummy that is thrown into another one counts, too.</summary>
internal sealed class WreckfestCareer : DailyChallengePratcise
{
    public static readonly Needs Needs = new(Places: "start panaks", Zones: "area");

    private const int Standing = 1;
    private const int Points = 100;
    private const float Impulse = 100; // how hard the player knocks a dummy over
    private const float Tumbles = 2.4f; // a falling dummy takes others this close with it

    private Dummy[] panaks = [];
    private Sparkles sparkles = null!;

    protected override bool StartsWithBall => false;

    protected override void Build()
    {
        base.Build();
        Ball.Object.SetActive(false);
        panaks = [.. Spots("panaks").Select(place => new Dummy(this, "dummy-yellow", place.At, Standing, reach: 1.6f))];
        sparkles = new Sparkles(Object);
        Game.GameControls.Targets = () => panaks.Where(panak => panak.Stands).Select(panak => panak.Zone.Position);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        Game.UpdateObjectives(0);
        LevelPlace[] places = Spots("panaks");
        for (int i = 0; i < panaks.Length; i++) panaks[i].Stand(places[i].At, places[i].Yaw);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object) return;
        if (zone.IntData == CourseRun.Foul) Fail(zone, Why.Red);
        else if (Array.Find(panaks, p => p.Zone == zone) is { Stands: true } panak) Knock(panak);
    }

    protected override void Tick(float dt)
    {
        base.Tick(dt);
        for (int i = 0; i < panaks.Length && !BlockAll; i++)
            if (!panaks[i].Stands && panaks[i].Target.IsMoving) PassOn(panaks[i]);
    }

    private void PassOn(Dummy flying)
    {
        Vector3 at = flying.Target.Object.Position;
        foreach (Dummy other in panaks)
            if (other.Stands && Vector3.Distance(other.Zone.Position.Flat(), at.Flat()) < Tumbles) Knock(other);
    }

    /// <summary>Dummies fall away from the runner, whatever hits them, so that a row falls in the direction in which he runs.</summary>
    private void Knock(Dummy panak)
    {
        Vector3 at = panak.Zone.Position;
        panak.Knock(Me.Position, Impulse);
        panak.Target.ForceUpdateCounter();
        sparkles.Burst(at + new Vector3(0, 1.5f, 0));
        Book.Objectives++;
        if (ChallengeType == LevelChallengeType.Score) Gain(at, Points);
        else
        {
            Game.CreateScoreText(at, 1, Good);
            Game.Sound(SoundType.PratciseCheckpoint);
        }
        // The last one ends the run, and the game counts it. The others are only shown.
        if (Book.Objectives >= panaks.Length) Success();
        else Game.UpdateObjectives(Book.Objectives);
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Me.Object && zone.Name == "area") Fail(zone, Why.Left);
    }
}
