using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>Run from start to finish with the ball. Everything on the way has a code that says what it costs or brings.</summary>
internal abstract class CourseRun : DailyChallengePratcise
{
    public const int Bonus = 1, Finish = 2, Foul = -1, Out = -2;

    /// <summary>Share of the player's full speed.</summary>
    protected virtual float Pace => 0.85f;

    protected override void Build()
    {
        base.Build();
        Me.Controller.SetMaxSpeed(Pace);
    }

    protected override void Tick(float dt)
    {
        if (Ball.HasOwner) base.Tick(dt);
        else Fail(Why.Keep);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object) return;
        switch (zone.IntData)
        {
            case Finish:
                Success();
                zone.GreenColors(audio: false);
                break;
            case Out:
                Fail(zone, Why.Left);
                break;
            case Foul:
                Touched(zone);
                zone.Spend();
                Lose(zone.Position);
                if (IsLost) TimeUp();
                break;
            case Bonus when ChallengeType == LevelChallengeType.Score:
                zone.Spend();
                Gain(zone.Position);
                Coin.Of(zone)?.Take();
                break;
        }
    }

    /// <summary>The player ran into something that costs time or points.</summary>
    protected virtual void Touched(PratciseCheckpoint zone) { }
    /// <summary>No time or no points are left.</summary>
    protected virtual bool IsLost => IsTimed && Book.TimeLeft <= 0;
}
