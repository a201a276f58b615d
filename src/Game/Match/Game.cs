using Corvane.Dravolin.Control;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Interludes;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Replay;
using Corvane.Dravolin.Match.Restarts;
using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match;

/// <summary>
/// The match: leads two teams through the phases of <see cref="GameState"/>, from the walk-out to the result. It knows which
/// phase it is and whose turn comes; each thing that can happen in one, from a throw-in to the last whistle, is a <see cref="MatchPart"/>.
/// </summary>
public sealed partial class Game : GameBase, IControlledGame, IMatchFlow, IReady
{
    private static readonly Sole<Game> One = new();
    public static Game? Instance => One.Value;

    public const int NumPlayersPerTeam = 11;

    public Game()
    {
        (TeamSheets, WalkOut, Surroundings, Scoreboards) = (new(this), new(this), new(this), new(this));
        (PlayCamera, Wipe, NextTap, KickOff) = (new(this), new(this), new(this), new(this));
        (SetPiece, ThrowIns, Corners, GoalKicks, KeepersBall) = (new(this), new(this), new(this), new(this), new(this));
        (GoalScene, Shootout, ShootoutLesson) = (new(this), new(this), new(this));
        (LastPlay, Whistle, Report, Ceremony) = (new(this), new(this), new(this), new(this));
    }

    // ---------------------------------------------------------------- what the scene gives

    public required Team TeamA { get; init; }
    public required Team TeamB { get; init; }
    public required VirtualCameraDirector VirtualCameraDirector { get; init; }
    public required MatchScreens Screens { get; init; }
    public required PlayerNameDisplay PlayerNames { get; init; }
    public required GameStats Stats { get; init; }
    /// <summary>Moved onto the ball or its holder every frame: what the cameras look at.</summary>
    public required SceneObject CamBallTarget { get; init; }
    public MatchTrophyHolder? TrophyHolder { get; init; }
    /// <summary>None where nobody looks.</summary>
    public ReplayManager? ReplayManager { get; set; }
    /// <summary>None where nobody looks.</summary>
    public NearLook? NearLook { get; set; }
    /// <summary>None where nobody looks.</summary>
    public KickOffLook? KickOffLook { get; set; }
    /// <summary>How players are made; keepers too, and the dummies of matches without them.</summary>
    public required PlayerTemplate PlayerTemplate { get; init; }
    public required PlayerTemplate BrankarTemplate { get; init; }
    public required PlayerTemplate DummyBrankarTemplate { get; init; }

    public MatchClock Clock { get; } = new();
    public MatchScore Score { get; } = new();
    public PowerBooster PowerBooster => Screens.PowerBooster;
    /// <summary>Who is outside the picture, and has his number there at its edge.</summary>
    public Func<Vector2, SoccerPlayer?> SignUnder { get; set; } = static _ => null;
    /// <summary>Who scored, in the order of the goals: home side, player, own goal.</summary>
    public MatchStats MatchStats => Report.Players;

    // ---------------------------------------------------------------- what it consists of

    internal TeamSheets TeamSheets { get; }
    internal WalkOut WalkOut { get; }
    internal Surroundings Surroundings { get; }
    internal Scoreboards Scoreboards { get; }
    internal PlayCamera PlayCamera { get; }
    internal Wipe Wipe { get; }
    internal NextTap NextTap { get; }
    internal KickOff KickOff { get; }
    internal SetPiece SetPiece { get; }
    internal ThrowIns ThrowIns { get; }
    internal Corners Corners { get; }
    internal GoalKicks GoalKicks { get; }
    internal KeepersBall KeepersBall { get; }
    internal GoalScene GoalScene { get; }
    internal Shootout Shootout { get; }
    internal ShootoutLesson ShootoutLesson { get; }
    internal LastPlay LastPlay { get; }
    internal Whistle Whistle { get; }
    internal MatchReport Report { get; }
    internal Ceremony Ceremony { get; }

    // ---------------------------------------------------------------- the present moment

    public GameState State { get; private set; }
    /// <summary>Whatever covers the pitch.</summary>
    internal bool BallIsInPlay { get; private set; }
    public override bool IsPlaying => BallIsInPlay && !Wipe.IsOn;
    /// <summary>All wait for the kick-off: in play they would lie over the ball.</summary>
    public override bool HasTimeForNews =>
        State == GameState.Match && NextTap.IsAwaited && !IsPaused && !GoalScene.IsOn && !Whistle.IsMatchFinishing && !IsOver && !Wipe.IsOn
        && Screens is { Result.IsHidden: true, Controls.Teaches: false };
    public bool MenMoveFreely => IsPlaying || Whistle.IsMatchFinishing || GoalScene is { IsOn: true, Scorer: not null };
    public bool MenKeepApart => (MenMoveFreely && !GoalScene.IsStaged && !Ceremony.IsStaged) || Wipe.FollowsPlay || IsThrowIn
        || SetPiece is { Runs: not null, MayBeTaken: true };
    public bool IsWaitingForTap => NextTap.IsAwaited || KeepersBall.IsPlayedAlone || Ceremony.WaitsForTap;
    public bool IsOver => Whistle.IsOver;
    public bool IsMatch => true;

    public float BaseAnimSpeed { get; private set; } = 1;

    // ---------------------------------------------------------------- the two sides

    internal Team[] BothTeams => field ??= [TeamA, TeamB];
    public Team HomeTeam => TeamA.TeamSide == TeamSide.Home ? TeamA : TeamB;
    public Team AwayTeam => TeamA.TeamSide == TeamSide.Home ? TeamB : TeamA;
    internal Team UsersTeam => TeamB.IsPlayerControlled ? TeamB : TeamA;
    internal Team? Winners => Score.Lead switch { > 0 => HomeTeam, < 0 => AwayTeam, _ => null };
    internal Team Opponents(Team team) => team == TeamA ? TeamB : TeamA;
    public override Team? OtherTeam(Team team) => team == TeamA ? TeamB : team == TeamB ? TeamA : null;
    public int LeadOf(Team team) => (Score.HomeScore - Score.AwayScore) * (team.TeamSide == TeamSide.Home ? 1 : -1);
    /// <summary>
    /// Whoever leads spares himself, and whoever is behind gives all he has. Where a draw counts nobody does so for a single goal: else most
    /// matches of a league would end level.
    /// </summary>
    int ITeamGame.FeltLead(Team team) => LeadOf(team) / (Report.Competition.NeedsWinner(0, 0) ? 1 : 2);
    public Hand Hand => Controls?.Hand ?? Hand.Keys;
    /// <summary>
    /// Ends are changed in the second half of each pair of periods. Where a match begins in the middle, its first picture shows the home team
    /// at the left, as the scoreboard does.
    /// </summary>
    internal bool EndsAreChanged => Clock.IsSecondOfTwo != beganInSecondOfTwo;
    private bool beganInSecondOfTwo;
    internal Texture LogoOf(Team team) => TeamSheets.LogoOf(TeamSheets.Of(team));
    /// <summary>Both goalkeepers too.</summary>
    public IEnumerable<SoccerPlayer> AllPlayers => BothTeams.SelectMany(team => team.Players).OfType<SoccerPlayer>();
    public SoccerPlayer? GetPlayerByID(int id) => TeamA.GetPlayerByID(id) ?? TeamB.GetPlayerByID(id);

    // ---------------------------------------------------------------- life

    protected override void Awake()
    {
        base.Awake();
        One.Value = this;
        TeamA.Game = TeamB.Game = this;
        (Screens.Clock.Clock, Screens.Score.Score) = (Clock, Score);
        Screens.Clock.IsLastAttack = () => LastPlay.IsAttack;
    }

    protected override void OnEnabled()
    {
        Ball.OwnerChanged += OnBallOwnerChanged;
        CameraFollowTarget.CameraChanged += OnCameraChanged;
        CameraFollow.FlightFinished += FlightFinished;
        GameTeamStats.StatUpdated += StatUpdated;
    }

    protected override void OnDisabled()
    {
        Ball.OwnerChanged -= OnBallOwnerChanged;
        CameraFollowTarget.CameraChanged -= OnCameraChanged;
        CameraFollow.FlightFinished -= FlightFinished;
        GameTeamStats.StatUpdated -= StatUpdated;
    }

    protected override void Start() => Run(StartUp());

    private void FlightFinished(int mode)
    {
        if (mode == Core.CameraModeMatchKickoff) KickoffCameraFinished();
        else if (mode == Core.CameraModeMatchPreview) MatchPreviewFinished(tap: false);
    }
}
