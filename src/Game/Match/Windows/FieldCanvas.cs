using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Both crests and the score, painted on the grass before a kick-off.</summary>
public sealed class FieldCanvas : Component
{
    public void SetHomeTeam(Texture logo, int score) { }
    public void SetAwayTeam(Texture logo, int score) { }
    public void SetHomeScore(int score) { }
    public void SetAwayScore(int score) { }
    public void ShowDefault() { }
    public void HideAlphaOut() { }
}
