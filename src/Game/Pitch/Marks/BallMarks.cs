using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Marks;

/// <summary>The ring around a ball that a player runs for, and the place where a kicked one will come down.</summary>
internal sealed class BallMarks
{
    private readonly SpriteRenderer ring, landing;

    public BallMarks(World world)
    {
        SceneObject marks = world.Create("marks of the ball");
        ring = marks.Lay("ball in focus", GroundPictures.Ring, 2.4f, GroundPictures.Sun, GroundPictures.GroundHeight);
        landing = marks.Lay("landing point", GroundPictures.BrokenRing, 2, Colour.White.Fade(0.75f), GroundPictures.GroundHeight);
    }

    public void IsFocused(bool focused) => ring.Visible = focused;

    public void Follow(Vector3 ball)
    {
        if (ring.Visible) ring.Object.Position = ball with { Y = GroundPictures.GroundHeight };
    }

    public void ShowTarget(Vector3 target)
    {
        landing.Visible = true;
        landing.Object.Position = target with { Y = GroundPictures.GroundHeight };
    }

    public void HideTarget() => landing.Visible = false;
}
