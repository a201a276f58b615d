using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Figures;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Particles;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Software;

/// <summary>The ground without a graphics card: painted in memory and copied into the window first.</summary>
internal sealed class PaintedGround(Viewpoint camera, Stage stage, GroundPainter painter, GroundStudy study, DropPainter drops)
{
    /// <summary>PERF: this many rows fit into the processor's cache until they are copied.</summary>
    private const int RowsAtOnce = 32;

    private readonly List<MeshRenderer> pavings = [];
    private uint[] pixels = [];
    private RenderTexture2D picture;

    /// <summary>The floor that it paints in this frame. Null if the camera is tilted.</summary>
    public FloorRenderer? Floor { get; private set; }
    /// <summary>It also paints the bodies' shadows, except on a covered floor.</summary>
    private bool PaintsShadows => Floor is { IsCovered: false };

    /// <summary>Call this before anything else is collected or painted.</summary>
    public void Choose()
    {
        Floor = null;
        pavings.Clear();
        if (MathF.Abs(camera.Right.Y) > 1e-4f) return;
        IReadOnlyList<Renderer> all = stage.Renderers;
        for (int i = 0; i < all.Count && Floor == null; i++) Floor = all[i] as FloorRenderer;
        if (Floor != null) study.Know(Floor);
    }

    public void NextScene()
    {
        Floor = null;
        pavings.Clear();
        study.Forget();
    }

    /// <summary>This object is part of the painting, so nothing else draws it.</summary>
    public bool Shows(Renderer thing) =>
        Floor is { } floor && (thing == floor || thing == floor.Lines || (thing is FigureRenderer && PaintsShadows) || Falls(thing));

    /// <summary>In a close-up, rain must also fall in front of the player.</summary>
    private bool Falls(Renderer thing) => thing is ParticleSystem { FallsEverywhere: true } && !stage.Light.IsCloseUp;

    /// <param name="backdrop">Everything between the ground and the sky.</param>
    /// <returns>The texture, or 0 if there is none in this frame.</returns>
    public uint Paint(Vector2 window, Backdrop? backdrop)
    {
        if (Floor is not { } floor) return 0;
        int width = (int)window.X, height = (int)window.Y;
        if (FlatPicture.Fit(ref picture, width, height))
        {
            ProcessorGl.StoreLikeWindow(picture.Texture.Id, width, height);
            pixels = new uint[width * RowsAtOnce + 16];
        }
        Vector3 eye = camera.Eye with { Y = camera.Eye.Y - floor.Object.Position.Y };
        Vector3 from = eye / floor.Patch - new Vector3(study.Corner.X, 0, study.Corner.Y);
        var view = new GroundPainter.View(from, camera.Forward, camera.Up / camera.Lens.Y, camera.Right / camera.Lens.X);
        Colour back = stage.Sky.Horizon;
        uint beyond = new Colour(back.B, back.G, back.R).Packed;
        int first = painter.Begin(view, width, height);
        painter.Tall = floor.Tall / floor.Patch;
        AddPavings(floor);
        if (PaintsShadows) AddShadows(floor);
        AddDrops();
        (int left, int right) = camera.Seen;
        int wide = right - left;
        for (int y = 0; y < height; y += RowsAtOnce)
        {
            int end = Math.Min(y + RowsAtOnce, height), sky = Math.Clamp(first, y, end);
            for (int row = y; row < sky; row++) pixels.AsSpan((row - y) * wide, wide).Fill(SkyAt(1 - (2 * row + 1f) / height));
            painter.Paint(pixels.AsSpan((sky - y) * wide), (sky, end), camera.Seen, beyond);
            for (int row = y; row < end; row++) backdrop?.Lay(pixels.AsSpan((row - y) * wide, wide), row, camera.Seen);
            drops.Paint(pixels, (y, end), camera.Seen);
            ProcessorGl.Write(pixels, picture.Texture.Id, left, y, wide, end - y);
            // PERF: copied at once, while these rows are still in the cache.
            WindowPixels.Lay(picture.Id, width, height, y, end);
        }
        Rlgl.DisableFramebuffer();
        return picture.Texture.Id;
    }

    /// <summary>
    /// PERF: if the camera is upright, each row of the sky has one colour. Painting all of it is faster than searching for free pixels between the
    /// stands.
    /// </summary>
    /// <param name="row">From -1 to 1.</param>
    private uint SkyAt(float row)
    {
        Colour colour = stage.Sky.At(camera.Forward.Y + camera.Up.Y / camera.Lens.Y * row);
        return new Colour(colour.B, colour.G, colour.R).Packed;
    }

    // ---------------------------------------------------------------- what lies on it

    /// <summary>A mat or paving. The lowest comes first.</summary>
    public void Add(MeshRenderer mat)
    {
        int at = pavings.Count;
        while (at > 0 && pavings[at - 1].Order > mat.Order) at--;
        pavings.Insert(at, mat);
    }

    private void AddDrops()
    {
        drops.Clear();
        IReadOnlyList<Renderer> all = stage.Renderers;
        for (int i = 0; i < all.Count; i++)
            if (all[i] is ParticleSystem { IsSeen: true } system && Falls(system)) drops.Add(system);
    }

    private void AddPavings(FloorRenderer floor)
    {
        Matrix3x2 toMap = Matrix3x2.CreateScale(1 / floor.Patch) * Matrix3x2.CreateTranslation(-study.Corner);
        foreach (MeshRenderer one in pavings)
        {
            Paving shows = one.Paving!;
            Matrix4x4 m = one.Object.Matrix;
            Matrix3x2 place = Matrix3x2.CreateScale(shows.Size / 2) * new Matrix3x2(m.M11, m.M13, m.M31, m.M33, m.M41, m.M43) * toMap;
            if (shows.Frame > 0)
            {
                painter.AddFrame(place, shows.Frame / floor.Patch, Bytes(shows.One) with { W = shows.One.A });
                continue;
            }
            study.KnowPlate(one.Material.Texture);
            painter.AddPlates(place, new Vector2(shows.Plates.X, shows.Plates.Z), Bytes(shows.One), Bytes(shows.Other));
        }

        static Vector4 Bytes(Colour c) => new Vector4(c.B, c.G, c.R, c.A) * 255;
    }

    private static readonly (Bone From, Bone To, float Radius)[] Limbs =
    [
        (Bone.UpperArmL, Bone.ElbowL, 0.2f), (Bone.ElbowL, Bone.HandL, 0.15f), (Bone.UpperArmR, Bone.ElbowR, 0.2f), (Bone.ElbowR, Bone.HandR, 0.15f),
        (Bone.Pelvis, Bone.Chest, 0.42f), (Bone.UpperArmL, Bone.UpperArmR, 0.24f), (Bone.Neck, Bone.Head, 0.2f),
        (Bone.ThighL, Bone.KneeL, 0.29f), (Bone.KneeL, Bone.FootL, 0.18f), (Bone.ThighR, Bone.KneeR, 0.29f), (Bone.KneeR, Bone.FootR, 0.18f),
    ];

    /// <summary>PERF: the paler shadow leaves out the first limbs, which are arms.</summary>
    private const int Arms = 4;

    /// <summary>
    /// A reflection in the ground lies where a lamp behind the body would cast its shadow. This is the offset of the head from the feet.
    /// </summary>
    private Vector3 TowardsImage(Vector3 feet, float stature)
    {
        Vector3 way = feet - camera.Eye;
        return Vector3.Normalize(way with { Y = Outline.BodyHeight * stature - way.Y });
    }

    private void AddShadows(FloorRenderer floor)
    {
        const float Skull = 0.42f, Image = 0.42f, ImageFades = 0.45f;
        Light light = stage.Light;
        Span<Vector3> ends = stackalloc Vector3[2 * Limbs.Length + 2];
        Span<float> radii = stackalloc float[Limbs.Length + 1];
        Span<GroundPainter.Sole> soles = stackalloc GroundPainter.Sole[2];
        IReadOnlyList<Renderer> all = stage.Renderers;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not FigureRenderer { IsSeen: true, Pose: { } pose } body || !camera.Reaches(body.Object.Position, 6)) continue;
            Vector3 feet = body.Feet with { Y = stage.Ground };
            Matrix4x4 place = body.Object.Matrix;
            for (int k = 0; k < Limbs.Length; k++)
            {
                ends[2 * k] = Vector3.Transform(pose.Joint(Limbs[k].From), place) - feet;
                ends[2 * k + 1] = Vector3.Transform(pose.Joint(Limbs[k].To), place) - feet;
                radii[k] = Limbs[k].Radius * pose.Stature;
            }
            // The head is a ball above its joint.
            float headSize = Skull * pose.Stature;
            Vector3 neck = ends[2 * Arms + 4], head = ends[2 * Arms + 5];
            ends[^2] = ends[^1] = head + Vector3.Normalize(head - neck) * (headSize * 0.6f);
            radii[^1] = headSize;
            Vector2 at = new Vector2(feet.X, feet.Z) / floor.Patch - study.Corner;
            float dark = 0.64f * light.At(feet) * light.Sharpness, above = MathF.Max(0, body.Object.Position.Y - feet.Y - 0.3f);
            float under = 0.56f / (1 + above), softness = 1 / light.Sharpness;
            (soles[0], soles[1]) = (SoleOf(Bone.FootL, Bone.ToeL), SoleOf(Bone.FootR, Bone.ToeR));
            painter.AddShadow(ends, radii, at, floor.Patch, new(light.Direction, dark, softness), under, soles);
            if (light.Opposite == 0) continue;
            GroundPainter.Lamp other = light.Mirrored != null
                ? new(TowardsImage(feet, pose.Stature), Image * light.Mirrored(feet), softness, ImageFades)
                : new(light.Direction * new Vector3(-1, 1, -1), dark * light.Opposite, softness);
            if (other.Dark > 0) painter.AddShadow(ends[(2 * Arms)..], radii[Arms..], at, floor.Patch, other, under: 0);

            // A standing foot darkens the grass below it, a swinging one doesn't.
            GroundPainter.Sole SoleOf(Bone ankle, Bone ball)
            {
                const float stands = 0.1f, gone = 0.6f, pressed = 0.78f;
                Vector3 heel = Vector3.Transform(pose.Joint(ankle), place) - feet, toes = Vector3.Transform(pose.Joint(ball), place) - feet;
                return new(heel with { Y = 0 }, toes with { Y = 0 }, pressed * Mathx.InverseLerp(gone, stands, toes.Y));
            }
        }
    }
}
