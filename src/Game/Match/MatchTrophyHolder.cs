using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>The stand beside the pitch: the cup before a final, the ball before any other match.</summary>
public sealed class MatchTrophyHolder : Component
{
    /// <summary>Height at which things stand on it.</summary>
    private static readonly Vector3 Top = new(0, 2.2f, 0);
    private SceneObject? trophy;

    public void Place(Vector3 position)
    {
        Object.SetActive(true);
        Object.Position = position;
    }

    public void SetTrophy(SceneObject model, Vector3 localPosition)
    {
        trophy = model;
        model.SetParent(Object, keepWorldPlace: false);
        (model.LocalPosition, model.LocalRotation) = (Top + localPosition, Quaternion.Identity);
    }

    public void SetBall(Pitch.Ball? ball)
    {
        if (ball != null) ball.Position = Object.Position + Top;
    }

    public void Clear()
    {
        trophy?.Destroy();
        trophy = null;
        Object.SetActive(false);
    }
}
