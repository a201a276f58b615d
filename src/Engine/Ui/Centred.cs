using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>What a view scrolls, at least as wide as the view itself: a small thing on it lies in the middle.</summary>
public sealed class Centred(ScrollView view) : Widget
{
    protected internal override Vector2 MeasureContent(float maxWidth) =>
        Vector2.Max(base.MeasureContent(maxWidth), new Vector2(view.Frame.Width, 0));
}
