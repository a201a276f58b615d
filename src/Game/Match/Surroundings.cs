using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match;

/// <summary>Weather, light and people round the match. Nothing of it acts on play, and a match without a window has none of them.</summary>
internal sealed class Surroundings(Game game) : MatchPart(game)
{
    private Weather? weather;
    private Crowd? crowd;
    private SpriteRenderer? spot;

    private StadiumScenery? Scenery => Game.World.First<StadiumScenery>();

    /// <summary>Known without a window too: some victories count only in the snow.</summary>
    public WeatherType Sky { get; private set; }

    /// <param name="wish">From 1; without one it is drawn, unless the menu has done so.</param>
    public void SetupWeather(int wish)
    {
        int drawn = Weather.Draw(Random, GameInfo.Instance.GameType); // also if nobody needs it: whoever chooses the weather changes nothing else
        Sky = Weather.GetWeatherTypeByID((wish > 0 ? wish : drawn) - 1);
        weather = Game.World.First<Weather>();
        weather?.SetWeather(Sky, pratcise: false);
    }

    /// <summary>Lamps and greetings belong to the time before the kick-off.</summary>
    public void Follow(GameState state)
    {
        if (state is not (GameState.Kickoff or GameState.Match)) return;
        weather?.SetNightLights(state == GameState.Kickoff);
        if (state == GameState.Kickoff)
        {
            SeatSupporters();
            crowd?.StopParticles(smoke: true, konfety: false, flash: false); // behind men in a close-up it is a smudge
        }
        if (state == GameState.Match) EndFireworks();
    }

    /// <summary>Whoever the camera looks at is lit from its side.</summary>
    public void TurnLight(float yaw) => Stad?.SetLightRotation(yaw);

    /// <summary>Whoever stands far away before a wall as dark as his shirt would be lost there: a lamp shines on it behind him.</summary>
    public void LightUpBehind(SoccerPlayer man)
    {
        const float size = 13, high = 2.6f, behind = 2, bright = 0.7f, faint = 0.45f;
        if (man.ParentTeam?.ShirtOf(man) is { Lightness: > bright } || Scenery is not { } scenery) return;
        spot ??= scenery.Object.AddChild("spot").Add(new SpriteRenderer(scenery.Spot, new Vector2(size)) { FacesCamera = true, Order = 5 });
        spot.Object.Position = man.Position + new Vector3(0, high, behind);
        spot.Colour = Colour.Black.Mix(Colour.White, faint); // more would look like fog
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

    // ---------------------------------------------------------------- the people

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

    /// <summary>Supporters stand behind the goal that their team attacks and change ends with it: who scores runs to his own.</summary>
    public void SeatSupporters()
    {
        bool homeAttacksRight = Game.TeamA.FieldSide == FieldSide.Left;
        (Team left, Team right) = homeAttacksRight ? (Game.TeamB, Game.TeamA) : (Game.TeamA, Game.TeamB);
        Scenery?.Screens.ShowBenches(left: Game.LogoOf(right), right: Game.LogoOf(left)); // before the half that they defend
        if (crowd.Alive() is not { } people) return;
        people.OwnAreLeft = !homeAttacksRight;
        people.SetupParticles(ClubColour(left), ClubColour(right));
    }

    /// <summary>It grows over the last minutes of a match that one goal can turn.</summary>
    private float Suspense
    {
        get
        {
            const int from = 75, full = 88;
            return Math.Abs(Game.LeadOf(Game.HomeTeam)) > 1 ? 0 : Mathx.InverseLerp(from, full, Game.Clock.GameMinutes);
        }
    }

    public void Applaud() => crowd?.Applaud();

    /// <summary>The house is the home team's, but who plays for the visitors has brought enough friends.</summary>
    public void CheerFor(Team team)
    {
        crowd?.Rejoice(team.TeamSide == TeamSide.Home || Game.AwayTeam.IsPlayerControlled, AreLeft(team));
        foreach (BannerScript board in Scenery?.Banners ?? []) board.Rejoice(ClubColour(team));
    }

    /// <summary>Scraps of paper for those who dance there.</summary>
    public void ShowerFor(Team team, Vector3 place) => crowd?.Shower(place, AreLeft(team));

    /// <summary>Where a team's supporters stand.</summary>
    public bool AreLeft(Team team) => team.TeamSide == TeamSide.Home == (Game.TeamA.FieldSide == FieldSide.Right);

    public void LightFireworks() => crowd?.PlayParticles(true, true, true);
    public void EndFireworks() => crowd?.StopParticles(true, true, true);

    /// <summary>That of the shirts, as far as it is one: scarves are never plain white.</summary>
    private static Colour ClubColour(Team team)
    {
        const float colourful = 0.4f;
        if (team.Jersey?.Kit is not { } kit) return Colour.White;
        return Pure(kit.First) >= MathF.Min(colourful, Pure(kit.Second)) ? kit.First : kit.Second;

        // A dark purple is a colour, too; what is nearly black is none.
        static float Pure(Colour c) => c.Fullness / MathF.Max(0.2f, MathF.Max(c.R, MathF.Max(c.G, c.B)));
    }
}
