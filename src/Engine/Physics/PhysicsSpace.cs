using System.Numerics;

namespace Corvane.Engine.Physics;

/// <summary>
/// All solid objects and trigger volumes of a world. Each fixed step, after the components, first moves balls, then falling objects, then checks the
/// volumes. Events are reported at the end, sorted by time.
/// </summary>
public sealed class PhysicsSpace
{
    private readonly List<Collider> solids = [], triggers = [], movers = [], fresh = [];
    private readonly List<SphereBody> balls = [];
    private readonly List<Meeting> meetings = new(64);
    private readonly TriggerWatch watch;
    private FallingBodies? falling;

    public PhysicsSpace() => watch = new TriggerWatch(meetings);

    public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    // ---------------------------------------------------------------- who is there

    internal void Add(Collider collider)
    {
        if (collider.IsTrigger) triggers.Add(collider);
        else
        {
            solids.Add(collider);
            if (!collider.IsStatic) movers.Add(collider);
            if (collider.Falling == null && collider.Ball == null) falling?.Add(collider);
        }
        if (collider.IsStatic) fresh.Add(collider);
    }

    internal void Remove(Collider collider)
    {
        if (collider.IsTrigger) triggers.Remove(collider);
        else
        {
            solids.Remove(collider);
            falling?.Remove(collider);
        }
        if (movers.Remove(collider))
            for (int i = 0; i < triggers.Count; i++) triggers[i].Inside.Remove(collider);
        fresh.Remove(collider);
    }

    internal void Add(SphereBody ball) => balls.Add(ball);
    internal void Remove(SphereBody ball) => balls.Remove(ball);

    /// <summary>The engine for falling objects is only created when needed. Football matches don't need it.</summary>
    internal void Add(RigidBody body)
    {
        if (falling == null)
        {
            falling = new FallingBodies(this);
            foreach (Collider c in solids)
                if (c.Falling == null && c.Ball == null) falling.Add(c);
        }
        falling.Add(body);
    }

    internal void Remove(RigidBody body) => falling?.Remove(body);

    // ---------------------------------------------------------------- a step

    /// <summary>Called by the world, and by code that records how a ball flies.</summary>
    public void Step(float dt)
    {
        PlaceStatic();
        for (int i = 0; i < movers.Count; i++) movers[i].Track(dt);
        for (int i = 0; i < triggers.Count; i++)
            if (!triggers[i].IsStatic) triggers[i].Track(dt);

        for (int i = 0; i < balls.Count; i++)
        {
            SphereBody ball = balls[i];
            ball.Step(solids, dt);
            foreach (SphereBody.Contact c in ball.Contacts)
                meetings.Add(new Meeting(
                    MeetingKind.Collision, c.Time, ball.Collider, c.Other, ball, ball.Version, c.Point, c.Normal, c.ApproachSpeed));
        }
        falling?.Step(dt);
        watch.Look(triggers, movers, dt);
        Tell();
    }

    /// <summary>Objects that never move are measured once, when everything is in place.</summary>
    private void PlaceStatic()
    {
        if (fresh.Count == 0) return;
        foreach (Collider c in fresh) c.Track(1);
        fresh.Clear();
    }

    private void Tell()
    {
        Meeting.Sort(meetings);
        // Listeners may remove objects from the world during this loop, but never from the list.
        for (int i = 0; i < meetings.Count; i++)
            if (meetings[i].StillHolds) meetings[i].Tell();
        meetings.Clear();
    }

    internal void Show(float part)
    {
        for (int i = 0; i < balls.Count; i++) balls[i].Show(part);
    }

    // ---------------------------------------------------------------- questions

    /// <summary>Finds the first solid object on a straight line. A start inside an object gives distance 0.</summary>
    /// <param name="radius">Radius of a ball on this path.</param>
    public bool Raycast(Vector3 from, Vector3 direction, float length, int mask, out RayHit hit, float radius = 0)
    {
        PlaceStatic();
        hit = default;
        if (direction.LengthSquared() < 1e-12f) return false;
        Vector3 way = Vector3.Normalize(direction);
        float best = length;
        Collider? met = null;
        var margin = new Vector3(radius + 0.01f);
        for (int i = 0; i < solids.Count; i++)
        {
            Collider c = solids[i];
            if ((mask & (1 << c.Object.Layer)) == 0) continue;
            if (!c.IsStatic) c.Look();
            if (!CrossesBox(from, way, best, c.Min - margin, c.Max + margin)) continue;
            float t = 0;
            for (int k = 0; k < 64 && t <= best; k++)
            {
                float gap = c.Distance(from + way * t, 0, out Vector3 normal) - radius;
                if (gap <= 1e-3f)
                {
                    (best, met) = (t, c);
                    hit = new RayHit(c, from + way * t, normal, t);
                    break;
                }
                float closing = -Vector3.Dot(way, normal);
                if (closing <= 1e-6f) break;
                t += gap / closing;
            }
        }
        return met != null;
    }

    /// <summary>Finds solid objects around a point, as many as fit into the buffer.</summary>
    /// <returns>Their number.</returns>
    public int Overlap(Vector3 centre, float radius, int mask, Span<Collider> found)
    {
        PlaceStatic();
        int count = 0;
        for (int i = 0; i < solids.Count && count < found.Length; i++)
        {
            Collider c = solids[i];
            if ((mask & (1 << c.Object.Layer)) == 0) continue;
            if (!c.IsStatic) c.Look();
            if (Vector3.DistanceSquared(centre, Vector3.Clamp(centre, c.Min, c.Max)) > radius * radius) continue;
            if (c.Distance(centre, 0, out _) <= radius) found[count++] = c;
        }
        return count;
    }

    private static bool CrossesBox(Vector3 from, Vector3 way, float length, Vector3 min, Vector3 max)
    {
        float enter = 0, leave = length;
        for (int axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(way[axis]) < 1e-9f)
            {
                if (from[axis] < min[axis] || from[axis] > max[axis]) return false;
                continue;
            }
            float a = (min[axis] - from[axis]) / way[axis], b = (max[axis] - from[axis]) / way[axis];
            enter = MathF.Max(enter, MathF.Min(a, b));
            leave = MathF.Min(leave, MathF.Max(a, b));
            if (enter > leave) return false;
        }
        return true;
    }
}
