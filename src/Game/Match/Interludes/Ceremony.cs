using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Dravolin.Pitch.Looks;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>The celebration between the final whistle and the result: the winners, with the trophy if there is one.</summary>
internal sealed class Ceremony(Game game) : MatchPart(game)
{
    private const float SecondsOfJoy = 2.6f;

    private readonly Grief grief = new(game);
    private readonly VictoryParty party = new(game);

    /// <summary>The celebration places the winners very close together, so nothing else may push them apart.</summary>
    public bool IsStaged { get; private set; }

    /// <summary>The trophy is held up until the user taps.</summary>
    public bool WaitsForTap { get; private set; }

    public TrophyDefinition? Trophy => Database.Trophies?.GetTrophyByType(GameInfo.Instance.GameType);

    /// <summary>Every second player stops to cheer or grieve. The others walk off, the winners among them with raised arms.</summary>
    public void HearWhistle(Team winners)
    {
        const float offbeat = 0.37f; // so that no two players move alike
        Joy[] joys = [Joy.JumpAndPunch, Joy.ArmsWide, Joy.Fists];
        Sorrow[] sorrows = [Sorrow.HandsOnHead, Sorrow.Sinks, Sorrow.HangsHead];
        int number = 0;
        foreach (SoccerPlayer man in Game.AllPlayers.Where(p => p.Type == FieldObjectType.FieldPlayer))
        {
            bool won = man.ParentTeam == winners, stays = number % 2 == 0;
            number++;
            int pair = number / 2;
            if (stays) man.StopAll(true);
            if (won && stays) man.Controller.Rejoice(joys[pair % joys.Length], number * offbeat % 1);
            else if (won) man.Controller.Show(PitchTalk.Cheers[pair % PitchTalk.Cheers.Count]);
            else if (stays) man.Controller.Grieve(sorrows[pair % sorrows.Length]);
        }
    }

    /// <returns>True if there is anything to see.</returns>
    public bool Begin(bool wonTrophy)
    {
        if (wonTrophy && Trophy?.MatchTemplate != null && Stad?.TrophyPositions != null)
            Game.Wipe.WithScore(LiftTrophy, () => WaitsForTap = true, Game.UsersTeam);
        else if (Game.Winners is { } winners) Game.Wipe.WithScore(() => FilmWinners(winners), () => Run(ShowResultAfterJoy()), winners);
        else if (!Game.IsPratciseShootout) Game.Wipe.WithScore(FilmBoth, () => Run(ShowResultAfterJoy()));
        else return false;
        return true;
    }

    /// <summary>
    /// Films a victory around the player who scored last for the winners, or around their captain. A defeat of the user shows his own players first.
    /// </summary>
    private void FilmWinners(Team winners)
    {
        int scored = Game.MatchStats.Scorers.LastOrDefault(s => !s.OwnGoal && s.For == winners.TeamSide).PlayerId;
        if (ShowTeam(winners, scored != 0 ? scored : TeamSheets.Captain(winners)) is not { } hero) return;
        const float farBehind = 13;
        Team beaten = Game.Opponents(winners);
        party.Gather(winners, hero, fromAfar: beaten.IsPlayerControlled);
        Vector3 seen = party.Middle;
        Game.Surroundings.ShowerFor(winners, BehindThem);
        if (winners.IsPlayerControlled) Game.Surroundings.LightFireworks();
        else if (beaten.IsPlayerControlled)
        {
            seen = grief.Stage(seen + party.Eye * farBehind).Position;
            grief.Begin(beaten, party.Eye);
        }
        Run(party.Film(seen, SecondsOfJoy));
    }

    /// <summary>For confetti: right in front of the camera, it would hide faces.</summary>
    private Vector3 BehindThem => party.Middle - party.Eye * 5;

    private void FilmBoth()
    {
        if (ShowTeam(Game.UsersTeam, TeamSheets.Captain(Game.UsersTeam)) is not { } middle) return;
        party.GatherBoth(middle);
        Run(party.Film(party.Middle, SecondsOfJoy));
    }

    /// <summary>A press shows the result earlier.</summary>
    private IEnumerator<Wait> ShowResultAfterJoy()
    {
        const float leastJoy = 0.8f; // seconds
        for (float seen = 0; seen < SecondsOfJoy && !(seen > leastJoy && Game.TapOnPitch()); seen += Time.DeltaTime) yield return Wait.Frame;
        Screens.Result.Show();
    }

    private void LiftTrophy()
    {
        Team winners = Game.UsersTeam;
        if (ShowTeam(winners, TeamSheets.Captain(winners), withTrophy: true) is { } carrier)
        {
            const float filmTime = 7; // seconds
            const float lookAt = 0.75f; // units above the grass, so that the cup is in the picture
            SceneObject cup = TrophyModel.Create(Game.World, Trophy!.MatchTemplate!);
            carrier.Controller.GiveTrophy(cup);
            party.GatherRoundCup(cup, winners, carrier);
            Game.Opponents(winners).SeciHet();
            Game.Opponents(winners).Cry(true);
            Game.Surroundings.ShowerFor(winners, BehindThem);
            Run(party.Film(party.Middle + Vector3.UnitY * lookAt, filmTime));
        }
        Game.Surroundings.LightFireworks();
        Screens.TapToContinue.Show();
    }

    /// <summary>Stops all players. The last camera films whoever is placed in front of it.</summary>
    private SoccerPlayer? ShowTeam(Team winners, int middle, bool withTrophy = false)
    {
        Cameras.SwitchToVirtualCameras();
        Cameras.SwitchCamera(Core.VirtualCamera_Trophy);
        Game.CameraFollow.SwitchCameraMode(Core.CameraModeTrophyCelebration);
        Game.TurnOffControlledPlayer();
        foreach (Team team in BothTeams) team.ForceStopAllPlayers();
        if ((withTrophy ? winners.TrophyCelebration(middle) : winners.GatherAround(middle)) is not { } man) return null;
        IsStaged = true;
        return man;
    }

    public void End()
    {
        WaitsForTap = false;
        Screens.TapToContinue.Hide();
        Screens.Result.Show();
    }
}
