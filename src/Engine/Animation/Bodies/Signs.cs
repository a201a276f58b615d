using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Arm signals while the legs keep running: he waves or points at something.</summary>
internal sealed class Signs(BodyPose body) : BodyPart(body)
{
    private float stretched;
    private int arm;
    private Vector3 way;

    public void Stretch(float dt)
    {
        const float lifts = 5; // speed of raising the arm, per second
        const float drops = 3.5f; // speed of lowering it
        const float swings = 14; // speed of turning it to somebody else
        const float elbow = 12; // bend of the elbow in degrees
        const float bent = 38; // additional degrees for a high target
        const float waves = 9; // radians per second
        const float waving = 22; // degrees to each side
        const float stays = 0.25f; // while the arm is lower than this share, he can still choose the other one
        bool points = Body.PointsAt != null && !Balance.IsActing && Neighbour.Crowd.Length() < stays && !Speaks;
        stretched = dt < BodyPose.Forgotten ? Mathx.MoveTowards(stretched, points ? 1 : 0, dt * (points ? lifts : drops)) : 0;
        if (stretched <= 0) return;
        if (Body.PointsAt is { } point)
        {
            Matrix4x4 chest = Frames[(int)Bone.Chest]; // from the last frame
            Vector3 to = (Local(point) - Frames[(int)(arm == 0 ? Bone.UpperArmL : Bone.UpperArmR)].Translation).Normalized();
            var there = new Vector3(Vector3.Dot(to, Vector3.TransformNormal(Vector3.UnitX, chest)),
                Vector3.Dot(to, Vector3.TransformNormal(Vector3.UnitY, chest)), Vector3.Dot(to, Vector3.TransformNormal(Vector3.UnitZ, chest)));
            way = stretched < stays ? there : Vector3.Lerp(way, there, 1 - MathF.Exp(-dt * swings));
            if (stretched < stays) arm = way.X > 0 ? 0 : 1;
        }
        float by = Mathx.Smooth(stretched), outwards = arm == 0 ? 1 : -1;
        float wave = waving * MathF.Sin((float)Animator.World.Time.Now * waves) * MathF.Max(0, way.Y);
        float beside = MathF.Max(way.X * outwards, 0.55f * way.Y - 0.2f); // past his head, but never behind his back
        Toward(ArmOut + arm, MathF.Asin(Math.Clamp(beside, -0.2f, 1)) * Mathx.Rad2Deg, by);
        Toward(ArmSwing + arm, MathF.Atan2(MathF.Max(way.Z, 0.1f), -way.Y) * Mathx.Rad2Deg, by);
        Toward(ArmElbow + arm, elbow + bent * MathF.Max(0, way.Y) + wave, by);
        Toward(ArmTwist + arm, 0, by);
        Toward(ArmFist + arm, 0, by);
    }

    /// <summary>His arms are already busy.</summary>
    private bool Speaks
    {
        get
        {
            foreach (LayerPlayer layer in Animator.Layers)
                if (layer.Layer.Mask == BodyMask.UpperBody && layer.Goal.State.Motion != null) return true;
            return false;
        }
    }
}
