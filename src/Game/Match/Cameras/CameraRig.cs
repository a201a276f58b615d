using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>Creates the 25 cameras of a match. Pairs are written once, for the right end, and mirrored for the left.</summary>
internal sealed class CameraRig(
    SceneObject parent, CameraBlender blender, TelevisionPicture television, KickOffCamera kickOff, ThrowInCamera farThrow)
{
    private readonly VirtualCameraProps[] cameras = new VirtualCameraProps[25];

    /// <summary>Position, direction and field of view of a camera, in degrees.</summary>
    private sealed record View(Vector3 Position, Vector3 Euler, float Lens)
    {
        /// <summary>For cameras that calculate their own view.</summary>
        public static readonly View Own = new(default, default, 0) { Blend = 0 };

        /// <summary>Offset from the player that the camera follows.</summary>
        public Vector3 Follow { get; init; }
        /// <summary>Seconds of the transition from the previous camera.</summary>
        public float Blend { get; init; } = 0.9f;
        /// <summary>Height of the picture at the player, in units.</summary>
        public float Seen { get; init; }
        /// <summary>Height of the picture's centre above his feet.</summary>
        public float Aim { get; init; }

        /// <summary>The same view from the other end.</summary>
        public View Mirrored => this with
        {
            Position = Position with { X = -Position.X, Z = -Position.Z }, Euler = Euler with { Y = Euler.Y + 180 },
            Follow = Follow with { X = -Follow.X, Z = -Follow.Z },
        };
    }

    public VirtualCameraProps[] Build()
    {
        // The scorer runs off, then towards his team-mates, then stands in front of the camera, with the opponents' goal and its stand behind him.
        Pair(Core.VirtualCameraGoalInitLeft, Core.VirtualCameraGoalInitRight, "runs off",
            new(new(60, 6, 0), new(6, 90, 0), 15) { Blend = 0, Seen = 5.6f, Aim = 2 });
        Pair(Core.VirtualCameraGoalStartLeft, Core.VirtualCameraGoalStartRight, "goal nearing",
            new(new(70, 5, 0), new(4, 90, 0), 30) { Follow = new(-14, 2.2f, -10), Blend = 0, Seen = 6.8f, Aim = 1.35f });
        // From nearby and below, so that he is larger than those behind him, with room for a player on a team-mate's back.
        View close = new(new(80, 3, 0), new(4, 90, 0), 34) { Follow = new(-8.2f, 1.4f, -5.9f), Blend = 2.2f, Seen = 6.6f, Aim = 1.8f };
        Put(Core.VirtualCameraGoalLeft, "scorer", new CirclingCamera(), close);
        Put(Core.VirtualCameraGoalRight, "scorer", new CirclingCamera(), close.Mirrored);
        View unlucky = new(new(-70, 2.6f, -12), new(1, -90, 0), 30) { Blend = 0, Seen = 6.4f, Aim = 1.45f };
        Put(Core.VirtualCameraOwnGoalLeft, "own goal", new CirclingCamera(), unlucky);
        Put(Core.VirtualCameraOwnGoalRight, "own goal", new CirclingCamera(), unlucky.Mirrored);

        Television(Core.VirtualCameraMatch, "match");
        Television(Core.VirtualCamera_NearGoalLeft, "left goal");
        Television(Core.VirtualCamera_NearGoalRight, "right goal");
        Put(Core.VirtualCameraKickOff, "kick-off", kickOff, View.Own);

        // Behind the goalkeeper at this end, looking over the whole pitch.
        Pair(Core.VirtualCamera_GK_KickOff_Left, Core.VirtualCamera_GK_KickOff_Right, "keeper's kick", new(new(-121, 13, 0), new(9.5f, 90, 0), 34));
        Pair(Core.VirtualCamera_5kaLeft, Core.VirtualCamera_5kaRight, "goal kick",
            new(new(-114, 8, 0), new(9.6f, 90, 0), 26) { Follow = new(-23, 8, 0), Blend = 0 });
        // Penalties look at the goal of the named end, with a narrow lens so that the goalkeeper isn't tiny beside the taker.
        Pair(Core.VirtualCamera_PenaltyLeft, Core.VirtualCamera_PenaltyRight, "penalty",
            new(new(-38, 15, 0), new(14.4f, -90, 0), 22) { Blend = 0 });

        Corner(Core.VirtualCamera_CornerTopLeft, "corner", 1, 1);
        Corner(Core.VirtualCamera_CornerTopRight, "corner", -1, 1);
        Corner(Core.VirtualCamera_CornerBottomLeft, "corner", 1, -1);
        Corner(Core.VirtualCamera_CornerBottomRight, "corner", -1, -1);

        // Over the thrower's shoulder, moving along the line with the ball. From the far line this would swap left and right.
        Put(Core.VirtualCamera_ThrowinBottom, "near throw-in", new VirtualCamera(),
            new(new(0, 9, -PitchMeasures.HalfWidth - 14), new(20, 0, 0), 42) { Follow = new(0, 9, -11), Blend = 0 });
        Put(Core.VirtualCamera_ThrowinTop, "far throw-in", farThrow, View.Own);
        Fixed(Core.VirtualCamera_Trophy, "trophy", new(7, 4.5f, -19), new(0, 3.4f, 0), 28);
        return cameras;
    }

    private void Put(int id, string name, VirtualCamera camera, View view)
    {
        SceneObject place = parent.AddChild($"camera {id}, {name}");
        place.SetActive(false);
        (place.Position, place.Rotation) = (view.Position, CameraFollowTarget.Turned(view.Euler));
        (camera.FieldOfView, camera.FollowOffset, camera.BlendTime, camera.HeightSeen) = (view.Lens, view.Follow, view.Blend, view.Seen);
        if (view.Seen > 0) camera.SmoothTime = view.Follow == default ? 0.08f : 0.13f; // with a narrow lens, the player would run out of the picture
        camera.LookAtOffset = new Vector3(0, view.Aim, 0); // low, so that the scorer stands above the banner with his name
        camera.Blender = blender;
        place.Add(camera);
        cameras[id] = new VirtualCameraProps(name, camera)
        {
            StartPosition = view.Position, StartEulerAngles = view.Euler, FollowOffset = view.Follow, LookAtOffset = camera.LookAtOffset,
            HeightSeen = view.Seen,
        };
    }

    private void Pair(int left, int right, string name, View view)
    {
        Put(left, name, new VirtualCamera(), view);
        Put(right, name, new VirtualCamera(), view.Mirrored);
    }

    private void Fixed(int id, string name, Vector3 from, Vector3 at, float lens)
    {
        Vector3 way = at - from;
        var euler = new Vector3(MathF.Atan2(-way.Y, way.Flat().Length()) * Mathx.Rad2Deg, Mathx.YawOf(way), 0);
        Put(id, name, new VirtualCamera(), new(from, euler, lens) { Blend = 0 });
    }

    /// <summary>Moves there slowly from wherever the previous camera was.</summary>
    private void Television(int id, string name) => Put(id, name, new TelevisionCamera(television), View.Own with { Blend = 1.5f });

    /// <summary>
    /// Shows taker, penalty area and goal in one picture, always from the side of the main stand, so that left stays left. A team that defends the
    /// left half takes its corners at the right end.
    /// </summary>
    private void Corner(int id, string name, int end, int top) =>
        Put(id, name, new CornerCamera(end, top), new(default, CornerCamera.Looks(end, top), CornerCamera.Lens(top)) { Blend = 0 });
}
