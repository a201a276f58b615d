using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Cameras;

/// <summary>Objects that should be in the picture, each with a weight.</summary>
public sealed class TargetGroup(int count)
{
    public struct Member
    {
        public SceneObject? Target;
        public float Weight;
    }

    public Member[] Members { get; } = new Member[count];

    public void Set(int i, SceneObject? target) => Members[i].Target = target;

    /// <summary>The weighted centre, or <paramref name="otherwise"/> if the group is empty.</summary>
    public Vector3 Middle(Vector3 otherwise)
    {
        Vector3 sum = default;
        float weight = 0;
        for (int i = 0; i < Members.Length; i++)
        {
            if (Members[i].Target is not { Destroyed: false } target) continue;
            sum += target.Position * Members[i].Weight;
            weight += Members[i].Weight;
        }
        return weight > 0 ? sum / weight : otherwise;
    }
}
