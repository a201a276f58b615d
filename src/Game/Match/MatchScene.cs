/*
 * Assembles a match and returns its Game, which joins the root object of the play scene last.
 * PlayScene supplies the ball, camera and markers, while the cast supplies both teams and the
 * player templates. Cameras and markers get delegates that read the Game whenever they are called,
 * so they follow changes of half, controls or controlled player. The Game, the camera director and
 * the components on the root share the same two Team instances.
 */
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Interludes;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>Creates everything that a match needs before its stadium is chosen.</summary>
public static class MatchScene
{
    /// <param name="dummy">Creates what stands in the goals in matches without goalkeepers.</param>
    public static Game Build(World world, Func<SceneObject, SoccerPlayer>? dummy = null, Cast? cast = null)
    {
        cast ??= Cast.Usual;
        var play = new PlayScene(world, "match");
        PlayerNameDisplay names = world.Create<PlayerNameDisplay>("names");
        var director = world.Create("cameras").Add(new VirtualCameraDirector { MainCamera = play.Camera });
        var game = new Game
        {
            Scene = play,
            TeamA = cast.Team(world, TeamSide.Home),
            TeamB = cast.Team(world, TeamSide.Away),
            VirtualCameraDirector = director,
            Screens = world.Create<MatchScreens>("screens"),
            PlayerNames = names,
            Stats = play.Root.Add<GameStats>(),
            CamBallTarget = world.Create("eye on the ball"),
            TrophyHolder = world.Create<MatchTrophyHolder>("trophy stand"),
            RegionFactory = play.Regions,
            PlayerTemplate = cast.Outfield,
            BrankarTemplate = cast.Goalkeeper,
            DummyBrankarTemplate = dummy == null ? Footballers.Dummy : body => dummy(body),
        };
        play.PlayerSelector.TopPanel = play.EnemyPlayerSelector.TopPanel = new Vector2(HudReach.FromLeft, HudReach.FromTop);
        play.PlayerSelector.IsNeeded = () => !game.WaitsForOpponents;
        play.CameraFollow.IsFirstHalf = () => game.Clock.IsFirstHalf;
        director.Teams = [game.TeamA, game.TeamB];
        director.ControlledPlayer = () => game.ControlledPlayer;
        // Yields null while the game has no controls. Assign this before the receiver marks are
        // created, because they take over this very delegate.
        director.LikelyReceiver = () => game.Controls?.LikelyReceiver;
        // A charging pass counts as pressed in any situation, a loading shot only at a corner.
        // Without controls, both patterns are false.
        ReceiverMarks receivers = world.Create("receivers").Add(new ReceiverMarks
        {
            Likely = director.LikelyReceiver,
            IsPressed = () => game.Controls is { ChargesPass: true } or { Task: SetPieceTask.Corner, LoadsShot: true },
            IsLifted = () => game.Controls is { LiftsPass: true },
            NumberOf = names.NumberOf,
        });
        game.SignUnder = receivers.SignUnder;
        world.Create("way to the goal").Add(new WayToGoal { Game = game });
        // Switches the user's marker, the names and the receiver marks together, but leaves the
        // opponent's marker alone.
        director.ShowMarks = shown =>
        {
            play.PlayerSelector.Show(shown);
            names.NamesEnabled = receivers.IsWanted = shown;
        };
        play.Root.Add(new PersonalSpace { Game = game, Teams = [game.TeamA, game.TeamB] });
        play.Root.Add(new SolidBodies { Game = game, Teams = [game.TeamA, game.TeamB] });
        play.Root.Add(new PitchTalk { Game = game, Teams = [game.TeamA, game.TeamB] });
        return play.Root.Add(game);
    }
}
