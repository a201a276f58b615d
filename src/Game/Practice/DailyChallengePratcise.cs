using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Practice.Props;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// A level ranked by time, score or objectives. Write the rules as in any <see cref="LevelFrame"/>. End an attempt with <see cref="Success()"/> or
/// <see cref="Fail()"/>, or count a single objective with <see cref="Success(bool)"/> or <see cref="Fail(bool)"/>.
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

    /// <summary>Score at the start of an attempt.</summary>
    protected virtual int StartScore => 0;
    /// <summary>Whether the clock is running in this frame.</summary>
    protected virtual bool ClockRuns => true;
    /// <summary>One run spans all attempts: time and score are only reset before the first.</summary>
    protected virtual bool RunSpansAttempts => false;
    /// <summary>Extra seconds after time has run out, while a shot is still in the air.</summary>
    protected virtual float Grace => 0;
    /// <summary>Play continues after each counted objective, even in levels ranked by attempts.</summary>
    protected virtual bool AlwaysGoesOn => false;
    /// <summary>A failed attempt earns nothing, whatever was reached before.</summary>
    protected virtual bool FailureEarnsNothing => true;

    public float GetReward() => Book.Reward;
    /// <summary>Instructions from the game mode that started the level.</summary>
    public virtual string LongDescription => Game.LongDescription;
    protected override string Instructions => LongDescription;

    /// <summary>Call this first when you override it.</summary>
    protected override void Build()
    {
        BaseChallengeDefinition? def = Game.ChallengeDef;
        LevelChallengeType type = def?.Type ?? LevelChallengeType.Unknown;
        Book = new ChallengeBook(type, type == LevelChallengeType.Time ? def!.GetRank(0)?.Threshold ?? 0 : 0, StartScore);
        Book.Reset();
        marvel = Object.Add<Marvel>();
    }

    /// <summary>Resets time and score. Call it when you override it.</summary>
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

    /// <summary>Time and score have just been reset: reset whatever else belongs to a whole run.</summary>
    protected virtual void BeginRun() { }
    /// <summary>For runs that span several attempts: the next attempt starts a new run.</summary>
    protected void EndRun() => runIsOver = true;

    /// <summary>Advances the clock. Call it when you override it.</summary>
    protected override void Tick(float dt)
    {
        if (!IsTimed) return;
        if (ClockRuns) Book.Timer += dt;
        Game.UpdateTimer(Book.TimeLeft);
        if (Book.TimeLeft + Grace > 0) return;
        EndRun();
        TimeUp();
    }

    /// <summary>Called when time has run out or, in levels ranked by score, when no points are left.</summary>
    protected virtual void TimeUp() => Fail(ChallengeType == LevelChallengeType.Score ? Why.Points : Why.Time);

    protected void ShowBook()
    {
        if (IsTimed) Game.UpdateTimer(Book.TimeLeft);
        if (ChallengeType == LevelChallengeType.Score) Game.UpdateScore(Book.Score);
    }

    // ---------------------------------------------------------------- points and penalties, shown over the pitch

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

    private const float LossSize = 80; // small, because the player runs on and must see what comes next

    protected void Lose(Vector3 at)
    {
        if (IsTimed)
        {
            Book.Timer += PenaltySeconds;
            Game.CreateScoreText(at, $"-{PenaltySeconds}s", Bad, LossSize);
        }
        else if (ChallengeType == LevelChallengeType.Score)
        {
            Book.Score -= PenaltyPoints;
            Game.CreateScoreText(at, -PenaltyPoints, Bad, LossSize);
        }
        ShowBook();
        Game.Sound(SoundType.PratciseCheckpointFail);
    }

    /// <summary>Celebrates an outstanding hit.</summary>
    protected void Marvel(Vector3 at) => marvel.Happen(at);

    /// <summary>Shows why a try was wasted, in place of the previous such message.</summary>
    protected void Miss(Vector3 at, string why)
    {
        missed.Alive()?.Object.Destroy();
        missed = Game.CreateScoreText(at + Vector3.UnitY * 2, why, Nothing, size: 72, lasts: 2);
    }

    private PratciseScoreText? missed;

    // ---------------------------------------------------------------- the end of an attempt, or of one objective

    public override void Success()
    {
        if (End(won: true)) Game.PratciseSuccess(GetReward());
    }

    public override void Fail()
    {
        if (End(won: false)) Game.PratciseFailed(GetReward(), checkpoint: false, FailureEarnsNothing);
    }

    /// <param name="checkpoint">One objective of several: play may go on.</param>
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
