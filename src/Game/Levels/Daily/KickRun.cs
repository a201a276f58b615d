using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>
/// One dead ball after another until the run ends. The place "start" in the level file is the ball's, and its yaw is the direction of the kick.
/// </summary>
internal abstract class KickRun : DailyChallengePratcise
{
    private const float InTheAir = 2;
    /// <summary>Seconds after a kick in which the ball may still hit something.</summary>
    private const float Seen = 1;

    private const float LooksUp = 1.8f;
    // After the kick the camera moves forward over the kicker's head, until nothing stands between it and the targets.
    private const float PastBall = 3; // units beyond the ball
    private const float ClosesIn = 0.8f; // seconds
    private const float Closer = 0.75f; // share of the picture's width that is left

    private Quaternion look;
    private Vector3 stands, follows;
    /// <summary>What the camera turns to after the kick. Chosen once for each.</summary>
    private Vector3? goesTo;

    /// <summary>The user has pressed for the next ball.</summary>
    private bool wantsNext;
    /// <summary>Seconds for which the user has held the key since he called for this ball; null once he has let go.</summary>
    private float? holdsOn;

    protected StagedKick Kick { get; private set; } = null!;
    protected float SinceKick { get; private set; }

    /// <summary>The elevation at which the arrow starts. The ring should then be about half as high as the targets.</summary>
    protected virtual float Elevation => 18;
    /// <summary>From far behind with a long lens, so that the kicker doesn't look huge next to the targets.</summary>
    protected virtual KickView View => new();
    /// <summary>How far above the targets the middle of the picture is after the kick, to leave room for the points that rise there.</summary>
    protected virtual float SeesAbove => 3;
    /// <summary>Whether users who swipe take penalties here: they have no arrow to turn.</summary>
    protected virtual bool HasPenalties => false;
    protected bool IsPenalty => HasPenalties && !Game.AimsWithArrow;
    protected override bool StartsWithBall => false;
    protected override bool RunSpansAttempts => true;
    protected override bool FailureEarnsNothing => false;
    protected override float Grace => Kick.HasLeft ? InTheAir : 0;

    protected override void Build()
    {
        base.Build();
        Kick = new StagedKick(Game);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        (SinceKick, goesTo, wantsNext, holdsOn) = (0, null, false, null);
        LevelPlace ball = DrawSpot(Spot(UserPlaces));
        if (IsPenalty)
        {
            Kick.StagePenalty(Me, Elevation);
            ball = ball with { At = StagedKick.PenaltySpot.Flat(), Yaw = 90 };
        }
        else Kick.Stage(Me, ball.At, ball.Yaw, Elevation);
        Vector3 ahead = Mathx.Direction(ball.Yaw);
        Camera.SetPositionAndRotation(ball.At - ahead * View.Back, ball.Yaw);
        stands = Camera.Object.Position = Camera.Object.Position with { Y = View.Height };
        follows = stands + ahead * (View.Back + PastBall);
        Camera.Object.Rotation = look = Mathx.LookRotation(ball.At + ahead * View.Ahead + Vector3.UnitY * LooksUp - Camera.Object.Position);
        Game.Camera.FieldOfView = View.Lens;
        StandStill(View.Back);
    }

    protected override void LateUpdate()
    {
        Game.PlayerSelector.Show(!Kick.HasLeft); // otherwise the marker would point at him from the edge of the picture
        if (!Kick.HasLeft) return;
        Vector3 seen = goesTo ??= Middle(KickTargets) + Vector3.UnitY * SeesAbove;
        float near = Mathx.Smooth(Mathx.Clamp01(SinceKick / ClosesIn));
        Vector3 at = Camera.Object.Position = Vector3.Lerp(stands, follows, near);
        float nearer = Vector3.Distance(stands, seen) / Vector3.Distance(at, seen) * Mathx.Lerp(1, Closer, near);
        Game.Camera.Widen(View.Lens, nearer);
        Camera.Object.Rotation = Mathx.Upright(Quaternion.Slerp(look, Mathx.LookRotation(seen - at), near));
    }

    private static Vector3 Middle(IEnumerable<Vector3> places)
    {
        (Vector3 sum, int count) = (default, 0);
        foreach (Vector3 place in places) (sum, count) = (sum + place, count + 1);
        return sum / Math.Max(1, count);
    }

    private IEnumerable<PratciseCheckpoint> KickZones => Object.AllInChildren<PratciseCheckpoint>()
        .Where(z => z is { IntData: > 0, Object.Active: true, IsShown: true });

    public override IEnumerable<Vector3> KickTargets => KickZones.Select(z => z.Position + new Vector3(0, z.Height / 2, 0));
    public override bool Hits(Vector3 place) => KickZones.Any(z => z.Touches(place));

    /// <summary>Chooses where the ball lies this time.</summary>
    protected virtual LevelPlace DrawSpot(LevelPlace ball) => ball;

    public override void Next() => Kick.Kicked();

    protected override void Tick(float dt)
    {
        base.Tick(dt);
        if (BlockAll) return;
        if (!Kick.HasLeft)
        {
            HoldOn(dt);
            return;
        }
        SinceKick += dt;
        wantsNext |= Presses;
        if (IsTimed && SinceKick > Seen && wantsNext) CallNext();
        else Fly();
    }

    /// <summary>A tap only calls the next ball, because the user hasn't aimed yet. The key must not light up as if it were a shot.</summary>
    private void CallNext()
    {
        NextKick();
        Game.GameControls.Keys.UseUp();
        holdsOn = 0;
    }

    /// <summary>If he still holds the key when he sees the ball, he means the shot.</summary>
    private void HoldOn(float dt)
    {
        if (holdsOn is not { } held) return;
        holdsOn = Game.GameControls.Keys.IsHeld(ControlAction.Shoot) ? held + dt : null;
        if (holdsOn <= Special.LongestTap || holdsOn == null) return;
        holdsOn = null;
        Game.GameControls.ShootByHeldKey();
    }

    /// <summary>A second press says that the user has seen enough of the last ball: the clock is running.</summary>
    private bool Presses =>
        Game.TapOnPitch() || Game.GameControls.Keys.IsPressed(ControlAction.Shoot) || Game.GameControls.Keys.IsPressed(ControlAction.Pass);

    /// <summary>Called every frame after the kick.</summary>
    protected abstract void Fly();

    /// <summary>Puts the next ball down at once, without text or tap. The clock goes on.</summary>
    protected void NextKick() => Restart(first: false);
}

/// <summary>Where the camera stands: higher if things stand behind each other.</summary>
/// <param name="Ahead">How far beyond the ball the middle of the picture is.</param>
internal readonly record struct KickView(float Height, float Back, float Lens, float Ahead)
{
    public KickView() : this(8, 27, 26, 11) { }
}
