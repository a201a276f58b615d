using System.Numerics;
using Corvane.Dravolin.Audio;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>How a level ended: success, failure, or none while it is played.</summary>
public enum LevelResult { None, Success, Failure }

/// <summary>What levels report, and what becomes of it.</summary>
public sealed partial class PratciseGame
{
    public int ActualAttempts { get; private set; } = 1;
    /// <summary>Successes so far; levels grow harder by it.</summary>
    public int ActualObjectives { get; private set; }
    public float ActualTime { get; private set; }
    public int ActualScore { get; private set; }
    public int NumObjectives => ChallengeDef?.NumObjectives ?? Def?.NumObjectives ?? 0;
    public int NumAttempts => ChallengeDef?.NumAttempts ?? Def?.NumAttempts ?? 0;

    public LevelResult Result { get; private set; }
    public int Stars { get; private set; }

    private void ResetAttempts()
    {
        (ActualAttempts, ActualObjectives, ActualTime, ActualScore) = (1, 0, 0, 0);
        (Result, Stars) = (LevelResult.None, 0);
    }

    private void UpdateAttempts(int attempts) => ActualAttempts = attempts;
    public void UpdateObjectives(int o) => ActualObjectives = o;
    public void UpdateTimer(float seconds) => ActualTime = MathF.Max(0, seconds);
    public void UpdateScore(int score) => ActualScore = score;

    /// <param name="result">What a ranked level reached.</param>
    /// <param name="checkpoint">One piece of an attempt that may go on.</param>
    public void PratciseSuccess(float result = 0, bool checkpoint = false, bool forceWin = false)
    {
        UpdateObjectives(ActualObjectives + 1);
        if (ActualObjectives >= NumObjectives) Finish(LevelResult.Success);
        else if (ActualAttempts >= NumAttempts) Finish(LevelResult.Failure);
        else isSuccessOrFail = true;
        Sound(SoundType.PratciseCheckpoint);
        Data?.StartEmocie(true);
        AwaitTap();
    }

    /// <param name="forceFail">What was reached earns nothing.</param>
    public void PratciseFailed(float result = 0, bool checkpoint = false, bool forceFail = false)
    {
        if (ActualAttempts >= NumAttempts || NumAttempts - ActualAttempts < NumObjectives - ActualObjectives) Finish(LevelResult.Failure);
        else isSuccessOrFail = true;
        Sound(SoundType.PratciseCheckpointFail);
        Data?.StartEmocie(false);
        AwaitTap();
    }

    private void Finish(LevelResult result) => (pratciseIsOver, Result) = (true, result);

    private void AwaitTap() => waitForTap = Controls.BlockInput = true;

    private void PratciseFinished() { }

    // ---------------------------------------------------------------- what levels show

    public string LongDescription => IsSwipe ? CareerDef?.LocalizedLongDescriptionSwipe ?? "" : CareerDef?.LocalizedLongDescription ?? "";
    public void SetupHintBubble(string text) { }
    /// <summary>Figures that rise and fade, with their sign.</summary>
    public void CreateScoreText(Vector3 at, int score, Colour colour) => CreateScoreText(at, score < 0 ? $"{score}" : $"+{score}", colour);
    public void CreateScoreText(Vector3 at, string text, Colour colour) { }
}
