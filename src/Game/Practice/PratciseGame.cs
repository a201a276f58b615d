using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Practice;

/// <summary>The kind of kick that is being taken.</summary>
public enum PratciseGameMode { Unknown, Normal, Corner, PenaltyAttacking, PenaltyDefending, FreeKick }

/// <summary>
/// Runs every level: builds the pitch, waits for taps, passes on events, counts attempts and shows the result. Levels access it as their Game. Its
/// files: start-up, frame, results and hud.
/// </summary>
public sealed partial class PratciseGame : GameBase, IControlledGame, IReady
{
    private static readonly Sole<PratciseGame> One = new();

    private bool showsArrow = true;
    /// <summary>A kick is being aimed.</summary>
    private bool isAiming;
    /// <summary>The arrow for it is visible.</summary>
    private bool arrowShows;

    public static PratciseGame? Instance => One.Value;

    // ---------------------------------------------------------------- set by the scene

    public required PracticeScreens Screens { get; init; }
    /// <summary>Finds the rules by their name.</summary>
    public required Func<string, LevelScript?> Scripts { get; init; }
    public required Func<World, IEnumerator<Wait>> Celebrates { get; init; }

    /// <summary>Exists as soon as a level is being built.</summary>
    public PlayerInputManager GameControls => Controls!;
    public PratciseBubble Bubble => Screens.Bubble;
    public PratciseBubble HintBubble => Screens.HintBubble;

    // ---------------------------------------------------------------- the level

    public PratciseData? Data { get; private set; }
    public PratciseDefinition? Def { get; private set; }
    public BaseCareerDefinition? CareerDef { get; private set; }
    public BaseChallengeDefinition? ChallengeDef => CareerDef as BaseChallengeDefinition;
    public GameType GameType { get; private set; }
    /// <summary>The user currently plays with gestures.</summary>
    public bool IsSwipe => GameControls.IsSwipe && GameControls.OnlyPoints;

    public PratciseGameMode Mode { get; private set; }
    /// <summary>What the attempt is about. A kick that the player only watches from now on still counts as that kick.</summary>
    public PratciseGameMode Task { get; private set; }
    public void SetMode(PratciseGameMode m, bool isWatched = false)
    {
        Mode = m;
        if (!isWatched) Task = m;
    }

    /// <summary>While false, kicks are refused.</summary>
    public bool CanShoot { get; set; } = true;
    /// <summary>Whether the controlled player gets the arrow around his feet.</summary>
    public void ShowPlayerArrow(bool show) => showsArrow = show;

    protected override bool GetsMarker(SoccerPlayer player) => player.Type != FieldObjectType.Goalkeeper;
    protected override bool GetsArrow(SoccerPlayer player) => showsArrow && player.Type != FieldObjectType.Goalkeeper;

    /// <summary>Decides who the players are and what they wear.</summary>
    private LevelClothes clothes = null!;

    /// <summary>Creates a dressed player at his place. Players are numbered in order of creation.</summary>
    public SoccerPlayer CreatePlayer(Team team, LevelPlace place, bool keeper = false)
    {
        int number = team.Object.Children.Count + 1;
        SceneObject body = team.Object.AddChild($"{team.TeamSide} {number}");
        SoccerPlayer player = keeper ? Footballers.Goalkeeper(body) : Footballers.Outfield(body);
        foreach (BallAnchor feet in body.AllInChildren<BallAnchor>()) feet.StaysClose = team.IsPlayerControlled;
        player.SetupDataPratcise(team, number);
        player.Setup();
        SetPlayerTexture(player, team.IsPlayerControlled);
        player.SetPosition(place.At, useDefaultY: true);
        player.SetAngle(place.Yaw);
        return player;
    }

    public void SetPlayerTexture(SoccerPlayer player, bool isPlayerTeam) => clothes.PutOn(player, isPlayerTeam);

    public void Sound(SoundType type) => Sounds?.PlayRandomSoundOfType(type);

    // ---------------------------------------------------------------- life

    protected override void Awake()
    {
        base.Awake();
        One.Value = this;
        photoCall = World.Create<PhotoCall>("photo call");
    }

    protected override void OnEnabled() => Ball.OwnerChanged += OnBallOwnerChanged;
    protected override void OnDisabled() => Ball.OwnerChanged -= OnBallOwnerChanged;
    protected override void Start() => Run(StartUp());

    private void OnBallOwnerChanged(BallOwner? owner)
    {
        if (owner is not SoccerPlayer player)
        {
            EnemyPlayerSelector.SetAnchor(null);
            return;
        }
        FollowTheBall(player);
        Data?.UpdateOnOwnerChanged(player.Object);
    }

    // ---------------------------------------------------------------- questions from ball, players and controls

    public bool IsMatch => false;
    public override bool IsPlaying => Phase >= LevelPhase.Attempt;
    /// <summary>In levels, players can get past anybody. Only after an attempt are they kept apart, since the last duel stays in view.</summary>
    public bool MenKeepApart => Phase is LevelPhase.AttemptOver or LevelPhase.LevelOver;
    /// <summary>After an attempt, players celebrate or despair instead of reaching for the ball.</summary>
    public bool MenWantBall => Phase == LevelPhase.Attempt;
    public bool WaitForTap => Phase is LevelPhase.Ready or LevelPhase.AttemptOver or LevelPhase.LevelOver;
    public GameState State => Mode switch
    {
        _ when Phase >= LevelPhase.LevelOver => GameState.Match, // lets a goalkeeper leave his line, before the photo is taken
        PratciseGameMode.Corner => GameState.Corner,
        PratciseGameMode.PenaltyAttacking => GameState.PenaltyAttacking,
        PratciseGameMode.PenaltyDefending => GameState.PenaltyDefending,
        PratciseGameMode.FreeKick => GameState.FreeKick,
        _ => GameState.Match,
    };

    /// <summary>An attempt is running: players may take the ball.</summary>
    public bool CanAcceptBall => Phase <= LevelPhase.Attempt;
    public bool CanShootSetPiece => CanShoot;
    public float TapPassPower => Data?.Layout.TapPassPower ?? 1;
    public float LeastSwipePower => Data?.Layout.LeastSwipePower ?? 0.5f;
    public bool AimsExactly => Data?.Layout.ExactAim ?? false;
    public bool GoalIsMeant => Data?.Layout.GoalIsMeant ?? false;
    public float SideMeant => Data?.SideMeant ?? 0;
    public bool IsStandardTaker(SoccerPlayer player) => player == ControlledPlayer;
    /// <summary>Only the user's passes are played past opponents: he is to learn how to beat theirs.</summary>
    public Team? Interceptors(Team team) =>
        team.IsPlayerControlled && GameControls.OtherTeam(team) is { Players.Length: > 0 } rivals ? rivals : null;

    /// <summary>The side where the corner or penalty is taken.</summary>
    public FieldSide StandardSide { get; set; } = FieldSide.Right;
    public int CornerSide { get; set; }

    public void NextStage() => Data?.Next();
    public void UpdateBallFlags(bool goal, bool behindGoal, bool aut) => Data?.CheckFlags(goal, behindGoal, aut);

    public IEnumerable<Vector3> Targets => Data?.KickTargets ?? [];
    public Vector3? SmallGoal(Vector3 direction) => Data?.SmallGoal(direction);

    public bool HasLocalRefDistance(Vector3 ballPosition, out float refDistanceMag)
    {
        refDistanceMag = 10000;
        return Data?.HasLocalRefDistance(ballPosition, out refDistanceMag) ?? false;
    }

    // ---------------------------------------------------------------- aiming

    /// <summary>Corners are aimed relative to the corner, all other kicks relative to the pitch.</summary>
    public Vector2 ShootingAngle => PenaltyArrow.Angle + new Vector2(Mode == PratciseGameMode.Corner ? 0 : PenaltyArrow.Object.Yaw, 0);
    public void UpdateShootingArrow(float x, float y)
    {
        const float calm = 0.5f; // in front of the goal, the player has to aim at a corner of it
        if (Mode == PratciseGameMode.Corner) MoveLanding(x, y);
        else TurnArrow(Mode == PratciseGameMode.FreeKick && PointsAtGoal ? x * calm : x, y);
    }

    private bool PointsAtGoal
    {
        get
        {
            (Vector3 from, Vector3 way) = (PenaltyArrow.Object.Position, Mathx.Direction(ShootingAngle.X + 90));
            return way.X > 0 && MathF.Abs(from.Z + way.Z / way.X * (PitchMeasures.HalfLength - from.X)) < PitchMeasures.GoalHalfWidth;
        }
    }

    /// <summary>Players who swipe aim without the arrow; players with keys always need it.</summary>
    public bool AimsWithArrow => !IsSwipe;

    public void ShootingArrowShow()
    {
        (isAiming, arrowShows) = (true, AimsWithArrow);
        if (arrowShows) PenaltyArrow.Show(true, true);
    }

    public void HideShootingArrow()
    {
        isAiming = false;
        PenaltyArrow.Hide();
    }

    /// <summary>Follows a change of input: a player may click to start, and then aim with the keys.</summary>
    private void FollowHands()
    {
        if (!isAiming || arrowShows == AimsWithArrow) return;
        arrowShows = AimsWithArrow;
        if (arrowShows) PenaltyArrow.Show(true, true); else PenaltyArrow.Hide();
        if (arrowShows) Screens.TutorialHand.DisableHand(); // the hand shows a swipe
        GameControls.SetupControls(arrowShows ? GameControls.Allowed | Can.Move : GameControls.Allowed & ~(Can.Move | Can.Turn));
    }
}
