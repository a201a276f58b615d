using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Something that turns on the spot at an even speed, so that users can time it.</summary>
internal sealed class Turner
{
    public const string Danger = "turner";
    public const float DegreesASecond = 40;
    /// <summary>Heights above which a ball visibly flies over them.</summary>
    private const float ShieldHeight = 2, BeamHeight = 1.45f;
    private const float ThrowsBack = 0.35f;

    private readonly SceneObject axis, floor;

    private Turner(PratciseData level, Vector3 at, float radius)
    {
        axis = level.Object.AddChild("axis", at);
        floor = level.Object.AddChild("turntable", at);
        GroundMarks.Turntable(floor, default, radius);
    }

    /// <summary>The zone of a beam.</summary>
    public PratciseCheckpoint Zone { get; private set; } = null!;
    public float Yaw { set => axis.Yaw = value; }
    public Vector3 Position { set => axis.Position = floor.Position = value; }

    /// <summary>Two curved shields around the player in the middle, with a gap on both sides.</summary>
    public static Turner Shields(PratciseData level, Vector3 at)
    {
        const float Radius = 7, PieceAngle = 15.75f;
        var turner = new Turner(level, at, Radius + 2);
        foreach (int side in (ReadOnlySpan<int>)[0, 180])
        {
            Toys.Put(turner.axis, "shield", default, side, solid: false);
            for (int i = -3; i <= 3; i++)
            {
                SceneObject arm = turner.axis.AddChild("arm");
                arm.Yaw = side + i * PieceAngle;
                Feel(level, arm, new Vector3(0, 0, Radius), new Vector2(1.9f, 0.9f), ShieldHeight);
            }
        }
        return turner;
    }

    /// <summary>A beam just above the grass.</summary>
    /// <param name="code">The code of its zone, by which the level recognises it.</param>
    public static Turner Beam(PratciseData level, Vector3 at, int code = 1)
    {
        var turner = new Turner(level, at, 8.2f);
        Toys.Put(turner.axis, "rotor", default, solid: false);
        turner.Zone = Feel(level, turner.axis, default, new Vector2(14, 1.2f), BeamHeight);
        turner.Zone.IntData = code;
        return turner;
    }

    private static PratciseCheckpoint Feel(PratciseData level, SceneObject arm, Vector3 at, Vector2 size, float height) =>
        arm.AddChild("feels", at).Add(new PratciseCheckpoint
        {
            Parent = level, Name = Danger, IntData = 1, Size = size, Height = height, Unseen = true,
        });

    /// <summary>Throws the ball back. The beam has no solid body, so otherwise the ball would fly through it and still count as stopped.</summary>
    public static void Repel(Ball ball) => ball.Movement.Body.Velocity *= -ThrowsBack;

    public void Turn(float dt) => axis.Yaw += DegreesASecond * dt;
}
