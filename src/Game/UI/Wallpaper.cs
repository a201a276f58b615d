using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>What lies behind all else of a screen; it covers every window, whatever its shape.</summary>
public sealed class Wallpaper : Image
{
    public Wallpaper(Texture? picture = null) : base(picture) => (Fill, Covers) = (0, true);
}
