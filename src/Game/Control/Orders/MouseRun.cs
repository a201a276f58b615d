using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Runs by mouse: while the right button is held, the player runs to the pointer, and the left button passes and shoots. A short right click is a
/// trick. With the ball, the left button leads the player too if it is held without drawing.
/// </summary>
internal sealed class MouseRun(PlayerInputManager hands) : HandsPart(hands)
{
    // Distances on the screen, as shares of its height.
    private const float Arrived = 0.035f; // from the player's feet to the pointer
    private const float SprintsFrom = 0.24f, SprintHysteresis = 0.05f; // the pointer moves with the picture, so a sprint must not end too easily
    // A near pointer is a place on the grass, a far one only a direction like a stick's.
    private const float MeansPlace = 0.3f, MeansDirection = 0.75f;
    private const float Drawn = 0.08f; // the left button may slip less than this while it is held
    private const float AboutTheBall = 0.11f; // a pointer this near to the ball means it

    // The camera looks flat over the pitch: a place in front of the player appears this many times nearer to his feet than one beside him.
    private const float Foreshortening = 2.5f;

    // Shares of the stamina. Nobody releases a distant pointer like a key, so the player rests by himself and keeps a sprint for when he gets the
    // ball.
    private const float KeptForBall = 0.5f;
    private const float RestsFor = 0.25f; // on top of that, before he sprints again

    private double since;
    private bool wasHeld;

    /// <summary>The pointer is far enough from the player for a sprint.</summary>
    public bool IsFar { get; private set; }

    public void Read()
    {
        bool isHeld = Input.IsHeld(Key.MouseRight);
        if (isHeld && !wasHeld) since = Time.Now;
        else if (!isHeld && wasHeld && Time.Now - since < Special.LongestTap) Special.Trick();
        wasHeld = isHeld;
        if (isHeld && Keys.Arrows == default) PlayerSettings.Hands = Foundation.Hands.OnMouse;

        bool canRun = Situation.Task == SetPieceTask.None && Player != null && Eyes != null;
        // A player who is held to win the ball runs by himself, unless the pointer follows the carrier or was moved to where he should go instead.
        bool winsBall = Gestures.FocusingBall, findsHisWay = winsBall && (MeansFreeBall(Input.Pointer) || (!IsDrawn && !IsOnCarrier));
        // While a ball is on its way, the pointer has just shown where to play it next. It doesn't steer until the user presses the right button
        // again.
        bool hasAimed = FirstTime.IsMeant && LooseBall.StillArrives && !(isHeld && since > FirstTime.Pressed);
        if (!canRun || findsHisWay || hasAimed || !(isHeld || LeftOneLeads)) Rest();
        else if (winsBall || !Gestures.TouchingScreen) Lead(Input.Pointer); // while a shot is drawn, the player runs on as before
    }

    /// <summary>The left button can only steer now, or has been held too long for anything else.</summary>
    private bool LeftOneLeads => Input.LastSource == InputSource.Mouse && Hands is { IsSwipe: true, Fingers.HasJustAnswered: false }
        && (Hands.Joystick.HasWholePitch || (HasBall && OpenPlay && Hands.Fingers.LeadsHim))
        && Input.Touches is [{ Position: var at }, ..] && !World.Ui.Covers(at);

    private bool IsDrawn => Vector2.Distance(Gestures.SwipeStartPos, Input.Pointer) > Drawn * Input.ScreenSize.Y;

    /// <summary>A pointer that stays near the carrier steers the player there. It needn't stay exactly on him while he runs.</summary>
    private bool IsOnCarrier => Ball?.Owner is SoccerPlayer carrier
        && Vector2.Distance(Pointing.PixelOf(carrier.Position), Input.Pointer) < Drawn * Input.ScreenSize.Y;

    /// <summary>A pointer that was at the free ball and hasn't moved still means it, even if the picture has moved on.</summary>
    private bool MeansFreeBall(Vector2 pointer)
    {
        if (PointsAtFreeBall(pointer)) wasAtBall = pointer;
        else if (!OpenPlay || Ball is not { HasOwner: false } || (wasAtBall is { } then && !Pointing.IsStill(pointer, then))) wasAtBall = null;
        return wasAtBall != null;
    }

    private Vector2? wasAtBall;

    /// <summary>The pointer is at the free ball, or at the place where it comes down.</summary>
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
        bool isThere = new Vector2(way.X, way.Y < 0 ? way.Y * Foreshortening : way.Y).Length() < Arrived;
        // Run to where the player meets the ball: when he arrives at the pointer, a rolling ball is gone. Things that count are run into, not just
        // reached.
        if (isForBall) Keys.ByMouse = StickView.Towards(World, MeetsIt - Player.Position);
        else if (thing is { } meant) Keys.ByMouse = StickView.Towards(World, meant - Player.Position);
        // For the direction, a point one step from his feet is enough. It also works for a pointer above the stands.
        else if (isThere || Pointing.PitchUnder(feet + way / off * Arrived * Input.ScreenSize.Y) is not { } step)
        {
            Rest();
            // He is where he should be, and keeps the ball there, but not for ever: a hand that rests must not keep it from everybody.
            if (HasBall && LeftOneLeads && !Chase.HasSeenWonBall) Shielding.StepAway();
            return;
        }
        // For a distant pointer the direction on the screen counts: the way over the grass would lead to the touchline instead of up the field.
        else Keys.ByMouse = Vector2.Normalize(Vector2.Lerp(StickView.Towards(World, step - Player.Position), way / off,
            Mathx.InverseLerp(MeansPlace, MeansDirection, off)));
        IsFar = (isForBall || thing != null || off > (IsFar ? SprintsFrom - SprintHysteresis : SprintsFrom)) && Special.MaySprint && SteersOutfield
            && CurrentController!.Stamina > (HasBall || isForBall ? 0 : KeptForBall) + (IsFar || isForBall ? 0 : RestsFor);
    }

    private Vector3 MeetsIt => Ball!.Movement.InAir ? Ball.Movement.ComesDown : LooseBall.WhereHeRuns(Player!);
}
