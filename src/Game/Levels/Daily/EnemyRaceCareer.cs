/*
 * Sets the terms of a race against a rival: a start score of 1000, a loss rule for each challenge
 * type, and a wait for the rival while a dummy section on his own course blocks his way.
 */
using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Side by side against an opponent, who waits until his dummies have passed. Points only go down.</summary>
internal sealed class EnemyRaceCareer : Race
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "finish rival-finish");

    protected override int StartScore => 1000;
    protected override float RivalPace => 0.85f;
    protected override Vector3 Seen(Vector3 runner) => new(runner.X, 0, Math.Clamp(runner.Z, 0, 10) + 8);

    protected override bool IsLost => ChallengeType switch
    {
        LevelChallengeType.Time => Book.TimeLeft <= 0,
        LevelChallengeType.Score => Book.Score < (Game.ChallengeDef?.GetRank(0)?.Threshold ?? 0),
        _ => false,
    };

    private ObstacleDummies[] dummies = [];

    protected override void Build()
    {
        base.Build();
        dummies = [.. His.Of<ObstacleDummies>()];
    }

    protected override bool MustWait(SoccerPlayer rival)
    {
        foreach (ObstacleDummies section in dummies)
            if (section.Blocks(rival.Position, rival.Object.Forward)) return true;
        return false;
    }
}
