/*
 * Build puts the whole stadium under one root: solid colliders, triggers for the ball, and empty
 * objects that only mark a position and a direction. BuildSide runs once for each FieldSide and
 * mirrors its measurements with a sign, end, which is -1 or 1. It calls BuildGoal first, because
 * the penalty area and the returned StadiumSide refer to the Branka made there. Box turns two
 * corners into a placed shape; Solid and Zone add the collider, and Spot makes the markers. The
 * Stadium component comes last and collects the references. Build places no ball: BuildBall does
 * that separately.
 */
using Corvane.Engine.Physics;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Builds everything on a pitch that affects play: ground, goals, nets, boards, lines, positions and the ball. Nothing here is visible: stadiums add
/// the looks, and tests play without them.
/// </summary>
public static partial class PitchBuilder
{
    /// <summary>
    /// Zones use this as their collider mask, so players set off none of them. The shift only works
    /// for layer numbers below 32, because C# would wrap a larger one round to another bit.
    /// </summary>
    private const int OnlyBall = 1 << Layers.Ball;
    /// <summary>
    /// Zones reach 80 units up so that high balls still touch them; above that height a ball
    /// touches none.
    /// </summary>
    private const float NetThickness = 0.1f, ZoneDepth = 12, ZoneHeight = 80;
    /// <summary>The ball is out, or in the goal, only when all of it is over the line.</summary>
    private const float WholeBall = 2 * BallRadius;

    // ---------------------------------------------------------------- stadium

    public static Stadium Build(World world)
    {
        SceneObject root = world.Create("stadium");
        SceneObject surface = root.AddChild("field");
        var area = new Shape.Box(new Vector3(HalfLength * 2, 1, HalfWidth * 2));
        // The box is centred on the origin and measures 199.12 by 1 by 129, the area inside the
        // lines. Its empty mask selects no layer: leaving the pitch is noticed by the zones
        // outside the lines, not by this collider.
        var field = surface.Add(new StadiumField
        {
            FieldCollider = surface.Add(new Collider { Shape = area, IsTrigger = true, IsStatic = true, Mask = 0 }),
            CameraClampMin = new Vector3(-HalfLength, 0, -HalfWidth - 60),
            CameraClampMax = new Vector3(HalfLength, 60, HalfWidth),
        });
        BuildGround(root);
        StadiumSide left = BuildSide(root, FieldSide.Left), right = BuildSide(root, FieldSide.Right);
        foreach (int top in (ReadOnlySpan<int>)[-1, 1])
        {
            // The zone starts a ball's diameter outside the line because a trigger reacts to the
            // ball's surface, not its centre. The line is at 64.5 and the zone at 65: when the
            // ball first touches it, the centre is at 64.75 and the rear edge exactly on the line.
            float near = HalfWidth + WholeBall, far = near + ZoneDepth;
            Zone(root, "touch line", Layers.TouchLine, new Vector3(-StandsX, 0, top * near), new Vector3(StandsX, ZoneHeight, top * far));
        }

        return root.Add(new Stadium
        {
            Field = field,
            LeftSide = left,
            RightSide = right,
            KickoffPosition = Spot(root, "kick-off", default, 0),
            TrophyHolderPosition = Spot(root, "trophy", new Vector3(0, 0, HalfWidth + 2), 180), // between the two rows of players
            KickoffAttackers = KickOff(attacking: true),
            KickoffDefenders = KickOff(attacking: false),
            TrophyPositions = new TeamPositionsBase([new Vector3(0, 0, 40), .. AroundTheTrophy]),
        });
    }

    /// <summary>Four players beside the trophy holder and six behind, close enough to fit into one picture without hiding a face.</summary>
    private static readonly Vector3[] AroundTheTrophy =
    [
        new(-2.7f, 0, 41), new(2.7f, 0, 41), new(-5.3f, 0, 42.2f), new(5.3f, 0, 42.2f),
        new(-1.4f, 0, 44), new(1.4f, 0, 44), new(-4.1f, 0, 44.8f), new(4.1f, 0, 44.8f), new(-6.8f, 0, 45.4f), new(6.8f, 0, 45.4f),
    ];

    /// <summary>
    /// Kick-off positions in the left half, in reverse squad order: strikers, then midfield and defence from right to left. The player who gets the
    /// first pass stands beside the ball as the camera sees it, so he hides neither the ball nor the taker.
    /// </summary>
    private static Vector3[] KickOff(bool attacking)
    {
        // Order and number matter: the defending list takes the last four places, the defence,
        // with shape[5..], so a place added before them would shift that cut. Attackers get nine
        // places and defenders ten, because the taker at the ball has no entry here.
        Vector3[] shape =
        [
            new(-7, 0, 2), new(-20, 0, -38), new(-27, 0, -15), new(-27, 0, 15), new(-20, 0, 38),
            new(-48, 0, -40), new(-54, 0, -14), new(-54, 0, 14), new(-48, 0, 40),
        ];
        if (attacking) return shape;
        // Only two strikers wait at the circle: more would look crowded.
        return [new(-25, 0, 9), new(-18.5f, 0, -7), new(-24, 0, -38), new(-36, 0, -13), new(-36, 0, 13), new(-24, 0, 38), .. shape[5..]];
    }

    private static void BuildGround(SceneObject root)
    {
        // The upper face lies at y = 0, the height from which the other parts are measured. It
        // extends far beyond the stands.
        SceneObject ground = Solid(root, "ground", Layers.Ground, Grass, new Vector3(-300, -4, -300), new Vector3(300, 0, 300));
        ground.Tag = Core.HriskoTag;
        foreach (int end in (ReadOnlySpan<int>)[-1, 1])
        {
            // The inner faces stand at x = ±107.06 and z = ±72. Thickness is added in the
            // direction of end, so thicker boards would grow outwards and leave BoardDistance
            // true.
            float x = end * (HalfLength + BoardDistance), z = end * (HalfWidth + BoardDistance);
            Solid(root, "boards", Layers.Obstacle, Board, new Vector3(x, 0, -StandsZ), new Vector3(x + end * 0.4f, BoardHeight, StandsZ));
            Solid(root, "boards", Layers.Obstacle, Board, new Vector3(-StandsX, 0, z), new Vector3(StandsX, BoardHeight, z + end * 0.4f));
            Solid(root, "stand", Layers.Obstacle, Board, new Vector3(end * StandsX, 0, -200), new Vector3(end * (StandsX + 5), 200, 200));
            Solid(root, "stand", Layers.Obstacle, Board, new Vector3(-200, 0, end * StandsZ), new Vector3(200, 200, end * (StandsZ + 5)));
        }
    }

    // ---------------------------------------------------------------- one end

    private static StadiumSide BuildSide(SceneObject root, FieldSide side)
    {
        int end = -side.Attack();
        SceneObject place = root.AddChild($"{side} end".ToLowerInvariant());
        // The yaw looks from this goal into the pitch. Adding 180 turns a marker towards the goal,
        // as for penalties; on the right that gives 450, the same direction as 90.
        float line = end * HalfLength, facing = side == FieldSide.Left ? 90 : 270;
        Branka goal = BuildGoal(place, side);
        goal.brankarSpot = Spot(place, "goalkeeper", new Vector3(end * (HalfLength - 2.6f), 0, 0), facing);

        float front = end * (HalfLength - PenaltyAreaDepth);
        Vector3 corner = new(line, 0, -PenaltyAreaHalfWidth), opposite = new(front, ZoneHeight, PenaltyAreaHalfWidth);
        Zone(place, "penalty area", Layers.PenaltyArea, corner, opposite).Add(new PenaltyArea { Branka = goal });

        const float lane = 3.2f; // farther apart, their arms would go through the tunnel's walls
        // PenaltyZ and MatchFinishZ receive x coordinates, because the goals stand at the ends of
        // x. For end = 1 they are 68.26 and about -33.19, the latter in the other half.
        return new StadiumSide
        {
            Branka = goal,
            StadiumEntryPosition = Spot(place, "tunnel", new Vector3(end * lane, 0, HalfWidth + 13), 180),
            FieldEntryPosition = Spot(place, "way onto the pitch", new Vector3(end * lane, 0, HalfWidth - 2), 180),
            CelebrationSpot = Spot(place, "celebration", new Vector3(end * 46, 0, -end * 16), facing),
            BallPenaltyPoint = Spot(place, "penalty spot", new Vector3(end * (HalfLength - PenaltySpotDistance), BallRadius, 0), facing + 180),
            PlayerPenaltyPoint = Spot(place, "penalty taker", new Vector3(end * (HalfLength - PenaltySpotDistance - RunUp), 0, 0), facing + 180),
            GoalShootPoint = Spot(place, "aim", new Vector3(line, BallRadius, 0), facing),
            KickinPositionBall = Spot(place, "goal kick", new Vector3(end * (HalfLength - GoalAreaDepth + 0.6f), BallRadius, 8), facing),
            KickinPositionGoalie = Spot(place, "goal kick taker", new Vector3(end * (HalfLength - GoalAreaDepth + 0.6f + RunUp), 0, 8), facing),
            StartRotation = facing,
            PenaltyZ = front,
            MatchFinishZ = -end * HalfLength / 3,
            BottomCorner = BuildCorner(place, end, -1),
            TopCorner = BuildCorner(place, end, 1),
        };
    }

    private static StadiumCorner BuildCorner(SceneObject place, int end, int top)
    {
        var flag = new Vector3(end * HalfLength, 0, top * HalfWidth);
        Vector3 inwards = Vector3.Normalize(new Vector3(-end * 0.42f, 0, -top)); // towards the edge of the goal area
        // This is inwards turned by a right angle. Multiplying by end * top makes it point away
        // from the goal line at all four corners. With both at 1, the ball lies near (97.8, 64.2),
        // inside the flag at (99.56, 64.5); with the wrong sign it would lie behind the goal line.
        Vector3 besideTheFlag = new Vector3(inwards.Z, 0, -inwards.X) * (end * top); // so that the taker doesn't run through the flag
        Vector3 ball = flag + inwards + besideTheFlag * 1.5f;
        float facing = Mathx.YawOf(inwards);
        return new StadiumCorner(
            Spot(place, "corner camera", flag - inwards * 16 + Vector3.UnitY * 9, facing),
            Spot(place, "corner taker", ball - inwards * RunUp, facing),
            Spot(place, "corner ball", ball + Vector3.UnitY * BallRadius, facing));
    }

    private static Branka BuildGoal(SceneObject place, FieldSide side)
    {
        int end = -side.Attack();
        float line = end * HalfLength, back = line + end * GoalDepth;
        // These are the centre lines of post and bar, at 10.66 and 7.16. Adding the radius keeps
        // the inner faces at 10.5 and 7, so the opening has its full size.
        const float post = GoalHalfWidth + PostRadius, bar = GoalHeight + PostRadius, half = NetThickness / 2;

        foreach (int top in (ReadOnlySpan<int>)[-1, 1])
        {
            Frame(place, new Vector3(line, bar / 2, top * post), bar, upright: true);
            Solid(place, "side net", Layers.Net, Net, new Vector3(line, 0, top * post - half), new Vector3(back, bar, top * post + half));
        }
        Frame(place, new Vector3(line, bar, 0), post * 2, upright: false);
        Solid(place, "roof net", Layers.Net, Net, new Vector3(line, bar - half, -post), new Vector3(back, bar + half, post));
        SceneObject backNet = Solid(place, "back net", Layers.Net, Net, new Vector3(back - half, 0, -post), new Vector3(back + half, bar, post));

        // As at the touch lines, the ball must be wholly over: with the line at 99.56, the goal
        // zone starts at 100.06 and ends at the back net, at 104.56.
        float near = line + end * WholeBall, far = near + end * ZoneDepth;
        SceneObject room = Zone(place, "goal", Layers.Goal, new Vector3(near, 0, -GoalHalfWidth), new Vector3(back, GoalHeight, GoalHalfWidth));
        Branka goal = room.Add(new Branka { FieldSide = side });
        goal.ZadnaSiet = backNet.Add(new ZadnaSiet { LeftSide = side == FieldSide.Left });

        // Two zones beside the goal and one above the bar surround the opening and leave it free,
        // so a ball entering the goal doesn't also count as behind it. At the corners they overlap
        // the touch line zones.
        foreach (int top in (ReadOnlySpan<int>)[-1, 1])
            Behind(new Vector3(near, 0, top * post), new Vector3(far, ZoneHeight, top * (HalfWidth + ZoneDepth)));
        Behind(new Vector3(near, bar, -post), new Vector3(far, ZoneHeight, post));
        return goal;

        void Behind(Vector3 a, Vector3 b) => Zone(place, "behind goal", Layers.BehindGoal, a, b).Add(new BehindGoal { Branka = goal });
    }

    private static void Frame(SceneObject place, Vector3 at, float length, bool upright)
    {
        SceneObject post = place.AddChild(upright ? "post" : "bar", at);
        post.Layer = Layers.GoalFrame;
        // The capsule stands upright by default; a quarter turn about x lays it along z, from post
        // to post.
        if (!upright) post.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
        post.Add(new Collider { Shape = new Shape.Capsule(PostRadius, length + PostRadius), IsStatic = true, Material = Steel });
    }

    // ---------------------------------------------------------------- parts

    private static SceneObject Spot(SceneObject parent, string name, Vector3 at, float yaw)
    {
        SceneObject spot = parent.AddChild(name, at);
        spot.Yaw = yaw;
        return spot;
    }

    /// <summary>
    /// The corners may come in any order, as long as they are opposite. Mirrored callers need this:
    /// boards from x = -107.06 to -107.46 get their centre at -107.26 and, thanks to Abs, a width
    /// of 0.4 instead of -0.4.
    /// </summary>
    private static SceneObject Box(SceneObject parent, string name, int layer, Vector3 a, Vector3 b, out Shape.Box shape)
    {
        SceneObject thing = parent.AddChild(name, (a + b) / 2);
        thing.Layer = layer;
        shape = new Shape.Box(Vector3.Abs(b - a));
        return thing;
    }

    private static SceneObject Solid(SceneObject parent, string name, int layer, PhysicsMaterial material, Vector3 a, Vector3 b)
    {
        SceneObject thing = Box(parent, name, layer, a, b, out Shape.Box shape);
        thing.Add(new Collider { Shape = shape, IsStatic = true, Material = material });
        return thing;
    }

    /// <summary>
    /// The ball passes through a zone, which only reports it. The layer tells what kind of place it
    /// is, and callers add a component to the returned object where a zone must lead to its Branka.
    /// </summary>
    private static SceneObject Zone(SceneObject parent, string name, int layer, Vector3 a, Vector3 b)
    {
        SceneObject thing = Box(parent, name, layer, a, b, out Shape.Box shape);
        thing.Add(new Collider { Shape = shape, IsTrigger = true, IsStatic = true, Mask = OnlyBall });
        return thing;
    }
}
