using System.Numerics;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Base of everything that a body does in addition to its clips. Shared data is in the <see cref="BodyPose"/>.</summary>
internal abstract class BodyPart(BodyPose body)
{
    protected BodyPose Body => body;

    protected Animator Animator => body.Animator;
    protected Matrix4x4[] Frames => body.Frames;
    protected Vector3 Local(Vector3 world) => body.Local(world);
    protected float[] Values => body.Values;
    /// <param name="by">Share of the way to the value.</param>
    protected void Toward(int channel, float value, float by) => Values[channel] += (value - Values[channel]) * by;
    protected Skeleton Skeleton => body.Skeleton;
    protected Vector3 World(Vector3 figure) => body.World(figure);

    protected LayeredClips Clips => body.Clips;
    protected Life Life => body.Life;
    protected Jolts Jolts => body.Jolts;
    protected Reception Reception => body.Reception;
    protected Neighbour Neighbour => body.Neighbour;
    protected Balance Balance => body.Balance;
    protected Strike Strike => body.Strike;
    protected Footwork Footwork => body.Footwork;
}
