/*
 * Runs three independent lights, one for each group of game types, and paints a spark for each
 * that is on. Step starts, ages and ends them, and Draw only reads that state, so without Step
 * nothing appears or moves.
 */
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Trophies;

/// <summary>Occasional sparkles on the trophies, one at a time for each group: leagues, tournaments and practice.</summary>
internal sealed class TrophyLights : Widget
{
    private const float Size = 110;
    private const float GrowTime = 0.5f; // seconds
    /// <summary>Chance of a new flash in each frame: 2 in 500.</summary>
    private const int Odds = 500, Lucky = 2;

    private static readonly Drawing Spark = new("trophy-spark", 100, 100,
        [new Stroke("M50 0L55 45 100 50 55 55 50 100 45 55 0 50 45 45Z") { Fill = Colour.White }]);

    private sealed class Light
    {
        /// <summary>
        /// Null while the light is off; At and Time count only while this is set.
        /// </summary>
        public Widget? On;
        public Vector2 At;
        public float Time;
    }

    private readonly Light[] lights = [new(), new(), new()];

    /// <summary>All visible trophies.</summary>
    public required Func<IEnumerable<Trophy>> Trophies { get; init; }

    /// <summary>
    /// The result is an index into lights, so a further group needs another Light there.
    /// </summary>
    private static int GroupOf(GameType type) => type switch
    {
        GameType.Season or GameType.RealCareer or GameType.DailyChallenge => 0,
        GameType.Pratcise => 2,
        _ => 1,
    };

    /// <summary>Call this once a frame.</summary>
    public void Step(float dt, Engine.Maths.RandomSource dice)
    {
        for (int group = 0; group < lights.Length; group++)
        {
            Light light = lights[group];
            if (light.On != null)
            {
                // Time runs from 0 to 2 in units of GrowTime, so a spark lasts one second.
                light.Time += dt / GrowTime;
                if (light.Time >= 2) light.On = null;
            }
            else if (dice.Range(0, Odds) < Lucky)
            {
                // The list is filtered only after a lucky roll, and an empty one must not reach
                // Pick.
                Trophy[] shining = [.. Trophies().Where(t => t.Shines && GroupOf(t.Definition.Type) == group)];
                if (shining.Length == 0) continue;
                (light.On, light.Time) = (dice.Pick(shining), 0);
                light.At = new Vector2(dice.Range(0.3f, 0.7f), dice.Range(0.34f, 0.62f));
            }
        }
    }

    protected override void Draw(Brush brush)
    {
        foreach (Light light in lights)
        {
            if (light.On is not { } on) continue;
            // Grows, then shrinks: Time 0.5 gives 55, 1 gives 110 and 1.5 gives 55 again.
            float size = Size * (1 - MathF.Abs(1 - light.Time));
            // At is a fraction of the trophy's rectangle, which is read anew here, so the spark
            // keeps its place when the trophy moves.
            Vector2 at = new Vector2(on.Seen.X, on.Seen.Y) + on.Seen.Size * light.At;
            brush.Picture(Spark, new Rect(at.X - size / 2, at.Y - size / 2, size, size), Colour.White);
        }
    }
}
