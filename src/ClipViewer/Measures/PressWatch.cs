using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Presses keys at bad moments, such as during a trick, a turn, a stumble or a first touch, and measures the time until a visible reaction. Between
/// two presses the bot plays on.
/// </summary>
internal sealed class PressWatch(MatchWatch match)
{
    private enum Press { Pass, Shoot, Trick, Sprint, Turn }
    private enum Device { Keys, Gamepad, Mouse, Finger }

    private const float Pause = 0.8f; // seconds between two presses
    private const float LetsGo = 0.05f; // seconds without any key before a press
    private const float Tap = 0.08f; // seconds of a short press
    private const float Longest = 1.2f; // seconds to wait for the reaction to a held key
    private const float Patience = 2.5f; // the same for a press that may wait for the ball
    private const float LongestTrick = 0.7f;
    /// <summary>Seconds that he stretches out a leg for the ball. If it takes longer, it is a second attempt.</summary>
    private const float LegOut = 0.45f;
    /// <summary>Units between the player and the mouse pointer that leads him.</summary>
    private const float Ahead = 20;
    // He runs where he should.
    private const float ThatWay = 0.75f; // cosine of the angle
    private const float Step = 2.5f; // units per second
    private const string Nothing = "nothing", TheyHaveIt = "they have it", RingAgain = "ring again", WrongMan = "ring to a wrong man";

    /// <summary>By press and device.</summary>
    private static readonly Key[][] Buttons =
    [
        [Key.K, Key.PadA], [Key.L, Key.PadB], [Key.J, Key.PadRightTrigger, Key.MouseRight], [Key.LeftShift, Key.PadRightTrigger],
    ];

    private static readonly SortedDictionary<string, List<(string What, float After)>> Cases = [];

    private readonly Random whims = new(int.Parse(match.Name));
    private InputState Input => match.World.Input;

    private double next = 3, tricksAt = double.PositiveInfinity, pressed = -1, hadBall, withoutBall;
    /// <summary>All keys are released, and the press comes next.</summary>
    private bool isReady;
    private (Press Press, Device Device, string Moment) now;
    private SoccerPlayer? me, steered;
    /// <summary>The user's player who reaches a free ball first, if no opponent is faster.</summary>
    private SoccerPlayer? soonest;
    private Vector3 lastPlace, wayThere;
    /// <summary>Direction of stick or arrows. If the camera changes, for example after a corner, the same direction leads elsewhere.</summary>
    private Vector2 push;
    private Vector2 from, to;
    private string before = "";
    /// <summary>The ring was already closing in on him, so it isn't a reaction to the press.</summary>
    private bool wasComing;
    /// <summary>Seconds until the ring confirmed the press, whatever happened later.</summary>
    private float? heard;
    /// <summary>What he was doing while the press waited for a reaction.</summary>
    private readonly List<string> course = [];

    public void Watch(Game game, double time, float dt)
    {
        bool isOpen = game is { IsPlaying: true, LockedByKickoff: false, State: GameState.Match, IsThrowIn: false };
        if (!(isOpen || IsTheirRestart(game)) || game.ControlledPlayer is not { Type: FieldObjectType.FieldPlayer } man
            || PlayerInputManager.Instance is not { InputEnabled: true })
        {
            if (pressed >= 0 || isReady) Leave(time);
            return;
        }
        Vector3 run = man == steered ? (man.Position - lastPlace).Flat() / dt : default;
        if (man != steered || !man.HasBall) withoutBall = time;
        if (man.HasBall) hadBall = time;
        (steered, lastPlace) = (man, man.Position);
        if (pressed >= 0) WaitForAnswer(game, man, run, time);
        else if (time > tricksAt)
        {
            Input.SetKey(Key.J, time < tricksAt + Tap);
            if (time >= tricksAt + Tap) tricksAt = double.PositiveInfinity;
        }
        else if (time > next) Begin(game, man, time);
    }

    // ---------------------------------------------------------------- when

    /// <summary>The opponents are about to bring the ball back. The user can do nothing yet, but wants to see that his press was noticed.</summary>
    private static bool IsTheirRestart(Game game) =>
        (game.IsThrowIn || game.IsKickIn || game.State == GameState.Corner) && game.Ball.Owner is { ParentTeam.IsPlayerControlled: false };

    private string Moment(Game game, SoccerPlayer man, double time)
    {
        if (IsTheirRestart(game)) return "their restart";
        var legs = (NewPlayerController)man.Controller;
        bool isDown = legs.IsStaggerFallFull || legs.IsOnTheGround;
        if (man.HasBall)
            return man.IsReleasing ? "kicks" : legs.IsSpecialMove ? "trick" : isDown ? "ball, stumbles" : legs.IsTackling ? "ball, leg out"
                : time - withoutBall < 0.15 ? "first touch" : legs.IsInPivotFull ? "ball, turns" : "ball, runs";
        if (legs.IsSlideFull()) return "slides";
        if (isDown) return "stumbles";
        if (legs.IsTackling) return "tackles";
        if (game.Ball.Owner is { } owner)
            return owner.ParentTeam == man.ParentTeam || owner.Type == FieldObjectType.Goalkeeper ? "nothing to do"
                : Vector3.Distance(owner.Position, man.Position) < 6 ? "beside carrier" : "defends";
        return time - hadBall < 0.3 ? "just kicked" : !PlayerInputManager.Instance!.IsForNextTouch ? "free ball"
            : game.Ball is { IsPassed: true, WasReflected: false, PreviousOwner: { } passer } && passer.ParentTeam == man.ParentTeam
                ? "pass comes" : "ball comes";
    }

    /// <summary>Makes presses in rare moments as frequent as in common ones.</summary>
    private static double Often(string moment) => moment switch
    {
        "nothing to do" => 0,
        "defends" or "free ball" => 0.01,
        "ball, runs" or "beside carrier" or "ball comes" or "pass comes" => 0.04,
        _ => 0.2,
    };

    private void Begin(Game game, SoccerPlayer man, double time)
    {
        string moment = Moment(game, man, time);
        if (isReady)
        {
            (isReady, me, pressed, before) = (false, man, time, What(man));
            (heard, wasComing) = (null, man.Controller.Indicators is { IsComing: true });
            PlayerInputManager hands = PlayerInputManager.Instance!;
            (SoccerPlayer? first, float after) = game.Ball.HasOwner ? default : hands.FirstOf(man.ParentTeam);
            soonest = first != null && after < hands.FirstOf(game.OtherTeam(man.ParentTeam!)).After ? first : null;
            course.Clear();
            var device = (Device)whims.Next(4);
            var press = (Press)whims.Next(5);
            if (device == Device.Finger && press is not (Press.Pass or Press.Shoot)) device = Device.Keys; // only these have gestures
            if (device == Device.Mouse && (press == Press.Sprint || (press == Press.Trick && !man.HasBall))) device = Device.Keys;
            now = (press, device, moment);
            if (press == Press.Turn) PushAside(game, man); else GoDown(game, man);
            return;
        }
        if (whims.NextDouble() > Often(moment)) return;
        match.LetUserPlay(false);
        foreach (Key key in (Key[])[Key.J, Key.K, Key.L, Key.MouseRight]) Input.SetKey(key, false);
        Input.SetMouse(Input.Pointer, false);
        (isReady, next) = (true, time + LetsGo);
        if (moment != "ball, runs" || whims.NextDouble() < 0.4) return;
        tricksAt = next; // tricks are too short to meet one by chance
        next += Tap + whims.NextDouble() * LongestTrick;
    }

    // ---------------------------------------------------------------- what

    private void GoDown(Game game, SoccerPlayer man)
    {
        (Press press, Device device, _) = now;
        if (device < Device.Mouse || press == Press.Trick)
        {
            Input.SetKey(Buttons[(int)press][(int)device], true);
            return;
        }
        const float usualPass = 15, flick = 220;
        SoccerPlayer mate = man.ParentTeam!.Players.OfType<SoccerPlayer>()
            .Where(m => m != man && m.Type == FieldObjectType.FieldPlayer && game.Camera.Sees(m.Position))
            .MinBy(m => MathF.Abs(Vector3.Distance(m.Position, man.Position) - usualPass)) ?? man;
        from = Pixel((press == Press.Pass ? mate : man).Position + Vector3.UnitY);
        Vector2 goal = Pixel(new Vector3(PitchMeasures.HalfLength * man.ParentTeam!.FieldSide.Attack(), 2, 0));
        to = press == Press.Pass ? from : from + Vector2.Normalize(goal - from) * flick;
        Point(from, true);
    }

    private void Point(Vector2 at, bool down)
    {
        if (now.Device == Device.Finger) Input.SetFinger(1, at, down); else Input.SetMouse(at, down);
    }

    /// <summary>A quarter or half turn away from where he faces, but not off the pitch.</summary>
    private void PushAside(Game game, SoccerPlayer man)
    {
        const float room = 14;
        wayThere = Vector3.Transform(man.Object.Forward, Mathx.Turn(whims.Next(2) == 0 ? 90 : 180));
        if (MathF.Abs(man.Position.Z) > PitchMeasures.HalfWidth - room && wayThere.Z * man.Position.Z > 0) wayThere.Z *= -1;
        if (MathF.Abs(man.Position.X) > PitchMeasures.HalfLength - room && wayThere.X * man.Position.X > 0) wayThere.X *= -1;
        push = StickView.Towards(match.World, wayThere);
        if (now.Device == Device.Mouse && !game.Camera.Sees(man.Position + wayThere * Ahead)) now.Device = Device.Keys; // outside the window
        if (now.Device != Device.Keys) Bot.PressArrows(Input, default);
        if (now.Device == Device.Gamepad) Input.SetStick(push);
        else if (now.Device == Device.Mouse) Input.SetKey(Key.MouseRight, true);
        else
        {
            push = new Vector2(MathF.Round(push.X), MathF.Round(push.Y)); // the nearest of eight directions
            Bot.PressArrows(Input, push);
        }
    }

    private Vector2 Pixel(Vector3 place) => Bot.Seen(match.World, place);

    // ---------------------------------------------------------------- and what comes of it

    /// <summary>What he is visibly doing.</summary>
    private string What(SoccerPlayer man) => man.IsReleasing ? "kicks" : man.Controller.IsSpecialMove ? "trick"
        : man.Controller.IsOnTheGround ? "slides" : man.State == PlayerState.Tackling ? "tackles"
        : match.Men.First(m => m.Player == man).Animator.Body.IsPoking ? "pokes"
        : match.World.First<Game>()?.Ball.Owner is { } carrier && man.Controller.IsBarging(carrier) ? "barges"
        : man.Controller.IsHurrying ? "sprints" : man.IsFocusing ? "chases" : "";

    private void WaitForAnswer(Game game, SoccerPlayer man, Vector3 run, double time)
    {
        float since = (float)(time - pressed);
        MoveHand(man, since);
        Note(game, man, run, time);
        WatchRing(man, since);
        string? answer = AnswerOf(game, man, run, since);
        if (heard != null && since >= Longest) answer ??= RingAgain;
        bool mayWait = !IsHeld || now.Moment is "ball comes" or "pass comes" or "just kicked"; // with the ball, the stick then says where he goes
        if (answer == null && since < (mayWait ? Patience : Longest)) return;
        string key = $"{now.Moment,-20}{now.Press}";
        if (!Cases.TryGetValue(key, out List<(string, float)>? some)) Cases[key] = some = [];
        some.Add((answer ?? Nothing, heard ?? since));
        if (answer is null or WrongMan)
            Console.WriteLine($"{match.Name}@{pressed:0.0} {now.Device} {now.Press}: {string.Join(" > ", course)}");
        Leave(time);
    }

    private bool IsHeld => now.Press is Press.Sprint or Press.Turn;

    /// <summary>Continues a swipe, keeps pointing in the same direction, or releases.</summary>
    private void MoveHand(SoccerPlayer man, float since)
    {
        (Press press, Device device, _) = now;
        if (device >= Device.Mouse && press is Press.Pass or Press.Shoot) Point(Vector2.Lerp(from, to, MathF.Min(1, since / Tap)), since < Tap);
        else if (press == Press.Turn && device == Device.Mouse) Input.SetMouse(Pixel(man.Position + wayThere * Ahead), false);
        else if (press == Press.Turn) wayThere = StickView.OnPitch(match.World, new Vector3(push, 0));
        else if (!IsHeld && since >= Tap) Input.SetKey(Buttons[(int)press][(int)device], false);
    }

    /// <summary>If the ring closes in again around the same player, the press was noticed.</summary>
    private void WatchRing(SoccerPlayer man, float since)
    {
        bool comes = man.Controller.Indicators is { IsComing: true };
        if (comes && !wasComing) heard ??= since;
        else if (comes && since > TackleIndicators.Comes - LetsGo) heard ??= 0; // it was already closing in, and started again
        wasComing = comes;
    }

    /// <returns>The visible reaction to the press. Null: none yet.</returns>
    private string? AnswerOf(Game game, SoccerPlayer man, Vector3 run, float since)
    {
        (Press press, Device device, string moment) = now;
        string what = What(man);
        if (what == "" || (what == "pokes" && since > LegOut)) before = "";
        if (man != me)
        {
            // A click chooses the player that it hits, and a pass in progress takes the ring along.
            bool isWrong = press == Press.Pass && device < Device.Mouse && soonest != null && man != soonest && !man.Controller.IsLockedOnBall;
            return isWrong ? WrongMan : "ring";
        }
        if (press == Press.Pass && heard != null && !PlayerInputManager.Instance!.IsForNextTouch) return RingAgain;
        if (press == Press.Turn)
            return run.Length() > Step && Vector3.Dot(run.Normalized(), wayThere.Normalized()) > ThatWay ? "runs there" : null;
        bool sprintCounts = press == Press.Sprint || (press is Press.Trick or Press.Shoot && since > Tap + LetsGo && what != before);
        if (what == "sprints" ? sprintCounts : what != before) return what;
        if (game.Ball is { HasOwner: false, PreviousOwner: { } last } ball && last == me && ball.SinceKick < since) return "plays it";
        bool isLost = !IsHeld && moment is "ball comes" or "pass comes" or "just kicked" or "free ball"
            && game.Ball.Owner is { } taker && taker.ParentTeam != man.ParentTeam;
        return isLost ? TheyHaveIt : null;
    }

    private void Note(Game game, SoccerPlayer man, Vector3 run, double time)
    {
        string moment = Moment(game, man, time);
        if (course.Count > 0 && course[^1].EndsWith(moment, StringComparison.Ordinal)) return;
        string off = now.Press == Press.Turn ? $"{run.Length():0}/s {Mathx.Angle(run, wayThere):0} off, " : "";
        course.Add($"{time - pressed:0.00} {off}{moment}");
    }

    private void Leave(double time)
    {
        Point(to, false);
        Input.SetStick(default);
        foreach (Key[] keys in Buttons)
            foreach (Key key in keys) Input.SetKey(key, false);
        Bot.PressArrows(Input, default);
        match.LetUserPlay(true);
        (pressed, next, isReady, tricksAt) = (-1, time + Pause, false, double.PositiveInfinity);
    }

    public static void Tell()
    {
        Console.WriteLine($"{Cases.Values.Sum(c => c.Count)} presses, {Cases.Values.Sum(c => c.Count(a => a.What == Nothing))} without an answer");
        foreach ((string key, List<(string What, float After)> some) in Cases)
        {
            float[] times = [.. some.Where(s => s.What != Nothing).Select(s => s.After * 1000).Order()];
            string soon = times.Length == 0 ? "" : $"{times[times.Length / 2]:0} ms, one in ten {times[times.Length * 9 / 10]:0}";
            string what = string.Join(", ", some.GroupBy(s => s.What).OrderByDescending(g => g.Count()).Select(g => $"{g.Key} {g.Count()}"));
            Console.WriteLine($"  {key,-28}{some.Count,4} x  {soon,-26} {what}");
        }
    }
}
