using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// Attached to a player, carries his ball. At his feet the ball moves as the animation wants: pushed ahead at each step, rolled back in a trick. In
/// his hands it stays between them.
/// </summary>
public sealed class BallAnchor(bool hands) : Component
{
    /// <summary>Seconds before a touch at which the foot sets out.</summary>
    public const float Foresight = 0.1f;

    // How closely the ball follows its place (1/s).
    private const float Firmness = 28; // soft enough that neither a new clip nor a received ball makes it jump
    private const float FirstTouch = 3; // right after he has received it
    private const float TakenAlong = 0.18f; // seconds from then until full firmness
    private const float ToTheFoot = 16; // at least this during a kick, because the ball must be there when the foot is
    private const float Falling = 9; // while it drops off his chest
    private const float High = 0.8f; // a ball this far above its place at the feet is dropping

    // How fast a ball at the feet can change its way (units/s²).
    private const float RollsOn = 25; // by itself
    private const float Pushed = 500; // when a foot pushes it

    private const float InReach = 1.7f; // a ball this close to his middle gets the full push of the foot
    private const float OutOfReach = 2.4f; // one beyond this distance hardly any
    // Degrees from straight ahead to the ball.
    private const float Ahead = 35; // up to here he runs to where it rolls
    private const float LeftBeside = 60; // from here on it must come back to him at once, or the user could not turn
    private const float Quickest = 18; // units a second: nobody runs faster
    private const float FootComes = 9; // how quickly the foot gets to the ball (1/s)
    private const float FootGoes = 6; // and leaves it
    private const float Knees = 0.9f; // up to this height a ball is at his legs
    private const float Trunk = 0.72f; // from the middle of his body to the middle of a ball that touches it

    private static readonly int HoldsBall = Animator.Id("holdsBall"), Speed = Animator.Id("speed"), NoAction = Animator.Id("None");

    private Animator animator = null!;
    /// <summary>In world space: where the ball is, its velocity, and where the animation wanted it in the last frame.</summary>
    private Vector3 at, way, wanted;
    private float foot; // how much of the foot's push reaches the ball, 0 to 1
    private float needed; // seconds for which a foot is still needed
    private Vector3 facedBefore;
    private bool holds;
    private float sinceReceived = TakenAlong;

    /// <summary>The ball has to change its way, so a foot must be there.</summary>
    public bool NeedsFoot { get; private set; }

    /// <summary>He never pushes the ball far ahead. In narrow places he must keep it close.</summary>
    public bool StaysClose { get; set; }

    protected override void Awake()
    {
        animator = Object.GetInParents<Animator>() ?? throw new InvalidOperationException("a ball anchor needs an animator above it");
        Object.LocalPosition = Place;
    }

    /// <summary>He is passing, shooting or doing a trick.</summary>
    public bool IsActing => animator.NextState(1) is var next and not 0 ? next != NoAction : animator.CurrentState(1) != NoAction;

    private Vector3 Place => hands ? animator.Body.BetweenHandsOfClips() : AtHisFeet();

    private Vector3 AtHisFeet(float ago = 0) => animator.Body.BallOfClips(ago) + drawnAside;

    /// <summary>Where he is about to kick the ball, and when he was told.</summary>
    private Vector3? playsTo;
    private double toldAt;
    /// <summary>How far he has pulled the ball aside to kick it past himself.</summary>
    private Vector3 drawnAside;

    /// <summary>
    /// Tells him where he is about to kick the ball. Nobody kicks it through his own legs: if it would go back past him, he first pulls it to
    /// his side.
    /// </summary>
    /// <param name="exactly">For lessons, where the user sees the line of his kick: the ball is pulled aside less often.</param>
    public void PlayTo(Vector3 target, bool exactly) => (playsTo, toldAt, ahead) = (target, Time.Now, exactly ? 0.3f : 0.5f);
    /// <summary>Units. A ball at least this far in front of him is not pulled aside. During the backswing it is at 0.4.</summary>
    private float ahead;

    private void DrawAside(bool carries, float dt)
    {
        const float clear = 1.05f, back = -0.2f; // units from his middle
        const float pace = 14; // units a second
        const float soon = 0.2f; // seconds
        if (!carries || !IsActing && Time.Now - toldAt > soon) playsTo = null;
        Vector3 aside = default;
        if (playsTo is { } to)
        {
            Vector3 lies = animator.Body.BallOfClips().Flat(), way = (Object.Parent!.ToLocal(to).Flat() - lies).Normalized();
            float along = Vector3.Dot(lies, way);
            Vector3 beside = lies - way * along;
            if (along < ahead && beside.Length() < clear) aside = way * MathF.Max(along, back) + Side(beside, way) * clear - lies;
        }
        Vector3 lacks = aside - drawnAside;
        drawnAside = carries ? drawnAside + lacks.Normalized() * MathF.Min(lacks.Length(), pace * dt) : default;

        static Vector3 Side(Vector3 beside, Vector3 way) => beside.Length() > 0.1f ? beside.Normalized() : new Vector3(way.Z, 0, -way.X);
    }

    /// <summary>Where the animation wants the ball now, in world space.</summary>
    public Vector3 LeadsTo => Object.Parent!.ToWorld(Place);

    /// <summary>Takes over a ball at this position and leads it to its place.</summary>
    /// <param name="from">The anchor that carried the ball until now, possibly the one of his own hands.</param>
    public void Receive(Vector3 ball, BallAnchor? from)
    {
        const float near = 4.5f; // units: from farther away the ball was put here, not played
        bool played = Vector3.DistanceSquared(ball, Object.Position) < near * near;
        Object.LocalPosition = played ? Object.Parent!.ToLocal(ball) : Place;
        sinceReceived = played && !hands && from?.animator != animator ? 0 : TakenAlong;
        (at, way, foot) = (Object.Position, default, 1);
    }

    /// <summary>Puts the ball in its place at once, as if he had had it for a while.</summary>
    public void TakeIn()
    {
        (Object.LocalPosition, sinceReceived) = (Place, TakenAlong);
        (at, way) = (Object.Position, default);
    }

    protected override void Animate()
    {
        bool carries = Object.Children.Count > 0;
        if (hands && carries != holds) animator.SetBool(HoldsBall, holds = carries);
        if (!hands) PushFar(carries, Time.DeltaTime);
        if (!hands) DrawAside(carries, Time.DeltaTime);
        if (!carries) return;
        Vector3 place = Place;
        bool drops = !hands && Object.LocalPosition.Y > place.Y + High;
        sinceReceived += Time.DeltaTime;
        if (hands || drops || sinceReceived < TakenAlong || place.Y > High) Lead(place, drops);
        else RollOn(Object.Parent!.ToWorld(place), Time.DeltaTime);
        wanted = Object.Parent!.ToWorld(place);
    }

    /// <summary>
    /// In a straight sprint he pushes the ball steps ahead and runs after it. When he turns, runs slowly or comes close to a line, he keeps it at his
    /// feet.
    /// </summary>
    private void PushFar(bool carries, float dt)
    {
        const float runs = 1.15f; // value of "speed" at which he begins to push the ball far ahead
        const float sprints = 1.6f; // value at which he pushes it as far as he can
        const float straight = 60; // he may turn this fast meanwhile (degrees a second)
        const float turns = 200; // when he turns this fast he keeps the ball close
        const float farther = 15, nearer = 6; // how quickly he changes to a far or a close push (1/s)
        SceneObject man = Object.Parent!;
        Vector3 faces = man.Forward;
        float far = 0;
        if (carries && !IsActing && !StaysClose && HasRoom(man.Position, faces))
        {
            float turning = MathF.Abs(Mathx.DeltaAngle(Mathx.YawOf(facedBefore), Mathx.YawOf(faces))) / MathF.Max(dt, 1e-3f);
            far = Mathx.InverseLerp(runs, sprints, animator.GetFloat(Speed)) * Mathx.InverseLerp(turns, straight, turning);
        }
        facedBefore = faces;
        float now = animator.Body.PushesFar;
        bool isAtFoot = Object.LocalPosition.Flat().Length() < InReach; // only there he can push it
        animator.Body.PushesFar = now + Math.Clamp(far - now, -nearer * dt, isAtFoot ? farther * dt : 0);
    }

    /// <summary>False if a push ahead would send the ball over a line.</summary>
    private static bool HasRoom(Vector3 from, Vector3 way)
    {
        const float room = 10; // units
        Vector3 there = from + way * room;
        return MathF.Abs(there.X) < PitchMeasures.HalfLength && MathF.Abs(there.Z) < PitchMeasures.HalfWidth;
    }

    /// <summary>Keeps the ball with the hand, chest or foot that plays it.</summary>
    private void Lead(Vector3 place, bool drops)
    {
        // The ball follows the swing of an arm or foot at once. Only jumps between clips are softened.
        if (!hands && !drops && sinceReceived >= TakenAlong) Object.LocalPosition += place - AtHisFeet(Time.DeltaTime);
        if (!hands && sinceReceived < TakenAlong) ComeToHim();
        float taken = Mathx.Clamp01(sinceReceived / TakenAlong); // the chest gives way before the ball drops
        float firmness = drops ? Falling * taken * taken : Mathx.Lerp(FirstTouch, Firmness, taken);
        if (!hands && IsActing) firmness = MathF.Max(firmness, ToTheFoot);
        Object.LocalPosition = Nearer(place, 1 - MathF.Exp(-firmness * Time.DeltaTime));
        // It rolls on at his speed. The speed at which it was led to his foot would carry it away.
        if (Time.DeltaTime > 0) way = (Object.Parent!.ToWorld(place) - wanted).Flat() / Time.DeltaTime;
        if (way.Length() > Quickest) way = way.Normalized() * Quickest;
        at = Object.Position;
        (NeedsFoot, foot) = (false, 1);
    }

    /// <summary>Between two touches the ball keeps its way, however he turns. Then the foot leads it where his steps want it.</summary>
    private void RollOn(Vector3 place, float dt)
    {
        if (dt <= 0) return;
        const float near = 6; // units
        Vector3 from = Object.Parent!.ToLocal(at).Flat();
        float away = from.Length(), beside = IsActing ? 0 : Mathx.InverseLerp(Ahead, LeftBeside, MathF.Abs(Mathx.YawOf(from)));
        (float catchesUp, float most) = IsActing ? (28, 30) : (11f, Mathx.Lerp(8, 24, beside)); // 1/s, units a second
        if (Vector3.DistanceSquared(place, at) > near * near) (at, way, wanted) = (place, default, place); // he was placed somewhere else
        Vector3 gap = (place - at).Flat() * catchesUp, wish = (place - wanted).Flat() / dt + gap.Normalized() * MathF.Min(gap.Length(), most);
        Vector3 pull = wish - way;
        needed = IsActing || away < OutOfReach && (pull.Length() > RollsOn * dt || IsTouchedSoon) ? Foresight : needed - dt;
        NeedsFoot = needed > 0;
        foot = Mathx.Clamp01(foot + dt * (NeedsFoot ? FootComes : -FootGoes));
        float inReach = IsActing ? 1 : Mathx.Lerp(0.12f, 1, Mathx.InverseLerp(OutOfReach, InReach, away));
        way += pull.Normalized() * MathF.Min(pull.Length(), Mathx.Lerp(RollsOn, Pushed, MathF.Max(foot * foot * inReach, beside)) * dt);
        at = (at + way * dt) with { Y = Mathx.Lerp(at.Y, place.Y, 1 - MathF.Exp(-Firmness * dt)) };
        Object.Position = at;
    }

    /// <summary>The animation is about to push the ball.</summary>
    private bool IsTouchedSoon
    {
        get
        {
            const float moment = 0.03f, push = 3; // seconds, units a second
            return (Pace(Foresight) - Pace(0)).Length() > push;

            Vector3 Pace(float ahead) => (animator.Body.BallOfClips(-ahead - moment) - animator.Body.BallOfClips(-ahead)) / moment;
        }
    }

    /// <summary>A high ball flies on until it reaches his chest, or it would seem to stop in the air.</summary>
    private void ComeToHim()
    {
        const float pace = 14; // units a second
        Vector3 now = Object.LocalPosition, aside = now.Flat();
        float away = aside.Length();
        if (now.Y < Knees || away <= Trunk) return;
        Object.LocalPosition = aside * (MathF.Max(Trunk, away - pace * Time.DeltaTime) / away) + Vector3.UnitY * now.Y;
    }

    /// <summary>Moves the ball this share of the way to its place, around his hips and chest instead of through them.</summary>
    private Vector3 Nearer(Vector3 place, float part)
    {
        const float shoulders = 2.8f;
        Vector3 now = Object.LocalPosition, next = Vector3.Lerp(now, place, part);
        if (hands || next.Y is < Knees or > shoulders || next.Flat().Length() >= Trunk) return next;
        float yaw = Mathx.LerpAngle(Mathx.YawOf(now.Flat()), Mathx.YawOf(place.Flat()), part);
        return Mathx.Direction(yaw) * Trunk + Vector3.UnitY * next.Y;
    }
}
