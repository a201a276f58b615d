namespace Corvane.Dravolin.Practice;

/// <summary>Where a level stands between its start and its result.</summary>
internal enum LevelPhase
{
    Loading,
    /// <summary>The instructions are shown.</summary>
    Ready,
    Attempt,
    /// <summary>The attempt, or with it the level, has ended: the player sees what happened.</summary>
    AttemptOver, LevelOver,
    Result,
}
