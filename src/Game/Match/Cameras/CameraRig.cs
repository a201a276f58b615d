using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>Sets up the 25 cameras of a match. Left and right ones are mirrored: written once, for the right end.</summary>
internal sealed class CameraRig(
    SceneObject parent, CameraBlender blender, TelevisionPicture television, KickOffCamera kickOff, ThrowInCamera farThrow)
{
    private readonly VirtualCameraProps[] cameras = new VirtualCameraProps[25];

    public VirtualCameraProps[] Build()
    {
        // The scorer through a long lens, then from nearby, then face to face; the opponents' goal and its stand behind him.
        Pair(Core.VirtualCameraGoalInitLeft, Core.VirtualCameraGoalInitRight, "goal from afar",
            new(60, 6, 0), new(6, 90, 0), 15, blend: 0, seen: 7.5f, aim: 2.1f);
        Pair(Core.VirtualCameraGoalStartLeft, Core.VirtualCameraGoalStartRight, "goal nearing",
            new(70, 5, 0), new(4, 90, 0), 30, follow: new(-14, 2.2f, -10), blend: 0, seen: 6.8f, aim: 1.35f);
        Pair(Core.VirtualCameraGoalLeft, Core.VirtualCameraGoalRight, "scorer",
            new(80, 3, 0), new(4, 90, 0), 34, follow: new(-10.5f, 1.7f, -7.5f), blend: 2.2f,
            seen: 6.8f, aim: 1.95f); // who rides on a mate's back has a head, too
        Pair(Core.VirtualCameraOwnGoalLeft, Core.VirtualCameraOwnGoalRight, "own goal",
            new(-70, 2.6f, -12), new(1, -90, 0), 30, blend: 0, seen: 7, aim: 1.5f);

        Television(Core.VirtualCameraMatch, "match");
        Television(Core.VirtualCamera_NearGoalLeft, "left goal");
        Television(Core.VirtualCamera_NearGoalRight, "right goal");
        Put(Core.VirtualCameraKickOff, "kick-off", kickOff, default, default, lens: 0, blend: 0);

        // Behind the goalkeeper of this end, over the whole pitch.
        Pair(Core.VirtualCamera_GK_KickOff_Left, Core.VirtualCamera_GK_KickOff_Right, "keeper's kick", new(-121, 13, 0), new(9.5f, 90, 0), 34);
        Pair(Core.VirtualCamera_5kaLeft, Core.VirtualCamera_5kaRight, "goal kick",
            new(-114, 8, 0), new(9.6f, 90, 0), 26, follow: new(-23, 8, 0), blend: 0);
        // Penalties look at the goal of the named end, through a long lens: the keeper is no speck beside the taker.
        Pair(Core.VirtualCamera_PenaltyLeft, Core.VirtualCamera_PenaltyRight, "penalty", new(-38, 15, 0), new(14.4f, -90, 0), 22, blend: 0);

        Corner(Core.VirtualCamera_CornerTopLeft, "corner", 1, 1);
        Corner(Core.VirtualCamera_CornerTopRight, "corner", -1, 1);
        Corner(Core.VirtualCamera_CornerBottomLeft, "corner", 1, -1);
        Corner(Core.VirtualCamera_CornerBottomRight, "corner", -1, -1);

        // Over the thrower's shoulder; it walks along the line with the ball. From the far line that would turn left and right round.
        Put(Core.VirtualCamera_ThrowinBottom, "near throw-in", new VirtualCamera(),
            new(0, 9, -PitchMeasures.HalfWidth - 14), new(20, 0, 0), 42, new(0, 9, -11), blend: 0);
        Put(Core.VirtualCamera_ThrowinTop, "far throw-in", farThrow, default, default, lens: 0, blend: 0);
        Fixed(Core.VirtualCamera_Trophy, "trophy", new(7, 4.5f, -19), new(0, 3.4f, 0), 28);
        return cameras;
    }

    private void Put(int id, string name, VirtualCamera camera, Vector3 position, Vector3 euler, float lens,
        Vector3 follow = default, float blend = 0.9f, float seen = 0, float aim = 0)
    {
        SceneObject place = parent.AddChild($"camera {id}, {name}");
        place.SetActive(false);
        (place.Position, place.Rotation) = (position, CameraFollowTarget.Turned(euler));
        (camera.FieldOfView, camera.FollowOffset, camera.BlendTime, camera.HeightSeen, camera.Blender) = (lens, follow, blend, seen, blender);
        if (seen > 0) camera.SmoothTime = follow == default ? 0.08f : 0.13f; // through a long lens he would run out of the picture
        camera.LookAtOffset = new Vector3(0, aim, 0); // low, so that the scorer stands above the banner with his name
        place.Add(camera);
        cameras[id] = new VirtualCameraProps(name, camera)
        {
            StartPosition = position, StartEulerAngles = euler, FollowOffset = follow, LookAtOffset = camera.LookAtOffset,
        };
    }

    private void Pair(int left, int right, string name, Vector3 position, Vector3 euler, float lens,
        Vector3 follow = default, float blend = 0.9f, float seen = 0, float aim = 0)
    {
        Put(left, name, new VirtualCamera(), position, euler, lens, follow, blend, seen, aim);
        Put(right, name, new VirtualCamera(), position with { X = -position.X, Z = -position.Z }, euler with { Y = euler.Y + 180 }, lens,
            follow with { X = -follow.X, Z = -follow.Z }, blend, seen, aim);
    }

    private void Fixed(int id, string name, Vector3 from, Vector3 at, float lens)
    {
        Vector3 way = at - from;
        var euler = new Vector3(MathF.Atan2(-way.Y, way.Flat().Length()) * Mathx.Rad2Deg, Mathx.YawOf(way), 0);
        Put(id, name, new VirtualCamera(), from, euler, lens, blend: 0);
    }

    /// <summary>It comes without haste, from wherever the camera before was.</summary>
    private void Television(int id, string name) => Put(id, name, new TelevisionCamera(television), default, default, lens: 0, blend: 1.5f);

    /// <summary>
    /// Taker, penalty area and goal in one picture, always from the main stand's side, so that left stays left. A team that
    /// defends the left half takes its corners at the right end.
    /// </summary>
    private void Corner(int id, string name, int end, int top)
    {
        Put(id, name, new CornerCamera(end, top), default, CornerCamera.Looks(end, top), CornerCamera.Lens(top), blend: 0);
    }
}
