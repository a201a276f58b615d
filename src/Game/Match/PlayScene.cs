using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match;

/// <summary>What every match and level starts with, before its stadium is chosen: ball, camera, marks and sounds.</summary>
public sealed class PlayScene
{
    public Ball Ball { get; }
    public RegionFactory Regions { get; }
    public Camera Camera { get; }
    public CameraFollowTarget CameraFollow { get; }
    /// <summary>Over the user's player. <see cref="EnemyPlayerSelector"/> is over the opponent with the ball.</summary>
    public PlayerSelector PlayerSelector { get; }
    public PlayerSelector EnemyPlayerSelector { get; }
    public PenaltyArrow PenaltyArrow { get; }
    public TackleLine TackleLine { get; }
    /// <summary>The object of the match or level.</summary>
    public SceneObject Root { get; }

    public PlayScene(World world, string name)
    {
        Ball = PitchBuilder.BuildBall(world);
        Regions = world.Create<RegionFactory>("regions");
        SceneObject eye = world.Create("main camera");
        Camera = eye.Add(new Camera());
        CameraFollow = eye.Add(new CameraFollowTarget());
        PlayerSelector = world.Create<PlayerSelector>("marker of the controlled player");
        EnemyPlayerSelector = world.Create<PlayerSelector>("marker of the opponent with the ball");
        EnemyPlayerSelector.GivesWayTo = PlayerSelector;
        EnemyPlayerSelector.Colour = Colour.Hex("#FF4D5E");
        SceneObject arrow = world.Create("aiming arrow");
        PenaltyArrow = arrow.Add(new PenaltyArrow { AimLine = world.Create("aim line").Add(new TackleLine { Strong = true }) });
        TackleLine = world.Create<TackleLine>("tackle line");
        Root = world.Create(name);
        Root.Add<AudioManager>();
        Ball.Object.Add<BallSounds>();
    }

    /// <summary>Set the side first: teams of the same side count as equal.</summary>
    public static Team BuildTeam(World world, TeamSide side)
    {
        SceneObject team = world.Create($"{side} team");
        team.Add<AiTestTeam>();
        return team.Add(new Team { Generation = TeamGeneration.Second, TeamSide = side, FieldSide = (FieldSide)side });
    }
}
