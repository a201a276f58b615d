using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// Hangs on a player and carries his ball. At the feet it goes where the clips say: touched ahead at each step, rolled back in a
/// trick. In the hands it stays between them, and the arms close around it.
/// </summary>
public sealed class BallAnchor(bool hands) : Component
{
    private const float Firmness = 28; // 1/s; soft enough that neither a new clip nor a received ball jumps
    /// <summary>So softly a ball is taken along in the first moment, and after so many seconds it goes as his steps want it.</summary>
    private const float FirstTouch = 3, TakenAlong = 0.18f;
    private const float High = 0.8f, Falling = 9, ToTheFoot = 16; // off the chest it drops

    private static readonly int HoldsBall = Animator.Id("holdsBall");

    /// <summary>Units a second, each second: what a rolling ball does by itself, and what a foot does to it.</summary>
    private const float RollsOn = 25, Pushed = 500;
    private const float InReach = 1.7f, OutOfReach = 2.4f; // from his middle
    /// <summary>Nobody runs faster.</summary>
    private const float Quickest = 18;
    private const float FootComes = 9, FootGoes = 6; // 1/s

    /// <summary>So many seconds before a touch the foot sets out.</summary>
    public const float Foresight = 0.1f;

    private Animator animator = null!;
    private Vector3 at, way, wanted;
    private float foot, needed;

    /// <summary>The ball at his feet must go another way than it rolls by itself: a foot has to be there.</summary>
    public bool NeedsFoot { get; private set; }
    private bool holds;
    private float sinceReceived = TakenAlong;

    protected override void Awake()
    {
        animator = Object.GetInParents<Animator>() ?? throw new InvalidOperationException("a ball anchor needs an animator above it");
        Object.LocalPosition = Place;
    }

    private static readonly int nothing = Animator.Id("None");
    /// <summary>A pass, a shot, a trick.</summary>
    public bool IsActing => animator.NextState(1) is var next and not 0 ? next != nothing : animator.CurrentState(1) != nothing;

    private Vector3 Place => hands ? animator.Body.BetweenHandsOfClips() : animator.Body.BallOfClips();

    /// <summary>In the world: there his clips want the ball now.</summary>
    public Vector3 LeadsTo => Object.Parent!.ToWorld(Place);

    /// <summary>The ball comes from there: the anchor meets it and leads it in.</summary>
    /// <param name="from">Who had it till now, perhaps himself in his hands.</param>
    public void Receive(Vector3 ball, BallAnchor? from)
    {
        const float near = 4.5f; // from farther away it was put here, not played
        bool played = Vector3.DistanceSquared(ball, Object.Position) < near * near;
        Object.LocalPosition = played ? Object.Parent!.ToLocal(ball) : Place;
        sinceReceived = played && !hands && from?.animator != animator ? 0 : TakenAlong;
        (at, way, foot) = (Object.Position, default, 1);
    }

    /// <summary>The ball has been where the clips have it for a while.</summary>
    public void TakeIn()
    {
        (Object.LocalPosition, sinceReceived) = (Place, TakenAlong);
        (at, way) = (Object.Position, default);
    }

    protected override void Animate()
    {
        bool carries = Object.Children.Count > 0;
        if (hands && carries != holds) animator.SetBool(HoldsBall, holds = carries);
        if (!carries) return;
        Vector3 place = Place;
        bool drops = !hands && Object.LocalPosition.Y > place.Y + High;
        sinceReceived += Time.DeltaTime;
        if (hands || drops || sinceReceived < TakenAlong || place.Y > High) Lead(place, drops);
        else RollOn(Object.Parent!.ToWorld(place), Time.DeltaTime);
        wanted = Object.Parent!.ToWorld(place);
    }

    /// <summary>It stays with the hand, the chest or the foot that plays it.</summary>
    private void Lead(Vector3 place, bool drops)
    {
        // A swing of the arm or the foot takes it along at once; only what a new clip wants otherwise comes softly.
        if (!hands && !drops && sinceReceived >= TakenAlong) Object.LocalPosition += place - animator.Body.BallOfClips(Time.DeltaTime);
        if (!hands && sinceReceived < TakenAlong) ComeToHim();
        float taken = Mathx.Clamp01(sinceReceived / TakenAlong); // the chest gives way before the ball drops
        float firmness = drops ? Falling * taken * taken : Mathx.Lerp(FirstTouch, Firmness, taken);
        if (!hands && IsActing) firmness = MathF.Max(firmness, ToTheFoot); // first time: it must be there when the foot is
        Object.LocalPosition = Nearer(place, 1 - MathF.Exp(-firmness * Time.DeltaTime));
        // It rolls on with him, not with the haste in which it was led to his foot: that would carry it off.
        if (Time.DeltaTime > 0) way = (Object.Parent!.ToWorld(place) - wanted).Flat() / Time.DeltaTime;
        if (way.Length() > Quickest) way = way.Normalized() * Quickest;
        at = Object.Position;
        (NeedsFoot, foot) = (false, 1);
    }

    /// <summary>Between two touches it keeps its way, however he turns; then the foot leads it where his steps want it.</summary>
    private void RollOn(Vector3 place, float dt)
    {
        if (dt <= 0) return;
        const float near = 3; // units
        (float catchesUp, float most) = IsActing ? (28, 30) : (11f, 8f); // 1/s, units a second
        if (Vector3.DistanceSquared(place, at) > near * near) (at, way, wanted) = (place, default, place); // he was put somewhere else
        Vector3 gap = (place - at).Flat() * catchesUp, wish = (place - wanted).Flat() / dt + gap.Normalized() * MathF.Min(gap.Length(), most);
        Vector3 pull = wish - way;
        needed = IsActing || pull.Length() > RollsOn * dt || IsTouchedSoon ? Foresight : needed - dt;
        NeedsFoot = needed > 0;
        foot = Mathx.Clamp01(foot + dt * (NeedsFoot ? FootComes : -FootGoes));
        float inReach = IsActing ? 1 : Mathx.Lerp(0.12f, 1, Mathx.InverseLerp(OutOfReach, InReach, Object.Parent!.ToLocal(at).Flat().Length()));
        way += pull.Normalized() * MathF.Min(pull.Length(), Mathx.Lerp(RollsOn, Pushed, foot * foot * inReach) * dt);
        at = (at + way * dt) with { Y = Mathx.Lerp(at.Y, place.Y, 1 - MathF.Exp(-Firmness * dt)) };
        Object.Position = at;
    }

    /// <summary>The clips are about to push it.</summary>
    private bool IsTouchedSoon
    {
        get
        {
            const float moment = 0.03f, push = 3; // seconds, units a second
            return (Pace(Foresight) - Pace(0)).Length() > push;

            Vector3 Pace(float ahead) => (animator.Body.BallOfClips(-ahead - moment) - animator.Body.BallOfClips(-ahead)) / moment;
        }
    }

    /// <summary>A high ball flies on until it meets his chest: it would seem to stop in the air.</summary>
    private void ComeToHim()
    {
        const float pace = 14; // units a second
        Vector3 now = Object.LocalPosition, aside = now.Flat();
        float away = aside.Length();
        if (now.Y < Knees || away <= Trunk) return;
        Object.LocalPosition = aside * (MathF.Max(Trunk, away - pace * Time.DeltaTime) / away) + Vector3.UnitY * now.Y;
    }

    /// <summary>Over the root; and the ball's middle from the middle of the body.</summary>
    private const float Knees = 0.9f, Trunk = 0.72f;

    /// <summary>Part of the way there; past his hips and his chest, not through them.</summary>
    private Vector3 Nearer(Vector3 place, float part)
    {
        const float shoulders = 2.8f;
        Vector3 now = Object.LocalPosition, next = Vector3.Lerp(now, place, part);
        if (hands || next.Y is < Knees or > shoulders || next.Flat().Length() >= Trunk) return next;
        float yaw = Mathx.LerpAngle(Mathx.YawOf(now.Flat()), Mathx.YawOf(place.Flat()), part);
        return Mathx.Direction(yaw) * Trunk + Vector3.UnitY * next.Y;
    }
}
