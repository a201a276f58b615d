using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// A footballer with a mind of his own, goalkeepers included; the user's man and goalkeepers leave the decisions to others.
/// The team first lets everybody decide (<see cref="PlayerAI"/>), then everybody run (<see cref="Tick"/>).
/// </summary>
public sealed class AiTestPlayer : SoccerPlayer
{
    /// <summary>Takes up a mark within the first distance and drops it beyond the second.</summary>
    public const float EngageRange = 16, StopEngageRange = 25;
    public const float TackleRange = 6, TackleEndRange = 8;
    /// <summary>Who is caught up with while he sprints with the ball does not simply run on.</summary>
    private const float AtHisShoulder = 3.5f, WhenShouldered = 0.75f;
    /// <summary>
    /// Of his breath, as the ring round him shows it: down to the first he sprints with the ball as fast as he can, from the second on he only jogs.
    /// </summary>
    private const float Fresh = 0.45f, Spent = 0.12f;
    /// <summary>The part of a sprint that is left to a jog.</summary>
    private const float Jog = 0.5f;
    /// <summary>
    /// With an opponent so near at his heels a computer's man keeps the ball close: whoever runs without a ball catches up with him.
    /// </summary>
    private const float AtHisHeels = 16;

    private ITeamGame? game;
    internal Regions? TeamRegions { get; private set; }

    public AiTestTeam? AiParentTeam { get; private set; }

    /// <summary>Where he stands in this frame. Everybody asks for it all the time, so it is looked up once.</summary>
    public Vector3 Spot { get; private set; }
    /// <summary>Where he will be, if he runs on: usually when a ball that is kicked now leaves the foot.</summary>
    public Vector3 SoonAt(float after = UntilKick) => Spot + WayIn(after);
    private const float UntilKick = 0.3f;
    /// <summary>His place in the team's shape now.</summary>
    public Vector3 TargetPosition { get; internal set; }

    public Strength Strength { get; private set; } = new();
    /// <summary>The fewer, the more team-mates he thinks of: at 180 only of the best cell.</summary>
    public int Decisions { get; set; } = 50;
    /// <summary>Columns of cells between him and the end line from which he tries his luck; new with every ball he gets.</summary>
    internal int ShootsFrom { get; private set; }
    /// <summary>Units to the goal from which he shoots as soon as a corner of it is open; new, too.</summary>
    internal float ShotRange { get; private set; }
    internal bool SeesRuns { get; private set; }
    /// <summary>He knows who comes at him, and may pass on in time. Who dawdles sees him so many seconds later, and is tackled.</summary>
    internal bool HasSeenHim => !dawdles || hurriedFor >= Late;
    private const float Late = 1.5f;
    private bool dawdles;
    private float hurriedFor;

    /// <summary>0 to 100; grows while he keeps the ball, and with it how far he sees.</summary>
    public float BallHandling { get; private set; }

    private float hadBallFor;
    /// <summary>With each pass out of a challenge it is likelier that the next man is caught: nobody chases shadows.</summary>
    private const float SoonerOrLater = 0.2f;
    /// <summary>Whoever takes it slowly is left more time, as a beginner needs it: nobody runs away from anybody.</summary>
    private const float Unhurried = 0.4f;
    /// <summary>Seconds with the ball that make a soloist.</summary>
    private const float SoloFrom = 1.2f, SoloFully = 2;
    public override float Solo => IsPlayerControlled ? Mathx.InverseLerp(SoloFrom, SoloFully, hadBallFor) : 0;
    /// <summary>
    /// Everybody has seen a ball from farther away come, as they see a soloist: else hitting every ball far ahead would be the best way to play.
    /// </summary>
    private const float LongBall = 15;
    /// <summary>Who gets an opponents' ball up there has leapt for it.</summary>
    private const float OverHead = 3;
    internal bool MayBeTackledBy(AiTestPlayer enemy) =>
        Lingers || (!HasJustGotThrowIn && (!IsPlayerControlled || hadBallFor >= enemy.Strength.GraceForUser));

    /// <summary>Whoever gets a throw-in stands at the line with his face to it: he has a touch to turn.</summary>
    internal bool HasJustGotThrowIn
    {
        get
        {
            const float fliesAndTurns = 2.3f; // seconds
            return AiParentTeam?.Ball is { SinceThrow: < fliesAndTurns };
        }
    }

    /// <summary>
    /// He keeps the ball and goes nowhere: whoever looks up or shields it for a moment has time, but nobody lets him run down the clock.
    /// </summary>
    internal bool Lingers => HasBall && lingeredFor > AMoment;
    private const float AMoment = 0.6f, AFewSteps = 4;
    private float lingeredFor;
    private Vector3 lingersAt;

    private void Linger(float dt)
    {
        if (Vector3.DistanceSquared(Spot, lingersAt) > AFewSteps * AFewSteps) (lingersAt, lingeredFor) = (Spot, 0);
        else lingeredFor += dt;
    }

    // ---------------------------------------------------------------- what he thinks about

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

    public AiTestPlayer() =>
        (Outlook, OnTheBall, Shots, OffTheBall, Attacking, Defending, ElbowRoom, KeyPasses, Feint, OutOfTheDuel) =
            (new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this));

    // ---------------------------------------------------------------- marks, written by the teams

    public AiTestPlayer? MarkedPlayer { get; private set; }
    public bool IsTackling { get; private set; }
    /// <summary>Goes for the carrier at full speed.</summary>
    public bool IsForcedMarking { get; internal set; }
    /// <summary>He meets the carrier wherever that is, and not only round his own place.</summary>
    public bool StepsOut { get; internal set; }
    /// <summary>Opponents who mark him.</summary>
    public List<AiTestPlayer> MarkedByPlayers { get; } = new(11);
    /// <summary>His team is looking at its marks, and he has none yet.</summary>
    internal bool MarkingReset { get; set; }
    public override bool IsAtTheBall => base.IsAtTheBall
        || (!ElbowRoom.LeavesItToUser
            && (AiParentTeam?.PlayerMarkingBall == this || OffTheBall.BallComesBy
                || ((IsTackling || IsForcedMarking) && MarkedPlayer is { HasBall: true })));
    /// <summary>How dangerous he is for the other team.</summary>
    public int Threat { get; internal set; }

    public void ChangeMarkedPlayer(AiTestPlayer? enemy, bool tackling) =>
        (MarkedPlayer, IsTackling, StepsOut) = (enemy, enemy != null && tackling, false);

    internal void ResetMarking(bool hasBall)
    {
        if (hasBall) ChangeMarkedPlayer(null, false);
        (IsForcedMarking, Defending.ForcedMarkingTimer) = (false, 0);
    }

    // ---------------------------------------------------------------- set-up

    /// <summary>Also in the middle of a match.</summary>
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
        // In open play only: in a lesson he has nobody to head it to, and whoever takes a free kick gets the ball from wherever it was.
        bool leapt = AiParentTeam is { Opponents: not null } && game!.IsPlaying && !IsPlayerControlled && Type == FieldObjectType.FieldPlayer
            && b is { IsPassed: true, Position.Y: > OverHead } && (!isMates || HeadsAtGoal);
        base.GiveBall(b, toHands, changeParent, callback);
        if (b == null) return;
        bool isLongBall = isMates && passer != this && Vector3.Distance(passer!.Position, Position) > LongBall;
        (BallHandling, hadBallFor) = (0, isLongBall ? (SoloFrom + SoloFully) / 2 : 0);
        ShootsFrom = Random.Range(Shots.NearestTry, Shots.FarthestTry + 1);
        ShotRange = Random.Range(Shots.NearerShot, Shots.LongestShot);
        SeesRuns = Random.Value < Strength.Vision;
        dawdles = Outlook.IsInMidfield && Random.Value < Strength.Dawdling + SoonerOrLater * (AiParentTeam?.Escapes ?? 0);
        hurriedFor = 0;
        Observe();
        TargetPosition = lingersAt = Spot; // on from here, not first back to where he belonged without the ball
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

    /// <summary>The part of his pace that he has with the ball. Whom he has just beaten does not hunt him.</summary>
    private float PaceWithBall => Controller.RunsClear ? 1
        : Mathx.Lerp(Strength.Hunted, 1, Mathx.InverseLerp(AtHisHeels / 2, AtHisHeels, Outlook.Room(Spot)));

    /// <summary>
    /// With breath nobody is quicker over free grass, and whoever only runs behind him does not hold him up. Without it, sprinting is no faster than not to.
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

    /// <summary>How far from the middle of his place he stands, until the next start of play.</summary>
    internal Vector3 Offset { get; set; }
    internal Post Post { get; set; } = Post.Anchor;

    internal int Ahead => ParentTeam!.FieldSide.Attack();

    // ---------------------------------------------------------------- passed on

    public override Vector3 GetPositionByLerp(float teamLerp) => OffTheBall.GetPositionByLerp(teamLerp);
    public void PlayerAI(float dt) => OffTheBall.PlayerAI(dt);
    public override bool ThrowToFreeMate(bool hasTime) => OnTheBall.ThrowToFreeMate(hasTime);
    public override SoccerPlayer? FreeForThrowIn => OnTheBall.FreeForThrowIn;
    public override Vector3? ShortGoalKick() => OnTheBall.ShortGoalKick();
    public override Vector3? LongGoalKick() => OnTheBall.LongGoalKick();
    public override bool HeadsAtGoal => Outlook.IsBeforeTheirGoal;
    protected override bool LikesToShootFirstTime => Shots.LikesToShootFirstTime;
    protected override void ShootFirstTime(Vector3 goal)
    {
        if (AiParentTeam?.Opponents == null) base.ShootFirstTime(goal); else Shots.ShootPastKeeper();
    }

    public float Room(Vector3 point) => Outlook.Room(point);
}
