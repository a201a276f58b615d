using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>
/// A pretended player of mini-games. What he wants in a level stands in a table, a line or a few for each: <see cref="LevelTactics"/>.
/// The good one sees and does it ten times a second; the clumsy one is slow and often misses, the middling one half as often; the hopeless one
/// does nearly everything wrong, so that each level is lost once; the wild one is good until a folly comes into his head; the
/// idle one only taps to go on.
/// </summary>
public sealed partial class LevelBot(Skill skill, Hand hand = Hand.Keys) : Hands
{
    private static readonly Dictionary<string, (Skill Skill, Hand Hand)> Known = new()
    {
        ["idle"] = (Skill.Idle, Hand.Keys),
        ["clumsy"] = (Skill.Clumsy, Hand.Keys), ["clumsy-swiper"] = (Skill.Clumsy, Hand.Swipes), ["clumsy-presser"] = (Skill.Clumsy, Hand.Buttons),
        ["middling"] = (Skill.Middling, Hand.Keys), ["middling-swiper"] = (Skill.Middling, Hand.Swipes),
        ["middling-presser"] = (Skill.Middling, Hand.Buttons),
        ["hopeless"] = (Skill.Hopeless, Hand.Keys), ["hopeless-swiper"] = (Skill.Hopeless, Hand.Swipes),
        ["hopeless-presser"] = (Skill.Hopeless, Hand.Buttons),
        ["wild"] = (Skill.Wild, Hand.Keys), ["wild-swiper"] = (Skill.Wild, Hand.Swipes), ["wild-presser"] = (Skill.Wild, Hand.Buttons),
        ["good"] = (Skill.Good, Hand.Keys), ["swiper"] = (Skill.Good, Hand.Swipes), ["presser"] = (Skill.Good, Hand.Buttons),
    };

    /// <summary>Seconds before a tap that leads on: so long one looks at what has happened.</summary>
    private const float Pause = 1, ResultPause = 3.5f;
    /// <summary>Seconds in which he looks what comes of a kick.</summary>
    private const float AfterKick = 0.6f;
    /// <summary>Frames after which a thing must be watched anew.</summary>
    private const int Glance = 45;
    /// <summary>Degrees.</summary>
    private const float MostBeside = 4;
    /// <summary>Share of the clumsy one's errors that the good one makes.</summary>
    private const float LittleOff = 0.3f, HalfOff = 0.6f;
    /// <summary>The gauge fills so fast, in whole gauges a second.</summary>
    private const float BarSpeed = 1.5f;

    private readonly Dictionary<SceneObject, (Vector3 Place, Vector3 Speed, long Frame)> watched = [];
    private float sinceLook, waited;
    private double kicksAgain;
    private bool? idea;
    private Vector2? beside;

    public static IEnumerable<string> Skills => Known.Keys;

    public static LevelBot OfSkill(string skill) => Known.TryGetValue(skill, out (Skill Skill, Hand Hand) who)
        ? new LevelBot(who.Skill, who.Hand) : throw new FormatException($"levels are played by one of {string.Join(", ", Skills)}, not by '{skill}'");

    /// <summary>Else he has a keyboard.</summary>
    protected override bool HasScreen => hand != Hand.Keys;

    /// <summary>Seconds between two looks.</summary>
    public float Reaction => skill switch { >= Skill.Wild => 0.1f, Skill.Middling => 0.16f, Skill.Clumsy => 0.35f, _ => 0.7f };

    public PratciseGame Game { get; private set; } = null!;
    public Ball Ball => Game.Ball;
    public SoccerPlayer Me => Game.ControlledPlayer!;
    /// <summary>The attempt is so many seconds old.</summary>
    public float Seconds { get; private set; }

    /// <summary>So many seconds he has seen the ball on its way.</summary>
    public float BallFlies { get; private set; }

    protected override void Update()
    {
        base.Update();
        if (PratciseGame.Instance is not { IsReady: true, Data: { } level } game) return;
        Game = game;
        if (game.WaitForTap || !game.Screens.Result.IsHidden || !game.HintBubble.IsHidden)
        {
            GoOn();
            return;
        }
        (waited, Seconds) = (0, Seconds + Time.DeltaTime);
        sinceLook += Time.UnscaledDeltaTime;
        BallFlies = Ball.IsMoving ? BallFlies + Time.UnscaledDeltaTime : 0;
        if (skill == Skill.Idle || sinceLook < Reaction || game.ControlledPlayer is null) return;
        sinceLook = 0;
        if (skill == Skill.Wild && Seconds > sense && Time.Scale > 0) DoSomethingFoolish();
        else if (LevelTactics.All.TryGetValue(level.Layout.Script, out Action<LevelBot>? play)) play(this);
    }

    private void GoOn()
    {
        LetGo();
        Seconds = 0;
        ThinkAnew();
        if ((waited += Time.UnscaledDeltaTime) < (Game.Screens.Result.IsHidden ? Pause : ResultPause)) return;
        waited = 0;
        if (HasScreen) Touch(Input.ScreenSize * new Vector2(0.5f, 0.3f), Input.ScreenSize * new Vector2(0.5f, 0.3f), ShortTap);
        else Tap(Key.Space);
    }

    // ---------------------------------------------------------------- what he sees

    public IEnumerable<PratciseCheckpoint> AllZones => Game.Data!.Object.AllInChildren<PratciseCheckpoint>().Where(z => z.IsShown);

    /// <summary>Those of this name that are there now.</summary>
    public IEnumerable<PratciseCheckpoint> Zones(string name) => AllZones.Where(z => z.Name == name && z.Object.Active);

    /// <summary>The yellow one.</summary>
    public PratciseCheckpoint? NextZone => AllZones.FirstOrDefault(z => z.Look == ZoneState.Next);

    /// <summary>Whatever must not be touched now.</summary>
    public IEnumerable<PratciseCheckpoint> Reds => AllZones.Where(z => z.Look == ZoneState.Danger);

    /// <summary>Something of the level that is there now, by its name.</summary>
    public SceneObject? Thing(string name) => Find(Game.Data!.Object, name);

    private static SceneObject? Find(SceneObject place, string name)
    {
        if (!place.ActiveSelf) return null;
        if (place.Name == name) return place;
        foreach (SceneObject child in place.Children)
            if (Find(child, name) is { } found) return found;
        return null;
    }

    public Vector3 SpeedOf(PratciseCheckpoint zone) => SpeedOf(zone.Object);

    /// <summary>How fast a thing moves, as far as he has watched it.</summary>
    public Vector3 SpeedOf(SceneObject thing)
    {
        (Vector3 place, Vector3 speed, long frame) = watched.GetValueOrDefault(thing, (thing.Position, default, Time.Frame));
        if (Time.Frame > frame)
        {
            Vector3 now = (thing.Position - place) / ((Time.Frame - frame) / 60f);
            bool wasPut = now.Length() > 40 || Time.Frame - frame > Glance; // somewhere else, or he has looked away
            if (!wasPut) speed = now;
        }
        watched[thing] = (thing.Position, speed, Time.Frame);
        return speed;
    }

    public bool IsNear(Vector3 place, float distance) => Vector3.DistanceSquared(Me.Position.Flat(), place.Flat()) < distance * distance;

    // ---------------------------------------------------------------- what he does

    /// <summary>How far off he is, in units or degrees. The good one errs a little too: else no course could be hard for him.</summary>
    public float Slip(float most) => skill switch
    {
        Skill.Wild => 0,
        Skill.Good => Random.Range(-most, most) * LittleOff,
        Skill.Middling => Random.Range(-most, most) * HalfOff,
        Skill.Clumsy => Random.Range(-most, most),
        _ => Random.Range(-most, most) * 3,
    };

    /// <summary>So much off is right enough for him.</summary>
    public float Roughly(float exactly) => skill switch { >= Skill.Wild => exactly, Skill.Middling => exactly * 1.5f, _ => exactly * 3 };

    /// <summary>Whether he does it right this time.</summary>
    public bool Manages(float shareOfClumsy = 0.6f) => skill switch
    {
        >= Skill.Wild => true,
        Skill.Middling => Random.Value < (1 + shareOfClumsy) / 2,
        Skill.Clumsy => Random.Value < shareOfClumsy,
        _ => false,
    };

    public void RunTo(Vector3 place)
    {
        if (IsNear(place, 0.8f)) Stand();
        else Run(place + new Vector3(Slip(3), 0, Slip(3)) - Me.Position);
    }

    /// <param name="off">Degrees beside it.</param>
    public void Run(Vector3 way, float off = 0)
    {
        if (off != 0) way = Vector3.Transform(way, Mathx.Turn(off));
        base.Run(way);
    }

    public void Stand() => Run(default);
    public void Face(Vector3 place) => Run(place - Me.Position);
    public void Sprint(bool on)
    {
        if (on) Sprint(); else Release(SpecialKey);
    }

    /// <summary>The stick itself, as for arrows that aim.</summary>
    public void Push(float x, float y)
    {
        if (HasScreen)
        {
            PushStick(new Vector2(x, y));
            return;
        }
        Input.SetKey(Key.Right, x > 0);
        Input.SetKey(Key.Left, x < 0);
        Input.SetKey(Key.Up, y > 0);
        Input.SetKey(Key.Down, y < 0);
    }

    /// <summary>A man who stands turns slowly: the key that leads him past the wanted heading, and no farther than needed.</summary>
    public void Turn(float degrees)
    {
        if (HasScreen)
        {
            PushStick(Mathx.Direction(Me.Object.Yaw + degrees)); // a stick knows all ways
            return;
        }
        const float LeavesAChoice = 100; // with his back to it any key round is right; seen from low they lie up to 70 degrees apart
        degrees = Math.Clamp(degrees, -LeavesAChoice, LeavesAChoice);
        Quaternion eyes = World.Stage.Camera!.Object.Rotation;
        (float x, float y, float least) = (0, 0, 360);
        for (int i = 0; i < 8; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.PI / 4);
            float turn = Mathx.DeltaAngle(Me.Object.Yaw, Mathx.YawOf(Vector3.Transform(new Vector3(sin, cos, 0), eyes)));
            if (turn * degrees < 0 || MathF.Abs(turn) < MathF.Abs(degrees) || MathF.Abs(turn) > least) continue;
            (x, y, least) = (MathF.Round(sin), MathF.Round(cos), MathF.Abs(turn));
        }
        Push(x, y);
    }

    /// <summary>Held without the ball, the shoot key sends him after it.</summary>
    /// <param name="finger">So many seconds it stays down before he looks again.</param>
    public void Chase(float finger = 2)
    {
        if (Touches) HoldPitch(finger);
        else Hold(ShootKey, 2);
    }

    /// <summary>Also slides, without the ball.</summary>
    public void Trick()
    {
        // A slide goes to where the man will be, as the hand in the lessons shows it.
        Vector3 meets = Ball.Position + (Ball.Owner?.Object.Forward ?? default) * 2;
        if (Touches && !Me.HasBall) Touch(Seen(Me.Position), Seen(Me.Position + (meets - Me.Position).Flat().Normalized() * 15), 0.12f);
        else Hold(SpecialKey, ShortTap);
    }

    /// <summary>A finger taps the place; keys only say how hard.</summary>
    public void PassTo(Vector3 place, float power)
    {
        if (Touches) TapAt(place); else Pass(power);
    }

    /// <summary>A finger swipes there; with keys he must face it already.</summary>
    public void ShootAt(Vector3 place, float power)
    {
        if (Touches) SwipeTo(place, power); else Shoot(power);
    }

    /// <param name="power">0 to 1, by the time that the key is held.</param>
    public void Pass(float power) => Kick(PassKey, power);
    public void Shoot(float power) => Kick(ShootKey, power);

    /// <summary>He keeps to a bad one until the ball has gone.</summary>
    public bool HasGoodIdea => idea ??= Manages();
    /// <summary>Degrees by which he is wrong about where this kick should go.</summary>
    public Vector2 Misjudges => beside ??= new Vector2(Slip(MostBeside), Slip(MostBeside));

    private void Kick(Key key, float power)
    {
        if (Time.UnscaledNow < kicksAgain) return;
        float held = Held(power);
        kicksAgain = Time.UnscaledNow + held + AfterKick;
        (idea, beside) = (null, null);
        Hold(key, held);
    }

    public void JumpLeft() => Hold(PassKey, ShortTap);
    public void JumpRight() => Hold(ShootKey, ShortTap);
    /// <summary>He swipes and taps, and needs not face anything.</summary>
    public bool Touches => hand == Hand.Swipes;
    public void JumpTo(Vector3 place)
    {
        if (Touches) TapAt(place);
        else if (place.Z > Me.Position.Z) JumpLeft();
        else JumpRight();
    }

    /// <summary>Turns until he faces it.</summary>
    /// <param name="exactly">Degrees that he may be off.</param>
    /// <returns>He faces it.</returns>
    public bool Turns(Vector3 to, float exactly)
    {
        float off = Mathx.DeltaAngle(Me.Object.Yaw, Mathx.YawOf(to - Me.Position));
        if (MathF.Abs(off) < Roughly(exactly))
        {
            Stand();
            return true;
        }
        Turn(off);
        return false;
    }

    /// <summary>A dead ball through a point in the air: a swipe there, or the stick turns the arrow and the gauge gives the power.</summary>
    /// <param name="now">Off: he only aims, and waits for the moment.</param>
    public void StrikeAt(Vector3 point, float power, bool now = true)
    {
        if (!Game.CanShoot) return;
        if (Touches)
        {
            if (now) SwipeTo(point, power);
            return;
        }
        Vector3 kick = Ball.Movement.FreeKickThrough(point, power);
        float up = MathF.Max(5, MathF.Asin(kick.Normalized().Y) * Mathx.Rad2Deg);
        if (PointsArrow(Mathx.YawOf(kick), up, 1) && now) Shoot(power);
    }

    /// <param name="exactly">Degrees that it may be off.</param>
    /// <returns>It points there.</returns>
    public bool PointsArrow(float heading, float elevation, float exactly)
    {
        const float AlongPitch = 90; // from there the arrow counts its degrees
        float ahead = Game.Mode == PratciseGameMode.Corner ? 0 : Game.PenaltyArrow.Object.Yaw;
        float yaw = Game.PenaltyArrow.ClampX(Mathx.DeltaAngle(ahead, heading - AlongPitch)) + ahead - Game.ShootingAngle.X;
        float up = Game.PenaltyArrow.ClampY(elevation) - Game.ShootingAngle.Y, near = Roughly(exactly);
        TurnArrow(MathF.Abs(yaw) < near ? 0 : yaw, MathF.Abs(up) < near ? 0 : up);
        return MathF.Abs(yaw) < near && MathF.Abs(up) < near;
    }

    /// <summary>As far as it turns before he looks again: keys just so long, the stick just so far.</summary>
    private void TurnArrow(float right, float up)
    {
        if (HasScreen)
        {
            PushStick(new Vector2(right, up) / (Core.ShootingArrowMovementSpeed * Reaction));
            return;
        }
        if (right != 0) Hold(right < 0 ? Key.Left : Key.Right, MathF.Abs(right) / Core.ShootingArrowMovementSpeed);
        if (up != 0) Hold(up < 0 ? Key.Down : Key.Up, MathF.Abs(up) / Core.ShootingArrowMovementSpeed);
    }

    private float Held(float power) => Math.Clamp((power + Slip(0.25f)) / BarSpeed, 0.05f, 0.66f);

    private void LetGo()
    {
        Stand();
        if (HasScreen) LiftThumbs(atOnce: true);
        Release(SpecialKey);
        Release(ShootKey);
    }
}
