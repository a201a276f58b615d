using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The one thing to do now: "Tap to play", "Tap to continue".</summary>
public sealed class TapPrompt(string key) : Component
{
    public string Key { get; } = key;
    public void Show() { }
    public void Hide() { }
}
