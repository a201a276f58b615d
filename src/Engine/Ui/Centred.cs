using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>Content of a scroll view that is at least as wide as the view, so that small content is centred.</summary>
public sealed class Centred(ScrollView view) : Widget
{
    protected internal override Vector2 MeasureContent(float maxWidth) =>
        Vector2.Max(base.MeasureContent(maxWidth), new Vector2(view.Frame.Width, 0));
}
