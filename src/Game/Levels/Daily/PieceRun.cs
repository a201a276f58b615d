using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>A number of gates, passes or coins, one after the other. Each is used up, for points or for nothing.</summary>
internal abstract class PieceRun : DailyChallengePratcise
{
    private const int UsualPieces = 10;

    /// <summary>Pieces used up in this attempt.</summary>
    protected int Spent { get; private set; }
    /// <summary>The number of pieces in a run for points.</summary>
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
        // Clock and points start again, so the pieces do, too. Otherwise a second try could consist of the last piece alone.
        if (ChallengeType is LevelChallengeType.Time or LevelChallengeType.Score) Game.UpdateObjectives(0);
    }

    /// <summary>The text above a piece when the clock is running.</summary>
    protected virtual string Told => "+1";

    /// <param name="points">What the piece brings if points count.</param>
    /// <param name="enough">How many pieces win an attempt in which nothing else counts.</param>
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

    /// <summary>The piece was touched the wrong way, or too late.</summary>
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
