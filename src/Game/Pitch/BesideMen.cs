using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>Sits on the ball and knows how near to the camera the man next to it is drawn.</summary>
public sealed class BesideMen : Component
{
    /// <summary>Units from the ball to a man who may play it, or whom it passes.</summary>
    private const float Near = 3.2f;
    /// <summary>Of the way into the picture: a man covers the ball that leaves him on his far side until one sees it past his head.</summary>
    private const float Behind = 0.35f;

    private FigureRenderer? nearest;
    private float distance = Near;

    /// <summary>As that of the man beside it; null far from everybody.</summary>
    public float? Nearer { get; private set; }

    /// <summary>Said anew for every picture.</summary>
    /// <param name="way">From him to the ball; nothing when it is his.</param>
    public void Notice(FigureRenderer? man, Vector3 way)
    {
        Vector3 into = World.Stage.Camera?.Object.Forward.Flat().Normalized() ?? default;
        way -= into * (MathF.Max(0, Vector3.Dot(way, into)) * (1 - Behind));
        if (way.Length() is var away && away < distance) (nearest, distance) = (man, away);
    }

    protected override void FollowPicture()
    {
        Nearer = nearest?.Nearer;
        (nearest, distance) = (null, Near);
    }
}
