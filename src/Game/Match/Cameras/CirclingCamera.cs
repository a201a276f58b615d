using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>Moves gently round a celebration and comes closer, until faces are large.</summary>
public sealed class CirclingCamera : VirtualCamera
{
    private const float From = -9, DegreesPerSecond = 2.6f;
    private const float Closest = 0.84f; // share of the picture's height at the start
    private const float Nearing = 5; // seconds

    private float since;

    protected override void OnEnabled()
    {
        since = 0;
        base.OnEnabled();
    }

    public override View Film(float dt)
    {
        since += dt;
        (Vector3 offset, Vector3 aim, float height) = (FollowOffset, LookAtOffset, HeightSeen);
        float closer = Mathx.Lerp(1, Closest, Mathx.Smooth(MathF.Min(1, since / Nearing)));
        FollowOffset = Vector3.Transform(offset, Mathx.Turn(From + since * DegreesPerSecond));
        (LookAtOffset, HeightSeen) = (aim * closer, height * closer); // feet stay at the same height in the picture, above the banner
        View view = base.Film(dt);
        (FollowOffset, LookAtOffset, HeightSeen) = (offset, aim, height);
        return view;
    }
}
