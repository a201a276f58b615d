namespace Corvane.Dravolin.Control.Orders;

/// <summary>Touch and mouse in open play: a tap passes or switches the player, a swipe shoots or slides.</summary>
internal sealed class TapsInPlay(PlayerInputManager hands) : HandsPart(hands)
{
    // Units between the tapped place and what it still means.
    public const float TapReach = 5; // a player to switch to
    public const float ReceiverReach = 8; // a team-mate to pass to
    private const float AboutTheBall = 20; // a tackle

    public void Swipe()
    {
        if (HasBall)
        {
            if (OpenPlay && SteersOutfield && DrawsToWin)
            {
                Special.StepOut();
                return;
            }
            CurrentController!.BreakOffTrick();
            if (MateBehind is { } mate && CanPressPassButton) PassTo(mate.Position, mate);
            else if (CanPressShootButton) SwipeShots.SwipeShootImpl();
            return;
        }
        bool mineArrives = (Gestures.BeganAsShot && Ball is { HasOwner: false }) || (!DrawsToWin && (Arrives || IsOurs || MeansLooseBall));
        if (mineArrives && SteersOutfield && OpenPlay && CanPressShootButton)
        {
            FirstTime.WantShot(bySwipe: true);
            Switching.FlashRing();
        }
        else if (Gestures.BeganAsShot && Situation.TheyHaveBall) Chase.GoForBall(); // an opponent got the ball first: win it back
        else if (IsMatchPlay && LeadsAwayFromBall)
        {
            if (SwipeShots.PointsAtGoal && Kicks.ToGoal < Aiming.BeforeTheGoal) FirstTime.WantShot(bySwipe: true); // in case he gets the ball at once
            Chase.GoForBall();
        }
        else if (!Gestures.BeganWithBall && Situation.CanSwipeSlide && SteersOutfield) Special.Slide(Way);
        else Switching.FlashRing();
    }

    /// <summary>The direction of the swipe on the pitch.</summary>
    private Vector3 Way => Gestures.SwipeEndPos - Gestures.SwipeStartPos is var drawn && drawn != Vector2.Zero
        ? StickView.OnPitch(World, new Vector3(drawn, 0)) : CurrentController!.LookDirection;

    /// <summary>A swipe that leads away from the ball, both from where it is now and from where it will be after a slide, is no slide.</summary>
    private bool LeadsAwayFromBall
    {
        get
        {
            const float awayFrom = -0.3f; // cosine
            Vector3 way = Way.Flat().Normalized(), me = Player!.Position;
            return Leads(Ball!.Position) < awayFrom && Leads(BallsWay.In(Player.SlideAnimTime)) < awayFrom;

            float Leads(Vector3 to) => Vector3.Dot(way, (to - me).Flat().Normalized());
        }
    }

    /// <summary>
    /// The swipe is meant to win the ball. Not so before the opponents' goal, if the player has the ball or is about to get it: there it is a shot.
    /// The same goes for a free ball farther away if the swipe ends in the goal.
    /// </summary>
    public bool DrawsToWin => Gestures.DrawsToWin && !(IsMatchPlay && !Situation.TheyHaveBall && Kicks.ToGoal < Aiming.BeforeTheGoal
        && (HasBall || SwipeShots.PointsAtGoal || IsRebound));

    /// <summary>
    /// A swipe that is the next shot: a ball lies free before the goal, or the player gets it first and the swipe ends in the goal.
    /// </summary>
    private bool MeansLooseBall => IsRebound || (SwipeShots.PointsAtGoal && IsFirstThere);

    private bool IsFirstThere => IsMatchPlay && Ball is { HasOwner: false } && BallsWay.After(Player!) < BallsWay.UntilTheirs;
    /// <summary>The ball is on its way from a team-mate, and not to an opponent.</summary>
    private bool IsOurs => Ball is { HasOwner: false, IsMoving: true, PreviousOwner: { } passer } && passer.ParentTeam == Player!.ParentTeam
        && !(IsMatchPlay && BallsWay.UntilTheirs + ClearlySooner < BallsWay.After(Player));
    private const float ClearlySooner = 0.3f; // seconds

    /// <summary>The ball comes to the player. One that an opponent gets first has to be won, except where one shoots and he is hardly later.</summary>
    private bool Arrives => LooseBall.Arrives
        && (!LooseBall.TheyTakeIt || (Chase.IsWhereOneShoots && BallsWay.After(Player!) < BallsWay.UntilTheirs + HardlyLater));
    private const float HardlyLater = 0.5f; // seconds

    public bool IsStrokeAShot => Player != null && Ball is { HasOwner: false }
        && (Arrives || IsOurs || (IsFirstThere && Kicks.ToGoal < Aiming.BeforeTheGoal));

    /// <summary>A free ball lies beside the player, right before the opponents' goal.</summary>
    public bool IsRebound
    {
        get
        {
            const float soon = 0.6f; // seconds
            return IsMatchPlay && Ball is { HasOwner: false } && Kicks.ToGoal < Aiming.BeforeTheGoal && BallsWay.After(Player!) < soon;
        }
    }

    /// <summary>A team-mate behind the player under the end of the swipe. That is a pass to him: nobody shoots towards his own goal.</summary>
    private SoccerPlayer? MateBehind =>
        OpenPlay && Game is { IsMatch: true } && Player is { ParentTeam: { } team } me && Pointing.MateUnder(Gestures.SwipeEndPos) is { } mate
            && (mate.Position.X - me.Position.X) * team.FieldSide.Attack() < 0 ? mate : null;

    private void PassTo(Vector3 place, SoccerPlayer? mate)
    {
        CurrentController!.BreakOffTrick();
        var pass = new Pass(place, Game?.TapPassPower ?? 1, mate);
        if (CurrentController.CanPass) Kicks.Play(pass);
        else Kicks.PassWhenReady(pass);
    }

    public void Tap()
    {
        Vector3? place = Pointing.PlaceUnder(Gestures.SwipeEndPos);
        SoccerPlayer? meant = Pointing.MateMeant(Gestures.SwipeEndPos);
        // A click far from the ball is no tackle: the user has seen that his player has the ball, and passes to the free man there.
        bool isTackle = Gestures.TapsForBall && OpenPlay && SteersOutfield && (Pointing.PressedOnCarrier
            || ((meant == null || meant == Player) && (place is not { } at || Vector3.Distance(at, Ball!.Position) < AboutTheBall)));
        if (Ball!.HasOwner && HasBall)
        {
            if (isTackle) Special.StepOut(); else TapWithBall(place, meant);
        }
        else if (meant != null && meant != Player && IsSoonerThere(meant)) Switching.Choose(meant);
        else if (IsForNextTouch(meant))
        {
            if (place is { } there && !isTackle) PassFirstTime(there, meant);
            Switching.FlashRing();
        }
        else if (PassPress.TryPoke(meant) || PassPress.IsForLostBall(byClick: true)) return;
        else if (ManAt(place) is not { } man) Switching.ChangePlayer();
        else
        {
            bool wasHis = man == Player; // the game may have switched to this player just before the click
            Switching.Choose(man);
            if (wasHis) Chase.GoForBall();
        }
    }

    private void TapWithBall(Vector3? place, SoccerPlayer? meant)
    {
        // The click was to switch to this player, or the user was looking for him.
        bool isForHim = ((meant == Player || Pointing.PressedOnHim) && ClickedForLooseBall) || (Pointing.PressedOnHim && Game is { IsMatch: false });
        if (isForHim) Switching.FlashRing();
        else if (place is { } grass && Pointing.IsOnPitch(grass) && CanPressPassButton) PassTo(grass, meant);
        else if (CanPressShootButton && SteersOutfield && SwipeShots.PointsAtGoal) SwipeShots.SwipeShootImpl();
        else if (CanPressPassButton && Pointing.NearestMate(Gestures.SwipeEndPos) is { } beside) PassTo(beside.Position, beside);
    }

    private void PassFirstTime(Vector3 place, SoccerPlayer? meant)
    {
        const float fullPowerFrom = 70, mostPower = 0.8f; // units; share of the gauge
        // A second tap on the running player means him, and is no pass to the place where he runs.
        if (FirstTime.IsPass || (meant == null && Vector3.Distance(place, Player!.Position) <= ReceiverReach)) return;
        FirstTime.WantPass(new Pass(place, MathF.Min(Vector3.Distance(place, Ball!.Position) / fullPowerFrom, mostPower), meant));
    }

    /// <summary>When the finger came down, the user couldn't have seen yet that his player has the ball.</summary>
    private bool ClickedForLooseBall
    {
        get
        {
            const float reaction = 0.3f; // seconds
            return IsMatchPlay && Time.Now - Gestures.Held - Kicks.OwnerSince < reaction;
        }
    }

    /// <summary>A click on a team-mate who gets to the ball clearly sooner switches to him, whatever happened just before.</summary>
    private bool IsSoonerThere(SoccerPlayer mate) =>
        IsMatchPlay && (Situation.TheyHaveBall || (Ball is { HasOwner: false, HriskoHit: true } && !LooseBall.Flies))
        && BallsWay.After(mate) + ClearlySooner < BallsWay.After(Player!);

    /// <summary>The click is a pass by the next touch, as the hints have named it, unless the clicked player gets the ball clearly sooner.</summary>
    private bool IsForNextTouch(SoccerPlayer? meant) => IsMatchPlay
        ? Gestures.BeganAsShot && !(meant != null && BallsWay.After(meant) + ClearlySooner < BallsWay.After(Player!))
        : LooseBall.IsForNextTouch;

    private SoccerPlayer? ManAt(Vector3? place) =>
        place is { } spot && Player!.ParentTeam?.GetClosestPlayer(spot) is { } man && Vector3.Distance(man.Position, spot) < TapReach ? man : null;
}
