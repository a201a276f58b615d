using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>The stick: his man runs where it leads, and at a set piece it turns the arrow.</summary>
internal sealed class Steering(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Squared push of the stick that sets a player in motion; once he runs he follows every push.</summary>
    private const float SpeedMagThreshold = 0.5f;

    public bool WasOverThreshold { get; private set; }
    private bool sprintsByMouse;
    private float X { get; set; }
    private float Y { get; set; }

    // ---------------------------------------------------------------- running and aiming

    public void JoyStickEvent()
    {
        if (Hands.Joystick.Axes == Vector2.Zero)
        {
            ControllerUp();
            return;
        }
        ProcessInputEvent(Hands.Joystick.Axes);
    }

    public void GamepadEvent()
    {
        ProcessInputEvent(Keys.Axes);
        SprintByMouse(Hands.MouseRun.IsFar);
    }

    public void ControllerUp()
    {
        WasOverThreshold = false;
        aimsFor = 0;
        HeldStick.End();
        SprintByMouse(false);
    }

    private void SprintByMouse(bool isFar)
    {
        if ((isFar || sprintsByMouse) && !Special.SpecialDown) CurrentController?.UpdateSprint(isFar);
        sprintsByMouse = isFar;
    }

    /// <summary>Before any key is heard: who pushes and presses in one moment means both together.</summary>
    public void Look()
    {
        if (MayPoint) Point(Push);
    }

    private bool MayPoint => InputEnabled && CurrentController != null && Game is not { IsPaused: true } // there the stick leads through a menu
        && !(SteersOutfield && (Hands.Allowed & (Can.Move | Can.Turn)) == 0); // keys do no more than the stick, which is hidden then

    private void Point(Vector2 axes)
    {
        if (axes == Vector2.Zero) return;
        if (IsNew(axes))
        {
            pushedSince = Time.Now;
            Switching.LeaveWhoLies(isPress: false);
        }
        PointedByStick = Keys.AreStick || Hands.Joystick.Axes != default;
        if (PointedByStick || !IsLettingGo(axes)) Pointed = StickView.OnPitch(World, new Vector3(axes, 0));
        PointedTime = Time.Now;
    }

    private void ProcessInputEvent(Vector2 axes)
    {
        if (!MayPoint) return;
        Point(axes);
        LeadOff(axes);
        if (!Situation.CanMove) return;
        (X, Y) = (axes.X, axes.Y);
        if (TurnsArrow) TurnArrow(axes); else Run(axes);
    }

    /// <summary>The push has just begun, or leads elsewhere now.</summary>
    private bool IsNew(Vector2 axes)
    {
        const float aMoment = 0.05f, sameSide = 0.5f;
        return IsPushed && (Time.Now - PointedTime > aMoment || Vector3.Dot(StickView.OnPitch(World, new Vector3(axes, 0)), Pointed) < sameSide);
    }

    /// <summary>Steered, he no longer runs after a man by himself; after a ball he does until the push leads elsewhere. A trick bends with it.</summary>
    private void LeadOff(Vector2 axes)
    {
        if (Player is { FocusTarget: { } target } && IsPushed && (target is SoccerPlayer || LeadsAwayFrom(target.Position))) Player.ClearFocus();
        if (RunsForTheirBall && LeadsAwayFrom(LooseBall.WhereHeRuns(Player!))) CurrentController!.LockOnBall(false);
        if (IsPushed) CurrentController!.BendTrick(StickView.OnPitch(World, new Vector3(axes, 0)));
    }

    private void Run(Vector2 axes)
    {
        if (axes.LengthSquared() <= SpeedMagThreshold && !WasOverThreshold) return;
        if (Game is { IsMatch: true, IsPlaying: false } && State is not (GameState.PenaltyDefending or GameState.Corner)) return;
        if (HasBall && Game is { LockedByKickoff: true }) return; // he is about to play it
        if (HeldStick.LetsHimAct(axes)) return;
        CurrentController!.IsPointed = PointedByStick && axes.LengthSquared() > SpeedMagThreshold; // springing back it points anywhere
        CurrentController.InputMovePlayerTo(new Vector3(InPlay(Chase.MeantPush(LooseBall.MeantPush(axes))), 0), AllowSprint, true);
        (WasOverThreshold, heldOn) = (true, 0);
    }

    /// <summary>
    /// No thumb pushes exactly along a line, and "along" becomes "along and out": who runs by one with the ball stays inside unless he clearly turns
    /// to it.
    /// </summary>
    private Vector2 InPlay(Vector2 axes)
    {
        const float aboutAlong = 0.5f, turnsFrom = 9, runsAt = 3; // sine, and units from the line: the ball is a step ahead of him
        if (!HasBall || !IsMatchPlay) return axes;
        Vector3 way = StickView.OnPitch(World, new Vector3(axes, 0)), at = Player!.Position;
        way.Z = Kept(way.Z, at.Z, PitchMeasures.HalfWidth);
        if (MathF.Abs(at.Z) > PitchMeasures.GoalHalfWidth + turnsFrom) way.X = Kept(way.X, at.X, PitchMeasures.HalfLength);
        return StickView.Towards(World, way) * axes.Length();

        static float Kept(float outwards, float at, float line) => outwards * at <= 0 || MathF.Abs(outwards) > aboutAlong ? outwards
            : outwards * Mathx.InverseLerp(runsAt, turnsFrom, line - MathF.Abs(at));
    }

    // ---------------------------------------------------------------- at a set piece

    /// <summary>Seconds for which a push from play has gone on there. At first it is no aim: he has yet to see the picture.</summary>
    private float heldOn;
    /// <summary>Seconds for which it has been turned without a break.</summary>
    private float aimsFor;

    /// <summary>The user takes it: his stick aims.</summary>
    private bool TurnsArrow => Game != null && (Game.IsThrowIn || State is GameState.PenaltyAttacking or GameState.FreeKick or GameState.BrankarKickIn
        || (State == GameState.Corner && (!Game.IsMatch || Player!.ParentTeam is { HasBall: true })));

    /// <summary>A key of a throw-in has led on to the next man; it turns the arrow only when it is held.</summary>
    private bool hasStepped;

    private bool IsTappedAside(Vector2 axes)
    {
        const float tap = 0.2f;
        if (PointedByStick || WasOverThreshold || ShootPress.ShootDown || !Game!.IsThrowIn) return false;
        if (aimsFor == 0) hasStepped = SetPieceReceivers.StepAside(StickView.OnPitch(World, new Vector3(axes, 0)));
        if (!hasStepped || aimsFor > tap) return false;
        aimsFor += Time.DeltaTime;
        return true;
    }

    private void TurnArrow(Vector2 axes)
    {
        if (IsTappedAside(axes)) return;
        (float turns, float lifts) = Pace();
        float fine = axes.Length() * turns; // half a push turns it a quarter as fast: a thumb has to find a corner too
        if (!WasOverThreshold) Game!.UpdateShootingArrow(X * fine, Y * fine * lifts);
        else if (Game!.CanShootSetPiece && (heldOn += Time.DeltaTime) > HeldStick.FindsTheRing) WasOverThreshold = false;
    }

    /// <returns>Parts of the usual speed in this frame.</returns>
    private (float Turns, float Lifts) Pace()
    {
        bool isFine = State is GameState.FreeKick or GameState.Corner;
        if (ShootPress.ShootDown && !isFine && !PointedByStick) return (1, 1); // nobody has time for it once the gauge fills
        ArrowPace pace = ArrowPace.Of(State);
        return (pace.After(aimsFor += Time.DeltaTime), pace.Lifts);
    }

    // ---------------------------------------------------------------- where it leads

    public Vector3 Pointed { get; private set; }
    public bool PointedByStick { get; private set; }
    public double PointedTime { get; private set; } = double.NegativeInfinity;
    private double pushedSince = double.NegativeInfinity;
    /// <summary>Seconds for which he has pushed about there.</summary>
    public float PushedFor => (float)(Time.Now - pushedSince);

    private Vector2 arrows;
    private double arrowsHeld;

    /// <summary>Of two arrows one always comes up first: the other one alone means nothing yet.</summary>
    private bool IsLettingGo(Vector2 axes)
    {
        const float both = 0.08f; // seconds
        bool isOneOfThem = axes.X * axes.Y == 0 && arrows.X * arrows.Y != 0 && Vector2.Dot(axes, arrows) > 0;
        if (isOneOfThem && Time.Now - arrowsHeld < both) return true;
        (arrows, arrowsHeld) = (axes, Time.Now);
        return false;
    }

    /// <summary>
    /// His man goes for the ball by himself as long as the stick rests or leads about there. The nearer it is the faster the way
    /// to it turns, too fast for any thumb in the end.
    /// </summary>
    public bool LeadsAwayFrom(Vector3 place)
    {
        const float atHim = -0.6f, armsLength = 3.5f, clearlyApart = 10; // cosines, and from where to where they hold
        float aboutThere = Keys.IsLedByMouse ? 0.85f : 0.2f; // a pointer shows the place itself
        if (!IsPushed || HeldStick.IsForTheManBefore || Player is not { } me) return false;
        Vector3 way = (place - me.Position).Flat();
        return Vector3.Dot(StickView.OnPitch(World, new Vector3(Push, 0)), way.Normalized())
            < Mathx.Lerp(atHim, aboutThere, Mathx.InverseLerp(armsLength, clearlyApart, way.Length()));
    }

    /// <summary>As the hand holds it now, also while his man cannot follow.</summary>
    public Vector2 Push => Hands.Joystick.Axes != default ? Hands.Joystick.Axes : Keys.Axes;
    public bool IsPushed => Push.LengthSquared() > SpeedMagThreshold;

    /// <summary>Nobody has played it to him.</summary>
    private bool RunsForTheirBall => CurrentController!.IsLockedOnBall && (HeldStick.HasFoundTheRing || Keys.IsLedByMouse)
        && Ball is { PreviousOwner: { } last } && last.ParentTeam != Player!.ParentTeam;
}
