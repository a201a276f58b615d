using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Where the power bar stands and how large it is.</summary>
public enum PowerBoosterMode { Open, Penalty, Corner, FreeKick, GoalKick, ThrowIn }

public sealed class PowerBooster : Component
{
    public float ShotPower { get; private set; }
    public void ResetShotPower() => ShotPower = 0;
    /// <summary>True once the bar is full.</summary>
    public bool UpdateShotPower() => false;
    public void SetTarget(BallOwner? owner) { }
    public void SetTarget(Vector3 point) { }
    public void SetMode(PowerBoosterMode mode) { }
    public void Hide() { }
}
