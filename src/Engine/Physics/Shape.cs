using System.Numerics;

namespace Corvane.Engine.Physics;

/// <summary>Convex shapes around their own centre. Sizes are full sizes. Capsules and cylinders are upright.</summary>
public abstract record Shape
{
    /// <summary>Distance of a point from the surface, in the shape's space; negative inside.</summary>
    /// <param name="normal">Direction away from the closest point of the surface.</param>
    public abstract float Distance(Vector3 point, out Vector3 normal);

    /// <summary>Half the size of its bounding box.</summary>
    public abstract Vector3 Extent { get; }

    public sealed record Box(Vector3 Size) : Shape
    {
        private readonly Vector3 half = Size / 2;

        public override Vector3 Extent => half;

        public override float Distance(Vector3 point, out Vector3 normal)
        {
            Vector3 outside = point - Vector3.Clamp(point, -half, half);
            float length = outside.Length();
            if (length > 1e-6f)
            {
                normal = outside / length;
                return length;
            }
            Vector3 depth = half - Vector3.Abs(point);
            if (depth.X < depth.Y && depth.X < depth.Z)
            {
                normal = new Vector3(point.X < 0 ? -1 : 1, 0, 0);
                return -depth.X;
            }
            if (depth.Y < depth.Z)
            {
                normal = new Vector3(0, point.Y < 0 ? -1 : 1, 0);
                return -depth.Y;
            }
            normal = new Vector3(0, 0, point.Z < 0 ? -1 : 1);
            return -depth.Z;
        }
    }

    public sealed record Sphere(float Radius) : Shape
    {
        public override Vector3 Extent => new(Radius);
        public override float Distance(Vector3 point, out Vector3 normal) => FromCore(point, Radius, out normal);
    }

    /// <param name="Radius">Radius of the cylinder and its round ends.</param>
    /// <param name="Height">Total height, including both ends.</param>
    public sealed record Capsule(float Radius, float Height) : Shape
    {
        /// <summary>Distance from the centre to the centre of a round end.</summary>
        public float Reach { get; } = MathF.Max(0, Height / 2 - Radius);

        public override Vector3 Extent => new(Radius, Reach + Radius, Radius);

        public override float Distance(Vector3 point, out Vector3 normal)
        {
            point.Y -= Math.Clamp(point.Y, -Reach, Reach);
            return FromCore(point, Radius, out normal);
        }
    }

    public sealed record Cylinder(float Radius, float Height) : Shape
    {
        public override Vector3 Extent => new(Radius, Height / 2, Radius);

        public override float Distance(Vector3 point, out Vector3 normal)
        {
            float fromAxis = MathF.Sqrt(point.X * point.X + point.Z * point.Z);
            Vector3 side = fromAxis > 1e-6f ? new Vector3(point.X / fromAxis, 0, point.Z / fromAxis) : Vector3.UnitX;
            Vector3 end = point.Y < 0 ? -Vector3.UnitY : Vector3.UnitY;
            float across = fromAxis - Radius, along = MathF.Abs(point.Y) - Height / 2;
            if (across > 0 && along > 0) return FromCore(side * across + end * along, 0, out normal);
            normal = across > along ? side : end;
            return MathF.Max(across, along);
        }
    }

    private static float FromCore(Vector3 point, float radius, out Vector3 normal)
    {
        float length = point.Length();
        normal = length > 1e-9f ? point / length : Vector3.UnitY;
        return length - radius;
    }
}
