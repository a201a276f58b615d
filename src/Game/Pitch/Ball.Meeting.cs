using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Pitch;

/// <summary>Where to run for a ball that rolls: ahead of it, not after it.</summary>
public partial class Ball
{
    private const float Glance = 0.1f, FarthestLook = 3;

    /// <summary>The first place on its way that somebody who runs this fast reaches in time.</summary>
    public Vector3 MeetingPoint(Vector3 from, float pace)
    {
        Vector3 place = Position, velocity = IsMoving ? body.Velocity.Flat() : Vector3.Zero;
        float brake = body.Rolling * -FootballMath.BallGravity.Y;
        for (float t = 0; t < FarthestLook; t += Glance)
        {
            float speed = velocity.Length(), reach = pace * t;
            if (speed < brake * Glance || Vector3.DistanceSquared(place.Flat(), from.Flat()) <= reach * reach) break;
            velocity *= 1 - Glance * (body.Drag + brake / speed);
            place += velocity * Glance;
        }
        return place;
    }
}
