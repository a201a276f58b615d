using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>The clips move the body; this moves the player with it.</summary>
public partial class NewPlayerController
{
    private const int SpeedHistoryLength = 30;
    /// <summary>How far a goalkeeper strays from the middle of his goal before a penalty.</summary>
    private const float PenaltyRoom = 17.5f;

    private const float CatchersLine = PitchMeasures.HalfLength - 3;

    private readonly float[] speedHistory = new float[SpeedHistoryLength];
    private int speedsKept, nextSpeed;
    private float speedSum;

    public override float RealAvgSpeed => speedsKept == 0 ? 0 : speedSum / speedsKept;

    public virtual void OnRootMotion(Vector3 move, Quaternion turn)
    {
        if (IsKeeper) TurnAsKeeper();
        Face(turn);
        if (IsInIdleFull && speed < StandingSpeed)
        {
            UpdateSpeedHistory(0);
            return;
        }
        Vector3 place = Position + move;
        if (IsKeeper && isPenaltyMode)
        {
            place.X = Position.X;
            if (CanChangeSpeed) place.Z = Math.Clamp(place.Z, -PenaltyRoom, PenaltyRoom);
        }
        if (IsKeeper && player.BallInHands && stadium != null && player.ParentTeam is { } team)
        {
            if (!stadium.IsInPenaltyArea(place, (int)team.FieldSide, out Vector3 inside)) place = inside;
            // Hands that still push towards the own goal must not carry the ball over the line.
            float last = MathF.Max(CatchersLine, MathF.Abs(Position.X));
            place.X = Math.Clamp(place.X, -last, last);
        }
        if (!IsKeeper && !player.HasBall) place = KeepOnPitch(place);
        Position = place;
        UpdateSpeedHistory(Time.DeltaTime > 0 ? move.Length() / Time.DeltaTime : 0);
    }

    /// <summary>Nobody runs off the pitch; a thrower, who stands outside, comes back on his own feet.</summary>
    private Vector3 KeepOnPitch(Vector3 place)
    {
        if (stadium == null || stadium.IsInsideField(place, out Vector3 onPitch)) return place;
        stadium.IsInsideField(Position, out Vector3 nearest);
        float was = Vector3.Distance(Position, nearest), would = Vector3.Distance(place, onPitch);
        return Vector3.Lerp(onPitch, place, MathF.Min(1, was / would));
    }

    private void TurnAsKeeper()
    {
        if (doCheckBaseRotation)
        {
            doCheckBaseRotation = false;
            if (Vector3.DistanceSquared(Position, BasePosition) < 16) ResetRotation();
        }
        else if (turnWithBackToGoal)
        {
            turnWithBackToGoal = false;
            Vector3 home = (BasePosition - Position).Flat();
            if (home != Vector3.Zero) Transform.Rotation = Mathx.LookRotation(-home);
        }
    }

    private void Face(Quaternion turn)
    {
        if (lockedMovement)
        {
            if (hasInput || hadInput) LookAt(Position + timedDir * 5);
        }
        else if (defenseTarget != null && (turnBeforeZakrok || (isFocused && (IsKeeper ? !IsInVybehFull && !IsInJumpFull : CanTackle))))
        {
            LookAt(defenseTarget.Position);
            turnBeforeZakrok = false;
        }
        else if (turn != Quaternion.Identity)
        {
            Vector3 ahead = Vector3.Transform(Transform.Forward, turn).Flat();
            if (ahead.LengthSquared() > 1e-6f) Transform.Rotation = Mathx.LookRotation(ahead);
        }
    }

    private void UpdateSpeedHistory(float measured)
    {
        if (speedsKept == SpeedHistoryLength) speedSum -= speedHistory[nextSpeed];
        else speedsKept++;
        speedHistory[nextSpeed] = measured;
        speedSum += measured;
        nextSpeed = (nextSpeed + 1) % SpeedHistoryLength;
    }
}
