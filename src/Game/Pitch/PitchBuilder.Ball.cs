using Corvane.Engine.Physics;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Builds the ball and decides how it bounces off everything. Tune these values freely: predictions and recorded flights adapt by themselves.
/// </summary>
public static partial class PitchBuilder
{
    /// <summary>Costs about a seventh of the speed in half a second: shots lose their edge on the way, passes hardly change.</summary>
    private const float Drag = 0.3f;
    /// <summary>Like long grass: a pass that nobody takes stops after about twenty units, so the nearest player still gets it.</summary>
    private const float Rolling = 0.25f;
    /// <summary>Heavy enough to knock over obstacles in levels.</summary>
    private const float Mass = 3;
    /// <summary>Twice the ball's radius, because a player's feet are never exactly where the ball is.</summary>
    private const float PickUpReach = 0.5f;

    // A bounce is the average of these values and those of the surface.
    private static readonly PhysicsMaterial Leather = new(Bounce: 0.9f, Friction: 0.25f);
    /// <summary>The ball keeps half its speed in a bounce, as goalkeepers expect. The grip slows a landing pass to running speed.</summary>
    private static readonly PhysicsMaterial Grass = new(Bounce: 0.1f, Friction: 0.55f);
    /// <summary>A ball off the post stays in play, fast enough for a second shot.</summary>
    private static readonly PhysicsMaterial Steel = new(Bounce: 0.55f, Friction: 0.1f);
    private static readonly PhysicsMaterial Board = new(Bounce: 0.1f, Friction: 0.3f);
    /// <summary>Keeps the ball in the goal.</summary>
    private static readonly PhysicsMaterial Net = new(Bounce: 0.04f, Friction: 0.6f, Combine.Minimum, Combine.Maximum);

    /// <summary>Puts a free ball on the centre spot.</summary>
    public static Ball BuildBall(World world) => BuildBall<Ball>(world);

    private static T BuildBall<T>(World world) where T : Ball, new()
    {
        SceneObject thing = BuildBallBody(world);
        var reach = thing.Add(new Collider { Shape = new Shape.Sphere(PickUpReach), IsTrigger = true, Mask = 1 << Layers.Player });
        thing.Add(new PhysicsBallMovement());
        T ball = thing.Add(new T());
        ball.ObtainCollider = reach;
        return ball;
    }

    /// <summary>Endless grass and a ball, to measure how it flies.</summary>
    public static SphereBody BuildMeadow(World world)
    {
        Solid(world.Create("meadow"), "ground", Layers.Ground, Grass, new Vector3(-10, -4, -10), new Vector3(1000, 0, 10));
        return BuildBallBody(world).Get<SphereBody>()!;
    }

    private static SceneObject BuildBallBody(World world)
    {
        SceneObject thing = world.Create("ball");
        thing.Layer = Layers.Ball;
        thing.Position = new Vector3(0, BallRadius, 0);
        thing.Add(new Collider { Shape = new Shape.Sphere(BallRadius), Material = Leather });
        thing.Add(new SphereBody
        {
            Mass = Mass,
            GravityScale = FootballMath.BallGravityScale,
            Drag = Drag,
            AngularDrag = Drag,
            Rolling = Rolling,
            ShownSpin = 0.33f,
        });
        return thing;
    }
}
