using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

public enum PlayerState { Idle = 0, Moving = 1, Passing = 2, Shooting = 3, Tackling = 4 }

/// <summary>
/// A player or goalkeeper: his state, and how he runs. The other files hold the start of kicks and tackles (Actions), whom he chases (Pursuit), his
/// place in the team (Formation) and what he does every frame (Tick). <see cref="Releases"/> and <see cref="Tackling"/> decide how kicks and tackles
/// end.
/// </summary>
public partial class SoccerPlayer : BallOwner
{
    private IPitchGame? game;
    private Ball? gameBall;

    public event Action? LocalPlayerChanged;
    public event Action? PlayerStartedPlaying;

    public PlayerState State { get; private set; }

    public float ShotPower { get; private set; }
    public void SetShotPower(float p) => ShotPower = p;
    /// <summary>A pass is on its way to him.</summary>
    public bool IsPasee { get; private set; }
    public void SetIsPasee() => IsPasee = true;
    protected void ClearIsPasee() => IsPasee = false;
    /// <summary>He has the ball or should get it, so the others leave him room.</summary>
    public virtual bool IsAtTheBall => HasBall || IsPlayerControlled || IsPasee;
    /// <summary>He would head a cross at goal instead of taking it down.</summary>
    public virtual bool HeadsAtGoal => false;
    /// <summary>The user has already pressed what his player should do with the ball that is coming.</summary>
    public bool IsToPlayAtOnce { get; set; }
    /// <summary>
    /// Whether he jumps for a cross. The user's player waits until it comes down, unless the user has already pressed what to do with it.
    /// </summary>
    public bool LeapsForCross => HeadsAtGoal && (!IsPlayerControlled || IsToPlayAtOnce);
    public bool IsSelected { get; private set; }
    public void SetIsSelected(bool s) => IsSelected = s;
    /// <summary>The direction he faces, seen from above.</summary>
    public Vector2 Forward => new(Object.Forward.X, Object.Forward.Z);

    // The match or level on this pitch; null on an empty one.
    internal IPitchGame? Game => game is Component { Destroyed: false } ? game : game = ParentTeam?.Game as IPitchGame ?? World.First<IPitchGame>();
    internal Ball? GameBall => gameBall ??= Pitch.Ball.Instance;

    internal bool AllowSprint => Game is { IsMatch: true, GameSettings.AllowSprint: true };

    protected override void Awake() => SetIsPlayerControlled(false);

    // ---------------------------------------------------------------- what he may do now

    public override bool CanTackle => !IsLocked && !IsThrowIn;
    /// <summary>At a penalty the goalkeeper stays where he caught the ball.</summary>
    public override bool CanMove => !IsLocked && !(Type == FieldObjectType.Goalkeeper && HasBall && Game?.State == GameState.PenaltyDefending);
    public override bool CanPass => !IsLocked;
    public override bool CanShoot => !IsLocked;
    public bool CanSpecialMove => !IsLocked;
    public override bool IsFocusing => FocusTarget != null;
    public override bool CanBeFocused => !IsThrowIn;
    public override bool CanBeTackled => !IsLocked && !IsThrowIn && cannotTackleTime >= TackleTimeout;

    // ---------------------------------------------------------------- set-up

    /// <summary>Sets up an extra player of a level.</summary>
    public void SetupDataPratcise(Team t, int playerNumber)
    {
        ParentTeam = t;
        PlayerNumber = playerNumber;
        Controller.SetAnimSpeed(1);
    }

    /// <summary>Measures how far his tackles reach.</summary>
    public virtual void Setup()
    {
        if (Measure(Controller.GetTackleAnimation) is var (tackle, tackleTime)) (TackleAnimDistance, TackleAnimTime) = (tackle, tackleTime);
        if (Measure(Controller.GetSlideAnimation) is var (slide, slideTime)) (SlideAnimDistance, SlideAnimTime) = (slide, slideTime);

        (float Distance, float Time)? Measure(ProceduralAnimation? clip)
        {
            if (clip is not { XCurve: { } x, ZCurve: { } z }) return null;
            float t = clip.EventTime * Controller.AnimSpeed * clip.Speed;
            return (MathF.Sqrt(x.At(t) * x.At(t) + z.At(t) * z.At(t)), clip.EventTime);
        }
    }

    public virtual void StartPlaying() { }
    public virtual void OnPlayerStartedPlaying() => PlayerStartedPlaying?.Invoke();

    // ---------------------------------------------------------------- running

    public void ChangeState(PlayerState s) => ChangeState(s, false);

    public virtual void ChangeState(PlayerState s, bool force)
    {
        if (State == s && !force) return;
        State = s;
        LocalPlayerChanged?.Invoke();
    }

    public virtual bool MoveAndChangeState(Vector3 dest, bool allowSprint)
    {
        if (!MovePlayerTo(dest, allowSprint)) return false;
        if (!IsLocked) ChangeState(PlayerState.Moving); // a kick that has just begun goes on
        return true;
    }

    public virtual void MoveTowardsAndChangeState(Vector3 dir, bool allowSprint)
    {
        if (MovePlayerTowards(dir, allowSprint)) ChangeState(PlayerState.Moving);
    }

    /// <returns>Whether he accepts the order.</returns>
    public bool MovePlayerTo(Vector3 dest, bool allowSprint) => Controller.MovePlayerTo(dest, allowSprint, isDirection: false);
    public bool MovePlayerTowards(Vector3 dir, bool allowSprint) => Controller.MovePlayerTo(dir, allowSprint, isDirection: true);

    public void Stop(bool force = false) => Controller.StopCharacter(stopNav: false, force);
    public void StopMovement(bool force = false) => Controller.StopCharacter(stopNav: true, force);

    public void StopAll(bool force = false)
    {
        StopMovement(force);
        ClearFocus();
    }

    public bool Walk()
    {
        if (HasBall) GiveBall(null);
        return Controller.Walk();
    }

    /// <summary>Runs from the tunnel to his place and stretches there. He stays on his team's side of the ball's stand.</summary>
    public void Vybeh(Vector3 entry)
    {
        float outwards = MathF.Sign(entry.X);
        Vector3 place = DefaultFormationPosition;
        place.X = outwards * MathF.Max(outwards * place.X, outwards * entry.X);
        Controller.MovePlayerOnPath([OnGround(entry), OnGround(place)], callback: VybehFinished);
    }

    public void VybehFinished() => Controller.Stretch(true);

    /// <summary>Walks off to the dressing room.</summary>
    public void DoSatne()
    {
        if (Stadium.Instance is not { } pitch) return;
        int side = (int)(ParentTeam?.FieldSide ?? FieldSide.Right);
        Vector3 gate = OnGround(pitch.FieldEntryPosition(side));
        Controller.MovePlayerOnPath([gate, OnGround(pitch.StadiumEntryPosition(side))]);
    }

    /// <summary>Where his body is drawn: up to a step beside his position, so that nobody hides him.</summary>
    public Vector3 SeenAt => Position + (Body?.Aside ?? default);
    /// <summary>His body in the picture. A dummy has none.</summary>
    public BodyPose? Body => (animator ??= Object.Get<Animator>())?.Body;
    private Animator? animator;

    internal Vector3 OnGround(Vector3 p) => p with { Y = Controller.DefaultY };

    public void SafeUnlock()
    {
        if (!IsLocked) return;
        Lock(false);
        Ball?.Unlock(this);
    }

    // ---------------------------------------------------------------- receiving the ball

    public override void GiveBall(Ball? b, bool toHands = false, bool changeParent = true, bool callback = true)
    {
        bool keeper = Type == FieldObjectType.Goalkeeper;
        if (!keeper)
        {
            cannotTackleTime = 0;
            IsThrowIn = canDoOneTimeShot = false;
            if (!IsPlayerControlled && b != null)
            {
                SwitchTarget = null;
                canDoOneTimeShot = b.IsPassed && !b.HriskoHit;
            }
        }
        float height = b?.Position.Y ?? 0;
        base.GiveBall(b, toHands, changeParent, callback: false);
        if (b != null && changeParent) Controller.ChangeBallAnchor(toHands);
        Controller.GiveBall(HasBall, toHands);
        if (keeper) TellOfCatch(b, height, callback);
        lastPosWithBall = Position;
    }

    private void TellOfCatch(Ball? b, float height, bool callback)
    {
        if (b == null || Game is not { IsMatch: true } match) return;
        if (match.State == GameState.PenaltyDefending && !Controller.IsAnimating) (Controller as IBrankarController)?.GrabBall(height);
        bool isPenalty = match.State is GameState.PenaltyAttacking or GameState.PenaltyDefending;
        if (callback && HasBall && (isPenalty || (match.IsPlaying && ParentTeam is not { IsPlayerControlled: true }))) match.SetGoalKeeperHasBall();
    }

    // ---------------------------------------------------------------- parts

    internal Tackling Tackling { get; }
    internal Releases Releases { get; }

    public SoccerPlayer()
    {
        Tackling = new(this);
        Releases = new(this);
    }

    // ---------------------------------------------------------------- forwarded to the parts

    public bool IsReleasing => Tackling.IsReleasing;
    public void FinishTackling(bool slide) => Tackling.FinishTackling(slide);
    public void CountTackle() => Tackling.CountTackle();
    public bool HasJustSlid => Tackling.HasJustSlid;
    /// <summary>He is sliding, and the ball is still in front of him.</summary>
    public bool MayWinBySlide => Tackling.MayWinBySlide;
    public void FinishMoving() => Releases.FinishMoving();
    public void SetIsTackled() => Releases.SetIsTackled();
    public void FinishPassing() => Releases.FinishPassing();
    public void RunToBall(Vector3 point, bool allowSprint) => Releases.RunToBall(point, allowSprint);
    public void FinishThrowing() => Releases.FinishThrowing();
    public void FinishShooting() => Releases.FinishShooting();
    public void ShootFinished(bool fromGround, bool pass) => Releases.ShootFinished(fromGround, pass);
    public void FinishGoalKeeperKickin() => Releases.FinishGoalKeeperKickin();
}
