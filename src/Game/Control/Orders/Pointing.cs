using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Finds what is under a finger, and where a place on the pitch appears on the screen.</summary>
internal sealed class Pointing(PlayerInputManager hands) : HandsPart(hands)
{
    public static bool IsOnPitch(Vector3 point) => point is { X: > -100 and < 100, Z: > -65 and < 65 };

    // What was under the finger when it came down. By the release, players and camera have moved on.
    /// <summary>The team-mate under the finger.</summary>
    public SoccerPlayer? PressedOn { get; private set; }
    private Vector3? pressedAt;
    /// <summary>An opponent with the ball was under the finger.</summary>
    public bool PressedOnCarrier { get; private set; }
    /// <summary>The user's own player was under the finger.</summary>
    public bool PressedOnHim { get; private set; }

    private double pressed = double.NegativeInfinity;

    /// <summary>Stores what is under a finger that comes down.</summary>
    public void PressOn(Vector2 pixel)
    {
        (PressedOn, pressedAt, pressed) = (MateUnder(pixel), PitchUnder(pixel), Time.UnscaledNow);
        PressedOnCarrier = Ball?.Owner is SoccerPlayer carrier && carrier.ParentTeam != Player?.ParentTeam && IsAtBody(carrier, pixel);
        PressedOnHim = Player is { } me && PressedOn == null && IsAtBody(me, pixel);
        for (int i = 0; i < goalsAsSeen.Length; i++)
            if (Eyes != null && Stadium.Instance?.Branka(i) is { } goal) goalsAtPress[i] = PixelOf(goal.BrankarSpot);
    }

    /// <summary>
    /// The place that a finger means. On a team-mate that is his place, even just outside the lines. The camera is low, so the grass behind his chest
    /// is a long pass farther away.
    /// </summary>
    public Vector3? PlaceUnder(Vector2 pixel) =>
        MateMeant(pixel) is { } mate ? InsideLines(mate.Position) : (RestsOnGrass(pixel) ? pressedAt : null) ?? PitchUnder(pixel);

    /// <summary>The team-mate who is meant: the one under the finger when it came down, however far it has slipped since.</summary>
    public SoccerPlayer? MateMeant(Vector2 pixel) => (Gestures.IsSwiping ? null : PressedOn) ?? MateUnder(pixel);

    private bool RestsOnGrass(Vector2 pixel) => !Gestures.IsSwiping && IsStill(pixel, Gestures.SwipeStartPos);

    /// <summary>Whether a finger rests. It may tremble a little.</summary>
    public bool IsStill(Vector2 finger, Vector2 since)
    {
        const float tremble = 0.02f; // share of the screen's height
        return Vector2.Distance(finger, since) < tremble * Input.ScreenSize.Y;
    }

    /// <summary>The finger is on the player with the ball, or beside the ball.</summary>
    public bool IsAtBall(Vector2 finger) =>
        (Ball!.Owner is SoccerPlayer carrier && IsAtBody(carrier, finger))
        || (PitchUnder(finger) is { } point && Vector3.Distance(point, Ball.Position) < TapsInPlay.ReceiverReach);

    private static Vector3 InsideLines(Vector3 place) => new(
        Math.Clamp(place.X, -PitchMeasures.HalfLength, PitchMeasures.HalfLength), 0,
        Math.Clamp(place.Z, -PitchMeasures.HalfWidth, PitchMeasures.HalfWidth));

    // The user's eye lags behind moving players and a turning camera, so a finger may be aimed at where they were on the screen a moment ago.
    private Vector2[] matesAsSeen = []; // by the player's index in the team
    private readonly Vector2[] goalsAsSeen = new Vector2[2]; // by side
    private readonly Vector2[] goalsAtPress = new Vector2[2]; // when the finger came down

    public void FollowByEye()
    {
        const float lag = 0.2f; // seconds
        const float cut = 0.15f; // share of the screen's height: a goal that jumps farther is seen by another camera
        if (World.IsUnseen || Eyes == null || Player?.ParentTeam is not { } team) return;
        float old = MathF.Exp(-Time.UnscaledDeltaTime / lag);
        if (matesAsSeen.Length < team.Players.Length) matesAsSeen = new Vector2[team.Players.Length];
        for (int i = 0; i < team.Players.Length; i++)
            if (team.Players[i] is { } man) matesAsSeen[i] = Vector2.Lerp(PixelOf(man.SeenAt.Flat()), matesAsSeen[i], old);
        for (int i = 0; i < goalsAsSeen.Length; i++)
        {
            if (Stadium.Instance?.Branka(i) is not { } goal) continue;
            Vector2 now = PixelOf(goal.BrankarSpot);
            goalsAsSeen[i] = Vector2.Distance(now, goalsAsSeen[i]) > cut * Input.ScreenSize.Y ? now : Vector2.Lerp(now, goalsAsSeen[i], old);
        }
    }

    /// <summary>A quick swipe, which was aimed before it began: no hand can follow a moving picture that fast.</summary>
    public bool IsFlick => Time.UnscaledNow - pressed < 0.3f;

    /// <summary>
    /// Corrects the place of a finger at the goal for the movement of the camera: a flick was aimed at the picture before it, a slow swipe lags only
    /// a little.
    /// </summary>
    public Vector2 OnGoalAsSeen(Vector2 finger, FieldSide side) =>
        finger + PixelOf(Stadium.Instance!.Branka((int)side).BrankarSpot) - (IsFlick ? goalsAtPress : goalsAsSeen)[(int)side];

    /// <summary>The team-mate under a finger. It may also be beside him, or where he was a moment ago.</summary>
    public SoccerPlayer? MateUnder(Vector2 pixel)
    {
        const float widest = 0.7f; // share of his height between him and the finger
        const float steps = 4, costOfLag = 0.2f; // places along his trail; the older ones count as farther away
        if (Hands.SignUnder(pixel) is { } outside && outside.ParentTeam == Player?.ParentTeam && outside != Player) return outside;
        SoccerPlayer? meant = null;
        float least = widest;
        SoccerPlayer?[] team = Player?.ParentTeam?.Players ?? [];
        for (int i = 0; i < Math.Min(team.Length, matesAsSeen.Length); i++)
        {
            if (team[i] is not { } mate || mate == Player || Eyes == null) continue;
            Vector2 sinceThen = PixelOf(mate.SeenAt.Flat()) - matesAsSeen[i];
            for (float ago = 0; ago <= 1; ago += 1 / steps)
                if (Beside(mate, pixel + sinceThen * ago) + ago * costOfLag is var off && off < least) (meant, least) = (mate, off);
        }
        return meant;
    }

    /// <summary>The visible team-mate nearest to a finger, for a tap outside the pitch that is aimed at no goal.</summary>
    public SoccerPlayer? NearestMate(Vector2 pixel)
    {
        (SoccerPlayer? nearest, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? mate in Player?.ParentTeam?.Players ?? [])
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == Player || Eyes?.Sees(mate.Position) != true) continue;
            float off = Vector2.Distance(PixelOf(mate.SeenAt), pixel);
            if (off < least) (nearest, least) = (mate, off);
        }
        return nearest;
    }

    /// <summary>The finger is on a player, or up to a body's width beside him, because he and the camera move.</summary>
    public bool IsAtBody(SoccerPlayer man, Vector2 pixel) => Beside(man, pixel) < 0.6f;

    /// <summary>The thing that a lesson has set up under the pointer. Its upper part means it too, and not the grass behind.</summary>
    public Vector3? TargetUnder(Vector2 pixel)
    {
        const float height = 3.4f; // units
        const float near = 0.35f; // share of the height
        foreach (Vector3 place in Hands.Targets())
            if (Beside(place, height, pixel) < near) return place;
        return null;
    }

    private float Beside(SoccerPlayer man, Vector2 pixel) => Beside(man.SeenAt, PitchMeasures.SeenHeight, pixel);

    /// <returns>Distance on the screen from the middle line of a standing thing, as a share of its height there.</returns>
    private float Beside(Vector3 place, float tall, Vector2 pixel)
    {
        if (Eyes is not { } eyes) return float.MaxValue;
        Vector3 feet = eyes.WorldToScreen(place.Flat()), head = eyes.WorldToScreen(place.Flat() + new Vector3(0, tall, 0));
        if (feet.Z <= 0 || head.Y <= feet.Y) return float.MaxValue; // behind the camera, or right below it
        return Vector2.Distance(pixel, new Vector2(feet.X, Math.Clamp(pixel.Y, feet.Y, head.Y))) / (head.Y - feet.Y);
    }

    /// <summary>Where a place in front of the camera appears on the screen.</summary>
    public Vector2 PixelOf(Vector3 place)
    {
        Vector3 seen = Eyes!.WorldToScreen(place);
        return new Vector2(seen.X, seen.Y);
    }

    public Vector3? PitchUnder(Vector2 pixel) => OnPlane(pixel, Vector3.UnitY, Vector3.Zero);

    /// <summary>Where the line of sight through a pixel meets a plane. Null behind the camera.</summary>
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
