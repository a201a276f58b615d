using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

public enum HandState { None, Tap, TapAndHold, Swipe }

/// <summary>A hand that shows which gesture to make.</summary>
public sealed class TutorialHand : Component
{
    public bool IsActive { get; private set; }
    public bool Paused { get; set; }
    public void Setup(HandState state, Vector3 pos, bool isWorldPos) { }
    public void Setup(HandState state, Vector3 posFrom, Vector3 posTo, bool isWorldPos, float trailWidth, float posLerpSpeed) { }
    public void DisableHand() { }
}
