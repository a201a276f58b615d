using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>All windows of a level.</summary>
public sealed class PracticeScreens : Component
{
    public HorneUIPratcise HorneUI { get; private set; } = null!;
    public PratciseBubble Bubble { get; private set; } = null!;
    public PratciseBubble HintBubble { get; private set; } = null!;
    public PratciseBlock SuccessBlock { get; private set; } = null!;
    public PratciseBlock FailBlock { get; private set; } = null!;
    public TapPrompt TapToPlay { get; private set; } = null!;
    public TapPrompt TapToContinue { get; private set; } = null!;
    public PracticeResultUI ResultUi { get; private set; } = null!;
    public PowerBooster PowerBooster { get; private set; } = null!;
    public TutorialHand TutorialHand { get; private set; } = null!;
    public ControlButtons Controls { get; private set; } = null!;

    /// <summary>Holds all messages shown during play.</summary>
    private SceneObject words = null!;

    public static LoadingScreen Loading => LoadingScreen.Instance;

    protected override void Awake()
    {
        words = Object.AddChild("words");
        PowerBooster = Object.Add<PowerBooster>();
        Controls = Object.Add<ControlButtons>();
        HorneUI = Object.Add<HorneUIPratcise>();
        Bubble = words.Add<PratciseBubble>();
        HintBubble = words.Add<PratciseBubble>();
        SuccessBlock = words.Add(new PratciseBlock(success: true));
        FailBlock = words.Add(new PratciseBlock(success: false));
        TapToPlay = words.Add(new TapPrompt("taptoplay", "pratcise_play"));
        TapToContinue = words.Add(new TapPrompt("taptocontinue", "button_continue"));
        Controls.Prompts = [TapToPlay, TapToContinue];
        ResultUi = Object.Add<PracticeResultUI>();
        TutorialHand = Object.Add<TutorialHand>();
    }

    protected override void Update() => HorneUI.MakeRoom(forWord: !SuccessBlock.IsHidden || !FailBlock.IsHidden);

    /// <summary>Hides the messages and the prompt of the last attempt.</summary>
    public void HideBlocks()
    {
        SuccessBlock.Hide();
        FailBlock.Hide();
        TapToContinue.Hide();
    }

    /// <summary>Shows or hides everything that belongs to play, so that another window can be read.</summary>
    public void ToggleGameUi(bool on)
    {
        words.SetActive(on);
        if (on)
        {
            HorneUI.Show();
            Controls.Show();
        }
        else
        {
            HorneUI.Hide();
            Controls.Hide();
        }
    }
}
