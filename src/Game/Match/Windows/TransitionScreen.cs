using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The wipe that hides the pitch while players are rearranged.</summary>
public sealed class TransitionScreen : Component
{
    public bool IsAnimating { get; private set; }
    public void Play() { }
    public void OnTransitionPrePeaked() { }
    public void OnTransitionPeak() { }
    public void OnTransitionEnded() { }
}
