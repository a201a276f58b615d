using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Winning the ball by holding a key or finger: the player runs after it, tackles, and carries it out of the duel.</summary>
internal sealed class Chase(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds after an opponent has lost the ball in which a press still means to win it, by the distance to his goal.
    public const float Reaction = 0.35f; // before the opponents' goal less, because the press is more likely a shot
    private const float ReactionFarOff = 0.7f; // where nobody shoots
    private const float ReactionAtHome = 0.25f; // near his own goal, where he soon wants to clear the ball

    // Units to the opponents' goal.
    public const float AlwaysShootsFrom = 32;
    private const float FullReactionFrom = 50;
    private const float NobodyShootsFrom = 75;
    private const float ClearsFrom = 165;

    // Seconds.
    private const float Glimpse = 0.2f; // too short for the user to see whose ball it is
    private const float Loose = 1; // the longest time between the opponent's last touch and the player's first one in a won duel

    // Units to the ball from which the player sprints. Nearer he saves his stamina and his balance for the duel.
    private const float SprintsFrom = 9;
    private const float SprintsAfterRunnerFrom = 2; // a carrier who runs away has to be caught first
    private const float LaterUnsteered = 6; // added in matches if only a key is held: steering should defend better
    private const float RunsAway = 2; // units a second

    private bool sprints;
    private double held = double.NegativeInfinity;
    private long lastHold = -2;

    private double rivalsHadIt = double.NegativeInfinity, oursHadIt = double.NegativeInfinity;
    // Since when the opponents have the ball (or had it last), and when they last had it for longer than a glimpse.
    private double theirsSince, seenWithThem = double.NegativeInfinity;
    /// <summary>When a press last meant to win a free ball.</summary>
    private double wasForFreeBall = double.NegativeInfinity;
    /// <summary>An opponent has had the ball for longer than a glimpse.</summary>
    public bool IsSeenWithThem => IsMatchPlay && Situation.TheyHaveBall && Time.Now - theirsSince >= Glimpse;
    private bool HeldLately => Time.Now - held < Loose;
    /// <summary>A key, button or finger is held to win the ball, even while it flies between two opponents.</summary>
    public bool IsOn => Gestures.FocusingBall || Time.Frame <= lastHold + 1;

    /// <summary>
    /// The opponent lost the ball, and it came to the player. A user who held the key or slid for it believes that he has won it, even if it has
    /// bounced off somebody.
    /// </summary>
    public bool HasJustWonIt => (IsOn || HeldLately || Player is { HasJustSlid: true }) && OpenPlay && Time.Now - rivalsHadIt < WonWithin
        && rivalsHadIt > oursHadIt;
    private const float WonWithin = 1.5f; // seconds

    /// <summary>When the duel was over. A press that follows soon is often just one more press to win the ball.</summary>
    private double WonIt => HasBall && HeldLately && Kicks.OwnerSince - TheyHadIt < Loose ? Kicks.OwnerSince : TheyHadIt;
    /// <summary>Before their goal, a touch of the ball by an opponent doesn't count.</summary>
    private double TheyHadIt => IsMatchPlay && IsWhereOneShoots ? seenWithThem : rivalsHadIt;
    private float ReactionHere => Kicks.ToGoal switch
    {
        > ClearsFrom => ReactionAtHome,
        > NobodyShootsFrom => ReactionFarOff,
        > 0 and var near => Reaction * Mathx.InverseLerp(AlwaysShootsFrom, FullReactionFrom, near),
        _ => Reaction,
    };

    public bool IsWhereOneShoots => Kicks.ToGoal < NobodyShootsFrom;
    /// <summary>So far from both goals that nobody shoots or clears the ball.</summary>
    public bool IsMidfield => Kicks.ToGoal is > NobodyShootsFrom and < ClearsFrom;

    /// <summary>
    /// The user holds shoot to win a free ball, not to shoot: far from the opponents' goal, if an opponent fights for the ball, has just kicked it,
    /// or if it comes down from high above.
    /// </summary>
    public bool IsForFreeBall
    {
        get
        {
            const float fights = 0.8f; // seconds: an opponent who is no later than this after the player
            return IsMatchPlay && Ball is { HasOwner: false } && Kicks.ToGoal > NobodyShootsFrom && HandingOver.To == null && !Kicks.IsPassing
                && (ComesDown || (!LooseBall.IsPassedToHim && (LooseBall.IsTheirKick || BallsWay.UntilTheirs < BallsWay.After(Player!) + fights)));
        }
    }

    private bool ComesDown => Situation.BallFlies && Ball!.Position.Y > PhysicsBallMovement.ChestHigh;

    /// <summary>A short press doesn't kick a free ball away, except near the player's own goal.</summary>
    public bool NeverKicksFreeBall => IsForFreeBall && Kicks.ToGoal < ClearsFrom;

    /// <summary>Right before their goal an opponent has only just touched the player's ball. A press now is still the shot.</summary>
    public bool HasOnlyTouchedIt =>
        IsMatchPlay && Situation.TheyHaveBall && IsWhereOneShoots && PassPress.JustHadIt && Time.Now - theirsSince < Glimpse;

    /// <summary>The held key has just won the ball, and the user can't have seen that yet.</summary>
    public bool HasHardlyWonIt => IsMatchPlay && HasBall && Keys.IsHeld(ControlAction.Shoot)
        && Time.Now - held < Glimpse && Time.Now - Kicks.OwnerSince < Glimpse;

    /// <summary>A press now is still meant to win the ball that the player has just won, in a duel or before anybody else.</summary>
    public bool IsStillMeant => OpenPlay && (Time.Now - WonIt < ReactionHere
        || (HasBall && !IsWhereOneShoots && Time.Now - wasForFreeBall < Reaction));

    /// <summary>
    /// A press now goes on with the fight for the ball, even if the ball is out: the user has just pressed to win it, or an opponent just had it.
    /// </summary>
    public bool GoesOn => Time.Now - Math.Max(held, rivalsHadIt) < Reaction;

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        if (Ball?.Owner?.ParentTeam is { } team)
        {
            if (!team.IsPlayerControlled && rivalsHadIt <= oursHadIt) theirsSince = Time.Now;
            (team.IsPlayerControlled ? ref oursHadIt : ref rivalsHadIt) = Time.Now;
            if (rivalsHadIt > oursHadIt && Time.Now - theirsSince >= Glimpse) seenWithThem = Time.Now;
        }
        if (IsForFreeBall) wasForFreeBall = Time.Now;
        if (IsOn && IsMatchPlay) Player!.WantBall();
        RepeatEarlyTackle();
        if (!sprints || IsOn) return;
        sprints = false; // the sprint began with the hold and ends with it
        if (!Special.SpecialDown) CurrentController?.UpdateSprint(false);
    }

    /// <summary>If the user tapped a step too early, the player still tackles when he gets there.</summary>
    private void RepeatEarlyTackle()
    {
        const float isMeantFor = 0.5f; // seconds
        bool isLate = !IsOn && Time.Now - held < isMeantFor;
        if (isLate && MayChase && CarrierToTackle is { } carrier) Player!.TackleIfItIsWorthIt(carrier);
    }

    /// <summary>An opponent has the ball, and the key that wins it is held.</summary>
    public bool IsWanted =>
        Situation.CanFocusBall && SteersOutfield && Situation.TheyHaveBall && Keys.IsHeld(ControlAction.Shoot);

    private bool MayChase => InputEnabled && SteersOutfield && Situation.CanFocusBall && Ball != null && !IsLevelFreeKick
        && State is not (GameState.PenaltyAttacking or GameState.PenaltyDefending) && Game is not { IsThrowIn: true }
        && !(Ball.Owner is { } owner && (IsSafe(owner) || State == GameState.Corner));

    /// <summary>The opponent with the ball, while the player is able to tackle.</summary>
    private SoccerPlayer? CarrierToTackle => OpenPlay && Situation.CanTackle ? Ball!.Owner as SoccerPlayer : null;

    /// <summary>A goalkeeper who holds the ball or is about to kick it out. Nobody can win it, so no mark may promise that.</summary>
    private static bool IsSafe(BallOwner owner) =>
        owner is SoccerPlayer { Type: FieldObjectType.Goalkeeper } keeper && (keeper.BallInHands || keeper.IsReleasing);

    /// <summary>Tackles if the carrier is beside the player. If he is farther away, the player has to run there first.</summary>
    public void StretchALeg() => hasStretched = GameIsPlaying && MayChase && CarrierToTackle is { } carrier && Player!.StretchALeg(carrier);
    private bool hasStretched;

    /// <summary>Answers a tap from too far away with a visible attempt that wins nothing.</summary>
    /// <returns>Whether an opponent has the ball near enough and low enough for that.</returns>
    public bool LungeInVain()
    {
        const float seemsInReach = 14; // units; on the flat picture, players above each other look nearer than they are
        if (CarrierToTackle == null || Ball!.IsInAir) return false; // no foot reaches for a ball on his chest
        Vector3 way = (Ball.Position - Player!.Position).Flat();
        if (way.Length() >= seemsInReach) return false;
        if (!hasStretched) CurrentController!.KnocksBall(way);
        return true;
    }

    /// <summary>An opponent has taken the ball just before the user's kick: the foot goes for it all the same.</summary>
    /// <returns>Whether it is near enough for that.</returns>
    public bool ReachForBall()
    {
        const float near = 8; // units
        if (Vector3.Distance(Player!.Position, Ball!.Position) > near) return false;
        StretchALeg();
        if (!LungeInVain()) return false;
        Switching.FlashRing();
        return true;
    }

    /// <summary>For a tap on the carrier, or on the user's own player.</summary>
    /// <returns>Whether there is a carrier to go for.</returns>
    public bool GoForCarrier()
    {
        if (!Situation.TheyHaveBall || !RunAfterBall()) return false;
        StretchALeg();
        return true;
    }

    /// <summary>Goes for the carrier or the free ball. The ring answers in any case.</summary>
    public void GoForBall()
    {
        if (!GoForCarrier()) RunAfterBall();
        Switching.FlashRing();
    }

    /// <summary>Called every frame while a key or button is held.</summary>
    public void Hold()
    {
        (held, lastHold) = (Time.Now, Time.Frame);
        if (RunAfterBall()) Sprint(Steering.IsPushed || Game is { IsMatch: false } ? 0 : LaterUnsteered);
    }

    /// <summary>Lets the player sprint while the way is worth it, so that holding to win the ball needs no second key.</summary>
    /// <param name="endsEarlier">Units by which the sprint ends farther from the ball.</param>
    public void Sprint(float endsEarlier = 0)
    {
        if (Special.SpecialDown || !Special.MaySprint) return;
        sprints = true;
        CurrentController!.UpdateSprint(Ball!.HasOwner ? !IsWithinDuel(endsEarlier) : IsSoonerBySprint);
    }

    private bool IsWithinDuel(float widerBy) =>
        Vector3.Distance(Player!.Position, Ball!.Position) <= (CarrierRunsAway ? SprintsAfterRunnerFrom : SprintsFrom + widerBy);

    /// <summary>The user holds tackle and sprint. The sprint brings his player to the carrier, but not past him.</summary>
    public bool HasSprintedThere => IsOn && Situation.TheyHaveBall && IsWithinDuel(0);

    /// <summary>Nobody has the ball, and he gets it sooner if he sprints.</summary>
    private bool IsSoonerBySprint
    {
        get
        {
            const float clearly = 0.1f; // seconds
            return Ball!.Movement.Meet(Player!.Position).After + clearly < Ball.Movement.Meet(Player.Position, Errand.RunningPace).After;
        }
    }

    private bool CarrierRunsAway => Ball!.Owner is SoccerPlayer carrier
        && Vector3.Dot(carrier.WayIn(1), (carrier.Position - Player!.Position).Flat().Normalized()) > RunsAway;

    /// <summary>Sends the player after the ball or the carrier.</summary>
    public bool RunAfterBall()
    {
        if (!MayChase) return false;
        if (Ball!.Owner is { } owner) GoFor(owner);
        else if (CurrentController!.IsLockedOnBall) return true; // he already runs to meet it
        else if (Ball.HriskoHit || !Ball.IsMoving)
        {
            Kicks.DropQueues();
            Player!.SetFocusTarget(Ball, true);
        }
        else if (!Steering.IsPushed && Game is { IsMatch: true } && !LooseBall.IsPassedToHim)
            Player!.MovePlayerTo(Player.WhereHeTakes(Ball), AllowSprint); // to where a long ball comes down
        else return false;
        return true;
    }

    /// <summary>
    /// The player takes the last steps to the carrier by himself, because nobody steers as exactly as that: he would run along beside him. In a match
    /// the user can lead him away at any time. Beginners have more help.
    /// </summary>
    public bool TakesLastSteps
    {
        get
        {
            const float steps = 6.5f, stepsOfBeginner = 12; // units
            if (!IsOn || !Steering.IsPushed || !Situation.TheyHaveBall) return false;
            float away = Vector3.Distance(Player!.Position, Ball!.Position);
            return Game is { IsMatch: false } ? away < stepsOfBeginner : away < steps && !Steering.LeadsAwayFrom(Ball.Position);
        }
    }

    /// <summary>
    /// An unsteered player runs to the carrier and tackles him. A steered one goes where the stick leads until he gets near.
    /// </summary>
    private void GoFor(BallOwner owner)
    {
        bool runsOn = Situation.TheyHaveBall && CurrentController!.CanUpdateMovement; // after a missed tackle he goes on chasing
        if (!(Situation.CanTackle || runsOn) || !owner.CanBeFocused) return;
        Kicks.DropQueues();
        Player!.FindsHisWay = Gestures.PointsAtCarrier || Game is { IsMatch: false }; // lessons promise that holding is enough
        if (!Steering.IsPushed || TakesLastSteps) Player.SetFocusTarget(owner, true);
        else if (owner is SoccerPlayer carrier) Player.TackleInPassing(carrier);
    }

    /// <summary>Corrects a push that leads roughly to the carrier, so that the player meets him. Keys only know eight directions.</summary>
    public Vector2 MeantPush(Vector2 axes)
    {
        const float help = 25; // degrees
        const float nearby = 18; // units
        if (!IsOn || CarrierToTackle is not { } carrier) return axes;
        Vector3 way = (Player!.WhereToMeet(carrier) - Player.Position).Flat();
        if (way.Length() > nearby) return axes;
        Vector2 there = StickView.Towards(World, way);
        float off = Mathx.DeltaAngle(MathF.Atan2(axes.Y, axes.X) * Mathx.Rad2Deg, MathF.Atan2(there.Y, there.X) * Mathx.Rad2Deg);
        return MathF.Abs(off) > 2 * help ? axes
            : Vector2.Transform(axes, Matrix3x2.CreateRotation(Math.Clamp(off, -help, help) * Mathx.Deg2Rad));
    }

    /// <summary>Called every frame while the key or finger that has won the ball is still down. Soon he needs the user again, or is easily caught.</summary>
    public void HoldWonBall()
    {
        if (!HasSeenWonBall) CarryOn();
    }

    /// <summary>The player has had the ball for so long that the user knows it.</summary>
    public bool HasSeenWonBall => Time.Now - Kicks.OwnerSince > 2.5f;

    /// <summary>
    /// After winning the ball with a key or finger that is still held, the user hasn't had time to steer. The player carries the ball out of the duel
    /// towards the opponents' goal. After that he doesn't play on by himself, but only keeps it from opponents who come near.
    /// </summary>
    public void CarryOn()
    {
        const float outOfDuel = 1; // seconds
        if (Steering.WasOverThreshold || !InputEnabled || !IsMatchPlay) return;
        if (Time.Now - Kicks.OwnerSince < outOfDuel) RunOn(); else Shielding.StepAway(ahead: BackBeforeGoal);
    }

    /// <summary>Near the opponents' goal he stays where he can shoot. Otherwise he would step away from the goalkeeper until he is in the corner.</summary>
    private Vector3 BackBeforeGoal
    {
        get
        {
            const float pulls = 3, nearEnough = 6; // as much as an opponent beside him; units
            if (Kicks.ToGoal > AlwaysShootsFrom || Kicks.GoalSpotAgainst(Player!) is not { } goal) return default;
            Vector3 way = (goal - new Vector3(PitchMeasures.PenaltySpotDistance * Player!.ParentTeam!.FieldSide.Attack(), 0, 0) - Player.Position).Flat();
            return way.Length() > nearEnough ? way.Normalized() * pulls : default;
        }
    }

    /// <summary>Runs with the ball towards the opponents' goal, and around those who stand in the way.</summary>
    public void RunOn()
    {
        if (!Situation.CanMove) return;
        if (Kicks.GoalSpotAgainst(Player!) is not { } goal) return;
        Shielding.StepAway(ahead: (goal - Player!.Position).Flat().Normalized());
    }
}
