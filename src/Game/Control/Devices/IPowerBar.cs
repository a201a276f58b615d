namespace Corvane.Dravolin.Control.Devices;

/// <summary>The gauge that fills while a kick is pressed. Its filled share is the power of the kick.</summary>
public interface IPowerBar
{
    /// <summary>Share of the bar that fills in a second of real time.</summary>
    float Fills { get; }
    const float UsuallyFills = 1.5f;

    float ShotPower { get; }
    bool IsHidden { get; }
    /// <param name="already">The filled share at the start, for a key that has been down for a while.</param>
    void ResetShotPower(float already = 0);
    /// <summary>Called while the button is held. Returns true once the bar is full.</summary>
    bool UpdateShotPower();
    /// <summary>Shows the bar at this player's feet.</summary>
    void SetTarget(BallOwner? owner);
    /// <summary>Shows the bar at a place instead of a player. The origin means none.</summary>
    void SetTarget(Vector3 point);
    void Hide();
}
