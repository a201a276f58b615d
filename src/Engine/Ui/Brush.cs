using System.Numerics;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>Draws widgets. The window layer paints each face, picture and letter once, and then only moves rectangles.</summary>
public abstract class Brush
{
    /// <summary>Current opacity.</summary>
    public float Alpha { get; set; } = 1;
    public Matrix3x2 Transform { get; set; } = Matrix3x2.Identity;

    public abstract void Plate(Rect rect, Face face, Colour tint);
    /// <summary>
    /// The picture keeps its proportions. It is shown completely, or <paramref name="covers"/> the area and is cut off at the sides.
    /// </summary>
    public abstract void Picture(Texture texture, Rect rect, Colour tint, bool covers = false);
    public abstract void Text(TextLayout text, Vector2 at, Colour colour);
    /// <summary>A line through points with changing width and colour.</summary>
    public abstract void Ribbon(ReadOnlySpan<Vector2> points, float startWidth, float endWidth, Colour start, Colour end);
    /// <summary>A four-sided area, with corners in order. The first and last corner have one colour, the others another.</summary>
    public abstract void Patch(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Colour first, Colour other);
    /// <summary>A body in its current pose. The heights above its soles are at the lower and upper edge.</summary>
    public abstract void Figure(FigureRenderer figure, Rect rect, float low, float high, Colour tint);
    /// <summary>A rigid object with its own rotation. The heights work in the same way.</summary>
    public abstract void Model(MeshRenderer model, Rect rect, float low, float high, Colour tint);
    public abstract void PushClip(Rect rect);
    /// <param name="fade">Height at the top and bottom edge over which everything drawn since the clip began fades, in canvas units.</param>
    public abstract void PopClip(Vector2 fade = default);

    /// <summary>Stores everything drawn so far in this frame, for <see cref="RepeatGround"/>.</summary>
    public abstract void KeepGround();
    /// <summary>Starts the frame with what <see cref="KeepGround"/> has stored. False if it is lost and everything must be drawn.</summary>
    public abstract bool RepeatGround();
}
