namespace Corvane.Dravolin.Match.Windows;

/// <summary>What the match's windows tell and ask the match. They look it up in their world when they start.</summary>
public interface IMatchFlow
{
    /// <summary>The wipe is about to cover the pitch, covers it, has gone.</summary>
    void TransitionPrePeaked();
    void TransitionPeaked();
    void TransitionEnded();

    /// <summary>The match-day window stands and wants its teams.</summary>
    void SetupMatchDay(MatchDay window);
    void MatchPreviewFinished(bool tap);
    void MatchPreviewResetPlayers();

    void PauseClicked();
    void ResumeClicked();
    void QuitClicked(bool finished);
    /// <summary>The key of what becomes of a match that is left now; none: nothing is lost.</summary>
    string? LeavingMeans => null;
    void NextHalf();
    void PenaltyShootout();
    bool SkipAfterMatchAd { set; }
    /// <summary>Whoever of the two teams it is; none: he does not stand on the pitch.</summary>
    SoccerPlayer? GetPlayerByID(int id) => null;
}
