using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// An advertising board that alternates between two pictures, one above the other in its texture. It dims while it changes, so that nobody sees half
/// a name.
/// </summary>
public sealed class BannerScript : Component
{
    private const int NumberOfBanners = 2;
    private const float TimeCycle = 8; // seconds for each picture
    private const float Dims = 0.1f; // seconds in which the board dims before a change, and lights up after it
    private const float Darkest = 0.4f;

    private const float Glows = 3; // seconds after a goal
    private const float Pulses = 1.6f; // a second, which is slow enough for the eyes

    private float time, glow;
    private Colour? lit;
    private Colour club;

    public required MeshRenderer Board { get; init; }
    /// <summary>Makes the boards change one after the other. A share of the time for one picture.</summary>
    public float Turn { init => time = (value + 0.3f) * TimeCycle; }

    public void Show() => Board.Visible = Enabled = true;
    /// <summary>After a goal, every board glows in the colour of the club that scored.</summary>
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
