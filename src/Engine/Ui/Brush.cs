using System.Numerics;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>What widgets draw with. The window layer paints each face, picture and letter once and then only moves quads.</summary>
public abstract class Brush
{
    /// <summary>Opacity of all that is drawn now.</summary>
    public float Alpha { get; set; } = 1;
    public Matrix3x2 Transform { get; set; } = Matrix3x2.Identity;

    public abstract void Plate(Rect rect, Face face, Colour tint);
    /// <summary>The picture keeps its proportions: it is seen whole, or <paramref name="covers"/> all and loses its sides.</summary>
    public abstract void Picture(Texture texture, Rect rect, Colour tint, bool covers = false);
    public abstract void Text(TextLayout text, Vector2 at, Colour colour);
    /// <summary>A stroke through points that changes its width and colour on the way.</summary>
    public abstract void Ribbon(ReadOnlySpan<Vector2> points, float startWidth, float endWidth, Colour start, Colour end);
    /// <summary>A plain patch, its corners running round it; its colour turns from that of the first and last to that of the others.</summary>
    public abstract void Patch(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Colour first, Colour other);
    /// <summary>A body as it stands now; the heights above its soles lie at the lower and upper edge.</summary>
    public abstract void Figure(FigureRenderer figure, Rect rect, float low, float high, Colour tint);
    /// <summary>A stiff thing, likewise; turned as its object is.</summary>
    public abstract void Model(MeshRenderer model, Rect rect, float low, float high, Colour tint);
    public abstract void PushClip(Rect rect);
    /// <param name="fade">Canvas units in which what was drawn since then fades away towards the clip's upper and lower edge.</param>
    public abstract void PopClip(Vector2 fade = default);

    /// <summary>Keeps what was drawn in this frame so far, for <see cref="RepeatGround"/>.</summary>
    public abstract void KeepGround();
    /// <summary>Begins the frame with what <see cref="KeepGround"/> kept. False when that is lost and everything has to be drawn.</summary>
    public abstract bool RepeatGround();
}
