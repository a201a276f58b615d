using Corvane.Dravolin.Match;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>F9 colours the pitch by its worth to the home team, then to the away team, then turns the colours off.</summary>
public sealed class ThoughtView : Component
{
    private RegionsUI? grid;
    private int shown;

    protected override void Update()
    {
        if (!Input.IsPressed(Key.F9) || Game.Instance is not { IsReady: true } game) return;
        shown = (shown + 1) % 3;
        grid ??= Object.Add<RegionsUI>();
        grid.SelectTestTeam(shown == 0 ? null : shown == 1 ? game.HomeTeam.TeamAI : game.AwayTeam.TeamAI);
    }
}
