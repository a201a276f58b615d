using Corvane.Dravolin.Levels.Daily;
using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

internal static class DailyTactics
{
    public static readonly Dictionary<string, Action<LevelBot>> All = new()
    {
        ["ObstacleRunCareer"] = RunThroughOpenings,
        ["ObstacleRunCareer2"] = RunCourse,
        ["ObstacleFieldRun"] = CrossLanes,
        ["PianoTilesCareer"] = RunOverTiles,
        ["CrossRaceCareer"] = RunCourse,
        ["EnemyRaceCareer"] = RunCourse,

        ["ConesRunCareer"] = DribbleThroughGate,
        ["BagoCareer"] = PassThroughGate,
        ["CollectCoinsCareer"] = bot => Fetch(bot, "coin", 1),
        ["WreckfestCareer"] = bot => Fetch(bot, "dummy", 1),
        ["ProtectTheMidCareer"] = Defend,
        ["OneOnOneCareer"] = Duel,

        ["FreeKickMovingGK"] = ShootPastWall,
        ["FreeKickRealGK"] = ShootPastWall,
        ["MiniGoalsCareer"] = bot => ShootAtBest(bot, "mouth", 0.9f, power: 0.1f),
        ["PanakShootingCareer"] = ShootAtFreeDummy,
        ["ShootingRangeCareer"] = bot => ShootAtBest(bot, "targets", 1.8f),
        ["TargetShootCareer"] = bot => ShootAtBest(bot, "targets", 1.8f),
        ["TargetShootCareer2"] = ShootAtDrifting,
        ["TargetShootCareer3"] = ShootAtHeap,
        ["TargetShootCareer4"] = ShootAtField,
        ["BowlingCareer"] = ShootAtHeap,
        ["BoxShootCareer"] = ShootAtGlow,
    };

    // ---------------------------------------------------------------- runs

    private static void Steer(LevelBot bot, Vector3 goal) => Navigator.SteerOrForget(bot, goal, 0.8f);

    /// <summary>Some hopeless bots leave the course, so that every zone's border gets tested.</summary>
    private static bool GoesAstray(LevelBot bot)
    {
        const float Much = 6, Worse = 4;
        if (bot.Manages(1) || MathF.Abs(bot.Misjudges.X) < Much) return false;
        bot.Run(Vector3.UnitX, off: bot.Misjudges.X * Worse);
        return true;
    }

    private static void RunOverTiles(LevelBot bot)
    {
        if (!GoesAstray(bot)) Steer(bot, bot.Zones("finish").First().Position with { Z = bot.Me.Position.Z * 0.8f });
    }

    /// <summary>Waits in front of a lane until its dummy has just passed or is far away.</summary>
    private static void CrossLanes(LevelBot bot)
    {
        if (GoesAstray(bot)) return;
        const float Crossed = 2.4f, Pace = 8.5f, GetsGoing = 0.35f;
        float stops = 5.6f + Pace * bot.Reaction;
        Vector3 me = bot.Me.Position;
        PratciseCheckpoint? dummy = bot.Zones(Dummy.Name).Where(z => z.IntData < 0 && z.Position.X > me.X - Crossed).MinBy(z => z.Position.X);
        if (dummy == null || dummy.Position.X - me.X > stops || !bot.Manages(0.9f) || IsFree(bot.SpeedOf(dummy).Z)) bot.Run(Vector3.UnitX);
        else if (dummy.Position.X - me.X > Crossed) bot.Stand();

        // Whether the lane stays free until he has crossed it.
        bool IsFree(float speed)
        {
            const float Edge = 20, Wide = 3.4f;
            (float z, float until) = (dummy.Position.Z + bot.Misjudges.X / 2,
                (dummy.Position.X - me.X + Crossed) / Pace + (bot.Me.Controller.IsMoving ? 0 : GetsGoing));
            for (float t = 0; t < until; t += 0.05f)
            {
                z += speed * 0.05f;
                if (MathF.Abs(z) > Edge) speed = -speed;
                if (t > until - 2 * Crossed / Pace && MathF.Abs(z - me.Z) < Wide) return false;
            }
            return true;
        }
    }

    private static void RunCourse(LevelBot bot)
    {
        if (bot.Zones(ObstacleMinigoal.Mouth).FirstOrDefault() is { IntData: > 0 } mouth && bot.Ball.Object.Active
            && bot.Me.Position.X > mouth.Position.X - 36) ShootAtMouth(bot, mouth);
        else FollowCourse(bot);
    }

    private static void ShootAtMouth(LevelBot bot, PratciseCheckpoint mouth)
    {
        PratciseCheckpoint? keeper = bot.Zones(Dummy.Name).MinBy(z => Vector3.Distance(z.Position, mouth.Position));
        float side = keeper?.Position.Z > 0 ? -5 : 5; // shoots past him
        Vector3 aim = mouth.Position + new Vector3(0, 0, side * 0.3f);
        if (!bot.Me.HasBall && bot.Ball.IsMoving) bot.Stand();
        else if (!bot.Me.HasBall) bot.RunTo(bot.Ball.Position);
        else if (!bot.IsNear(mouth.Position, 15) || bot.Me.Position.X > mouth.Position.X - 3 || bot.Me.Position.Z / side < 0.6f)
            bot.RunTo(mouth.Position + new Vector3(-12, 0, side));
        else if (bot.Touches || bot.Turns(aim, 5)) bot.ShootAt(aim, 0.15f);
    }

    private static void FollowCourse(LevelBot bot)
    {
        const float CoinsFirst = 16;
        PratciseCheckpoint? coin = bot.Zones(Coin.Name).Where(z => z.IntData > 0 && z.Object.Active).MinBy(z => z.Position.X);
        bool isNext = coin != null && coin.Position.X < bot.Me.Position.X + CoinsFirst;
        Steer(bot, isNext ? coin!.Position : ((IHasCourse)bot.Game.Data!).Course.GetNextEnemyWaypoint(bot.Me.Position, leavesBehind: true));
    }

    /// <summary>Runs through the opening of the next wall.</summary>
    private static void RunThroughOpenings(LevelBot bot)
    {
        Vector3 me = bot.Me.Position;
        PratciseCheckpoint[] wall = [.. bot.Zones(Gate.Name).Where(z => z.Position.X > me.X - 1).OrderBy(z => z.Position.X)];
        if (wall.Length == 0 || wall[0].Position.X > me.X + 22)
        {
            Steer(bot, bot.Zones("finish").First().Position);
            return;
        }
        float x = wall[0].Position.X;
        float[] heights = [.. wall.Where(z => z.Position.X < x + 1).Select(z => z.Position.Z).Order()];
        (float low, float high) = heights.Zip(heights.Skip(1)).MaxBy(pair => pair.Second - pair.First);
        Steer(bot, new Vector3(x + (MathF.Abs(me.Z - (low + high) / 2) < 3 ? 6 : -2), 0, (low + high) / 2));
    }

    private static void Fetch(LevelBot bot, string what, int code)
    {
        if (bot.Zones(what).Where(z => z.IntData == code).MinBy(z => Vector3.Distance(z.Position, bot.Me.Position)) is { } next)
            Steer(bot, next.Position);
    }

    // ---------------------------------------------------------------- the ball

    /// <summary>Dribbles through the gate if the angle isn't too steep. Otherwise he first goes to a place in front of it.</summary>
    private static void DribbleThroughGate(LevelBot bot)
    {
        const float Before = 6, Beyond = 1.5f;
        if (bot.Thing("cone gate") is not { } gate) return;
        Vector3 me = gate.ToLocal(bot.Me.Position);
        float side = me.Z < 0 ? -1 : 1;
        bot.RunTo(gate.ToWorld(new Vector3(0, 0, MathF.Abs(me.X) < MathF.Abs(me.Z) + 1 ? -side * Beyond : side * Before)));
    }

    private static void PassThroughGate(LevelBot bot)
    {
        const float PastRed = 100;
        if (!bot.Me.HasBall || bot.Thing("cone gate") is not { } gate) return;
        SoccerPlayer[] mates = [.. bot.Game.Data!.TeamA.Players.Where(p => p != bot.Me)!];
        SoccerPlayer to = mates.MinBy(Off)!;
        if (Off(to) > 5)
        {
            // Goes around the ring to the front, always on the same side so that he doesn't turn back and forth. Or straight across, whatever is in
            // the way.
            to = bot.HasGoodIdea
                ? mates.Where(p => Apart(p.Position, bot.Me.Position) < PastRed).MinBy(p => Apart(p.Position, gate.Position + gate.Forward) + p.PlayerNumber)!
                : mates.MaxBy(p => Vector3.Distance(p.Position, bot.Me.Position))!;
        }
        if (bot.Touches || bot.Turns(to.Position, 4)) bot.PassTo(to.Position, 0.3f);

        // How far from the gate's centre such a pass would cross it, coming from the front.
        float Off(SoccerPlayer mate)
        {
            Vector3 a = gate.ToLocal(bot.Me.Position), b = gate.ToLocal(mate.Position);
            return a.Z <= 1 || b.Z >= 0 ? 100 : MathF.Abs(a.X + (b.X - a.X) * a.Z / (a.Z - b.Z));
        }

        float Apart(Vector3 a, Vector3 b) => MathF.Abs(Mathx.DeltaAngle(Mathx.YawOf(a - gate.Position), Mathx.YawOf(b - gate.Position)));
    }

    private static void Defend(LevelBot bot)
    {
        const float Slides = 4, TheyMeet = 8;
        bool isAsked = bot.World.Time.Scale == 0;
        if ((!isAsked && GoesAstray(bot)) || bot.Ball.Owner is not { } runner) return;
        if (isAsked || (bot.IsNear(runner.Position, Slides + TheyMeet * bot.Reaction) && bot.Manages())) bot.Trick();
        else if (bot.IsNear(runner.Position, 14)) bot.Face(runner.Position + runner.Object.Forward * 3);
    }

    /// <summary>Shoots within this distance, before the opponent gets in the way.</summary>
    private const float ShootsWithin = 26;

    private static void Duel(LevelBot bot)
    {
        const float InMouth = 1.8f, Meets = 13, Around = 10, Edge = 15;
        Vector3 goal = bot.Zones("rival-goal").First().Position, me = bot.Me.Position;
        SoccerPlayer rival = bot.Game.Data!.TeamB.Players[0]!;
        if (!bot.Me.HasBall)
        {
            bot.RunTo(rival.HasBall ? rival.Position + rival.Object.Forward * 3 : bot.Ball.Position);
            if (rival.HasBall && bot.IsNear(bot.Ball.Position, 4) && bot.Manages(0.3f)) bot.Trick(); // a slide
        }
        else if (rival.Position.X > me.X && bot.IsNear(rival.Position, Meets) && MathF.Abs(rival.Position.Z - me.Z) < Around - 3 && bot.Manages(0.5f))
        {
            if (bot.IsNear(rival.Position, 5)) bot.Trick();
            float side = me.Z > rival.Position.Z ? Around : -Around;
            bot.RunTo(new Vector3(rival.Position.X + 2, 0, Math.Clamp(rival.Position.Z + side, -Edge, Edge)));
        }
        else if (!bot.IsNear(goal, ShootsWithin)) bot.RunTo(goal with { Z = rival.Position.Z > 0 ? -8 : 8 });
        else if (bot.Touches || bot.Turns(Free(), 5)) bot.ShootAt(Free(), 0.2f);

        // A place in the goal that the opponent doesn't cover.
        Vector3 Free() => goal with { Z = rival.Position.Z > 0 ? -InMouth : InMouth };
    }

    // ---------------------------------------------------------------- dead balls

    /// <summary>Shoots as well as he can judge it.</summary>
    private static void Strike(LevelBot bot, Vector3 point, float power, bool now = true)
    {
        if (!bot.Touches)
        {
            Vector3 way = Vector3.Transform(point - bot.Ball.Position, Mathx.Turn(bot.Misjudges.X));
            point = bot.Ball.Position + way + Vector3.UnitY * (way.Length() * MathF.Tan(bot.Misjudges.Y * Mathx.Deg2Rad));
        }
        bot.StrikeAt(point, power, now);
    }

    private static void ShootPastWall(LevelBot bot)
    {
        SceneObject wall = bot.Thing("row of dummies")!;
        Vector3 ball = bot.Ball.Position;
        float atWall = (wall.Position.X - ball.X) / (PitchMeasures.HalfLength - ball.X);
        float left = ball.Z + (-8 - ball.Z) * atWall, right = ball.Z + (8 - ball.Z) * atWall;
        float corner = MathF.Abs(left - wall.Position.Z) > MathF.Abs(right - wall.Position.Z) ? -9 : 9;
        SceneObject? keeper = bot.Game.Data!.Object.Children.FirstOrDefault(c => c.Name == "dummy-red");
        bool free = keeper is null || IsAway(keeper) || !bot.Manages(0.1f);
        Strike(bot, new Vector3(PitchMeasures.HalfLength, 1.2f, corner), 1, free);

        // Waits until the plastic keeper will be at the other post when the ball arrives.
        bool IsAway(SceneObject man) => MathF.Abs(WillBeAt(bot, man, seconds: 2, edge: 9.5f) - corner) > 8;
    }

    /// <summary>Where an object that moves back and forth will be (z).</summary>
    private static float WillBeAt(LevelBot bot, SceneObject man, float seconds, float edge)
    {
        float z = man.Position.Z + bot.SpeedOf(man).Z * seconds;
        return MathF.Abs(z) > edge ? MathF.Sign(z) * 2 * edge - z : z;
    }

    /// <summary>Shoots when the dummy in front of the stack isn't in the way.</summary>
    private static void ShootAtGlow(LevelBot bot)
    {
        Vector3 ball = bot.Ball.Position, glow = ((BoxShootCareer)bot.Game.Data!).Glow.Object.Position;
        SceneObject dummy = bot.Thing("dummy-red")!;
        float passes = ball.Z + (glow.Z - ball.Z) * (dummy.Position.X - ball.X) / (glow.X - ball.X);
        bool free = MathF.Abs(WillBeAt(bot, dummy, seconds: 1.5f, edge: 7.5f) - passes) > 2.5f;
        Strike(bot, glow + Vector3.UnitY, 0.8f, free || !bot.Manages(0.1f));
    }

    private static void ShootAtBest(LevelBot bot, string zones, float height, float power = 0.5f)
    {
        PratciseCheckpoint? best = bot.Zones(zones).Where(z => z.Object.Active && z.IntData > 0).MaxBy(z => z.IntData);
        if (best != null) Strike(bot, best.Position + new Vector3(0, height, 0), power);
    }

    /// <summary>Aims at the object that would knock over most others, if he notices it.</summary>
    private static void ShootAtField(LevelBot bot)
    {
        PratciseCheckpoint[] open = [.. bot.Zones("field").Where(z => z.IntData > 0)];
        if (open.Length == 0) return;
        PratciseCheckpoint best = open.MaxBy(z => open.Count(o => IsTaken(o, z)))!;
        Strike(bot, (bot.Manages(0.1f) ? best : open[0]).Position + new Vector3(0, best.Height / 2, 0), 0.5f);

        static bool IsTaken(PratciseCheckpoint other, PratciseCheckpoint hit)
        {
            Vector3 off = Vector3.Abs(other.Position - hit.Position);
            return off.Y / hit.Height + off.Z / hit.Size.Y < 1.5f;
        }
    }

    /// <summary>Aims at the farthest dummy that isn't hidden.</summary>
    private static void ShootAtFreeDummy(LevelBot bot)
    {
        PratciseCheckpoint[] standing = [.. bot.Zones("dummy").Where(z => z.IntData > 0).OrderByDescending(z => z.IntData)];
        Vector3 ball = bot.Ball.Position.Flat();
        PratciseCheckpoint? free = Array.Find(standing, z => standing
            .All(other => other.IntData >= z.IntData || Aside(z.Position, other.Position) > 1.4f))
            ?? standing.LastOrDefault();
        if (free != null) Strike(bot, free.Position + new Vector3(0, 1.6f, 0), 0.5f);

        float Aside(Vector3 to, Vector3 other) => MathF.Abs(Vector3.Cross((to - ball).Normalized(), other - ball).Y);
    }

    private static void ShootAtDrifting(LevelBot bot)
    {
        PratciseCheckpoint target = bot.Zones("target").First();
        Strike(bot, target.Position + new Vector3(0, 1.8f, 0) + bot.SpeedOf(target) * 1.2f, 0.6f);
    }

    private static void ShootAtHeap(LevelBot bot)
    {
        Target? first = bot.Game.Data!.Object.AllInChildren<Target>()
            .Where(t => t is { IsMarked: false, Object.Active: true }).MinBy(t => t.Object.Position.X);
        if (first != null) Strike(bot, first.Object.Position + Vector3.UnitY * (bot.Touches ? 0.3f : 1), bot.Touches ? 1 : 0.8f);
    }
}
