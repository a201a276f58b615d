using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match;

/// <summary>Weather and people round the match. Nothing of it acts on play, and a match without a window has neither.</summary>
public sealed partial class Game
{
    private const int Weathers = 3;

    private Weather? weather;
    /// <summary>Known without a window too: some victories count only in the snow.</summary>
    private WeatherType sky;
    private Crowd? crowd;

    private void SetupWeather()
    {
        int wish = GameInfo.Instance.WeatherID;
        // Drawn in any case: the same seed must give the same match with and without a window.
        int id = Random.Range(0, Weathers);
        sky = Weather.GetWeatherTypeByID(wish > 0 ? wish - 1 : id);
        weather = World.First<Weather>();
        weather?.SetWeather(sky, pratcise: false);
    }

    /// <summary>The stands have filled.</summary>
    public void AssignCrowd(Crowd people)
    {
        crowd = people;
        people.Show();
        SeatSupporters(people);
        ShowScoreInStadium();
        if (State is GameState.MatchPreview or GameState.Kickoff) people.PlayParticles(true, true, true);
        people.ToggleSounds(PlayerSettings.Sounds);
        if (State == GameState.MatchPreview) people.Applaud();
    }

    /// <summary>Supporters stand behind the goal that their team attacks and change ends with it: who scores runs to his own.</summary>
    private void SeatSupporters(Crowd people)
    {
        bool homeAttacksRight = TeamA.FieldSide == FieldSide.Left;
        people.OwnAreLeft = !homeAttacksRight;
        people.SetupParticles(ClubColour(homeAttacksRight ? TeamB : TeamA), ClubColour(homeAttacksRight ? TeamA : TeamB));
    }

    private void ShowScoreInStadium()
    {
        if (teamADef == null || teamBDef == null) return;
        World.First<StadiumScenery>()?.Screens.Show(
            LogoOf(teamADef), FieldCanvas.Figure(Score.HomeScore), FieldCanvas.Figure(Score.AwayScore), LogoOf(teamBDef));
    }

    private void ShowStadiumScreens(bool shown)
    {
        if (World.First<StadiumScenery>() is { } scenery) scenery.Screens.Visible = shown;
    }

    /// <summary>The house is the home team's, but who plays for the visitors has brought enough friends.</summary>
    private void CheerFor(bool home) => crowd?.Rejoice(home || AwayTeam.IsPlayerControlled, left: home == (TeamA.FieldSide == FieldSide.Right));

    /// <summary>Whoever the camera looks at is lit from its side.</summary>
    private void TurnLight(float yaw) => Stad?.SetLightRotation(yaw);

    /// <summary>The stronger of a kit's two colours: scarves are never plain white.</summary>
    private static Colour ClubColour(Team team)
    {
        if (team.Jersey?.Kit is not { } kit) return Colour.White;
        return Strength(kit.First) >= Strength(kit.Second) ? kit.First : kit.Second;

        static float Strength(Colour c) => MathF.Max(c.R, MathF.Max(c.G, c.B)) - MathF.Min(c.R, MathF.Min(c.G, c.B));
    }

    /// <summary>Lamps and greetings belong to the time before the kick-off.</summary>
    private void ChangeAtmosphere(GameState state)
    {
        if (state is not (GameState.Kickoff or GameState.Match)) return;
        weather?.SetNightLights(state == GameState.Kickoff);
        if (state == GameState.Kickoff && crowd != null) SeatSupporters(crowd);
        if (state == GameState.Match) crowd?.StopParticles(true, true, true);
    }
}
