/*
 * Takes a level from its order to its first attempt. Start runs StartUp as a coroutine, which
 * picks the order, loads the stadium, creates the controls and prepares ball and weather before it
 * hands the definition to CreateLevel. That method checks the layout against its script, then
 * builds referee, teams and level data and calls Restart. IsReady turns true only after all this,
 * and until then PauseClicked is ignored.
 */
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Practice;

/// <summary>Loads the ordered level until it waits for its first tap.</summary>
public sealed partial class PratciseGame
{
    /// <summary>The level is loaded and can be played.</summary>
    public bool IsReady { get; private set; }

    private IEnumerator<Wait> StartUp()
    {
        PracticeScreens.Loading.Show();
        LoneLevel? alone = World.First<LoneLevel>();
        LevelOrder? order = alone?.Order ?? LevelOrder.FromMenu(GameInfo.Instance);
        // The pattern also fails on null, so a missing order counts for progress; only an order
        // with IsAlone set gives false.
        CountsForProgress = order is not { IsAlone: true };
        alone?.Object.Destroy(); // the order is used only once
        (GameType, CareerDef, Def) = (order?.GameType ?? GameInfo.Instance.GameType, order?.CareerDef, order?.Def);

        yield return Wait.For(World.Scenes.Load(StadiumScene(), additive: true));
        if (Stad is { CrowdSceneId: > 0 } stadium) yield return Wait.For(World.Scenes.Load(stadium.CrowdSceneId, additive: true));
        SetupStadion();
        World.Create<Onlookers>("onlookers");
        Controls = Control.Orders.Controls.Create(World);
        GameControls.PowerBooster = Screens.PowerBooster;
        GameControls.LockJoystick(true);
        yield return Wait.Frame; // the controls now know how the user plays; levels ask for it
        Ball.Init();
        WeatherType weather = Weather.GetWeatherTypeByID(Weather.Draw(Random, GameType) - 1);
        ProgressManager.Instance.Get<CareerProgress>().GetStats(out _, out int done);
        if (done == 0 && CountsForProgress) weather = WeatherType.Sunny; // the very first lesson always has a blue sky
        World.First<Weather>()?.SetWeather(weather, pratcise: true);

        if (Def != null) CreateLevel(Def);
        ShowMyName();
        yield return Wait.Frame;
        IsReady = true;
        PracticeScreens.Loading.Hide();
        if (ChallengeDef is { } level) Screens.HorneUI.ChallengeStars.IconAnimation(level);
    }

    private void ShowMyName()
    {
        if (!CountsForProgress || GameType != GameType.DailyChallenge) return;
        if (ProgressManager.Instance.Get<DailyChallengeProgress>() is { HasName: true, Save: { } ladder })
            World.Create("my name").Add(new PlayerNameDisplayDC { Game = this }).SetPlayerName(ladder.PlayerName);
    }

    /// <summary>
    /// No career definition, a StadiumId of 0 and an id that the database doesn't know all lead to
    /// the same default scene.
    /// </summary>
    private int StadiumScene() => CareerDef is { StadiumId: > 0 and var id } && Database.Stadiums?.GetLevelDataById(id) is { } stadium
        ? stadium.SceneId : Core.SceneStadionKingdom;

    private void CreateLevel(PratciseDefinition def)
    {
        if (new ContentReader(World.Content).Read("Levels/" + def.Data, LevelJson.Default.LevelLayout) is not { } layout) return;
        // Script and layout are checked before anything is built, so a bad level file throws while
        // no team exists yet.
        if (Scripts(layout.Script) is not { } script)
            throw new InvalidDataException($"content/Levels/{def.Data}.json: there is no script '{layout.Script}'");
        // The throw ends the loop in its first round, so only the first fault is reported.
        foreach ((string member, string fault) in script.Needs.MissingIn(layout))
            throw new InvalidDataException($"content/Levels/{def.Data}.json: {member}: {fault}");
        // CreatePlayer dresses players through this field, so it must be set before a player is
        // created.
        clothes = new LevelClothes(GameType);
        // Must come before ResetAttempts, which resets and displays whichever referee is current.
        ChooseReferee();
        ResetAttempts();
        SetMode(PratciseGameMode.Normal);
        (Team home, Team away) = (PlayScene.BuildTeam(World, TeamSide.Home), PlayScene.BuildTeam(World, TeamSide.Away));
        home.Game = away.Game = this;
        home.SetIsPlayerControlled(true);
        home.Setup(0, TeamSide.Home, FieldSide.Left);
        away.Setup(1, TeamSide.Away, FieldSide.Right);
        Scene.Root.Add(new PersonalSpace { Game = this, Teams = [home, away] });
        PratciseData data = script.Make();
        (data.TeamA, data.TeamB, data.Layout) = (home, away, layout);
        // Teams and layout are already in place when the data joins the world. From here on,
        // properties such as TapPassPower answer from the layout instead of their defaults, 1 in
        // that case.
        Data = World.Create(def.Data).Add(data);
        Data.Init(def);
        ShowTop();
        Screens.Controls.Show();
        Restart(first: true);
        home.StartPlaying();
        away.StartPlaying();
    }
}
