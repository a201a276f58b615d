using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>A tap passes or changes the man, a swipe shoots or slides.</summary>
internal sealed class TapsInPlay(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>So near a tap means the man: a team-mate, or the one who runs to the ball already.</summary>
    public const float TapReach = 5, ReceiverReach = 8;
    private const float AboutTheBall = 20;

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
        bool mineArrives = !DrawsToWin && (LooseBall.Arrives || IsOurs || MeansLooseBall);
        if (mineArrives && SteersOutfield && OpenPlay && CanPressShootButton)
        {
            FirstTime.WantShot(bySwipe: true);
            Switching.ShowHim();
        }
        else if (Gestures.BeganAsShot && Situation.TheyHaveBall) Chase.GoForCarrier(); // their foot was there first: he goes for the ball, not the goal
        else if (IsMatchPlay && LeadsAwayFromBall)
        {
            if (SwipeShots.PointsAtGoal && Kicks.ToGoal < Aiming.BeforeTheGoal) FirstTime.WantShot(bySwipe: true); // if he gets it at once
            Chase.GoForBall();
        }
        else if (!Gestures.BeganWithBall && Situation.CanSwipeSlide && SteersOutfield) Special.Slide(Way);
    }

    /// <summary>Over the pitch, as it was drawn.</summary>
    private Vector3 Way => Gestures.SwipeEndPos - Gestures.SwipeStartPos is var drawn && drawn != Vector2.Zero
        ? StickView.OnPitch(World, new Vector3(drawn, 0)) : CurrentController!.LookDirection;

    /// <summary>Nobody slides away from the ball, neither from where it is nor from where it will be when he gets there.</summary>
    private bool LeadsAwayFromBall
    {
        get
        {
            const float clearly = -0.3f; // cosine
            Vector3 way = Way.Flat().Normalized(), me = Player!.Position;
            return Leads(Ball!.Position) < clearly && Leads(BallsWay.In(Player.SlideAnimTime)) < clearly;

            float Leads(Vector3 to) => Vector3.Dot(way, (to - me).Flat().Normalized());
        }
    }

    /// <summary>
    /// Whoever draws before their goal, and has the ball by now or could have it in a moment, means a shot, whatever was before; and so he does with
    /// a free ball farther off, if he draws into the goal.
    /// </summary>
    private bool DrawsToWin => Gestures.DrawsToWin && !(IsMatchPlay && !Situation.TheyHaveBall && Kicks.ToGoal < Aiming.BeforeTheGoal
        && (HasBall || SwipeShots.PointsAtGoal || IsRebound));

    /// <summary>Drawn into the goal while he runs to a free ball, it is the shot with it, and no slide.</summary>
    private bool MeansLooseBall => IsRebound || (SwipeShots.PointsAtGoal && IsFirstThere);

    private bool IsFirstThere => IsMatchPlay && Ball is { HasOwner: false } && BallsWay.After(Player!) < BallsWay.UntilTheirs;
    /// <summary>On its way from one of his own.</summary>
    private bool IsOurs => Ball is { HasOwner: false, IsMoving: true, PreviousOwner: { } passer } && passer.ParentTeam == Player!.ParentTeam;

    public bool IsStrokeAShot => Player != null && Ball is { HasOwner: false } && (LooseBall.Arrives || IsOurs || (IsFirstThere && Kicks.ToGoal < Aiming.BeforeTheGoal));

    /// <summary>A free ball lies beside him, right before their goal.</summary>
    public bool IsRebound
    {
        get
        {
            const float aStepOrTwo = 0.6f; // seconds
            return IsMatchPlay && Ball is { HasOwner: false } && Kicks.ToGoal < Aiming.BeforeTheGoal && BallsWay.After(Player!) < aStepOrTwo;
        }
    }

    /// <summary>Nobody shoots at his own goal: a stroke back to one of his men, or a click with a hasty hand, is for the man.</summary>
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
        // Far from the ball nobody clicks to win it: he has seen that it is his, and means the free man there.
        bool isTackle = Gestures.TapsForBall && OpenPlay && SteersOutfield && (Pointing.PressedOnCarrier
            || ((meant == null || meant == Player) && (place is not { } at || Vector3.Distance(at, Ball!.Position) < AboutTheBall)));
        if (Ball!.HasOwner && HasBall)
        {
            if (isTackle) Special.StepOut();
            else if ((meant == Player || Pointing.PressedOnHim) && ClickedForLooseBall) return; // to be him
            else if (Pointing.PressedOnHim && Game is { IsMatch: false }) Switching.ShowHim(); // he has looked for whoever has it
            else if (place is { } grass && Pointing.IsOnPitch(grass) && CanPressPassButton) PassTo(grass, meant);
            else if (CanPressShootButton && SteersOutfield && SwipeShots.PointsAtGoal) SwipeShots.SwipeShootImpl();
            else if (CanPressPassButton && Pointing.NearestMate(Gestures.SwipeEndPos) is { } beside) PassTo(beside.Position, beside);
        }
        else if (meant != null && meant != Player && IsSoonerThere(meant)) Switching.Choose(meant);
        else if (LooseBall.IsForNextTouch)
        {
            // Who taps the running man once more means him, not a pass to where he is.
            if (place is { } there && !FirstTime.IsPass && !isTackle
                && (meant != null || Vector3.Distance(there, Player!.Position) > ReceiverReach))
                FirstTime.WantPass(new Pass(there, MathF.Min(Vector3.Distance(there, Ball.Position) / 70, 0.8f), meant));
            Switching.ShowHim();
        }
        else if (PassPress.IsStillMeant(byClick: true)) // for the ball that he still saw at his foot
        {
            if (!PassPress.TryPoke(meant)) Switching.ShowHim();
        }
        else if (ManAt(place) is not { } man) Switching.ChangePlayer();
        else
        {
            bool wasHis = man == Player; // the ring may have come to him while the hand was on its way
            Switching.Choose(man);
            if (wasHis) Chase.GoForCarrier();
        }
    }

    /// <summary>As the finger came down he could not yet see that his man has it.</summary>
    private bool ClickedForLooseBall
    {
        get
        {
            const float reaction = 0.3f; // seconds
            return IsMatchPlay && Time.Now - Gestures.Held - Kicks.OwnerSince < reaction;
        }
    }

    /// <summary>Loose or theirs: whoever clicks the man beside the ball wants to go on as him, whatever has just been.</summary>
    private bool IsSoonerThere(SoccerPlayer mate)
    {
        const float clearly = 0.3f; // seconds
        return IsMatchPlay && (Situation.TheyHaveBall || (Ball is { HasOwner: false, HriskoHit: true } && !LooseBall.Flies))
            && BallsWay.After(mate) + clearly < BallsWay.After(Player!);
    }

    private SoccerPlayer? ManAt(Vector3? place) =>
        place is { } spot && Player!.ParentTeam?.GetClosestPlayer(spot) is { } man && Vector3.Distance(man.Position, spot) < TapReach ? man : null;
}
