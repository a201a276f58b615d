using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Looks;

namespace Corvane.Dravolin.Match;

/// <summary>Builds the match from the menu's settings until both teams walk out.</summary>
public sealed partial class Game
{
    private const string LastStadiumKey = "lastStadiumScene";

    /// <summary>Both teams are on the pitch and the match is visible.</summary>
    public bool IsReady { get; private set; }

    private IEnumerator<Wait> StartUp()
    {
        Screens.Loading.Show();
        GameInfo info = GameInfo.Instance;
        info.CoinsToAdd = 0;
        State = GameState.MatchPreview;
        Report.Open(info);
        if (info.SpecialMode == SpecialMode.FastPlayers) BaseAnimSpeed *= 2;

        yield return Wait.For(World.Scenes.Load(StadiumScene(info.StadiumID), additive: true));
        SetupStadion();
        Surroundings.SetupWeather(info.Forecast > 0 ? info.Forecast : info.WeatherID);
        Controls = Control.Orders.Controls.Create(World);
        (Controls.PowerBooster, Controls.SignUnder) = (PowerBooster, SignUnder);
        Controls.SetTeams(TeamA, TeamB);
        BeginAt(Report.Competition.Opening, info);
        TeamSheets.Read(info);
        Ball.Init();
        int creating = BothTeams.Length;
        TeamSheets.CreateTeams(info, () => creating--);
        yield return Wait.Until(() => creating == 0);

        PlaceTrophy();
        Stad?.FieldEntryBanner?.SetActive(false);
        PenaltyArrow.Hide();
        ToggleGameUi(false);
        if (Stad is { CrowdSceneId: > 0 and var crowd }) World.Scenes.Load(crowd, additive: true);
        ReplayManager?.Init(Camera, Ball, AllPlayers);
        IsReady = true;
        Screens.Loading.Hide();
        if (Clock.IsUnderway)
        {
            BeginInTheMiddle();
            yield break;
        }
        CameraFollow.SwitchCameraMode(Core.CameraModeMatchPreviewInit);
        yield return Wait.For(World.Scenes.Load(Core.SceneMatchDay, additive: true));
        if (State == GameState.MatchPreview) CameraFollow.SwitchCameraMode(Core.CameraModeMatchPreview);
    }

    /// <summary>Starts at any minute and score. The side that has goals already gets shots in the statistics.</summary>
    private void BeginAt(MatchOpening opening, GameInfo info)
    {
        int length = opening.Length > 0 ? opening.Length : info.GameType is GameType.Unknown or GameType.Pratcise ? 1 : info.MatchLength;
        Clock.Setup(SanitizeMatchLength(length));
        Clock.SetGameTime(opening.Minute, 0);
        Score.SetScore(opening.HomeGoals, opening.AwayGoals);
        Score.FirstLeg = Report.Competition.FirstLeg;
        bool goesOn = Report.GoesOn();
        beganInSecondOfTwo = Clock.IsSecondOfTwo && !goesOn; // a resumed match continues towards the same goals
        if (goesOn) return;
        for (int goal = 0; goal < opening.HomeGoals + opening.AwayGoals; goal++)
        {
            int side = goal < opening.HomeGoals ? 0 : 1;
            Stats.ShotStart(side);
            Stats.ShotOnTarget(1 - side, keeperSave: false);
        }
    }

    /// <summary>Before a final the cup stands beside the entrance of the teams, otherwise the ball.</summary>
    private void PlaceTrophy()
    {
        if (Stad?.TrophyHolderPosition is { } stand) TrophyHolder?.Place(stand.Position);
        if (Report.Competition.IsFinal && Ceremony.Trophy is { MatchTemplate: { } cup } trophy)
            TrophyHolder?.SetTrophy(TrophyModel.Create(World, cup), trophy.TrophyHolderLocalPos);
        else TrophyHolder?.SetBall(Ball);
    }

    /// <summary>Skips the walk-out: the match is already under way, or only its shoot-out is left.</summary>
    private void BeginInTheMiddle()
    {
        TrophyHolder?.Clear();
        foreach (Team team in BothTeams) team.ResetAllPlayers();
        if (Clock.IsPenaltiesOnly)
        {
            if (Report.Competition.Opening.IsShootout) ShootoutLesson.InventMatchBefore();
            PenaltyShootout();
            return;
        }
        CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
        SwitchState(GameState.Kickoff);
    }

    /// <summary>Turns the setting (1 to 5) into the clock's factor (0 to 4).</summary>
    public static int SanitizeMatchLength(int rawLength) => Math.Clamp(rawLength - 1, 0, 4);

    /// <summary>If no stadium is chosen, they alternate.</summary>
    private int StadiumScene(int stadiumId)
    {
        int last = stadiumId > 0 ? 0 : World.Preferences.GetInt(LastStadiumKey, 0);
        World.Preferences.SetInt(LastStadiumKey, last == 1 ? 0 : 1);
        if (stadiumId > 0) return Database.Stadiums?.GetLevelDataById(stadiumId)?.SceneId ?? Core.SceneStadionKingdom;
        return last == 1 ? Core.SceneStadionDruhy : Core.SceneStadionKingdom;
    }

    public void SetupMatchDay(MatchDay window) => WalkOut.Begin(window);
}
