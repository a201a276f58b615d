using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>So many gates, passes or coins, one after the other. Each is spent for points, or for nothing.</summary>
internal abstract class PieceRun : DailyChallengePratcise
{
    private const int UsualPieces = 10;

    /// <summary>Pieces used up in this attempt.</summary>
    protected int Spent { get; private set; }
    /// <summary>Of a run for points.</summary>
    protected int MaxNumSpawns { get; private set; } = UsualPieces;
    protected bool HasMore => ChallengeType != LevelChallengeType.Score || Spent < MaxNumSpawns;

    protected override void Build()
    {
        base.Build();
        if (ChallengeType == LevelChallengeType.Score && Game.ChallengeDef is { NumObjectives: > 0 and var pieces }) MaxNumSpawns = pieces;
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        Spent = 0;
        // Clock and points begin anew, so the pieces do too: else the last piece of a second try would be a run of two seconds.
        if (ChallengeType is LevelChallengeType.Time or LevelChallengeType.Score) Game.UpdateObjectives(0);
    }

    /// <summary>What is written over a piece when the clock runs.</summary>
    protected virtual string Told => "+1";

    /// <param name="points">What it brings where points count.</param>
    /// <param name="enough">So many in a row win an attempt in which nothing else counts.</param>
    protected void Got(Vector3 at, int points, int enough)
    {
        Spent++;
        Book.Objectives++;
        Gain(at, points);
        switch (ChallengeType)
        {
            case LevelChallengeType.Time:
                Game.CreateScoreText(at, Told, Good);
                Success(checkpoint: true);
                break;
            case LevelChallengeType.Score:
                Success(HasMore);
                break;
            default:
                if (Book.Objectives >= enough) Success();
                break;
        }
    }

    /// <summary>Touched the wrong way, or too late.</summary>
    protected void Wasted(Vector3 at, string why)
    {
        if (ChallengeType is not (LevelChallengeType.Time or LevelChallengeType.Score))
        {
            Fail(why);
            return;
        }
        Spent++;
        Miss(at, why);
        Game.Sound(SoundType.PratciseCheckpointFail);
        if (ChallengeType == LevelChallengeType.Score) Success(HasMore);
    }
}
