using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

public sealed class PauseWindow : Component
{
    public void SetTeams(TeamDefinition home, TeamDefinition away) { }
    public void SetScore(int home, int away) { }
    public void Setup() { }
    public void ToggleSounds() { }
    public void Show() { }
    public void Hide() { }
}
