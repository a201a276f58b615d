using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>The special key: a tap is a trick or a slide, and holding it sprints.</summary>
internal sealed class Special(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds. A longer press is meant as a sprint, even if the player was too busy for one. Lessons pause this time.</summary>
    public const float LongestTap = 0.2f;

    // A slide goes for the ball if it points roughly there. Near the ball any direction will do, because the carrier has moved on since the press.
    private const float PointsAtBall = 0.5f; // cosine, from FarFromBall on
    private const float BesideBall = 3, FarFromBall = 9; // units

    /// <summary>The key went down when it couldn't count as a press, so releasing it is no trick.</summary>
    private bool onlySprints;

    // The press was meant for a trick: the player had the ball, or was sure to get it. If he loses it meanwhile, the same press must not make him
    // slide.
    private bool isForTrick;
    private const float TooSoonForSlide = 0.25f; // seconds after losing the ball: the user can't have seen that yet

    // The user wants a trick with the ball that comes to his player.
    private double tricksUntil = double.NegativeInfinity;
    private const float TrickIsMeantFor = 1.2f; // seconds
    private double heldSince;

    public bool SpecialDown { get; private set; }

    public void Forget()
    {
        SpecialDown = false;
        CurrentController?.UpdateSprint(false);
    }

    public bool MaySprint => InputEnabled && MayPress(Can.Special) && CurrentController != null
        && Game is not { IsPlaying: false } && State is not (GameState.PenaltyAttacking or GameState.PenaltyDefending);

    public void SpecialButtonDown()
    {
        if (!MaySprint) return;
        if (!HasBall) Switching.BackToMeantPlayer();
        // If the press has switched to another player, it only sprints: he has to get there first.
        (SpecialDown, onlySprints, heldSince) = (true, Switching.LeaveFallenPlayer(), Time.Now);
        isForTrick = HasBall || PassPress.HadItWithin(TooSoonForSlide) || (IsMatchPlay && LooseBall.IsSurelyHis);
        tricksUntil = double.NegativeInfinity;
    }

    public void SpecialButtonHeld()
    {
        if (!MaySprint || !SteersOutfield) return;
        if (!SpecialDown) SpecialDown = onlySprints = true;
        CurrentController!.UpdateSprint(!Chase.HasSprintedThere);
    }

    public void SpecialButtonClick(bool maySlide)
    {
        bool isTap = SpecialDown && !onlySprints && Time.Now - heldSince <= LongestTap;
        SpecialDown = false;
        if (SteersOutfield) CurrentController!.UpdateSprint(false); // a sprint ends with its key, whatever else is held
        if (!isTap || !InputEnabled || !MayPress(Can.Special) || CurrentController == null || !GameIsPlaying) return;
        FirstTime.Forget();
        if (HasBall && (isForTrick || Game is not { IsMatch: true })) Trick();
        else if (HasBall) StepOut(); // the press was meant to win the ball
        else if (maySlide && !isForTrick && Situation.CanSlide) Slide(WhereToSlide);
        else
        {
            if (isForTrick) tricksUntil = Time.Now + TrickIsMeantFor;
            Switching.FlashRing();
        }
    }

    /// <summary>Who points nowhere means the ball, even if his player looks elsewhere.</summary>
    private Vector3 WhereToSlide
    {
        get
        {
            const float within = 14; // units
            Vector3 way = (Ball!.Position - Player!.Position).Flat();
            return !Aiming.Points && Game is { IsMatch: true } && way.Length() < within ? way : Aiming.Aim;
        }
    }

    /// <summary>A slide that was pressed while the player still finishes a tackle, and until when it is worth doing.</summary>
    private (SoccerPlayer? Man, Vector3 Way, double Until) pendingSlide;

    public void Slide(Vector3 way)
    {
        const float pendingFor = 0.4f; // seconds
        if (CurrentController!.CanTackle && !CurrentController.IsSlideFull())
        {
            pendingSlide = default;
            CurrentController.UpdateSprint(false);
            SlideTackle(way);
            return;
        }
        pendingSlide = (Player, way, Time.Now + pendingFor);
        Switching.FlashRing();
    }

    /// <summary>Called every frame.</summary>
    public void PlayPendingSlide()
    {
        if (pendingSlide.Man == null) return;
        if (Time.Now > pendingSlide.Until || pendingSlide.Man != Player || HasBall || !Situation.CanSlide) pendingSlide = default;
        else if (CurrentController!.CanTackle) Slide(pendingSlide.Way);
    }

    /// <summary>Called every frame: plays the trick that was pressed before the ball came.</summary>
    public void TrickFirstTime()
    {
        if (Time.Now > tricksUntil || !HasBall) return;
        tricksUntil = double.NegativeInfinity;
        if (IsMatchPlay) Trick();
    }

    public void Trick()
    {
        if (!HasBall || !SteersOutfield) Switching.FlashRing(); // the ball has just left his foot, or a goalkeeper holds it
        bool isAboutToKick = PassPress.PassDown || ShootPress.ShootDown; // a trick would delay the kick
        if (!HasBall || !SteersOutfield || !MaySprint || !Hands.Allowed.HasFlag(Can.Trick) || isAboutToKick) return;
        if (!CurrentController!.CanSpecialMove || !Player!.SpecialMove()) StepOut();
    }

    /// <summary>Called every frame: while the stick rests, a trick towards a touch line nearby turns along it. Nobody means to leave the pitch.</summary>
    public void KeepTrickInside()
    {
        const float room = 10; // units
        if (!IsMatchPlay || Steering.IsPushed || CurrentController is not { IsSpecialMove: true } legs) return;
        Vector3 at = Player!.Position;
        if (Player.Object.Forward.Z * at.Z > 0 && MathF.Abs(at.Z) > PitchMeasures.HalfWidth - room)
            legs.BendTrick(Vector3.UnitX * Player.ParentTeam!.FieldSide.Attack());
    }

    private const float StepDuration = 0.35f; // seconds
    private double stepsUntil;

    /// <summary>Answers a press that came too soon for a trick or shot: the ring flashes, and the player takes a few quick steps.</summary>
    public void StepOut()
    {
        Switching.FlashRing(); // visible even if the player can't run any faster
        stepsUntil = Game is { IsMatch: true } ? Time.Now + StepDuration : 0;
    }

    public void FollowSteps()
    {
        if (stepsUntil == 0) return;
        if (CurrentController is { IsSpecialMove: true }) stepsUntil = Time.Now + StepDuration; // the steps follow the trick
        bool goesOn = Time.Now < stepsUntil && HasBall && MaySprint && SteersOutfield;
        if (!goesOn) stepsUntil = 0;
        if (!SpecialDown) CurrentController?.UpdateSprint(goesOn);
        if (goesOn) Chase.CarryOn();
    }

    /// <summary>Slides to where the player can reach the ball, if the user points roughly there. Otherwise slides where he points.</summary>
    public void SlideTackle(Vector3 direction)
    {
        SoccerPlayer player = Player!;
        if (WhereHeReachesBall(player) is { } place && (place - player.Position).Flat() is var way
            && Vector3.Dot(way.Normalized(), direction.Flat().Normalized())
                > Mathx.Lerp(-1.01f, PointsAtBall, Mathx.InverseLerp(BesideBall, FarFromBall, Vector3.Distance(player.Position, Ball!.Position))))
            direction = way;
        CurrentController!.LookAt(player.Position + direction);
        player.TacklePlayer(slide: true);
    }

    /// <summary>Where the sliding player and the ball meet, or come nearest. Null if his own team has the ball.</summary>
    private Vector3? WhereHeReachesBall(SoccerPlayer player)
    {
        const float step = 0.05f, longest = 0.7f; // seconds
        const float footAhead = 1.2f; // units
        if (Ball is not { } ball || ball.Owner?.ParentTeam == player.ParentTeam) return null;
        float pace = player.SlideAnimDistance / MathF.Max(player.SlideAnimTime, step);
        Vector3 place = ball.Position;
        for (float after = step; after < longest; after += step)
        {
            place = ball.Position + (ball.Owner is SoccerPlayer carrier ? carrier.WayIn(after) : ball.Movement.Body.Velocity.Flat() * after);
            if ((place - player.Position).Flat().Length() < footAhead + pace * after) break;
        }
        return place;
    }

    public void SpecialButtonExit()
    {
        if (SteersOutfield && CurrentController!.IsSprinting) CurrentController.UpdateSprint(false);
    }
}
