using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>A row of dummies, shoulder to shoulder. As a wall they slide sideways together and come in again from the other side.</summary>
internal sealed class DummyRow
{
    public const string Danger = "dummy";
    private const int Least = 3; // dummies
    private const int Most = 6;
    private const float Apart = 1.8f;
    private const float Speed = 5;

    private readonly SceneObject[] dummies = new SceneObject[Most], bodies = new SceneObject[Most];
    private readonly float apart;
    /// <summary>How many of them are there.</summary>
    private int panaciActive;

    /// <param name="size">1 is as tall as a player.</param>
    public DummyRow(PratciseData level, Vector3 at, float size = 1)
    {
        apart = Apart * size;
        Place = level.Object.AddChild("row of dummies", at);
        for (int i = 0; i < Most; i++)
        {
            SceneObject dummy = dummies[i] = Place.AddChild("dummy");
            dummy.Layer = Layers.Obstacle;
            bodies[i] = Toys.Put(dummy, "dummy-red", default, 180, solid: false);
            bodies[i].LocalScale = new Vector3(size);
            dummy.Add(new Collider { Shape = new Shape.Box(new Vector3(1.5f, 3.4f, 0.6f) * size), Center = new Vector3(0, 1.7f, 0) * size });
            dummy.AddChild("feels").Add(new PratciseCheckpoint
            {
                Parent = level, Name = Danger, IntData = 1, Size = new Vector2(apart, 1.4f * size), Height = 3.5f * size, Unseen = true,
            });
        }
    }

    public SceneObject Place { get; }
    public float HalfWidth => (panaciActive + 1) * apart / 2;

    /// <summary>Turns their faces towards a place.</summary>
    public void LookAt(Vector3 place)
    {
        foreach (SceneObject body in bodies) body.LocalRotation = Mathx.Turn(Place.ToLocal(place).Z > 0 ? 0 : 180);
    }

    /// <summary>Shows this many, in the middle of the row.</summary>
    public void SetPanaci(int number)
    {
        panaciActive = Math.Min(number, Most);
        for (int i = 0; i < Most; i++)
        {
            dummies[i].LocalPosition = new Vector3((panaciActive - 1) * apart / 2 - apart * i, 0, 0);
            dummies[i].SetActive(i < panaciActive);
        }
    }

    public void ShowSome(RandomSource random) => SetPanaci(random.Range(Least, Most + 1));

    /// <param name="edge">Where the row disappears, to come in again on the other side with a new number of dummies.</param>
    public void Drive(float dt, float edge, RandomSource random)
    {
        if (panaciActive == 0) return; // an empty row must not come in again with dummies
        float x = Place.LocalPosition.X + Speed * dt;
        if (x > edge)
        {
            x = -x;
            ShowSome(random);
        }
        Place.LocalPosition = Place.LocalPosition with { X = x };
    }

    /// <summary>Whether one of them stands on this line along z.</summary>
    public bool Covers(float x) => panaciActive > 0 && MathF.Abs(Place.Position.X - x) < HalfWidth;
}
