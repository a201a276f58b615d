using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>A pitch with a ball and two teams that only do what they are told. Always in open play, unless set otherwise.</summary>
internal sealed class TrainingPitch : Component, IControlledGame
{
    /// <summary>False for a lesson.</summary>
    public bool IsMatch { get; set; } = true;

    public required Ball Ball { get; init; }
    public required PlayerInputManager Controls { get; init; }
    public required Team Home { get; init; }
    public required Team Away { get; init; }

    public GameState State { get; private set; } = GameState.Match;
    public bool IsPlaying { get; set; } = true;
    public bool IsPaused { get; set; }
    public RegionFactory? RegionFactory => null;
    public GameSettings GameSettings { get; } = new();
    public FieldSide StandardSide => FieldSide.Right;
    public int CornerSide => 0;
    public SoccerPlayer? ControlledPlayer { get; private set; }
    public Team? OtherTeam(Team team) => team == Home ? Away : Home;

    public static TrainingPitch Create(ulong seed, int playersASide = 4, bool swipe = false)
    {
        World world = Worlds.New(seed);
        PlayerSettings.SetSwipe(swipe);
        PitchBuilder.Build(world);
        Ball ball = PitchBuilder.BuildBall(world);
        ball.Init();
        SceneObject eye = world.Create("camera");
        eye.Add(new Camera());
        eye.Position = new Vector3(0, 45, -75);
        eye.Rotation = Mathx.LookRotation(-eye.Position);

        world.Create<PowerBooster>("power bar");
        SceneObject root = world.Create("training");
        var pitch = new TrainingPitch
        {
            Ball = ball, Controls = Control.Orders.Controls.Create(world),
            Home = Side("home", TeamSide.Home, FieldSide.Left), Away = Side("away", TeamSide.Away, FieldSide.Right),
        };
        root.Add(pitch);
        (pitch.Home.Game, pitch.Away.Game) = (pitch, pitch);
        pitch.Home.SetIsPlayerControlled(true);
        pitch.Controls.SetTeams(pitch.Home, pitch.Away);
        foreach (Team team in (ReadOnlySpan<Team>)[pitch.Home, pitch.Away]) pitch.Fill(team, playersASide);
        pitch.Steer(pitch.Home.Players[1]!);
        pitch.Run(0.1f);
        return pitch;

        Team Side(string name, TeamSide side, FieldSide half)
        {
            Team team = world.Create<Team>(name);
            team.Setup(1, side, half);
            return team;
        }
    }

    private void Fill(Team team, int count)
    {
        int end = team.FieldSide == FieldSide.Left ? -1 : 1;
        var players = new SoccerPlayer?[count];
        for (int i = 0; i < count; i++)
        {
            SceneObject body = team.Object.AddChild($"{team.Object.Name} {i + 1}");
            SoccerPlayer player = players[i] = i == 0 ? Footballers.Goalkeeper(body) : Footballers.Outfield(body);
            player.SetupDataPratcise(team, i + 1);
            player.Setup();
            player.SetPosition(new Vector3(end * 12 * i, 0, i % 2 * 30 - 15), true);
            player.SetAngle(-90 * end);
        }
        team.Players = players;
        team.SetupBrankarByFieldSide();
    }

    public void SetPlay(GameState state)
    {
        State = state;
        Controls.SwitchByState(state, false);
    }

    public bool IsStandardTaker(SoccerPlayer player) => player == ControlledPlayer;

    public void SwitchControlledPlayer(SoccerPlayer? o, bool ignoreTimer, bool force)
    {
        if (o?.ParentTeam is { IsPlayerControlled: true } && o != ControlledPlayer) Steer(o);
    }

    public void Steer(SoccerPlayer player)
    {
        ControlledPlayer?.SetIsPlayerControlled(false);
        ControlledPlayer = player;
        player.SetIsPlayerControlled(true);
        Controls.SetCurrentController(player.Controller, true);
    }

    protected override void Update()
    {
        if (!IsPlaying) return;
        foreach (SoccerPlayer? p in Home.Players) p?.Tick(Time.DeltaTime);
        foreach (SoccerPlayer? p in Away.Players) p?.Tick(Time.DeltaTime);
    }

    public void Run(float seconds, Action? eachFrame = null) => RunUntil(() => false, seconds, eachFrame);

    public bool RunUntil(Func<bool> done, float seconds, Action? eachFrame = null) => World.RunUntil(done, seconds, eachFrame);

    /// <summary>Puts a free ball here.</summary>
    public void PlaceBall(Vector3 at)
    {
        Ball.Owner?.GiveBall(null);
        Ball.Stop();
        Ball.ResetFlags(all: true);
        Ball.SetPosition(at, true);
    }
}
