using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>After the last whistle, before the table: those who have won it, and the cup if there is one.</summary>
internal sealed class Ceremony(Game game) : MatchPart(game)
{
    private const float SecondsOfJoy = 2.6f;

    private readonly Grief grief = new(game);

    /// <summary>Winners stand in each other's arms.</summary>
    public bool IsStaged { get; private set; }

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

    /// <summary>
    /// A victory begins with those who won it, arm in arm around the man who scored last for them, or their captain; a defeat with those
    /// who suffered it.
    /// </summary>
    private void FilmWinners(Team winners)
    {
        int scored = Game.MatchStats.Scorers.LastOrDefault(s => !s.OwnGoal && winners.GetPlayerByID(s.PlayerId) != null).PlayerId;
        if (ShowTeam(winners, scored != 0 ? scored : TeamSheets.Captain(winners)) is not { } middle) return;
        const float farBehind = 13, near = 13, far = 16;
        Vector3 eye = new Vector3(0.2f, 0, -1).Normalized(), seen = (middle.Position + GoalParty.Beside(eye, new(0.7f, 0))).Flat();
        IsStaged = true;
        Embrace(winners, middle, eye);
        Game.Surroundings.ShowerFor(winners, seen);
        if (winners.IsPlayerControlled) Game.Surroundings.LightFireworks();
        else if (Game.Opponents(winners) is { IsPlayerControlled: true } beaten)
        {
            seen = grief.Stage(seen + eye * farBehind).Position;
            grief.Begin(beaten, eye);
        }
        Run(Approach(seen, eye, far, near));
    }

    /// <summary>The row in front from its middle to both sides, then those on their shoulders.</summary>
    private static void Embrace(Team winners, SoccerPlayer middle, Vector3 eye)
    {
        const float apart = 1.55f, behind = 1.5f; // nearer, their arms would vanish behind their backs
        winners.BlockGoalPlayerAnimations(false);
        middle.Controller.Rejoice(Joy.Together);
        int next = 0;
        foreach (SoccerPlayer? man in winners.Players)
        {
            if (man == null || man == middle) continue;
            man.SetAngle(Mathx.YawOf(eye));
            if (man.Type == FieldObjectType.Goalkeeper)
            {
                man.Position = middle.Position + GoalParty.Beside(eye, new(apart * 3, 0.5f)); // he needs room for his gloves
                continue;
            }
            int side = next % 2 == 0 ? 1 : -1, place = next / 2 + 1;
            bool inFront = place <= 2;
            float along = inFront ? place * apart : (place - 2.5f) * apart;
            man.Position = middle.Position + GoalParty.Beside(eye, new(side * along, inFront ? 0.05f * place : behind));
            Joy how = !inFront ? Joy.OverThem : place == 1 ? Joy.Together : side > 0 ? Joy.ArmRoundRight : Joy.ArmRoundLeft;
            man.Controller.Rejoice(how, next * 0.37f % 1);
            next++;
        }
    }

    /// <summary>The camera comes slowly nearer.</summary>
    private IEnumerator<Wait> Approach(Vector3 seen, Vector3 eye, float far, float near)
    {
        const float high = 2.1f, middle = 1.9f;
        SceneObject camera = Cameras.vCameras[Core.VirtualCamera_Trophy].Transform!;
        for (float time = 0; time < SecondsOfJoy * 2; time += Time.DeltaTime)
        {
            camera.Position = seen + eye * Mathx.Lerp(far, near, Mathx.Clamp01(time / SecondsOfJoy)) + Vector3.UnitY * high;
            camera.Rotation = Mathx.LookRotation(seen + Vector3.UnitY * middle - camera.Position);
            yield return Wait.Frame;
        }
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
        foreach (SoccerPlayer? winner in winners.Players)
            if (winner?.Object.Get<PlayerIK>() is { } eyes) eyes.Greets = Game.Camera.Object; // not the ball, which lies somewhere aside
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
