using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>A player's time on the ball, from the moment he gets it: what he sees, how fast he runs with it, and when opponents may attack him.</summary>
internal sealed class Possession(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>0 to 100. It grows while he keeps the ball, and he sees farther with it.</summary>
    public float Handling { get; private set; }
    /// <summary>He tries a shot from this many columns of cells to the goal line, or fewer. New with every ball he gets.</summary>
    public int ShootsFrom { get; private set; }
    /// <summary>He shoots from this many units to the goal as soon as a corner of it is open. New with every ball, too.</summary>
    public float ShotRange { get; private set; }
    /// <summary>With this ball he notices team-mates who run behind the defence.</summary>
    public bool SeesRuns { get; private set; }

    /// <param name="passer">The team-mate who played the ball to him, if somebody did.</param>
    public void Begin(SoccerPlayer? passer)
    {
        // Units. The receiver of a longer pass counts like a player on a solo run, because everybody has seen the ball come, and all the more the longer
        // it took. Otherwise long balls would be the best way to play.
        const float shortBall = 15, longBall = 60;
        float pass = passer != null && passer != Man ? Vector3.Distance(passer.Position, Man.Position) : 0;
        (Handling, hadBallFor) = (0, pass > shortBall ? Mathx.Lerp(SoloFrom, SoloFully, Math.Clamp(pass / longBall, 0.5f, 1)) : 0);
        ShootsFrom = Random.Range(Shots.NearestTry, Shots.FarthestTry + 1);
        ShotRange = Random.Range(Shots.NearerShot, Shots.LongestShot);
        SeesRuns = Random.Value < Strength.Vision;
        bool isKeepers = passer is { Type: FieldObjectType.Goalkeeper }; // everybody expects an opponent to lie in wait for such a ball
        dawdles = Outlook.IsInMidfield && !isKeepers && Random.Value < Strength.Dawdling + DawdlingAfterEscape * (AiTeam?.Escapes ?? 0);
        (hurriedFor, lingeredFor, lingersAt) = (0, 0, Man.Position);
    }

    /// <summary>Called every frame in which he has the ball. Goalkeepers may only be too slow with it.</summary>
    public void GoOn(float dt)
    {
        bool wasShoved = Controller.RealAvgSpeed < Runs; // if that counted, nobody could take the ball off him by closing in
        if (Vector3.DistanceSquared(Spot, lingersAt) > AFewSteps * AFewSteps) (lingersAt, lingeredFor) = (Spot, wasShoved ? lingeredFor : 0);
        else lingeredFor += dt;
        if (Type == FieldObjectType.Goalkeeper) return;
        Handling = Math.Min(100, Handling + Strength.Handling * dt);
        hadBallFor += Controller.IsSprinting ? dt : dt * Unhurried;
        if (!IsPlayerControlled) hurriedFor = Outlook.IsHurried ? hurriedFor + dt : 0;
    }

    // ---------------------------------------------------------------- whether he notices a challenge

    // Seconds until a player who dawdles notices it.
    private const float NoticesAfter = 1.5f;
    private const float NoticesStormAfter = 0.5f;
    /// <summary>
    /// How much likelier the next receiver is to dawdle after each pass out of a challenge, so that the user doesn't chase in vain.
    /// </summary>
    private const float DawdlingAfterEscape = 0.1f;
    private bool dawdles;
    private float hurriedFor;

    /// <summary>He has noticed the opponent who comes at him, so he may pass in time. A player who dawdles notices the user too late and is tackled.</summary>
    public bool HasSeenHim => !dawdles || !Outlook.IsUserNear || hurriedFor >= (IsStormedAt ? NoticesStormAfter : NoticesAfter);
    /// <summary>From behind he wouldn't see it.</summary>
    public bool IsStormedAt => Man.Game?.ControlledPlayer is { } user && user.StormsAt(Man) && Vector3.Dot(user.Position - Spot, Man.Object.Forward) > 0;

    // ---------------------------------------------------------------- when opponents may attack him

    private const float SoloFrom = 1.2f; // seconds with the ball after which a run begins to count as a solo
    private const float SoloFully = 2; // seconds after which it fully counts as one
    /// <summary>Time with the ball counts only this much while he doesn't sprint, which leaves beginners more time.</summary>
    private const float Unhurried = 0.4f;
    private float hadBallFor;

    /// <summary>How long the user's player has run with the ball alone, from 0 to 1. Opponents and goalkeepers are ready for him by then.</summary>
    public float Solo => IsPlayerControlled ? Mathx.InverseLerp(SoloFrom, SoloFully, hadBallFor) : 0;

    public bool MayBeTackledBy(AiTestPlayer enemy) =>
        Lingers || (!HasJustGotThrowIn && (!IsPlayerControlled || hadBallFor >= enemy.Strength.GraceForUser));

    /// <summary>The receiver of a throw-in stands with his face to the line, so he gets a moment to turn.</summary>
    public bool HasJustGotThrowIn
    {
        get
        {
            const float fliesAndTurns = 2.3f; // seconds
            return AiTeam?.Ball is { SinceThrow: < fliesAndTurns };
        }
    }

    private const float AMoment = 0.6f; // seconds
    private const float AFewSteps = 4; // units
    private const float Runs = 4; // units a second
    private float lingeredFor;
    private Vector3 lingersAt;

    /// <summary>
    /// He keeps the ball without going anywhere. Opponents allow him a moment to look up or shield it, but not to run down the clock.
    /// </summary>
    public bool Lingers => HasBall && lingeredFor > AMoment;

    // ---------------------------------------------------------------- how fast he runs

    private const float AtHisShoulder = 3.5f; // an opponent this close slows the user's carrier down when he sprints
    private const float WhenShouldered = 0.75f; // to this share of his speed
    private const float Fresh = 0.45f; // with more stamina than this, the user's carrier sprints at full speed
    private const float Spent = 0.12f; // with less than this he only jogs
    private const float Jog = 0.5f; // share of his sprinting speed
    // With an opponent this close, a computer's carrier keeps the ball close. That slows him down, so he can be caught.
    private const float AtHisHeels = 16;

    /// <summary>Share of his speed.</summary>
    public float Pace => IsPlayerControlled ? UsersPace : ComputersPace;

    /// <summary>An opponent whom he has just beaten doesn't slow him down, and neither does one who only runs at him.</summary>
    private float ComputersPace => Controller.RunsClear || IsStormedAt ? 1
        : Mathx.Lerp(Strength.Hunted, 1, Mathx.InverseLerp(AtHisHeels / 2, AtHisHeels, Outlook.Room(Spot)));

    /// <summary>
    /// With stamina left, nobody is faster over free grass, and an opponent behind him doesn't slow him down. Without it, sprinting is no faster than
    /// running.
    /// </summary>
    private float UsersPace => !Controller.IsSprinting || Controller.Stamina <= 0 ? 1
        : Mathx.Lerp(Jog, IsHeldUp ? WhenShouldered : 1 / Strength.Speed, Mathx.InverseLerp(Spent, Fresh, Controller.Stamina));

    private bool IsHeldUp
    {
        get
        {
            const float behind = -0.5f; // cosine
            foreach (AiTestPlayer enemy in AiTeam!.Opponents!.Players)
            {
                Vector3 way = (enemy.Position - Spot).Flat();
                if (enemy.Type == FieldObjectType.FieldPlayer && !enemy.Controller.IsBeaten && way.Length() < AtHisShoulder
                    && Vector3.Dot(way.Normalized(), Man.Object.Forward) > behind) return true;
            }
            return false;
        }
    }
}
