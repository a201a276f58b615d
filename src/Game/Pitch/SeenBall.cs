using System.Numerics;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Sits on the ball and knows where it is seen. Behind somebody's legs or back it would be lost: so it is drawn a step beside him, and
/// his feet play it there. Nothing here changes a match.
/// </summary>
public sealed class SeenBall : Component
{
    /// <summary>Units from the ball to a man who may play it, or whom it passes.</summary>
    private const float Near = 3.2f;
    /// <summary>Of the way into the picture: a man covers the ball that leaves him on his far side until one sees it past his head.</summary>
    private const float Behind = 0.35f;

    /// <summary>Across the picture, from the middle of a man to that of a ball that one sees beside him; and so high nothing of him is left.</summary>
    private const float Clear = 0.95f, OverHead = 3.7f;
    /// <summary>From so much farther into the picture he hides it wholly.</summary>
    private const float IsBehind = 0.45f;
    /// <summary>Farther aside no foot would get to it. And it changes sides only when it has gone so far past his middle.</summary>
    private const float Farthest = 1.35f, KeepsSide = 0.5f;
    /// <summary>Seconds: whatever comes out by itself so soon only passes him.</summary>
    private const float Soon = 0.12f;
    /// <summary>A free ball keeps its way until it is so near to whoever may take it: elsewhere it would turn by itself.</summary>
    private const float AtHim = 2;
    /// <summary>Seconds in which it steps aside, and units a second.</summary>
    private const float Steps = 0.09f, Quickest = 7;

    /// <param name="Soon">Where the ball will be in a moment.</param>
    /// <param name="IsHis">He has it.</param>
    private readonly record struct Man(FigureRenderer Figure, Vector3 Soon, bool IsHis)
    {
        /// <summary>From where the game has him to where he is drawn.</summary>
        public Vector3 Aside => Figure.Object.Get<Animator>()?.Body.Aside ?? default;
        public bool Catches => Figure.Object.Get<BallOwner>() is { Type: FieldObjectType.Goalkeeper };
    }

    private readonly List<Man> men = [];
    private FigureRenderer? nearest;
    private float distance = Near;
    private Vector3 beside, stepping, before;
    /// <summary>So far its carrier has taken it along.</summary>
    private Vector3 along, going;
    /// <summary>So far the ball has stayed behind.</summary>
    private Vector3 lag, fromCarrier;
    private bool wasCarried;
    /// <summary>Of its carrier, across the picture: there he keeps it.</summary>
    private float hisSide;

    /// <summary>How near to the camera the man next to it, or who holds it, is drawn; null far from everybody.</summary>
    public float? Nearer { get; private set; }

    /// <summary>In the world: so far from where the game has it.</summary>
    public Vector3 Aside { get; private set; }

    /// <summary>Said anew for every picture.</summary>
    /// <param name="way">From him to the ball.</param>
    /// <param name="comes">How that changes, in units a second.</param>
    /// <param name="isHis">He has it.</param>
    public void Notice(FigureRenderer? man, Vector3 way, Vector3 comes, bool isHis)
    {
        if (man != null) men.Add(new Man(man, Object.Parent?.Get<BallAnchor>()?.LeadsTo ?? Object.Position + comes * Soon, isHis));
        if (isHis) way = default;
        Vector3 into = World.Stage.Camera?.Object.Forward.Flat().Normalized() ?? default;
        way -= into * (MathF.Max(0, Vector3.Dot(way, into)) * (1 - Behind));
        if (way.Length() is var away && away < distance) (nearest, distance) = (man, away);
    }

    protected override void FollowPicture()
    {
        // In somebody's hands it is where they are: else it would lie on the back of a goalkeeper who has turned away.
        Nearer = Get<Ball>()?.Owner is { BallInHands: true } holder ? holder.Get<FigureRenderer>()?.Nearer ?? 0 : nearest?.Nearer;
        (nearest, distance) = (null, Near);
        if (World.Stage.Camera is { } camera) StepAside(camera.Object.Position, Time.DeltaTime);
        men.Clear();
    }

    /// <summary>Whoever makes room for another in the picture takes it along.</summary>
    private void GoAlong(bool wasMoved, float dt)
    {
        const float soon = 0.04f; // seconds: it follows his feet closely, and leaves them without a leap
        Vector3 his = default;
        foreach (Man man in men)
            if (man.IsHis && Object.Parent?.Get<BallAnchor>() != null) his = man.Aside;
        if (wasMoved) (along, going) = (his, default);
        else along = Mathx.SmoothDamp(along, his, ref going, soon, dt, Quickest);
    }

    private void StepAside(Vector3 eye, float dt)
    {
        if (dt <= 0) return; // a paused game keeps its picture
        bool wasMoved = Ball.WasMoved(before, Object.Position);
        GoAlong(wasMoved, dt);
        Vector3 ball = Object.Position + along, line = ball - eye, into = line.Flat().Normalized(), across = Vector3.Cross(Vector3.UnitY, into);
        var view = new View(into, across, -line.Y / MathF.Max(1, line.Flat().Length()));
        float now = Vector3.Dot(beside, across), wanted = 0;
        foreach (Man man in men)
            if (Lacks(man, ball, view, now) is var lacks && MathF.Abs(lacks) > MathF.Abs(wanted)) wanted = lacks;
        StayBeforeKick(Object.Position, dt);
        FlyOver(ball, view, wasMoved, dt);
        TakeUp(Object.Position.Y, wasMoved, dt);
        Vector3 there = across * Math.Clamp(wanted, -Farthest, Farthest) + lag;
        if (wasMoved) (beside, stepping) = (there, default);
        else beside = Mathx.SmoothDamp(beside, there, ref stepping, Steps, dt, Quickest);
        (before, Aside) = (Object.Position, along + beside + Vector3.UnitY * (rise - below));
    }

    /// <summary>
    /// A pass begins with the ball where the clip wants it; but no foot has led it there, perhaps between his legs. So it stays where it
    /// lies, and the foot swings to it.
    /// </summary>
    private void StayBeforeKick(Vector3 ball, float dt)
    {
        const float most = 0.45f, comes = 14; // units; 1/s
        bool stands = Object.Parent is { Parent: { } man } && man.Get<AbstractController>() is { IsMoving: false };
        float rolls = stands ? 0 : 5; // units a second: at the feet of one who stands it lies
        Vector3 now = Object.Parent is { Parent: { } carrier } ? ball - carrier.Position : default, moves = now - fromCarrier;
        bool acts = Object.Parent?.Get<BallAnchor>() is { IsActing: true } && wasCarried;
        if (acts && moves.Length() is var way && way > rolls * dt) lag -= moves * (1 - rolls * dt / way);
        else lag *= MathF.Exp(-dt * comes);
        if (lag.Length() > most) lag *= most / lag.Length();
        lag = lag.Flat();
        (fromCarrier, wasCarried) = (now, Object.Parent?.Get<BallAnchor>() != null);
    }

    private float below, heightBefore;
    private bool wasHeld;

    /// <summary>A goalkeeper who picks up a ball in passing has it in his hands at once; one sees him bend down and take it up.</summary>
    private void TakeUp(float height, bool wasMoved, float dt)
    {
        const float quickest = 5.5f, low = 1; // units a second, units
        bool isHeld = !wasMoved && Get<Ball>()?.Owner is { BallInHands: true }, fromGrass = !wasHeld && heightBefore < low;
        below = isHeld && (fromGrass || below > 0) ? MathF.Max(0, below + height - heightBefore - quickest * dt) : 0;
        (heightBefore, wasHeld) = (height, isHeld);
    }

    private float rise, rising;

    /// <summary>
    /// Somebody stands so close before the kicker that a lifted ball would seem to go through him: it leaves more steeply, and over his head.
    /// </summary>
    private void FlyOver(Vector3 at, in View view, bool wasMoved, float dt)
    {
        const float steep = 0.5f, highest = 3.3f, up = 0.05f, down = 0.16f; // seconds, units, seconds
        float wanted = 0;
        if (Get<Ball>() is { HasOwner: false, IsMoving: true, IsPassed: true, SinceKick: < steep, PreviousOwner: { } kicker } ball)
            foreach (Man man in men)
                if (man.Figure.Object != kicker.Object && !man.Catches && Under(man, at, ball, view) is var lacks and < highest)
                    wanted = MathF.Max(wanted, lacks);
        if (wasMoved) (rise, rising) = (0, 0);
        else rise = Mathx.SmoothDamp(rise, wanted, ref rising, wanted > rise ? up : down, dt);
    }

    /// <summary>So far below the top of his head one will see it pass him; 0 if it does not.</summary>
    private static float Under(in Man man, Vector3 at, Ball ball, in View view)
    {
        const float overHead = 3.9f, soon = 0.3f, justPassed = 0.06f, rolls = 0.4f, near = 7, hisBall = 1.2f; // units, seconds, units
        Vector3 way = at - man.Figure.Feet, pace = ball.Movement.Body.Velocity;
        float past = -Vector3.Dot(way, view.Across) / Vector3.Dot(pace, view.Across);
        if (at.Y < rolls || past is not (> -justPassed and < soon)) return 0;
        way += pace * past + FootballMath.BallGravity * (past * past / 2);
        float deep = MathF.Abs(Vector3.Dot(way, view.Into));
        bool isHis = deep < hisBall && ball.SinceKick + past > Ball.CannotCatchTimeout;
        return deep > near || isHis ? 0 : MathF.Max(0, overHead - way.Y - Vector3.Dot(way, view.Into) * view.Rises);
    }

    /// <summary>So far across the picture it should go, to be seen beside him now and in a moment.</summary>
    private float Lacks(in Man man, Vector3 ball, in View view, float now)
    {
        (float clear, float away) = Covers(man, ball, view);
        (float clearSoon, float soon) = Covers(man, man.Soon + along, view);
        bool isFar = (ball - man.Figure.Feet).Flat().Length() > AtHim;
        if (!man.IsHis && (MathF.Abs(soon) > clearSoon || isFar)) return 0; // it only passes him
        float side = away + now;
        if (man.IsHis && isFar) side = hisSide = 1; // a run-up away: it must not tell the goalkeeper which corner he has in mind
        else if (man.IsHis) side = hisSide = MathF.Abs(soon) > KeepsSide || hisSide == 0 || clear == 0 ? soon : hisSide;
        return MathF.Max(0, MathF.Max(clear, clearSoon) - away * MathF.Sign(side)) * MathF.CopySign(1, side);
    }

    /// <param name="Rises">The eye looks down by so much for each unit of the way.</param>
    private readonly record struct View(Vector3 Into, Vector3 Across, float Rises);

    /// <summary>So far aside from his middle one would see it, and so far aside it is.</summary>
    private static (float Clear, float Beside) Covers(in Man man, Vector3 ball, in View view)
    {
        Vector3 way = ball - man.Figure.Feet;
        float deep = Vector3.Dot(way, view.Into);
        bool isOver = way.Y + deep * view.Rises > OverHead; // there the eye looks past him
        return (isOver ? 0 : Clear * Mathx.Clamp01(deep / IsBehind), Vector3.Dot(way, view.Across));
    }
}
