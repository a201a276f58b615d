using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>One key for tricks, slides and sprints: a tap is a trick or slide, and who holds it sprints.</summary>
internal sealed class Special(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds: whoever holds longer wanted to run, even if he was too busy for a sprint. Lessons stop the time.</summary>
    public const float LongestTap = 0.2f;
    /// <summary>
    /// Cosine: so nearly towards the carrier's way a slide is meant for him. Right beside him it always is: the ball has moved on since he pushed.
    /// </summary>
    private const float MeansHisBall = 0.5f, BesideHim = 3, FarFromHim = 9;

    /// <summary>Went down before it counted: letting go is no trick.</summary>
    private bool onlySprints;
    /// <summary>
    /// It was for the ball at his foot, or the one that is surely his next: if that is lost meanwhile, nobody slides after it by the same press.
    /// </summary>
    private bool isForTrick;
    /// <summary>Seconds: nobody sees a thief and presses for a slide so soon.</summary>
    private const float AtTheSameTime = 0.18f;
    /// <summary>Until then he wants a trick with the ball that comes to him.</summary>
    private double tricksUntil = double.NegativeInfinity;
    private const float TrickIsMeant = 1.2f;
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
        if (!HasBall) Switching.BackToWhomHeMeant();
        (SpecialDown, onlySprints, heldSince) = (true, Switching.LeaveWhoLies(), Time.Now); // the next man has to get there first
        isForTrick = HasBall || PassPress.HadItWithin(AtTheSameTime) || (IsMatchPlay && LooseBall.IsSurelyHis);
        tricksUntil = double.NegativeInfinity;
    }

    public void SpecialButtonHeld()
    {
        if (!MaySprint || !SteersOutfield) return;
        if (!SpecialDown) SpecialDown = onlySprints = true;
        CurrentController!.UpdateSprint(true);
    }

    public void SpecialButtonClick(bool maySlide)
    {
        bool isTap = SpecialDown && !onlySprints && Time.Now - heldSince <= LongestTap;
        SpecialDown = false;
        if (SteersOutfield) CurrentController!.UpdateSprint(false); // whatever else holds: a sprint ends with its button
        if (!isTap || !InputEnabled || !MayPress(Can.Special) || CurrentController == null || !GameIsPlaying) return;
        if (HasBall && (isForTrick || Game is not { IsMatch: true })) Trick();
        else if (HasBall) StepOut(); // pressed to win it
        else if (maySlide && !isForTrick && Situation.CanSlide) Slide(Aiming.Aim);
        else
        {
            if (isForTrick) tricksUntil = Time.Now + TrickIsMeant;
            Switching.ShowHim();
        }
    }

    /// <summary>Who wants to slide though his leg is still out, where to, and until when he means it.</summary>
    private (SoccerPlayer? Man, Vector3 Way, double Until) slides;

    public void Slide(Vector3 way)
    {
        const float legIsOut = 0.4f; // seconds
        if (CurrentController!.CanTackle && !CurrentController.IsSlideFull())
        {
            slides = default;
            CurrentController.UpdateSprint(false);
            SlideTackle(way);
            return;
        }
        slides = (Player, way, Time.Now + legIsOut);
        Switching.ShowHim();
    }

    /// <summary>In every frame: by now he can.</summary>
    public void SlideAsSoonAsHeCan()
    {
        if (slides.Man == null) return;
        if (Time.Now > slides.Until || slides.Man != Player || HasBall || !Situation.CanSlide) slides = default;
        else if (CurrentController!.CanTackle) Slide(slides.Way);
    }

    /// <summary>In every frame: the ball has come for which a trick was pressed.</summary>
    public void TrickFirstTime()
    {
        if (Time.Now > tricksUntil || !HasBall) return;
        tricksUntil = double.NegativeInfinity;
        if (IsMatchPlay) Trick();
    }

    public void Trick()
    {
        if (!HasBall) Switching.ShowHim(); // it has just left his foot
        bool isAboutToKick = PassPress.PassDown || ShootPress.ShootDown; // a trick would hold it up
        if (!HasBall || !SteersOutfield || !MaySprint || !Hands.Allowed.HasFlag(Can.Trick) || isAboutToKick) return;
        if (!CurrentController!.CanSpecialMove || !Player!.SpecialMove()) StepOut();
    }

    private const float StepLasts = 0.35f;
    private double stepsUntil;

    /// <summary>A press on trick or shoot that came too soon for either still shows: his ring answers, and he takes a few quick steps.</summary>
    public void StepOut()
    {
        Switching.ShowHim(); // who is out of breath, or hurries already, steps no quicker
        stepsUntil = Game is { IsMatch: true } ? Time.Now + StepLasts : 0;
    }

    public void FollowSteps()
    {
        if (stepsUntil == 0) return;
        if (CurrentController is { IsSpecialMove: true }) stepsUntil = Time.Now + StepLasts; // as soon as he has done with the trick
        bool goesOn = Time.Now < stepsUntil && HasBall && MaySprint && SteersOutfield;
        if (!goesOn) stepsUntil = 0;
        if (!SpecialDown) CurrentController?.UpdateSprint(goesOn);
        if (goesOn) Chase.CarryOn();
    }

    /// <summary>Into the carrier's way, if that is about where he points: at full stretch nobody can correct it any more.</summary>
    public void SlideTackle(Vector3 direction)
    {
        SoccerPlayer player = Player!;
        if (WhereHeGetsIt(player) is { } place && (place - player.Position).Flat() is var way
            && Vector3.Dot(way.Normalized(), direction.Flat().Normalized())
                > Mathx.Lerp(-1.01f, MeansHisBall, Mathx.InverseLerp(BesideHim, FarFromHim, Vector3.Distance(player.Position, Ball!.Position))))
            direction = way;
        CurrentController!.LookAt(player.Position + direction);
        player.TacklePlayer(slide: true);
    }

    /// <summary>Where his foot and the ball come together, if they do; nothing for a ball of his own side.</summary>
    private Vector3? WhereHeGetsIt(SoccerPlayer player)
    {
        const float step = 0.05f, longest = 0.7f, leg = 1.2f; // seconds, and units before him
        if (Ball is not { } ball || ball.Owner?.ParentTeam == player.ParentTeam) return null;
        float pace = player.SlideAnimDistance / MathF.Max(player.SlideAnimTime, step);
        Vector3 place = ball.Position;
        for (float after = step; after < longest; after += step)
        {
            place = ball.Position + (ball.Owner is SoccerPlayer carrier ? carrier.WayIn(after) : ball.Movement.Body.Velocity.Flat() * after);
            if ((place - player.Position).Flat().Length() < leg + pace * after) break;
        }
        return place;
    }

    public void SpecialButtonExit()
    {
        if (SteersOutfield && CurrentController!.IsSprinting) CurrentController.UpdateSprint(false);
    }
}
