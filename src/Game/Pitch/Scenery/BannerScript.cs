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

    /// <summary>Seconds for which it glows with a goal, and how often it does so a second: no eye minds that.</summary>
    private const float Glows = 3, Pulses = 1.6f;

    private float time, glow;
    private Colour? lit;
    private Colour club;

    public required MeshRenderer Board { get; init; }
    /// <summary>One board after the other changes: a share of the time that a picture is seen.</summary>
    public float Turn { init => time = (value + 0.3f) * TimeCycle; }

    public void Show() => Board.Visible = Enabled = true;
    /// <summary>All boards rejoice in the colour of whoever has scored.</summary>
    public void Rejoice(Colour colour) => (club, glow) = (colour.Mix(Colour.White, 0.2f), Glows);
    public void Hide() => Board.Visible = Enabled = false;

    protected override void LateUpdate()
    {
        time += Time.DeltaTime;
        int shown = (int)(time / TimeCycle);
        float since = time - shown * TimeCycle, light = MathF.Min(1, MathF.Min(since, TimeCycle - since) / Dims);
        Material material = Board.Material;
        Colour full = lit ??= material.Colour;
        glow = MathF.Max(0, glow - Time.DeltaTime);
        float pulse = glow == 0 ? 0 : 0.5f - 0.5f * MathF.Cos((Glows - glow) * Pulses * MathF.Tau);
        material.Colour = Colour.Black.Mix(full, Darkest + (1 - Darkest) * light).Mix(club, pulse);
        material.TextureOffset = new Vector2(0, (float)(shown % NumberOfBanners) / NumberOfBanners);
    }
}
