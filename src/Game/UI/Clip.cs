using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Cuts off everything outside its frame.</summary>
internal sealed class Clip : Widget
{
    protected override bool ClipsChildren => true;
}
