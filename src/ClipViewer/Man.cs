using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>One of the twenty-two players, as his body is drawn.</summary>
/// <param name="name">For example "7:away9": the match's seed, his team and his position in it.</param>
internal sealed class Man(SoccerPlayer player, string name)
{
    private readonly Dictionary<int, string> states =
        player.Object.Get<Animator>()!.Graph.Layers.SelectMany(l => l.States).DistinctBy(s => s.Id).ToDictionary(s => s.Id, s => s.Name);

    public SoccerPlayer Player => player;
    public string Name => name;
    public Animator Animator { get; } = player.Object.Get<Animator>()!;

    public Vector3 Joint(Bone bone) => Animator.Object.ToWorld(Animator.Body.Joint(bone));

    /// <summary>On the grass, below the centre of his visible torso.</summary>
    public Vector3 Place => ((Joint(Bone.Pelvis) + Joint(Bone.Neck)) / 2) with { Y = player.Position.Y };

    /// <summary>Direction that his hips face.</summary>
    public Vector3 Front => Vector3.Cross(Vector3.UnitY, Joint(Bone.ThighL) - Joint(Bone.ThighR));

    /// <returns>Degrees that he would have to turn to face the point.</returns>
    public float OffFrom(Vector3 point) => Mathx.Angle(Front, (point - Place).Flat());

    /// <summary>Bodies are only animated when they are needed, and each pose depends on the one before. So call this in every frame.</summary>
    public void LookAt() => Animator.Body.Joint(Bone.Pelvis);

    /// <summary>The name of the clip that his body plays or is changing to.</summary>
    public string State
    {
        get
        {
            for (int layer = 3; layer >= 0; layer--)
            {
                int id = Animator.NextState(layer) is var next and not 0 ? next : Animator.CurrentState(layer);
                if (id != 0 && states[id] is not "None" and var state) return state;
            }
            return "?";
        }
    }
}
