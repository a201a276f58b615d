using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Where the power bar stands and how large it is.</summary>
public enum PowerBoosterMode { Open, Penalty, Corner, FreeKick, GoalKick, ThrowIn }

/// <summary>The shot's power: a bar at the kicker's feet that fills while the button is held.</summary>
public sealed class PowerBooster : GameWindow, IPowerBar
{
    private const float EdgeGap = 40;
    /// <summary>Whoever only taps needs no bar: an empty one would flash up. From this power on it is there.</summary>
    private const float Tapped = 0.2f;

    /// <summary>
    /// Below the kicker's ring, and where somebody runs there, a little lower or aside; canvas units. Never farther among men: beside another
    /// man's feet it would be his.
    /// </summary>
    private static readonly Vector2[] AtHisFeet = [default, new(0, 14), new(-30, 4), new(30, 4)];
    /// <summary>At a set piece he stands alone, and may fill the picture.</summary>
    private static readonly Vector2[] AroundHim =
    [
        default, new(-112, -48), new(112, -48), new(0, 22), new(-76, 8), new(76, 8), new(-112, -18), new(112, -18), new(-76, 34), new(76, 34),
        new(0, 48), new(-210, -70), new(210, -70),
    ];
    /// <summary>On the kicker's own boots it lies worse than on anybody else.</summary>
    private const float OwnBoots = 20;
    /// <summary>Somebody runs under it: so much more must be hidden here than elsewhere before it changes its place.</summary>
    private const float Bothers = 0.15f;
    /// <summary>Seconds that it stays where it is: eyes follow a bar that moves, not one that hops.</summary>
    private const float Stays = 0.25f;
    /// <summary>So that it touches nobody's head.</summary>
    private const float Room = 6;
    /// <summary>How quickly it glides to another place; 1/s.</summary>
    private const float Glides = 11;

    /// <summary>Canvas units below the feet.</summary>
    private static float Below(PowerBoosterMode mode) => mode switch
    {
        PowerBoosterMode.Penalty => 90,
        PowerBoosterMode.GoalKick or PowerBoosterMode.Corner => 70,
        _ => 48,
    };

    private readonly Bar shotPowerSlider = new(
        Theme.Plate(Theme.Ink.Fade(0.55f), 7), // whoever runs below it is seen through it
        Theme.Plate(Gradient.Across((0, Theme.Mint), (0.55f, Theme.Sun), (1, Theme.Coral)), 4)) { Name = "shot power", Left = 0, Top = 0 };

    private PowerBoosterMode mode;
    private BallOwner? trackedPlayer;
    private Vector3 trackedPos;
    private bool hasTarget;
    /// <summary>Which place it has chosen, and where it is on its way there.</summary>
    private Vector2 aside, seenAside;
    /// <summary>Seconds since it last looked for a place.</summary>
    private float stands;

    public float ShotPower => shotPowerSlider.Value;
    public float Fills { get; set; } = IPowerBar.UsuallyFills;
    /// <summary>Full, it empties again, for whoever still aims; else a full bar shoots.</summary>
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
        FollowPicture(); // not for one frame at the last kicker's feet
        (aside, shotPowerSlider.Alpha) = (default, 0);
        aside = FreePlace();
        FollowPicture();
    }

    /// <summary>Where it hides nobody while it fills, nor the ball or the kicker's own boots.</summary>
    private Vector2 FreePlace()
    {
        stands = 0;
        Vector2 best = aside;
        float least = Hides(aside) - (shotPowerSlider.Alpha > 0 ? Bothers : 0);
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
        Rect place = new Rect(at.X, at.Y, shotPowerSlider.Width, shotPowerSlider.Height).Grow(Room);
        float others = Behind.Men(World, place, trackedPlayer), own = Behind.Men(World, place) - others;
        return others + OwnBoots * own + Behind.Men(World, place, trackedPlayer, soon: 0.2f) + Behind.Men(World, place, trackedPlayer, soon: 0.4f);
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
            PowerBoosterMode.Open => (112, 18, 3), // among men
            _ => (140, 25, 4),
        };
    }

    protected override void FollowPicture()
    {
        if (!hasTarget) return;
        bool isSeen = mode != PowerBoosterMode.Open || ShotPower > Tapped;
        stands += Time.UnscaledDeltaTime;
        bool appears = isSeen && shotPowerSlider.Alpha == 0;
        if (isSeen && (appears || stands > Stays)) aside = FreePlace(); // since the press they have run on
        seenAside = appears ? aside : Vector2.Lerp(seenAside, aside, 1 - MathF.Exp(-Time.UnscaledDeltaTime * Glides));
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
        // The kicker may stand half out of the picture.
        return Vector2.Clamp(offset, new Vector2(EdgeGap), World.Ui.Size - size - new Vector2(EdgeGap));
    }
}
