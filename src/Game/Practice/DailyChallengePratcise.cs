using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Practice.Props;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// A level ranked by time, points or pieces. Write the rules as in any <see cref="LevelFrame"/>; end a course with
/// <see cref="Success()"/> or <see cref="Fail()"/>, or count one piece of a run with <see cref="Success(bool)"/> or <see cref="Fail(bool)"/>.
/// </summary>
public abstract class DailyChallengePratcise : LevelFrame
{
    private const float PenaltySeconds = 5;
    private const int PenaltyPoints = 50, UsualPoints = 100;
    private static readonly Colour Nothing = new(1, 0.65f, 0);
    protected static readonly Colour Bad = new(1, 0, 0), Good = new(0, 1, 0);

    private bool runIsOver;
    private Marvel marvel = null!;

    protected ChallengeBook Book { get; private set; } = null!;
    protected LevelChallengeType ChallengeType => Book.Type;
    protected bool IsTimed => Book.Type == LevelChallengeType.Time;

    /// <summary>Points at the beginning of an attempt.</summary>
    protected virtual int StartScore => 0;
    /// <summary>Time runs in this frame.</summary>
    protected virtual bool ClockRuns => true;
    /// <summary>One run goes over all attempts: the book is only wiped at the first.</summary>
    protected virtual bool RunSpansAttempts => false;
    /// <summary>Seconds beyond the limit, as long as a shot is in the air.</summary>
    protected virtual float Grace => 0;
    /// <summary>Play goes on after a counted piece also where attempts are what counts.</summary>
    protected virtual bool AlwaysGoesOn => false;
    /// <summary>What was reached before a failure earns nothing.</summary>
    protected virtual bool FailureEarnsNothing => true;

    public float GetReward() => Book.Reward;
    /// <summary>The text of the mode that has started the level.</summary>
    public virtual string LongDescription => Game.LongDescription;
    protected override string Instructions => LongDescription;

    /// <summary>Before <see cref="LevelFrame.Build"/>'s own work: call it when you override.</summary>
    protected override void Build()
    {
        BaseChallengeDefinition? def = Game.ChallengeDef;
        LevelChallengeType type = def?.Type ?? LevelChallengeType.Unknown;
        Book = new ChallengeBook(type, type == LevelChallengeType.Time ? def!.GetRank(0)?.Threshold ?? 0 : 0, StartScore);
        Book.Reset();
        marvel = Object.Add<Marvel>();
    }

    /// <summary>Wipes the book; call it when you override.</summary>
    protected override void Place(bool first)
    {
        marvel.Stop();
        if (first || !RunSpansAttempts || runIsOver)
        {
            runIsOver = false;
            Book.Reset();
            BeginRun();
        }
        ShowBook();
    }

    /// <summary>The book was wiped: set back whatever else belongs to a whole run.</summary>
    protected virtual void BeginRun() { }
    /// <summary>For runs over several attempts: the next one begins afresh.</summary>
    protected void EndRun() => runIsOver = true;

    /// <summary>Runs the clock; call it when you override.</summary>
    protected override void Tick(float dt)
    {
        if (!IsTimed) return;
        if (ClockRuns) Book.Timer += dt;
        Game.UpdateTimer(Book.TimeLeft);
        if (Book.TimeLeft + Grace > 0) return;
        EndRun();
        TimeUp();
    }

    /// <summary>Nothing is left: no time or, where points count, none of them.</summary>
    protected virtual void TimeUp() => Fail(ChallengeType == LevelChallengeType.Score ? Why.Points : Why.Time);

    protected void ShowBook()
    {
        if (IsTimed) Game.UpdateTimer(Book.TimeLeft);
        if (ChallengeType == LevelChallengeType.Score) Game.UpdateScore(Book.Score);
    }

    // ---------------------------------------------------------------- points and penalties, written in the air

    protected void Gain(Vector3 at, int points = UsualPoints)
    {
        if (ChallengeType == LevelChallengeType.Score)
        {
            Book.Score += points;
            Game.CreateScoreText(at, points, Good);
        }
        ShowBook();
        Game.Sound(SoundType.PratciseCheckpoint);
    }

    protected void Lose(Vector3 at)
    {
        if (IsTimed)
        {
            Book.Timer += PenaltySeconds;
            Game.CreateScoreText(at, $"-{PenaltySeconds}s", Bad);
        }
        else if (ChallengeType == LevelChallengeType.Score)
        {
            Book.Score -= PenaltyPoints;
            Game.CreateScoreText(at, -PenaltyPoints, Bad);
        }
        ShowBook();
        Game.Sound(SoundType.PratciseCheckpointFail);
    }

    /// <summary>It does not get better than this hit.</summary>
    protected void Marvel(Vector3 at) => marvel.Happen(at);

    /// <summary>A piece was spent for nothing, and why: that takes the place of the last such word, if one still reads it.</summary>
    protected void Miss(Vector3 at, string why)
    {
        missed.Alive()?.Object.Destroy();
        missed = Game.CreateScoreText(at + Vector3.UnitY * 2, why, Nothing, size: 72, lasts: 2);
    }

    private PratciseScoreText? missed;

    // ---------------------------------------------------------------- the end, or a piece of it

    public override void Success()
    {
        if (End(won: true)) Game.PratciseSuccess(GetReward());
    }

    public override void Fail()
    {
        if (End(won: false)) Game.PratciseFailed(GetReward(), checkpoint: false, FailureEarnsNothing);
    }

    /// <param name="checkpoint">More pieces are to come; play may go on.</param>
    public override void Success(bool checkpoint) => Report(won: true, checkpoint);
    public override void Fail(bool checkpoint) => Report(won: false, checkpoint);

    private void Report(bool won, bool checkpoint)
    {
        if (BlockAll) return;
        bool goesOn = checkpoint && (AlwaysGoesOn || ChallengeType is LevelChallengeType.Time or LevelChallengeType.Score);
        if (!goesOn) End(won);
        if (won) Game.PratciseSuccess(GetReward(), checkpoint);
        else Game.PratciseFailed(GetReward(), checkpoint, !goesOn && FailureEarnsNothing);
        if (goesOn && !Game.CanAcceptBall) End(won);
    }
}
