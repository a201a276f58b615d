using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>How the sky and everything below it look in one kind of weather, at one time of day.</summary>
internal sealed record Mood
{
    /// <summary>Of the sky, from above down to the horizon.</summary>
    public required Colour Top { get; init; }
    public required Colour Horizon { get; init; }
    public required Colour Clouds { get; init; }
    /// <summary>The sun or the floodlights, as they shine on bodies.</summary>
    public required Colour Lamp { get; init; }
    public required Colour FromSky { get; init; }
    public required Colour OnGrass { get; init; }
    public required Colour OnStands { get; init; }
    /// <summary>How much the air hides of the stands, 0 to 1.</summary>
    public float Haze { get; init; } = 0.18f;
    /// <summary>Around the floodlights, which are always on.</summary>
    public Colour Glow { get; init; } = new(1.7f, 1.45f, 1.05f);
    /// <summary>From the pitch to the sun or the floodlights.</summary>
    public Vector3 Towards { get; init; } = new Light().Direction;
    /// <summary>Sharpness of shadows.</summary>
    public float Sharpness { get; init; } = 0.5f;
    /// <summary>How much brighter the grass is where floodlight beams meet.</summary>
    public float Pools { get; init; } = 0.1f;
    public bool IsSunny { get; init; }
    public bool IsNight { get; init; }

    private static readonly Colour Floodlight = new(1.02f, 0.92f, 0.76f), LateSky = new(0.52f, 0.57f, 0.70f),
        Overcast = new(0.74f, 0.74f, 0.72f), GreySky = new(0.62f, 0.66f, 0.72f);

    private static readonly Mood Noon = new()
    {
        Top = Colour.Hex("#0B3FC4"), Horizon = Colour.Hex("#4FA4FF"), Clouds = Colour.Hex("#F6FAFFF2"),
        Lamp = new(0.87f, 0.80f, 0.66f), FromSky = new Light().FromSky, OnGrass = new(1.10f, 1.09f, 0.98f), OnStands = new(1.08f, 1.07f, 1.04f),
        Glow = Colour.Hex("#BFE0FF"), Sharpness = 1, IsSunny = true,
    };

    /// <summary>The sun is low, red, and casts shadows twice as long.</summary>
    private static readonly Mood Evening = Noon with
    {
        Top = Colour.Hex("#4A68BE"), Horizon = Colour.Hex("#FFB877"), Clouds = Colour.Hex("#FFD9B4F2"),
        Lamp = new(1.06f, 0.72f, 0.40f), OnGrass = new(1.16f, 0.92f, 0.66f), OnStands = Colour.Hex("#EBCBB0"),
        Glow = new(1.5f, 1.3f, 1.0f), Towards = Vector3.Normalize(new(-0.8f, 0.5f, -0.34f)),
    };

    /// <summary>The stands are dark, and everybody looks at the bright pitch.</summary>
    private static readonly Mood Night = new()
    {
        Top = Colour.Hex("#02061A"), Horizon = Colour.Hex("#14235A"), Clouds = Colour.Hex("#1D2B6480"),
        Lamp = Floodlight, FromSky = LateSky, OnGrass = new(1.08f, 1.08f, 1.08f), OnStands = Colour.Hex("#7C83AC"),
        Sharpness = 0.92f, Pools = 0.2f, IsNight = true,
    };

    private static readonly Mood Rain = new()
    {
        Top = Colour.Hex("#333F52"), Horizon = Colour.Hex("#8494A6"), Clouds = Colour.Hex("#9AA8B873"),
        Lamp = Overcast, FromSky = GreySky, OnGrass = new(0.93f, 0.93f, 0.93f), OnStands = Colour.Hex("#C8CCD8"), Haze = 0.3f, Pools = 0.12f,
    };

    private static readonly Mood RainyNight = Rain with
    {
        Top = Colour.Hex("#0B1220"), Horizon = Colour.Hex("#2C3A52"), Clouds = Colour.Hex("#3A486073"),
        Lamp = Floodlight, FromSky = LateSky, OnGrass = new(0.97f, 0.97f, 0.97f), OnStands = Colour.Hex("#7E88A8"), IsNight = true,
    };

    private static readonly Mood Snow = new()
    {
        Top = Colour.Hex("#7F96BC"), Horizon = Colour.Hex("#CBD8E8"), Clouds = Colour.Hex("#E6EDF573"),
        Lamp = Overcast, FromSky = GreySky, OnGrass = Colour.White, OnStands = Colour.Hex("#CDD4E0"), Haze = 0.24f,
    };

    private static readonly Mood SnowyNight = Night with
    {
        Top = Colour.Hex("#0E1848"), Horizon = Colour.Hex("#4C62AE"), Clouds = Colour.Hex("#5A6FB880"), OnGrass = Colour.White,
    };

    /// <param name="daylight">Hours until sunset, or since sunrise. Less than 0 at night.</param>
    public static Mood Of(WeatherType weather, float daylight) => weather switch
    {
        WeatherType.Rain => daylight < 0 ? RainyNight : Rain,
        WeatherType.Snow => daylight < 0 ? SnowyNight : Snow,
        _ => daylight < 0 ? Night : Noon.Mix(Evening, Mathx.Smooth(Mathx.InverseLerp(4.5f, 1.5f, daylight))),
    };

    private Mood Mix(Mood other, float share) => this with
    {
        Top = Top.Mix(other.Top, share), Horizon = Horizon.Mix(other.Horizon, share), Clouds = Clouds.Mix(other.Clouds, share),
        Lamp = Lamp.Mix(other.Lamp, share), OnGrass = OnGrass.Mix(other.OnGrass, share), OnStands = OnStands.Mix(other.OnStands, share),
        Glow = Glow.Mix(other.Glow, share), Towards = Vector3.Normalize(Vector3.Lerp(Towards, other.Towards, share)),
    };
}
