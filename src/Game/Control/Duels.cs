using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Tackles, and what they do to whoever is tackled.</summary>
internal sealed class Duels(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>Seconds for which a tackled man is in nobody's way, and for which one who was brought down by a slide is.</summary>
    private const float IsTackledTimout = 1, IsFallenTimeout = 4;
    /// <summary>How near the foot must come to the ball. A slide reaches far by itself; learners are forgiven more.</summary>
    public const float SlideTouch = 1.4f, LearnersSlideTouch = 1.5f, TackleTouch = 1.8f;
    /// <summary>So far before him is the foot of a man who slides: what the user sees it touch is his.</summary>
    private const float StretchedLeg = 1.2f;
    /// <summary>Who sprints pushes the ball farther ahead.</summary>
    private const float SprintersBall = 1.1f;

    private bool isTackled, tackleSlide;
    private float isTackledTimer;
    /// <summary>Where the ball was when he went for it, how it ran, in units a second, and when that was.</summary>
    private Vector3 aimsAt, aimRuns;
    private double aimedAt;

    /// <summary>The opponent who has the ball.</summary>
    private SoccerPlayer? Carrier => Ball?.Owner is SoccerPlayer carrier && carrier.ParentTeam != Player.ParentTeam ? carrier : null;

    // ---------------------------------------------------------------- tackles

    public void TackleAnim(bool slide)
    {
        Animator?.ResetTrigger(NewPlayerController.ForceStopId);
        Animator?.SetBool(NewPlayerController.SlideWon, Game is not { IsMatch: true }); // lessons forgive
        Animator?.SetTrigger(slide ? NewPlayerController.Slide : NewPlayerController.Tackle);
        if (Ball?.Owner is SoccerPlayer carrier) (aimsAt, aimRuns, aimedAt) = (Ball.Position, carrier.WayIn(1), Time.Now);
    }

    public void TackleWon(Vector3 way)
    {
        Animator?.SetBool(NewPlayerController.SlideWon, true);
        Legs.KnocksBall(way);
    }

    public void GetUp()
    {
        if (Legs.LiesAfterSlide) Animator?.SetBool(NewPlayerController.SlideWon, true);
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
        Animator?.SetFloat(NewPlayerController.PushedTo, push == default ? 0 : Mathx.DeltaAngle(Legs.Transform.Yaw, Mathx.YawOf(push)));
        Animator?.SetTrigger(slide ? NewPlayerController.Fall : NewPlayerController.StaggerId);
        Animator?.Body.Stumble();
    }

    /// <summary>A tackle wins the ball when the foot gets there, not when the clip thinks it should: as long as the leg is out.</summary>
    public void TouchBallInTackle()
    {
        if (!Legs.IsTackling && !BarsTheWay) return;
        BlockKick();
        if (Ball?.Owner is not { CanBeTackled: true } carrier || carrier.ParentTeam == Player.ParentTeam) return;
        if (Slides && Player.Tackling.SlidesAtBackOf(carrier)) return;
        float reach = !Slides ? TackleTouch : Game is { IsMatch: true } ? SlideTouch : LearnersSlideTouch;
        if (carrier is SoccerPlayer { Controller.IsSprinting: true }) reach *= SprintersBall;
        if (FromFoot(Ball) >= reach) return;
        Player.SetTackleTarget(carrier as SoccerPlayer);
        Player.FinishTackling(Slides);
    }

    private bool Slides => Legs.NoBallState == NewPlayerController.Slide || BarsTheWay;

    /// <summary>A learner who has slid too soon sits before the carrier, and no ball runs through him.</summary>
    private bool BarsTheWay => Game is not { IsMatch: true } && Player is { IsPlayerControlled: true, HasJustSlid: true } && Legs.IsGettingUp;

    /// <summary>Over the grass to the ball.</summary>
    private float FromFoot(Ball ball)
    {
        Vector3 way = (ball.Position - Position).Flat(), ahead = Legs.Transform.Forward;
        if (Slides && Player.IsPlayerControlled) way -= ahead * Math.Clamp(Vector3.Dot(way, ahead), 0, StretchedLeg);
        return way.Length();
    }

    /// <summary>The ball leaves the other one's foot, and his own is there already: it gets no farther than to him.</summary>
    private void BlockKick()
    {
        const float justLeft = 0.2f, knee = 1.2f;
        if (!(IsTimed || (Slides && Player.IsPlayerControlled))
            || Ball is not { HasOwner: false, WasReflected: false, SinceKick: < justLeft, PreviousOwner: SoccerPlayer kicker } ball
            || kicker.ParentTeam == Player.ParentTeam) return;
        if (ball.Position.Y <= knee && FromFoot(ball) < TackleTouch) Player.Tackling.Block(kicker, ball, Slides);
    }

    /// <summary>The user's man, who has been steered there or told when: see <see cref="SoccerPlayer.TimesHisTackle"/>.</summary>
    private bool IsTimed => Player is { IsPlayerControlled: true, TimesHisTackle: true } && !Slides;

    /// <summary>
    /// The last step to the ball. Whom the user has steered there goes after it, and gets there. Others soon have made up their minds: they
    /// lunge for where it will be if the carrier runs straight on, and one who turns now leaves them standing.
    /// </summary>
    /// <returns>How far he comes in this frame.</returns>
    public Vector3 Lunge()
    {
        const float pace = 13, othersPace = 11, farEnough = 1.4f, stands = 3, sees = 0.2f;
        bool lunges = Player.IsLocked && Legs.IsTackling && !Slides;
        if (!lunges || Carrier is not { } carrier) return default;
        bool isSure = IsTimed || carrier.Controller.RealAvgSpeed < stands || Time.Now - aimedAt < sees;
        Vector3 way = ((isSure ? Ball!.Position : aimsAt + aimRuns * (float)(Time.Now - aimedAt)) - Position).Flat();
        return way.Normalized() * Math.Clamp(way.Length() - farEnough, 0, (isSure ? pace : othersPace) * Time.DeltaTime);
    }

    /// <summary>The swing of a tackle carries him to the ball, not through the man who has it: he slides off him.</summary>
    public Vector3 NotThroughHim(Vector3 move)
    {
        const float chest = 2.1f;
        if (!Legs.IsTackling || Carrier is not { } carrier) return move;
        Vector3 way = (carrier.Position - Position).Flat();
        if (way.Length() is var far && (far < 0.1f || (way - move.Flat()).Length() >= chest)) return move;
        way /= far;
        return move - way * MathF.Max(0, Vector3.Dot(move, way));
    }

    /// <summary>The carrier was before him and is gone: he has to turn first, and sways the wrong way.</summary>
    public void NoticeWhoRunsPast()
    {
        const float near = 6, before = 0.5f, behind = -1.2f, runs = 6, sways = 0.6f; // units, units a second, and 1 is a hard push
        if (Legs.IsKeeper || Player.IsPlayerControlled || Carrier is not { Controller.RealAvgSpeed: > runs } carrier
            || (Position - carrier.Position).Flat() is var way && way.Length() > near)
        {
            barsHim = null;
            return;
        }
        float ahead = Vector3.Dot(way, carrier.Object.Forward);
        if (ahead > before) barsHim = carrier;
        if (ahead > behind || !ReferenceEquals(barsHim, carrier)) return;
        barsHim = null;
        Legs.Footing.LoseDuel();
        carrier.Controller.WinDuel();
        Animator?.Body.Jolt(way.Normalized() * sways);
    }

    private SoccerPlayer? barsHim;

    public void HandleIsTackled()
    {
        if (!isTackled) return;
        isTackledTimer += Time.DeltaTime;
        if (isTackledTimer < (tackleSlide ? IsFallenTimeout : IsTackledTimout) && !MayHaveItBack) return;
        isTackled = false;
        Legs.ToggleColliders(true);
    }

    /// <summary>Back on his feet, he need not run past a ball that lies there for nobody else.</summary>
    private bool MayHaveItBack
    {
        get
        {
            const float atOnce = 0.5f, aStep = 3.5f, clearlyFarther = 2;
            if (isTackledTimer < atOnce || Legs.IsStaggerFallFull || Ball is not { HasOwner: false } free
                || Vector3.Distance(free.Position, Position) is var mine && mine > aStep || Player.ParentTeam is not { } team) return false;
            return Game?.OtherTeam(team)?.GetClosestPlayer(free.Position) is not { } rival
                || Vector3.Distance(rival.Position, free.Position) > mine + clearlyFarther;
        }
    }
}
