using static Corvane.Engine.Animation.Pose;

namespace Corvane.Engine.Animation;

/// <summary>Indices of the <see cref="Pose"/> channels that code uses. For limbs they name the left one, and the right one follows.</summary>
internal static class Channels
{
    public static readonly int
        RootX = Index("root x"), RootZ = Index("root z"), RootTurn = Index("root turn"),
        PelvisX = Index("pelvis x"), PelvisY = Index("pelvis y"), PelvisZ = Index("pelvis z"),
        PelvisPitch = Index("pelvis pitch"), PelvisTurn = Index("pelvis turn"), PelvisTilt = Index("pelvis tilt"),
        SpineBend = Index("spine bend"), SpineTurn = Index("spine turn"), SpineLean = Index("spine lean"),
        HeadNod = Index("head nod"), HeadTurn = Index("head turn"), HeadLean = Index("head lean"),
        HeadFree = Index("head free"), HeadMouth = Index("head mouth"), HeadLids = Index("head lids"),
        BallX = Index("ball x"), BallY = Index("ball y"), BallZ = Index("ball z");

    public static readonly int
        ArmSwing = Index("armL swing"), ArmOut = Index("armL out"), ArmTwist = Index("armL twist"),
        ArmElbow = Index("armL elbow"), ArmWrist = Index("armL wrist"), ArmFist = Index("armL fist"),
        HandX = Index("handL x"), HandY = Index("handL y"), HandZ = Index("handL z"), HandReach = Index("handL reach"), HandOn = Index("handL on"),
        FootX = Index("footL x"), FootY = Index("footL y"), FootZ = Index("footL z"),
        FootPitch = Index("footL pitch"), FootTurn = Index("footL turn"), FootKnee = Index("footL knee"),
        LegSwing = Index("legL swing"), LegOut = Index("legL out"), LegTwist = Index("legL twist"),
        LegKnee = Index("legL knee"), LegAnkle = Index("legL ankle"), LegFree = Index("legL free");

    /// <summary>Spine, head, ball, arms and hands.</summary>
    public static bool IsUpperBody(int channel) => channel >= SpineBend && channel < FootX;
}
