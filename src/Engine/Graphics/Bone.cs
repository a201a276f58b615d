namespace Corvane.Engine.Graphics;

/// <summary>
/// In the order of the skinning palette: parents before children. Elbow and knee are helpers that turn half as far as
/// the joint and keep its volume; forearm and shin hang beside them on the limb's upper bone.
/// </summary>
public enum Bone
{
    Pelvis, Spine, Chest, Neck, Head,
    ClavicleL, UpperArmL, ElbowL, ForearmL, HandL, FingersL, ThighL, KneeL, ShinL, FootL, ToeL,
    ClavicleR, UpperArmR, ElbowR, ForearmR, HandR, FingersR, ThighR, KneeR, ShinR, FootR, ToeR,
    Count,
}
