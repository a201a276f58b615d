using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

public sealed class GameScore : Component
{
    public int HomeScore { get; private set; }
    public int AwayScore { get; private set; }
    public PenaltyAttempts HomePenalties { get; } = new();
    public PenaltyAttempts AwayPenalties { get; } = new();
    public bool IsMaxPenaltyAttempts => false;
    public bool BothHadPenaltyAttempt => false;

    public void IncHomeScore(bool updateValue) => HomeScore++;
    public void IncAwayScore(bool updateValue) => AwayScore++;
    public void SetScore(int home, int away) => (HomeScore, AwayScore) = (home, away);
    public void ResetScore() => SetScore(0, 0);
    public void SetPrevMatchScore(int home, int away) { }
    public void SetHomeTeam(TeamDefinition def, GameType gType) { }
    public void SetAwayTeam(TeamDefinition def, GameType gType) { }
    public void SetTeamRectWidth() { }
    public void SetPenaltyMode(bool p) { }
    public void ClearPenaltyAttempts() { }
    public void SetAlpha(float alpha, bool instant) { }
    public void Show() { }
    public void Hide() { }
}
