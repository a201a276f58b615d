using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>What lies under a finger, and where in the picture a place of the pitch is.</summary>
internal sealed class Pointing(PlayerInputManager hands) : HandsPart(hands)
{
    public static bool IsOnPitch(Vector3 point) => point is { X: > -100 and < 100, Z: > -65 and < 65 };

    /// <summary>Who was under the finger when it came down: until it is lifted he has run on, and the camera with him.</summary>
    public SoccerPlayer? PressedOn { get; private set; }
    /// <summary>And the grass.</summary>
    private Vector3? pressedAt;
    /// <summary>It came down on an opponent with the ball.</summary>
    public bool PressedOnCarrier { get; private set; }
    /// <summary>Or on the man whom he steered already.</summary>
    public bool PressedOnHim { get; private set; }

    private double pressed = double.NegativeInfinity;

    /// <summary>A finger comes down.</summary>
    public void PressOn(Vector2 pixel)
    {
        (PressedOn, pressedAt, pressed) = (MateUnder(pixel), PitchUnder(pixel), Time.UnscaledNow);
        PressedOnCarrier = Ball?.Owner is SoccerPlayer carrier && carrier.ParentTeam != Player?.ParentTeam && IsAtBody(carrier, pixel);
        PressedOnHim = Player is { } me && PressedOn == null && IsAtBody(me, pixel);
        for (int i = 0; i < goals.Length; i++)
            if (Eyes != null && Stadium.Instance?.Branka(i) is { } goal) goalsThen[i] = PixelOf(goal.BrankarSpot);
    }

    /// <summary>
    /// The grass under a finger; a finger on one of his own men means him, also when he has just stepped over a line. Seen from so low the
    /// grass behind a man's chest lies a good pass farther away.
    /// </summary>
    public Vector3? PlaceUnder(Vector2 pixel) =>
        MateMeant(pixel) is { } mate ? InsideLines(mate.Position) : (RestsOnGrass(pixel) ? pressedAt : null) ?? PitchUnder(pixel);

    /// <summary>However far a click slips: whoever was under it as it came down is meant.</summary>
    public SoccerPlayer? MateMeant(Vector2 pixel) => (Gestures.IsSwiping ? null : PressedOn) ?? MateUnder(pixel);

    private bool RestsOnGrass(Vector2 pixel) => !Gestures.IsSwiping && IsStill(pixel, Gestures.SwipeStartPos);

    /// <summary>A finger that rests trembles a little.</summary>
    public bool IsStill(Vector2 finger, Vector2 since)
    {
        const float trembles = 0.02f; // of the screen's height
        return Vector2.Distance(finger, since) < trembles * Input.ScreenSize.Y;
    }

    /// <summary>On whoever has the ball, or beside it.</summary>
    public bool IsAtBall(Vector2 finger) =>
        (Ball!.Owner is SoccerPlayer carrier && IsAtBody(carrier, finger))
        || (PitchUnder(finger) is { } point && Vector3.Distance(point, Ball.Position) < TapsInPlay.ReceiverReach);

    private static Vector3 InsideLines(Vector3 place) => new(
        Math.Clamp(place.X, -PitchMeasures.HalfLength, PitchMeasures.HalfLength), 0,
        Math.Clamp(place.Z, -PitchMeasures.HalfWidth, PitchMeasures.HalfWidth));

    /// <summary>
    /// Where the eye has its own men: a moment behind, while they run and the camera turns. By their places in the team.
    /// </summary>
    private Vector2[] trails = [];
    /// <summary>And the goals, by their sides.</summary>
    private readonly Vector2[] goals = new Vector2[2];
    /// <summary>Where they were when the finger came down.</summary>
    private readonly Vector2[] goalsThen = new Vector2[2];

    public void FollowByEye()
    {
        const float behind = 0.2f, leap = 0.15f; // seconds, and a part of the screen's height: from there on it is another picture
        if (Eyes == null || Player?.ParentTeam is not { } team) return;
        float old = MathF.Exp(-Time.UnscaledDeltaTime / behind);
        if (trails.Length < team.Players.Length) trails = new Vector2[team.Players.Length];
        for (int i = 0; i < team.Players.Length; i++)
            if (team.Players[i] is { } man) trails[i] = Vector2.Lerp(PixelOf(man.Position.Flat()), trails[i], old);
        for (int i = 0; i < goals.Length; i++)
        {
            if (Stadium.Instance?.Branka(i) is not { } goal) continue;
            Vector2 now = PixelOf(goal.BrankarSpot);
            goals[i] = Vector2.Distance(now, goals[i]) > leap * Input.ScreenSize.Y ? now : Vector2.Lerp(now, goals[i], old);
        }
    }

    /// <summary>It was aimed before it began, and is over before any hand could follow a picture that moves.</summary>
    public bool IsFlick => Time.UnscaledNow - pressed < 0.3f;

    /// <summary>
    /// Where a finger would be now that has been on the goal, while the camera turned. A flick was aimed before it began, a slow stroke follows the
    /// picture.
    /// </summary>
    public Vector2 OnGoalAsSeen(Vector2 finger, FieldSide side) =>
        finger + PixelOf(Stadium.Instance!.Branka((int)side).BrankarSpot) - (IsFlick ? goalsThen : goals)[(int)side];

    /// <summary>A finger beside a man, or where he was a moment ago, still means him, and not the grass behind him.</summary>
    public SoccerPlayer? MateUnder(Vector2 pixel)
    {
        const float stillMeansHim = 0.7f, steps = 4, ratherNow = 0.2f;
        if (Hands.SignUnder(pixel) is { } outside && outside.ParentTeam == Player?.ParentTeam && outside != Player) return outside;
        SoccerPlayer? meant = null;
        float least = stillMeansHim;
        SoccerPlayer?[] team = Player?.ParentTeam?.Players ?? [];
        for (int i = 0; i < Math.Min(team.Length, trails.Length); i++)
        {
            if (team[i] is not { } mate || mate == Player || Eyes == null) continue;
            Vector2 sinceThen = PixelOf(mate.Position.Flat()) - trails[i];
            for (float ago = 0; ago <= 1; ago += 1 / steps)
                if (Beside(mate, pixel + sinceThen * ago) + ago * ratherNow is var off && off < least) (meant, least) = (mate, off);
        }
        return meant;
    }

    /// <summary>Whoever points past the lines or into the stands, and at no goal, still wants one of his men to have the ball.</summary>
    public SoccerPlayer? NearestMate(Vector2 pixel)
    {
        (SoccerPlayer? nearest, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? mate in Player?.ParentTeam?.Players ?? [])
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == Player || Eyes?.Sees(mate.Position) != true) continue;
            float off = Vector2.Distance(PixelOf(mate.Position), pixel);
            if (off < least) (nearest, least) = (mate, off);
        }
        return nearest;
    }

    /// <summary>Or a man's width beside him: he runs, and the camera moves.</summary>
    public bool IsAtBody(SoccerPlayer man, Vector2 pixel) => Beside(man, pixel) < 0.6f;

    /// <summary>A pointer on the chest of a dummy means him, and not the grass behind.</summary>
    public Vector3? TargetUnder(Vector2 pixel)
    {
        const float tall = 3.4f, near = 0.35f;
        foreach (Vector3 place in Hands.Targets())
            if (Beside(place, tall, pixel) < near) return place;
        return null;
    }

    private float Beside(SoccerPlayer man, Vector2 pixel) => Beside(man.Position, PitchMeasures.SeenHeight, pixel);

    /// <returns>How far off the middle of what stands there, in the picture, as a part of its height.</returns>
    private float Beside(Vector3 place, float tall, Vector2 pixel)
    {
        if (Eyes is not { } eyes) return float.MaxValue;
        Vector3 feet = eyes.WorldToScreen(place.Flat()), head = eyes.WorldToScreen(place.Flat() + new Vector3(0, tall, 0));
        if (feet.Z <= 0 || head.Y <= feet.Y) return float.MaxValue; // behind the eye, or right below it
        return Vector2.Distance(pixel, new Vector2(feet.X, Math.Clamp(pixel.Y, feet.Y, head.Y))) / (head.Y - feet.Y);
    }

    /// <summary>Where one sees a place that lies before the eye.</summary>
    public Vector2 PixelOf(Vector3 place)
    {
        Vector3 seen = Eyes!.WorldToScreen(place);
        return new Vector2(seen.X, seen.Y);
    }

    public Vector3? PitchUnder(Vector2 pixel) => OnPlane(pixel, Vector3.UnitY, Vector3.Zero);

    /// <summary>Where the line of sight through a pixel meets a plane; none behind the eye.</summary>
    public Vector3? OnPlane(Vector2 pixel, Vector3 normal, Vector3 point)
    {
        if (Eyes is not { } eyes) return null;
        (Vector3 from, Vector3 way) = eyes.ScreenRay(pixel);
        float slope = Vector3.Dot(way, normal);
        if (MathF.Abs(slope) < 1e-5f) return null;
        float far = Vector3.Dot(point - from, normal) / slope;
        return far > 0 ? from + way * far : null;
    }
}
