using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

public sealed class GoalScorerCopa : Component
{
    public bool IsShowing => false;
    public void SetScorer(Texture logo, TeamPlayerDefinition playerDef, int numOfGoals, bool ownGoal, bool isRealCareer) { }
    public void SetScorer(Texture logo, int jersey, string name, bool ownGoal) { }
    public void SetAssister(Texture logo, TeamPlayerDefinition playerDef, bool isRealCareer) { }
    public void Show() { }
    public void Hide() { }
    public void ShowCanvas() { }
}
