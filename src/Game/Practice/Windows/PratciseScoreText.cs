using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>Points or a short message that rise from the pitch and fade.</summary>
public sealed class PratciseScoreText : Component
{
    private const float UnitsPerPoint = 1 / 42f; // height on the pitch for each point of the type size
    private const float Rise = 5; // units
    private const float Pop = 0.3f, PopTime = 0.15f; // at first it is larger by this share, for this share of its time

    private SpriteRenderer picture = null!;
    private Vector2 size;
    /// <summary>Share of its time that is left.</summary>
    private float left = 1;

    public required string Text { get; init; }
    public required Colour Colour { get; init; }
    public required float Size { get; init; }
    /// <summary>Seconds. Messages take longer to read than points.</summary>
    public float Lasts { get; init; } = 1;

    /// <summary>Still being read.</summary>
    public bool IsNew => left > 0.6f;

    protected override void Awake()
    {
        var letters = new Lettering(Text, Theme.Figures(150) with { Condense = 0.9f }, Colour, Theme.Ink);
        size = new Vector2(letters.SideFor(Size * UnitsPerPoint));
        var look = new Material("unlit") { Blend = Blend.Alpha, Texture = letters };
        picture = Object.Add(new SpriteRenderer(look, size) { FacesCamera = true, Order = 9 });
        Show();
    }

    protected override void Update()
    {
        float part = Time.DeltaTime / Lasts;
        left -= part;
        Object.Position += new Vector3(0, Rise * part, 0);
        if (Lasts > 1) KeepInPicture();
        Show();
        if (left <= 0) Object.Destroy();
    }

    /// <summary>Messages are longer than points and must not be cut off at the edge of the picture.</summary>
    private void KeepInPicture()
    {
        const float edge = 0.05f, belowCounters = 0.87f; // shares of the picture
        if (World.Stage.Camera is not { } eye) return;
        Vector3 half = eye.Object.Right * size.X / 2;
        float from = eye.WorldToViewport(Object.Position - half).X, to = eye.WorldToViewport(Object.Position + half).X;
        float off = MathF.Max(0, edge - from) - MathF.Max(0, to - (1 - edge));
        if (off != 0 && to > from) Object.Position += half * 2 * off / (to - from);
        Vector3 high = Vector3.UnitY * Size * UnitsPerPoint;
        float foot = eye.WorldToViewport(Object.Position - high / 2).Y, top = eye.WorldToViewport(Object.Position + high / 2).Y;
        if (top > belowCounters && top > foot) Object.Position -= high * (top - belowCounters) / (top - foot);
    }

    private void Show()
    {
        picture.Size = size * (1 + Pop * Math.Clamp(1 - (1 - left) / PopTime, 0, 1));
        picture.Colour = Colour.White.Fade(Math.Clamp(2 * left, 0, 1));
    }
}
