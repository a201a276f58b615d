using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A plate in a list. The arrow keys can select it even if it can't be pressed.</summary>
public sealed class Card : Plate
{
    public Card(Face face) : base(face) => IsUpright = true;

    /// <summary>False if something inside it can be selected instead.</summary>
    public required bool IsStop { get; init; }
    /// <summary>What a press does. Null if there is nothing to do with the card.</summary>
    public Action? Clicked { get; set; }

    protected override bool TakesFocus => IsStop;
    protected override bool TakesPointer => IsStop || base.TakesPointer;

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        if (inside) OnSubmit();
    }

    protected override void OnSubmit()
    {
        if (Clicked == null)
        {
            Refuse();
            return;
        }
        PlayClick();
        Clicked();
    }
}
