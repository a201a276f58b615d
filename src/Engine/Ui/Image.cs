using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>A picture from the content folder or drawn from paths.</summary>
public class Image(Texture? texture = null) : Widget
{
    public Texture? Texture { get; set; } = texture;
    public Colour Tint { get; set; } = Colour.White;
    /// <summary>Fills the frame and cuts off the rest, instead of showing the whole picture.</summary>
    public bool Covers { get; set; }

    protected override void Draw(Brush brush)
    {
        if (Texture is { } texture) brush.Picture(texture, Frame, Tint, Covers);
    }
}
