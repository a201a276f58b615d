using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>Puts together everything that a match needs before its stadium is chosen.</summary>
public static class MatchScene
{
    public static Game Build(World world)
    {
        Ball ball = PitchBuilder.BuildBall(world);
        RegionFactory regions = world.Create<RegionFactory>("regions");

        SceneObject eye = world.Create("main camera");
        Camera camera = eye.Add(new Camera());
        var follow = eye.Add(new CameraFollowTarget());

        PlayerSelector mine = world.Create<PlayerSelector>("marker of the controlled player");
        PlayerSelector theirs = world.Create<PlayerSelector>("marker of the opponent with the ball");
        theirs.Colour = Colour.Hex("#FF4D5E");
        PlayerNameDisplay names = world.Create<PlayerNameDisplay>("names");
        var director = world.Create("cameras").Add(new VirtualCameraDirector { MainCamera = camera, PlayerSelector = mine, PlayerNames = names });

        SceneObject root = world.Create("match");
        root.Add<AudioManager>();
        ball.Object.Add<BallSounds>();
        var game = new Game
        {
            TeamA = BuildTeam(world, TeamSide.Home),
            TeamB = BuildTeam(world, TeamSide.Away),
            Ball = ball,
            Camera = camera,
            CameraFollow = follow,
            VirtualCameraDirector = director,
            Screens = world.Create<MatchScreens>("screens"),
            PlayerSelector = mine,
            EnemyPlayerSelector = theirs,
            PlayerNames = names,
            PenaltyArrow = world.Create("aiming arrow").Add(new PenaltyArrow { AimLine = world.Create("aim line").Add(new TackleLine { Strong = true }) }),
            TackleLine = world.Create<TackleLine>("tackle line"),
            GameSettings = root.Add<GameSettings>(),
            Stats = root.Add<GameStats>(),
            CamBallTarget = world.Create("eye on the ball"),
            TrophyHolder = world.Create<MatchTrophyHolder>("trophy stand"),
            RegionFactory = regions,
            PlayerTemplate = Footballers.Outfield,
            BrankarTemplate = Footballers.Goalkeeper,
            DummyBrankarTemplate = Footballers.Dummy,
        };
        follow.IsFirstHalf = () => game.Clock.IsFirstHalf;
        director.ControlledPlayer = () => game.ControlledPlayer;
        director.LikelyReceiver = () => game.Controls?.LikelyReceiver;
        world.Create("receivers").Add(new ReceiverMarks { Likely = director.LikelyReceiver });
        root.Add(new PersonalSpace { Game = game, Teams = [game.TeamA, game.TeamB] });
        root.Add(new PitchTalk { Game = game, Teams = [game.TeamA, game.TeamB] });
        return root.Add(game);
    }

    /// <summary>The side comes first: teams of the same side are equal.</summary>
    private static Team BuildTeam(World world, TeamSide side)
    {
        SceneObject team = world.Create($"{side} team");
        team.Add<AiTestTeam>();
        return team.Add(new Team { Generation = TeamGeneration.Second, TeamSide = side, FieldSide = (FieldSide)side });
    }
}
