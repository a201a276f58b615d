using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Tackles, and what they do to the player who is tackled.</summary>
internal sealed class Duels(NewPlayerController legs) : LegsPart(legs)
{
    // Seconds for which a tackled player collides with nobody.
    private const float IsTackledTimout = 1;
    private const float IsFallenTimeout = 4; // after a slide tackle

    // How near the tackler's foot must come to the ball, in units. A slide covers ground by itself; lessons are more forgiving.
    public const float SlideTouch = 1.4f;
    public const float LearnersSlideTouch = 2.1f;
    public const float TackleTouch = 1.8f;
    private const float TimedTackleTouch = 2.5f; // in matches, if the user steered or timed it: he should win more balls than by only holding the key
    private const float SlidingFootAhead = 1.2f; // units from the body to the foot, so that the user's slide wins every ball that it visibly touches
    private const float KneeHeight = 1.2f; // units: a foot doesn't reach higher balls
    private const float SprinterReachFactor = 1.1f; // a sprinting carrier pushes the ball farther ahead

    /// <summary>Share of the clip of a stumble. A player who is already down in a tackle would otherwise rise first, only to bend down again.</summary>
    private const float SkippedUprightPart = 0.2f;

    private bool isTackled, tackleSlide;
    private float isTackledTimer;

    // When the tackle began, and the ball's position and the carrier's velocity at that moment.
    private double tackledAt;
    private Vector3 ballThen, carrierVelocityThen;

    /// <summary>The opponent who has the ball.</summary>
    private SoccerPlayer? Carrier => Ball?.Owner is SoccerPlayer carrier && carrier.ParentTeam != Player.ParentTeam ? carrier : null;

    // ---------------------------------------------------------------- tackles

    public void TackleAnim(bool slide)
    {
        Animator?.ResetTrigger(NewPlayerController.ForceStopId);
        Animator?.SetBool(NewPlayerController.SlideWon, Game is not { IsMatch: true }); // in lessons even a missed slide ends on the feet
        Animator?.SetTrigger(slide ? NewPlayerController.Slide : NewPlayerController.Tackle);
        tripped = null;
        tackledAt = Time.Now;
        if (Ball?.Owner is SoccerPlayer carrier) (ballThen, carrierVelocityThen) = (Ball.Position, carrier.WayIn(1));
    }

    public void TackleWon(Vector3 way)
    {
        Animator?.SetBool(NewPlayerController.SlideWon, true);
        Legs.KnocksBall(way);
    }

    public void GetUp()
    {
        if (Legs.LiesAfterSlide || Legs.IsStaggering) Animator?.SetBool(NewPlayerController.SlideWon, true);
    }

    public void KnocksBall(Vector3 way)
    {
        if (Legs.IsKeeper || Legs.IsOnTheGround || Ball == null || Animator is not { Body: var body }) return;
        if (Ball.IsInAir) body.Jolt(-way.Flat().Normalized());
        else body.Poke(Ball.Position, way);
    }

    public void SetIsTackled()
    {
        if (isTackled) return;
        (isTackled, isTackledTimer) = (true, 0);
        Legs.ToggleColliders(false);
    }

    public void Stagger(bool slide, Vector3 push)
    {
        Animator?.ResetTrigger(NewPlayerController.ForceStopId);
        tackleSlide = slide;
        Legs.Footing.LoseDuel();
        if (slide) Legs.StopCharacter(true, true);
        Animator?.SetBool(NewPlayerController.SlideWon, false); // see GetUp
        Animator?.SetFloat(NewPlayerController.PushedTo, push == default ? 0 : Mathx.DeltaAngle(Legs.Transform.Yaw, Mathx.YawOf(push)));
        Animator?.SetFloat(NewPlayerController.WindUp, Legs.IsTackling ? SkippedUprightPart : 0);
        Animator?.SetTrigger(slide ? NewPlayerController.Fall : NewPlayerController.StaggerId);
        Animator?.Body.Stumble();
        if (Player.IsPlayerControlled) Legs.Indicators?.Lost();
    }

    /// <summary>A tackle wins the ball whenever the foot reaches it while the leg is out, not only at the clip's event.</summary>
    public void TouchBallInTackle()
    {
        if (!Legs.IsTackling && !BlocksAfterSlide) return;
        if (IsBallGone)
        {
            Player.FinishTackling(slide: false);
            Animator?.SetTrigger(NewPlayerController.EndTackle);
            return;
        }
        BlockKick();
        if (Slides && Ball is { HasOwner: false } free && free.PreviousOwner != Player && free.Position.Y <= KneeHeight && FromFoot(free) < SlideTouch)
            Legs.TakeBall();
        if (Ball?.Owner is not { } carrier || carrier.ParentTeam == Player.ParentTeam) return;
        if (Slides ? !Player.Tackling.MaySlideAt(carrier) : !Player.Tackling.MayTackle(carrier, Player.TimesHisTackle)) return;
        if (Slides && Player.Tackling.SlidesAtBackOf(carrier))
        {
            Trip(carrier);
            return;
        }
        bool isMatch = Game is { IsMatch: true };
        float reach = Slides ? isMatch ? SlideTouch : LearnersSlideTouch : IsTimed && isMatch ? TimedTackleTouch : TackleTouch;
        if (carrier is SoccerPlayer { Controller.IsSprinting: true }) reach *= SprinterReachFactor;
        if (FromFoot(Ball) >= reach) return;
        Player.SetTackleTarget(carrier as SoccerPlayer);
        Player.FinishTackling(Slides);
    }

    /// <summary>The carrier has kicked the ball away, and it is past the user's player. It would look silly if he still lunged for it.</summary>
    private bool IsBallGone
    {
        get
        {
            const float justLeft = 0.1f; // seconds
            const float near = 2.5f; // units
            if (Slides || !Player.IsLocked || !Player.IsPlayerControlled || Game is not { IsMatch: true }
                || Ball is not { HasOwner: false, SinceKick: > justLeft } ball || ball.PreviousOwner?.ParentTeam == Player.ParentTeam) return false;
            Vector3 way = (ball.Position - Position).Flat();
            return way.Length() > near && Vector3.Dot(way, ball.Movement.Body.Velocity) > 0;
        }
    }

    private BallOwner? tripped;

    /// <summary>A slide from behind only meets the carrier's legs: he keeps the ball, but loses his step.</summary>
    private void Trip(BallOwner carrier)
    {
        const float shin = 1.5f; // units from the foot to the middle of his body
        Vector3 ahead = Legs.Transform.Forward, way = (carrier.Position - Position).Flat();
        if (carrier == tripped || (way - ahead * Math.Clamp(Vector3.Dot(way, ahead), 0, SlidingFootAhead)).Length() > shin) return;
        tripped = carrier;
        carrier.Controller.Jostle(ahead * AbstractController.HardPush);
    }

    private bool Slides => Legs.NoBallState == NewPlayerController.Slide || BlocksAfterSlide;

    /// <summary>A learner who slid too early still blocks the ball while he gets up, so that it can't run through him.</summary>
    private bool BlocksAfterSlide => Game is not { IsMatch: true } && Player is { IsPlayerControlled: true, HasJustSlid: true } && Legs.IsGettingUp;

    /// <summary>Distance over the ground from the tackler's foot to the ball.</summary>
    private float FromFoot(Ball ball) => WayFromFoot(ball).Length();

    private Vector3 WayFromFoot(Ball ball)
    {
        Vector3 way = (ball.Position - Position).Flat(), ahead = Legs.Transform.Forward;
        return Slides && Player.IsPlayerControlled ? way - ahead * Math.Clamp(Vector3.Dot(way, ahead), 0, SlidingFootAhead) : way;
    }

    /// <summary>Stops a kick when the tackler's foot is already at the ball as it leaves the kicker.</summary>
    private void BlockKick()
    {
        const float justLeft = 0.2f; // seconds
        if (!(IsTimed || (Slides && Player.IsPlayerControlled))
            || Ball is not { HasOwner: false, WasReflected: false, SinceKick: < justLeft, PreviousOwner: SoccerPlayer kicker } ball
            || kicker.ParentTeam == Player.ParentTeam) return;
        if (ball.Position.Y <= KneeHeight && FromFoot(ball) < TackleTouch) Player.Tackling.Block(kicker, ball, Slides);
    }

    /// <summary>A standing tackle of the user's player that was steered or timed: see <see cref="SoccerPlayer.TimesHisTackle"/>.</summary>
    private bool IsTimed => Player is { IsPlayerControlled: true, TimesHisTackle: true } && !Slides;

    /// <summary>
    /// The tackler's last step to the ball. If the user steered or timed the tackle, it follows the ball. Other tackles soon commit: they go for
    /// the place where the ball will be if the carrier runs straight on, so a carrier who turns now gets away.
    /// </summary>
    /// <returns>The movement in this frame.</returns>
    public Vector3 Lunge()
    {
        const float timedPace = 13, otherPace = 11; // units a second
        const float reach = 1.4f; // units: near enough to the ball
        const float standingSpeed = 3; // units a second: a carrier this slow can't turn away
        const float commitsAfter = 0.2f; // seconds
        if (!Player.IsLocked || !Legs.IsTackling) return default;
        if (Slides) return SlideAfterBall();
        if (Carrier is not { } carrier) return default;
        bool followsBall = IsTimed || carrier.Controller.RealAvgSpeed < standingSpeed || Time.Now - tackledAt < commitsAfter;
        Vector3 way = ((followsBall ? Ball!.Position : ballThen + carrierVelocityThen * (float)(Time.Now - tackledAt)) - Position).Flat();
        return way.Normalized() * Math.Clamp(way.Length() - reach, 0, (followsBall ? timedPace : otherPace) * Time.DeltaTime);
    }

    /// <summary>The user's slide bends after a ball right beside its way: nobody aims that exactly, and it looked as if he had to get it.</summary>
    private Vector3 SlideAfterBall()
    {
        const float lasts = 0.45f; // seconds
        const float near = 4.5f; // units from the foot
        const float pace = 12; // units a second
        if (!Player.IsPlayerControlled || Game is not { IsMatch: true } || Time.Now - tackledAt > lasts
            || Ball is not { } ball || ball.Owner?.ParentTeam == Player.ParentTeam || ball.Position.Y > KneeHeight) return default;
        Vector3 way = WayFromFoot(ball);
        return way.Length() is var far && far > near ? default : way.Normalized() * Math.Clamp(far - SlideTouch / 2, 0, pace * Time.DeltaTime);
    }

    /// <summary>The swing of a tackle takes the player to the ball, but not through the carrier's body: there he slips off to the side.</summary>
    public Vector3 SlipOffCarrier(Vector3 move)
    {
        const float bodyToBody = 2.1f; // units
        if (!Legs.IsTackling || Carrier is not { } carrier) return move;
        Vector3 way = (carrier.Position - Position).Flat();
        if (way.Length() is var far && (far < 0.1f || (way - move.Flat()).Length() >= bodyToBody)) return move;
        way /= far;
        return move - way * MathF.Max(0, Vector3.Dot(move, way));
    }

    /// <summary>A defender whom the carrier runs past loses the duel: he has to turn first, and sways the wrong way.</summary>
    public void NoticeCarrierRunningPast()
    {
        const float near = 6; // units
        const float inFront = 0.5f, behind = -1.2f; // units, along the carrier's way
        const float runningSpeed = 6; // units a second
        const float sway = 0.6f; // of a hard push
        if (Legs.IsKeeper || Player.IsPlayerControlled || Carrier is not { Controller.RealAvgSpeed: > runningSpeed } carrier
            || (Position - carrier.Position).Flat() is var way && way.Length() > near)
        {
            blockedCarrier = null;
            return;
        }
        float ahead = Vector3.Dot(way, carrier.Object.Forward);
        if (ahead > inFront) blockedCarrier = carrier;
        if (ahead > behind || !ReferenceEquals(blockedCarrier, carrier)) return;
        blockedCarrier = null;
        Legs.Footing.LoseDuel();
        carrier.Controller.WinDuel();
        Animator?.Body.Jolt(way.Normalized() * sway);
    }

    private SoccerPlayer? blockedCarrier;

    public void HandleIsTackled()
    {
        if (!isTackled) return;
        isTackledTimer += Time.DeltaTime;
        if (isTackledTimer < (tackleSlide ? IsFallenTimeout : IsTackledTimout) && !CanWinBallBack) return;
        isTackled = false;
        Legs.ToggleColliders(true);
    }

    /// <summary>Back on his feet, the player may take a loose ball beside him if no opponent is about as near.</summary>
    private bool CanWinBallBack
    {
        get
        {
            const float earliest = 0.5f; // seconds after the tackle
            const float reach = 3.5f, clearlyFarther = 2; // units
            if (isTackledTimer < earliest || Legs.IsStaggerFallFull || Ball is not { HasOwner: false } free
                || Vector3.Distance(free.Position, Position) is var mine && mine > reach || Player.ParentTeam is not { } team) return false;
            return Game?.OtherTeam(team)?.GetClosestPlayer(free.Position) is not { } rival
                || Vector3.Distance(rival.Position, free.Position) > mine + clearlyFarther;
        }
    }
}
