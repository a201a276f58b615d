using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// What the ball runs into: hands, goals, lines, legs and grass. It collects this during the frame and reports once, in LateUpdate: at most one goal,
/// goal line or touch line for each kick.
/// </summary>
public partial class Ball
{
    /// <summary>Touching the grass this soon after the ball was picked up or put down is not a bounce.</summary>
    private const int FramesAfterKinematicChange = 3;

    /// <summary>Share of its speed that the ball keeps when it hits the net.</summary>
    private const float NetGrip = 0.4f;
    /// <summary>Seconds. If the ball has been outside the pitch this long without a report, it counts as out.</summary>
    private const float LostAfter = 2;

    private bool isInGoal, isBehindGoal, isInAut, wasAut;
    /// <summary>The ball is in a goal, and the match hasn't been told yet.</summary>
    private bool brankaHit;
    /// <summary>A goalkeeper has caught the ball.</summary>
    private bool brankarHit;
    /// <summary>Players deflect the ball if it hits them.</summary>
    private bool checkCollisions;
    /// <summary>No goal, corner or throw-in has been reported since the last kick, so one still may be.</summary>
    private bool canChangeState = true;
    private float timeOutside;
    private BehindGoal? behindGoalSpot;
    /// <summary>The goal that the ball went into.</summary>
    private Branka? trafenaBrana;
    /// <summary>
    /// The kicker, scorer and assister of a shot that the goalkeeper touched. If it still goes in, the goal is theirs, not an own goal.
    /// </summary>
    private (BallOwner By, int Scorer, int Assister)? pastKeeper;
    private Rest rest = null!;

    /// <summary>The ball has touched the pitch since the kick.</summary>
    public bool HriskoHit { get; private set; }
    public bool CanBeFocused => HriskoHit;
    /// <summary>The first dummy, box or wall that the ball has hit since the kick.</summary>
    public SceneObject? Obstacle { get; private set; }
    public bool MetObstacle => Obstacle != null;
    /// <summary>Whether a ball on this way would hit an obstacle, and after how many units.</summary>
    internal bool WouldMeet(Vector3 from, Vector3 way, out float after)
    {
        bool meets = Physics.Raycast(from, way, way.Length(), 1 << Layers.Obstacle, out RayHit hit, PitchMeasures.BallRadius);
        after = hit.Distance;
        return meets;
    }
    /// <summary>Where the ball has hit a post or the bar since the kick, unless a goalkeeper touched it first.</summary>
    public Vector3? MetFrameAt { get; private set; }
    /// <summary>A player has deflected the ball since the kick.</summary>
    public bool WasReflected { get; private set; }
    public bool WasKickIn { get; private set; }
    public void SetWasKickIn() => WasKickIn = true;
    public bool IsPassed { get; private set; }
    public void SetIsPassed(bool p) => IsPassed = p;
    /// <summary>A player who gets the ball within this time may pass it on first time.</summary>
    public bool OneTouchPassIsValid => Time.Now - oneTouchPassTime < OneTouchPassTimeout;
    public bool canBeAut { get; private set; } = true;
    /// <summary>Switches the touch lines off during a goalkeeper's kick.</summary>
    public void BlockAut(bool b) => canBeAut = !b;
    /// <summary>Call this at a throw-in: the touch lines switch on again once the ball is well inside them.</summary>
    public void WasAut() => (wasAut, thrownAt) = (true, Time.Now);

    /// <param name="all">Also forget a goal that has not been reported yet.</param>
    public virtual void ResetFlags(bool all)
    {
        (behindGoalSpot, WonFrom, MetFrameAt, Obstacle) = (null, null, null, null);
        WasKickIn = locked = HriskoHit = WasReflected = checkCollisions = brankarHit = isBehindGoal = isOnItsWay = false;
        (pastKeeper, awaits) = (null, null);
        canChangeState = true;
        if (all) ResetGoalFlags();
    }

    public void ResetGoalFlags() => isInGoal = brankaHit = false;

    private bool IsLockedByGame => Game is { IsMatch: true, BallIsLocked: true };

    private bool PlayCounts => Game is not { IsMatch: true } match || match.IsPlaying
        || match.State is GameState.Corner or GameState.FreeKick or GameState.BrankarKickIn
        || (match.IsPenaltyShootout && IsPenalty);

    private bool IsPenalty => Game?.State is GameState.PenaltyAttacking or GameState.PenaltyDefending;

    // ---------------------------------------------------------------- volumes

    protected override void OnTriggerEnter(Collider other)
    {
        bool finishing = Game is { GameShouldFinish: true };
        // A goalkeeper on his line swings his arm back to throw, which must not put the ball out. FindWhenLost notices if he carries it out.
        if (Owner is { Type: FieldObjectType.Goalkeeper, BallInHands: true }) return;
        switch (other.Object.Layer)
        {
            case Layers.GoalkeeperHands:
                FlyToHandsOf(other.Object.GetInParents<SoccerPlayer>());
                break;
            case Layers.Goal when !isInGoal:
                if (canChangeState && !IsLockedByGame) EnterGoal(other.Object.GetInParents<Branka>());
                break;
            case Layers.BehindGoal when !isBehindGoal && !finishing:
                if (!canChangeState || IsLockedByGame) return;
                HideTargetMarker();
                if (!PlayCounts) return;
                behindGoalSpot = other.Object.Get<BehindGoal>();
                isBehindGoal = true;
                break;
            case Layers.TouchLine when !isInAut && canBeAut && !finishing:
                if (Movement.LastKinematicChangeFrame == Time.Frame || !canChangeState || IsLockedByGame) return;
                HideTargetMarker();
                if (PlayCounts) isInAut = true;
                break;
        }
    }

    /// <summary>A shot from close by starts inside the keeper's hands, so it never enters them.</summary>
    protected override void OnTriggerStay(Collider other)
    {
        if (other.Object.Layer == Layers.GoalkeeperHands && !brankarHit && !HasOwner && IsMoving && PreviousOwner is { } kicker
            && other.Object.GetInParents<SoccerPlayer>() is { } keeper && keeper.ParentTeam != kicker.ParentTeam) OnTriggerEnter(other);
    }

    /// <summary>The ball has reached the keeper's hands.</summary>
    internal void ComeTo(SoccerPlayer? keeper)
    {
        if (brankarHit || HasOwner || isInGoal || isBehindGoal || IsLockedByGame) return;
        HideTargetMarker();
        if (PlayCounts && (Game?.CanAcceptBall ?? true)) LetCatch(keeper);
    }

    private void LetCatch(SoccerPlayer? keeper)
    {
        if (keeper is not { Type: FieldObjectType.Goalkeeper, IsDummy: false } || Time.Now - parriedAt < AfterParry) return;
        Team? team = keeper.ParentTeam;
        if (team != null) GameStats.Instance?.ShotOnTarget((int)team.TeamSide, true);
        if (!IsPenalty && team != null && IsTooHardToHold(keeper))
        {
            if (!IsAsGoodAsIn) Parry(keeper);
            return;
        }
        brankarHit = true;
        Stop();
        keeper.GiveBall(this, toHands: MayBeHeldBy(keeper));
    }

    /// <summary>The ball will cross the line in the next step, whatever touches it now.</summary>
    private bool IsAsGoodAsIn => MathF.Abs(Position.Z) < PitchMeasures.GoalHalfWidth
        && PitchMeasures.HalfLength - MathF.Abs(Position.X) < MathF.Abs(body.Velocity.X) * Time.FixedDeltaTime;

    /// <summary>
    /// A goalkeeper may use his hands in his own area, unless a team-mate passed or threw him the ball. A deflection is not a pass.
    /// </summary>
    internal bool MayBeHeldBy(SoccerPlayer keeper)
    {
        if (keeper.ParentTeam is not { } team) return true;
        bool backPass = IsPassed && !WasReflected && PreviousOwner?.ParentTeam == team;
        return !backPass && (IsPenalty || stadium == null || stadium.IsInPenaltyArea(Position, (int)team.FieldSide));
    }

    private void EnterGoal(Branka? goal)
    {
        HideTargetMarker();
        if (!PlayCounts || (IsPenalty && Owner is { Type: FieldObjectType.Goalkeeper })) return;
        isInGoal = true;
        if (brankarHit || goal == null) return;
        trafenaBrana = goal;
        goal.ZadnaSiet?.Arm();
        brankaHit = true;
    }

    // ---------------------------------------------------------------- solid things

    protected override void OnCollision(in Collision collision)
    {
        if (collision.Other.Object.Layer == Layers.Net)
        {
            body.Velocity *= NetGrip; // the net gives way, so the ball drops instead of bouncing out
            body.AngularVelocity = Vector3.Zero;
        }
        if (collision.Other.Object.Layer == Layers.Obstacle) Obstacle ??= collision.Other.Object;
        if (collision.Other.Object.Layer == Layers.GoalFrame && !brankarHit) MetFrameAt ??= Position;
        if (!checkCollisions || brankaHit || isBehindGoal || !PlayCounts || !IsMoving) return;
        if (collision.Other.Object.Layer == Layers.GoalFrame && SideOf(stadium?.Branka(Position.X < 0 ? 0 : 1)) is { } side)
            GameStats.Instance?.ShotStopped(side);
        if (collision.Other.Object.Layer == Layers.Player && collision.Other.Object.GetInParents<SoccerPlayer>() is { } player) Deflect(player);
        else if (!HriskoHit && collision.Other.Object.Tag == Core.HriskoTag
            && Time.Frame - Movement.LastKinematicChangeFrame >= FramesAfterKinematicChange)
            TouchGrass();
    }

    /// <summary>The player who has just lost the ball in a tackle. It must get past his feet, or it would stop there.</summary>
    internal SoccerPlayer? WonFrom { get; set; }

    /// <summary>
    /// The ball can't hit the same player twice in a row, nor the player who kicked it: a hard shot that is blocked close by would bounce to and fro
    /// between the two and stop at the kicker's feet.
    /// </summary>
    internal bool MayMeet(SoccerPlayer player) => PreviousOwner != player && (WasReflected || WonFrom != player)
        && (body.Ignored == null || body.Ignored != player.Object.Get<Collider>());

    /// <summary>The player gets the ball if it reaches him now.</summary>
    internal bool CanBeTakenBy(SoccerPlayer player) => player.Controller.ReachesForBall
        && (player.Type == FieldObjectType.Goalkeeper ? Time.Now - parriedAt > AfterParry : CanCatch(player));

    /// <summary>A team-mate's shot is about to go in: the player lifts his legs so as not to stop his own side's goal.</summary>
    internal bool IsShotOfHisSide(SoccerPlayer player)
    {
        const float soon = 1.2f; // seconds to the goal line
        const float quick = 12; // units a second
        if (IsPassed || WasReflected || HasOwner || player.ParentTeam is not { } team || PreviousOwner?.ParentTeam != team) return false;
        Vector3 way = body.Velocity * team.FieldSide.Attack();
        float time = (PitchMeasures.HalfLength - Position.X * team.FieldSide.Attack()) / MathF.Max(way.X, 1);
        return way.X > quick && time < soon && MathF.Abs(Position.Z + body.Velocity.Z * time) < PitchMeasures.GoalHalfWidth;
    }

    /// <summary>The ball has hit the player's body and drops off it.</summary>
    /// <param name="off">Direction from the player's middle to where the ball touches him.</param>
    /// <param name="wantsIt">He has put his leg there on purpose: the ball drops at his feet, unless it is a hard shot.</param>
    public void BounceOff(SoccerPlayer player, Vector3 off, bool wantsIt)
    {
        const float least = 2;
        bool isHard = body.Velocity.LengthSquared() > HoldableSpeed * HoldableSpeed;
        (float back, float along, float spread) = isHard ? (0.1f, 0.6f, 0.3f) : wantsIt ? (0.12f, 0.2f, 0.12f) : (0.3f, 0.45f, 0.12f);
        Vector3 way = body.Velocity, against = off * Vector3.Dot(way, off), past = (way - against) * along, side = new(-off.Z, 0, off.X);
        float turns = Random.Range(-spread, spread);
        if (isHard)
        {
            // A hard shot flies off to the side on which it hit him, fast enough that it never ends up at the kicker's feet again.
            if (Vector3.Dot(way, side) < 0) side = -side;
            turns = MathF.Max(0, spread + MathF.Abs(turns) / 2 - Vector3.Dot(past, side) / way.Length());
        }
        body.Velocity = past + side * (way.Length() * turns) + off * MathF.Max(least, against.Length() * back);
        Deflect(player);
    }

    private void Deflect(SoccerPlayer player)
    {
        WasReflected = true;
        if (player.Type != FieldObjectType.Goalkeeper)
        {
            pastKeeper = null;
            if (IsShot) GameStats.Instance?.ShotStopped((int)player.TeamSide);
        }
        else if (PreviousOwner is { } kicker && kicker.ParentTeam != player.ParentTeam)
        {
            pastKeeper = (kicker, ScorerId, AssisterId);
            GameStats.Instance?.ShotMetKeeper((int)player.TeamSide);
        }
        player.Controller.KnocksBall(body.Velocity);
        CountTouchOf(player);
        Movement.Glance();
        SetBallTargetVariables(changePos: false);
        marks.UpdateTargetMarker(Target);
    }

    private void TouchGrass()
    {
        HriskoHit = true;
        WasKickIn = false;
        if (IsPassed) oneTouchPassTime = Time.Now;
        HideTargetMarker();
    }

    // ---------------------------------------------------------------- report

    protected override void LateUpdate()
    {
        RollAtFeet();
        if (Game is { IsMatch: false } level) ReportToLevel(level);
        else if (Game is { } match && ReportToMatch(match)) return;
        if (!IsMoving) return;
        if (sinceKick > CannotCatchTimeout) body.Ignored = null;
        sinceKick += Time.DeltaTime;
        checkCollisions = true;
    }

    private void ReportToLevel(IPitchGame level)
    {
        if (!isInAut && !isBehindGoal && !isInGoal) return;
        (bool goal, bool behind, bool aut) = (isInGoal, isBehindGoal, isInAut);
        ForgetReport();
        level.UpdateBallFlags(goal, behind, aut);
    }

    /// <summary>Forgets the line that the ball crossed in this frame. Otherwise the last shot could end an attempt that begins now.</summary>
    public void ForgetReport() => isInGoal = isBehindGoal = isInAut = false;

    private bool ReportToMatch(IPitchGame match)
    {
        if (wasAut && !canBeAut && stadium?.Field is { } field && MathF.Abs(Position.Z) < field.Height - 1) (wasAut, canBeAut) = (false, true);

        bool playing = match.IsPlaying;
        if (playing) FindWhenLost();
        if (playing || IsPenalty || match.State is GameState.Corner or GameState.FreeKick)
        {
            if (brankaHit)
            {
                ForgetPending();
                ReportGoal(match);
                return true;
            }
            if (isBehindGoal)
            {
                ForgetPending();
                if (SideOf(behindGoalSpot?.Branka) is { } side) GameStats.Instance?.ShotOffTarget(side);
                if (behindGoalSpot != null) match.BehindGoal(behindGoalSpot, Owner ?? PreviousOwner);
                return true;
            }
        }
        if (!playing || !isInAut) return false;
        canBeAut = false;
        ForgetPending();
        match.Aut();
        return true;
    }

    /// <summary>
    /// While the touch lines are off, the ball can still get out, by a throw along the line or a kick during a restart. It would be gone for good.
    /// </summary>
    private void FindWhenLost()
    {
        if (stadium == null) return;
        Vector3 beyond = Vector3.Abs(Position) - new Vector3(PitchMeasures.HalfLength, 0, PitchMeasures.HalfWidth);
        bool isOut = canChangeState && !isInGoal && MathF.Max(beyond.X, beyond.Z) > 1;
        timeOutside = isOut ? timeOutside + Time.DeltaTime : 0;
        if (timeOutside < LostAfter) return;
        timeOutside = 0;
        behindGoalSpot = beyond.X > beyond.Z ? stadium.Side(Position.X < 0 ? 0 : 1).Branka.Object.Parent?.GetInChildren<BehindGoal>() : null;
        isBehindGoal = behindGoalSpot != null;
        isInAut = !isBehindGoal;
    }

    /// <summary>One report is enough, even if the ball crossed two lines in the same frame.</summary>
    private void ForgetPending() => brankaHit = isBehindGoal = isInAut = canChangeState = false;

    private void ReportGoal(IPitchGame match)
    {
        if (trafenaBrana is not { } goal) return;
        trafenaBrana = null;
        if (!HasOwner && pastKeeper is { } beaten) (PreviousOwner, ScorerId, AssisterId) = beaten;
        Team? defenders = goal.Brankar?.ParentTeam;
        if (GameStats.Instance is { } stats && SideOf(goal) is { } side)
        {
            // A cross or a rebound that goes in was a shot after all. An own goal was none.
            if (!match.IsPenaltyShootout && (Owner ?? PreviousOwner) is { } last) stats.ShotStart((int)last.TeamSide);
            stats.ShotOnTarget(side, false);
        }
        bool ownGoal = defenders != null && (Owner ?? PreviousOwner)?.ParentTeam == defenders;
        Team? scorers = defenders == null ? PreviousOwner?.ParentTeam : match.OtherTeam(defenders);
        if (scorers != null) match.Goal(scorers, ownGoal);
    }

    private static int? SideOf(Branka? goal) => goal?.Brankar?.ParentTeam is { } team ? (int)team.TeamSide : null;

    protected override void FixedUpdate()
    {
        if (awaits != null) FlyToHandsOf(awaits);
        if (!IsMoving)
        {
            inactiveTimer += Time.FixedDeltaTime;
            rest.Begin();
            return;
        }
        bool fellThrough = Position.Y < -1, hasComeToRest = rest.HasCome(Time.FixedDeltaTime);
        if (!fellThrough && !hasComeToRest) return;
        Stop();
        if (fellThrough) SetPosition(Position, useDefaultY: true);
        Game?.BallStopped();
    }
}
