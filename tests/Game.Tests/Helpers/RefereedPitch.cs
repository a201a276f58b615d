using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>A whole pitch with a ball and a referee who records all reports. Footballers are added as needed.</summary>
internal sealed class RefereedPitch
{
    public readonly World World = Worlds.New(seed: 11);
    public readonly Stadium Stadium;
    public readonly Ball Ball;
    public readonly Referee Game;

    public RefereedPitch()
    {
        Ball = PitchBuilder.BuildBall(World);
        Stadium = PitchBuilder.Build(World);
        Game = World.Create("referee").Add(new Referee());
        for (int side = 0; side < 2; side++)
        {
            Team team = World.Create("team").Add(new Team { Game = Game });
            team.Setup(side + 1, (TeamSide)side, (FieldSide)side);
            Game.Teams[side] = team;
            SoccerPlayer keeper = AddPlayer(team, 1, new Vector3(side == 0 ? -90 : 90, 0.2f, 50), solid: false);
            keeper.Type = FieldObjectType.Goalkeeper;
            Stadium.Branka(side).SetBrankar(keeper);
        }
        Ball.Init();
    }

    public SoccerPlayer AddPlayer(Team team, int number, Vector3 at, bool solid = true)
    {
        SceneObject body = team.Object.AddChild($"player {number}", at);
        body.Layer = Layers.Player;
        if (solid) body.Add(new Collider { Shape = new Shape.Capsule(0.6f, 3.4f), Center = new Vector3(0, 1.5f, 0) });
        body.Add(new StandingController());
        SoccerPlayer player = body.Add(new SoccerPlayer());
        player.Type = FieldObjectType.FieldPlayer;
        player.SetupData(team, number, null);
        return player;
    }

    /// <summary>Puts a free ball here, at rest.</summary>
    public void Place(Vector3 at)
    {
        Ball.ResetFlags(true);
        Ball.Stop();
        Ball.Parent = null;
        Ball.SetPosition(at, useDefaultY: true);
        Ball.BlockAut(false);
        Game.Reports.Clear();
    }

    public void Step(int times = 1)
    {
        for (int i = 0; i < times; i++) World.Step(1 / 60f);
    }

    internal sealed class Referee : Component, IPitchGame
    {
        public bool IsMatch => true;
        public readonly Team[] Teams = new Team[2];
        public readonly List<string> Reports = [];

        public bool IsPlaying { get; set; } = true;
        public GameState State { get; set; } = GameState.Match;
        public RegionFactory? RegionFactory => null;
        public GameSettings GameSettings { get; } = new();
        public FieldSide StandardSide { get; set; }
        public int CornerSide { get; set; }
        public Vector2 ShootingAngle { get; set; }
        public Team? OtherTeam(Team team) => Teams[1 - (int)team.TeamSide];
        public void Goal(Team scorerTeam, bool ownGoal) =>
            Reports.Add(ownGoal ? $"own goal for {scorerTeam.TeamSide}" : $"goal for {scorerTeam.TeamSide}");
        public void BehindGoal(BehindGoal b, BallOwner? previousOwner) => Reports.Add($"behind {b.Branka.FieldSide}");
        public void Aut() => Reports.Add("touch line");
        public void BallStopped() => Reports.Add("stopped");
    }

    /// <summary>Does everything at once, without any animation.</summary>
    internal sealed class StandingController : AbstractController
    {
        private SceneObject? foot;

        public override BallOwner GetPlayerComponent => Get<SoccerPlayer>()!;
        public override float DefaultY => 0.2f;
        public override bool CanBeTackled => GetPlayerComponent.CanBeTackled;
        public override bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null) => false;
        public override SceneObject GetBallAnchor(bool hands) => foot ??= Object.AddChild("foot", new Vector3(0, 0.05f, 1));

        public override void ChangeBallAnchor(bool inHands)
        {
            if (GetPlayerComponent.Ball is { } ball) ball.Parent = GetBallAnchor(inHands);
        }
    }
}
