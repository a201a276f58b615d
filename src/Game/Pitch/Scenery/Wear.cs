using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Where boots have worn away the grass over a season.</summary>
internal static class Wear
{
    /// <param name="Most">How bare its middle is; 1 is nothing but earth.</param>
    private readonly record struct Place(Vector2 Middle, Vector2 Reach, float Most);

    private static readonly Place[] Places =
    [
        .. from end in (int[])[-1, 1] from place in (Place[])
        [
            new(new(end * (HalfLength - 2.5f), 0), new(6, 10), 0.8f), // where the goalkeeper stands
            new(new(end * (HalfLength - GoalAreaDepth), 0), new(6, 15), 0.42f),
            new(new(end * (HalfLength - PenaltySpotDistance), 0), new(3, 3), 0.6f),
            new(new(end * (HalfLength + 0.5f), HalfWidth + 0.5f), new(4.5f, 4.5f), 0.6f),
            new(new(end * (HalfLength + 0.5f), -HalfWidth - 0.5f), new(4.5f, 4.5f), 0.6f),
        ] select place,
        new(default, new(4, 3), 0.4f),
    ];

    /// <summary>Whether any grass between these corners is worn.</summary>
    public static bool Touches(Vector2 from, Vector2 to) =>
        Array.Exists(Places, p => from.X < p.Middle.X + p.Reach.X && to.X > p.Middle.X - p.Reach.X
            && from.Y < p.Middle.Y + p.Reach.Y && to.Y > p.Middle.Y - p.Reach.Y);

    /// <summary>How bare the ground is at a place. 0 is all green.</summary>
    public static float At(Vector2 place)
    {
        float most = 0;
        foreach (Place p in Places)
        {
            float away = ((place - p.Middle) / p.Reach).Length();
            most = MathF.Max(most, p.Most * Mathx.Clamp01((1 - away) * 1.6f));
        }
        return most * (0.45f + 0.55f * Chance(place));
    }

    /// <summary>Random, but the same for all corners at one place.</summary>
    private static float Chance(Vector2 place)
    {
        float mixed = MathF.Sin(MathF.Round(place.X * 8) * 12.9898f + MathF.Round(place.Y * 8) * 78.233f) * 43758.547f;
        return mixed - MathF.Floor(mixed);
    }
}
