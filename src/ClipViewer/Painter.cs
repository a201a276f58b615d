using System.Numerics;
using Corvane.Engine.Animation;
using SkiaSharp;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Draws a wooden figure without a graphics card: parallel light, parallel view, a depth for each pixel.</summary>
internal sealed class Painter
{
    private readonly record struct Corner(Vector3 Position, int Bone);

    private static readonly Vector3 Light = Vector3.Normalize(new Vector3(0.3f, 1, 0.45f));
    private readonly List<(Corner A, Corner B, Corner C, SKColor Colour)> wood = [];

    private int width, height;
    private float[] depth = [];
    private SKColor[] pixels = [];
    private Vector3 centre, right, up, into;
    private float scale;

    public Painter()
    {
        SKColor shirt = new(226, 58, 48), skin = new(232, 180, 140), shorts = new(245, 245, 245), sock = new(190, 40, 36), boot = new(30, 32, 40);
        Limb(Bone.Pelvis, new(0, -0.03f, 0), new(0, 0.09f, 0), 0.155f, 0.15f, shorts, 0.72f);
        Limb(Bone.Spine, new(0, 0, 0), new(0, 0.14f, 0), 0.15f, 0.16f, shirt, 0.7f);
        Limb(Bone.Chest, new(0, 0.02f, 0), new(0, 0.2f, 0), 0.165f, 0.17f, shirt, 0.7f);
        Limb(Bone.Neck, new(0, -0.03f, 0), new(0, 0.08f, 0), 0.055f, 0.055f, skin);
        Limb(Bone.Head, new(0, 0.09f, 0.01f), new(0, 0.15f, 0.01f), 0.1f, 0.105f, skin);
        Limb(Bone.Head, new(0, 0.1f, 0.1f), new(0, 0.1f, 0.14f), 0.025f, 0.015f, skin);
        for (int side = 0; side < 2; side++)
        {
            Bone Own(Bone left) => side == 0 ? left : Skeleton.Other(left);
            SKColor Tint(SKColor c) => side == 0 ? c : new SKColor((byte)(c.Red * 0.72f), (byte)(c.Green * 0.72f), (byte)(c.Blue * 0.8f));
            Limb(Own(Bone.UpperArmL), default, new(0, -0.26f, 0), 0.062f, 0.047f, Tint(shirt));
            Limb(Own(Bone.ForearmL), default, new(0, -0.24f, 0), 0.045f, 0.032f, Tint(skin));
            Limb(Own(Bone.HandL), new(0, -0.03f, 0), new(0, -0.11f, 0), 0.035f, 0.035f, Tint(skin));
            Limb(Own(Bone.ThighL), new(0, -0.02f, 0), new(0, -0.2f, 0), 0.092f, 0.088f, Tint(shorts));
            Limb(Own(Bone.ThighL), new(0, -0.25f, 0), new(0, -0.43f, 0), 0.072f, 0.056f, Tint(skin));
            Limb(Own(Bone.ShinL), new(0, -0.03f, 0), new(0, -0.4f, 0), 0.058f, 0.042f, Tint(sock));
            Limb(Own(Bone.FootL), new(0, -0.045f, -0.04f), new(0, -0.055f, 0.12f), 0.04f, 0.036f, Tint(boot));
            Limb(Own(Bone.ToeL), new(0, 0.01f, 0), new(0, 0.005f, 0.06f), 0.034f, 0.028f, Tint(boot));
        }
    }

    /// <summary>A rounded limb in a bone's own space, stored where the modelled body has it.</summary>
    private void Limb(Bone bone, Vector3 from, Vector3 to, float thick, float thin, SKColor colour, float flat = 1)
    {
        const int around = 10, along = 7;
        Vector3 axis = Vector3.Normalize(to - from), side = MathF.Abs(axis.Y) > 0.8f ? Vector3.UnitX : Vector3.Normalize(Vector3.Cross(Vector3.UnitY, axis)), front = Vector3.Cross(side, axis);
        Corner At(int i, int k)
        {
            float t = i / (float)along, angle = k * MathF.Tau / around, cap = MathF.PI * (t - 0.5f);
            float radius = thick + (thin - thick) * t;
            Vector3 middle = t < 0.5f ? from : to;
            Vector3 p = middle + axis * (MathF.Sin(cap) * radius) + (side * MathF.Cos(angle) + front * (MathF.Sin(angle) * flat)) * (MathF.Cos(cap) * radius);
            return new Corner(Vector3.Transform(p, Skeleton.Model.Bind[(int)bone]), (int)bone);
        }
        for (int i = 0; i < along; i++)
            for (int k = 0; k < around; k++)
            {
                wood.Add((At(i, k), At(i + 1, k), At(i, k + 1), colour));
                wood.Add((At(i + 1, k), At(i + 1, k + 1), At(i, k + 1), colour));
            }
    }

    // ---------------------------------------------------------------- drawing

    public void Begin(int wide, int high, Vector3 look, float view, float pitch, float zoom)
    {
        (width, height, centre, scale) = (wide * 2, high * 2, look, zoom * 2);
        float yaw = (180 + view) * MathF.PI / 180, down = pitch * MathF.PI / 180; // view 90: from the player's left, so he runs to the left... of the world's +z
        into = new Vector3(MathF.Sin(yaw) * MathF.Cos(down), -MathF.Sin(down), MathF.Cos(yaw) * MathF.Cos(down));
        right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, into));
        up = Vector3.Cross(into, right);
        depth = new float[width * height];
        pixels = new SKColor[width * height];
        Array.Fill(depth, float.MaxValue);
    }

    public void Lawn()
    {
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                Vector3 from = centre + right * ((x - width / 2) / scale) + up * ((height / 2 - y) / scale);
                float way = -from.Y / into.Y;
                Vector3 p = from + into * way;
                bool line = p.X - MathF.Floor(p.X) < 0.04f || p.Z - MathF.Floor(p.Z) < 0.04f, dark = ((int)MathF.Floor(p.Z) & 1) == 0;
                pixels[y * width + x] = line ? new SKColor(120, 190, 110) : dark ? new SKColor(62, 140, 66) : new SKColor(72, 152, 74);
                depth[y * width + x] = way;
            }
    }

    public void Body(Vector4[] palette, Matrix4x4 place)
    {
        foreach ((Corner a, Corner b, Corner c, SKColor colour) in wood) Triangle(Put(a), Put(b), Put(c), colour);

        Vector3 Put(Corner v)
        {
            var p = new Vector4(v.Position, 1);
            int row = v.Bone * 3;
            return Vector3.Transform(new Vector3(Vector4.Dot(palette[row], p), Vector4.Dot(palette[row + 1], p), Vector4.Dot(palette[row + 2], p)), place);
        }
    }

    public void Ball(Vector3 at, float radius)
    {
        const int steps = 12;
        Vector3 At(int i, int k)
        {
            float a = i * MathF.PI / steps, b = k * MathF.Tau / steps;
            return at + new Vector3(MathF.Sin(a) * MathF.Cos(b), MathF.Cos(a), MathF.Sin(a) * MathF.Sin(b)) * radius;
        }
        for (int i = 0; i < steps; i++)
            for (int k = 0; k < steps; k++)
            {
                SKColor colour = (i + k) % 3 == 0 ? new SKColor(50, 60, 90) : new SKColor(250, 250, 250);
                Triangle(At(i, k), At(i + 1, k), At(i, k + 1), colour);
                Triangle(At(i + 1, k), At(i + 1, k + 1), At(i, k + 1), colour);
            }
    }

    private void Triangle(Vector3 a, Vector3 b, Vector3 c, SKColor colour)
    {
        Vector3 normal = Vector3.Cross(b - a, c - a);
        if (normal.LengthSquared() < 1e-12f) return;
        normal = Vector3.Normalize(normal);
        if (Vector3.Dot(normal, into) > 0) normal = -normal;
        float lit = 0.42f + 0.58f * Math.Max(0, Vector3.Dot(normal, Light));
        var shade = new SKColor((byte)(colour.Red * lit), (byte)(colour.Green * lit), (byte)(colour.Blue * lit));
        Vector3 p = Screen(a), q = Screen(b), r = Screen(c);
        float area = (q.X - p.X) * (r.Y - p.Y) - (q.Y - p.Y) * (r.X - p.X);
        if (MathF.Abs(area) < 1e-6f) return;
        int left = Math.Max(0, (int)MathF.Min(p.X, MathF.Min(q.X, r.X))), last = Math.Min(width - 1, (int)MathF.Max(p.X, MathF.Max(q.X, r.X)) + 1);
        int top = Math.Max(0, (int)MathF.Min(p.Y, MathF.Min(q.Y, r.Y))), bottom = Math.Min(height - 1, (int)MathF.Max(p.Y, MathF.Max(q.Y, r.Y)) + 1);
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= last; x++)
            {
                float u = ((q.X - x) * (r.Y - y) - (q.Y - y) * (r.X - x)) / area, v = ((r.X - x) * (p.Y - y) - (r.Y - y) * (p.X - x)) / area, w = 1 - u - v;
                if (u < 0 || v < 0 || w < 0) continue;
                float z = u * p.Z + v * q.Z + w * r.Z;
                int at = y * width + x;
                if (z >= depth[at]) continue;
                (depth[at], pixels[at]) = (z, shade);
            }
    }

    private Vector3 Screen(Vector3 p)
    {
        Vector3 d = p - centre;
        return new Vector3(Vector3.Dot(d, right) * scale + width / 2, height / 2 - Vector3.Dot(d, up) * scale, Vector3.Dot(d, into));
    }

    public SKBitmap End()
    {
        using var large = new SKBitmap(width, height) { Pixels = pixels };
        return large.Resize(new SKImageInfo(width / 2, height / 2), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }
}
