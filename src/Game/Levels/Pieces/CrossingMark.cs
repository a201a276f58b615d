using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// A ring where the kick that is being aimed would cross the goal line, or come down before it. From behind the ball nobody sees how
/// high an arrow points.
/// </summary>
internal sealed class CrossingMark : Component
{
    /// <summary>Until the gauge tells more.</summary>
    private const float UsualPower = 0.5f;
    private const float Size = 3, Step = 1 / 60f, Longest = 3;

    private SpriteRenderer ring = null!;

    public required PratciseGame Game { get; init; }
    public required Func<bool> IsAiming { get; init; }

    protected override void Awake() =>
        ring = Object.Add(new SpriteRenderer(GroundPictures.Ring, new Vector2(Size))
        {
            FacesCamera = true, Colour = GroundPictures.Sun, Visible = false,
        });

    protected override void LateUpdate()
    {
        ring.Visible = Game.AimsWithArrow && IsAiming();
        if (ring.Visible) Object.Position = Crossing(Game.Screens.PowerBooster.ShotPower is > 0 and var power ? power : UsualPower);
    }

    private Vector3 Crossing(float power)
    {
        Vector2 angle = Game.ShootingAngle;
        Vector3 at = Game.Ball.Position, before = at;
        Vector3 velocity = Vector3.Transform(PhysicsBallMovement.AngleKick(angle.Y, power), Mathx.Turn(angle.X));
        for (float t = 0; t < Longest && at.X < PitchMeasures.HalfLength && (at.Y > Core.BallZeroY || velocity.Y > 0); t += Step)
        {
            before = at;
            Flight.Step(ref at, ref velocity, FootballMath.BallGravity, Game.Ball.Movement.DragKoef, Step);
        }
        return Vector3.Lerp(before, at, Mathx.InverseLerp(before.X, at.X, MathF.Min(at.X, PitchMeasures.HalfLength)));
    }
}
