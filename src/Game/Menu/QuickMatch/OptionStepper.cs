/*
 * Shows one match option as an icon, label and value between two arrows. The shared choices object
 * holds the state: a step changes it there, Refresh reads the result back, and Changed then tells
 * the screen. Nothing is drawn from the options until Refresh has run once, so the screen must
 * call it after setup or any outside change.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>An option of the match with its arrows. Without arrows if the match has fixed it.</summary>
internal sealed class OptionStepper : SteppedPlate
{
    public const float StepperHeight = 100;
    private const float ArrowWidth = 70, StepperWidth = 400;

    private static readonly Face Open = Theme.Plate(Theme.Night, 18), Fixed = Theme.Plate(Colour.Hex("#26347E"), 18);
    private static readonly Colour LabelInk = Colour.Hex("#C3CFF8");

    private readonly QuickMatchCustomization choices;
    private readonly MatchOption option;
    private readonly Image icon = new() { Width = 24, Height = 24, Tint = LabelInk };
    /// <summary>
    /// 400 less two arrows of 70 and 8 to spare leaves 252 for the value.
    /// </summary>
    private readonly Text value = new("", Theme.Display(38)) { Width = StepperWidth - 2 * ArrowWidth - 8, Align = Align.Center };

    public OptionStepper(QuickMatchCustomization choices, MatchOption option, string label) : base(Open)
    {
        (Name, this.choices, this.option, Width, Height) = ($"option {option}", choices, option, StepperWidth, StepperHeight);
        Children.Add(new Column(8)
        {
            Children = { new Row(10) { Children = { icon, new Text(Loc.Get(label), Theme.Name(22), LabelInk) } }, value },
        });
        AddArrows(ArrowWidth);
    }

    public Action? Changed { get; init; }

    public void Refresh()
    {
        // Read anew each time, because the same stepper serves quick matches and previews, which
        // fix different options.
        bool isFixed = choices.IsFixed(option);
        (Face, ShowsArrows) = (isFixed ? Fixed : Open, !isFixed);
        (icon.Texture, value.Value) = (choices.Icon(option), choices.Text(option));
        // A locked rule can still be stepped to and read; only its colour and icon show that it
        // can't be played.
        value.Colour = option == MatchOption.GameMode && !choices.IsModeUnlocked ? Theme.LockedText : Theme.White;
    }

    public override void Step(int by)
    {
        choices.Step(option, by);
        Refresh();
        // Slides in from the side of the step: by = 1 starts 40 to the right, by = -1 to the left.
        value.Animate(Change.X, 40 * by, 0, Theme.Small);
        Changed?.Invoke();
    }

    protected override bool TakesFocus => !choices.IsFixed(option);
}
