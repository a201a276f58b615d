using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>An advertising board that changes between two pictures, which lie one above the other in its texture.</summary>
public sealed class BannerScript : Component
{
    private const int NumberOfBanners = 2;
    private const float TimeCycle = 5, Slide = 0.7f;

    private float time;

    public required MeshRenderer Board { get; init; }

    public void Show() => Board.Visible = Enabled = true;
    public void Hide() => Board.Visible = Enabled = false;

    protected override void LateUpdate()
    {
        time += Time.DeltaTime;
        float turn = time / TimeCycle, part = turn - MathF.Floor(turn);
        float slid = Math.Clamp((part * TimeCycle - (TimeCycle - Slide)) / Slide, 0, 1);
        Board.Material.TextureOffset = new Vector2(0, (MathF.Floor(turn) + slid * slid * (3 - 2 * slid)) % NumberOfBanners / NumberOfBanners);
    }
}
