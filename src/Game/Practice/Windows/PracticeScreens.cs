using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>All windows of a level.</summary>
public sealed class PracticeScreens : Component
{
    public PratciseBubble Bubble { get; private set; } = null!;
    public PratciseBubble HintBubble { get; private set; } = null!;
    public PowerBooster PowerBooster { get; private set; } = null!;
    public TutorialHand Hand { get; private set; } = null!;
    public ControlsView Controls { get; private set; } = null!;
    public LoadingScreen Loading { get; private set; } = null!;

    protected override void Awake()
    {
        PowerBooster = Object.Add<PowerBooster>();
        Controls = Object.Add<ControlsView>();
        Bubble = Object.Add<PratciseBubble>();
        HintBubble = Object.Add<PratciseBubble>();
        Hand = Object.Add<TutorialHand>();
        Loading = Object.Add<LoadingScreen>();
    }

    public void HideBlocks() { }
}
