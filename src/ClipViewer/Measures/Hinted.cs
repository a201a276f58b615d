/*
 * Clicks on a random visible team-mate while the ball is free and compares who is controlled
 * afterwards with what the hint announced. Watch has two states: with pressed negative it looks
 * for a moment to click, otherwise it hands each frame to Wait, which releases the button, judges
 * the result and returns to the first state. Results gather in static collections for Tell.
 */
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Clicks on a visible team-mate while nobody has the ball, and checks whether the click does what the hints promise at that moment: a pass by the
/// first touch, for which the user keeps his player, or a switch.
/// </summary>
internal sealed class Hinted(MatchWatch match)
{
    private const float Pause = 2; // seconds between two clicks
    private const float Click = 0.08f; // seconds
    private const float Sees = 0.2f; // seconds for which the hints must have been the same

    private static readonly SortedDictionary<string, List<string>> Cases = [];
    private static readonly List<string> Faults = [];

    /// <summary>
    /// Seeded with the match's name, which must be a whole number, so the same name draws the same
    /// sequence.
    /// </summary>
    private readonly Random whims = new(int.Parse(match.Name));
    private double next = 3, pressed = -1, since;
    private bool wasPass;
    private SoccerPlayer? me, meant;

    public void Watch(Game game, double time, float dt)
    {
        // Comes before the test for play, so a click that has begun is finished, and the user let
        // play again, even if play stops meanwhile.
        if (pressed >= 0)
        {
            Wait(game, time);
            return;
        }
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } man }
            || game.Ball.HasOwner || PlayerInputManager.Instance is not { } hands) return;
        // Notes when the hint last changed. Wait relies on wasPass staying as it was at the click,
        // which holds because Watch returns earlier while a click runs.
        if (hands.IsStrokeAShot != wasPass) (wasPass, since) = (!wasPass, time);
        // One eligible frame in 20 on average gets a click, which spreads the clicks over
        // different situations.
        if (time < next || time - since < Sees || whims.NextDouble() > 0.05) return;
        SoccerPlayer[] seen = [.. man.ParentTeam!.Players.OfType<SoccerPlayer>()
            .Where(m => m != man && m.Type == FieldObjectType.FieldPlayer && game.Camera.Sees(m.Position))];
        if (seen.Length == 0) return;
        (me, meant, pressed) = (man, seen[whims.Next(seen.Length)], time);
        match.LetUserPlay(false);
        // Lets go of keys and arrows before the click, so that no held input mixes with it.
        foreach (Key key in (Key[])[Key.J, Key.K, Key.L, Key.MouseRight]) match.World.Input.SetKey(key, false);
        Bot.PressArrows(match.World.Input, default);
        match.World.Input.SetMouse(Bot.Seen(match.World, meant.Position + Vector3.UnitY), true);
    }

    private void Wait(Game game, double time)
    {
        match.World.Input.SetMouse(match.World.Input.Pointer, time - pressed < Click);
        // Judges 0.05 s after the release: a click at 10.00 is held until 10.08 and judged from
        // 10.13 on, and the next may follow 2 s after that.
        if (time - pressed < Click + 0.05f) return;
        string what = game.ControlledPlayer == meant ? "switches to him" : game.ControlledPlayer == me ? "keeps his man" : "switches to another";
        string hint = $"{(wasPass ? "pass" : "switch")}, {(game.Ball.PreviousOwner?.ParentTeam == me!.ParentTeam ? "our ball" : "their ball")}";
        if (!Cases.TryGetValue(hint, out List<string>? some)) Cases[hint] = some = [];
        some.Add(what);
        // A broken promise of a pass is listed singly; results after a switch hint appear just in
        // the tally.
        if (wasPass && what != "keeps his man")
            Faults.Add($"{match.Name}@{pressed:0.0} {hint}: {what}; {Away(me):0} units from the ball, and the clicked man {Away(meant!):0}");
        match.LetUserPlay(true);
        (pressed, next) = (-1, time + Pause);

        float Away(SoccerPlayer man) => Vector3.Distance(game.Ball.Position, man.Position);
    }

    public static void Tell()
    {
        foreach ((string hint, List<string> some) in Cases)
            Console.WriteLine($"hint {hint,-20}{some.Count,5} x  " + string.Join(", ", some.GroupBy(s => s).OrderByDescending(g => g.Count()).Select(g => $"{g.Key} {g.Count()}")));
        foreach (string fault in Faults.Take(30)) Console.WriteLine(fault);
    }
}
