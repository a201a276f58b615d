using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Steering by stick, keys or mouse: it makes the player run, and turns the arrow at a set piece.</summary>
internal sealed class Steering(PlayerInputManager hands) : HandsPart(hands)
{
    // Squared push of the stick that starts a player. Once he runs he follows every push.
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

    /// <summary>Reads the direction before the keys, so that a push and a press in the same frame belong together.</summary>
    public void Look()
    {
        if (MayPoint) Point(Push);
    }

    // In a pause the stick moves through the menu.
    private bool MayPoint => InputEnabled && CurrentController != null && Game is not { IsPaused: true }
        && !(SteersOutfield && (Hands.Allowed & (Can.Move | Can.Turn)) == 0); // keys must not do more than the stick, which is hidden then

    private void Point(Vector2 axes)
    {
        if (axes == Vector2.Zero) return;
        if (IsNew(axes))
        {
            pushedSince = Time.Now;
            Switching.LeaveFallenPlayer(isPress: false);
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

    /// <summary>The push has just begun, or has changed its direction.</summary>
    private bool IsNew(Vector2 axes)
    {
        const float longestGap = 0.05f; // seconds
        const float sameWay = 0.5f; // cosine
        return IsPushed && (Time.Now - PointedTime > longestGap || Vector3.Dot(StickView.OnPitch(World, new Vector3(axes, 0)), Pointed) < sameWay);
    }

    /// <summary>
    /// A push ends the automatic run after an opponent. A run to the ball only ends when the push leads away from it. A running trick is bent.
    /// </summary>
    private void LeadOff(Vector2 axes)
    {
        if (Player is { FocusTarget: { } target } && IsPushed && (target is SoccerPlayer ? !Chase.TakesLastSteps : LeadsAwayFrom(target.Position)))
            Player.ClearFocus();
        if (RunsForTheirBall && LeadsAwayFrom(LooseBall.WhereHeRuns(Player!))) CurrentController!.LockOnBall(false);
        if (IsPushed) CurrentController!.BendTrick(StickView.OnPitch(World, new Vector3(axes, 0)));
    }

    private void Run(Vector2 axes)
    {
        if (axes.LengthSquared() <= SpeedMagThreshold && !WasOverThreshold) return;
        if (Game is { IsMatch: true, IsPlaying: false } && State is not (GameState.PenaltyDefending or GameState.Corner)) return;
        if (HasBall && Game is { LockedByKickoff: true }) return; // he is about to kick off
        if (HeldStick.LetPlayerAct(axes)) return;
        CurrentController!.IsPointed = PointedByStick && axes.LengthSquared() > SpeedMagThreshold; // a stick that springs back points anywhere
        CurrentController.InputMovePlayerTo(new Vector3(InPlay(Chase.MeantPush(LooseBall.MeantPush(axes))), 0), AllowSprint, true);
        (WasOverThreshold, heldOn) = (true, 0);
    }

    /// <summary>
    /// Keeps a carrier who runs along a line inside the pitch, because no thumb pushes exactly along it. He crosses the line only if the user clearly
    /// turns towards it.
    /// </summary>
    private Vector2 InPlay(Vector2 axes)
    {
        const float clearly = 0.5f; // sine of the angle to the line
        const float turnsFrom = 9, runsAlongAt = 3; // units from the line; the ball is a step ahead of him
        if (!HasBall || !IsMatchPlay) return axes;
        Vector3 way = StickView.OnPitch(World, new Vector3(axes, 0)), at = Player!.Position;
        way.Z = Kept(way.Z, at.Z, PitchMeasures.HalfWidth);
        if (MathF.Abs(at.Z) > PitchMeasures.GoalHalfWidth + turnsFrom) way.X = Kept(way.X, at.X, PitchMeasures.HalfLength);
        return StickView.Towards(World, way) * axes.Length();

        static float Kept(float outwards, float at, float line) => outwards * at <= 0 || MathF.Abs(outwards) > clearly ? outwards
            : outwards * Mathx.InverseLerp(runsAlongAt, turnsFrom, line - MathF.Abs(at));
    }

    // ---------------------------------------------------------------- the arrow of a set piece

    // Seconds for which a push from open play has gone on; at first it is no aim, because the user hasn't seen the new picture yet.
    private float heldOn;
    private float aimsFor; // seconds for which the arrow has been turned without a break

    /// <summary>The user takes the set piece, so the stick aims.</summary>
    private bool TurnsArrow => Game != null && (Game.IsThrowIn || State is GameState.PenaltyAttacking or GameState.FreeKick or GameState.BrankarKickIn
        || (State == GameState.Corner && (!Game.IsMatch || Player!.ParentTeam is { HasBall: true })));

    /// <summary>At a throw-in, a tapped key has chosen the next receiver. The arrow turns only if the key is held on.</summary>
    private bool hasStepped;

    private bool IsTappedAside(Vector2 axes)
    {
        const float longestTap = 0.2f; // seconds
        if (PointedByStick || WasOverThreshold || ShootPress.ShootDown || !Game!.IsThrowIn) return false;
        if (aimsFor == 0) hasStepped = SetPieceReceivers.StepAside(StickView.OnPitch(World, new Vector3(axes, 0)));
        if (!hasStepped || aimsFor > longestTap) return false;
        aimsFor += Time.DeltaTime;
        return true;
    }

    private void TurnArrow(Vector2 axes)
    {
        if (IsTappedAside(axes)) return;
        (float turns, float lifts) = Pace();
        float fine = axes.Length() * turns; // half a push turns the arrow a quarter as fast: a thumb must be able to aim at a corner
        if (!WasOverThreshold) Game!.UpdateShootingArrow(X * fine, Y * fine * lifts);
        else if (Game!.CanShootSetPiece && (heldOn += Time.DeltaTime) > HeldStick.FindsTheRing) WasOverThreshold = false;
    }

    /// <returns>Shares of the usual speed in this frame.</returns>
    private (float Turns, float Lifts) Pace()
    {
        bool isFine = State is GameState.FreeKick or GameState.Corner;
        if (ShootPress.ShootDown && !isFine && !PointedByStick) return (1, 1); // while the gauge fills there is no time for a slow start
        ArrowPace pace = ArrowPace.Of(State);
        return (pace.After(aimsFor += Time.DeltaTime), pace.Lifts);
    }

    // ---------------------------------------------------------------- the pointed direction

    public Vector3 Pointed { get; private set; }
    public bool PointedByStick { get; private set; }
    public double PointedTime { get; private set; } = double.NegativeInfinity;
    private double pushedSince = double.NegativeInfinity;
    /// <summary>Seconds for which the user has pushed in about this direction.</summary>
    public float PushedFor => (float)(Time.Now - pushedSince);

    private Vector2 arrows;
    private double arrowsHeld;

    /// <summary>When two arrow keys are released, one always comes up first. For a moment the other one alone means nothing.</summary>
    private bool IsLettingGo(Vector2 axes)
    {
        const float together = 0.08f; // seconds
        bool isOneOfThem = axes.X * axes.Y == 0 && arrows.X * arrows.Y != 0 && Vector2.Dot(axes, arrows) > 0;
        if (isOneOfThem && Time.Now - arrowsHeld < together) return true;
        (arrows, arrowsHeld) = (axes, Time.Now);
        return false;
    }

    /// <summary>
    /// The player runs to the ball by himself until the stick leads away from it. Near the ball the direction to it changes faster than any thumb
    /// can follow, so there the push may differ more.
    /// </summary>
    public bool LeadsAwayFrom(Vector3 place)
    {
        const float near = 3.5f, far = 10; // units
        const float nearTolerance = -0.6f; // cosine
        float farTolerance = Keys.IsLedByMouse ? 0.85f : 0.2f; // cosine; a mouse points more exactly
        if (!IsPushed || HeldStick.IsForPreviousPlayer || Player is not { } me) return false;
        Vector3 way = (place - me.Position).Flat();
        return Vector3.Dot(StickView.OnPitch(World, new Vector3(Push, 0)), way.Normalized())
            < Mathx.Lerp(nearTolerance, farTolerance, Mathx.InverseLerp(near, far, way.Length()));
    }

    /// <summary>The push as it is now, even if the player can't follow it.</summary>
    public Vector2 Push => Hands.Joystick.Axes != default ? Hands.Joystick.Axes : Keys.Axes;
    public bool IsPushed => Push.LengthSquared() > SpeedMagThreshold;

    /// <summary>The player runs to a ball that no team-mate has played to him.</summary>
    private bool RunsForTheirBall => CurrentController!.IsLockedOnBall && (HeldStick.HasFoundTheRing || Keys.IsLedByMouse)
        && Ball is { PreviousOwner: { } last } && last.ParentTeam != Player!.ParentTeam;
}
