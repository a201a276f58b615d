using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// A computer player who makes his own decisions. Goalkeepers and the user's player leave those to others. The team first lets everybody decide (<see
/// cref="PlayerAI"/>), then everybody run (<see cref="Tick"/>).
/// </summary>
public sealed class AiTestPlayer : SoccerPlayer
{
    public const float EngageRange = 16; // an opponent this close is marked
    public const float StopEngageRange = 25; // and no longer beyond this distance
    public const float TackleRange = 6;
    public const float TackleEndRange = 8;
    private const float AtHisShoulder = 3.5f; // an opponent this close slows a sprinting carrier down
    private const float WhenShouldered = 0.75f; // to this share of his speed
    private const float Fresh = 0.45f; // with more stamina than this, the user's carrier sprints at full speed
    private const float Spent = 0.12f; // with less than this he only jogs
    private const float Jog = 0.5f; // share of his sprinting speed
    // With an opponent this close, a computer's carrier keeps the ball close. That slows him down, so he can be caught.
    private const float AtHisHeels = 16;

    private ITeamGame? game;
    internal Regions? TeamRegions { get; private set; }

    public AiTestTeam? AiParentTeam { get; private set; }

    /// <summary>His position in this frame. It is looked up only once, because everybody keeps asking for it.</summary>
    public Vector3 Spot { get; private set; }
    /// <summary>Where he will be if he keeps running. By default, at the moment when a ball that is kicked now leaves the foot.</summary>
    public Vector3 SoonAt(float after = UntilKick) => Spot + WayIn(after);
    private const float UntilKick = 0.3f;
    /// <summary>His current place in the team's shape.</summary>
    public Vector3 TargetPosition { get; internal set; }

    public Strength Strength { get; private set; } = new();
    /// <summary>The lower this is, the more cells he considers playing to. With 180 he only sees the best one.</summary>
    public int Decisions { get; set; } = 50;
    /// <summary>He tries a shot from this many columns of cells to the goal line, or fewer. New with every ball he gets.</summary>
    internal int ShootsFrom { get; private set; }
    /// <summary>He shoots from this many units to the goal as soon as a corner of it is open. New with every ball, too.</summary>
    internal float ShotRange { get; private set; }
    internal bool SeesRuns { get; private set; }
    /// <summary>He has noticed the opponent who comes at him, so he may pass in time. A player who dawdles notices too late and is tackled.</summary>
    internal bool HasSeenHim => !dawdles || hurriedFor >= (IsStormedAt ? NoticesStormAfter : NoticesAfter);
    // Seconds, if he dawdles.
    private const float NoticesAfter = 1.5f;
    private const float NoticesStormAfter = 0.5f;
    /// <summary>From behind he wouldn't see it.</summary>
    internal bool IsStormedAt => Game?.ControlledPlayer is { } user && user.StormsAt(this) && Vector3.Dot(user.Position - Spot, Object.Forward) > 0;
    private bool dawdles;
    private float hurriedFor;

    /// <summary>0 to 100. It grows while he keeps the ball, and he sees farther with it.</summary>
    public float BallHandling { get; private set; }

    private float hadBallFor;
    /// <summary>
    /// How much likelier the next receiver is to dawdle after each pass out of a challenge, so that the user doesn't chase in vain.
    /// </summary>
    private const float SoonerOrLater = 0.2f;
    /// <summary>Time with the ball counts only this much while he doesn't sprint, which leaves beginners more time.</summary>
    private const float Unhurried = 0.4f;
    private const float SoloFrom = 1.2f; // seconds with the ball after which a run begins to count as a solo
    private const float SoloFully = 2; // seconds after which it fully counts as one
    public override float Solo => IsPlayerControlled ? Mathx.InverseLerp(SoloFrom, SoloFully, hadBallFor) : 0;
    /// <summary>
    /// Units. The receiver of a longer pass counts like a player on a solo run, because everybody has seen the ball come. Otherwise long balls would
    /// be the best way to play.
    /// </summary>
    private const float LongBall = 15;
    /// <summary>Units. A player who gets a pass at this height has jumped for it.</summary>
    private const float OverHead = 3;
    internal bool MayBeTackledBy(AiTestPlayer enemy) =>
        Lingers || (!HasJustGotThrowIn && (!IsPlayerControlled || hadBallFor >= enemy.Strength.GraceForUser));

    /// <summary>The receiver of a throw-in stands with his face to the line, so he gets a moment to turn.</summary>
    internal bool HasJustGotThrowIn
    {
        get
        {
            const float fliesAndTurns = 2.3f; // seconds
            return AiParentTeam?.Ball is { SinceThrow: < fliesAndTurns };
        }
    }

    /// <summary>
    /// He keeps the ball without going anywhere. Opponents allow him a moment to look up or shield it, but not to run down the clock.
    /// </summary>
    internal bool Lingers => HasBall && lingeredFor > AMoment;
    private const float AMoment = 0.6f; // seconds
    private const float AFewSteps = 4; // units
    private float lingeredFor;
    private Vector3 lingersAt;

    private void Linger(float dt)
    {
        if (Vector3.DistanceSquared(Spot, lingersAt) > AFewSteps * AFewSteps) (lingersAt, lingeredFor) = (Spot, 0);
        else lingeredFor += dt;
    }

    // ---------------------------------------------------------------- parts

    internal Outlook Outlook { get; }
    internal OnTheBall OnTheBall { get; }
    internal Shots Shots { get; }
    internal OffTheBall OffTheBall { get; }
    internal Attacking Attacking { get; }
    internal Defending Defending { get; }
    internal ElbowRoom ElbowRoom { get; }
    internal Feint Feint { get; }
    internal KeyPasses KeyPasses { get; }
    internal OutOfTheDuel OutOfTheDuel { get; }
    internal PlayingOut PlayingOut { get; }

    public AiTestPlayer() =>
        (Outlook, OnTheBall, Shots, OffTheBall, Attacking, Defending, ElbowRoom, KeyPasses, Feint, OutOfTheDuel, PlayingOut) =
            (new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this));

    // ---------------------------------------------------------------- marking, set by the teams

    public AiTestPlayer? MarkedPlayer { get; private set; }
    public bool IsTackling { get; private set; }
    /// <summary>Goes for the carrier at full speed.</summary>
    public bool IsForcedMarking { get; internal set; }
    /// <summary>He meets the carrier anywhere, not only near his own place.</summary>
    public bool StepsOut { get; internal set; }
    /// <summary>Opponents who mark him.</summary>
    public List<AiTestPlayer> MarkedByPlayers { get; } = new(11);
    /// <summary>His team is assigning its marks anew, and he has none yet.</summary>
    internal bool MarkingReset { get; set; }
    public override bool IsAtTheBall => base.IsAtTheBall
        || (!ElbowRoom.LeavesItToUser
            && (AiParentTeam?.PlayerMarkingBall == this || OffTheBall.BallComesBy
                || ((IsTackling || IsForcedMarking) && MarkedPlayer is { HasBall: true })));
    /// <summary>How dangerous he is for the other team.</summary>
    public int Threat { get; internal set; }

    public void ChangeMarkedPlayer(AiTestPlayer? enemy, bool tackling) =>
        (MarkedPlayer, IsTackling, StepsOut) = (enemy, enemy != null && tackling, StepsOut && enemy == MarkedPlayer);

    internal void ResetMarking(bool hasBall)
    {
        if (hasBall) ChangeMarkedPlayer(null, false);
        (IsForcedMarking, Defending.ForcedMarkingTimer) = (false, 0);
    }

    // ---------------------------------------------------------------- set-up

    /// <summary>May also be called during a match.</summary>
    public void Train(Strength strength)
    {
        float saved = Strength.Saves;
        Strength = strength;
        (AimFault, Finishing) = (strength.AimFault, strength.Finishing);
        Controller.SetMaxSpeed(strength.Speed);
        if (Controller is not IBrankarController keeper) return;
        keeper.RaiseHitChance(strength.Saves - saved);
        keeper.Lapses = strength.Lapses;
    }

    public void SetTeam(AiTestTeam team)
    {
        ParentTeam = team.ParentTeam;
        AiParentTeam = team;
        game = team.ParentTeam.Game;
        Observe();
    }

    public override void StartPlaying()
    {
        TeamRegions = AiParentTeam?.Regions;
        ChangeState(PlayerState.Idle, true);
        ClearIsPasee();
        OnPlayerStartedPlaying();
    }

    public override void GiveBall(Ball? b, bool toHands = false, bool changeParent = true, bool callback = true)
    {
        SoccerPlayer? passer = b?.PreviousOwner as SoccerPlayer;
        bool isMates = passer != null && passer.ParentTeam == ParentTeam;
        // Only in open play: in a lesson there is nobody to head it to, and the taker of a free kick gets the ball wherever it was.
        bool leapt = AiParentTeam is { Opponents: not null } && game!.IsPlaying && !IsPlayerControlled && Type == FieldObjectType.FieldPlayer
            && b is { IsPassed: true, Position.Y: > OverHead } && (!isMates || HeadsAtGoal);
        base.GiveBall(b, toHands, changeParent, callback);
        if (b == null) return;
        bool isLongBall = isMates && passer != this && Vector3.Distance(passer!.Position, Position) > LongBall;
        (BallHandling, hadBallFor) = (0, isLongBall ? (SoloFrom + SoloFully) / 2 : 0);
        ShootsFrom = Random.Range(Shots.NearestTry, Shots.FarthestTry + 1);
        ShotRange = Random.Range(Shots.NearerShot, Shots.LongestShot);
        SeesRuns = Random.Value < Strength.Vision;
        bool isKeepers = isMates && passer!.Type == FieldObjectType.Goalkeeper; // everybody expects an opponent to lie in wait for such a ball
        dawdles = Outlook.IsInMidfield && !isKeepers && Random.Value < Strength.Dawdling + SoonerOrLater * (AiParentTeam?.Escapes ?? 0);
        hurriedFor = 0;
        Observe();
        TargetPosition = lingersAt = Spot; // he goes on from here instead of first returning to his place
        lingeredFor = 0;
        if (!leapt) return;
        if (isMates) Shots.ShootPastKeeper(); else OnTheBall.HeadAway();
    }

    public override void ResetPosition(bool useLerp = false, float lerp = 0)
    {
        base.ResetPosition(useLerp, lerp);
        Observe();
        TargetPosition = Spot;
    }

    public override Region RegionByPosition(Vector3 pos) => TeamRegions?.WorldPosToRegion(pos) ?? Region.Invalid;

    internal void Observe() => Spot = Position;

    // ---------------------------------------------------------------- a frame

    public override void Tick(float dt)
    {
        base.Tick(dt);
        if (AiParentTeam is not { Opponents: not null }) return;
        if (HasBall && game!.IsPlaying) Linger(dt);
        if (Type == FieldObjectType.Goalkeeper) return;
        if (HasBall && game!.IsPlaying)
        {
            BallHandling = Math.Min(100, BallHandling + Strength.Handling * dt);
            hadBallFor += Controller.IsSprinting ? dt : dt * Unhurried;
            if (!IsPlayerControlled) hurriedFor = Outlook.IsHurried ? hurriedFor + dt : 0;
        }
        Controller.Freedom = !HasBall ? 1 : IsPlayerControlled ? UsersPaceWithBall : PaceWithBall;
        if (IsPlayerControlled || !Controller.CanUpdateMovement) return;
        bool isSurprised = AiParentTeam.Ball is { WasJustThrown: true } && !AiParentTeam.HasBall;
        if (OffTheBall.Moving && !isSurprised && OffTheBall.Run()) return;
        if (!Controller.IsMoving && !HasBall && AiParentTeam?.Ball is { } ball)
            Controller.Watch(ball.Owner?.Position ?? ball.Position);
    }

    /// <summary>Share of his speed that he has with the ball. An opponent whom he has just beaten doesn't slow him down.</summary>
    private float PaceWithBall => Controller.RunsClear ? 1
        : Mathx.Lerp(Strength.Hunted, 1, Mathx.InverseLerp(AtHisHeels / 2, AtHisHeels, Outlook.Room(Spot)));

    /// <summary>
    /// With stamina left, nobody is faster over free grass, and an opponent behind him doesn't slow him down. Without it, sprinting is no faster than
    /// running.
    /// </summary>
    private float UsersPaceWithBall => !Controller.IsSprinting || Controller.Stamina <= 0 ? 1
        : Mathx.Lerp(Jog, IsHeldUp ? WhenShouldered : 1 / Strength.Speed, Mathx.InverseLerp(Spent, Fresh, Controller.Stamina));

    private bool IsHeldUp
    {
        get
        {
            const float behind = -0.5f; // cosine
            foreach (AiTestPlayer enemy in AiParentTeam!.Opponents!.Players)
            {
                Vector3 way = (enemy.Position - Spot).Flat();
                if (enemy.Type == FieldObjectType.FieldPlayer && !enemy.Controller.IsBeaten && way.Length() < AtHisShoulder
                    && Vector3.Dot(way.Normalized(), Object.Forward) > behind) return true;
            }
            return false;
        }
    }

    /// <summary>How far he stands from the middle of his place, until play starts the next time.</summary>
    internal Vector3 Offset { get; set; }
    internal Post Post { get; set; } = Post.Anchor;

    internal int Ahead => ParentTeam!.FieldSide.Attack();

    // ---------------------------------------------------------------- forwarded to the parts

    public override Vector3 GetPositionByLerp(float teamLerp) => OffTheBall.GetPositionByLerp(teamLerp);
    public void PlayerAI(float dt) => OffTheBall.PlayerAI(dt);
    public override bool ThrowToFreeMate(bool hasTime) => PlayingOut.Throw(hasTime);
    public override (Vector3 Place, bool IsLifted)? WhereToKickOut(bool fromGround) => PlayingOut.Kick(fromGround);
    public override SoccerPlayer? FreeForThrowIn => OnTheBall.FreeForThrowIn;
    public override bool HeadsAtGoal => Outlook.IsBeforeTheirGoal;
    protected override bool LikesToShootFirstTime => Shots.LikesToShootFirstTime;
    protected override void ShootFirstTime(Vector3 goal)
    {
        if (AiParentTeam?.Opponents == null) base.ShootFirstTime(goal); else Shots.ShootPastKeeper();
    }

    public float Room(Vector3 point) => Outlook.Room(point);
}
