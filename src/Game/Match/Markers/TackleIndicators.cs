using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>Marks under a player: a sun ring for the one the user steers, brackets for the opponent he goes for.</summary>
public sealed class TackleIndicators : Component
{
    private SpriteRenderer tackler = null!, tacklee = null!;

    public bool IsTackler => tackler.Visible;
    public bool IsTacklee => tacklee.Visible;

    protected override void Awake()
    {
        float ground = Marks.GroundBelow(Object);
        tackler = Object.Lay("own player", GroundPictures.Ring, Marks.RingSize, GroundPictures.Sun, ground);
        tacklee = Object.Lay("opponent in focus", GroundPictures.Brackets, Marks.RingSize, GroundPictures.Coral, ground);
    }

    public void SetIsTackler(bool t)
    {
        tackler.Visible = t;
        if (t) tacklee.Visible = false;
    }

    public void SetIsTacklee(bool t)
    {
        tacklee.Visible = t;
        if (t) tackler.Visible = false;
    }

    public void Hide() => tackler.Visible = tacklee.Visible = false;
}

internal static class Marks
{
    public const float RingSize = 4.2f;

    /// <summary>Players stand a little above the grass, marks lie on it.</summary>
    public static float GroundBelow(SceneObject player) => GroundPictures.GroundHeight - (player.Position.Y is > 0 and < 1 ? player.Position.Y : 0.2f);
}
