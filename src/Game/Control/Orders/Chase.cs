using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Held presses that win the ball: he runs after it, stretches a leg, and takes it out of the duel.</summary>
internal sealed class Chase(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>
    /// Eyes and finger need so long: who presses within this time after a rival had the ball still means to win it, and longer where nobody
    /// shoots. Before his own goal he is soon to clear it.
    /// </summary>
    private const float Reaction = 0.35f, ReactionFarOff = 0.5f, ReactionAtHome = 0.25f, NobodyShootsFrom = 75, ClearsFrom = 165;
    /// <summary>The nearer to their goal, the more he means a shot; and from here nobody minds one.</summary>
    public const float AlwaysShootsFrom = 32;
    private const float TakesHisTimeFrom = 50;
    /// <summary>Seconds: nobody has seen yet whose ball it is.</summary>
    private const float Glimpse = 0.2f;
    /// <summary>So long a ball may lie between the rival's foot and his own.</summary>
    private const float Loose = 1;

    /// <summary>Nearer to the ball he needs his breath and his balance for the duel; but whoever runs away from him he has to catch first.</summary>
    private const float SprintsFrom = 9, CatchesUpTo = 2, RunsAway = 2;
    /// <summary>
    /// Whom no stick leads spares himself so much sooner before a carrier who does not run away: who steers defends better than who only holds a key.
    /// </summary>
    private const float Unsteered = 12;

    private bool sprints;
    private double held = double.NegativeInfinity;
    private long lastHold = -2;

    private double rivalsHadIt = double.NegativeInfinity, oursHadIt = double.NegativeInfinity;
    /// <summary>Since when they have it, or had it last, and when they last had it for longer than a glimpse.</summary>
    private double theirsSince, seenWithThem = double.NegativeInfinity;
    private bool HeldLately => Time.Now - held < Loose;
    /// <summary>A key, button or finger is down to win the ball from whoever has it, also while they pass.</summary>
    public bool IsOn => Gestures.FocusingBall || Time.Frame <= lastHold + 1;

    /// <summary>
    /// The man he went for got rid of the ball, and no farther than to him: who held or slid for it believes that he has won it, also when it
    /// has met a leg on the way.
    /// </summary>
    public bool HasJustWonIt => (IsOn || HeldLately || Player is { HasJustSlid: true }) && OpenPlay && Time.Now - rivalsHadIt < JustNow
        && rivalsHadIt > oursHadIt;
    private const float JustNow = 1.5f;

    /// <summary>The press that came too late for the duel is often one more of several.</summary>
    private double WonIt => HasBall && HeldLately && Kicks.OwnerSince - TheyHadIt < Loose ? Kicks.OwnerSince : TheyHadIt;
    /// <summary>Before their goal a foot that was at it for a glimpse changes nothing.</summary>
    private double TheyHadIt => IsMatchPlay && IsWhereOneShoots ? seenWithThem : rivalsHadIt;
    private float MeantFor => Kicks.ToGoal switch
    {
        > ClearsFrom => ReactionAtHome,
        > NobodyShootsFrom => ReactionFarOff,
        > 0 and var near => Reaction * Mathx.InverseLerp(AlwaysShootsFrom, TakesHisTimeFrom, near),
        _ => Reaction,
    };

    public bool IsWhereOneShoots => Kicks.ToGoal < NobodyShootsFrom;

    /// <summary>
    /// A free ball for which an opponent fights as well, that comes from one of them, or that comes down from high above: who holds shoot far from
    /// their goal means to have it, whoever gets there first.
    /// </summary>
    public bool IsForFreeBall
    {
        get
        {
            const float fights = 0.8f; // seconds after him
            return IsMatchPlay && Ball is { HasOwner: false } && Kicks.ToGoal > NobodyShootsFrom && HandingOver.To == null && !Kicks.IsPassing
                && (ComesDown || (!LooseBall.IsPassedToHim && (LooseBall.IsTheirKick || BallsWay.UntilTheirs < BallsWay.After(Player!) + fights)));
        }
    }

    private bool ComesDown => Situation.BallFlies && Ball!.Position.Y > PhysicsBallMovement.ChestHigh;

    /// <summary>Only near his own goal a short press for it boots it away.</summary>
    public bool NeverKicksFreeBall => IsForFreeBall && Kicks.ToGoal < ClearsFrom;

    /// <summary>Right before their goal a foot of theirs has just got between him and his ball: what is pressed now is still the shot.</summary>
    public bool HasOnlyTouchedIt =>
        IsMatchPlay && Situation.TheyHaveBall && IsWhereOneShoots && PassPress.JustHadIt && Time.Now - theirsSince < Glimpse;

    /// <summary>It is his by the key that is down, and he cannot know it yet.</summary>
    public bool HasHardlyWonIt => IsMatchPlay && HasBall && Keys.IsHeld(ControlAction.Shoot)
        && Time.Now - held < Glimpse && Time.Now - Kicks.OwnerSince < Glimpse;

    /// <summary>A press that comes now is still meant for the ball that he has just won.</summary>
    public bool IsStillMeant => OpenPlay && Time.Now - WonIt < MeantFor;

    /// <summary>In every frame.</summary>
    public void Watch()
    {
        if (Ball?.Owner?.ParentTeam is { } team)
        {
            if (!team.IsPlayerControlled && rivalsHadIt <= oursHadIt) theirsSince = Time.Now;
            (team.IsPlayerControlled ? ref oursHadIt : ref rivalsHadIt) = Time.Now;
            if (rivalsHadIt > oursHadIt && Time.Now - theirsSince >= Glimpse) seenWithThem = Time.Now;
        }
        TryOnceMore();
        if (!sprints || IsOn) return;
        sprints = false; // however the hold ends, the sprint that it brought ends with it
        if (!Special.SpecialDown) CurrentController?.UpdateSprint(false);
    }

    /// <summary>A tap a step too soon still means the ball to which he is steered: he does not run over it.</summary>
    private void TryOnceMore()
    {
        const float isMeant = 0.5f; // seconds
        bool isLate = !IsOn && Time.Now - held < isMeant && Steering.IsPushed;
        if (isLate && MayChase && OpenPlay && Situation.CanTackle && Ball!.Owner is SoccerPlayer carrier) Player!.TackleIfItIsWorthIt(carrier);
    }

    /// <summary>A rival has the ball, and the key that wins it is down.</summary>
    public bool IsWanted =>
        Situation.CanFocusBall && SteersOutfield && Situation.TheyHaveBall && Keys.IsHeld(ControlAction.Shoot);

    private bool MayChase => InputEnabled && SteersOutfield && Situation.CanFocusBall && Ball != null && !IsLevelFreeKick
        && State is not (GameState.PenaltyAttacking or GameState.PenaltyDefending) && Game is not { IsThrowIn: true }
        && !(Ball.Owner is { } owner && (IsSafe(owner) || State == GameState.Corner));

    /// <summary>A goalkeeper holds it, or runs up to kick it out: nobody gets there, and no mark may promise it.</summary>
    private static bool IsSafe(BallOwner owner) =>
        owner is SoccerPlayer { Type: FieldObjectType.Goalkeeper } keeper && (keeper.BallInHands || keeper.IsReleasing);

    /// <summary>Beside the carrier; from farther away his man runs there first.</summary>
    public void StretchALeg() => hasStretched = GameIsPlaying && MayChase && OpenPlay && Situation.CanTackle
        && Ball!.Owner is SoccerPlayer carrier && Player!.StretchALeg(carrier);
    private bool hasStretched;

    /// <summary>A tap from too far off wins nothing, and one sees that he has tried.</summary>
    /// <returns>Whether there is somebody after whose ball he could stretch.</returns>
    public bool LungeInVain()
    {
        const float seemsInReach = 14; // the picture is flat: men above each other look nearer than they are
        if (!OpenPlay || !Situation.CanTackle || Ball!.Owner is not SoccerPlayer) return false;
        Vector3 way = (Ball.Position - Player!.Position).Flat();
        if (way.Length() >= seemsInReach) return false;
        if (!hasStretched) CurrentController!.KnocksBall(way);
        return true;
    }

    /// <summary>By a tap on him or on whom the user steers.</summary>
    /// <returns>Whether there is one whom he may go for.</returns>
    public bool GoForCarrier()
    {
        if (!Situation.TheyHaveBall || !RunAfterBall()) return false;
        StretchALeg();
        return true;
    }

    /// <summary>For whoever has it, or to where it lies; his ring answers in any case.</summary>
    public void GoForBall()
    {
        if (!GoForCarrier()) RunAfterBall();
        Switching.ShowHim();
    }

    /// <summary>By a key or a button.</summary>
    public void Hold()
    {
        (held, lastHold) = (Time.Now, Time.Frame);
        if (RunAfterBall()) Sprint(Steering.IsPushed ? 0 : Unsteered);
    }

    /// <summary>Who holds to win the ball needs no second key or finger for it: his man sprints as long as the way is worth it.</summary>
    /// <param name="sooner">So much farther from the ball it ends.</param>
    public void Sprint(float sooner = 0)
    {
        if (Special.SpecialDown || !Special.MaySprint) return;
        sprints = true;
        CurrentController!.UpdateSprint(Vector3.Distance(Player!.Position, Ball!.Position) > (CarrierRunsAway ? CatchesUpTo : SprintsFrom + sooner));
    }

    private bool CarrierRunsAway => Ball!.Owner is SoccerPlayer carrier
        && Vector3.Dot(carrier.WayIn(1), (carrier.Position - Player!.Position).Flat().Normalized()) > RunsAway;

    /// <summary>Without the ball a held button or finger sends the player after it.</summary>
    public bool RunAfterBall()
    {
        if (!MayChase) return false;
        if (Ball!.Owner is { } owner) GoFor(owner);
        else if (CurrentController!.IsLockedOnBall) return true; // it is meant for him, and he runs to meet it
        else if (Ball.HriskoHit || !Ball.IsMoving)
        {
            Kicks.DropQueues();
            Player!.SetFocusTarget(Ball, true);
        }
        else if (!Steering.IsPushed && Game is { IsMatch: true } && Ball.PreviousOwner?.ParentTeam != Player!.ParentTeam)
            Player.MovePlayerTo(Ball.Movement.WhereToMeet(Player.Position), AllowSprint); // to where their long ball comes down
        else return false;
        return true;
    }

    /// <summary>Runs after the carrier and tackles him; who is steered goes where the stick leads, and tackles when the ball is in reach.</summary>
    private void GoFor(BallOwner owner)
    {
        bool runsOn = Situation.TheyHaveBall && CurrentController!.CanUpdateMovement; // a missed tackle does not keep him from going after him
        if (!(Situation.CanTackle || runsOn) || !owner.CanBeFocused) return;
        Kicks.DropQueues();
        Player!.FindsHisWay = Gestures.PointsAtCarrier || !Situation.MayPress(Can.Move)
            || (Game is { IsMatch: false } && Situation.MayPress(Can.AlwaysChase)); // lessons in it promise it
        if (!Steering.IsPushed) Player.SetFocusTarget(owner, true);
        else if (owner is SoccerPlayer carrier) Player.TackleInPassing(carrier);
    }

    /// <summary>
    /// Who holds to win the ball and steers about towards the carrier is led to where he meets him: so many degrees, which keys don't know.
    /// </summary>
    public Vector2 MeantPush(Vector2 axes)
    {
        const float help = 25, nearby = 18;
        if (!IsOn || !OpenPlay || !Situation.CanTackle || Ball!.Owner is not SoccerPlayer carrier) return axes;
        Vector3 way = (Player!.WhereToMeet(carrier) - Player.Position).Flat();
        if (way.Length() > nearby) return axes;
        Vector2 there = StickView.Towards(World, way);
        float off = Mathx.DeltaAngle(MathF.Atan2(axes.Y, axes.X) * Mathx.Rad2Deg, MathF.Atan2(there.Y, there.X) * Mathx.Rad2Deg);
        return MathF.Abs(off) > 2 * help ? axes
            : Vector2.Transform(axes, Matrix3x2.CreateRotation(Math.Clamp(off, -help, help) * Mathx.Deg2Rad));
    }

    /// <summary>
    /// Whoever won the ball by a button or finger that is still down has not had time to steer: he takes it out of the duel and runs on towards
    /// their goal until he is led elsewhere. He does not play for him: soon he only keeps it from whoever comes.
    /// </summary>
    public void CarryOn()
    {
        const float outOfTheDuel = 1;
        if (Steering.WasOverThreshold || !InputEnabled || !IsMatchPlay) return;
        if (Time.Now - Kicks.OwnerSince < outOfTheDuel) RunOn(); else Shielding.StepAway();
    }

    /// <summary>With the ball, towards their goal and past whoever bars the way.</summary>
    public void RunOn()
    {
        if (!Situation.CanMove) return;
        if (Kicks.GoalSpotAgainst(Player!) is not { } goal) return;
        Shielding.StepAway(ahead: (goal - Player!.Position).Flat().Normalized());
    }
}
