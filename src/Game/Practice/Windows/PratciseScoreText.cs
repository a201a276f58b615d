using System.Numerics;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>Points that rise from where they were won, and are gone within a second. A sum may still count up.</summary>
public sealed class PratciseScoreText : Component
{
    private const float Height = 3.4f, Rise = 5, Pop = 0.3f, PopTime = 0.15f;

    private SpriteRenderer picture = null!;
    private Vector2 size;
    private Vector3 home;
    private float left = 1;

    public required string Text { get; init; }
    public required Colour Colour { get; init; }

    protected override void Awake()
    {
        home = Object.Position;
        picture = Object.Add(new SpriteRenderer(new Material("unlit"), Vector2.One) { FacesCamera = true, Order = 9 });
        SetText(Text);
    }

    /// <summary>Another figure in the same place, and its second begins anew.</summary>
    public void SetText(string text)
    {
        var letters = new Lettering(text, Theme.Figures(150) with { Condense = 0.9f }, Colour, Theme.Ink);
        size = new Vector2(letters.SideFor(Height));
        picture.Material = new Material("unlit") { Blend = Blend.Alpha, Texture = letters };
        (left, Object.Position) = (1, home);
        Show();
    }

    protected override void Update()
    {
        left -= Time.DeltaTime;
        Object.Position += new Vector3(0, Rise * Time.DeltaTime, 0);
        Show();
        if (left <= 0) Object.Destroy();
    }

    private void Show()
    {
        picture.Size = size * (1 + Pop * Math.Clamp(1 - (1 - left) / PopTime, 0, 1));
        picture.Colour = Colour.White.Fade(Math.Clamp(2 * left, 0, 1));
    }
}
