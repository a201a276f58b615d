using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// The look of a ball: white with dark fields at the corners of an icosahedron, so that one sees it roll. Balls from the shop are painted.
/// </summary>
public static class BallPicture
{
    /// <summary>
    /// The ball is drawn larger than it is, and from the stand larger still, like the players (<see cref="SeenStature"/>), so that it is found at
    /// once.
    /// </summary>
    private const float Larger = 1.25f;

    private const string Light = """
        vec3 n = normalize(mat3(model) * normal);
        shade = vec4(colour.rgb * (vec3(0.78) + 0.36 * max(dot(n, sun), 0.0) + 0.1 * n.y), 1.0);
        own.xyz = normal;
        """;

    /// <summary>How much of the ball is left while it fades, from 0 to 1.</summary>
    internal const string Left = "_Left";

    private static readonly Surface Painted = new("painted ball", $"uniform vec4 {Left};", Light,
        $"result = vec4(texture(picture, uv).rgb * shade.rgb, {Left}.x);");
    private static readonly Surface Leather = new("leather", $"uniform vec4 {Left};", Light, $$"""
        // Finds the flat face of the truncated icosahedron to which this point belongs: 12 are dark, 20 white.
        vec3 n = abs(normalize(own.xyz));
        const float s = 0.525731, l = 0.850651, a = 0.356822, b = 0.934172;
        float dark = max(n.y * s + n.z * l, max(n.x * s + n.y * l, n.z * s + n.x * l)) * 0.97417;
        vec4 to = vec4((n.x + n.y + n.z) * 0.57735, n.z * b + n.x * a, n.y * b + n.z * a, n.x * b + n.y * a);
        vec3 over = vec3(n.z * b - n.x * a, n.y * b - n.z * a, n.x * b - n.y * a);
        float first = max(max(to.x, to.y), max(to.z, to.w));
        float second = max(max(min(to.x, to.y), min(to.z, to.w)), min(max(to.x, to.y), max(to.z, to.w)));
        second = max(second, max(over.x, max(over.y, over.z)));
        float soft = fwidth(first) + 0.003;
        float field = clamp((dark - first) / soft + 0.5, 0.0, 1.0);
        float seam = clamp((0.012 - abs(first - max(second, dark))) / soft + 0.5, 0.0, 1.0) * 0.35;
        result = vec4(mix(vec3(1.0 - seam), vec3(0.03, 0.06, 0.2), field) * shade.rgb, {{Left}}.x);
        """);

    private static readonly Mesh Sphere = Round();

    /// <param name="paint">A map of the whole ball; null for the usual leather.</param>
    public static void Put(SceneObject ball, Texture? paint)
    {
        ball.Add(new SeenBall());
        SceneObject picture = ball.AddChild("picture");
        picture.LocalScale = new Vector3(Radius);
        Material look = LookOf(paint);
        picture.Add(new MeshRenderer(Sphere, look));
        picture.Add(new BeforeLegs());
        picture.Add(new InTheShade(look));
        SceneObject rim = ball.AddChild("rim");
        rim.Add(new BeforeLegs { Before = 2.2f * Radius }); // in front of the whole ball, however large it is drawn
        BallRim edge = ball.Add(new BallRim(look, picture, rim, Radius));
        ball.AddChild("trail").Add(new BallTrail(edge, Radius));
    }

    private const float Radius = PitchMeasures.BallRadius * Larger;

    /// <summary>
    /// Draws the ball in front of the legs of players who run or lie between it and the camera. Next to a player the ball has his depth, or it would
    /// be drawn on his back while he has it at his chest.
    /// </summary>
    internal sealed class BeforeLegs : Component
    {
        /// <summary>
        /// Units towards the camera. More than <see cref="SteeredNearer"/>, or the legs of the user's player would still hide the ball.
        /// </summary>
        public const float Nearer = SteeredNearer + 3.5f;

        private const float FadeTime = 0.15f; // seconds
        private const float ThroughNets = 0.4f; // how much of the ball is left when it is seen through the nets

        private float left = 1;

        /// <summary>How much closer to the camera than the ball this part of its picture is.</summary>
        public float Before { get; init; }

        protected override void FollowPicture()
        {
            if (Object.Parent?.Get<SeenBall>() is not { } seen) return;
            bool isBehindGoal = MathF.Abs(seen.Object.Position.X) > PitchMeasures.HalfLength; // in front of the net it would seem to be in
            float nearer = isBehindGoal ? 0 : seen.Nearer ?? (seen.Object.Position.Y < SeenBall.Knees ? Nearer : 0);
            Come(seen.Object.Position + seen.Aside, nearer, Time.DeltaTime);
        }

        /// <summary>Moves the picture to its place. A replay, in which no other component updates, calls this itself.</summary>
        public void Come()
        {
            if (Object.Parent is { } ball) Come(ball.Position, 0, FadeTime);
        }

        private void Come(Vector3 ball, float nearer, float dt)
        {
            if (World.Stage.Camera is not { } camera) return;
            Vector3 eye = camera.Object.Position;
            Object.Position = ball + FigureRenderer.Towards(eye, ball, nearer + Before);
            if (Get<MeshRenderer>() is not { } leather) return;
            bool hides = IsBehindGoal(eye, ball);
            left = Mathx.MoveTowards(left, hides ? ThroughNets : 1, dt / FadeTime);
            (leather.Visible, leather.Material.Blend) = (left > 0, left < 1 ? Blend.Alpha : Blend.Solid);
            leather.Material.Values[Left] = new Vector4(left);
            Object.Parent?.Get<SeenBall>()?.IsHidden = hides;
        }

        private bool isIn;

        /// <summary>Seen through the nets, a ball behind the goal looks like a goal, so it is paler there.</summary>
        private bool IsBehindGoal(Vector3 eye, Vector3 ball)
        {
            const float grazes = 0.5f; // units
            var low = new Vector3(PitchMeasures.HalfLength, 0, -PitchMeasures.GoalHalfWidth);
            var high = new Vector3(PitchMeasures.HalfLength + PitchMeasures.GoalDepth, PitchMeasures.GoalHeight, PitchMeasures.GoalHalfWidth);
            var side = new Vector3(MathF.Sign(ball.X), 1, 1);
            (eye, ball) = (eye * side, ball * side);
            if (ball.X < low.X) isIn = false;
            else if (ball == Vector3.Clamp(ball, low, high)) isIn = true; // even while it pushes out the net
            if (isIn || ball.X < low.X || eye.X > low.X) return false;
            Vector3 way = ball - eye, one = (low - eye) / way, other = (high - eye) / way;
            Vector3 into = Vector3.Min(one, other), leave = Vector3.Max(one, other);
            float enters = MathF.Max(into.X, MathF.Max(into.Y, into.Z)), leaves = MathF.Min(1, MathF.Min(leave.X, MathF.Min(leave.Y, leave.Z)));
            return (leaves - enters) * way.Length() > grazes;
        }
    }

    /// <summary>Units towards the camera by which the player with a pointer is drawn in front of others.</summary>
    public const float SteeredNearer = 2.5f;

    /// <param name="paint">A map of the whole ball; null for the usual leather.</param>
    public static Material LookOf(Texture? paint) => new(paint == null ? Leather : Painted)
    {
        Texture = paint, Values = { [Left] = Vector4.One },
    };

    /// <summary>A ball for menu screens, with radius 1 and smooth enough for close-ups.</summary>
    public static MeshRenderer Large() => new(LargeSphere, LookOf(null)) { Visible = false };

    private static readonly Mesh LargeSphere = Round(32, 48);

    private static Mesh Round(int rings = 12, int sides = 18)
    {
        var positions = new List<Vector3>();
        var map = new List<Vector2>();
        var indices = new List<int>();
        for (int r = 0; r <= rings; r++)
            for (int s = 0; s <= sides; s++)
            {
                (float up, float wide) = MathF.SinCos((r / (float)rings - 0.5f) * MathF.PI);
                (float sin, float cos) = MathF.SinCos(s * MathF.Tau / sides);
                positions.Add(new Vector3(sin * wide, up, cos * wide));
                map.Add(new Vector2(s / (float)sides, 1 - r / (float)rings));
                if (r == rings || s == sides) continue;
                int k = r * (sides + 1) + s, above = k + sides + 1;
                indices.AddRange([k, above + 1, above, k, k + 1, above + 1]);
            }
        return new Mesh { Positions = [.. positions], Normals = [.. positions], TextureCoordinates = [.. map], Indices = [.. indices] };
    }
}
