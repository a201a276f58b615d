using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>Both teams run out of the tunnel while their line-ups are shown.</summary>
internal sealed class WalkOut(Game game) : MatchPart(game)
{
    private readonly Variety ways = new(game, "walk-outs");
    private MatchDay? window;

    public bool ShowsLineUps => window is { IsHidden: false };

    public void Begin(MatchDay lineUps)
    {
        window = lineUps;
        TeamSheets sheets = Game.TeamSheets;
        lineUps.KeeperColours = sheets.KeeperColours;
        lineUps.SetTeams(sheets.Home, sheets.Away, TeamSheets.Captain(Game.TeamA), TeamSheets.Captain(Game.TeamB));
        lineUps.Yours = Game.UsersTeam is { IsPlayerControlled: true } team ? team.TeamSide : null;
        lineUps.Init();
        // Separate random numbers, so that the match doesn't depend on the camera's way.
        Game.CameraFollow.SetFlight(Core.CameraModeMatchPreview, ways.Pick(Random.Apart(), CameraModes.WalkOuts, w => w.Name).Way);
        Run(RunOut(lineUps));
        Run(StepOut());
    }

    /// <summary>Hides players who wait inside the tunnel, whose end is a flat picture: their hands would stick out of it.</summary>
    private IEnumerator<Wait> StepOut()
    {
        do
        {
            Show(static man => man.Position.Z < Tunnel.Back);
            yield return Wait.Frame;
        }
        while (Game.State == GameState.MatchPreview);
        Show(static _ => true);

        void Show(Func<SoccerPlayer, bool> isOut)
        {
            foreach (SoccerPlayer man in Game.AllPlayers)
                if (man.Object.Get<FigureRenderer>() is { } figure) figure.Visible = isOut(man);
        }
    }

    private IEnumerator<Wait> RunOut(MatchDay lineUps)
    {
        foreach (Team team in BothTeams) team.Vybeh(Stad?.FieldEntryPosition((int)team.FieldSide) ?? Vector3.Zero);
        yield return Wait.Seconds(1.5f);
        if (Game.State == GameState.MatchPreview) GreetStands();
        yield return Wait.Seconds(1.7f);
        if (Game.State == GameState.MatchPreview) lineUps.ShowWindow();
    }

    /// <summary>Players greet the stands as they come out, each in his own way and time.</summary>
    private void GreetStands()
    {
        const float slowest = 1.5f; // seconds
        RandomSource dice = Random.Apart();
        foreach (Team team in BothTeams)
        {
            // The other arm would hit the players who run beside them.
            Gesture?[] greetings = [Gesture.Clap, team.FieldSide == FieldSide.Left ? Gesture.WaveRight : Gesture.WaveLeft, null];
            Gesture? before = null;
            foreach (SoccerPlayer man in team.Players.OfType<SoccerPlayer>())
            {
                before = dice.Pick([.. greetings.Where(g => g != before)]); // never like the previous player
                if (before is { } how) Run(Greet(man, how, dice.Value * slowest));
            }
        }
    }

    private IEnumerator<Wait> Greet(SoccerPlayer man, Gesture how, float after)
    {
        yield return Wait.Seconds(after);
        if (Game.State == GameState.MatchPreview) man.Controller.Show(how);
    }

    /// <returns>True if there is nothing more to see.</returns>
    public bool Tap() => window?.Tap() == true;

    /// <summary>All players are on the pitch, so the line-ups disappear.</summary>
    public void UnloadMatchday()
    {
        window?.HideWindow();
        window = null;
        Game.World.Scenes.Unload(Core.SceneMatchDay);
    }
}
