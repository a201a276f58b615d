using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Cuts off what reaches beyond it.</summary>
internal sealed class Clip : Widget
{
    protected override bool ClipsChildren => true;
}
