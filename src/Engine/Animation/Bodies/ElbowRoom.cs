using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>
/// Leads a player's arms round his own trunk. Clips avoid it, but between two clips, or when he reaches across his chest for somebody else, an arm would
/// take the straight way through it.
/// </summary>
internal sealed class ElbowRoom(BodyPose body) : BodyPart(body)
{
    /// <summary>A place on an arm that has to stay outside.</summary>
    /// <param name="Along">Shares of the upper arm, and then of the forearm: 1 is the elbow, 2 the wrist.</param>
    /// <param name="Thick">Metres from there to the trunk. An upper arm may sink into the shirt a little.</param>
    private readonly record struct Spot(float Along, float Thick);

    private static readonly Spot[] Spots = [new(0.75f, -0.01f), new(1, 0.02f), new(1.5f, 0.03f), new(2, 0.03f), new(2.3f, 0)];

    private Matrix4x4 chest, hips, toChest, toHips;

    /// <summary>Call this when all bones are in place.</summary>
    public void KeepOutOfTrunk()
    {
        if (Body.Reach > 0) return; // his hands hold something
        (chest, hips) = (Skeleton.FromModel[(int)Bone.Chest] * Frames[(int)Bone.Chest], Skeleton.FromModel[(int)Bone.Pelvis] * Frames[(int)Bone.Pelvis]);
        if (!Matrix4x4.Invert(chest, out toChest) || !Matrix4x4.Invert(hips, out toHips)) return;
        Clear(Bone.ShoulderL);
        Clear(Bone.ShoulderR);
    }

    private void Clear(Bone side)
    {
        const int rounds = 4; // each one leaves less
        Vector3 shoulder = Joint(Bone.UpperArmL), elbow = Joint(Bone.ForearmL), wrist = Joint(Bone.HandL);
        float upper = Vector3.Distance(shoulder, elbow), lower = Vector3.Distance(elbow, wrist);
        (Vector3 newElbow, Vector3 newWrist) = (elbow, wrist);
        for (int round = 0; round < rounds && GiveWay(shoulder, ref newElbow, ref newWrist); round++)
        {
            newElbow = newWrist + (newElbow - newWrist).Normalized() * lower;
            newElbow = shoulder + (newElbow - shoulder).Normalized() * upper;
            newWrist = newElbow + (newWrist - newElbow).Normalized() * lower;
        }
        if (newElbow == elbow && newWrist == wrist) return;
        Quaternion arm = Between(elbow - shoulder, newElbow - shoulder), forearm = Between(wrist - elbow, newWrist - newElbow);
        Move(Bone.ShoulderL, shoulder, Quaternion.Slerp(Quaternion.Identity, arm, 0.5f), shoulder);
        Move(Bone.UpperArmL, shoulder, arm, shoulder);
        Move(Bone.ElbowL, elbow, Quaternion.Slerp(arm, forearm, 0.5f), newElbow);
        foreach (Bone bone in (ReadOnlySpan<Bone>)[Bone.ForearmL, Bone.HandL, Bone.FingersL]) Move(bone, elbow, forearm, newElbow);

        int Own(Bone left) => (int)(side + (left - Bone.ShoulderL));
        Vector3 Joint(Bone left) => Frames[Own(left)].Translation;
        void Move(Bone left, Vector3 from, Quaternion turn, Vector3 to) => Frames[Own(left)] *=
            Matrix4x4.CreateTranslation(-from) * Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(to);
    }

    /// <returns>True if the arm was in the way.</returns>
    private bool GiveWay(Vector3 shoulder, ref Vector3 elbow, ref Vector3 wrist)
    {
        bool isInside = false;
        foreach ((float along, float thick) in Spots)
        {
            float part = along - 1;
            Vector3 away = WayOut(part < 0 ? Vector3.Lerp(shoulder, elbow, along) : elbow + (wrist - elbow) * part, thick);
            if (away == default) continue;
            isInside = true;
            float stays = Mathx.Clamp01(1 - part), lever = part < 0 ? along : stays * stays + part * part;
            elbow += away * (stays / lever);
            wrist += away * (MathF.Max(0, part) / lever);
        }
        return isInside;
    }

    private Vector3 WayOut(Vector3 at, float thick)
    {
        const float breast = 1.30f, belly = 1.02f; // metres between which the trunk bends
        Vector3 above = Vector3.Transform(at, toChest), below = Vector3.Transform(at, toHips);
        float low = Mathx.InverseLerp(breast, belly, above.Y);
        Vector3 away = Trunk.WayOut(Vector3.Lerp(above, below, low), thick);
        return away == default ? default : Vector3.Lerp(Vector3.TransformNormal(away, chest), Vector3.TransformNormal(away, hips), low);
    }

    /// <summary>The smallest rotation from one direction to another.</summary>
    private static Quaternion Between(Vector3 from, Vector3 to)
    {
        (from, to) = (from.Normalized(), to.Normalized());
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + MathF.Max(Vector3.Dot(from, to), -0.99f)));
    }
}
