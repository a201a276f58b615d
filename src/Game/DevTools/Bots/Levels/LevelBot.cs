using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>
/// A bot for mini-games. <see cref="LevelTactics"/> says in a few lines what to do in each level. The good bot sees and acts ten times a second. The
/// clumsy one is slow and often makes mistakes, the middling one half as many. The hopeless one does nearly everything wrong, so that every level is
/// lost once. The wild one plays well until it does something foolish. The idle one only taps to continue. The parrot and the holder play without
/// looking.
/// </summary>
public sealed partial class LevelBot(Skill skill, Device device = Device.Keys) : Hands
{
    private static readonly Dictionary<string, (Skill Skill, Device Device)> Known = new()
    {
        ["idle"] = (Skill.Idle, Device.Keys),
        ["clumsy"] = (Skill.Clumsy, Device.Keys), ["clumsy-swiper"] = (Skill.Clumsy, Device.Swipes),
        ["clumsy-presser"] = (Skill.Clumsy, Device.Buttons),
        ["middling"] = (Skill.Middling, Device.Keys), ["middling-swiper"] = (Skill.Middling, Device.Swipes),
        ["middling-presser"] = (Skill.Middling, Device.Buttons),
        ["hopeless"] = (Skill.Hopeless, Device.Keys), ["hopeless-swiper"] = (Skill.Hopeless, Device.Swipes),
        ["hopeless-presser"] = (Skill.Hopeless, Device.Buttons),
        ["wild"] = (Skill.Wild, Device.Keys), ["wild-swiper"] = (Skill.Wild, Device.Swipes), ["wild-presser"] = (Skill.Wild, Device.Buttons),
        ["parrot"] = (Skill.Parrot, Device.Keys), ["holder"] = (Skill.Holder, Device.Keys),
        ["good"] = (Skill.Good, Device.Keys), ["swiper"] = (Skill.Good, Device.Swipes), ["presser"] = (Skill.Good, Device.Buttons),
    };

    private const float Pause = 1; // seconds before he taps to continue
    private const float ResultPause = 3.5f; // the same for results, which take longer to read
    // Errors as a share of the clumsy bot's.
    private const float LittleOff = 0.3f; // good
    private const float HalfOff = 0.6f; // middling

    private float sinceLook, waited;

    private static IEnumerable<string> Skills => Known.Keys;

    public static LevelBot OfSkill(string skill) => Known.TryGetValue(skill, out (Skill Skill, Device Device) who)
        ? new LevelBot(who.Skill, who.Device)
        : throw new FormatException($"levels are played by one of {string.Join(", ", Skills)}, not by '{skill}'");

    /// <summary>False for players with a keyboard.</summary>
    protected override bool HasScreen => device != Device.Keys;

    /// <summary>Seconds between two looks.</summary>
    public float Reaction => skill switch { >= Skill.Wild => 0.1f, Skill.Middling => 0.16f, Skill.Clumsy => 0.35f, _ => 0.7f };

    public PratciseGame Game { get; private set; } = null!;
    public Ball Ball => Game.Ball;
    public SoccerPlayer Me => Game.ControlledPlayer!;
    /// <summary>Seconds since the attempt began.</summary>
    public float Seconds { get; private set; }

    /// <summary>Seconds since he noticed that the ball is moving.</summary>
    public float BallFlies { get; private set; }

    protected override void Update()
    {
        if (!Repeats || Time.DeltaTime == 0) base.Update();
        if (PratciseGame.Instance is not { IsReady: true, Data: { } level } game) return;
        Game = game;
        if (game.WaitForTap || !game.Screens.TapToPlay.IsHidden || !game.Screens.ResultUi.IsHidden || !game.HintBubble.IsHidden)
        {
            GoOn();
            return;
        }
        (waited, Seconds) = (0, Seconds + Time.DeltaTime);
        if (Time.DeltaTime > 0)
        {
            if (Learnt != null)
            {
                Repeat();
                return;
            }
            Remember();
        }
        sinceLook += Time.UnscaledDeltaTime;
        BallFlies = Ball.IsMoving ? BallFlies + Time.UnscaledDeltaTime : 0;
        if (skill == Skill.Idle || sinceLook < Reaction || game.ControlledPlayer is null) return;
        sinceLook = 0;
        if (skill == Skill.Holder) HoldOn();
        else if (skill == Skill.Wild && Seconds > sense && Time.Scale > 0) DoSomethingFoolish();
        else LevelTactics.Of(level.Layout.Script)(this);
    }

    private void GoOn()
    {
        AttemptIsOver();
        LetGo();
        Seconds = 0;
        ThinkAnew();
        if ((waited += Time.UnscaledDeltaTime) < (Game.Screens.ResultUi.IsHidden ? Pause : ResultPause)) return;
        waited = 0;
        if (HasScreen) Touch(Input.ScreenSize * new Vector2(0.5f, 0.3f), Input.ScreenSize * new Vector2(0.5f, 0.3f), ShortTap);
        else Tap(Key.Space);
    }

    private void LetGo()
    {
        Stand();
        if (HasScreen) LiftThumbs(atOnce: true);
        Release(SpecialKey);
        Release(ShootKey);
    }

    // ---------------------------------------------------------------- how able he is

    /// <summary>A random error, in units or degrees. The good bot makes small ones too, otherwise no course would be hard for it.</summary>
    public float Slip(float most) => skill switch
    {
        Skill.Wild => 0,
        Skill.Good or Skill.Parrot => Random.Range(-most, most) * LittleOff,
        Skill.Middling => Random.Range(-most, most) * HalfOff,
        Skill.Clumsy => Random.Range(-most, most),
        _ => Random.Range(-most, most) * 3,
    };

    /// <summary>The error that he accepts.</summary>
    private float Roughly(float exactly) => skill switch { >= Skill.Wild => exactly, Skill.Middling => exactly * 1.5f, _ => exactly * 3 };

    /// <summary>Whether he does it right this time.</summary>
    public bool Manages(float shareOfClumsy = 0.6f) => skill switch
    {
        >= Skill.Wild => true,
        Skill.Middling => Random.Value < (1 + shareOfClumsy) / 2,
        Skill.Clumsy => Random.Value < shareOfClumsy,
        _ => false,
    };
}
