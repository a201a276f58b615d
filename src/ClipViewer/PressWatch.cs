/*
 * Measures how long the game takes to show a visible answer to an input. Watch drives a small
 * state machine and expects growing times: Begin first silences the bot and sets isQuiet, and on a
 * later call makes the press and sets pressed. GoOn then compares what is visible with what was
 * visible at the press, until an answer comes or the waiting time is over. Leave lets go of the
 * inputs, wakes the bot and sets the time of the next attempt. Results gather in the static Cases,
 * which the instances share and Tell prints.
 */
using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Players;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// Presses at bad moments, in the middle of a trick, a turn, a stumble or a first touch, and waits for what one can see of it. Between two
/// presses a pretended user plays on.
/// </summary>
internal sealed class PressWatch(MatchWatch match)
{
    /// <summary>
    /// Begin draws a press with whims.Next(5) and a device with whims.Next(3), so a new member
    /// needs a larger number there. The order is that of the rows and columns in Buttons, and the
    /// first letter of the device ends up in the printed examples.
    /// </summary>
    private enum Press { Pass, Shoot, Trick, Sprint, Turn }
    private enum Device { Keys, Gamepad, Mouse }

    /// <summary>Seconds between two presses, of a tap, of a press that is held, and after which nobody takes anything for its answer.</summary>
    private const float Pause = 0.8f, Tap = 0.08f, Hold = 0.5f, Longest = 1.2f, Patience = 2.5f;
    /// <summary>Cosine and units a second: he runs where he shall.</summary>
    private const float ThatWay = 0.75f, Step = 2.5f;

    /// <summary>
    /// Rows follow Press and columns follow Device. Turn has no row, so Down and GoOn must deal
    /// with it before they index.
    /// </summary>
    private static readonly Key[][] Buttons =
        [[Key.K, Key.PadA, Key.K], [Key.L, Key.PadB, Key.L], [Key.J, Key.PadRightTrigger, Key.MouseRight], [Key.LeftShift, Key.PadRightTrigger, Key.LeftShift]];

    private static readonly SortedDictionary<string, List<(string What, float After, string When)>> Cases = [];
    /// <summary>
    /// Seeded with the match's name, which must therefore be a whole number. The same name gives
    /// the same row of draws, and one more draw anywhere shifts those after it.
    /// </summary>
    private readonly Random whims = new(int.Parse(match.Name));

    /// <summary>
    /// Times on the clock that Watch is given. A negative pressed means that no press is under way,
    /// and next = 3 keeps the first three seconds free.
    /// </summary>
    private double next = 3, pressed = -1, hadBall, gotBall, rivalHadBall;
    private string? moment;
    private Press press;
    private Device device;
    /// <summary>
    /// The man who was steered at the press, while steered is the one of the latest call. GoOn sees
    /// from the difference that control has moved to somebody else.
    /// </summary>
    private SoccerPlayer? me;
    private Vector3 wayThere, lastPlace;
    private Vector2 from, to;
    private SoccerPlayer? steered;
    private string before = "";

    public void Watch(Game game, double now, float dt)
    {
        // When play stops during a press, it is given up through Leave and not counted, since only
        // GoOn adds to Cases. The bot must be woken here as well, or it would stay off.
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } man }
            || PlayerInputManager.Instance is not { InputEnabled: true })
        {
            if (pressed >= 0 || isQuiet) Leave(now);
            return;
        }
        // After a change of man lastPlace belongs to the other one, and the distance between the
        // two would look like a huge speed. So the first call for a new man takes zero.
        Vector3 run = man == steered ? (man.Position - lastPlace).Flat() / dt : default;
        if (man != steered) gotBall = now;
        (steered, lastPlace) = (man, man.Position);
        // gotBall holds the last time without the ball and hadBall the last time with it. Thus now
        // - gotBall is how long he has had it, and now - hadBall how long ago he lost it.
        if (!man.HasBall) gotBall = now; else hadBall = now;
        if (game.Ball.Owner is { } owner && owner.ParentTeam != man.ParentTeam) rivalHadBall = now;
        if (pressed >= 0) GoOn(game, man, run, now);
        else if (now > next) Begin(game, man, now);
        else if (now > playsTrick)
        {
            // Plays the preparatory trick: J goes down at playsTrick and up once Tap has passed.
            // Infinity then keeps this branch from running again.
            match.World.Input.SetKey(Key.J, true);
            if (now > playsTrick + Tap)
            {
                match.World.Input.SetKey(Key.J, false);
                playsTrick = double.PositiveInfinity;
            }
        }
    }

    /// <summary>
    /// Names the situation; the first test that fits wins, so a man who stumbles within 0.15 s of
    /// getting the ball is "ball, stumbles" and not "first touch". Often, GoOn and Tell compare
    /// these very texts, so a changed wording must be changed there too.
    /// </summary>
    private string Moment(Game game, SoccerPlayer man, double now)
    {
        var legs = (NewPlayerController)man.Controller;
        if (man.HasBall)
            return man.IsReleasing ? "kicks" : legs.IsSpecialMove ? "trick" : legs.IsStaggerFallFull || legs.IsOnTheGround ? "ball, stumbles"
                : legs.IsTackling ? "ball, leg out" : now - gotBall < 0.15 ? "first touch" : legs.IsInPivotFull ? "ball, turns" : "ball, runs";
        if (legs.IsSlideFull()) return "slides";
        if (legs.IsStaggerFallFull || legs.IsOnTheGround) return "stumbles";
        if (legs.IsTackling) return "tackles";
        if (game.Ball.Owner is { } owner)
            return owner.ParentTeam == man.ParentTeam ? "mate has it" : owner.Type == FieldObjectType.Goalkeeper ? "their keeper has it"
                : now - hadBall < 0.3 ? "just lost" : Vector3.Distance(owner.Position, man.Position) < 6 ? "beside carrier" : "defends";
        return now - hadBall < 0.3 ? "just kicked" : !PlayerInputManager.Instance!.IsForNextTouch ? "free ball"
            : game.Ball is { IsPassed: true, WasReflected: false, PreviousOwner: { } passer } && passer.ParentTeam == man.ParentTeam ? "pass comes" : "ball comes";
    }

    /// <summary>Waits for a moment worth a press, or plays a trick to have one; then the pretended user takes his hands off the keys.</summary>
    private void Begin(Game game, SoccerPlayer man, double now)
    {
        if (isQuiet)
        {
            // The press may fall due while J is still down from the trick: next can be as early as
            // 0.10 s after the silence began, but J goes up only after 0.13 s. Without this a new
            // trick press would not be a fresh one.
            match.World.Input.SetKey(Key.J, false);
            isQuiet = false;
            (moment, me, pressed) = (Moment(game, man, now), man, now);
            (press, device) = ((Press)whims.Next(5), (Device)whims.Next(3));
            // Down turns a mouse press other than Turn and Trick into a click or a swipe, so a
            // sprint would come out as a shot. It is made with the keyboard instead.
            if (device == Device.Mouse && (press == Press.Sprint || (press == Press.Trick && !man.HasBall))) device = Device.Keys;
            // What is already visible now can't count as an answer later.
            before = What(game, man);
            Down(game, man);
            return;
        }
        string comes = Moment(game, man, now);
        // Drawn anew at each call, so rare moments get a high chance and long ones a low one. With
        // 0.03 a press comes after some 33 calls on average, with 0.2 after 5.
        if (whims.NextDouble() > Often(comes)) return;
        Quiet();
        isQuiet = true;
        // The gap lets the game see the keys up before one goes down again.
        next = now + LetsGo;
        if (comes != "ball, runs" || whims.NextDouble() < 0.4) return;
        // The press comes 0.10 to 0.80 s after the silence began and the trick starts after 0.05
        // s, so presses fall on different stages of the trick.
        next += LetsGo + whims.NextDouble() * 0.7;
        playsTrick = now + LetsGo;
    }

    private const double LetsGo = 0.05;
    private double playsTrick = double.PositiveInfinity;
    private bool isQuiet;

    private static double Often(string moment) => moment switch
    {
        "ball, runs" => 0.03,
        "defends" or "free ball" => 0.01,
        "mate has it" or "their keeper has it" => 0.002,
        "beside carrier" or "ball comes" or "pass comes" => 0.04,
        _ => 0.2,
    };

    /// <summary>
    /// The bot has to be off first, or it could go on setting keys during the measurement. Only J,
    /// K and L are let go; sprint and arrow keys stay as they are, so he may run on. Leave is the
    /// counterpart.
    /// </summary>
    private void Quiet()
    {
        if (match.World.First<Bot>() is { } bot) bot.Enabled = false;
        foreach (Key key in (Key[])[Key.J, Key.K, Key.L]) match.World.Input.SetKey(key, false);
    }

    /// <summary>
    /// Makes the chosen press and notes what GoOn needs to judge it: wayThere for a turn, from and
    /// to for the mouse.
    /// </summary>
    private void Down(Game game, SoccerPlayer man)
    {
        InputState input = match.World.Input;
        if (press == Press.Turn)
        {
            Vector3 ahead = man.Object.Forward;
            wayThere = Vector3.Transform(ahead, Mathx.Turn(whims.Next(2) == 0 ? 90 : 180));
            // Near the edge a way that leads outwards is mirrored: at Z = 55 a wayThere.Z of 0.8
            // gives a positive product and becomes -0.8. Otherwise he would be sent off the pitch.
            if (MathF.Abs(man.Position.Z) > 50 && wayThere.Z * man.Position.Z > 0) wayThere.Z *= -1;
            if (MathF.Abs(man.Position.X) > 85 && wayThere.X * man.Position.X > 0) wayThere.X *= -1;
            Vector2 push = StickView.Towards(match.World, wayThere);
            if (device == Device.Gamepad) input.SetStick(push);
            else if (device == Device.Mouse)
            {
                Vector2 feet = Pixel(man.Position);
                // Arrow keys still down from before would steer along with the mouse.
                Arrows(default);
                input.SetMouse(feet + push * 150, false);
                input.SetKey(Key.MouseRight, true);
            }
            else
            {
                Arrows(push);
                // Arrow keys know eight directions, so the wanted way is replaced by the one they
                // really give. GoOn would otherwise measure him against a direction he can't be
                // sent in.
                wayThere = StickView.OnPitch(match.World, new Vector3(Pushed(push), 0));
            }
            return;
        }
        if (device != Device.Mouse || press == Press.Trick)
        {
            input.SetKey(Buttons[(int)press][(int)device], true);
            return;
        }
        // Takes the visible mate whose distance is closest to 15: of 9, 17 and 30 it is 17. With
        // nobody in sight it is the man himself.
        SoccerPlayer mate = man.ParentTeam!.Players.OfType<SoccerPlayer>().Where(m => m != man && m.Type == FieldObjectType.FieldPlayer && game.Camera.Sees(m.Position))
            .MinBy(m => MathF.Abs(Vector3.Distance(m.Position, man.Position) - 15)) ?? man;
        Vector3 goal = new(PitchMeasures.HalfLength * man.ParentTeam!.FieldSide.Attack(), 2, 0);
        from = Pixel(press == Press.Pass ? mate.Position + Vector3.UnitY * 1.5f : man.Position);
        // A pass is a click on one spot, so both ends are equal; a shot is a swipe of 220 pixels
        // towards the goal, before GoOn moves the pointer along it.
        to = press == Press.Pass ? from : from + Vector2.Normalize(Pixel(goal) - from) * 220;
        input.SetMouse(from, true);
    }

    /// <summary>
    /// Places outside the picture are pulled in, so that the pointer stays within the window: at
    /// 1280 by 720, X lies within 20 to 1260 and Y within 20 to 610.
    /// </summary>
    private Vector2 Pixel(Vector3 place)
    {
        Vector3 at = match.World.Stage.Camera!.WorldToScreen(place);
        return Vector2.Clamp(new Vector2(at.X, at.Y), new Vector2(20), match.World.Input.ScreenSize - new Vector2(20, 110));
    }

    /// <summary>
    /// Rounds a push of length 1 to the nearest of eight directions; 0.383 is the sine of 22.5
    /// degrees, half a sector. (0.9, 0.3) becomes (1, 0), and (0.8, 0.6) becomes (0.71, 0.71). A
    /// zero push must not come here, as it can't be normalised; Arrows catches it.
    /// </summary>
    private static Vector2 Pushed(Vector2 push)
    {
        const float eighth = 0.383f;
        return Vector2.Normalize(new(push.X > eighth ? 1 : push.X < -eighth ? -1 : 0, push.Y > eighth ? 1 : push.Y < -eighth ? -1 : 0));
    }

    /// <summary>
    /// Sets the four keys each time, so earlier directions are released too, and a default push
    /// lets go of them all.
    /// </summary>
    private void Arrows(Vector2 push)
    {
        Vector2 eight = push == default ? default : Pushed(push);
        InputState input = match.World.Input;
        input.SetKey(Key.Right, eight.X > 0);
        input.SetKey(Key.Left, eight.X < 0);
        input.SetKey(Key.Up, eight.Y > 0);
        input.SetKey(Key.Down, eight.Y < 0);
    }

    /// <summary>What one sees of him.</summary>
    private string What(Game game, SoccerPlayer man)
    {
        // The first match wins below, and an empty text means that nothing special is to be seen.
        // The man has to be among match.Men, or First throws.
        string body = match.Men.First(m => m.Player == man).Animator.Body.IsPoking ? "pokes" : "";
        return man.IsReleasing ? "kicks" : man.Controller.IsSpecialMove ? "trick" : man.Controller.IsOnTheGround ? "slides"
            : man.State == PlayerState.Tackling ? "tackles" : body.Length > 0 ? body
            : man.Controller.IsHurrying ? "sprints" : man.IsFocusing ? "chases" : "";
    }

    private void GoOn(Game game, SoccerPlayer man, Vector3 run, double now)
    {
        float since = (float)(now - pressed);
        bool holds = press is Press.Sprint or Press.Turn;
        // The swipe takes Tap seconds: after 0.04 s the pointer is halfway. The extra 0.05 s is
        // there for a call that reports the button up at the end point. Keys are let go after Tap
        // in the other branch, while sprint and turn stay down until Leave.
        if (device == Device.Mouse && press is Press.Pass or Press.Shoot && since < Tap + 0.05f)
        {
            float part = press == Press.Pass ? 0 : MathF.Min(1, since / Tap);
            match.World.Input.SetMouse(Vector2.Lerp(from, to, part), since < Tap);
        }
        else if (!holds && since >= Tap && device != Device.Mouse || press == Press.Trick && since >= Tap)
            match.World.Input.SetKey(Buttons[(int)press][(int)device], false);
        if (Environment.GetEnvironmentVariable("TRACE") is { } trace && trace == $"{match.Name}@{pressed:0.00}")
        {
            var l = (NewPlayerController)man.Controller;
            Man m = match.Men.First(x => x.Player == man);
            Console.WriteLine($"{since:0.000} {moment} {press} {device} {m.Name} {m.State} locked={man.IsLocked} st={man.State} ball={man.HasBall} owner={(game.Ball.Owner == null ? "-" : game.Ball.Owner.ParentTeam == man.ParentTeam ? "ours" : "theirs")} v={run.Length():0.0} dir={(run.Length() > 0.5 ? Vector3.Dot(run.Normalized(), wayThere.Normalized()) : 0):0.00} face={Vector3.Dot(man.Object.Forward, wayThere.Normalized()):0.00} sp={l.Speed:0.00} pivot={l.IsInPivotFull} trick={l.IsTrickFull} stag={l.IsStaggerFallFull} lockball={l.IsLockedOnBall} focus={man.IsFocusing} sprint={l.IsHurrying} bally={game.Ball.Position.Y:0.0} d={Vector3.Distance(game.Ball.Position, man.Position):0.0}");
        }
        string what = What(game, man);
        // A turn is judged by speed and direction alone, with a cosine of 0.75 allowing about 41
        // degrees. For the others a change of man counts first, then a new visible action. A
        // sprint is no answer to a pass or shot, and answers a trick press only after 0.13 s. A
        // sprint press while he already sprints is answered at once.
        string? answer = press switch
        {
            Press.Turn => run.Length() > Step && Vector3.Dot(run.Normalized(), wayThere.Normalized()) > ThatWay ? "runs there" : null,
            _ when man != me => "ring",
            _ when what is not "" && what != before && !(what == "sprints" && press != Press.Sprint && (press != Press.Trick || since < Tap + 0.05f)) => what,
            _ when game.Ball is { HasOwner: false, IsPassed: true } ball && ball.PreviousOwner == me && before != "kicks" && ball.SinceKick < since => "plays it",
            _ when before == "sprints" && press == Press.Sprint => "sprints",
            _ => null,
        };
        // The Turn arm above ends the switch even with null, so the change of man has to be tested
        // again for it.
        if (man != me && press == Press.Turn) answer = "ring";
        // Once the old action has ended, the same action seen again is a new one and may count as
        // the answer.
        if (what == "" && before != "" && press != Press.Turn) before = "";
        // If the ball was free at the press and the opponents get it first, the press has lost its
        // purpose, and waiting on would record a false "nothing".
        if (answer == null && me!.HasBall == false && game.Ball.Owner is { } taker && taker.ParentTeam != me.ParentTeam && moment is "ball comes" or "pass comes" or "just kicked" or "free ball" && !holds)
            answer = "they have it";
        if (answer == null && since < (holds ? Longest : Patience)) return;
        // The padding puts the moment first and the press last, so the sorted cases stand together
        // by moment. Tell relies on this with StartsWith and EndsWith.
        string key = $"{moment,-20}{press}";
        if (!Cases.TryGetValue(key, out var some)) Cases[key] = some = [];
        some.Add((answer ?? "nothing", since, $"{match.Name}@{pressed:0.00}{device.ToString()[0]}{(man.HasBall ? "" : "-")}"));
        Leave(now);
    }

    /// <summary>
    /// Ends a press or a silence from any state. It releases everything that any device may have
    /// pressed, whichever was used, so nothing leaks into the bot's play, and then blocks new
    /// attempts for Pause seconds.
    /// </summary>
    private void Leave(double now)
    {
        InputState input = match.World.Input;
        input.SetMouse(to, false);
        input.SetStick(default);
        foreach (Key[] keys in Buttons) foreach (Key key in keys) input.SetKey(key, false);
        Arrows(default);
        if (match.World.First<Bot>() is { } bot) bot.Enabled = true;
        (pressed, next, isQuiet, playsTrick) = (-1, now + Pause, false, double.PositiveInfinity);
    }

    public static void Tell()
    {
        int all = Cases.Values.Sum(c => c.Count), nothing = Cases.Values.Sum(c => c.Count(a => a.What == "nothing"));
        Console.WriteLine($"{all} presses, {nothing} without an answer within {Longest} s");
        foreach ((string key, var some) in Cases)
        {
            // Unanswered presses have no true time and are left out. In the sorted times the
            // middle one and the one at nine tenths are printed: of ten, those at index 5 and 9.
            float[] times = [.. some.Where(s => s.What != "nothing").Select(s => s.After * 1000).Order()];
            string how = string.Join(", ", some.GroupBy(s => s.What).OrderByDescending(g => g.Count()).Select(g => $"{g.Key} {g.Count()}"));
            string late = times.Length == 0 ? "" : $"{times[times.Length / 2]:0} ms, one in ten {times[times.Length * 9 / 10]:0}";
            // At most nine examples follow in brackets: unanswered presses, tackles while a pass
            // came, and the three slowest turns.
            Console.WriteLine($"  {key,-28}{some.Count,4} x  {late,-26} {how}"
                + $"  [{string.Join(' ', some.Where(s => s.What == "nothing" || (key.StartsWith("pass comes", StringComparison.Ordinal) && s.What == "tackles")).Concat(key.EndsWith("Turn", StringComparison.Ordinal) ? some.OrderByDescending(s => s.After).Take(3) : []).Take(9).Select(s => s.When))}]");
        }
    }
}
