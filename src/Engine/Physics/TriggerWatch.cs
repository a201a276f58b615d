using System.Numerics;

namespace Corvane.Engine.Physics;

/// <summary>
/// Finds out who came into a volume during a step and who left it, along the whole way and not only at its end. Balls are
/// exact; other things count as the upright capsule or sphere inside their form.
/// </summary>
internal sealed class TriggerWatch
{
    /// <summary>So near counts as inside: what lies against a surface must not come and go.</summary>
    private const float Touching = 2e-4f;

    public void Look(List<Collider> triggers, List<Collider> movers, float dt, List<Meeting> meetings)
    {
        for (int i = 0; i < triggers.Count; i++)
        {
            Collider trigger = triggers[i];
            int mask = trigger.Mask;
            if (mask == 0) continue;
            for (int k = 0; k < movers.Count; k++)
            {
                Collider thing = movers[k];
                if ((mask & thing.LayerBit) != 0) Look(trigger, thing, dt, meetings);
            }
        }
    }

    private static void Look(Collider trigger, Collider thing, float dt, List<Meeting> meetings)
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
        // A volume that a ball carries along is swept the other way round: it comes to the things.
        bool carried = thing.Ball == null && trigger.Ball != null;
        SphereBody? ball = thing.Ball ?? trigger.Ball;
        (Collider form, Collider guest) = carried ? (thing, trigger) : (trigger, thing);
        bool now = ball != null ? FollowBall(ball, form, guest.Shape.Extent.X, trigger, thing, was, meetings)
            : Follow(form, guest, trigger, thing, dt, was, meetings);
        if (was && now) meetings.Add(new Meeting(MeetingKind.Stay, dt, trigger, thing, ball, ball?.Version ?? 0));
        if (was == now) return;
        if (now) trigger.Inside.Add(thing);
        else trigger.Inside.Remove(thing);
    }

    private static bool AreApart(Collider a, Collider b) =>
        a.Max.X < b.Min.X || a.Min.X > b.Max.X || a.Max.Z < b.Min.Z || a.Min.Z > b.Max.Z || a.Max.Y < b.Min.Y || a.Min.Y > b.Max.Y;

    /// <returns>Whether it is inside at the end of its way.</returns>
    private static bool FollowBall(
        SphereBody ball, Collider form, float radius, Collider trigger, Collider thing, bool was, List<Meeting> meetings)
    {
        bool now = was;
        foreach (SphereBody.Piece piece in ball.Path)
        {
            if (!Meets(form, piece.From, piece.To, piece.Start, piece.End, radius, 0, out float enter))
            {
                if (now) meetings.Add(new Meeting(MeetingKind.Exit, piece.Start, trigger, thing, ball, ball.Version));
                now = false;
                continue;
            }
            float length = piece.End - piece.Start;
            if (!now) meetings.Add(new Meeting(MeetingKind.Enter, piece.Start + length * enter, trigger, thing, ball, ball.Version));
            now = true;
            if (form.Distance(piece.To, piece.End, out _) <= radius + Touching) continue;
            meetings.Add(new Meeting(MeetingKind.Exit, piece.End, trigger, thing, ball, ball.Version));
            now = false;
        }
        return now;
    }

    /// <returns>Whether it is inside at the end of the step.</returns>
    private static bool Follow(Collider form, Collider guest, Collider trigger, Collider thing, float dt, bool was, List<Meeting> meetings)
    {
        Vector3 extent = guest.Shape.Extent;
        float radius = MathF.Min(extent.X, MathF.Min(extent.Y, extent.Z)), reach = extent.Y - radius;
        bool meets = Meets(form, guest.From, guest.At(dt), 0, dt, radius, reach, out float enter);
        if (meets && !was) meetings.Add(new Meeting(MeetingKind.Enter, enter * dt, trigger, thing));
        bool now = meets && form.Distance(Nearest(form, guest.At(dt), dt, reach), dt, out _) <= radius + Touching;
        if (!now && (meets || was)) meetings.Add(new Meeting(MeetingKind.Exit, dt, trigger, thing));
        return now;
    }

    /// <summary>Does a sphere (or, with a reach, an upright capsule) on its straight way touch the form?</summary>
    /// <param name="part">Of the way, at the first touch.</param>
    private static bool Meets(Collider form, Vector3 from, Vector3 to, float start, float end, float radius, float reach, out float part)
    {
        part = 0;
        Vector3 way = to - from;
        float length = end - start;
        for (int i = 0; i < 32; i++)
        {
            float time = start + length * part;
            Vector3 p = Nearest(form, from + way * part, time, reach);
            float gap = form.Distance(p, time, out Vector3 normal) - radius;
            if (gap <= 1e-4f) return true;
            float closing = -Vector3.Dot(way - form.Velocity * length, normal);
            if (closing <= 1e-7f) return false;
            part += gap / closing;
            if (part > 1) return false;
        }
        return false;
    }

    /// <summary>The point of an upright line that is level with the middle of the form, as far as it reaches.</summary>
    private static Vector3 Nearest(Collider form, Vector3 centre, float time, float reach)
    {
        if (reach > 0) centre.Y += Math.Clamp(form.At(time).Y - centre.Y, -reach, reach);
        return centre;
    }
}
