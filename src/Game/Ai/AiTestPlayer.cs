using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// A computer player who makes his own decisions. Goalkeepers and the user's player leave those to others. The team first lets everybody decide
/// (<see cref="PlayerAI"/>), then everybody run (<see cref="Tick"/>).
/// </summary>
public sealed class AiTestPlayer : SoccerPlayer
{
    public const float EngageRange = 16; // an opponent this close is marked
    public const float StopEngageRange = 25; // and no longer beyond this distance
    public const float TackleRange = 6;
    public const float TackleEndRange = 8;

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
    /// <summary>How far he stands from the middle of his place, until play starts the next time.</summary>
    internal Vector3 Offset { get; set; }
    internal Post Post { get; set; } = Post.Anchor;
    /// <summary>The direction in which his team attacks, −1 or 1 along x.</summary>
    internal int Ahead => ParentTeam!.FieldSide.Attack();

    public Strength Strength { get; private set; } = new();
    /// <summary>The lower this is, the more cells he considers playing to. With 180 he only sees the best one.</summary>
    public int Decisions { get; set; } = 50;

    // ---------------------------------------------------------------- parts

    internal Outlook Outlook { get; }
    internal Possession Possession { get; }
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
        (Outlook, Possession, OnTheBall, Shots, OffTheBall, Attacking, Defending, ElbowRoom, KeyPasses, Feint, OutOfTheDuel, PlayingOut) =
            (new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this), new(this));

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
            && (ReferenceEquals(AiParentTeam?.PlayerMarkingBall, this) || OffTheBall.BallComesBy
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
        const float overHead = 3; // units: he has jumped for a pass that he gets at this height
        SoccerPlayer? passer = b?.PreviousOwner as SoccerPlayer;
        bool isMates = passer != null && passer.ParentTeam == ParentTeam;
        // Only in open play: in a lesson there is nobody to head it to, and the taker of a free kick gets the ball wherever it was.
        bool leapt = AiParentTeam is { Opponents: not null } && game!.IsPlaying && !IsPlayerControlled && Type == FieldObjectType.FieldPlayer
            && b is { IsPassed: true, Position.Y: > overHead } && (!isMates || HeadsAtGoal);
        base.GiveBall(b, toHands, changeParent, callback);
        if (b == null) return;
        Possession.Begin(isMates ? passer : null);
        Observe();
        TargetPosition = Spot; // he goes on from here instead of first returning to his place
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
        if (HasBall && game!.IsPlaying) Possession.GoOn(dt);
        if (Type == FieldObjectType.Goalkeeper) return;
        Controller.Freedom = HasBall ? Possession.Pace : 1;
        if (IsPlayerControlled || !Controller.CanUpdateMovement) return;
        bool isSurprised = AiParentTeam.Ball is { WasJustThrown: true } && !AiParentTeam.HasBall;
        if (OffTheBall.Moving && !isSurprised && OffTheBall.Run()) return;
        if (!Controller.IsMoving && !HasBall && AiParentTeam?.Ball is { } ball)
            Controller.Watch(ball.Owner?.Position ?? ball.Position);
    }

    // ---------------------------------------------------------------- forwarded to the parts

    public float BallHandling => Possession.Handling;
    public override float Solo => Possession.Solo;
    public override bool Lingers => Possession.Lingers;
    internal bool MayBeTackledBy(AiTestPlayer enemy) => Possession.MayBeTackledBy(enemy);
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
