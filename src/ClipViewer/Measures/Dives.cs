using System.Globalization;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Dives that make no sense to whoever looks on: nobody shoots, the ball is past already, or it passes far below him.</summary>
internal sealed class Dives(Sightings found, List<string> told)
{
    private const double Loses = 0.05; // seconds: somebody has taken the ball so long before he leaves the grass
    // Metres.
    private const float OffTheGrass = 0.25f; // height of his lower foot
    private const float Near = 4.5f; // a ball that passes farther away is no reason to dive
    private const float OnOneSide = 1; // a ball that passes nearer is on neither side of him
    private const float Below = 0.65f; // from his trunk down to the ball, in the picture
    private const float Low = 1.3f; // the height of a ball for which nobody leaps
    private const float Falls = 45; // degrees from upright
    private const float InPost = 0.04f; // metres that everybody sees
    private const float Bundle = 0.85f; // from head to feet in the picture: nobody sees a man who dives
    private const int Long = 12; // frames of a bundle that everybody notices

    private readonly Dictionary<Man, Dive> dives = [];

    private sealed class Dive(double at, string state, Vector3 from)
    {
        public readonly double At = at;
        public readonly string State = state;
        public readonly Vector3 From = from;
        /// <summary>When the ball was last on its way to him or in his hands, when it passed him, and when he began to fall or to fly.</summary>
        public double? Comes, Passes, Falls, Flies;
        public float Under, Ball, Real, Aside, InPost;
        public int Bundled;
    }

    public void Watch(Man keeper, Game game, double now)
    {
        bool isDiving = keeper.State is "master_catch" or "dive_catch" or "medium_jump_catch" or "catch_easy_jump" or "jumptoside_fail_backup";
        bool isKnown = dives.TryGetValue(keeper, out Dive? dive);
        if (isDiving && !isKnown && game.State == GameState.Match) dives[keeper] = dive = new Dive(now, keeper.State, keeper.Place);
        if (dive == null) return;
        if (isDiving)
        {
            Follow(dive, keeper, game.Ball, now);
            return;
        }
        dives.Remove(keeper);
        Judge(dive, keeper);
    }

    private static void Follow(Dive dive, Man keeper, Ball ball, double now)
    {
        float unit = keeper.Animator.Body.Unit;
        Vector3 hips = keeper.Joint(Bone.Pelvis), neck = keeper.Joint(Bone.Neck);
        if (Mathx.Angle(neck - hips, Vector3.UnitY) > Falls) dive.Falls ??= now;
        Vector3 tall = keeper.Joint(Bone.Head) - (keeper.Joint(Bone.FootL) + keeper.Joint(Bone.FootR)) / 2;
        if (dive.Falls != null && Seen(tall, hips.X).Length() < Bundle * unit) dive.Bundled++;
        if (MathF.Min(keeper.Joint(Bone.FootL).Y, keeper.Joint(Bone.FootR).Y) > OffTheGrass * unit && dive.Falls == null) dive.Flies ??= now;
        dive.InPost = MathF.Max(dive.InPost, Flesh.InPost(keeper.Animator));
        if (ball.Owner == keeper.Player) dive.Comes = now;
        if (ball.HasOwner || dive.Passes != null) return;
        Vector3 there = (dive.From - ball.Position).Flat(), way = ball.Movement.Body.Velocity.Flat().Normalized();
        Vector3 aside = way * Vector3.Dot(there, way) - there;
        if (Vector3.Dot(there, way) > 0)
        {
            if (aside.Length() < Near * unit) dive.Comes = now;
            return;
        }
        if (there.Length() > Near * unit) return;
        (dive.Passes, dive.Ball, dive.Real) = (now, ball.SeenAt.Y / unit, ball.Position.Y / unit);
        dive.Under = Seen((hips + neck) / 2 - ball.SeenAt, hips.X).Y / unit;
        dive.Aside = Vector3.Dot((keeper.Place - dive.From).Flat().Normalized(), aside) / unit;
    }

    /// <summary>A way to the right and up, as the main stand sees it.</summary>
    private static Vector2 Seen(Vector3 way, float x)
    {
        Vector3 across = MainStand.Across(x);
        return new Vector2(Vector3.Dot(way, across), way.Y + MainStand.LooksDown * Vector3.Dot(way, Vector3.Cross(across, Vector3.UnitY)));
    }

    private void Judge(Dive dive, Man keeper)
    {
        double? leaves = dive.Flies ?? dive.Falls;
        string fault = leaves == null ? ""
            : dive.Passes == null && (dive.Comes == null || dive.Comes < leaves - Loses) ? "dives with nothing to save"
            : dive.Passes < dive.Flies ? "leaps when it is past"
            : dive.Passes == null ? ""
            : dive.Aside < -OnOneSide ? "dives away from the ball"
            : dive.Ball < Low && dive.Under > Below ? "flies high over a low ball"
            : "";
        if (fault != "") found.See(fault, keeper, dive.At);
        if (dive.InPost > InPost) found.See("hangs in a goalpost", keeper, dive.At);
        if (dive.Bundled > Long) found.See($"is only a bundle in {dive.State}", keeper, dive.At);
        told.Add(string.Create(CultureInfo.InvariantCulture, $"{keeper.Name}@{dive.At:0.00} {dive.State}: comes until {dive.Comes - dive.At:0.00}, "
            + $"passes {dive.Passes - dive.At:0.00}, he falls {dive.Falls - dive.At:0.00}, flies {dive.Flies - dive.At:0.00} s after, "
            + $"{dive.Aside:0.0} m aside, {dive.Under:0.0} m below him, {dive.Ball:0.0} m high (really {dive.Real:0.0}){(leaves == null ? ", stays up" : "")}: {fault}"));
    }
}
