using System.Numerics;
using System.Runtime.CompilerServices;

namespace Corvane.Engine.Physics;

/// <summary>
/// Finds objects that enter or leave a volume during a step, along their whole path. Balls are exact. Other objects count as the upright capsule or
/// sphere inside their shape.
/// </summary>
/// <param name="meetings">Receives the results.</param>
internal sealed class TriggerWatch(List<Meeting> meetings)
{
    /// <summary>Objects this close still count as inside, so that contact with a surface doesn't flicker.</summary>
    private const float Touching = 2e-4f;

    /// <summary>An object that may be in a volume.</summary>
    /// <param name="Ball">The ball, if one of them is a ball or moves with it.</param>
    /// <param name="Form">The shape that the other one is tested against.</param>
    /// <param name="Guest">The one that moves. Usually the object, but a volume on a ball moves towards objects.</param>
    private readonly record struct Visit(Collider Trigger, Collider Thing, SphereBody? Ball, Collider Form, Collider Guest);

    /// <remarks>PERF: compiled for speed at once. It is called once a frame, and compares everything with everything.</remarks>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Look(List<Collider> triggers, List<Collider> movers, float dt)
    {
        for (int i = 0; i < triggers.Count; i++)
        {
            Collider trigger = triggers[i];
            int mask = trigger.Mask;
            if (mask == 0) continue;
            for (int k = 0; k < movers.Count; k++)
            {
                Collider thing = movers[k];
                if ((mask & thing.LayerBit) != 0) Look(trigger, thing, dt);
            }
        }
    }

    private void Look(Collider trigger, Collider thing, float dt)
    {
        if ((thing.Mask & trigger.LayerBit) == 0 || thing.Object == trigger.Object) return;
        bool was = trigger.Inside.Count > 0 && trigger.Inside.Contains(thing);
        if (AreApart(trigger, thing))
        {
            if (!was) return;
            trigger.Inside.Remove(thing);
            meetings.Add(new Meeting(MeetingKind.Exit, 0, trigger, thing));
            return;
        }
        bool comes = thing.Ball == null && trigger.Ball != null;
        var visit = new Visit(trigger, thing, thing.Ball ?? trigger.Ball, comes ? thing : trigger, comes ? trigger : thing);
        bool now = visit.Ball is { } ball ? FollowBall(visit, ball.Path, was) : Follow(visit, dt, was);
        if (was && now) Report(MeetingKind.Stay, dt, visit);
        if (was == now) return;
        if (now) trigger.Inside.Add(thing);
        else trigger.Inside.Remove(thing);
    }

    private void Report(MeetingKind kind, float time, in Visit visit) =>
        meetings.Add(new Meeting(kind, time, visit.Trigger, visit.Thing, visit.Ball, visit.Ball?.Version ?? 0));

    private static bool AreApart(Collider a, Collider b) =>
        a.Max.X < b.Min.X || a.Min.X > b.Max.X || a.Max.Z < b.Min.Z || a.Min.Z > b.Max.Z || a.Max.Y < b.Min.Y || a.Min.Y > b.Max.Y;

    /// <returns>True if it is inside at the end of its path.</returns>
    private bool FollowBall(in Visit visit, List<SphereBody.Piece> path, bool was)
    {
        float radius = visit.Guest.Shape.Extent.X;
        bool now = was;
        foreach (SphereBody.Piece piece in path)
        {
            if (!Meets(visit.Form, piece, radius, 0, out float enter))
            {
                if (now) Report(MeetingKind.Exit, piece.Start, visit);
                now = false;
                continue;
            }
            if (!now) Report(MeetingKind.Enter, piece.Start + (piece.End - piece.Start) * enter, visit);
            now = true;
            if (visit.Form.Distance(piece.To, piece.End, out _) <= radius + Touching) continue;
            Report(MeetingKind.Exit, piece.End, visit);
            now = false;
        }
        return now;
    }

    /// <returns>True if it is inside at the end of the step.</returns>
    private bool Follow(in Visit visit, float dt, bool was)
    {
        (Collider form, Collider guest) = (visit.Form, visit.Guest);
        Vector3 extent = guest.Shape.Extent, end = guest.At(dt);
        float radius = MathF.Min(extent.X, MathF.Min(extent.Y, extent.Z)), reach = extent.Y - radius;
        bool meets = Meets(form, new SphereBody.Piece(guest.From, end, 0, dt), radius, reach, out float enter);
        if (meets && !was) Report(MeetingKind.Enter, enter * dt, visit);
        bool now = meets && form.Distance(Nearest(form, end, dt, reach), dt, out _) <= radius + Touching;
        if (!now && (meets || was)) Report(MeetingKind.Exit, dt, visit);
        return now;
    }

    /// <summary>Whether a sphere (or an upright capsule, if it has a reach) touches the shape on this straight path.</summary>
    /// <param name="part">Share of the path until the first contact.</param>
    private static bool Meets(Collider form, in SphereBody.Piece way, float radius, float reach, out float part)
    {
        part = 0;
        Vector3 along = way.To - way.From;
        float length = way.End - way.Start;
        for (int i = 0; i < 32; i++)
        {
            float time = way.Start + length * part;
            Vector3 p = Nearest(form, way.From + along * part, time, reach);
            float gap = form.Distance(p, time, out Vector3 normal) - radius;
            if (gap <= 1e-4f) return true;
            float closing = -Vector3.Dot(along - form.Velocity * length, normal);
            if (closing <= 1e-7f) return false;
            part += gap / closing;
            if (part > 1) return false;
        }
        return false;
    }

    /// <summary>The point on an upright line that is level with the shape's centre, within the line's length.</summary>
    private static Vector3 Nearest(Collider form, Vector3 centre, float time, float reach)
    {
        if (reach > 0) centre.Y += Math.Clamp(form.At(time).Y - centre.Y, -reach, reach);
        return centre;
    }
}
