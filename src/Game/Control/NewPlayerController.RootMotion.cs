using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>The clips move the body; this moves the player with it.</summary>
public partial class NewPlayerController
{
    private const int SpeedHistoryLength = 30;

    private readonly float[] speedHistory = new float[SpeedHistoryLength];
    private int speedsKept, nextSpeed;
    private float speedSum;

    public override float RealAvgSpeed => speedsKept == 0 ? 0 : speedSum / speedsKept;

    public virtual void OnRootMotion(Vector3 move, Quaternion turn)
    {
        Face(turn);
        move += Struggle() + Lunge();
        if (IsInIdleFull && speed < StandingSpeed)
        {
            UpdateSpeedHistory(0);
            return;
        }
        Position = WhereHeMayBe(Position + move);
        UpdateSpeedHistory(move.Length() / Time.DeltaTime);
    }

    /// <summary>Whoever has just lost the ball cannot run yet, but he fights for his balance the way the user wants him to go.</summary>
    private Vector3 Struggle()
    {
        const float pace = 1.3f, turning = 3.5f;
        Vector3 way = struggle;
        struggle = default;
        if (way == default || Time.DeltaTime <= 0) return default;
        Transform.Rotation = Mathx.LookRotation(TurnTowards(Transform.Forward, way, turning * Time.DeltaTime));
        return way * (pace * Time.DeltaTime);
    }

    /// <summary>
    /// The user presses when he is beside the carrier; the last step to the ball
    /// is his man's, who would else only run along with it.
    /// </summary>
    private Vector3 Lunge()
    {
        const float pace = 13, farEnough = 0.8f * TackleTouch;
        bool lunges = player.IsPlayerControlled && player.IsLocked && IsTackling && noBallState != Slide;
        if (!lunges || ball?.Owner is not { } carrier || carrier.ParentTeam == player.ParentTeam) return default;
        Vector3 way = (ball.Position - Position).Flat();
        return way.Normalized() * Math.Clamp(way.Length() - farEnough, 0, pace * Time.DeltaTime);
    }

    /// <summary>Nobody runs off the pitch; a thrower, who stands outside, comes back on his own feet.</summary>
    protected virtual Vector3 WhereHeMayBe(Vector3 place)
    {
        if (player.HasBall || stadium == null || stadium.IsInsideField(place, out Vector3 onPitch)) return place;
        stadium.IsInsideField(Position, out Vector3 nearest);
        float was = Vector3.Distance(Position, nearest), would = Vector3.Distance(place, onPitch);
        return Vector3.Lerp(onPitch, place, MathF.Min(1, was / would));
    }

    private void Face(Quaternion turn)
    {
        if (lockedMovement)
        {
            if (hasInput || hadInput) LookAt(Position + timedDir * 5);
        }
        else if (defenseTarget != null && CanFaceTarget) LookAt(defenseTarget.Position);
        else if (FacesPoint) TurnTo((faced - Position).Flat());
        else if (turn != Quaternion.Identity)
        {
            Vector3 ahead = Vector3.Transform(Transform.Forward, turn).Flat();
            if (ahead.LengthSquared() > 1e-6f) Transform.Rotation = Mathx.LookRotation(ahead);
        }
    }

    private Vector3 faced;
    private long facedAt = -2;

    /// <summary>Told in the last frame or in this one.</summary>
    private bool FacesPoint => Time.Frame <= facedAt + 1;

    public override void KeepFacing(Vector3 point) => (faced, facedAt) = (point, Time.Frame);

    private void UpdateSpeedHistory(float measured)
    {
        if (Time.DeltaTime <= 0) return; // whoever runs into a pause runs on after it
        if (speedsKept == SpeedHistoryLength) speedSum -= speedHistory[nextSpeed];
        else speedsKept++;
        speedHistory[nextSpeed] = measured;
        speedSum += measured;
        nextSpeed = (nextSpeed + 1) % SpeedHistoryLength;
    }
}
