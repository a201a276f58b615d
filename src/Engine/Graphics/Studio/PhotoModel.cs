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

    public Pixels Take(FigurePhoto photo, Clip clip, Wardrobe wardrobe)
    {
        float turn = photo.Turn * MathF.PI / 180, aspect = photo.Width / (float)photo.Height;
        const float lens = 18;
        // Where the camera looks and how much height it must see, in world units.
        (float middle, float height) = photo.Frame switch { PhotoFrame.Head => (3.22f, 0.95f), PhotoFrame.Bust => (2.75f, 1.75f), _ => (1.78f, 3.85f) };
        if (photo.Frame == PhotoFrame.Whole) height = MathF.Max(height, 2.2f / aspect);
        float distance = height / 2 / MathF.Tan(lens * MathF.PI / 360);
        var photographer = new Photographer(photo.Width, photo.Height, new Vector3(0, middle + distance * 0.05f, distance), new Vector3(0, middle, 0), lens);
        Add(photographer, photo.Parts, clip, photo.At, wardrobe, Matrix4x4.CreateRotationY(turn));
        return photographer.Take();
    }

    /// <param name="at">0..1 of the clip.</param>
    public void Add(Photographer photographer, string parts, Clip clip, float at, Wardrobe wardrobe, Matrix4x4 place, int level = 0)
    {
        clip.Sample(at, pose);
        solver.Solve(Skeleton.Model, pose, frames);
        Skeleton.Model.Palette(frames, palette, 0);
        photographer.Add(FigureMesh.Load(content, parts)[level], palette, place, wardrobe);
    }

    /// <summary>Where a joint of the last pose is, in the body's space.</summary>
    public Vector3 Joint(Bone bone) => Skeleton.ToObject(frames[(int)bone].Translation, 0);
}
