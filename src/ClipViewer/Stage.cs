/*
 * Plays animation clips on one footballer without a match, and measures sliding feet and the
 * distance from foot to ball. RunTo advances the world in fixed steps, applies orders that are
 * due, and lets Legs pass on clip events and root motion. The first event that doesn't keep the
 * ball sets it flying through Kick. Watch checks the toes after each step, Draw paints the present
 * state, and Faults sums up the worst values so far.
 */
using System.Globalization;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Scenes;
using SkiaSharp;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>A single player on an empty lawn who follows orders, and a ball that leaves when a clip says so.</summary>
internal sealed class Stage
{
    public const float BallRadius = 0.25f;
    private const float Step = 1 / 60f;

    /// <summary>Sets a parameter or fires a trigger at a given time.</summary>
    public readonly record struct Order(float Time, string Name, float Value)
    {
        public static Order Parse(string text)
        {
            // "0:speed=2" becomes time 0, name "speed", value 2. "0.8:kick!" has no value, so it
            // loses its mark and gets 1. The colon is required.
            string[] halves = text.Split(':'), set = halves[1].Split('=');
            return new Order(float.Parse(halves[0], CultureInfo.InvariantCulture), set[0].TrimEnd('!'),
                set.Length == 1 ? 1 : float.Parse(set[1], CultureInfo.InvariantCulture));
        }
    }

    private sealed class Legs : Component, IAnimationListener
    {
        /// <summary>
        /// Holds the latest event until RunTo has read and emptied it; of two events within one
        /// step only the second remains.
        /// </summary>
        public string Last = "";

        void IAnimationListener.OnClipEvent(string name, int value) => Last = name;

        void IAnimationListener.OnRootMotion(Vector3 move, Quaternion turn)
        {
            // The animation only reports its movement, so without this he would move on the spot.
            Object.Position += move;
            Object.Rotation = Quaternion.Normalize(Object.Rotation * turn);
        }
    }

    /// <summary>The content of the game, which is built next to this tool.</summary>
    public static ContentFolder Content =>
        new(Path.Combine(AppContext.BaseDirectory.Replace("ClipViewer", "Desktop", StringComparison.Ordinal), "content"));

    /// <summary>Events after which the player keeps the ball.</summary>
    private static readonly string[] KeepsBall = ["Dummy", "Trick", "TrickDoneEvent", "StoppingDone", "RohDone", "Zakrok", "TackleDoneEvent"];

    private readonly World world = new(content: Content);
    private readonly Animator animator;
    private readonly Legs legs;
    private readonly SceneObject ball;
    private readonly Queue<Order> orders;
    private readonly Painter painter = new();
    private readonly Dress dress;
    private readonly Vector3[] feet = new Vector3[2];
    private readonly float[] slid = new float[2], worst = new float[2];
    private readonly float[] worstAt = new float[2];
    /// <summary>
    /// NaN stands for "no kick yet", which Faults tests.
    /// </summary>
    private float worstHit = float.NaN;
    private Vector3? flying;
    private Vector3 flight;
    private float steer;

    public Stage(bool keeper, Order[] script)
    {
        // RunTo looks only at the head of the queue, so an unsorted order would hold up those
        // behind it. Orders of the same time keep the sequence in which they were given.
        orders = new Queue<Order>(script.OrderBy(o => o.Time));
        dress = new Dress(world.Content, keeper, keeper ? "goalie1" : "1-home");
        SceneObject player = world.Create("player");
        player.Position = new Vector3(0, FootballerAnimation.RootHeight, 0);
        animator = player.Add(keeper ? FootballerAnimation.Goalkeeper(world) : FootballerAnimation.Outfield(world));
        legs = player.Add<Legs>();
        ball = player.AddChild("feet");
        ball.Add(new BallAnchor(hands: false));
        ball.AddChild("ball");
    }

    public float Time => (float)world.Time.Now;
    public string Happened { get; private set; } = "";
    public string Faults => $"feet slid up to {worst[0]:0.0} (at {worstAt[0]:0.00} s), {worst[1]:0.0} cm (at {worstAt[1]:0.00} s);"
        + (float.IsNaN(worstHit) ? " no kick" : $" foot to ball at the kick {worstHit:0} cm");

    /// <summary>
    /// Only goes forward: an earlier time does nothing but clear Happened.
    /// </summary>
    public void RunTo(float time)
    {
        Happened = "";
        // Half a step of tolerance keeps rounding from adding a step: for 0.05 s it stops after
        // three steps, even if Time is then a hair below.
        while (Time < time - Step / 2)
        {
            // Each order falls on the step nearest to its time, before that step is computed; one
            // at 0.8 s is applied after 48 steps.
            while (orders.TryPeek(out Order next) && next.Time <= Time + Step / 2)
            {
                switch (next.Name)
                {
                    case "steer": steer = next.Value; break;
                    case "leap": animator.Body.Leap(); break;
                    case "trip": animator.Body.Trip(); break;
                    default: animator.SetFloat(Animator.Id(next.Name), next.Value); break;
                }
                orders.Dequeue();
            }
            // Degrees a second: "steer=90" turns him by 1.5 degrees a step until another steer
            // order comes.
            animator.Object.Yaw += steer * Step;
            world.Step(Step);
            // Straight on at constant speed. It comes before the event is read, so the ball leaves
            // its place only in the step after the kick.
            if (flying is { } at) flying = at + flight * Step;
            Watch();
            if (legs.Last.Length == 0) continue;
            Happened = legs.Last;
            // Only the first such event kicks, as flying is never set back.
            if (flying == null && !KeepsBall.Contains(legs.Last)) Kick();
            legs.Last = "";
        }
    }

    private void Kick()
    {
        flying = ball.Position;
        flight = animator.Object.Forward * 28 + Vector3.UnitY * 4;
        // Must replace the NaN first, because Math.Min with NaN stays NaN. Then the nearest of the
        // six joints gives the distance, in centimetres.
        worstHit = float.MaxValue;
        foreach (Bone bone in (ReadOnlySpan<Bone>)[Bone.FootL, Bone.FootR, Bone.ToeL, Bone.ToeR, Bone.HandL, Bone.HandR])
            worstHit = Math.Min(worstHit, (World(bone) - ball.Position).Length() / Skeleton.UnitsPerMetre * 100);
    }

    private Vector3 World(Bone bone) => animator.Object.ToWorld(animator.Body.Joint(bone));

    /// <summary>Reports toes that slide: they are low and still move.</summary>
    private void Watch()
    {
        for (int side = 0; side < 2; side++)
        {
            Vector3 toe = World(side == 0 ? Bone.ToeL : Bone.ToeR);
            // Centimetres covered since the last step.
            float way = (toe - feet[side]).Flat().Length() / Skeleton.UnitsPerMetre * 100;
            bool low = toe.Y < 0.075f && feet[side].Y < 0.075f;
            // Adds up one continuous slide and starts again at zero when the toe rises or nearly
            // rests. Steps of 0.3, 0.4 and 0.2 cm give 0.3, 0.7 and 0. The limit of 0.25 cm a step
            // is 15 cm a second.
            slid[side] = low && way > 0.25f ? slid[side] + way : 0;
            // The beginning is left out: feet starts at zero, so the first distance is no
            // movement.
            if (slid[side] > worst[side] && Time > 0.1f) (worst[side], worstAt[side]) = (slid[side], Time);
            feet[side] = toe;
        }
    }

    public SKBitmap Draw(int width, int height, float view, float pitch, float zoom, float middle)
    {
        // Three rows for each bone, filled by Palette and used by the painter to pose the body.
        var rows = new Vector4[Skeleton.Count * 3];
        animator.Body.Palette(rows);
        // The camera follows him over the ground but keeps its height, so rises and falls stay
        // visible.
        Vector3 look = animator.Object.Position.Flat() + new Vector3(0, middle, 0);
        painter.Begin(width, height, look, view, pitch, zoom);
        painter.Lawn();
        painter.Body(dress, rows, animator.Object.Matrix);
        painter.Ball(flying ?? ball.Position, BallRadius);
        return painter.End();
    }
}
