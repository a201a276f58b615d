using System.Numerics;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>Points that rise from where they were won, and are gone within a second.</summary>
public sealed class PratciseScoreText : Component
{
    private const float Height = 3.4f, Rise = 5;

    private SpriteRenderer picture = null!;
    private float left = 1;

    public required string Text { get; init; }
    public required Colour Colour { get; init; }

    protected override void Awake()
    {
        var layout = new TextLayout();
        TextStyle type = Theme.Figures(150) with { Condense = 0.9f };
        layout.Set(Text, type);
        float size = Height * MathF.Max(1, layout.Size.X / layout.Size.Y);
        var look = new Material("unlit") { Blend = Blend.Alpha, Texture = new Lettering(Text, type, Colour, Theme.Ink) };
        picture = Object.Add(new SpriteRenderer(look, new Vector2(size)) { FacesCamera = true, Order = 9 });
    }

    protected override void Update()
    {
        left -= Time.DeltaTime;
        Object.Position += new Vector3(0, Rise * Time.DeltaTime, 0);
        picture.Colour = Colour.White.Fade(Math.Clamp(2 * left, 0, 1));
        if (left <= 0) Object.Destroy();
    }
}
