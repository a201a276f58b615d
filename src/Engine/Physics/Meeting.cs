using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Physics;

internal enum MeetingKind { Exit, Collision, Enter, Stay }

/// <summary>An event to report after the step: which objects met, and when.</summary>
/// <param name="A">The volume, or the ball of a collision.</param>
/// <param name="Ball">The ball that took part, if any. The event is only reported if its flight hasn't been interrupted since.</param>
internal readonly record struct Meeting(MeetingKind Kind, float Time, Collider A, Collider B, SphereBody? Ball = null, int Version = 0,
    Vector3 Point = default, Vector3 Normal = default, float ApproachSpeed = 0)
{
    public bool StillHolds => A.Running && B.Running && (Ball == null || Ball.Version == Version);

    public void Tell()
    {
        if (Kind == MeetingKind.Collision)
        {
            Tell(A.Object, new Collision(B, Point, Normal, ApproachSpeed));
            Tell(B.Object, new Collision(A, Point, -Normal, ApproachSpeed));
            return;
        }
        Tell(A.Object, B);
        Tell(B.Object, A);
    }

    private static void Tell(SceneObject whom, in Collision collision)
    {
        IReadOnlyList<Component> parts = whom.Components;
        for (int i = 0; i < parts.Count; i++)
            if (parts[i].Running) parts[i].OnCollision(collision);
    }

    private void Tell(SceneObject whom, Collider other)
    {
        IReadOnlyList<Component> parts = whom.Components;
        for (int i = 0; i < parts.Count; i++)
        {
            if (!parts[i].Running) continue;
            if (Kind == MeetingKind.Enter) parts[i].OnTriggerEnter(other);
            else if (Kind == MeetingKind.Stay) parts[i].OnTriggerStay(other);
            else parts[i].OnTriggerExit(other);
        }
    }

    /// <summary>Sorts by time, and keeps the order of simultaneous events. The list is short and usually almost sorted.</summary>
    public static void Sort(List<Meeting> meetings)
    {
        for (int i = 1; i < meetings.Count; i++)
        {
            Meeting m = meetings[i];
            int k = i;
            for (; k > 0 && meetings[k - 1].Time > m.Time; k--) meetings[k] = meetings[k - 1];
            meetings[k] = m;
        }
    }
}
