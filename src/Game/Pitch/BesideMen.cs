using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>Sits on the ball and knows how near to the camera the man next to it is drawn.</summary>
public sealed class BesideMen : Component
{
    /// <summary>Units from the ball to a man who may play it, or whom it passes.</summary>
    private const float Near = 3.2f;

    private FigureRenderer? nearest;
    private float distance = Near;

    /// <summary>As that of the man beside it; null far from everybody.</summary>
    public float? Nearer { get; private set; }

    /// <summary>Said anew for every picture.</summary>
    public void Notice(FigureRenderer? man, float away)
    {
        if (away < distance) (nearest, distance) = (man, away);
    }

    protected override void FollowPicture()
    {
        Nearer = nearest?.Nearer;
        (nearest, distance) = (null, Near);
    }
}
