using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Pitch.Teams;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Whether the user controls the team-mate who reaches a loose ball first, and early enough to react.</summary>
internal sealed class Steering(string match)
{
    private const float Shortest = 0.3f; // seconds; shorter ways don't matter
    private const float Alike = 0.25f; // seconds; a smaller difference isn't noticeable
    private const float InTime = 0.3f; // seconds that the user needs to react
    /// <summary>Seconds. A player who was controlled for less doesn't count.</summary>
    private const float Hop = 0.8f;
    private const float Unrest = 0.7f; // seconds; two switches this close together are confusing
    private const float Duel = 9; // metres from the carrier at which he needs a player

    private const float HasLeft = 2.5f; // metres from the foot at which the ball has visibly left
    private const float Better = 6; // metres; a player this much closer to the carrier is a better choice

    private static double theirs, worse, played, free, winnable, farther;
    private static int balls, won, wonByOther, wonLate, lost, lostByFarther, switches, whileTheirsFlies;
    /// <summary>When a team-mate was closer to the ball than the user's player.</summary>
    private static readonly Episodes Nearer = new();
    /// <summary>Who played the ball, and how often the user's team got it.</summary>
    private static readonly SortedDictionary<string, (int Won, int Of)> Fates = [];
    private static readonly List<string> Hops = [], Wrong = [], Restless = [], Torn = [], Early = [], Back = [], Away = [], OffTheBall = [];
    /// <summary>
    /// Seconds that high balls by opponents or nobody were in the air, and seconds that a team-mate was clearly closer to where they landed.
    /// </summary>
    private static double high, farFromHigh;
    private static int unasked;
    /// <summary>When the ring last moved by itself. A second time within these seconds, the user no longer knows whom he controls.</summary>
    private double jumped = double.NegativeInfinity;
    private const float Follows = 2;
    private static readonly List<string> Lost = [];
    /// <summary>Automatic switches to a player farther from the ball: one who isn't even between the ball and his goal, and one who is.</summary>
    private static readonly List<string> Useless = [], Deeper = [];
    /// <summary>Seconds after which a switch can be judged.</summary>
    private const float Later = 1;
    private readonly List<(SoccerPlayer From, SoccerPlayer To, double At, string What)> judged = [];

    private SoccerPlayer? steered, before;
    private double steeredSince, freeSince = -1;
    private bool hasTouched, isOurs;
    private BallOwner? passer;
    private SoccerPlayer? first;

    public void Watch(Game game, double now, float dt)
    {
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn
            || PlayerInputManager.Instance is not { } hands || game.ControlledPlayer is not { ParentTeam: { } team } me)
        {
            (steered, freeSince) = (null, -1);
            return;
        }
        played += dt;
        WatchSwitch(game, me, now);
        JudgeChanges(game, now);
        if (game.Ball.Owner is { } owner)
        {
            if (owner.ParentTeam != team && owner.Type == FieldObjectType.FieldPlayer) WatchPlace(game, me, owner, dt);
            if (freeSince >= 0 && now - freeSince > Shortest) Count(owner, me, team, now);
            freeSince = -1;
            return;
        }
        if (freeSince < 0) (freeSince, passer) = (now, game.Ball.PreviousOwner);
        free += dt;
        WatchHighBall(game, me, team, now, dt);
        (first, float ours) = hands.FirstOf(team);
        (_, float theirs) = hands.FirstOf(game.OtherTeam(team));
        isOurs = ours < theirs + Alike;
        if (!isOurs) return;
        winnable += dt;
        if (first == null || hands.TimeToBall(me) <= ours + Alike || !game.Camera.Sees(first.Position)) return;
        farther += dt;
        string kind = me.Controller.IsLockedOnBall ? "own pass, he runs to it"
            : game.Ball.PreviousOwner?.ParentTeam == team ? "own ball" : "their ball";
        Nearer.See(kind, $"{match} {Name(me)}<{Name(first)}", now, dt);
    }

    /// <summary>Compares the old and new player, now that the ball has arrived.</summary>
    private void JudgeChanges(Game game, double now)
    {
        foreach ((SoccerPlayer from, SoccerPlayer to, double at, string what) in judged)
        {
            if (now < at) continue;
            (float would, float has) = (Vector3.Distance(from.Position, game.Ball.Position), Vector3.Distance(to.Position, game.Ball.Position));
            if (has > would + 2) Away.Add($"{what}, {would:0}<{has:0} m)");
        }
        judged.RemoveAll(j => now >= j.At);
    }

    private void WatchHighBall(Game game, SoccerPlayer me, Team team, double now, float dt)
    {
        const float overHead = 4;
        if (game.Ball is not { IsBallMovingToTarget: true, HriskoHit: false } ball || ball.Position.Y < overHead) return;
        high += dt;
        float mine = Vector3.Distance(me.Position, ball.Target);
        if (!team.Players.Any(mate => mate is { Type: FieldObjectType.FieldPlayer } && mate != ball.PreviousOwner
            && Vector3.Distance(mate.Position, ball.Target) < mine - Better && game.Camera.Sees(mate.Position))) return;
        farFromHigh += dt;
        Nearer.See("high ball", $"{match} {Name(me)}", now, dt);
    }

    private static void WatchPlace(Game game, SoccerPlayer me, BallOwner carrier, float dt)
    {
        Vector3 at = carrier.Position;
        float mine = Vector3.Distance(me.Position, at);
        theirs += dt;
        if (me.ParentTeam!.Players.Any(mate => mate is { Type: FieldObjectType.FieldPlayer } && Vector3.Distance(mate.Position, at) < mine - Better
            && (mate.Position.X - at.X) * carrier.ParentTeam!.FieldSide.Attack() > 0 && game.Camera.Sees(mate.Position))) worse += dt;
    }

    private void WatchSwitch(Game game, SoccerPlayer me, double now)
    {
        if (steered != me)
        {
            if (steered != null)
            {
                if (!Presses) switches++;
                else if (game.Ball.Owner?.ParentTeam != me.ParentTeam) JudgePress(game, steered, me, now);
                if (!Presses && game.Ball is { HasOwner: false, PreviousOwner.ParentTeam.IsPlayerControlled: false }) whileTheirsFlies++;
                string what = $"{match}@{now:0.0} {Name(steered)}>{Name(me)}";
                if (game.Ball.Owner == steered || (Passes(game, steered) && Vector3.Distance(game.Ball.Position, steered.Position) < HasLeft))
                    Early.Add(what);
                if (me == before && now - steeredSince < 1 && !Presses) Back.Add(what);
                if (!Presses && game.Ball.Owner != me && !Passes(game, steered)) WatchRest(game, steered, me, now);
                if (now - steeredSince < Hop && !hasTouched && before != null && !Presses)
                    Hops.Add($"{match}@{now:0.0} {Name(before)}-{Name(steered)}-{Name(me)}");
            }
            (before, steered, steeredSince, hasTouched) = (steered, me, now, false);
        }
        hasTouched |= game.Ball.Owner == me;
    }

    /// <summary>
    /// The user pressed switch and got a player who runs behind play, although another one is closer to it and in front of his goal.
    /// </summary>
    private void JudgePress(Game game, SoccerPlayer from, SoccerPlayer to, double now)
    {
        Vector3 ball = game.Ball.IsBallMovingToTarget ? game.Ball.Target : game.Ball.Position;
        float far = Vector3.Distance(to.Position, ball), ahead = to.ParentTeam!.FieldSide.Attack();
        asked++;
        JudgeDistance(game, ball, from, to, now);
        if (Vector3.Distance(from.Position, ball) < far - 2) FartherOff.Add($"{match}@{now:0.0} {Name(from)}>{Name(to)}");
        if ((to.Position.X - ball.X) * ahead < 2) return;
        SoccerPlayer? better = Array.Find(to.ParentTeam.Players, mate => mate is { Type: FieldObjectType.FieldPlayer, Controller.IsOnTheGround: false }
            && mate != to && (mate.Position.X - ball.X) * ahead < 0 && Vector3.Distance(mate.Position, ball) < far + 3 && game.Camera.Sees(mate.Position));
        if (better != null) Behind.Add($"{match}@{now:0.0} {Name(from)}>{Name(to)} not {Name(better)}{(better == from ? " (his own)" : "")}");
    }

    /// <summary>
    /// After the first press, the user got a player much farther from the ball's target than his previous one, or than another one in the picture.
    /// </summary>
    private void JudgeDistance(Game game, Vector3 ball, SoccerPlayer from, SoccerPlayer to, double now)
    {
        const float muchFarther = 12, hadHim = 1;
        if (now - steeredSince < hadHim) return; // repeated presses give the next player
        firstAsked++;
        Team team = to.ParentTeam!;
        float his = Needed(to), least = to.ParentTeam!.Players
            .Where(m => m is { Type: FieldObjectType.FieldPlayer, Controller.IsOnTheGround: false } && m != from && game.Camera.Sees(m.Position))
            .Append(to).Min(m => Needed(m!));
        if (his > least + muchFarther) Far.Add($"{match}@{now:0.0} {Name(from)}>{Name(to)}");
        if (his > Needed(from) + muchFarther) muchFartherThanHis++;

        float Needed(SoccerPlayer man) => // behind play, he could only chase it
            Vector3.Distance(man.Position, ball) + MathF.Max(0, (man.Position.X - ball.X) * team.FieldSide.Attack()) / 2;
    }

    private static int firstAsked, muchFartherThanHis;
    private static readonly List<string> Far = [];

    private static int asked;
    private static readonly List<string> Behind = [], FartherOff = [];

    /// <summary>The ring moved without a reason: neither to the new carrier nor after the user's kick.</summary>
    private void WatchRest(Game game, SoccerPlayer from, SoccerPlayer to, double now)
    {
        string what = $"{match}@{now:0.0} {Name(from)}>{Name(to)}";
        if (before != null && now - steeredSince < Unrest) Restless.Add(what);
        unasked++;
        if (now - jumped < Follows) Lost.Add(what);
        jumped = now;
        judged.Add((from, to, now + Later, $"{what} ({(game.Ball.Owner != null ? "theirs" : game.Ball.Position.Y > 3 ? "high" : "free")}"));
        Vector3 ball = game.Ball.IsBallMovingToTarget ? game.Ball.Target : game.Ball.Position;
        (float had, float has) = (Vector3.Distance(from.Position, ball), Vector3.Distance(to.Position, ball));
        bool isBehind = (to.Position.X - ball.X) * to.ParentTeam!.FieldSide.Attack() > 0;
        if (has > had + 2) (isBehind ? Useless : Deeper).Add($"{what} ({had:0}<{has:0}{(from.Controller.IsOnTheGround ? ", lies" : from.Controller.IsBeaten ? ", is beaten" : "")})");
        const float hisBall = 6;
        float reach = Vector3.Distance(from.Position, game.Ball.Position);
        if (game.Ball is { HasOwner: false } && reach < hisBall && reach < Vector3.Distance(to.Position, game.Ball.Position))
            OffTheBall.Add($"{what} ({reach:0} m, {game.Ball.Position.Y:0} high, {game.Ball.Speed:0} fast)");
        if (game.Ball.Owner is not { } carrier) return;
        float near = Vector3.Distance(from.Position, carrier.Position);
        if (near < Duel && near < Vector3.Distance(to.Position, carrier.Position) && !from.Controller.IsOnTheGround)
            Torn.Add($"{what} ({near:0} m)");
    }

    private static bool Passes(Game game, SoccerPlayer man) =>
        game.Ball is { HasOwner: false, WasReflected: false } ball && ball.PreviousOwner == man;

    private static bool Presses => PlayerInputManager.Instance is { } hands
        && (hands.Keys.IsHeld(ControlAction.Pass) || hands.Keys.IsPressed(ControlAction.Pass)
            || hands.World.Input.Touches is [{ Phase: TouchPhase.Began or TouchPhase.Ended }, ..]); // a click

    private void Count(BallOwner owner, SoccerPlayer me, Team team, double now)
    {
        if (owner.Type == FieldObjectType.Goalkeeper) return;
        balls++;
        string whose = passer?.ParentTeam == team ? "his side's" : "theirs";
        (int Won, int Of) so = Fates.GetValueOrDefault(whose);
        Fates[whose] = (so.Won + (owner.ParentTeam == team ? 1 : 0), so.Of + 1);
        if (owner.ParentTeam != team)
        {
            if (!isOurs) return;
            lost++;
            if (first != me) lostByFarther++;
            return;
        }
        won++;
        // He gets the ball and the ring at the same moment.
        bool other = now - steeredSince < 0.03, late = now - steeredSince < InTime;
        if (other) wonByOther++;
        else if (late) wonLate++;
        if (other || late) Wrong.Add($"{match}@{now:0.0} {(before == null ? "" : Name(before))}>{Name(me)}");
    }

    private static string Name(SoccerPlayer man) => $"{Array.IndexOf(man.ParentTeam!.Players, man)}";

    public static void Tell()
    {
        Console.WriteLine($"{played:0} s of play, {free:0} s with a free ball, {winnable:0} s with one that is his; "
            + $"in {farther / winnable:0.0%} of these a team-mate in the picture gets there clearly before the steered man");
        Console.WriteLine($"{balls} free balls ({string.Join(", ", Fates.Select(f => $"{f.Key}: {f.Value.Won} of {f.Value.Of} won"))}); "
            + $"won {won}: by another than the steered man {wonByOther} ({(float)wonByOther / won:0%}), "
            + $"steered for less than {InTime} s {wonLate} ({(float)wonLate / won:0%})");
        Console.WriteLine($"lost {lost}: with a nearer man than the steered one {lostByFarther} ({(float)lostByFarther / lost:0%})");
        Console.WriteLine($"switches {switches / played * 60:0.0} a minute, {whileTheirsFlies / played * 60:0.0} while their ball flies; "
            + $"hops {Hops.Count / played * 600:0.0} in ten minutes: {string.Join(", ", Hops.Take(20))}");
        Console.WriteLine($"{unasked / played * 60:0.0} changes a minute that nobody asked for, in ten minutes {Lost.Count / played * 600:0.0} within {Follows} s "
            + $"of another: {string.Join(", ", Lost.Take(20))}");
        Console.WriteLine($"in ten minutes {Restless.Count / played * 600:0.0} changes within {Unrest} s of another: "
            + string.Join(", ", Restless.Take(30)));
        Console.WriteLine($"in ten minutes {Torn.Count / played * 600:0.0} taken out of a duel: {string.Join(", ", Torn.Take(30))}");
        Console.WriteLine($"in ten minutes {OffTheBall.Count / played * 600:0.0} taken off a free ball: {string.Join(", ", OffTheBall.Take(30))}");
        Console.WriteLine($"in ten minutes {Useless.Count / played * 600:0.0} to one farther from the ball and behind it: {string.Join(", ", Useless.Take(40))}");
        Console.WriteLine($"in ten minutes {Deeper.Count / played * 600:0.0} to one farther from it, before the goal: {string.Join(", ", Deeper.Take(40))}");
        Console.WriteLine($"{Away.Count} of {unasked} changes nobody asked for are farther from the ball a second later: {string.Join(", ", Away.Take(60))}");
        Console.WriteLine($"{high:0} s of high balls, {farFromHigh / high:0%} with a mate clearly nearer to where they come down");
        Nearer.Print();
        Console.WriteLine($"in ten minutes {Early.Count / played * 600:0.0} changes before the ball has left: {string.Join(", ", Early.Take(30))}");
        Console.WriteLine($"in ten minutes {Back.Count / played * 600:0.0} there and back within a second: {string.Join(", ", Back.Take(30))}");
        Console.WriteLine($"{worse / theirs:0.0%} of the time in which they have the ball a mate stands clearly better");
        Console.WriteLine($"{asked} presses for another man: {FartherOff.Count} give one farther from the ball: {string.Join(", ", FartherOff.Take(20))}");
        Console.WriteLine($"and {Behind.Count} one behind the play, with a better one before the goal: {string.Join(", ", Behind.Take(40))}");
        Console.WriteLine($"of {firstAsked} first ones {muchFartherThanHis} give one much farther off than his own man was, {Far.Count} than somebody else: "
            + string.Join(", ", Far.Take(40)));
        Console.WriteLine($"not in time: {string.Join(", ", Wrong.Take(40))}");
    }
}
