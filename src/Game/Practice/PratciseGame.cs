using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Practice;

/// <summary>How the kick that stands is taken.</summary>
public enum PratciseGameMode { Unknown, Normal, Corner, PenaltyAttacking, PenaltyDefending, FreeKick }

/// <summary>
/// Leads every level: builds the pitch for it, waits for taps, passes on what happens, counts attempts and shows the result.
/// Levels know it as their Game. One file for each concern: start-up, frame, results, what is shown.
/// </summary>
public sealed partial class PratciseGame : GameBase, IControlledGame, IReady
{
    private static readonly Sole<PratciseGame> One = new();

    private bool showsArrow = true;
    /// <summary>A kick stands that is aimed; whether the arrow shows for it.</summary>
    private bool isAiming, arrowShows;

    public static PratciseGame? Instance => One.Value;

    // ---------------------------------------------------------------- what the scene gives

    public required PracticeScreens Screens { get; init; }
    /// <summary>Rules by their name.</summary>
    public required Func<string, LevelScript?> Scripts { get; init; }
    public required Func<World, IEnumerator<Wait>> Celebrates { get; init; }

    /// <summary>There from the moment at which a level is built.</summary>
    public PlayerInputManager GameControls => Controls!;
    public PratciseBubble Bubble => Screens.Bubble;
    public PratciseBubble HintBubble => Screens.HintBubble;

    // ---------------------------------------------------------------- the level

    public PratciseData? Data { get; private set; }
    public PratciseDefinition? Def { get; private set; }
    public BaseCareerDefinition? CareerDef { get; private set; }
    public BaseChallengeDefinition? ChallengeDef => CareerDef as BaseChallengeDefinition;
    public GameType GameType { get; private set; }
    /// <summary>Somebody plays by gestures now.</summary>
    public bool IsSwipe => GameControls.IsSwipe && GameControls.OnlyPoints;

    public PratciseGameMode Mode { get; private set; }
    /// <summary>What the attempt is about: a kick that is only watched from now on still counts as one.</summary>
    public PratciseGameMode Task { get; private set; }
    public void SetMode(PratciseGameMode m, bool isWatched = false)
    {
        Mode = m;
        if (!isWatched) Task = m;
    }

    /// <summary>Off: kicks are refused.</summary>
    public bool CanShoot { get; set; } = true;
    /// <summary>Whether whoever the user steers gets the arrow round his feet.</summary>
    public void ShowPlayerArrow(bool show) => showsArrow = show;

    protected override bool GetsMarker(SoccerPlayer player) => player.Type != FieldObjectType.Goalkeeper;
    protected override bool GetsArrow(SoccerPlayer player) => showsArrow && player.Type != FieldObjectType.Goalkeeper;

    /// <summary>Who they are and what they wear.</summary>
    private LevelClothes clothes = null!;

    /// <summary>A dressed player at his place, numbered in the order of making.</summary>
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

    // ---------------------------------------------------------------- what ball, players and controls ask

    public bool IsMatch => false;
    public override bool IsPlaying => phase >= Phase.Attempt;
    /// <summary>Levels are made for men who get past anybody; but afterwards a duel is looked at for as long as one likes.</summary>
    public bool MenKeepApart => phase is Phase.AttemptOver or Phase.LevelOver;
    /// <summary>After an attempt they rejoice or despair with their whole body, and crouch for no ball.</summary>
    public bool MenWantBall => phase == Phase.Attempt;
    public bool WaitForTap => phase is Phase.Ready or Phase.AttemptOver or Phase.LevelOver;
    public GameState State => Mode switch
    {
        _ when phase >= Phase.LevelOver => GameState.Match, // a goalkeeper may leave his line: he has to know before the photo
        PratciseGameMode.Corner => GameState.Corner,
        PratciseGameMode.PenaltyAttacking => GameState.PenaltyAttacking,
        PratciseGameMode.PenaltyDefending => GameState.PenaltyDefending,
        PratciseGameMode.FreeKick => GameState.FreeKick,
        _ => GameState.Match,
    };

    /// <summary>An attempt is live: players may take the ball.</summary>
    public bool CanAcceptBall => phase <= Phase.Attempt;
    public bool CanShootSetPiece => CanShoot;
    public float TapPassPower => Data?.Layout.TapPassPower ?? 1;
    public float LeastSwipePower => Data?.Layout.LeastSwipePower ?? 0.5f;
    public bool AimsExactly => Data?.Layout.ExactAim ?? false;
    public bool GoalIsMeant => Data?.Layout.GoalIsMeant ?? false;
    public float SideMeant => Data?.SideMeant ?? 0;
    public bool IsStandardTaker(SoccerPlayer player) => player == ControlledPlayer;

    /// <summary>Where the corner or penalty is taken.</summary>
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

    /// <summary>Corners count from their own direction, all other kicks from the pitch.</summary>
    public Vector2 ShootingAngle => PenaltyArrow.Angle + new Vector2(Mode == PratciseGameMode.Corner ? 0 : PenaltyArrow.Object.Yaw, 0);
    public void UpdateShootingArrow(float x, float y)
    {
        const float calm = 0.5f; // before the goal a thumb has to find a corner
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

    /// <summary>Swiping hands aim without it; keys always need it.</summary>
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

    /// <summary>Somebody may click to begin and then aim with the keys.</summary>
    private void FollowHands()
    {
        if (!isAiming || arrowShows == AimsWithArrow) return;
        arrowShows = AimsWithArrow;
        if (arrowShows) PenaltyArrow.Show(true, true); else PenaltyArrow.Hide();
        if (arrowShows) Screens.TutorialHand.DisableHand(); // it shows a swipe
        GameControls.SetupControls(arrowShows ? GameControls.Allowed | Can.Move : GameControls.Allowed & ~(Can.Move | Can.Turn));
    }
}
