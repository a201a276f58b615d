namespace Corvane.Dravolin.Match.Cameras;

/// <summary>A critically damped spring. Unlike one with a speed limit, it never stops abruptly when its target turns round.</summary>
internal struct Glide(Vector3 at)
{
    public Vector3 At = at;
    private Vector3 velocity;

    public Vector3 To(Vector3 target, float time, float dt, float hardest = float.MaxValue)
    {
        float pull = 2 / time;
        Vector3 push = ((target - At) * pull - velocity * 2) * pull;
        velocity += push * (MathF.Min(1, hardest / MathF.Max(push.Length(), 1e-6f)) * dt);
        return At += velocity * dt;
    }

    public float To(float target, float time, float dt) => To(new Vector3(target, 0, 0), time, dt).X;
}
