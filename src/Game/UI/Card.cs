using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A plate in a list. The keys go from one to the next, also where there is nothing to press.</summary>
public sealed class Card : Plate
{
    public Card(Face face) : base(face) => IsUpright = true;

    /// <summary>Off: something in it takes the keys.</summary>
    public required bool IsStop { get; init; }
    protected override bool TakesFocus => IsStop;
}
