using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>Both teams run out of the tunnel, and their line-ups are read.</summary>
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
        lineUps.Init();
        // Play after it does not depend on it.
        Game.CameraFollow.SetFlight(Core.CameraModeMatchPreview, ways.Pick(Random.Apart(), CameraModes.WalkOuts, w => w.Name).Way);
        Run(RunOut(lineUps));
        Run(StepOut());
    }

    /// <summary>The tunnel's end is a picture: whoever waits behind it is not seen, or his hands would come through it before he does.</summary>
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

    /// <summary>Who comes out thanks those who have come, and each of them in his own way and time.</summary>
    private void GreetStands()
    {
        const float slowest = 1.5f; // seconds
        RandomSource dice = Random.Apart();
        foreach (Team team in BothTeams)
        {
            // The other arm would be in the way of those who run beside him.
            Gesture?[] greetings = [Gesture.Clap, team.FieldSide == FieldSide.Left ? Gesture.WaveRight : Gesture.WaveLeft, null];
            Gesture? before = null;
            foreach (SoccerPlayer man in team.Players.OfType<SoccerPlayer>())
            {
                before = dice.Pick([.. greetings.Where(g => g != before)]); // never as the man before him
                if (before is { } how) Run(Greet(man, how, dice.Value * slowest));
            }
        }
    }

    private IEnumerator<Wait> Greet(SoccerPlayer man, Gesture how, float after)
    {
        yield return Wait.Seconds(after);
        if (Game.State == GameState.MatchPreview) man.Controller.Show(how);
    }

    /// <returns>Whether there is nothing more to see.</returns>
    public bool Tap() => window?.Tap() == true;

    /// <summary>They are all on the pitch: the window before the match goes, and so does its scene.</summary>
    public void UnloadMatchday()
    {
        window?.HideWindow();
        window = null;
        Game.World.Scenes.Unload(Core.SceneMatchDay);
    }
}
