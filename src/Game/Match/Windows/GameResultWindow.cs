using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

public sealed class GameResultWindow : Component
{
    public bool IsPause { get; private set; }
    public bool IsHidden => true;
    public void SetTeams(TeamDefinition home, TeamDefinition away, Texture homeFlag, Texture awayFlag) { }
    public void SetScore(int home, int away, int originalHome, int originalAway, bool wasPenaltyShootout, bool wasPratcise, bool wasOverTime) { }
    public void SetValues(bool pause, bool isCareerFulltime = false, int myTeamId = 0, int theirTeamId = 0, int motmId = 0,
        int myScore = 0, int theirScore = 0, bool homeStadium = false) { }
    public void SetHalfTime() { }
    public void SetOverTime(bool penaltyShootout, bool second) { }
    public void SetFullTime(bool penaltyShootout, bool overTime) { }
    public void ResetValues() { }
    public void Show() { }
    public void Hide() { }
    public void ContinueClicked() { }
    public void ResumeClicked() { }
    public void QuitClicked(bool finished) { }
}
