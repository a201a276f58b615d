using System.Numerics;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>After the last whistle, before the table: those who have won it, and the cup if there is one.</summary>
internal sealed class Ceremony(Game game) : MatchPart(game)
{
    private const float SecondsOfJoy = 2.6f;

    /// <summary>The trophy is in the air until somebody taps.</summary>
    public bool WaitsForTap { get; private set; }

    public TrophyDefinition? Trophy => Database.Trophies?.GetTrophyByType(GameInfo.Instance.GameType);

    /// <returns>Whether there is anything to see.</returns>
    public bool Begin(bool wonTrophy)
    {
        if (wonTrophy && Trophy?.MatchTemplate != null && Stad?.TrophyPositions != null)
            Game.Wipe.WithScore(LiftTrophy, () => WaitsForTap = true, Game.UsersTeam);
        else if (Game.Winners is { } winners) Game.Wipe.WithScore(() => FilmWinners(winners), () => Run(ThenTheTable()), winners);
        else return false;
        return true;
    }

    /// <summary>A victory begins with those who won it: around the man who scored last for them, or their captain.</summary>
    private void FilmWinners(Team winners)
    {
        int scored = Game.MatchStats.Scorers.LastOrDefault(s => !s.OwnGoal && winners.GetPlayerByID(s.PlayerId) != null).PlayerId;
        ShowTeam(winners, scored != 0 ? scored : TeamSheets.Captain(winners))?.Controller.Celebrate(true, run: false, 0);
        if (winners.IsPlayerControlled) Game.Surroundings.LightFireworks();
    }

    private IEnumerator<Wait> ThenTheTable()
    {
        yield return Wait.Seconds(SecondsOfJoy);
        Screens.Result.Show();
    }

    private void LiftTrophy()
    {
        Team winners = Game.UsersTeam;
        if (ShowTeam(winners, TeamSheets.Captain(winners), withTrophy: true) is { } carrier)
            carrier.Controller.GiveTrophy(TrophyModel.Create(Game.World, Trophy!.MatchTemplate!));
        Game.Surroundings.LightFireworks();
        Screens.TapToContinue.Show();
    }

    /// <summary>One of them in the middle, the others around him, filmed from the pitch; the beaten side keeps away.</summary>
    private SoccerPlayer? ShowTeam(Team winners, int middle, bool withTrophy = false)
    {
        Cameras.SwitchToVirtualCameras();
        Cameras.SwitchCamera(Core.VirtualCamera_Trophy);
        Game.CameraFollow.SwitchCameraMode(Core.CameraModeTrophyCelebration);
        Game.TurnOffControlledPlayer();
        foreach (Team team in BothTeams) team.ForceStopAllPlayers();
        if ((withTrophy ? winners.TrophyCelebration(middle) : winners.GatherAround(middle)) is not { } man) return null;
        Game.Opponents(winners).SeciHet();
        Game.Opponents(winners).Cry(true);
        Vector3 from = man.Position + new Vector3(3.5f, 2.9f, -16), way = man.Position + new Vector3(0, 2.6f, 0) - from;
        SceneObject camera = Cameras.vCameras[Core.VirtualCamera_Trophy].Transform!;
        (camera.Position, camera.Rotation) = (from, Mathx.LookRotation(way));
        man.Controller.LookAt(from);
        return man;
    }

    public void End()
    {
        WaitsForTap = false;
        Screens.TapToContinue.Hide();
        Screens.Result.Show();
    }
}
