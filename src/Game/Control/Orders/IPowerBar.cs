namespace Corvane.Dravolin.Control.Orders;

/// <summary>Fills while a button is held; its share is the power of the kick.</summary>
public interface IPowerBar
{
    /// <summary>Share of the bar a second, in real time, and the same where nobody asks for another pace.</summary>
    float Fills { get; }
    const float UsuallyFills = 1.5f;

    float ShotPower { get; }
    bool IsHidden { get; }
    /// <param name="already">The button has been down for a while.</param>
    void ResetShotPower(float already = 0);
    /// <summary>Called while the button is held; true once the bar is full.</summary>
    bool UpdateShotPower();
    /// <summary>Shows the bar at this player's feet.</summary>
    void SetTarget(BallOwner? owner);
    /// <summary>A place instead of a player; the origin means none.</summary>
    void SetTarget(Vector3 point);
    void Hide();
}
