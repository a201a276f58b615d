using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Held, the right button leads his man to the pointer: a mouse alone runs with it while the left one passes and shoots. A short
/// click is a trick. With the ball the left one leads him, too, when it is held and draws nothing.
/// </summary>
internal sealed class MouseRun(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Parts of the picture's height between his feet and the pointer: there he has arrived, and from there on he sprints.</summary>
    private const float Arrived = 0.035f, Far = 0.24f;
    /// <summary>
    /// The eye looks flat over the pitch: a place before him is seen so much nearer to his feet than one beside him. Above them is his own body.
    /// </summary>
    private const float Flat = 2.5f;
    /// <summary>Who sprints goes on until the pointer is clearly nearer: it moves with the picture.</summary>
    private const float Hysteresis = 0.05f;
    /// <summary>So near the pointer means a place on the grass, and from there on only a way, as a stick does.</summary>
    private const float Place = 0.3f, OnlyTheWay = 0.75f;
    /// <summary>Less than this the left button may slip while it is held.</summary>
    private const float Drawn = 0.08f;
    /// <summary>And so far beside the ball the pointer still means it.</summary>
    private const float AboutTheBall = 0.11f;

    /// <summary>
    /// Parts of his breath. A pointer far off is no key that one lets go of: he rests by himself, and whoever gets the ball still has a
    /// sprint left for it.
    /// </summary>
    private const float KeptForTheBall = 0.5f, Rested = 0.25f;

    private double since;
    private bool wasHeld;

    /// <summary>The pointer is so far off that he sprints.</summary>
    public bool IsFar { get; private set; }

    public void Read()
    {
        bool isHeld = Input.IsHeld(Key.MouseRight);
        if (isHeld && !wasHeld) since = Time.Now;
        else if (!isHeld && wasHeld && Time.Now - since < Special.LongestTap) Special.Trick();
        wasHeld = isHeld;
        if (isHeld && Keys.Arrows == default) PlayerSettings.Hands = Foundation.Hands.OnMouse;

        bool canRun = Situation.Task == SetPieceTask.None && Player != null && Eyes != null;
        // Held to win the ball, he finds the way by himself, until the pointer follows the carrier or is drawn to where he shall go instead.
        bool winsBall = Gestures.FocusingBall, findsHisWay = winsBall && (MeansFreeBall(Input.Pointer) || (!IsDrawn && !IsOnCarrier));
        // With a ball on its way the pointer has just shown where that shall go next, and not where he shall run, unless he presses for that now.
        bool hasAimed = FirstTime.IsMeant && LooseBall.StillArrives && !(isHeld && since > FirstTime.Pressed);
        if (!canRun || findsHisWay || hasAimed || !(isHeld || LeftOneLeads)) Rest();
        else if (winsBall || !Gestures.TouchingScreen) Lead(Input.Pointer); // while it draws a shot he runs on as he did
    }

    /// <summary>There is nothing else that it could do, or it has been held too long for that.</summary>
    private bool LeftOneLeads => Input.LastSource == InputSource.Mouse && Hands is { IsSwipe: true, Fingers.HasJustAnswered: false }
        && (Hands.Joystick.HasWholePitch || (HasBall && OpenPlay && Hands.Fingers.LeadsHim))
        && Input.Touches is [{ Position: var at }, ..] && !World.Ui.Covers(at);

    private bool IsDrawn => Vector2.Distance(Gestures.SwipeStartPos, Input.Pointer) > Drawn * Input.ScreenSize.Y;

    /// <summary>Who keeps the pointer on him steers his man there; it need not rest on his shirt while he runs.</summary>
    private bool IsOnCarrier => Ball?.Owner is SoccerPlayer carrier
        && Vector2.Distance(Pointing.PixelOf(carrier.Position), Input.Pointer) < Drawn * Input.ScreenSize.Y;

    /// <summary>A pointer that was there and rests stays with the ball, though the picture moves on under it.</summary>
    private bool MeansFreeBall(Vector2 pointer)
    {
        if (PointsAtFreeBall(pointer)) wasAtBall = pointer;
        else if (!OpenPlay || Ball is not { HasOwner: false } || (wasAtBall is { } then && !Pointing.IsStill(pointer, then))) wasAtBall = null;
        return wasAtBall != null;
    }

    private Vector2? wasAtBall;

    /// <summary>Or at where it comes down: however near that is, he wants to be there before anybody else.</summary>
    private bool PointsAtFreeBall(Vector2 pointer)
    {
        return OpenPlay && Ball is { HasOwner: false } && (IsAt(Ball.Position) || IsAt(Ball.Movement.ComesDown));

        bool IsAt(Vector3 place) => Vector2.Distance(Pointing.PixelOf(place), pointer) < AboutTheBall * Input.ScreenSize.Y;
    }

    private void Rest() => (Keys.ByMouse, IsFar) = (default, false);

    private void Lead(Vector2 pointer)
    {
        Vector2 feet = Pointing.PixelOf(Player!.Position.Flat()), way = (pointer - feet) / Input.ScreenSize.Y;
        float off = way.Length();
        bool isForBall = MeansFreeBall(pointer);
        Vector3? thing = Pointing.TargetUnder(pointer);
        bool isThere = new Vector2(way.X, way.Y < 0 ? way.Y * Flat : way.Y).Length() < Arrived;
        // A ball that rolls on is gone when he comes to the pointer: he runs to where he meets it. And into a thing, not only up to it.
        if (isForBall) Keys.ByMouse = StickView.Towards(World, MeetsIt - Player.Position);
        else if (thing is { } meant) Keys.ByMouse = StickView.Towards(World, meant - Player.Position);
        // Straight in the picture is straight on the grass: a step before his feet shows the way, also to a pointer above the stands.
        else if (isThere || Pointing.PitchUnder(feet + way / off * Arrived * Input.ScreenSize.Y) is not { } step)
        {
            Rest();
            return;
        }
        // The eye looks flat over the pitch: straight to a pointer at the edge he would run to the touchline, not up the field.
        else Keys.ByMouse = Vector2.Normalize(Vector2.Lerp(StickView.Towards(World, step - Player.Position), way / off,
            Mathx.InverseLerp(Place, OnlyTheWay, off)));
        IsFar = (isForBall || thing != null || off > (IsFar ? Far - Hysteresis : Far)) && Special.MaySprint && SteersOutfield
            && CurrentController!.Stamina > (HasBall || isForBall ? 0 : KeptForTheBall) + (IsFar || isForBall ? 0 : Rested);
    }

    private Vector3 MeetsIt => Ball!.Movement.InAir ? Ball.Movement.ComesDown : LooseBall.WhereHeRuns(Player!);
}
