using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match;

/// <summary>Weather, light and spectators. They don't affect play, and a match without a window has none of them.</summary>
internal sealed class Surroundings(Game game) : MatchPart(game)
{
    private Weather? weather;
    private Crowd? crowd;
    private SpriteRenderer? spot;

    private StadiumScenery? Scenery => Game.World.First<StadiumScenery>();

    /// <summary>Also set without a window, because some achievements depend on the weather.</summary>
    public WeatherType Sky { get; private set; }

    /// <param name="wish">Weather from 1. 0 draws it at random, unless the menu already has.</param>
    public void SetupWeather(int wish)
    {
        // Drawn even if unused, so that choosing the weather doesn't change later random numbers.
        int drawn = Weather.Draw(Random, GameInfo.Instance.GameType);
        Sky = Weather.GetWeatherTypeByID((wish > 0 ? wish : drawn) - 1);
        weather = Game.World.First<Weather>();
        weather?.SetWeather(Sky, pratcise: false);
    }

    /// <summary>Night lights and fireworks end with the kick-off.</summary>
    public void Follow(GameState state)
    {
        if (state is not (GameState.Kickoff or GameState.Match)) return;
        weather?.SetNightLights(state == GameState.Kickoff);
        if (state == GameState.Kickoff)
        {
            SeatSupporters();
            crowd?.StopParticles(smoke: true, konfety: false, flash: false); // behind players in a close-up, smoke looks like a smudge
        }
        if (state == GameState.Match) EndFireworks();
    }

    /// <summary>Lights what the camera looks at from the camera's side.</summary>
    public void TurnLight(float yaw) => Stad?.SetLightRotation(yaw);

    /// <summary>Lights players from beside a camera that films them from nearby, or their faces would be in the dark.</summary>
    /// <param name="eye">From the players to the camera.</param>
    public void LightFacesFrom(Vector3 eye)
    {
        const float beside = 25; // degrees
        TurnLight(Mathx.YawOf(-eye) - beside);
    }

    /// <summary>A lamp behind a player in a dark shirt, who would otherwise disappear against a dark wall.</summary>
    public void LightUpBehind(SoccerPlayer man)
    {
        const float size = 13, height = 2.6f, behind = 2; // units
        const float brightShirt = 0.7f; // such a shirt needs no lamp
        const float brightness = 0.45f; // any brighter, it would look like fog
        if (man.ParentTeam?.ShirtOf(man) is { Lightness: > brightShirt } || Scenery is not { } scenery) return;
        spot ??= scenery.Object.AddChild("spot").Add(new SpriteRenderer(scenery.Spot, new Vector2(size)) { FacesCamera = true, Order = 5 });
        spot.Object.Position = man.Position + new Vector3(0, height, behind);
        spot.Colour = Colour.Black.Mix(Colour.White, brightness);
        spot.Visible = true;
    }

    public void DimSpot()
    {
        if (spot != null) spot.Visible = false;
    }

    public void ShowScreens(bool shown)
    {
        if (Scenery is { } scenery) scenery.Screens.Visible = shown;
    }

    // ---------------------------------------------------------------- spectators

    /// <summary>The stands have filled.</summary>
    public void Welcome(Crowd people)
    {
        crowd = people;
        people.Show();
        people.Suspense = () => Suspense;
        SeatSupporters();
        if (Game.State is GameState.MatchPreview or GameState.Kickoff)
            people.PlayParticles(smoke: Game.State == GameState.MatchPreview, konfety: true, flash: true);
        people.ToggleSounds(PlayerSettings.Sounds);
        if (Game.State == GameState.MatchPreview) people.Applaud();
    }

    /// <summary>
    /// Supporters stand behind the goal that their team attacks, and change ends with it, so that scorers run towards their own fans.
    /// </summary>
    public void SeatSupporters()
    {
        bool homeAttacksRight = Game.TeamA.FieldSide == FieldSide.Left;
        (Team left, Team right) = homeAttacksRight ? (Game.TeamB, Game.TeamA) : (Game.TeamA, Game.TeamB);
        // Each bench is in front of the half that its team defends.
        Scenery?.Screens.ShowBenches(left: Game.LogoOf(right), right: Game.LogoOf(left));
        Scenery?.Crowd.DressBenches(left: ShirtOf(right), right: ShirtOf(left));
        if (crowd.Alive() is not { } people) return;
        people.OwnAreLeft = !homeAttacksRight;
        people.SetupParticles(ClubColour(left), ClubColour(right));
    }

    /// <summary>Tension in the stands. It grows in the last minutes if one goal can still change the result.</summary>
    private float Suspense
    {
        get
        {
            const int begins = 75, isFull = 88; // minutes
            return Math.Abs(Game.LeadOf(Game.HomeTeam)) > 1 ? 0 : Mathx.InverseLerp(begins, isFull, Game.Clock.GameMinutes);
        }
    }

    public void Applaud() => crowd?.Applaud();

    /// <summary>The spectators support the home team, but an away team played by the user has brought enough friends.</summary>
    public void CheerFor(Team team)
    {
        crowd?.Rejoice(team.TeamSide == TeamSide.Home || Game.AwayTeam.IsPlayerControlled, AreLeft(team));
        foreach (BannerScript board in Scenery?.Banners ?? []) board.Rejoice(ClubColour(team));
    }

    /// <summary>Throws confetti over the celebrating players.</summary>
    public void ShowerFor(Team team, Vector3 place) => crowd?.Shower(place, AreLeft(team));

    /// <summary>Whether a team's supporters are on the left.</summary>
    public bool AreLeft(Team team) => team.TeamSide == TeamSide.Home == (Game.TeamA.FieldSide == FieldSide.Right);

    public void LightFireworks() => crowd?.PlayParticles(true, true, true);
    public void EndFireworks() => crowd?.StopParticles(true, true, true);

    private static Colour ShirtOf(Team team) => team.Jersey?.Kit?.First ?? Colour.White;

    /// <summary>The most colourful shirt colour. Scarves are never plain white.</summary>
    private static Colour ClubColour(Team team)
    {
        const float colourful = 0.4f;
        if (team.Jersey?.Kit is not { } kit) return Colour.White;
        return Pure(kit.First) >= MathF.Min(colourful, Pure(kit.Second)) ? kit.First : kit.Second;

        // A dark purple counts as a colour, almost black doesn't.
        static float Pure(Colour c) => c.Fullness / MathF.Max(0.2f, MathF.Max(c.R, MathF.Max(c.G, c.B)));
    }
}
