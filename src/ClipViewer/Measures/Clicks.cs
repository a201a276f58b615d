/*
 * Clicks on team-mates during a match as a hand with delay and unsteadiness would, and records who
 * gets the ball. Watch steps through one click at a time: Choose picks a target and draws the
 * random timings, Reach moves the mouse and presses, Wait holds the button and judges the pass,
 * and Leave gives control back. The fields began and pressed hold the current step, both being -1
 * between clicks. Results of all matches gather in static lists that Tell prints.
 */
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Clicks on a team-mate, or on the number of one outside the picture, like a real hand: it takes time to get there, moves during the click, and aims
/// at where he was a moment ago. Then checks who gets the ball.
/// </summary>
internal sealed class Clicks(MatchWatch match)
{
    private const float Pause = 1.2f; // seconds between two clicks
    private const float ShortestWay = 0.3f; // seconds to move the hand
    private const float LongestWay = 0.9f;
    private const float Patience = 1; // seconds to wait for the pass
    /// <summary>How far the hand is behind the eye, in seconds.</summary>
    private const float Behind = 0.2f;
    private const float ShortestClick = 0.05f; // seconds
    private const float LongestClick = 0.22f; // seconds
    private const float Slips = 0.05f; // movement during the click, as a share of the picture's height

    private static readonly SortedDictionary<string, List<string>> Cases = [];
    private static readonly List<string> Faults = [];

    /// <summary>
    /// The seed is the match's name, which must therefore be a whole number; the same name draws
    /// the same series of random numbers.
    /// </summary>
    private readonly Random whims = new(int.Parse(match.Name));
    /// <summary>
    /// Sightings of the target, oldest first. Reach aims at the front one.
    /// </summary>
    private readonly Queue<(double At, Vector2 Seen)> eye = [];
    private InputState Input => match.World.Input;
    private Widget? sign;
    /// <summary>Where each player was on the screen at the click.</summary>
    private readonly Dictionary<SoccerPlayer, Vector2> there = [];

    private double next = 3, began = -1, pressed = -1;
    private SoccerPlayer? me, meant;
    private bool isSign, leads;
    private float way, holds;
    private Vector2 from, aims, slip;

    public void Watch(Game game, double time, float dt)
    {
        // Before the press, a change of the controlled player breaks off the click. After it, the
        // change is let through, because Wait reads it as a sign of who receives the pass. A click
        // broken off here enters no statistics.
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { } man } || PlayerInputManager.Instance is not { } hands
            || (began >= 0 && pressed < 0 && man != me))
        {
            if (began >= 0) Leave(time);
            return;
        }
        // Since began stays set after the press, pressed has to be tested first.
        if (pressed >= 0) Wait(game, time);
        else if (began >= 0) Reach(man, time);
        else if (time > next && man is { HasBall: true, IsReleasing: false, Type: FieldObjectType.FieldPlayer }) Choose(game, hands, man, time);
    }

    private void Choose(Game game, PlayerInputManager hands, SoccerPlayer man, double time)
    {
        sign ??= match.World.Ui.Find("who is outside the picture");
        // Also sets meant, but only when the sign is clearly visible and has a player under it.
        // Such a sign is taken at once, without the draw below.
        isSign = sign is { Alpha: > 0.6f } && hands.SignUnder(SignAt) is { } outside && (meant = outside) != null;
        if (!isSign)
        {
            // Lets 4 of 1000 calls through, so a click on a man comes after about 250 suitable
            // calls on average.
            if (whims.NextDouble() > 0.004) return;
            SoccerPlayer[] seen = [.. man.ParentTeam!.Players.OfType<SoccerPlayer>()
                .Where(m => m != man && m.Type == FieldObjectType.FieldPlayer && game.Camera.Sees(m.Position))];
            if (seen.Length == 0) return;
            meant = seen[whims.Next(seen.Length)];
        }
        // Leave has to undo this, so a click that has begun must end there.
        match.LetUserPlay(false);
        foreach (Key key in (Key[])[Key.J, Key.K, Key.L, Key.MouseRight]) Input.SetKey(key, false);
        Bot.PressArrows(Input, default);
        (me, began, leads) = (man, time, whims.Next(2) == 0);
        // A draw of 0.5 gives 0.3 + 0.5 * 0.6 = 0.6 s.
        way = ShortestWay + (float)whims.NextDouble() * (LongestWay - ShortestWay);
        holds = ShortestClick + (float)whims.NextDouble() * (LongestClick - ShortestClick);
        from = Input.ScreenSize * new Vector2(0.3f + 0.4f * (float)whims.NextDouble(), 0.5f);
        float turn = (float)whims.NextDouble() * MathF.Tau;
        // A random direction and up to 5% of the picture's height: at most 54 pixels at a height
        // of 1080.
        slip = new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * ((float)whims.NextDouble() * Slips * Input.ScreenSize.Y);
        eye.Clear();
    }

    /// <summary>
    /// Adds half the width on both axes, so it takes the sign to be as high as it is wide. Needs
    /// sign to be found already.
    /// </summary>
    private Vector2 SignAt => match.World.Ui.ToPixel(sign!.Offset + new Vector2(sign.Width / 2));

    /// <summary>Moves the hand to where the player was seen. If his sign has disappeared, to where that was.</summary>
    private void Reach(SoccerPlayer man, double time)
    {
        bool isSeen = !isSign || (sign!.Alpha > 0 && PlayerInputManager.Instance!.SignUnder(SignAt) == meant);
        if (isSeen || eye.Count == 0) eye.Enqueue((time, isSign ? SignAt : Bot.Seen(match.World, meant!.Position + Vector3.UnitY)));
        while (eye.Count > 1 && eye.Peek().At < time - Behind) eye.Dequeue();
        // Sightings older than 0.2 s are gone by now unless only one is left. At 1.30 s this is
        // the first one from 1.10 s on; right after the start, or when the sign has vanished, it
        // is whatever remains.
        aims = eye.Peek().Seen;
        float part = MathF.Min(1, (float)(time - began) / way);
        // The button goes down in the same call in which the hand arrives.
        Input.SetMouse(Vector2.Lerp(from, aims, part), part >= 1);
        if (leads) Input.SetKey(Key.MouseRight, true);
        if (!man.HasBall) Leave(time);
        else if (part >= 1)
        {
            pressed = time;
            foreach (SoccerPlayer? mate in man.ParentTeam!.Players) there[mate!] = Bot.Seen(match.World, mate!.Position);
        }
    }

    private void Wait(Game game, double time)
    {
        float since = (float)(time - pressed);
        Input.SetMouse(aims + slip * MathF.Min(1, since / holds), since < holds);
        // An announced pass target counts first. Otherwise, if his pass is still rolling free, the
        // receiver is the man to whom control has moved.
        SoccerPlayer? to = me!.PassTarget ?? (game.Ball is { HasOwner: false, IsPassed: true, PreviousOwner: { } last } && last == me
            ? game.ControlledPlayer is { } now && now != me ? now : null : null);
        // With no receiver, losing the ball ends the wait at once as "lost"; keeping it for the
        // full second ends it as "nothing".
        if (to == null && me.HasBall && since < Patience) return;
        string what = to == meant ? "to him" : to != null ? "to another" : !me.HasBall ? "lost" : "nothing";
        string kind = isSign ? "number at the edge" : "man";
        if (!Cases.TryGetValue(kind, out List<string>? some)) Cases[kind] = some = [];
        some.Add(what);
        // "lost" appears only in the counts, not among the faults.
        if (what is "to another" or "nothing")
            Faults.Add($"{match.Name}@{pressed:0.0} {kind}, {what}{(to == null ? "" : $" {Vector2.Distance(there[to], there[meant!]):0} pixels off")}, way {way:0.00} s, click {holds:0.00} s, slips {slip.Length():0}{(leads ? ", leads" : "")}");
        Leave(time);
    }

    private void Leave(double time)
    {
        Input.SetMouse(aims, false);
        Input.SetKey(Key.MouseRight, false);
        match.LetUserPlay(true);
        (began, pressed, next) = (-1, -1, time + Pause);
    }

    public static void Tell()
    {
        foreach ((string kind, List<string> some) in Cases)
            Console.WriteLine($"{kind,-20}{some.Count,5} x  " + string.Join(", ", some.GroupBy(s => s).OrderByDescending(g => g.Count()).Select(g => $"{g.Key} {g.Count()}")));
        foreach (string fault in Faults.Take(60)) Console.WriteLine(fault);
    }
}
