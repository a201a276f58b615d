using System.Globalization;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// A user who presses at the hardest moments: when the ball has just changed sides or is about to, during a fall, a slide or a trick, around whistles
/// and kick-offs. Counts presses without a visible answer, and those that do something else than the hints have named. Between two presses the bot
/// plays on, and his device is used for the presses too: keys, buttons on the screen, or the mouse.
/// </summary>
internal sealed class Promises(MatchWatch match)
{
    private enum Press { Pass, Shoot, Special }
    private enum Device { Keys, Buttons, Mouse }

    // Seconds.
    private const float Pause = 0.9f; // between two presses
    private const float LetsGo = 0.05f; // without any key before a press
    private const float AtOnce = 0.1f; // an answer that is seen later seems to be none
    private const float EyesLag = 0.25f; // the user can't have read newer hints than these
    private const float Soon = 0.3f; // a moment is hard for so long
    private const float Later = 0.8f; // until then a second effect of the same press is a surprise
    private const float Flicker = 0.3f; // words that stay no longer can't be read
    private const float Lit = 0.28f; // for which the ring is lit: if it still is, it was lit again
    private const float ShortestPress = 0.05f, LongestPress = 0.25f, Stroke = 0.08f;

    private const float Runs = 1; // units a second
    private const float Duel = 4; // units: with an opponent this close, the ball may change sides at any moment
    private const float StrokeLength = 180; // pixels

    private const string Ring = "ring", Switch = "switch", Late = "late", Stored = "stored";

    private static readonly SortedDictionary<string, List<string>> Cases = [];
    private static readonly List<string> Faults = [];
    private static int presses, unanswered, others, flickers;

    private readonly Random whims = new(int.Parse(match.Name, CultureInfo.InvariantCulture));
    /// <summary>What the hints have named, and since when. The first one is what the user has read.</summary>
    private readonly Queue<(double Since, (bool Passes, bool Shoots) Say)> hints = [];
    private InputState Input => match.World.Input;

    private double next = 3, planned = double.PositiveInfinity, letGo = -1, pressed = -1;
    private (string What, double At) moment = ("", double.NegativeInfinity);
    private string situation = "";
    private (SoccerPlayer? Man, double Since) steered;

    // The press that waits for its answer.
    private Press press;
    private Device device;
    private float holds;
    private Vector2 from, to;
    private SoccerPlayer? me;
    private HashSet<string> before = [];
    private bool read, shown; // the hints named playing the ball: when he decided to press, and when he did
    private bool passesToo;
    private string? answer;
    private readonly List<string> course = [];

    public void Watch(Game game, double time, float dt)
    {
        if (PlayerInputManager.Instance is not { } hands) return;
        bool isOpen = game is { IsPlaying: true, LockedByKickoff: false, State: GameState.Match, IsThrowIn: false };
        SoccerPlayer? man = game.ControlledPlayer;
        if (man != steered.Man) steered = (man, time);
        FollowHints(hands, time, isOpen);
        Notice(game, man, isOpen, time);
        if (pressed >= 0) Follow(game, hands, man, time);
        else if (man is { Type: FieldObjectType.FieldPlayer } && hands.InputEnabled && isOpen) Plan(game, hands, man, time);
        else if (letGo >= 0) Leave(time);
    }

    // ---------------------------------------------------------------- what the user sees

    /// <summary>Whether hints or buttons name playing the ball, for each of the two keys, and not winning it.</summary>
    private (bool Passes, bool Shoots) Read(PlayerInputManager hands)
    {
        if (!hands.IsSwipe) return (hands.PassButton.HasBall, hands.ShootButton.HasBall);
        if (match.World.Ui.Find("control hints") is not { } row) return hints.Count > 0 ? hints.Last().Say : default;
        string[] words = [.. Words(row)];
        return (Names("control_pass", "control_throw", "hint_tap"), Names("control_shoot", "control_kick", "hint_swipe"));

        bool Names(params string[] texts) => Array.Exists(texts, text => words.Contains(Loc.Get(text)));
    }

    private static IEnumerable<string> Words(Widget widget)
    {
        if (!widget.Visible) yield break;
        if (widget is Text text) yield return text.Value;
        foreach (Widget child in widget.Children)
            foreach (string word in Words(child)) yield return word;
    }

    private void FollowHints(PlayerInputManager hands, double time, bool isOpen)
    {
        (bool, bool) now = Read(hands);
        if (hints.Count == 0 || hints.Last().Say != now)
        {
            if (isOpen && hints.Count > 1 && time - hints.Last().Since < Flicker && hints.ElementAt(hints.Count - 2).Say == now) flickers++;
            hints.Enqueue((time, now));
        }
        while (hints.Count > 1 && hints.ElementAt(1).Since < time - EyesLag) hints.Dequeue();
    }

    /// <summary>Everything that he visibly does, and that the marks around him show.</summary>
    private HashSet<string> Sight(Game game, PlayerInputManager hands, SoccerPlayer man)
    {
        AbstractController legs = man.Controller;
        HashSet<string> all = [];
        See(man.IsReleasing, "kicks");
        See(hands.PowerBooster is { IsHidden: false }, "gauge");
        See(legs.IsSpecialMove, "trick");
        See(match.Men.First(m => m.Player == man).Animator.Body.IsPoking, "pokes");
        See(legs.IsTackling || legs.IsSlideFull() || (game.Ball.Owner is { } carrier && legs.IsBarging(carrier)), "tackles");
        See(man.IsFocusing || game.Ball.Owner is SoccerPlayer { Controller.Indicators.IsTacklee: true }, "chases");
        See(legs.IsHurrying, "sprints");
        See(legs.RealAvgSpeed > Runs, "runs");
        See(legs.Indicators is { IsLit: true }, Ring);
        return all;

        void See(bool isSo, string what)
        {
            if (isSo) all.Add(what);
        }
    }

    // ---------------------------------------------------------------- when he presses

    private void Notice(Game game, SoccerPlayer? man, bool isOpen, double time)
    {
        string now = !isOpen || man == null ? "whistle" : game.Ball.Owner is not { } owner ? "free" : owner.ParentTeam == man.ParentTeam ? "ours" : "theirs";
        if (man?.Controller is { } legs) now += legs.IsSlideFull() ? ", slides" : legs.IsOnTheGround ? ", falls" : legs.IsSpecialMove ? ", trick" : "";
        if (now != situation)
        {
            moment = ($"{situation} > {now}", time);
            if (time > next && planned == double.PositiveInfinity) planned = time + whims.NextDouble() * Soon;
        }
        situation = now;
    }

    private void Plan(Game game, PlayerInputManager hands, SoccerPlayer man, double time)
    {
        if (letGo >= 0)
        {
            if (time >= letGo + LetsGo) Begin(game, hands, man, time);
            return;
        }
        if (time < next) return;
        bool isDuel = game.Ball.HasOwner && game.OtherTeam(man.ParentTeam!)!.Players.Min(p => Vector3.Distance(p!.Position, man.Position)) < Duel;
        if (time < planned && whims.NextDouble() > (isDuel ? 0.03 : 0.002)) return;
        match.LetUserPlay(false);
        foreach (Key key in (Key[])[Key.J, Key.K, Key.L, Key.MouseRight]) Input.SetKey(key, false);
        foreach (Press button in Enum.GetValues<Press>()) Input.SetFinger(FingerOf(button), default, false);
        Input.SetMouse(Input.Pointer, false);
        letGo = time;
    }

    private void Begin(Game game, PlayerInputManager hands, SoccerPlayer man, double time)
    {
        (letGo, pressed, me, answer, passesToo) = (-1, time, man, null, false);
        device = !hands.IsSwipe ? Device.Buttons : Input.LastSource == InputSource.Mouse ? Device.Mouse : Device.Keys;
        press = whims.Next(device == Device.Mouse ? 4 : 5) switch { < 2 => Press.Pass, < 4 => Press.Shoot, _ => Press.Special };
        holds = device == Device.Mouse ? Stroke : ShortestPress + (float)whims.NextDouble() * (LongestPress - ShortestPress);
        (read, shown) = press == Press.Pass ? (hints.Peek().Say.Passes, hints.Last().Say.Passes) : (hints.Peek().Say.Shoots, hints.Last().Say.Shoots);
        before = Sight(game, hands, man);
        course.Clear();
        if (device == Device.Mouse) Aim(game, man);
        Put(true, 0);
    }

    /// <summary>A click is for a team-mate in the picture, and a stroke leads to the goal.</summary>
    private void Aim(Game game, SoccerPlayer man)
    {
        SoccerPlayer[] mates = [.. man.ParentTeam!.Players.OfType<SoccerPlayer>()
            .Where(m => m != man && m.Type == FieldObjectType.FieldPlayer && game.Camera.Sees(m.Position))];
        bool isClick = press == Press.Pass && mates.Length > 0;
        from = to = Bot.Seen(match.World, (isClick ? mates[whims.Next(mates.Length)] : man).Position + Vector3.UnitY);
        Vector2 goal = Bot.Seen(match.World, new Vector3(PitchMeasures.HalfLength * man.ParentTeam!.FieldSide.Attack(), 2, 0));
        if (press == Press.Shoot) to = from + Vector2.Normalize(goal - from) * StrokeLength;
    }

    private static int FingerOf(Press button) => 3 + (int)button; // as the bot's

    private void Put(bool down, float since)
    {
        if (device == Device.Keys) Input.SetKey(press switch { Press.Pass => Key.K, Press.Shoot => Key.L, _ => Key.J }, down);
        else if (device == Device.Mouse) Input.SetMouse(Vector2.Lerp(from, to, MathF.Min(1, since / holds)), down);
        else if (match.World.Ui.Find("thumb " + press.ToString().ToLowerInvariant()) is { } button)
            Input.SetFinger(FingerOf(press), match.World.Ui.ToPixel(button.Seen.Center), down);
        else Input.SetFinger(FingerOf(press), default, false);
    }

    // ---------------------------------------------------------------- and what comes of it

    private void Follow(Game game, PlayerInputManager hands, SoccerPlayer? man, double time)
    {
        float since = (float)(time - pressed);
        Put(since < holds, since);
        if (man != null && since < AtOnce + Soon) Look(game, hands, man, since);
        passesToo |= answer == Switch && !read && !shown && man is { IsReleasing: true };
        if (since < Later && game.IsPlaying) return;
        Judge(game);
        Leave(time);
    }

    private void Look(Game game, PlayerInputManager hands, SoccerPlayer man, float since)
    {
        HashSet<string> now = Sight(game, hands, man);
        string seen = $"{(man == me ? "" : "another ")}{string.Join(' ', now)}{(man.HasBall ? " ball" : "")}";
        if (course.Count == 0 || !course[^1].EndsWith($": {seen}", StringComparison.Ordinal))
            course.Add(string.Create(CultureInfo.InvariantCulture, $"{since:0.00}: {seen}"));
        // A mouse button may still begin a stroke, so its answer can't come before it is released.
        float due = AtOnce + (device == Device.Mouse ? holds : 0);
        bool maySayMore = answer == Ring && since <= AtOnce + holds;
        if (answer == null || maySayMore) answer = AnswerOf(game, man, now, since) ?? answer ?? (since > due ? Late : null);
        else if (answer == Late && since is > Lit and < Soon && before.Contains(Ring) && me is { Controller.Indicators.IsLit: true }) answer = Ring;
    }

    /// <returns>The strongest of the visible answers. Null: none yet.</returns>
    private string? AnswerOf(Game game, SoccerPlayer man, HashSet<string> now, float since)
    {
        if (man != me) return Switch;
        if (game.Ball is { HasOwner: false, PreviousOwner: { } last } ball && last == me && ball.SinceKick < since) return "kicks";
        if (man.IsToPlayAtOnce && (now.Contains(Ring) || now.Contains("gauge"))) return Stored;
        now.ExceptWith(before);
        if (device == Device.Mouse) now.ExceptWith(["runs", "sprints"]); // the pointer has led him until then
        return now.FirstOrDefault(static what => what != Ring) ?? (now.Contains(Ring) ? Ring : null);
    }

    private void Judge(Game game)
    {
        string what = answer ?? Late;
        if (what is Ring or Late && press == Press.Pass && pressed - steered.Since < EyesLag) what = Switch; // the ring had moved before he could see that
        bool isUnanswered = what == Late, isSure = read == shown;
        bool plays = what is "kicks" or "gauge" or "pokes" or Stored or Switch; // whoever gets the ball plays it, and the ring goes with it
        bool isOther = passesToo || (!isUnanswered && isSure && press != Press.Special && (read ? !plays : press == Press.Pass && what != Switch));
        if (passesToo) what += ", then a pass";
        presses++;
        if (isUnanswered) unanswered++;
        if (isOther) others++;
        string hint = isSure ? read ? "play" : "win" : read ? "play > win" : "win > play";
        string key = $"{press,-8} hint: {hint,-11}";
        if (!Cases.TryGetValue(key, out List<string>? some)) Cases[key] = some = [];
        some.Add(what);
        if (isUnanswered || isOther)
            Faults.Add(string.Create(CultureInfo.InvariantCulture, $"{match.Name}@{pressed:0.00} {key}: {what}; {(pressed - moment.At < Soon ? moment.What : situation)}, ")
                + string.Create(CultureInfo.InvariantCulture, $"{Vector3.Distance(me!.Position, game.Ball.Position):0} units from the ball, held {holds:0.00} s; {string.Join(" > ", course)}"));
    }

    private void Leave(double time)
    {
        if (pressed >= 0) Put(false, holds);
        match.LetUserPlay(true);
        (pressed, letGo, planned, next) = (-1, -1, double.PositiveInfinity, time + Pause);
    }

    public static void Tell()
    {
        Console.WriteLine($"{presses} presses, {unanswered} without an answer at once, {others} that did something else than the hints named; {flickers} hints flickered");
        foreach ((string key, List<string> some) in Cases)
            Console.WriteLine($"  {key}{some.Count,4} x  " + string.Join(", ", some.CountBy(s => s).OrderByDescending(s => s.Value).Select(s => $"{s.Key} {s.Value}")));
        foreach (string fault in Faults.Take(60)) Console.WriteLine(fault);
    }
}
