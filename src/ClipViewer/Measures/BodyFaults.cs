/*
 * Compares the joints of each player with those of the frame before and notes whatever moves in a
 * way a body can't. The public Watch first brings all bodies up to date, then checks the ball and
 * the duels, which rely on the places and hips just stored. Known counts the frames since the last
 * break in a player's movement, and checks that need earlier frames wait for it. The findings are
 * static and shared by all instances; Tell prints them.
 */
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Checks all twenty-two bodies for visible mistakes: feet and hips that slide, players who run or turn too fast, joints that jump, feet and hands
/// that miss the ball. Reports when and who.
/// </summary>
/// <param name="lists">Also lists all actions, so that you can take pictures of any of them.</param>
internal sealed class BodyFaults(MatchWatch match, bool lists)
{
    private const float Low = 0.055f; // units; a toe this low is on the ground
    private const float Lying = 0.5f; // units; a hip or joint this low lies on the ground
    private const float Dizzy = 90; // degrees within the frames above; faster turns look wrong
    private const float Hurries = 5; // m/s; faster running looks wrong
    private const float Snap = 28; // degrees per frame; a limb that turns more has jumped
    private const float Deep = 0.06f; // units; a joint lower than this is in the ground
    /// <summary>Number of frames in which a turn is noticeable: 0.2 s.</summary>
    private const int TurnFrames = 12;

    /// <summary>
    /// The pelvis must stay first: the check for gliding on the ground takes index 0 to be the
    /// hips.
    /// </summary>
    private static readonly Bone[] Watched = [Bone.Pelvis, Bone.Head, Bone.HandL, Bone.HandR, Bone.FootL, Bone.FootR, Bone.ShinL, Bone.ShinR];

    /// <summary>
    /// Joints from which the distance to the ball is taken at a touch; the nearest one counts.
    /// </summary>
    private static readonly Bone[] Touching =
        [Bone.ToeL, Bone.ToeR, Bone.FootL, Bone.FootR, Bone.FingersL, Bone.FingersR, Bone.Chest, Bone.Head];

    /// <summary>
    /// Body.Limbs keeps the previous directions under the same indices.
    /// </summary>
    private static readonly (Bone From, Bone To)[] Limbs =
    [
        (Bone.Neck, Bone.Head), (Bone.Pelvis, Bone.Chest), (Bone.UpperArmL, Bone.ForearmL), (Bone.UpperArmR, Bone.ForearmR),
        (Bone.ForearmL, Bone.HandL), (Bone.ForearmR, Bone.HandR), (Bone.ThighL, Bone.ShinL), (Bone.ThighR, Bone.ShinR),
        (Bone.ShinL, Bone.FootL), (Bone.ShinR, Bone.FootR),
    ];

    /// <summary>What is remembered of a player until the next frame.</summary>
    private sealed class Body(Man man)
    {
        public readonly Man Man = man;
        /// <summary>
        /// Both are indexed like Watched. Way is the path covered in the last frame, not yet
        /// divided by time.
        /// </summary>
        public readonly Vector3[] Before = new Vector3[Watched.Length], Way = new Vector3[Watched.Length];
        /// <summary>
        /// Index 0 is left, 1 is right.
        /// </summary>
        public readonly Vector3[] Toe = new Vector3[2], Heel = new Vector3[2];
        /// <summary>
        /// Hips is no position but the level line from the right thigh to the left, which shows
        /// where he faces.
        /// </summary>
        public Vector3 Place, Hips;
        public string State = "", From = "";
        public bool IsShaken;
        /// <summary>Frames for which he has been watched without a break.</summary>
        public int Known;
        /// <summary>Seconds for which he has been leaning like a falling pole.</summary>
        public float Leans;
        /// <summary>
        /// When the present state began.
        /// </summary>
        public double Since;
        /// <summary>Degrees that his hips turned in each of the last frames.</summary>
        public readonly float[] Turns = new float[TurnFrames];
        public readonly Vector3[] Limbs = new Vector3[BodyFaults.Limbs.Length];

        public string Name => Man.Name;
        public Vector3 Joint(Bone bone) => Man.Joint(bone);
    }

    private static readonly Findings
        Slides = new("SLIDING SOLES (cm/s while on the grass)"),
        Glides = new("GLIDING ON THE GROUND (cm/s of the hips)"),
        Paces = new("FASTEST (m/s)"),
        Spins = new("TURNING (degrees in 0.2 s)"),
        Jumps = new("JUMPING JOINTS (change of speed in one frame, m/s)"),
        Snaps = new("SNAPPING LIMBS (degrees in one frame)"),
        Sunk = new("UNDER THE GRASS (cm)"),
        Contacts = new("BALL TO BODY (cm to its surface)"),
        Behind = new("BALL COMES FROM BEHIND HIM (degrees off his front)"),
        Through = new("BALL IN A BODY (cm)"),
        Floats = new("LOWEST JOINT OVER THE GRASS (cm)"),
        Duels = new("BODIES IN EACH OTHER (cm)"),
        Heads = new("ARMS IN THEIR OWN HEAD (cm)"),
        Poles = new("LIKE A FALLING POLE (degrees that he leans from his feet up for longer than a moment, and not into a run)"),
        Seen = new("STATES (seconds)");

    private Body[] bodies = [];
    private BallOwner? owner;
    private Vector3 ballBefore, ballFlight;
    private double now;

    public static void Tell()
    {
        foreach (Findings found in (Findings[])
            [Slides, Glides, Paces, Spins, Jumps, Snaps, Sunk, Contacts, Behind, Through, Floats, Duels, Heads, Poles, Seen])
            found.Print();
    }

    public void Watch(Game game, double time, float step)
    {
        // Built once, at the first call, and kept, since the bodies carry the memory from frame to
        // frame.
        if (bodies.Length == 0) bodies = [.. match.Men.Select(man => new Body(man))];
        // At 60 steps a second, a gap of more than 0.025 s means that frames were missed, and a
        // comparison across it would report false jumps.
        if (time - now > step * 1.5)
            foreach (Body body in bodies) body.Known = 0; // players take their positions while nobody watches
        now = time;
        // The world's own time step is passed on, not the nominal one, so that slow motion can be
        // recognised.
        foreach (Body body in bodies) Watch(body, match.World.Time.DeltaTime);
        WatchBall(game.Ball, game.IsPlaying);
        if (game.IsPlaying) WatchDuels();
    }

    private void Watch(Body man, float dt)
    {
        string state = man.Man.State;
        // A state is noted when it ends, with its length and its beginning. The empty state at the
        // start is left out.
        if (state != man.State)
        {
            if (lists) Console.WriteLine($"{now:0.00} {man.Name} {state}");
            if (man.State.Length > 0) Seen.Note(man.State, (float)(now - man.Since), man.Since, man.Name);
            (man.From, man.State, man.Since) = (man.State, state, now);
        }
        bool isShaken = man.Man.Animator.Body.IsShaken;
        if (lists && isShaken && !man.IsShaken) Console.WriteLine($"{now:0.00} {man.Name} sways, stumbles or leaps");
        man.IsShaken = isShaken;
        Vector3 place = man.Man.Animator.Object.Position;
        // A leap of more than one unit in a frame means that he was put somewhere else. Resetting
        // Known at tiny time steps also keeps them out of the divisions by dt below.
        if (dt < MatchWatch.Step / 2 || Vector3.Distance(place, man.Place) > 1) man.Known = 0; // slow motion doesn't count
        // In the first quarter of a second a fault is booked under both states, as it may come
        // from the change between them.
        string what = now - man.Since < 0.25 ? $"{man.From} -> {man.State}" : man.State;

        for (int side = 0; side < 2; side++)
        {
            Vector3 toe = man.Joint(side == 0 ? Bone.ToeL : Bone.ToeR), heel = man.Joint(side == 0 ? Bone.FootL : Bone.FootR);
            // The toe has to be low in both frames; otherwise a foot that is just landing or
            // lifting would count as sliding.
            if (man.Known > 0 && toe.Y < Low * PitchMeasures.Stature && man.Toe[side].Y < Low * PitchMeasures.Stature)
            {
                // The smaller of the two paths counts, so a foot that turns on its toe or rolls
                // over its heel doesn't slide: if the toe rests and the heel moves 3 cm, the
                // result is 0.
                float slid = MathF.Min((toe - man.Toe[side]).Flat().Length(), (heel - man.Heel[side]).Flat().Length());
                Slides.Note(man.State, slid / Skeleton.UnitsPerMetre * 100 / dt, now, man.Name);
            }
            (man.Toe[side], man.Heel[side]) = (toe, heel);
        }
        Vector3 hips = (man.Joint(Bone.ThighL) - man.Joint(Bone.ThighR)).Flat();
        // WatchPace and WatchLean compare with man.Hips and man.Place, so these may only be
        // overwritten after the calls.
        WatchPace(man, hips, what, place, dt);
        WatchLean(man, place, dt);
        man.Hips = hips;
        for (int i = 0; i < Watched.Length; i++)
        {
            Vector3 joint = man.Joint(Watched[i]), moved = joint - man.Before[i];
            // The difference between two successive paths, as a speed: 2 cm in one frame and 14 cm
            // in the next, at 60 frames a second, give 0.12 m * 60 = 7.2 m/s, just above the limit
            // of 7.
            float jump = (moved - man.Way[i]).Length() / man.Man.Animator.Body.Unit / Math.Max(dt, 0.001f);
            if (i == 0 && man.Known > 0 && joint.Y < Lying)
                Glides.Note(man.State, moved.Flat().Length() / Skeleton.UnitsPerMetre * 100 / dt, now, man.Name);
            // Needs no earlier frame, so it is checked even right after a break.
            if (Deep - joint.Y is > 0 and var deep) Sunk.Note($"{man.State}: {Watched[i]}", deep / Skeleton.UnitsPerMetre * 100, now, man.Name);
            // Way is first valid in the third frame after a break, when Known is 2; the check
            // starts one frame later.
            if (man.Known > 2 && jump > 7) Jumps.Note($"{what}: {Watched[i]}", jump, now, man.Name);
            (man.Before[i], man.Way[i]) = (joint, moved);
        }
        float lowest = MathF.Min(MathF.Min(man.Joint(Bone.ToeL).Y, man.Joint(Bone.ToeR).Y),
            MathF.Min(man.Joint(Bone.Pelvis).Y, man.Joint(Bone.ShinL).Y));
        if (man.Known > 0 && lowest > 0.5f * man.Man.Animator.Body.Stature)
            Floats.Note(man.State, lowest / man.Man.Animator.Body.Unit * 100, now, man.Name);
        // Raised last, so that during the checks it holds the number of earlier frames that can be
        // compared.
        man.Known++;
        man.Place = place;
    }

    private void WatchLean(Body man, Vector3 place, float dt)
    {
        const float much = 17, moment = 0.2f, onHisFeet = 1.2f, fast = 8;
        // The line from the middle between the feet to the neck stands for the whole body; its
        // angle to the vertical is the lean.
        Vector3 feet = (man.Joint(Bone.FootL) + man.Joint(Bone.FootR)) / 2, body = man.Joint(Bone.Neck) - feet;
        float leans = Mathx.Angle(body, Vector3.UnitY);
        Vector3 way = (place - man.Place).Flat();
        // Leaning is natural at more than 8 units a second, or when he leans within 60 degrees of
        // the way he moves, as a dot product above 0.5 means.
        bool runs = way.Length() > fast * dt || Vector3.Dot(body.Flat().Normalized(), way.Normalized()) > 0.5f;
        // One upright, running or lying frame sets the time back to 0, so only an unbroken lean
        // gets past the 0.2 s.
        man.Leans = leans > much && !runs && man.Joint(Bone.Pelvis).Y > onHisFeet && man.Known > 0 ? man.Leans + dt : 0;
        if (man.Leans > moment) Poles.Note(man.State, leans, now, man.Name);
    }

    private void WatchPace(Body man, Vector3 hips, string what, Vector3 place, float dt)
    {
        // Turns from before the break must not enter the new sum.
        if (man.Known == 0) Array.Clear(man.Turns);
        else
        {
            float pace = (place - man.Place).Flat().Length() / Skeleton.UnitsPerMetre / Math.Max(dt, 0.001f);
            if (pace > Hurries) Paces.Note(man.State, pace, now, man.Name);
            // Known picks the slot in turn, so each frame replaces the one from twelve frames ago.
            // When the hips are seen nearly end on from above, their line is too short to give a
            // direction, and the turn counts as 0.
            man.Turns[man.Known % TurnFrames] = hips.Length() > 0.2f ? Mathx.DeltaAngle(Mathx.YawOf(man.Hips), Mathx.YawOf(hips)) : 0;
            // The turns keep their signs: 8 degrees in each of 12 frames make 96 and are noted,
            // but 50 to the left and 50 back cancel out.
            if (MathF.Abs(man.Turns.Sum()) is > Dizzy and var turned) Spins.Note(what, turned, now, man.Name);
        }
        for (int i = 0; i < Limbs.Length; i++)
        {
            // A direction in the world, not relative to the body, so a very fast turn of the whole
            // body shows here too.
            Vector3 limb = man.Joint(Limbs[i].To) - man.Joint(Limbs[i].From);
            if (man.Known > 1 && Mathx.Angle(limb, man.Limbs[i]) is > Snap and var turned)
                Snaps.Note($"{what}: {Limbs[i].To}", turned, now, man.Name);
            man.Limbs[i] = limb;
        }
    }

    private void WatchBall(Ball ball, bool isInPlay)
    {
        BallOwner? holder = ball.Owner;
        // If the ball goes straight from one owner to another, only the taker's touch is noted.
        if (holder != owner)
        {
            if (owner is { } kicker && holder is null) Touch(kicker, "leaves");
            else if (holder is { } taker) Touch(taker, ball.Position.Y > 1.2f ? "taken high" : "taken");
        }
        Vector3 flight = ball.Position - ballBefore;
        // Only a ball that was free in the last frame was received; one taken straight from
        // another owner has no flight to judge.
        if (holder is not null && owner is null && BodyOf(holder) is { } receiver)
        {
            // At the touch the ball is already at his body, so its origin is taken two frames
            // further back along its last flight. The front is the level direction square to the
            // hips.
            Vector3 front = Vector3.Cross(Vector3.UnitY, receiver.Hips), came = (ballBefore - ballFlight * 2 - receiver.Place).Flat();
            float pace = receiver.Man.Player.Controller.Speed, off = Mathx.Angle(front, came);
            // 0 degrees is straight ahead; 75 counts as aside and 120 as behind.
            Behind.Note((off > 110 ? "behind " : off > 60 ? "aside " : "ahead ") + (ball.Position.Y > 1.2f ? "high" : "low")
                + (pace < 0.3f ? " stands" : " runs"), off, now, receiver.Name);
        }
        if (isInPlay)
            foreach (Body man in bodies)
                if (Vector3.DistanceSquared(man.Place, ball.Position) < 16
                    && Flesh.InBall(man.Man.Animator, ball.SeenAt, Stage.BallRadius) is (> 4, _) and var inside)
                    Through.Note($"{man.State}{(ReferenceEquals(man.Man.Player, holder) ? "" : ", not his")}: {inside.What}",
                        inside.Depth, now, man.Name);
        bool atTheFrame = MathF.Abs(ball.Position.X) > PitchMeasures.HalfLength - 1; // a post or the net deflected it
        // A goalkeeper who parries never owns the ball, so his touch is inferred: its path changes
        // by more than 0.15 units from one frame to the next, with him less than 6 units away.
        if (holder is null && owner is null && !atTheFrame && (flight - ballFlight).Length() > 0.15f)
            foreach (SoccerPlayer player in match.Men.Select(m => m.Player))
                if (player.Type == FieldObjectType.Goalkeeper && Vector3.Distance(player.Position, ball.Position) < 6)
                    Touch(player, "turned away");
        (ballBefore, ballFlight) = (ball.Position, flight);
        // Stored last, since everything above compares the new holder with the old one.
        owner = holder;

        void Touch(BallOwner who, string how)
        {
            // An owner who isn't among the watched men is passed over.
            if (BodyOf(who) is not { } man) return;
            if (lists) Console.WriteLine($"{now:0.00} {man.Name} {how}");
            float gap = Touching.Min(bone => (man.Joint(bone) - ball.SeenAt).Length());
            // With the nearest joint 20 cm from the ball's centre this notes 7; below 13 cm the
            // value turns negative.
            Contacts.Note($"{how}: {man.State}", gap / man.Man.Animator.Body.Unit * 100 - 13, now, man.Name);
        }
    }

    /// <summary>
    /// Gives null if no watched player is this very object.
    /// </summary>
    private Body? BodyOf(BallOwner who) => Array.Find(bodies, b => ReferenceEquals(b.Man.Player, who));

    private void WatchDuels()
    {
        const float near = 3, skin = 3;
        for (int i = 0; i < bodies.Length; i++)
        {
            Body one = bodies[i];
            if (Flesh.ArmsInHead(one.Man.Animator) is > 1 and var brushes) Heads.Note(one.State, brushes, now, one.Name);
            // Starting after i visits each pair once and never pairs a man with himself.
            for (int k = i + 1; k < bodies.Length; k++)
            {
                Body other = bodies[k];
                if (Vector3.DistanceSquared(one.Place, other.Place) > near * near) continue;
                (float depth, string limbs) = Flesh.Between(one.Man.Animator, other.Man.Animator);
                if (depth < skin) continue;
                string[] states = [one.State, other.State];
                // Sorted, so that the same two states share one entry whichever of the men comes
                // first.
                Array.Sort(states, StringComparer.Ordinal);
                Duels.Note(string.Join(" + ", states), depth, now,
                    $"{one.Name} {other.Name} ({limbs} {Vector3.Distance(one.Place, other.Place):0.00})");
            }
        }
    }
}
