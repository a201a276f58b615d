/*
 * Decides what the practice bot does in each drill: a table maps a level's name to a tactic, which
 * reads zones, ball and players from the bot and answers with orders such as running, aiming or
 * kicking. The tactics keep no state of their own, so each call judges the situation afresh.
 * Whatever must outlast a call, such as the pause after a kick or the error of aim, lives in
 * LevelBot. Many branch on Touches, because a swipe or tap carries its own target, while keys set
 * only the power and need the player turned first.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

internal static class DrillTactics
{
    /// <summary>Reaction time in seconds between a kick and the dive.</summary>
    private const float TimeToSee = 0.25f;
    private static readonly Vector3 RightGoal = new(100, 0, 0);

    /// <summary>
    /// Keys are compared exactly, so their spelling has to stay the same as the level names used
    /// for the lookup.
    /// </summary>
    public static readonly Dictionary<string, Action<LevelBot>> All = new()
    {
        ["MovementPratcise"] = RunThroughZones,
        ["DribblingPratcise"] = Dribble,
        ["ShootingPratcise"] = ShootAtSide,
        ["TacklePratcise"] = WinTheBall,
        ["PassPratcise"] = PassRound,
        ["AttackingPratcise"] = Attack,
        ["DefendingPratcise"] = WinTheBall,
        ["CornerPratcise"] = Corner,
        ["FreeKickPratcise"] = bot =>
        {
            // With keys, a ring shows where the shot would go, so nobody aims next to the goal.
            var corner = new Vector3(100, 4, bot.Touches ? -7 + bot.Slip(12) : -6 + bot.Slip(4));
            if (bot.Touches) bot.ShootAt(corner with { Y = 2 }, 0.15f); else bot.StrikeAt(corner, 0.5f);
        },
        ["PenaltyPratcise"] = Penalty,
    };

    /// <summary>Runs from one yellow zone to the next, around those that come later.</summary>
    private static void RunThroughZones(LevelBot bot)
    {
        if (bot.NextZone is not { } next) return;
        const float room = 4, seen = 16;
        // The way to the zone becomes a pair of axes: for ahead (1, 0, 0), aside is (0, 0, 1).
        // Along and Beside measure other zones on them.
        Vector3 me = bot.Me.Position.Flat(), way = next.Position.Flat() - me, ahead = way.Normalized(), aside = new(-ahead.Z, 0, ahead.X);
        // MinBy gives null when no zone blocks the way, and he then runs straight on.
        PratciseCheckpoint? other = bot.Zones(next.Name).Where(z => z.Look == ZoneState.Later && LiesBefore(z)).MinBy(Along);
        if (other == null || !bot.Manages(0.7f)) bot.RunTo(next.Position);
        else bot.Run(other.Position.Flat() - aside * (Reach(other) * (Beside(other) < 0 ? -1 : 1)) - me);

        // A zone blocks only if it lies nearer than the goal and its middle is less than Reach
        // from the line. One of 8 by 6 has a Reach of 4 + 4 = 8, so at 3 aside it blocks and at 9
        // it doesn't. The detour passes it on the side where the line already runs.
        bool LiesBefore(PratciseCheckpoint z) => Along(z) is > 0 and < seen && Along(z) < way.Length() && MathF.Abs(Beside(z)) < Reach(z);
        float Along(PratciseCheckpoint z) => Vector3.Dot(z.Position.Flat() - me, ahead);
        float Beside(PratciseCheckpoint z) => Vector3.Dot(z.Position.Flat() - me, aside);
        static float Reach(PratciseCheckpoint z) => MathF.Max(z.Size.X, z.Size.Y) / 2 + room;
    }

    private static void Dribble(LevelBot bot)
    {
        PratciseCheckpoint[] tasks = [.. bot.Zones("tasks")];
        PratciseCheckpoint? now = tasks.FirstOrDefault(z => z.Look == ZoneState.Next);
        if (now == null) return;
        // The position in the list decides the task, so the order of the zones matters: tricks in
        // the first and third, sprinting in the second.
        int task = Array.IndexOf(tasks, now);
        bool isThere = MathF.Abs(bot.Me.Position.X - now.Position.X) < now.Size.X / 2 - 2 + bot.Slip(4);
        // The second == compares two truths: in the second zone he sprints if he manages, in the
        // others only if he fails to. Outside a zone he doesn't sprint.
        bot.Sprint(isThere && task == 1 == bot.Manages(0.93f));
        if (isThere && task is (0 or 2)) bot.Trick();
        bot.RunTo(now.Position + 4 * Vector3.UnitX);
    }

    private static void ShootAtSide(LevelBot bot)
    {
        PratciseCheckpoint from = bot.Zones("from").First();
        if (!bot.Me.HasBall) bot.RunTo(bot.Ball.Position);
        else if (!bot.IsNear(from.Position, 4)) bot.RunTo(from.Position);
        else if (bot.Zones("side").FirstOrDefault() is { } side)
        {
            // With keys only the sign of this Z counts, through the run below, as ShootAt then
            // passes on nothing but the power.
            Vector3 target = side.Position + new Vector3(0, 2, bot.Slip(9));
            if (!bot.Touches) bot.Run(new Vector3(1, 0, MathF.CopySign(1, target.Z))); // with keys he can only run straight or diagonally
            bot.ShootAt(target, 0.5f);
        }
    }

    /// <summary>Cuts off the carrier's path, and holds the button when he is close.</summary>
    private static void WinTheBall(LevelBot bot)
    {
        if (bot.Ball.Owner is not { } carrier)
        {
            bot.RunTo(bot.Ball.Position);
            return;
        }
        if (carrier.ParentTeam == bot.Me.ParentTeam) return;
        // Switches only if a teammate is more than 6 nearer: at 10 against 17 he does, at 10
        // against 15 he doesn't.
        if (bot.Me.ParentTeam!.GetClosestPlayer(carrier.Position) is { } nearest && nearest != bot.Me && bot.Manages(0.2f)
            && Vector3.Distance(nearest.Position, carrier.Position) + 6 < Vector3.Distance(bot.Me.Position, carrier.Position))
        {
            bot.PassTo(nearest.Position, 0); // without the ball, this switches to the other player
            return;
        }
        if (bot.Touches && bot.Manages(0.8f))
        {
            bot.Sprint(Vector3.Distance(carrier.Position, bot.Me.Position) > 8 && bot.Manages(0.2f));
            bot.Chase(0.6f); // holding a finger on the carrier also makes him run
            return;
        }
        float away = Vector3.Distance(carrier.Position, bot.Me.Position);
        // Aims ahead of the carrier by half the distance between them: 10 ahead from 20 away. The
        // lead shrinks as he closes in.
        bot.Run(carrier.Position + carrier.Object.Forward * (away * 0.5f) - bot.Me.Position, bot.Slip(30));
        if (away < 12 && bot.Manages(0.5f)) bot.Chase(0.6f);
    }

    private static void PassRound(LevelBot bot)
    {
        if (!bot.Me.HasBall) { bot.Stand(); return; }
        // The largest dot product picks the receiver that needs the least turning.
        if (bot.Zones("stands").Where(z => z.Look == ZoneState.Receiver).MaxBy(z =>
            Vector3.Dot(bot.Me.Object.Forward, (z.Position - bot.Me.Position).Normalized())) is not { } stand) return;
        SoccerPlayer mate = bot.Me.ParentTeam!.GetClosestPlayer(stand.Position)!;
        // TapAt scatters the finger's target itself, so an error is added here only for keys.
        Vector3 place = mate.Position + (bot.Touches ? default : new Vector3(bot.Slip(16), 0, bot.Slip(16)));
        if (bot.Touches || bot.Turns(place, 10)) bot.PassTo(place, Vector3.Distance(mate.Position, bot.Me.Position) / 100);
    }

    private static void Attack(LevelBot bot)
    {
        PratciseCheckpoint from = bot.Zones("from").First();
        if (!bot.Me.HasBall)
        {
            bool goesByHimself = !bot.Ball.HasOwner && bot.Me.Controller.IsLockedOnBall; // he runs to a pass by himself
            if (goesByHimself) bot.Stand(); else bot.RunTo(bot.Ball.Position);
            return;
        }
        SoccerPlayer? defender = bot.Game.Data!.TeamB.GetClosestPlayer(bot.Me.Position);
        // Without a defender, 99 keeps the distance above the 15 at which he thinks of passing.
        float near = defender is null ? 99 : Vector3.Distance(defender.Position, bot.Me.Position);
        Vector3 aside = (bot.Me.Position - from.Position).Flat();
        // Size.Y is the zone's extent along Z. He shoots only from 2 or more inside the edge: in a
        // zone of 20 by 10, within 8 and 3 of the middle.
        if (MathF.Abs(aside.X) < from.Size.X / 2 - 2 && MathF.Abs(aside.Z) < from.Size.Y / 2 - 2)
        {
            Vector3 target = RightGoal with { Y = 2, Z = bot.Slip(12) };
            if (!bot.Touches) bot.Face(target);
            bot.ShootAt(target, 0.5f);
        }
        else if (near < 15 && bot.Me.ParentTeam!.GetClosestPlayer(bot.Me.Position, bot.Me) is { } mate
            && Vector3.Distance(mate.Position, bot.Me.Position) > 12 && bot.Manages(0.3f))
        {
            if (!bot.Touches) bot.Face(mate.Position);
            bot.PassTo(mate.PlaceIn(0.5f), Vector3.Distance(mate.Position, bot.Me.Position) / 100);
        }
        else
        {
            // Approaches the zone on his own half of the pitch's width, at Z 9 or -9.
            bot.Run(from.Position with { Z = bot.Me.Position.Z > 0 ? 9 : -9 } - bot.Me.Position, bot.Slip(30));
            bot.Sprint(bot.Manages(0.3f));
        }
    }

    private const float BesideDummies = 6;

    private static void Corner(LevelBot bot)
    {
        if (bot.Game.Mode == PratciseGameMode.Corner)
        {
            if (bot.Me.State == PlayerState.Shooting) return; // another press during the run-up would mean a header at the first touch
            // The target has the sign of the ball's X, so a corner taken at -100 should land at
            // -90, before the same goal.
            if (bot.Touches) bot.PassTo(new Vector3(MathF.CopySign(90, bot.Ball.Position.X), 0, bot.Slip(6)), 0); // where it should land
            else bot.Shoot(0.55f);
        }
        else if (!bot.Me.HasBall) bot.RunTo(bot.Ball.Position);
        else
        {
            // The side opposite the first active danger zone: -1 for one at Z 5. Without one it is
            // 0, and he aims around the middle.
            int open = -MathF.Sign(bot.Zones(DummyRow.Danger).FirstOrDefault()?.Position.Z ?? 0);
            float end = MathF.Sign(bot.Me.Position.X);
            if (!bot.Touches) bot.Run(new Vector3(end, 0, open)); // diagonally, because straight on may mean the closed half
            bot.ShootAt(new Vector3(end * 100, 2, open * BesideDummies + bot.Slip(12)), 0.45f);
        }
    }

    public static void Penalty(LevelBot bot)
    {
        if (bot.Game.Mode == PratciseGameMode.PenaltyAttacking)
        {
            var corner = new Vector3(100, 5.6f, 9.3f);
            const float WidestAim = 11.5f; // the arrow doesn't turn any farther
            (float aside, float up) = (bot.Misjudges.X, bot.Misjudges.Y / 2);
            Vector3 meant = corner with { Y = MathF.Max(0.5f, corner.Y + up), Z = Math.Clamp(corner.Z + aside, -WidestAim, WidestAim) };
            bot.StrikeAt(bot.Touches ? corner : meant, 0.7f); // a finger is inexact anyway
        }
        else if (bot.BallFlies > TimeToSee)
        {
            // Extends the flight in a straight line to the keeper's X. With the ball 50 away and a
            // speed of (25, 0, 4), the factor is 2 and the way (50, 0, 8).
            Vector3 speed = bot.Ball.Movement.Body.Velocity, way = speed * ((bot.Me.Position.X - bot.Ball.Position.X) / speed.X);
            // The with applies to way alone, so a wrong guess mirrors the sideways part about the
            // ball: -8 instead of 8. With keys, only whether this Z is above his own matters.
            bot.JumpTo(bot.Ball.Position + way with { Z = bot.Manages() ? way.Z : -way.Z });
        }
    }
}
