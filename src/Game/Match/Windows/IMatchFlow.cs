namespace Corvane.Dravolin.Match.Windows;

/// <summary>What the match's windows tell and ask the match. They find it in their world when they start.</summary>
public interface IMatchFlow
{
    /// <summary>
    /// The wipe is about to cover the pitch. It then calls <see cref="TransitionPeaked"/> while it is covered, and <see cref="TransitionEnded"/>
    /// afterwards.
    /// </summary>
    void TransitionPrePeaked();
    void TransitionPeaked();
    void TransitionEnded();

    /// <summary>The line-up window is ready and needs its teams.</summary>
    void SetupMatchDay(MatchDay window);
    void MatchPreviewFinished(bool tap);
    void MatchPreviewResetPlayers();

    void PauseClicked();
    void ResumeClicked();
    void QuitClicked(bool finished);
    /// <summary>Key of the text that says what happens to a match left now. Null if nothing is lost.</summary>
    string? LeavingMeans => null;
    void NextHalf();
    void PenaltyShootout();
    bool SkipAfterMatchAd { set; }
    /// <summary>A player of either team. Null if he isn't on the pitch.</summary>
    SoccerPlayer? GetPlayerByID(int id) => null;
}
