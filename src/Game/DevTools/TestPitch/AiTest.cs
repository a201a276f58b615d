using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Rewind;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>
/// The test pitch: two teams without a referee, to watch how they think. A ball that goes out comes back at once, and everything is recorded. The
/// keys are listed in <see cref="AiTestPanel"/>.
/// </summary>
/// <remarks>IControlledGame is repeated here on purpose. Otherwise the ball would call its default methods, which do nothing.</remarks>
public sealed partial class AiTest : OpenPitch, IControlledGame
{
    private static readonly Sole<AiTest> One = new();
    public static AiTest? Instance => One.Value;

    private bool isPlaying;

    public required Team[] Teams { get; init; }
    public required Cast Cast { get; init; }
    /// <summary>Creates a single player who gets the ball, while both teams only stand there.</summary>
    public PlayerTemplate? TestPlayer { get; init; }
    private SoccerPlayer? testPlayer;

    /// <summary>The computer controls both teams.</summary>
    public bool AiOnly { get; private set; } = true;
    public bool IsReady { get; private set; }
    /// <summary>The ball has moved, and both teams think.</summary>
    public bool HasBegun { get; private set; }
    public (int Home, int Away) Score { get; private set; }

    public override bool IsPlaying => isPlaying;
    public override Team? OtherTeam(Team team) => team == Teams[0] ? Teams[1] : team == Teams[1] ? Teams[0] : null;

    // ---------------------------------------------------------------- start

    protected override void Awake()
    {
        base.Awake();
        One.Value = this;
        foreach (Team team in Teams) team.Game = this;
    }

    protected override void OnEnabled() => Ball.OwnerChanged += BallOwnerChanged;
    protected override void OnDisabled() => Ball.OwnerChanged -= BallOwnerChanged;

    protected override IEnumerator<Wait> Open(PlayerInputManager controls)
    {
        controls.SetTeams(Teams[0], Teams[1]);
        controls.SwitchByState(GameState.Match, false);
        int creating = 2;
        foreach (Team team in Teams) CreateTeam(team, () => creating--);
        yield return Wait.Until(() => creating == 0);
        CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
        if (TestPlayer != null) PlaceTestPlayer(TestPlayer);
        else KickOff(Teams[0]);
        IsReady = true;
        World.Create<ReplayManagerAiTest>("rewinder");
        World.Create<AiTestPanel>("panel");
    }

    private void CreateTeam(Team team, Action created)
    {
        GameInfo info = GameInfo.Instance;
        bool home = team == Teams[0];
        TeamDefinition definition = Database.Teams!.GetTeamById(home ? info.HomeTeamId : info.AwayTeamId)!;
        team.Setup(definition.ID, team.TeamSide, team.FieldSide);
        team.SetBranka(Stad?.Branka((int)team.FieldSide));
        team.CreatePlayers(new SquadOrder(definition, Vector3.Zero)
        {
            Player = Cast.Outfield, Goalkeeper = Cast.Goalkeeper, GoalieJersey = Database.Teams.GoalieJerseys[home ? 0 : 1],
            Jersey = TeamLooks.Here.Kit(definition, team.TeamSide),
        }, _ => created());
    }

    private void PlaceTestPlayer(PlayerTemplate template)
    {
        foreach (Team team in Teams) team.ResetAllPlayers();
        Teams[0].SetIsPlayerControlled(true);
        testPlayer = template(Teams[0].Object.AddChild("test player"));
        testPlayer.SetupDataPratcise(Teams[0], 99);
        new Outfit(Teams[0].Jersey!, Outfit.SkinOf(null, Teams[0].TeamDefinition, TeamSide.Home), "", 99).PutOn(testPlayer);
        testPlayer.SetPosition(Vector3.Zero, useDefaultY: true);
        testPlayer.GiveBall(Ball);
        SwitchControlledPlayer(testPlayer, ignoreTimer: true, force: true);
        isPlaying = true;
    }

    /// <summary>Everybody goes to his position. The last player in the formation kicks off.</summary>
    private void KickOff(Team kicker)
    {
        foreach (Team team in Teams)
        {
            team.ResetAllPlayers();
            team.StartPlaying();
        }
        if (kicker.GetKickoffPlayer() is not { } taker) return;
        taker.SetPosition(new Vector3(-kicker.FieldSide.Attack(), 0, 0), useDefaultY: true);
        Ball.BlockAut(false);
        taker.GiveBall(Ball);
        CameraFollow.ForceUpdate();
    }

    // ---------------------------------------------------------------- a frame

    protected override void Update()
    {
        if (!IsReady) return;
        if (Input.IsPressed(Key.Space)) ChangeIsPlaying();
        if (testPlayer is not null) return;
        GiveBallByClick();
        if (!isPlaying) return;
        UpdatePlayerInfo(Teams[0], Teams[1]);
        foreach (Team team in Teams) team.TeamAI?.Tick(Time.DeltaTime);
        LetKeeperKick();
    }

    public void ChangeIsPlaying()
    {
        isPlaying = !isPlaying;
        if (isPlaying) Time.Go(this); else Time.Stop(this);
        if (HasBegun || !isPlaying) return;
        HasBegun = true;
        Begin();
    }

    private const int GetsFirstPass = 6; // index in the team's list

    private void Begin()
    {
        foreach (Team team in Teams) team.TeamAI?.StartPlaying();
        if (Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } taker) return;
        if (taker.ParentTeam!.Players.ElementAtOrDefault(GetsFirstPass) is not { } mate) return;
        taker.SetShotPower(1);
        taker.PassBall(mate, false, default);
    }

    private void BallOwnerChanged(BallOwner? owner)
    {
        if (owner is SoccerPlayer holder && IsReady) FollowTheBall(holder);
    }
}
