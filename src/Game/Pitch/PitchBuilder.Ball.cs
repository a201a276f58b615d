using Corvane.Engine.Physics;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch;

/// <summary>The ball, and how everything it meets feels to it. Tuned in play; predictions and recorded flights follow by themselves.</summary>
public static partial class PitchBuilder
{
    /// <summary>Takes a seventh of the pace in half a second: shots lose their edge on the way, passes hardly notice.</summary>
    private const float Drag = 0.3f;
    /// <summary>Long grass. A pass that nobody meets lies still after some twenty units, so that the nearest runner still gets it.</summary>
    private const float Rolling = 0.25f;
    /// <summary>Heavy enough to knock over what levels put in its way.</summary>
    private const float Mass = 3;
    /// <summary>Twice the ball: a pass to somebody's feet is his, though his feet are never where the ball is.</summary>
    private const float PickUpReach = 0.5f;

    // Bounces are averaged with the next one.
    private static readonly PhysicsMaterial Leather = new(Bounce: 0.9f, Friction: 0.25f);
    /// <summary>Gives back half, with which goalkeepers reckon; grips, so that a landing pass drops to a runner's pace.</summary>
    private static readonly PhysicsMaterial Grass = new(Bounce: 0.1f, Friction: 0.55f);
    /// <summary>A ball off the post stays in play, hard enough for a second shot.</summary>
    private static readonly PhysicsMaterial Steel = new(Bounce: 0.55f, Friction: 0.1f);
    private static readonly PhysicsMaterial Board = new(Bounce: 0.1f, Friction: 0.3f);
    /// <summary>Holds what has gone in.</summary>
    private static readonly PhysicsMaterial Net = new(Bounce: 0.04f, Friction: 0.6f, Combine.Minimum, Combine.Maximum);

    /// <summary>Free, on the centre spot.</summary>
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

    /// <summary>Grass without end and a ball, to see how it flies.</summary>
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
