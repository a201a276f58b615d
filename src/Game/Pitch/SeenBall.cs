using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Decides where the ball is drawn. Behind a man's legs or back the camera would lose it: so it is drawn up to a step beside him, and his
/// feet play it there. The ball of the game itself stays where it is: nothing here changes a match.
/// </summary>
public sealed partial class SeenBall : Component
{
    /// <summary>Units: a man within this distance of the ball lends it his depth in the picture (<see cref="Nearer"/>).</summary>
    private const float Near = 3.2f;
    /// <summary>
    /// A ball on a man's far side counts as nearer to him than it is, by this factor: he covers it until it can be seen past his head.
    /// </summary>
    private const float Behind = 0.35f;
    /// <summary>Units across the picture from a man's middle, and units up, from which he no longer covers the ball.</summary>
    private const float Clear = 1.4f, OverHead = PitchMeasures.SeenHeight;
    /// <summary>A ball so many units farther into the picture than a man is wholly hidden by him.</summary>
    private const float IsBehind = 0.45f;
    /// <summary>The ball is drawn at most so many units aside: no foot reaches farther.</summary>
    private const float Farthest = 1.8f;
    /// <summary>It changes to the other side of its carrier only when it is so many units past his middle.</summary>
    private const float KeepsSide = 0.5f;
    /// <summary>Seconds: a ball that comes into view again so soon only passes the man, and needs no help.</summary>
    private const float Soon = 0.12f;
    /// <summary>Units: a free ball is drawn aside only so near to a man. Farther away one would see it turn for no reason.</summary>
    private const float AtHim = 2;
    /// <summary>The step aside takes so many seconds, at no more than so many units a second.</summary>
    private const float Steps = 0.09f, Quickest = 7;

    /// <summary>A man near the ball in this picture.</summary>
    /// <param name="Soon">Where the ball will be in a moment.</param>
    /// <param name="IsHis">He has it.</param>
    private readonly record struct Man(FigureRenderer Figure, Vector3 Soon, bool IsHis)
    {
        /// <summary>From where the game has him to where he is drawn.</summary>
        public Vector3 Aside => Figure.Object.Get<Animator>()?.Body.Aside ?? default;
        public SoccerPlayer? Player => Figure.Object.Get<SoccerPlayer>();
    }

    private readonly List<Man> men = [];
    private FigureRenderer? nearest;
    private float distance = Near;
    // As it was in the picture before.
    private Vector3 before, eyeBefore, fromCarrier;
    private float heightBefore;
    private bool wasCarried, wasHeld;

    // How far the ball is drawn from its place, for each reason; some with the speed at which that changes.
    /// <summary>So as to be seen beside a man.</summary>
    private Vector3 beside, stepping;
    /// <summary>Because its carrier himself is drawn aside.</summary>
    private Vector3 along, going;
    /// <summary>Because it waits for the kick where it lay.</summary>
    private Vector3 lag;
    /// <summary>Higher, to pass over somebody's head.</summary>
    private float rise, rising;
    /// <summary>Lower, because the goalkeeper is still picking it up.</summary>
    private float below;
    /// <summary>Up where it came from, because it still falls to the foot of whoever kicks it.</summary>
    private Vector3 above;
    /// <summary>As much higher and farther from the man who plays it as he is drawn larger.</summary>
    private Vector3 grown, growing;

    /// <summary>On which side of its carrier the ball is drawn: its sign counts, across the picture; 0 while that is open.</summary>
    private float hisSide;

    /// <summary>How near to the camera the man next to it, or who holds it, is drawn; null far from everybody.</summary>
    public float? Nearer { get; private set; }

    /// <summary>From where the ball is in the game to where it is drawn.</summary>
    public Vector3 Aside { get; private set; }

    /// <summary>Every man near the ball reports himself anew for every picture.</summary>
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
        // A held ball is as near as its holder: else it would be drawn on the back of a goalkeeper who has turned away.
        BallOwner? holder = Get<Ball>()?.Owner is { BallInHands: true } owner ? owner : null;
        Nearer = holder != null ? holder.Get<FigureRenderer>()?.Nearer ?? 0 : nearest?.Nearer;
        (nearest, distance) = (null, Near);
        if (World.Stage.Camera is { } camera)
        {
            StepAside(camera.Object.Position, Time.DeltaTime);
            if (holder == null && Nearer is { } nearer) Nearer = BeforeLegs(nearer, camera.Object.Position);
            IsLost = holder == null && IsBehindSomebody(camera.Object.Position, Time.DeltaTime);
        }
        men.Clear();
    }

    /// <summary>Units up in the picture: a ball on the grass that is seen lower than this is drawn before a man's legs.</summary>
    internal const float Knees = 1.4f;

    /// <summary>
    /// The eye looks flat over the grass: a ball that rolls a few steps behind a man is seen at the height of his shins, and nobody can tell
    /// that it is not before them. So it is drawn there, and no leg ever hides it.
    /// </summary>
    private float BeforeLegs(float nearer, Vector3 eye)
    {
        const float low = 0.8f, wide = 2.5f, leg = 0.8f; // units
        Vector3 ball = Object.Position + Aside, line = ball - eye, into = line.Flat().Normalized();
        float rises = -line.Y / MathF.Max(1, line.Flat().Length());
        if (ball.Y > low) return nearer;
        foreach (Man man in men)
        {
            Vector3 way = (ball - man.Figure.Feet).Flat();
            float deep = Vector3.Dot(way, into);
            if (deep < -leg || ball.Y + deep * rises > Knees || (way - into * deep).Length() > wide) continue;
            nearer = MathF.Max(nearer, man.Figure.Nearer + FigureRenderer.NearerBy(deep + leg, eye, ball));
        }
        return nearer;
    }

    /// <summary>A carrier who is himself drawn aside, to make room for another man, takes the ball along.</summary>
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
        // After a cut it would roll to its new place.
        bool wasMoved = Ball.WasMoved(before.Flat(), Object.Position.Flat()) || Ball.WasMoved(eyeBefore, eye);
        eyeBefore = eye;
        GoAlong(wasMoved, dt);
        Vector3 ball = Object.Position + along;
        View view = ViewOf(ball, eye);
        float now = Vector3.Dot(beside, view.Across), wanted = 0;
        foreach (Man man in men)
            if (StepBeside(man, ball, view, now) is var step && MathF.Abs(step) > MathF.Abs(wanted)) wanted = step;
        StayBeforeKick(Object.Position, dt);
        FlyOver(ball, view, wasMoved, dt);
        FallToHim(before - Object.Position, wasMoved, dt);
        TakeUp(Object.Position.Y, wasMoved, dt);
        GrowWithHim(wasMoved, dt);
        Vector3 there = view.Across * Math.Clamp(wanted, -Farthest, Farthest) + lag;
        if (wasMoved) (beside, stepping) = (there, default);
        else beside = Mathx.SmoothDamp(beside, there, ref stepping, Steps, dt, Quickest);
        GetPastMen(wasMoved, dt);
        JumpFree(wasMoved, view, dt);
        Shield(wasMoved, view, dt);
        Vector3 aside = BeforeTheLines(along + beside + past + grown + knocked + shielded + above);
        (before, Aside) = (Object.Position, aside + Vector3.UnitY * (rise - below));
    }

    /// <summary>
    /// The nearer a line, the nearer to its place: it is seen to cross it when it does, and nobody sees it out, or wide, that is not.
    /// </summary>
    private Vector3 BeforeTheLines(Vector3 aside)
    {
        const float share = 0.5f; // of its way to the line
        float toLine = MathF.Abs(PitchMeasures.ToBoards(Object.Position) - PitchMeasures.BoardDistance);
        return AtMost(aside.Flat(), toLine * share) + Vector3.UnitY * aside.Y;
    }

    private static Vector3 AtMost(Vector3 way, float most) => way.Length() is var length && length > most ? way * (most / length) : way;

    /// <summary>
    /// When a kick begins, its clip wants the ball at another place at once, though no foot has led it there. So it is drawn where it lay,
    /// and the foot swings to it.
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

    /// <summary>
    /// In the game whoever kicks a high ball at once has it at his feet in a moment; in the picture it falls there, and the foot meets it.
    /// </summary>
    /// <param name="drop">How far it has come down since the last picture.</param>
    private void FallToHim(Vector3 drop, bool wasMoved, float dt)
    {
        const float falls = 16, snatched = 2, comes = 12; // units a second, from over his head; units; 1/s
        bool isAtFeet = Get<Ball>()?.Owner is { BallInHands: false } && Object.Parent?.Get<BallAnchor>() != null;
        if (wasMoved || !isAtFeet && above.Y <= 0) above = default;
        else
        {
            Vector3 aside = above.Flat() * MathF.Exp(-dt * comes) + (drop.Y > snatched ? drop.Flat() : default);
            above = aside with { Y = MathF.Max(0, above.Y + drop.Y - falls * dt) };
        }
    }

    /// <summary>In the game a goalkeeper has a rolling ball in his hands at once; in the picture it comes up with them from the grass.</summary>
    private void TakeUp(float height, bool wasMoved, float dt)
    {
        const float quickest = 5.5f, low = 1; // units a second, units
        bool isHeld = !wasMoved && Get<Ball>()?.Owner is { BallInHands: true, Type: FieldObjectType.Goalkeeper };
        bool fromGrass = !wasHeld && heightBefore < low;
        below = isHeld && (fromGrass || below > 0) ? MathF.Max(0, below + height - heightBefore - quickest * dt) : 0;
        (heightBefore, wasHeld) = (height, isHeld);
    }

    /// <summary>Where his chest, his head and his hands are drawn, there a ball must be that they play. One at his feet is there anyway.</summary>
    private void GrowWithHim(bool wasMoved, float dt)
    {
        const float knees = 0.7f, chest = 1.7f, soon = 0.05f; // units, seconds
        Ball? ball = Get<Ball>();
        Vector3 wanted = default;
        if (ball is { Owner: { } owner }) wanted = By(owner.Object, 1);
        else
            foreach (Man man in men)
                if (man.Player is { Type: FieldObjectType.FieldPlayer }
                    && man.Figure.Object.Get<Animator>() is { Body: { Lunges: false, PlaysIt: var share } }
                    && By(man.Figure.Object, share) is var by && by.Y > wanted.Y) wanted = by;
        if (wasMoved) (grown, growing) = (wanted, default);
        else grown = Mathx.SmoothDamp(grown, wanted, ref growing, soon, dt);

        Vector3 By(SceneObject man, float share) => (Object.Position - man.Position.Flat())
            * (((man.Get<Animator>()?.Body.Stature ?? 1) - 1) * share * Mathx.InverseLerp(knees, chest, Object.Position.Y));
    }

    /// <summary>
    /// A lifted ball would seem to go through somebody who stands close before the kicker: it is drawn rising more steeply, over his head.
    /// </summary>
    private void FlyOver(Vector3 at, in View view, bool wasMoved, float dt)
    {
        const float steep = 0.5f, highest = 3.4f, up = 0.05f, down = 0.16f; // seconds, units, seconds
        const float lifted = 0.4f; // units up for each unit of its way: a flatter ball is seen to go past him
        float wanted = 0;
        if (Get<Ball>() is { HasOwner: false, IsMoving: true, IsPassed: true, SinceKick: < steep, PreviousOwner: { } kicker } ball
            && ball.Movement.Body.Velocity is var pace && pace.Y > pace.Flat().Length() * lifted)
            foreach (Man man in men)
                if (man.Player is { Type: FieldObjectType.FieldPlayer } player && player != kicker
                    && BelowHead(man, at, ball, view) is var missing and < highest)
                    wanted = MathF.Max(wanted, missing);
        if (wasMoved) (rise, rising) = (0, 0);
        else rise = Mathx.SmoothDamp(rise, wanted, ref rising, wanted > rise ? up : down, dt);
    }

    /// <summary>How far below the top of his head the ball will pass him in the picture; 0 if it passes above, or not at all.</summary>
    private static float BelowHead(in Man man, Vector3 at, Ball ball, in View view)
    {
        const float above = 0.3f, soon = 0.3f, justPassed = 0.06f, rolls = 0.4f, near = 7, hisBall = 1.2f; // units, seconds, units
        Vector3 way = at - man.Figure.Feet, pace = ball.Movement.Body.Velocity;
        float past = -Vector3.Dot(way, view.Across) / Vector3.Dot(pace, view.Across);
        if (at.Y < rolls || past is not (> -justPassed and < soon)) return 0;
        way += pace * past + FootballMath.BallGravity * (past * past / 2);
        float deep = MathF.Abs(Vector3.Dot(way, view.Into));
        bool isHis = deep < hisBall && ball.SinceKick + past > Ball.CannotCatchTimeout;
        return deep > near || isHis ? 0 : MathF.Max(0, PitchMeasures.SeenHeight + above - way.Y - Vector3.Dot(way, view.Into) * view.Rises);
    }

    /// <summary>How far across the picture the ball must move to be seen beside this man, now and in a moment.</summary>
    private float StepBeside(in Man man, Vector3 ball, in View view, float now)
    {
        (float clear, float away) = Covers(man, ball, view);
        (float clearSoon, float soon) = Covers(man, man.Soon + along, view);
        bool isFar = (ball - man.Figure.Feet).Flat().Length() > AtHim;
        if (!man.IsHis && (MathF.Abs(soon) > clearSoon || isFar)) return 0; // it only passes him
        float side = away + now;
        bool waits = Object.Parent?.Get<BallAnchor>() == null; // for his run-up: a sprinter pushes his own ball as far ahead
        if (man.IsHis && waits) RunUpAslant(man, ball, view);
        if (man.IsHis && isFar && waits) side = hisSide = 1; // always the same: else it would give away the corner he aims at
        else if (man.IsHis) side = hisSide = MathF.Abs(soon) > KeepsSide || hisSide == 0 || clear == 0 ? soon : hisSide;
        return MathF.Max(0, MathF.Max(clear, clearSoon) - away * MathF.Sign(side)) * MathF.CopySign(1, side);
    }

    /// <summary>
    /// Right behind a ball that waits for his kick he would hide it, and beside his hip it would seem to hang in the air. So he is seen to come from
    /// the left, and is at it when he kicks.
    /// </summary>
    private static void RunUpAslant(in Man man, Vector3 ball, in View view)
    {
        const float begins = 6, atBall = 1.8f, aside = 3; // units
        if (man.Figure.Object.Get<Animator>() is not { Body: { } body }) return;
        Vector3 way = (ball - man.Figure.Object.Position).Flat();
        float isInLine = Mathx.InverseLerp(Clear, 0, MathF.Abs(Vector3.Dot(way, view.Across)));
        body.StepsTo = view.Across * -(aside * isInLine * Mathx.InverseLerp(atBall, begins, way.Length()));
    }

    /// <param name="Into">Level, from the eye to the ball.</param>
    /// <param name="Across">Level, across the picture.</param>
    /// <param name="Rises">How far the eye looks down for each unit of the way.</param>
    private readonly record struct View(Vector3 Into, Vector3 Across, float Rises);

    private static View ViewOf(Vector3 ball, Vector3 eye)
    {
        Vector3 line = ball - eye, into = line.Flat().Normalized();
        return new View(into, Vector3.Cross(Vector3.UnitY, into), -line.Y / MathF.Max(1, line.Flat().Length()));
    }

    /// <summary>How far aside from his middle the ball would be seen, and how far aside it is.</summary>
    private static (float Clear, float Beside) Covers(in Man man, Vector3 ball, in View view)
    {
        Vector3 way = ball - man.Figure.Feet;
        float deep = Vector3.Dot(way, view.Into);
        bool isOver = way.Y + deep * view.Rises > OverHead; // there the eye looks past him
        return (isOver ? 0 : Clear * Mathx.Clamp01(deep / IsBehind), Vector3.Dot(way, view.Across));
    }
}
