using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Marks under a player: a sun ring for the one the user steers, filled with the colour of his shirt while the ball is his, and brackets
/// for the opponent he goes for.
/// </summary>
public sealed class TackleIndicators : Component
{
    private static readonly Colour Lit = GroundPictures.Sun.Mix(Colour.White, 0.7f);
    private static readonly Vector3 Wide = new(1.1f);

    private const float Filled = 0.5f, Empty = 0.14f;

    private BallOwner? man;
    private SpriteRenderer tackler = null!, shirt = null!, tacklee = null!;

    public bool IsTackler => tackler.Visible;
    public bool IsTacklee => tacklee.Visible;

    protected override void Awake()
    {
        man = Get<BallOwner>();
        float ground = GroundPictures.GroundBelow(Object);
        tackler = Object.Lay("own player", GroundPictures.Ring, GroundPictures.RingSize, GroundPictures.Sun, ground);
        shirt = Object.Lay("his shirt's colour", GroundPictures.Disc, GroundPictures.RingSize * 0.76f, Colour.White, ground);
        tacklee = Object.Lay("opponent in focus", GroundPictures.Brackets, GroundPictures.RingSize, GroundPictures.Coral, ground);
    }

    public void SetIsTackler(bool t)
    {
        tackler.Visible = t;
        shirt.Visible = t && Worn != null;
        if (t) tacklee.Visible = false;
        Fill();
    }

    /// <summary>While the user presses something: he is heard at once, whatever his man's feet are busy with.</summary>
    public void Answer(bool isPressed)
    {
        (tackler.Colour, tackler.Object.LocalScale) = isPressed ? (Lit, Wide) : (GroundPictures.Sun, Vector3.One);
        Fill();
    }

    private void Fill()
    {
        if (Worn is { } worn) shirt.Colour = worn.Fade(man!.HasBall ? Filled : Empty);
    }

    /// <summary>None in drills and levels: only a team that came for a match has a kit.</summary>
    private Colour? Worn => man?.ParentTeam?.ShirtOf(man);

    public void SetIsTacklee(bool t)
    {
        tacklee.Visible = t;
        if (t) tackler.Visible = shirt.Visible = false;
    }

    public void Hide() => tackler.Visible = shirt.Visible = tacklee.Visible = false;
}
