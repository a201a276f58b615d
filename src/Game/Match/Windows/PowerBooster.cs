using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>What the power bar is used for. Determines its place and size.</summary>
public enum PowerBoosterMode { Open, Penalty, Corner, FreeKick, GoalKick, ThrowIn }

/// <summary>The power bar at the kicker's feet. It fills while the button is held.</summary>
public sealed class PowerBooster : GameWindow, IPowerBar
{
    private const float EdgeGap = 40;
    /// <summary>The bar only appears above this power: for a short tap, it would just flash up.</summary>
    private const float TapPower = 0.2f;

    /// <summary>
    /// Possible places below the kicker, in canvas units: slightly lower or to the side if somebody runs there. Never farther, or it would seem to
    /// belong to another player.
    /// </summary>
    private static readonly Vector2[] AtHisFeet = [default, new(0, 14), new(-30, 4), new(30, 4)];
    /// <summary>Possible places at set pieces, where he stands alone and may fill the picture.</summary>
    private static readonly Vector2[] AroundHim =
    [
        default, new(-112, -48), new(112, -48), new(0, 22), new(-76, 8), new(76, 8), new(-112, -18), new(112, -18), new(-76, 34), new(76, 34),
        new(0, 48), new(-210, -70), new(210, -70),
    ];
    private const float KickerWeight = 20; // covering the kicker's own feet counts this many times more than covering others
    private const float LeastGain = 0.15f; // how much worse the current place must be before the bar moves
    private const float LeastRest = 0.25f; // minimum seconds between two moves
    private const float PlayerMargin = 6; // distance kept from players
    private const float MoveSpeed = 11; // how quickly it moves to another place, per second

    /// <summary>Distance below the feet, in canvas units.</summary>
    private static float Below(PowerBoosterMode mode) => mode switch
    {
        PowerBoosterMode.Penalty => 90,
        PowerBoosterMode.GoalKick or PowerBoosterMode.Corner => 70,
        _ => 48,
    };

    private readonly Bar shotPowerSlider = new(
        Theme.Plate(Theme.Ink.Fade(0.55f), 7), // players stay visible through it
        Theme.Plate(Gradient.Across((0, Theme.Mint), (0.55f, Theme.Sun), (1, Theme.Coral)), 4)) { Name = "shot power", Left = 0, Top = 0 };

    private PowerBoosterMode mode;
    private BallOwner? trackedPlayer;
    private Vector3 trackedPos;
    private bool hasTarget;
    /// <summary>The chosen place.</summary>
    private Vector2 aside;
    /// <summary>Where the bar is on its way there.</summary>
    private Vector2 seenAside;
    /// <summary>Seconds since it last looked for a place.</summary>
    private float stands;

    public float ShotPower => shotPowerSlider.Value;
    public float Fills { get; set; } = IPowerBar.UsuallyFills;
    /// <summary>When full, the bar empties again so that the user can keep aiming. Otherwise a full bar shoots.</summary>
    public bool Swings { get; set; }
    private bool empties;

    protected override Canvas Build()
    {
        SetMode(PowerBoosterMode.Open);
        return new Canvas(WindowLayers.PowerBar) { Children = { shotPowerSlider } };
    }

    public void ResetShotPower(float already = 0) => (shotPowerSlider.Value, empties) = (MathF.Min(1, already), false);

    public bool UpdateShotPower()
    {
        empties = Swings && (empties ? ShotPower > 0 : ShotPower >= 1);
        shotPowerSlider.Value = Mathx.Clamp01(ShotPower + Time.UnscaledDeltaTime * (empties ? -Fills : Fills));
        return ShotPower >= 1 && !Swings;
    }

    public void SetTarget(BallOwner? owner)
    {
        (trackedPlayer, trackedPos, hasTarget) = (owner, default, owner is not null);
        if (hasTarget) ShowAtTarget();
    }

    public void SetTarget(Vector3 point)
    {
        (trackedPos, hasTarget) = (point, point != Vector3.Zero);
        if (hasTarget) ShowAtTarget();
    }

    private void ShowAtTarget()
    {
        Show();
        FollowPicture(); // or it would be at the last kicker's feet for one frame
        (aside, shotPowerSlider.Alpha) = (default, 0);
        aside = FreePlace();
        FollowPicture();
    }

    /// <summary>Finds a place where the bar hides no players, the ball or the kicker's feet while it fills.</summary>
    private Vector2 FreePlace()
    {
        stands = 0;
        Vector2 best = aside;
        float least = Hides(aside) - (shotPowerSlider.Alpha > 0 ? LeastGain : 0);
        foreach (Vector2 next in mode == PowerBoosterMode.Open ? AtHisFeet : AroundHim)
        {
            float hides = Hides(next);
            if (hides < least - Behind.Hardly) (best, least) = (next, hides);
        }
        return best;
    }

    private float Hides(Vector2 next)
    {
        Vector2 at = PlaceAt(next);
        Rect place = new Rect(at.X, at.Y, shotPowerSlider.Width, shotPowerSlider.Height).Grow(PlayerMargin);
        float others = Behind.Men(World, place, trackedPlayer), own = Behind.Men(World, place) - others;
        return others + KickerWeight * own
            + Behind.Men(World, place, trackedPlayer, soon: 0.2f) + Behind.Men(World, place, trackedPlayer, soon: 0.4f);
    }

    public override void Hide()
    {
        SetTarget(null);
        base.Hide();
    }

    public void SetMode(PowerBoosterMode to)
    {
        mode = to;
        (shotPowerSlider.Width, shotPowerSlider.Height, shotPowerSlider.Inset) = to switch
        {
            PowerBoosterMode.Penalty => (280, 50, 7),
            PowerBoosterMode.Open => (112, 18, 3), // among other players
            _ => (140, 25, 4),
        };
    }

    protected override void FollowPicture()
    {
        if (!hasTarget) return;
        bool isSeen = mode != PowerBoosterMode.Open || ShotPower > TapPower;
        stands += Time.UnscaledDeltaTime;
        bool appears = isSeen && shotPowerSlider.Alpha == 0;
        if (isSeen && (appears || stands > LeastRest)) aside = FreePlace(); // players have moved since the press
        seenAside = appears ? aside : Vector2.Lerp(seenAside, aside, 1 - MathF.Exp(-Time.UnscaledDeltaTime * MoveSpeed));
        shotPowerSlider.Offset = PlaceAt(seenAside);
        shotPowerSlider.Alpha = isSeen ? 1 : 0;
    }

    private Vector2 PlaceAt(Vector2 next)
    {
        if (World.Stage.Camera is not { } camera) return default;
        Vector3 point = trackedPos.LengthSquared() >= 1e-10f || trackedPlayer is not { Destroyed: false } player ? trackedPos : player.Position;
        Vector2 feet = World.Ui.FromViewport(camera.WorldToViewport(point));
        Vector2 size = new(shotPowerSlider.Width, shotPowerSlider.Height);
        Vector2 offset = feet + new Vector2(0, Below(mode)) + next - size / 2;
        // The kicker may be partly outside the picture.
        return Vector2.Clamp(offset, new Vector2(EdgeGap), World.Ui.Size - size - new Vector2(EdgeGap));
    }
}
