using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The background of a screen. It covers the whole window, whatever its shape.</summary>
public sealed class Wallpaper : Image
{
    public Wallpaper(Texture? picture = null) : base(picture) => (Fill, Covers) = (0, true);
}
