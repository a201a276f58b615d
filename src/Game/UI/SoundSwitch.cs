using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The sound switch in the corner of a pause screen. A cross marks the speaker as off.</summary>
public sealed class SoundSwitch : PlateButton
{
    private readonly Image silent = new(Icons.Cross) { Right = 8, Bottom = 8, Width = 36, Height = 36, Tint = Theme.Coral };

    public SoundSwitch() : base("sounds", Icons.Sound)
    {
        (Right, Top, Clicked) = (Theme.MarginX, Theme.MarginTop, Toggle);
        Children.Add(silent);
        ShowState();
    }

    private void ShowState() => silent.Visible = !PlayerSettings.Sounds;

    private void Toggle()
    {
        PlayerSettings.ToggleSounds(!PlayerSettings.Sounds);
        PlayClick(); // so that the click can be heard right after switching on
        ShowState();
    }
}
