namespace Corvane.Engine.Animation;

/// <summary>Indexes of <see cref="Pose"/> channels that code touches. Channels of paired limbs: left, then right.</summary>
internal static class Channels
{
    public static readonly int Pelvis = Pose.Index("pelvis x"), Spine = Pose.Index("spine bend");
    public static readonly int HeadNod = Pose.Index("head nod"), HeadTurn = Pose.Index("head turn"), HeadFree = Pose.Index("head free");
    public static readonly int HeadMouth = Pose.Index("head mouth"), HeadLids = Pose.Index("head lids");
    public static readonly int Ball = Pose.Index("ball x");
    public static readonly int Arm = Pose.Index("armL swing");
    public static readonly int HandX = Pose.Index("handL x"), HandY = Pose.Index("handL y"), HandZ = Pose.Index("handL z"), HandReach = Pose.Index("handL reach");
    public static readonly int FootX = Pose.Index("footL x"), FootY = Pose.Index("footL y"), FootZ = Pose.Index("footL z"), FootPitch = Pose.Index("footL pitch"), FootTurn = Pose.Index("footL turn");
    public static readonly int Leg = Pose.Index("legL swing");

    /// <summary>Spine, head, ball, arms and hands.</summary>
    public static bool IsUpperBody(int channel) => channel >= Spine && channel < FootX;
}
