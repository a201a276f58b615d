using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// An advertising board that changes between two pictures, which lie one above the other in its texture. Its lamps go down and
/// up again for that: nobody ever reads half a name.
/// </summary>
public sealed class BannerScript : Component
{
    private const int NumberOfBanners = 2;
    /// <summary>Seconds for one picture, and for the lamps to go down or up.</summary>
    private const float TimeCycle = 8, Dims = 0.1f;
    private const float Darkest = 0.4f;

    private float time;
    private Colour? lit;

    public required MeshRenderer Board { get; init; }
    /// <summary>One board after the other changes: a share of the time that a picture is seen.</summary>
    public float Turn { init => time = (value + 0.3f) * TimeCycle; }

    public void Show() => Board.Visible = Enabled = true;
    public void Hide() => Board.Visible = Enabled = false;

    protected override void LateUpdate()
    {
        time += Time.DeltaTime;
        int shown = (int)(time / TimeCycle);
        float since = time - shown * TimeCycle, light = MathF.Min(1, MathF.Min(since, TimeCycle - since) / Dims);
        Material material = Board.Material;
        Colour full = lit ??= material.Colour;
        material.Colour = Colour.Black.Mix(full, Darkest + (1 - Darkest) * light);
        material.TextureOffset = new Vector2(0, (float)(shown % NumberOfBanners) / NumberOfBanners);
    }
}
