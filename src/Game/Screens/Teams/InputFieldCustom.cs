using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Teams;

/// <summary>
/// A text field of the team editor. Its background turns blue while it is edited, and green while its player is being made captain.
/// </summary>
public sealed class InputFieldCustom : InputField
{
    private static readonly Colour InactiveColor = Theme.Ink.Fade(0.86f), ActiveColor = Colour.Hex("#0071BC"), CaptainColor = Colour.Hex("#3AB395");
    private static readonly Face Ground = Theme.Panel(Theme.White, 14), Ring = Theme.Panel(Theme.White, 18);

    private Colour shown = InactiveColor, wanted = InactiveColor;

    public InputFieldCustom(string name, float width, int longest, bool isNumber = false, float size = 32)
        : base("", new TextStyle(size, isNumber ? 900 : 600) { LineHeight = 1, Tabular = isNumber }, Theme.White)
    {
        (Name, Width, MaxLength, IsUpright) = (name, width, longest, true);
        Validate = isNumber ? SquadEditor.DigitOfNumber : SquadEditor.LetterOfName;
        if (isNumber) Written.Align = Align.Center;
    }

    /// <summary>Colours the field while the captain's badge is being moved. The nearest player is highlighted.</summary>
    public void SetStateCaptain(bool active, bool isCaptain) => wanted = !active ? InactiveColor : isCaptain ? CaptainColor : ActiveColor;

    protected override void Draw(Brush brush)
    {
        Colour to = IsEditing || IsPressed ? ActiveColor : IsHovered && wanted == InactiveColor ? InactiveColor.Mix(ActiveColor, 0.35f) : wanted;
        float dt = Canvas?.Root?.World.Time.UnscaledDeltaTime ?? 1;
        shown = shown.Mix(to, Math.Clamp(15 * dt, 0, 1));
        if (IsEditing) brush.Plate(Frame.Grow(5), Ring, Colour.White);
        brush.Plate(Frame, Ground, shown);
        base.Draw(brush);
    }
}
