using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// Calculates what a plate would hide in the picture. Plates use it to find a place that leaves players, the ball and the goal visible. Results are
/// shares: 1 means one whole player, or a whole goal.
/// </summary>
internal static class Behind
{
    /// <summary>Two teams, the ball, and the ring where it lands.</summary>
    private const int Most = 24;
    /// <summary>Differences smaller than this are ignored when comparing places.</summary>
    public const float Hardly = 0.05f;
    /// <summary>Half of a player's width, as a share of his height.</summary>
    private const float HalfWide = 0.15f;
    /// <summary>The ring lies on the grass. Seen from the stand, it looks like something of this height.</summary>
    private const float RingHigh = BallMarks.LandingSize * MainStand.LooksDown;

    /// <summary>How much of the players and the ball this place hides.</summary>
    /// <param name="place">Position on the canvas.</param>
    /// <param name="but">A player who may be hidden.</param>
    /// <param name="soon">Look ahead by so many seconds, assuming that all players keep running as they do.</param>
    public static float Men(World world, Rect place, BallOwner? but = null, float soon = 0)
    {
        if (world.IsUnseen) return 0;
        Span<Rect> seen = stackalloc Rect[Most];
        Look(world, seen, but, soon);
        float all = 0;
        foreach (Rect one in seen) all += one.HiddenBy(place);
        return all;
    }

    /// <summary>How much of the ball this place hides.</summary>
    public static float TheBall(World world, Rect place) => Ball.Instance is { Object.Active: true } ball && world.Stage.Camera is { } camera
        ? Upright(world, camera, ball.SeenAt - new Vector3(0, PitchMeasures.BallRadius, 0), 2 * PitchMeasures.BallRadius, 0.5f).HiddenBy(place) : 0;

    /// <returns>The first of these places that hides hardly more than the best one.</returns>
    public static Rect Freest(World world, ReadOnlySpan<Rect> places)
    {
        (Rect best, float least) = (places[0], float.MaxValue);
        foreach (Rect place in places)
            if (Men(world, place) is var hides && hides < least - Hardly) (best, least) = (place, hides);
        return best;
    }

    /// <summary>Calculates where all players are in the picture.</summary>
    /// <param name="but">Leave out this player. The place moves with him, so the others are seen relative to him.</param>
    private static void Look(World world, Span<Rect> seen, BallOwner? but, float soon)
    {
        seen.Clear();
        if (PlayerInputManager.Instance is not { Ball: { } ball } game || world.Stage.Camera is not { } camera) return;
        Vector3 follows = but is SoccerPlayer me ? me.WayIn(soon) : default;
        int count = 0;
        if (ball.Object.Active) Add(seen, ball.SeenAt - new Vector3(0, PitchMeasures.BallRadius, 0), 2 * PitchMeasures.BallRadius, 0.5f);
        if (ball.Landing is { } ring) Add(seen, ring - new Vector3(0, RingHigh / 2, 0), RingHigh, BallMarks.LandingSize / 2 / RingHigh);
        foreach (SoccerPlayer? man in game.TeamA?.Players ?? []) AddMan(seen, man);
        foreach (SoccerPlayer? man in game.TeamB?.Players ?? []) AddMan(seen, man);

        void AddMan(Span<Rect> seen, SoccerPlayer? man)
        {
            if (man is { Object.Active: true } && man != but) Add(seen, man.SeenAt + man.WayIn(soon) - follows, PitchMeasures.SeenHeight, HalfWide);
        }

        void Add(Span<Rect> seen, Vector3 foot, float height, float halfWide)
        {
            if (count < seen.Length && Upright(world, camera, foot, height, halfWide) is { Height: > 0 } body) seen[count++] = body;
        }
    }

    private static Rect Upright(World world, Camera camera, Vector3 foot, float height, float halfWide)
    {
        Vector2 feet = OnCanvas(world, camera, foot), head = OnCanvas(world, camera, foot + new Vector3(0, height, 0));
        float tall = feet.Y - head.Y, wide = tall * halfWide;
        return new Rect(feet.X - wide, head.Y, 2 * wide, tall);
    }

    /// <summary>How much of the user's own player this place hides.</summary>
    public static float UsersMan(World world, Rect place) =>
        PlayerInputManager.Instance?.Player is { } me && world.Stage.Camera is { } camera
            ? Upright(world, camera, me.SeenAt, PitchMeasures.SeenHeight, HalfWide).HiddenBy(place) : 0;

    /// <summary>True if there is only grass behind this place: no boards, no net, nobody beside the pitch.</summary>
    public static bool IsLawn(World world, Rect place) => world.Stage.Camera is { } camera
        && IsGrass(camera, world.Ui.ToPixel(new(place.X, place.Y))) && IsGrass(camera, world.Ui.ToPixel(new(place.Right, place.Y)));

    /// <summary>True if the place covers the far boards, whose lettering makes it hard to read.</summary>
    public static bool HasWords(World world, Rect place)
    {
        if (world.Stage.Camera is not { } camera) return false;
        for (int i = 0; i <= 2; i++)
        {
            (Vector3 from, Vector3 way) = camera.ScreenRay(world.Ui.ToPixel(new(place.X + place.Width * i / 2, place.Bottom)));
            (Vector3 eye, Vector3 over) = camera.ScreenRay(world.Ui.ToPixel(new(place.X + place.Width * i / 2, place.Y)));
            if (HeightAtBoards(from, way) < PitchMeasures.BoardHeight && HeightAtBoards(eye, over) > 0) return true;
        }
        return false;

        static float HeightAtBoards(Vector3 from, Vector3 way) =>
            way.Z <= 0 ? 0 : from.Y + way.Y * (PitchMeasures.HalfWidth + PitchMeasures.BoardDistance - from.Z) / way.Z;
    }

    private static bool IsGrass(Camera camera, Vector2 pixel)
    {
        const float rim = 2;
        (Vector3 from, Vector3 way) = camera.ScreenRay(pixel);
        if (way.Y >= 0) return false;
        Vector3 ground = from - way * (from.Y / way.Y);
        return MathF.Abs(ground.X) < PitchMeasures.HalfLength + rim && ground.Z < PitchMeasures.HalfWidth + rim;
    }

    /// <summary>How much of the goals this place hides.</summary>
    public static float Goals(World world, Rect place)
    {
        if (world.Stage.Camera is not { } camera) return 0;
        float all = 0;
        foreach (float x in (ReadOnlySpan<float>)[-PitchMeasures.HalfLength, PitchMeasures.HalfLength])
        {
            if (camera.WorldToViewport(new Vector3(x, 0, 0)).Z <= 0) continue;
            all += Rect.Around(Corner(x, -1, 0), Corner(x, 1, 0), Corner(x, -1, 1), Corner(x, 1, 1)).HiddenBy(place);
        }
        return all;

        Vector2 Corner(float x, float side, float up) =>
            OnCanvas(world, camera, new Vector3(x, up * PitchMeasures.GoalHeight, side * PitchMeasures.GoalHalfWidth));
    }

    private static Vector2 OnCanvas(World world, Camera camera, Vector3 point) => world.Ui.FromViewport(camera.WorldToViewport(point));
}
