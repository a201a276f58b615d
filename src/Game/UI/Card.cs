using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A plate in a list. The keys go from one to the next, also where there is nothing to press.</summary>
public sealed class Card : Plate
{
    public Card(Face face) : base(face) => IsUpright = true;

    /// <summary>Off: something in it takes the keys.</summary>
    public required bool IsStop { get; init; }
    /// <summary>Where it leads. None: there is only something to read.</summary>
    public Action? Clicked { get; set; }
    /// <summary>The arrows have come to it.</summary>
    public Action? Reached { get; set; }

    protected override bool TakesFocus => IsStop;
    protected override bool TakesPointer => Clicked != null || base.TakesPointer;

    protected override void OnReached() => Reached?.Invoke();

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        if (inside) OnSubmit();
    }

    protected override void OnSubmit()
    {
        if (Clicked == null) return;
        Canvas?.Root?.ButtonPressed?.Invoke();
        Clicked();
    }
}
