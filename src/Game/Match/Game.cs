using Corvane.Dravolin.Control;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>
/// The match: leads two teams through the phases of <see cref="GameState"/>, from the walk-out to the result, and decides
/// what the ball, the players and the windows report. One file for each concern: start-up, states, frame, control,
/// restarts and the wipe before them, goals, shoot-out, end of match.
/// </summary>
public sealed partial class Game : GameBase, IControlledGame, IMatchFlow, IReady
{
    private static Game? instance;
    public static Game? Instance => instance.Alive();

    public const int NumPlayersPerTeam = 11;

    // ---------------------------------------------------------------- what the scene gives

    public required Team TeamA { get; init; }
    public required Team TeamB { get; init; }
    public required VirtualCameraDirector VirtualCameraDirector { get; init; }
    public required MatchScreens Screens { get; init; }
    public required PlayerNameDisplay PlayerNames { get; init; }
    public required GameStats Stats { get; init; }
    /// <summary>Moved onto the ball or its holder every frame: what the cameras look at.</summary>
    public required SceneObject CamBallTarget { get; init; }

    public MatchClock Clock { get; } = new();
    public MatchScore Score { get; } = new();
    public PowerBooster PowerBooster => Screens.PowerBooster;

    // ---------------------------------------------------------------- the present moment

    public GameState State { get; private set; }
    /// <summary>The ball is in play, whatever covers the pitch.</summary>
    private bool isPlaying;
    public override bool IsPlaying => isPlaying && !Screens.Transition.IsAnimating;
    /// <summary>Open play, or all wait for the kick-off.</summary>
    public override bool HasTimeForNews =>
        State == GameState.Match && !IsPaused && !isGoal && !isMatchFinishing && !Screens.Transition.IsAnimating && Screens.Result.IsHidden;
    public bool MenMoveFreely => IsPlaying || isMatchFinishing || (isGoal && goalScorer != null);
    public bool MenKeepApart => MenMoveFreely || IsThrowIn || (runs != null && mayBeTaken);
    /// <summary>The first tap of this period has come.</summary>
    public bool GameIsRunning { get; private set; }
    /// <summary>What the next tap on the pitch leads to, if the match waits for one.</summary>
    private Action? afterTap;
    public bool IsWaitingForTap => afterTap != null || KeeperPlaysAlone || waitingForTapFinal;
    /// <summary>A kick-off is being played: pass and shoot buttons wait.</summary>
    public bool LockedByKickoff { get; private set; }
    private bool kickOffStart = true;
    private bool nearGoalCamera;

    public float BaseAnimSpeed { get; private set; } = 1;

    public Team HomeTeam => TeamA.TeamSide == TeamSide.Home ? TeamA : TeamB;
    public Team AwayTeam => TeamA.TeamSide == TeamSide.Home ? TeamB : TeamA;
    public bool IsMatch => true;
    public override Team? OtherTeam(Team team) => team == TeamA ? TeamB : team == TeamB ? TeamA : null;
    public int LeadOf(Team team) => (Score.HomeScore - Score.AwayScore) * (team.TeamSide == TeamSide.Home ? 1 : -1);
    private Team Opponents(Team team) => team == TeamA ? TeamB : TeamA;
    /// <summary>Ends are changed in the second half of each pair of periods.</summary>
    private bool EndsAreChanged => Clock.IsSecondHalf || Clock.IsSecondOverTime;

    /// <summary>Nobody may touch the ball as he likes: a goal or a restart is being prepared.</summary>
    public bool BallIsLocked => isGoal || restart != Restart.None || (State == GameState.Corner && behindWipe != null);

    // ---------------------------------------------------------------- life

    protected override void Awake()
    {
        base.Awake();
        instance = this;
        TeamA.Game = TeamB.Game = this;
        (Screens.Clock.Clock, Screens.Score.Score) = (Clock, Score);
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

    private void SetPlaying(bool playing)
    {
        if (isPlaying == playing) return;
        isPlaying = playing;
        if (!playing)
        {
            Stats.StopLogging();
            return;
        }
        if (Ball.Owner is { } holder) Stats.UpdatePosession(holder);
        Stats.StartLogging(Ball.PreviousOwner);
    }
}
