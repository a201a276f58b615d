/*
 * Builds an empty pitch in the test scene and runs a tool's coroutine on it. The static Open
 * registers and loads the scene; the protected Open then connects the team with this pitch, sets
 * the camera and waits for Work, which the concrete tool supplies. Tools arrange their experiments
 * with AddMan and PutBall, and set IsOver when their results are complete.
 */
using System.Text.Json.Nodes;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.TestPitch;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Looks;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>An empty stadium with the game's own ball, for tools that don't need a match.</summary>
public abstract class TrainingGround : OpenPitch, IObserver
{
    private readonly Team team;

    /// <summary>Output folder for tables.</summary>
    public required string Folder { get; init; }

    protected TrainingGround() => team = PlayScene.BuildTeam(World.Current, TeamSide.Home);

    public static T Open<T>(World world, Func<PlayScene, T> make) where T : TrainingGround
    {
        // Stays null until the scene's callback has run. The step at the end forces that, so the
        // finished tool can be returned at once.
        T? tool = null;
        world.Scenes.Register(Core.SceneMainTest, "training ground", _ =>
        {
            var play = new PlayScene(world, "training ground");
            tool = play.Root.Add(make(play));
        });
        // AddMan later reads HomeTeamId from GameInfo, so the match is set up before the scene is
        // loaded.
        GameScenes.SetupQuickMatch(world);
        world.Scenes.Load(Core.SceneMainTest);
        world.Step(0); // scenes are built between two frames
        return tool!;
    }

    public override bool IsPlaying => true;

    // ---------------------------------------------------------------- a report

    public bool IsOver { get; protected set; }
    public virtual void WriteInto(JsonObject report) { }

    // ---------------------------------------------------------------- the ground

    protected override IEnumerator<Wait> Open(PlayerInputManager controls)
    {
        team.Game = this;
        team.SetIsPlayerControlled(true);
        CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
        yield return Wait.Frame;
        yield return Wait.For(Work());
    }

    protected abstract IEnumerator<Wait> Work();

    protected SoccerPlayer AddMan(Vector3 at, float yaw)
    {
        TeamDefinition club = Database.Teams!.GetTeamById(GameInfo.Instance.HomeTeamId)!;
        SoccerPlayer man = Footballers.Outfield(team.Object.AddChild("man"));
        man.SetupDataPratcise(team, 9);
        man.Setup();
        new Outfit(club.HomeJersey, Outfit.SkinOf(null, club, TeamSide.Home), "", 9).PutOn(man);
        man.SetPosition(at, useDefaultY: true);
        man.SetAngle(yaw);
        return man;
    }

    protected void PutBall(Vector3 at)
    {
        // The owner lets go first, otherwise a footballer could still hold the ball while it is
        // being moved.
        Ball.Owner?.GiveBall(null);
        Ball.Stop();
        Ball.ResetFlags(all: true);
        Ball.BlockAut(true);
        Ball.SetPosition(at, useDefaultY: true);
    }
}
