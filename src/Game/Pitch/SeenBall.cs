using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Decides where the ball is drawn. A player's legs or back would often hide it from the camera, so it is drawn up to a step beside him, and his feet
/// play it there. The ball's real position doesn't change: nothing here affects a match.
/// </summary>
public sealed partial class SeenBall : Component
{
    // Distances are in units, times in seconds.
    private const float Near = 3.2f; // a player this close to the ball lends it his depth in the picture (see Nearer)
    private const float Behind = 0.35f; // a ball behind a player counts as this much closer: he hides it until it shows past his head
    private const float Clear = 1.4f; // this far to the side of a player's middle the ball is in view
    private const float OverHead = PitchMeasures.SeenHeight; // and so it is this high up
    private const float IsBehind = 0.45f; // a ball this far behind a player is completely hidden
    private const float Farthest = 1.8f; // the ball is drawn no farther aside than a foot reaches
    private const float KeepsSide = 0.5f; // the ball changes sides only when it is this far past its carrier's middle
    private const float Soon = 0.12f; // a ball that will be in view again this soon needs no help
    private const float AtHim = 2; // a free ball is drawn aside only this close to a player, or it would seem to turn for no reason
    private const float Quick = 12; // legs hide a free ball that is faster (units a second) for a moment: that shows that it passes behind them
    private const float Steps = 0.09f; // how long the step aside takes
    private const float Quickest = 7; // and its top speed (units a second)
    private const float OffChest = 3; // speed at which a ball begins to fall off a chest (units a second)

    /// <summary>A player near the ball in this picture.</summary>
    /// <param name="Soon">Where the ball will be in a moment.</param>
    /// <param name="IsHis">He has the ball.</param>
    private readonly record struct Man(FigureRenderer Figure, Vector3 Soon, bool IsHis)
    {
        /// <summary>From his real position to where he is drawn.</summary>
        public Vector3 Aside => Figure.Object.Get<Animator>()?.Body.Aside ?? default;
        public SoccerPlayer? Player => Figure.Object.Get<SoccerPlayer>();
    }

    private readonly List<Man> men = [];
    private FigureRenderer? nearest;
    private float distance = Near;
    // Values of the previous picture.
    private Vector3 before, eyeBefore, fromCarrier;
    private float heightBefore;
    private bool wasCarried, wasHeld;

    // How far the ball is drawn from its real place, one field for each reason. Where there is a second one, it is the speed of the first.
    private Vector3 beside, stepping; // to be seen beside a player
    private Vector3 along, going; // because its carrier is drawn aside, too
    private Vector3 lag; // because it waits for the kick where it lay
    private float rise, rising; // higher, to pass over somebody's head
    private float below; // lower, while the goalkeeper is still picking it up
    private Vector3 above; // higher, while it still falls to the foot of the player who has it
    private float falling; // how fast it does
    private Vector3 grown, growing; // higher and farther out, because players are drawn larger than they are

    /// <summary>The player who has the ball has stopped it with his chest.</summary>
    private bool isTaken;

    /// <summary>The side of its carrier on which the ball is drawn. The sign gives the direction across the picture; 0 while undecided.</summary>
    private float hisSide;

    /// <summary>How much nearer to the camera the ball is drawn: like its holder or the player next to it. Null when nobody is near.</summary>
    public float? Nearer { get; private set; }

    /// <summary>The ball is behind the nets, where it is pale. Its shadow and its ring would be easier to see than the ball.</summary>
    public bool IsHidden { get; set; }

    /// <summary>From the ball's real position to where it is drawn.</summary>
    public Vector3 Aside { get; private set; }

    /// <summary>Every player near the ball calls this for every picture.</summary>
    /// <param name="way">From the player to the ball.</param>
    /// <param name="comes">How fast that changes, in units a second.</param>
    /// <param name="isHis">He has the ball.</param>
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
        // A ball in somebody's hands is drawn at his depth. Otherwise it would appear on the back of a goalkeeper who has turned away.
        BallOwner? holder = Get<Ball>()?.Owner is { BallInHands: true } owner ? owner : null;
        Nearer = holder != null ? holder.Get<FigureRenderer>()?.Nearer ?? 0 : nearest?.Nearer;
        (nearest, distance) = (null, Near);
        if (World.Stage.Camera is { } camera)
        {
            StepAside(camera.Object.Position, Time.DeltaTime);
            if (Get<Ball>() is { HasOwner: false, Speed: > Quick }) Nearer ??= 0;
            else if (holder == null && Nearer is { } nearer) Nearer = BeforeLegs(nearer, camera.Object.Position);
            IsLost = holder == null && IsBehindSomebody(camera.Object.Position, Time.DeltaTime);
        }
        men.Clear();
    }

    /// <summary>Units up in the picture. A ball on the grass that appears lower than this is drawn in front of a player's legs.</summary>
    internal const float Knees = 1.4f;

    /// <summary>
    /// The camera looks at a low angle over the grass: a ball a few steps behind a player appears at the height of his shins, where nobody can tell
    /// that it isn't in front of them. So it is drawn in front, and no leg ever hides it.
    /// </summary>
    private float BeforeLegs(float nearer, Vector3 eye)
    {
        const float low = 0.8f; // a higher ball isn't among legs
        const float wide = 2.5f; // units beside a player where the ball may still be among his legs
        const float leg = 0.8f; // units from the middle of a leg to its front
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

    /// <summary>
    /// A carrier who is drawn aside to make room for another player takes the ball along. It stays at his feet if he leaves it there to celebrate.
    /// </summary>
    private void GoAlong(bool wasMoved, float dt)
    {
        const float soon = 0.04f; // seconds: the ball stays close to his feet, and leaves them without a jump
        Vector3 his = default;
        BallOwner? left = Get<Ball>() is { HasOwner: false, IsMoving: false } lying ? lying.PreviousOwner : null;
        foreach (Man man in men)
            if (man.IsHis ? Object.Parent?.Get<BallAnchor>() != null : left != null && man.Player == left) his = man.Aside;
        if (wasMoved) (along, going) = (his, default);
        else along = Mathx.SmoothDamp(along, his, ref going, soon, dt, Quickest);
    }

    private void StepAside(Vector3 eye, float dt)
    {
        if (dt <= 0) return; // a paused game keeps its picture
        // After a cut the ball must not be seen rolling to its new place.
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
        GetPastMen(wasMoved, view, dt);
        JumpFree(wasMoved, view, dt);
        Shield(wasMoved, view, dt);
        Vector3 aside = BeforeTheLines(along + beside + past + grown + knocked + shielded + above);
        (before, Aside) = (Object.Position, aside + Vector3.UnitY * (rise - below));
        MeetBody(wasMoved, dt);
    }

    /// <summary>Near a line the ball is drawn close to its real place, so that it never looks out, or wide of the goal, when it isn't.</summary>
    private Vector3 BeforeTheLines(Vector3 aside)
    {
        const float share = 0.5f; // of its distance to the line
        float toLine = MathF.Abs(PitchMeasures.ToBoards(Object.Position) - PitchMeasures.BoardDistance);
        return AtMost(aside.Flat(), toLine * share) + Vector3.UnitY * aside.Y;
    }

    private static Vector3 AtMost(Vector3 way, float most) => way.Length() is var length && length > most ? way * (most / length) : way;

    /// <summary>
    /// When a kick begins, its clip puts the ball elsewhere at once, though no foot has moved it there. So the ball is drawn where it lay, and the
    /// foot swings to it.
    /// </summary>
    private void StayBeforeKick(Vector3 ball, float dt)
    {
        const float farthest = 0.45f; // units
        const float returns = 14; // 1/s
        bool stands = Object.Parent is { Parent: { } man } && man.Get<AbstractController>() is { IsMoving: false };
        float rolls = stands ? 0 : 5; // units a second: at the feet of a standing player the ball lies still
        Vector3 now = Object.Parent is { Parent: { } carrier } ? ball - carrier.Position : default, moves = now - fromCarrier;
        bool acts = Object.Parent?.Get<BallAnchor>() is { IsActing: true } && wasCarried;
        if (acts && moves.Length() is var way && way > rolls * dt) lag -= moves * (1 - rolls * dt / way);
        else lag *= MathF.Exp(-dt * returns);
        if (lag.Length() > farthest) lag *= farthest / lag.Length();
        lag = lag.Flat();
        (fromCarrier, wasCarried) = (now, Object.Parent?.Get<BallAnchor>() != null);
    }

    /// <summary>
    /// A player who takes a high ball has it at his feet at once. In the picture it flies on to his chest, rests there for a moment and falls, the
    /// last bit slowly, onto his foot. If he kicks it first time, it falls faster, and the foot meets it.
    /// </summary>
    /// <param name="drop">How far the ball has come down since the last picture.</param>
    private void FallToHim(Vector3 drop, bool wasMoved, float dt)
    {
        const float onFoot = 7, fastest = 15; // speeds at which it falls (units a second)
        const float chest = 2.5f, foot = 1; // heights at which they take the ball
        const float jumped = 2; // units: a larger drop within one picture is the jump to his feet
        const float returns = 12; // how quickly the ball comes back to his side (1/s)
        const float hurries = 4; // the same for its height while he kicks
        BallAnchor? feet = Get<Ball>()?.Owner is { BallInHands: false } ? Object.Parent?.Get<BallAnchor>() : null;
        Vector3 aside = above.Flat() * MathF.Exp(-dt * returns);
        if (wasMoved || feet == null)
        {
            above = wasMoved ? default : aside with { Y = Mathx.MoveTowards(above.Y, 0, fastest * dt) };
            (falling, isTaken, isOffChest) = (wasMoved ? 0 : drop.Y / dt, false, false);
            return;
        }
        float height = Object.Position.Y, now = height + drop.Y + above.Y;
        if (!isTaken && now - falling * dt < chest) (isTaken, falling) = (true, OffChest);
        falling = MathF.Max(feet.IsActing ? now * hurries : 0, falling) - FootballMath.BallGravity.Y * dt;
        falling = MathF.Min(falling, !feet.IsActing && now < foot ? onFoot : fastest);
        float next = MathF.Max(now - falling * dt, isOffChest ? Core.BallZeroY : MathF.Min(now, height)); // not before the real ball is as low
        above = (drop.Y > jumped ? aside + drop.Flat() : aside) with { Y = next - height };
    }

    /// <summary>A goalkeeper has a rolling ball in his hands at once. In the picture it comes up from the grass with them.</summary>
    private void TakeUp(float height, bool wasMoved, float dt)
    {
        const float quickest = 5.5f; // units a second
        const float low = 1; // units
        bool isHeld = !wasMoved && Get<Ball>()?.Owner is { BallInHands: true, Type: FieldObjectType.Goalkeeper };
        bool fromGrass = !wasHeld && heightBefore < low;
        below = isHeld && (fromGrass || below > 0) ? MathF.Max(0, below + height - heightBefore - quickest * dt) : 0;
        (heightBefore, wasHeld) = (height, isHeld);
    }

    /// <summary>
    /// Players are drawn larger than they are, so a ball at chest, head or hands must be drawn higher, too. At the feet nothing changes.
    /// </summary>
    private void GrowWithHim(bool wasMoved, float dt)
    {
        const float knees = 0.7f, chest = 1.7f; // units
        const float soon = 0.05f; // seconds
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

        // He grows from the sole of his feet, which a leap has lifted off the grass.
        Vector3 By(SceneObject man, float share) => (Object.Position + above - man.Position + Vector3.UnitY * FootballerAnimation.RootHeight)
            * (((man.Get<Animator>()?.Body.Stature ?? 1) - 1) * share * Mathx.InverseLerp(knees, chest, Object.Position.Y + above.Y));
    }

    /// <summary>A lifted ball would seem to go through a player close to the kicker. So it is drawn rising more steeply, over his head.</summary>
    private void FlyOver(Vector3 at, in View view, bool wasMoved, float dt)
    {
        const float justKicked = 0.5f, up = 0.05f, down = 0.16f; // seconds
        const float highest = 3.4f; // units
        const float lifted = 0.4f; // rise for each unit forwards: a flatter ball visibly goes past the player
        float wanted = 0;
        if (Get<Ball>() is { HasOwner: false, IsMoving: true, IsPassed: true, SinceKick: < justKicked, PreviousOwner: { } kicker } ball
            && ball.Movement.Body.Velocity is var pace && pace.Y > pace.Flat().Length() * lifted)
            foreach (Man man in men)
                if (man.Player is { Type: FieldObjectType.FieldPlayer } player && player != kicker
                    && BelowHead(man, at, ball, view) is var missing and < highest)
                    wanted = MathF.Max(wanted, missing);
        if (wasMoved) (rise, rising) = (0, 0);
        else rise = Mathx.SmoothDamp(rise, wanted, ref rising, wanted > rise ? up : down, dt);
    }

    /// <summary>How far below the top of a player's head the ball would pass him in the picture; 0 if it passes above him or not at all.</summary>
    private static float BelowHead(in Man man, Vector3 at, Ball ball, in View view)
    {
        const float above = 0.3f; // units of air between head and ball
        const float rolls = 0.4f; // a lower ball only rolls
        const float near = 7; // a ball farther in front of him or behind him doesn't seem to hit him
        const float hisBall = 1.2f; // a ball this close is his to take
        const float soon = 0.3f; // seconds until the ball passes him
        const float justPassed = 0.06f; // seconds since it has passed him
        Vector3 way = at - man.Figure.Feet, pace = ball.Movement.Body.Velocity;
        float past = -Vector3.Dot(way, view.Across) / Vector3.Dot(pace, view.Across);
        if (at.Y < rolls || past is not (> -justPassed and < soon)) return 0;
        way += pace * past + FootballMath.BallGravity * (past * past / 2);
        float deep = MathF.Abs(Vector3.Dot(way, view.Into));
        bool isHis = deep < hisBall && ball.SinceKick + past > Ball.CannotCatchTimeout;
        return deep > near || isHis ? 0 : MathF.Max(0, PitchMeasures.SeenHeight + above - way.Y - Vector3.Dot(way, view.Into) * view.Rises);
    }

    /// <summary>How far across the picture the ball must move to be seen beside this player, now and in a moment.</summary>
    private float StepBeside(in Man man, Vector3 ball, in View view, float now)
    {
        (float clear, float away) = Covers(man, ball, view);
        (float clearSoon, float soon) = Covers(man, man.Soon + along, view);
        bool isFar = (ball - man.Figure.Feet).Flat().Length() > AtHim;
        if (!man.IsHis && (MathF.Abs(soon) > clearSoon || isFar)) return 0; // the ball only passes him
        float side = away + now;
        bool waits = Object.Parent?.Get<BallAnchor>() == null; // for his run-up; a sprinter's ball can be as far ahead of him
        if (man.IsHis && waits) RunUpAslant(man, ball, view);
        if (man.IsHis && isFar && waits) side = hisSide = 1; // always the same side, or it would give away the corner he aims at
        else if (man.IsHis) side = hisSide = MathF.Abs(soon) > KeepsSide || hisSide == 0 || clear == 0 ? soon : hisSide;
        return MathF.Max(0, MathF.Max(clear, clearSoon) - away * MathF.Sign(side)) * MathF.CopySign(1, side);
    }

    /// <summary>
    /// A set-piece taker right behind the ball would hide it, and a ball drawn beside his hip would seem to hang in the air. So he is drawn running
    /// up from the left, and reaches the ball as he kicks it.
    /// </summary>
    private static void RunUpAslant(in Man man, Vector3 ball, in View view)
    {
        const float begins = 6, atBall = 1.8f; // units from him to the ball
        const float aside = 3; // units
        if (man.Figure.Object.Get<Animator>() is not { Body: { } body }) return;
        Vector3 way = (ball - man.Figure.Object.Position).Flat();
        float isInLine = Mathx.InverseLerp(Clear, 0, MathF.Abs(Vector3.Dot(way, view.Across)));
        body.StepsTo = view.Across * -(aside * isInLine * Mathx.InverseLerp(atBall, begins, way.Length()));
    }

    /// <param name="Into">Horizontal direction from the camera to the ball.</param>
    /// <param name="Across">Horizontal direction across the picture.</param>
    /// <param name="Rises">How far the camera looks down for each unit forwards.</param>
    private readonly record struct View(Vector3 Into, Vector3 Across, float Rises);

    private static View ViewOf(Vector3 ball, Vector3 eye)
    {
        Vector3 line = ball - eye, into = line.Flat().Normalized();
        return new View(into, Vector3.Cross(Vector3.UnitY, into), -line.Y / MathF.Max(1, line.Flat().Length()));
    }

    /// <summary>How far from the player's middle the ball must be to be in view, and how far it is.</summary>
    private static (float Clear, float Beside) Covers(in Man man, Vector3 ball, in View view)
    {
        Vector3 way = ball - man.Figure.Feet;
        float deep = Vector3.Dot(way, view.Into);
        bool isOver = way.Y + deep * view.Rises > OverHead; // the ball is in view over his head
        return (isOver ? 0 : Clear * Mathx.Clamp01(deep / IsBehind), Vector3.Dot(way, view.Across));
    }
}
