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
/// The match. Leads two teams through the phases of <see cref="GameState"/>, from the walk-out to the result. This class only decides what comes
/// next; everything that can happen in a phase, from a throw-in to the final whistle, is a <see cref="MatchPart"/>.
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
        (LastPlay, Whistle, Report, Ceremony, ShotAdvice) = (new(this), new(this), new(this), new(this), new(this));
    }

    // ---------------------------------------------------------------- set by the scene

    public required Team TeamA { get; init; }
    public required Team TeamB { get; init; }
    public required VirtualCameraDirector VirtualCameraDirector { get; init; }
    public required MatchScreens Screens { get; init; }
    public required PlayerNameDisplay PlayerNames { get; init; }
    public required GameStats Stats { get; init; }
    /// <summary>What the cameras follow: moved to the ball or its owner every frame.</summary>
    public required SceneObject CamBallTarget { get; init; }
    public MatchTrophyHolder? TrophyHolder { get; init; }
    /// <summary>Null on the test pitch, like the two below.</summary>
    public ReplayManager? ReplayManager { get; set; }
    public NearLook? NearLook { get; set; }
    public KickOffLook? KickOffLook { get; set; }
    /// <summary>Create the players, the goalkeepers, and the dummies for matches without goalkeepers.</summary>
    public required PlayerTemplate PlayerTemplate { get; init; }
    public required PlayerTemplate BrankarTemplate { get; init; }
    public required PlayerTemplate DummyBrankarTemplate { get; init; }

    public MatchClock Clock { get; } = new();
    public MatchScore Score { get; } = new();
    public PowerBooster PowerBooster => Screens.PowerBooster;
    /// <summary>Finds the player whose number is shown at this position of the picture's edge, because he is outside the picture.</summary>
    public Func<Vector2, SoccerPlayer?> SignUnder { get; set; } = static _ => null;
    /// <summary>Goals in order, with side, player and own goal.</summary>
    public MatchStats MatchStats => Report.Players;

    // ---------------------------------------------------------------- parts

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
    internal ShotAdvice ShotAdvice { get; }

    // ---------------------------------------------------------------- current state

    public GameState State { get; private set; }
    /// <summary>Stays true while something covers the pitch.</summary>
    internal bool BallIsInPlay { get; private set; }
    public override bool IsPlaying => BallIsInPlay && !Wipe.IsOn;
    /// <summary>News wait until the next kick-off: during play they would cover the ball.</summary>
    public override bool HasTimeForNews =>
        State == GameState.Match && NextTap.IsAwaited && !IsPaused && !GoalScene.IsOn && !Whistle.IsMatchFinishing && !IsOver && !Wipe.IsOn
        && Screens is { Result.IsHidden: true, Lesson.IsHidden: true, Controls.Teaches: false };
    public bool MenMoveFreely => IsPlaying || Whistle.IsMatchFinishing || GoalScene is { IsOn: true, Scorer: not null };
    /// <summary>They celebrate or comfort each other for the cameras, as closely together as the scene wants them.</summary>
    public bool MenEmbrace => GoalScene.IsStaged || Ceremony.IsStaged;
    public bool MenKeepApart => (MenMoveFreely && !MenEmbrace) || Wipe.FollowsPlay || IsThrowIn
        || SetPiece is { Runs: not null, MayBeTaken: true };
    /// <summary>The opponents are about to kick off, or their goalkeeper to take a goal kick.</summary>
    internal bool WaitsForOpponents =>
        Ball.Owner?.ParentTeam is { IsPlayerControlled: false } && (NextTap.IsAwaited || (IsKickIn && KeepersBall.GoalkeeperHasBall));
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
    /// Teams that lead hold back, teams that are behind do all they can. Where draws are allowed, a lead of one goal doesn't count, or most league
    /// matches would end in a draw.
    /// </summary>
    int ITeamGame.FeltLead(Team team) => LeadOf(team) / (Report.Competition.NeedsWinner(0, 0) ? 1 : 2);
    public Hand Hand => Controls?.Hand ?? Hand.Keys;
    /// <summary>
    /// Teams change ends in the second half of each pair of periods. A match that starts in the middle first shows the home team on the left, like
    /// the scoreboard.
    /// </summary>
    internal bool EndsAreChanged => Clock.IsSecondOfTwo != beganInSecondOfTwo;
    private bool beganInSecondOfTwo;
    internal Texture LogoOf(Team team) => TeamSheets.LogoOf(TeamSheets.Of(team));
    /// <summary>All players of both teams, including the goalkeepers.</summary>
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
