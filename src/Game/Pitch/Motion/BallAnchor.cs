using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// Hangs on a player and carries his ball. At the feet it goes where the clips say: touched ahead at each step, rolled back in a
/// trick. In the hands it stays between them, and the arms close around it.
/// </summary>
public sealed class BallAnchor(bool hands) : Component
{
    /// <summary>Seconds before a touch at which the foot sets out.</summary>
    public const float Foresight = 0.1f;

    /// <summary>1/s: how closely the ball follows its place. Soft enough that neither a new clip nor a received ball makes it jump.</summary>
    private const float Firmness = 28;
    /// <summary>A received ball follows this softly at first, and after so many seconds with full firmness.</summary>
    private const float FirstTouch = 3, TakenAlong = 0.18f;
    /// <summary>How far a ball that falls off the chest is above its place at the feet. It gets there softly.</summary>
    private const float High = 0.8f, Falling = 9;
    /// <summary>The least firmness while he kicks: the ball must be there when the foot is.</summary>
    private const float ToTheFoot = 16;
    /// <summary>Units a second, each second: how fast a ball at the feet changes its way by itself, and when a foot pushes it.</summary>
    private const float RollsOn = 25, Pushed = 500;
    /// <summary>Units from his middle: a ball in reach takes the foot's whole push, one out of reach hardly any.</summary>
    private const float InReach = 1.7f, OutOfReach = 2.4f;
    /// <summary>
    /// Degrees from straight ahead. Whoever turns a little runs to where it rolls; whoever turns sharply while it is far ahead must have it
    /// with him again at once, or the user could not turn.
    /// </summary>
    private const float Ahead = 35, LeftBeside = 60;
    /// <summary>Units a second: nobody runs faster.</summary>
    private const float Quickest = 18;
    /// <summary>1/s: how quickly the foot gets to the ball, and leaves it.</summary>
    private const float FootComes = 9, FootGoes = 6;
    /// <summary>Units above the player's position up to which a ball is at his legs; and from the middle of his body to that of a ball
    /// that touches it.</summary>
    private const float Knees = 0.9f, Trunk = 0.72f;

    private static readonly int HoldsBall = Animator.Id("holdsBall"), Speed = Animator.Id("speed"), NoAction = Animator.Id("None");

    private Animator animator = null!;
    /// <summary>In the world: where the ball is and how it rolls, and where the clips wanted it in the last frame.</summary>
    private Vector3 at, way, wanted;
    /// <summary>How much of the foot's push reaches the ball, 0 to 1; and for how many more seconds a foot is needed.</summary>
    private float foot, needed;
    private Vector3 facedBefore;
    private bool holds;
    private float sinceReceived = TakenAlong;

    /// <summary>The ball at his feet must go another way than it rolls by itself: a foot has to be there.</summary>
    public bool NeedsFoot { get; private set; }

    /// <summary>He never pushes it far ahead: where ways are narrow he has to have it with him.</summary>
    public bool StaysClose { get; set; }

    protected override void Awake()
    {
        animator = Object.GetInParents<Animator>() ?? throw new InvalidOperationException("a ball anchor needs an animator above it");
        Object.LocalPosition = Place;
    }

    /// <summary>He passes, shoots or does a trick.</summary>
    public bool IsActing => animator.NextState(1) is var next and not 0 ? next != NoAction : animator.CurrentState(1) != NoAction;

    private Vector3 Place => hands ? animator.Body.BetweenHandsOfClips() : AtHisFeet();

    private Vector3 AtHisFeet(float ago = 0) => animator.Body.BallOfClips(ago) + drawnAside;

    /// <summary>Where he is about to kick it, and when he was told so.</summary>
    private Vector3? playsTo;
    private double toldAt;
    /// <summary>How far he has drawn the ball from where his clips want it, to play it past himself.</summary>
    private Vector3 drawnAside;

    /// <summary>
    /// He is about to kick it there, as his clip may not have foreseen. Nobody plays a ball through his own legs: one that would go back past
    /// him he first draws to his side.
    /// </summary>
    /// <param name="exactly">Along a line that he has seen: straight on it stays before him.</param>
    public void PlayTo(Vector3 target, bool exactly) => (playsTo, toldAt, ahead) = (target, Time.Now, exactly ? 0.3f : 0.5f);
    /// <summary>Units before his middle from which it passes nobody. Swinging back he has it at 0.4.</summary>
    private float ahead;

    private void DrawAside(bool carries, float dt)
    {
        const float clear = 1.05f, back = -0.2f, pace = 14, soon = 0.2f; // units from his middle, units a second, seconds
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

    /// <summary>Where in the world his clips want the ball now.</summary>
    public Vector3 LeadsTo => Object.Parent!.ToWorld(Place);

    /// <summary>Takes over a ball that is at <paramref name="ball"/> and leads it in from there.</summary>
    /// <param name="from">The anchor that had it till now; perhaps that of his own hands.</param>
    public void Receive(Vector3 ball, BallAnchor? from)
    {
        const float near = 4.5f; // from farther away it was put here, not played
        bool played = Vector3.DistanceSquared(ball, Object.Position) < near * near;
        Object.LocalPosition = played ? Object.Parent!.ToLocal(ball) : Place;
        sinceReceived = played && !hands && from?.animator != animator ? 0 : TakenAlong;
        (at, way, foot) = (Object.Position, default, 1);
    }

    /// <summary>The ball is at its place at once, as if he had had it for a while.</summary>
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
    /// Straight on at a sprint he pushes it steps ahead and runs after it; whoever turns, runs slowly or comes to a line has it at his feet.
    /// </summary>
    private void PushFar(bool carries, float dt)
    {
        const float runs = 1.15f, sprints = 1.6f; // pace as clips know it
        const float straight = 60, turns = 200, farther = 15, nearer = 6; // degrees a second, 1/s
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

    /// <summary>He would not push it over a line.</summary>
    private static bool HasRoom(Vector3 from, Vector3 way)
    {
        const float room = 10;
        Vector3 there = from + way * room;
        return MathF.Abs(there.X) < PitchMeasures.HalfLength && MathF.Abs(there.Z) < PitchMeasures.HalfWidth;
    }

    /// <summary>It stays with the hand, the chest or the foot that plays it.</summary>
    private void Lead(Vector3 place, bool drops)
    {
        // A swing of the arm or the foot takes it along at once; only what a new clip wants otherwise comes softly.
        if (!hands && !drops && sinceReceived >= TakenAlong) Object.LocalPosition += place - AtHisFeet(Time.DeltaTime);
        if (!hands && sinceReceived < TakenAlong) ComeToHim();
        float taken = Mathx.Clamp01(sinceReceived / TakenAlong); // the chest gives way before the ball drops
        float firmness = drops ? Falling * taken * taken : Mathx.Lerp(FirstTouch, Firmness, taken);
        if (!hands && IsActing) firmness = MathF.Max(firmness, ToTheFoot);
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
        const float near = 6; // units
        Vector3 from = Object.Parent!.ToLocal(at).Flat();
        float away = from.Length(), beside = IsActing ? 0 : Mathx.InverseLerp(Ahead, LeftBeside, MathF.Abs(Mathx.YawOf(from)));
        (float catchesUp, float most) = IsActing ? (28, 30) : (11f, Mathx.Lerp(8, 24, beside)); // 1/s, units a second
        if (Vector3.DistanceSquared(place, at) > near * near) (at, way, wanted) = (place, default, place); // he was put somewhere else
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

    /// <summary>A high ball flies on until it meets his chest: otherwise it would seem to stop in the air.</summary>
    private void ComeToHim()
    {
        const float pace = 14; // units a second
        Vector3 now = Object.LocalPosition, aside = now.Flat();
        float away = aside.Length();
        if (now.Y < Knees || away <= Trunk) return;
        Object.LocalPosition = aside * (MathF.Max(Trunk, away - pace * Time.DeltaTime) / away) + Vector3.UnitY * now.Y;
    }

    /// <summary>The given part of the way to its place, around his hips and chest instead of through them.</summary>
    private Vector3 Nearer(Vector3 place, float part)
    {
        const float shoulders = 2.8f;
        Vector3 now = Object.LocalPosition, next = Vector3.Lerp(now, place, part);
        if (hands || next.Y is < Knees or > shoulders || next.Flat().Length() >= Trunk) return next;
        float yaw = Mathx.LerpAngle(Mathx.YawOf(now.Flat()), Mathx.YawOf(place.Flat()), part);
        return Mathx.Direction(yaw) * Trunk + Vector3.UnitY * next.Y;
    }
}
