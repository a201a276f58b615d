using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

internal static class CareerTactics
{
    public static readonly Dictionary<string, Action<LevelBot>> All = new()
    {
        ["MovementCareer1"] = bot => { if (bot.NextZone is { } zone) Weave(bot, zone.Position); },
        ["FloorIsLava"] = bot =>
        {
            if (bot.Thing("tile-next") is { } next) bot.Run(next.Position - bot.Me.Position, bot.Manages(0.75f) ? 0 : bot.Slip(80));
        },
        ["MovementCareer2"] = RunBetweenDangers,
        ["MovementCareer3"] = RunBetweenDangers,
        ["Invaders"] = RunBetweenDangers,
        ["DeathOfWall"] = RunBetweenDangers,
        ["SprintCareer"] = bot => bot.Sprint(bot.Manages(0.9f)),

        ["DefenceCareer1"] = Hunt,
        ["DefenceCareer2"] = Hunt,
        ["DefenceCareer3"] = SlideInTime,
        ["DefenceCareer4"] = HuntAndSlide,
        ["DefenceCareer5"] = Hunt,

        ["TrickCareer1"] = TrickInZone,
        ["TrickCareer2"] = SprintOn,
        ["TrickCareer3"] = SprintAndShoot,
        ["TrickCareer4"] = TrickAndShoot,

        ["PassCareer1"] = PassWhenClear,
        ["PassCareer2"] = PassToZone,
        ["PassCareer3"] = PassWhenClear,
        ["PassCareer4"] = PassWhenClear,
        ["SaveTheBall"] = PassOn,
        ["PassAndShoot"] = PassThenShoot,

        ["KicksCareer1"] = bot => Strike(bot, new Vector3(100, 5, 0), 0.15f, 24),
        ["KicksCareer2"] = DrillTactics.Penalty,
        ["KicksCareer3"] = KickIntoZone,

        ["ShootingCareer1"] = bot => ShootAt(bot, new Vector3(95, 0, 0), 0.5f), // between two walls
        ["ShootingCareer2"] = ShootAtPane,
        ["ShootingCareer3"] = ShootAtTarget,
        ["ShootingCareer4"] = bot => ShootAt(bot, new Vector3(100, 0, bot.Thing("row of dummies")?.Position.Z > 0 ? -7 : 7), 0.4f),
    };

    // ---------------------------------------------------------------- runs

    /// <summary>Runs straight ahead whenever the path is free.</summary>
    private static void RunBetweenDangers(LevelBot bot)
    {
        const float MostAside = 14;
        Vector3 finish = bot.Zones("finish").First().Position;
        Navigator.SteerOrForget(bot, finish with { Z = Math.Clamp(bot.Me.Position.Z, -MostAside, MostAside) }, 0.7f);
    }

    /// <summary>Runs along +x past static red zones, through the nearest gap of each row.</summary>
    private static void Weave(LevelBot bot, Vector3 goal)
    {
        const float HalfCourse = 20, Clear = 1.8f, Behind = 3;
        Vector3 me = bot.Me.Position;
        PratciseCheckpoint[] ahead = [.. bot.Reds.Where(z => z.Position.X > me.X - Behind && z.Position.X < goal.X).OrderBy(z => z.Position.X)];
        if (ahead.Length == 0 || !bot.Manages(0.93f))
        {
            bot.RunTo(goal);
            return;
        }
        float x = ahead[0].Position.X, best = 0, least = float.MaxValue;
        float straight = Mathx.Lerp(me.Z, goal.Z, Mathx.Clamp01((x - me.X) / (goal.X - me.X)));
        PratciseCheckpoint[] row = [.. ahead.Where(z => z.Position.X < x + 1)];
        foreach (float z in row.SelectMany(r => new[] { r.Position.Z - r.Size.Y / 2 - Clear, r.Position.Z + r.Size.Y / 2 + Clear }).Append(straight))
        {
            bool free = MathF.Abs(z) < HalfCourse && row.All(r => MathF.Abs(z - r.Position.Z) >= r.Size.Y / 2 + Clear - 0.01f);
            free &= bot.Zones("out").All(o => o.Look == ZoneState.Danger || MathF.Abs(z - o.Position.Z) > o.Size.Y / 2 + 1);
            if (free && MathF.Abs(z - straight) < least) (best, least) = (z, MathF.Abs(z - straight));
        }
        bool isBeside = MathF.Abs(me.Z - best) < 1;
        bot.RunTo(new Vector3(isBeside ? x + Behind + 2 : MathF.Max(me.X + 0.5f, x - row[0].Size.X / 2 - 2), 0, best));
    }

    // ---------------------------------------------------------------- defence

    /// <summary>Cuts off the carrier's path, if he thinks of it, and goes for the ball when he is close.</summary>
    private static void Hunt(LevelBot bot)
    {
        const float Near = 12;
        bool isTheirs = bot.Ball.Owner is { ParentTeam.IsPlayerControlled: false };
        bool hasStick = !bot.Touches || bot.Game.GameControls.Joystick.Wanted;
        if (!hasStick)
        {
            const float Ponders = 8; // nothing happens until he tries something
            if (!isTheirs) return;
            if (bot.Manages(0.4f)) bot.Chase(); else if (bot.Seconds > Ponders) bot.Chase(finger: 0.8f);
        }
        else if (isTheirs && bot.IsNear(bot.Ball.Position, Near) && bot.Manages(0.4f))
        {
            if (!bot.Touches) CutOff(bot); // just holding the button is too slow
            bot.Chase();
        }
        else CutOff(bot);
    }

    private static void CutOff(LevelBot bot)
    {
        float ahead = bot.Ball.HasOwner && bot.Manages(0.2f) ? Vector3.Distance(bot.Me.Position, bot.Ball.Position) * 0.5f : 0;
        bot.RunTo(bot.Ball.Position + (bot.Ball.Owner?.Object.Forward ?? default) * ahead);
    }

    private static void HuntAndSlide(LevelBot bot)
    {
        CutOff(bot);
        if (bot.Ball.Owner is { ParentTeam.IsPlayerControlled: false } && bot.IsNear(bot.Ball.Position, 4.5f) && bot.Manages(0.3f)) bot.Trick();
    }

    private static void SlideInTime(LevelBot bot)
    {
        if (bot.IsNear(bot.Ball.Position, 9 + bot.Slip(9))) bot.Trick();
    }

    // ---------------------------------------------------------------- tricks and sprints

    private static bool IsIn(LevelBot bot, PratciseCheckpoint? zone) => zone != null
        && MathF.Abs(bot.Me.Position.X - zone.Position.X) < zone.Size.X / 2 && MathF.Abs(bot.Me.Position.Z - zone.Position.Z) < zone.Size.Y / 2;

    private static PratciseCheckpoint Zone(LevelBot bot, string name) => bot.Zones(name).First();

    private static void TrickInZone(LevelBot bot)
    {
        PratciseCheckpoint skill = Zone(bot, "skill");
        bool isAsked = bot.World.Time.Scale == 0; // he may already have one foot in the zone
        bool isDone = skill.Look == ZoneState.Done;
        if (isAsked || (IsIn(bot, skill) && !isDone && bot.Manages())) bot.Trick();
        Weave(bot, (isDone || IsIn(bot, skill) ? Zone(bot, "next") : skill).Position);
    }

    private static void SprintOn(LevelBot bot)
    {
        bool isAsked = bot.World.Time.Scale == 0; // a key held since before the attempt must be released first
        bot.Sprint(!isAsked || bot.Manages(0.8f));
        Weave(bot, Zone(bot, "next").Position);
    }

    private static void SprintAndShoot(LevelBot bot)
    {
        PratciseCheckpoint next = Zone(bot, "next");
        bool there = IsIn(bot, next);
        bot.Sprint(!there);
        PratciseCheckpoint skill = Zone(bot, "skill");
        if (skill.Look != ZoneState.Done) Weave(bot, skill.Position);
        else if (there)
        {
            bool isReminded = !bot.Game.Bubble.IsHidden;
            float exactly = isReminded ? 180 : MathF.Max(3, bot.Seconds - 15); // he accepts a larger error over time, so he doesn't aim forever
            ShootAt(bot, new Vector3(100, 0, bot.Me.Position.Z > 0 ? 8 : -8), 0.5f, exactly);
        }
        else Weave(bot, next.Position);
    }

    private static void TrickAndShoot(LevelBot bot)
    {
        PratciseCheckpoint skill = Zone(bot, "skill");
        SoccerPlayer keeper = bot.Game.Data!.TeamB.Players[0]!;
        if (skill.Look == ZoneState.Done) ShootAt(bot, new Vector3(100, 0, keeper.Position.Z > 0 ? -5 : 5), 0.4f, 6);
        else if (bot.World.Time.Scale == 0) bot.Trick(); // the level asks him to
        else if (IsIn(bot, skill) && bot.IsNear(keeper.Position, 14) && bot.Manages(0.4f)) bot.Trick();
        else Weave(bot, new Vector3(100, 0, 0));
    }

    // ---------------------------------------------------------------- passes

    private const float PassSpeed = 27; // units per second
    private const float PassReach = 1.4f; // units around an obstacle that a pass can't get through
    private const float Watching = 0.35f; // seconds before he can judge moving obstacles
    private const float MisjudgedPerDegree = 0.1f; // seconds
    private const float KeyToKick = 0.35f; // seconds from the key to the kick
    private const float TapToKick = 0.28f; // seconds from the tap to the kick

    private static void PassWhenClear(LevelBot bot)
    {
        if (!bot.Me.HasBall) return;
        Vector3 to = bot.Game.Data!.TeamA.Players[bot.Me == bot.Game.Data.TeamA.Players[0]! ? 1 : 0]!.Position;
        if (IsClear(bot, to) || !bot.Manages(0.9f)) bot.PassTo(to, 0.3f);
    }

    /// <summary>Nothing will be there when the ball arrives.</summary>
    private static bool IsClear(LevelBot bot, Vector3 to)
    {
        bool hasWatched = bot.Seconds > Watching;
        Vector3 from = bot.Ball.Position.Flat(), way = to.Flat() - from;
        for (float t = 0; t < way.Length() / PassSpeed; t += 0.04f)
        {
            Vector3 ball = from + way.Normalized() * (PassSpeed * t);
            float wait = t + (bot.Touches ? TapToKick : KeyToKick) + bot.Misjudges.X * MisjudgedPerDegree;
            foreach (PratciseCheckpoint zone in bot.Zones("dummy").Concat(bot.Zones("turner")).Concat(bot.Zones("fence")))
            {
                bool isBeam = zone.Name == Turner.Danger && zone.Size.X > 3;
                Vector3 there = isBeam ? Vector3.Transform(zone.Object.ToLocal(ball), Mathx.Turn(-Turner.DegreesASecond * wait))
                    : ball - (zone.Position + bot.SpeedOf(zone) * wait).Flat();
                float half = isBeam || zone.Name == "fence" ? zone.Size.Y / 2 : 1, reach = isBeam ? zone.Size.X / 2 + 0.4f : PassReach;
                if (MathF.Abs(there.X) < reach && MathF.Abs(there.Z) < half + 0.4f) return false;
            }
        }
        return hasWatched;
    }

    private static void PassToZone(LevelBot bot)
    {
        if (!bot.Me.HasBall || bot.NextZone is not { } zone) return;
        float power = Vector3.Distance(bot.Me.Position, zone.Position) * 0.7f / 100;
        Vector3 beside = (zone.Position - bot.Me.Position) * bot.Slip(0.2f); // error of a tap
        if (Aims(bot, zone.Position)) bot.PassTo(zone.Position + beside, power);
    }

    private static void PassOn(LevelBot bot)
    {
        SoccerPlayer?[] chain = bot.Game.Data!.TeamA.Players;
        int i = Array.IndexOf(chain, bot.Me);
        if (!bot.Me.HasBall || i < 0 || i + 1 >= chain.Length) return;
        Vector3 to = chain[i + 1]!.Position;
        if (Aims(bot, to, 15) && (IsClear(bot, to) || !bot.Manages(0.9f))) bot.PassTo(to, 0.3f);
    }

    private static void PassThenShoot(LevelBot bot)
    {
        if (!bot.Ball.HasOwner) return;
        Vector3 mate = bot.Game.Data!.TeamA.Players[1]!.Position;
        if (bot.Me.PlayerNumber != 1) ShootAt(bot, new Vector3(100, 0, bot.Me.Position.Z > 0 ? 8.5f : -8.5f), 0.5f);
        else if (Aims(bot, mate)) bot.PassTo(mate, 0.3f);
    }

    private static void KickIntoZone(LevelBot bot)
    {
        if (bot.NextZone is not { } zone) return;
        if (bot.Touches) bot.PassTo(zone.Position + new Vector3(bot.Slip(10), 0, bot.Slip(8)), 0); // from a low camera, distances are hard to judge
        else Strike(bot, zone.Position, (Vector3.Distance(zone.Position, bot.Ball.Position) - 65) / 70, 25);
    }

    // ---------------------------------------------------------------- shots

    /// <summary>Error of a bad aim, in degrees.</summary>
    private const float Misjudged = 5;

    /// <summary>Turns until he faces the target.</summary>
    private static bool Aims(LevelBot bot, Vector3 at, float exactly = 2)
    {
        if (bot.Touches || bot.World.Time.Scale == 0) return true;
        float off = Mathx.DeltaAngle(bot.Me.Object.Yaw, Mathx.YawOf(at - bot.Me.Position));
        if (MathF.Abs(off + bot.Slip(Misjudged)) < exactly + MathF.Abs(bot.Slip(Misjudged)))
        {
            bot.Stand();
            return true;
        }
        bot.Turn(off);
        return false;
    }

    /// <param name="exactly">Accepted error in degrees. Make it larger while he runs.</param>
    private static void ShootAt(LevelBot bot, Vector3 at, float power, float exactly = 2)
    {
        if (bot.Me.HasBall && Aims(bot, at, exactly)) bot.ShootAt(at with { Y = 3 }, Swiped(bot, power));
    }

    /// <summary>Swipes vary in speed. Keys have their own inaccuracy.</summary>
    private static float Swiped(LevelBot bot, float power) => bot.Touches ? Mathx.Clamp01(power + bot.Slip(0.3f)) : power;

    private static void ShootAtPane(LevelBot bot)
    {
        PratciseCheckpoint[] panes = [.. bot.Zones(bot.Game.ActualObjectives == 0 ? "first" : "later")];
        ShootAt(bot, panes[bot.Game.ActualObjectives % panes.Length].Position, 0.5f);
    }

    private static void ShootAtTarget(LevelBot bot)
    {
        PratciseCheckpoint target = Zone(bot, "target");
        Vector3 place = target.Position + bot.SpeedOf(target) * 0.9f;
        if (bot.Game.Mode == PratciseGameMode.FreeKick) Strike(bot, place + new Vector3(0, 2, 0), 0.5f, 0); else ShootAt(bot, place, 0.6f);
    }

    /// <summary>Takes a free kick or corner, where the stick turns an arrow.</summary>
    private static void Strike(LevelBot bot, Vector3 at, float power, float elevation)
    {
        if (!bot.Game.CanShoot) return;
        if (bot.Touches)
        {
            bot.ShootAt(at, Swiped(bot, power));
            return;
        }
        if (bot.PointsArrow(Mathx.YawOf(at - bot.Ball.Position), elevation, 2)) bot.Shoot(power);
    }
}
