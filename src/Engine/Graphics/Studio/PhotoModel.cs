using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;

namespace Corvane.Engine.Graphics.Studio;

/// <summary>Poses a body for a still picture.</summary>
public sealed class PhotoModel(ContentFolder content)
{
    private readonly PoseSolver solver = new();
    private readonly float[] pose = new float[Pose.Count];
    private readonly Matrix4x4[] frames = new Matrix4x4[Skeleton.Count];
    private readonly Vector4[] palette = new Vector4[Skeleton.Count * 3];

    /// <param name="held">Creates an object in the body's space, from the positions of its left and right hand.</param>
    public Pixels Take(FigurePhoto photo, Clip clip, Wardrobe wardrobe, int samples = 3, Func<Vector3, Vector3, Mesh>? held = null)
    {
        const float lens = 18;
        Matrix4x4 place = Matrix4x4.CreateRotationY(photo.Turn * MathF.PI / 180);
        Stand(clip, photo.At);
        (Vector3 middle, float height) = photo.Frame switch
        {
            PhotoFrame.Head => (new Vector3(0, 3.22f, 0), 0.95f),
            PhotoFrame.Bust => (new Vector3(0, 2.75f, 0), 1.75f),
            PhotoFrame.Shirt => (new Vector3(0, 2.62f, 0), 2.06f),
            _ => Whole(place, photo.Width / (float)photo.Height),
        };
        float distance = height / 2 / MathF.Tan(lens * MathF.PI / 360);
        var photographer = new Photographer(photo.Width, photo.Height,
            middle + new Vector3(0, distance * 0.05f, distance), middle, lens, samples);
        Add(photographer, photo.Parts, clip, photo.At, wardrobe, place);
        if (held != null) photographer.Add(held(Joint(Bone.HandL), Joint(Bone.HandR)), place, new Finish(Colour.White, Painted: true));
        return photographer.Take();
    }

    /// <summary>Centre and height of a frame that contains the whole body.</summary>
    private (Vector3 Middle, float Height) Whole(Matrix4x4 place, float aspect)
    {
        Span<Vector3> joints = stackalloc Vector3[Skeleton.Count];
        for (Bone bone = 0; bone < Bone.Count; bone++) joints[(int)bone] = Vector3.Transform(Joint(bone), place);
        (Vector3 low, Vector3 high) = Skeleton.Around(joints);
        return ((low + high) / 2 * new Vector3(1, 1, 0), MathF.Max(high.Y - low.Y, (high.X - low.X) / aspect));
    }

    private void Stand(Clip clip, float at)
    {
        clip.Sample(at, pose);
        solver.Solve(Skeleton.Model, pose, frames);
    }

    /// <param name="at">Moment of the clip, from 0 to 1.</param>
    public void Add(Photographer photographer, string parts, Clip clip, float at, Wardrobe wardrobe, Matrix4x4 place,
        int level = 0)
    {
        Stand(clip, at);
        Skeleton.Model.Palette(frames, palette, 0);
        photographer.Add(FigureMesh.Load(content, parts)[level], palette, place, wardrobe);
    }

    /// <summary>Position of a joint in the last pose, in the body's space.</summary>
    public Vector3 Joint(Bone bone) => Skeleton.ToObject(frames[(int)bone].Translation, 0);
}
