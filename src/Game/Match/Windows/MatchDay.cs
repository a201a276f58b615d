using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

public sealed class MatchDay : Component
{
    public void SetTeams(TeamDefinition home, TeamDefinition away, int homeCaptainId, int awayCaptainId) { }
    public void Init() { }
    public void ShowWindow() { }
    public bool Tap() => false;
    public bool IsHidden => true;
    public void HideWindow() { }
    public void ResetValues() { }
}
