/*
 * Adds up seconds of play, frame by frame, in static totals that all instances share, so Tell
 * reports on their matches together. Watch passes each frame to two tests: WatchSteered asks
 * whether somebody hides the user's player from the camera, WatchBall whether an opponent's foot
 * seems closer to the ball than the carrier's. Both also record what they find as episodes, sorted
 * by situation.
 */
using Corvane.Engine.Animation;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// What the user must see in a duel: his own player, and who has the ball. Measures how long somebody covers his player, and how long the ball seems
/// to be at an opponent's feet.
/// </summary>
internal sealed class Whose(MatchWatch match)
{
    private const float Near = 6; // units; farther from the ball, nobody seems to have it
    private const float Clearly = 0.25f; // units by which an opponent's foot must be closer than the carrier's
    /// <summary>Hidden share of the user's player.</summary>
    private const float Covered = 0.35f;

    private static readonly Bone[] Feet = [Bone.FootL, Bone.FootR, Bone.ToeL, Bone.ToeR];
    private static readonly Episodes Found = new();
    private static double played, contested, mistaken, steered, covered;

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        // Without an enabled CameraBlender the frame isn't even counted as play, since both tests
        // depend on where the camera is.
        if (!game.IsPlaying || dt <= 0 || game.Camera.Get<CameraBlender>() is not { Enabled: true }) return;
        played += dt;
        Vector3 eye = game.Camera.Object.Position;
        if (match.Men.FirstOrDefault(m => m.Player.IsPlayerControlled) is { } mine) WatchSteered(game, mine, eye, now, dt);
        if (match.Men.FirstOrDefault(m => m.Player == game.Ball.Owner) is { Player.Type: FieldObjectType.FieldPlayer } carrier)
            WatchBall(game, carrier, eye, now, dt);
    }

    private void WatchSteered(Game game, Man mine, Vector3 eye, double now, float dt)
    {
        const float sight = 9;
        steered += dt;
        // Only a man closer to the eye can cover the user's player. The search ends at the first
        // who hides enough, so two men in front still add dt once.
        Man? before = match.Men.FirstOrDefault(m => m != mine && Vector3.Distance(m.Place, mine.Place) < sight
            && Vector3.DistanceSquared(m.Place, eye) < Vector3.DistanceSquared(mine.Place, eye)
            && Flesh.Hidden(mine.Animator, m.Animator, eye) > Covered);
        if (before == null) return;
        covered += dt;
        string what = (before.Player.ParentTeam == mine.Player.ParentTeam ? "mate" : "opponent") + " before the steered man, who "
            + (mine.Player.HasBall ? "has the ball" : before.Player.HasBall ? "goes for his ball" : game.Ball.HasOwner ? "has not" : "goes for a free one");
        Found.See(what, mine.Name, now, dt);
    }

    private void WatchBall(Game game, Man carrier, Vector3 eye, double now, float dt)
    {
        const float low = 1.4f;
        Vector3 ball = game.Ball.Object.Children.First(c => c.Name == "picture").Position, into = (ball - eye).Normalized();
        // Near is measured on the ground, but of those men the one whose foot looks closest to the
        // ball is taken; null if there is none.
        Man? rival = match.Men.Where(m => m.Player.ParentTeam != carrier.Player.ParentTeam && Vector3.Distance(m.Place.Flat(), ball.Flat()) < Near)
            .MinBy(Away);
        if (rival == null || ball.Y > low) return;
        contested += dt;
        // If the carrier's foot is 0.6 units away, the rival's must be within 0.35 to count.
        if (Away(rival) > Away(carrier) - Clearly) return;
        mistaken += dt;
        Found.See((carrier.Player.IsPlayerControlled ? "user's ball" : rival.Player.IsPlayerControlled ? "ball of the user's opponent" : "ball")
            + " at an opponent's feet" + (rival.Player.Controller.IsTackling ? ", who tackles" : ""), carrier.Name, now, dt);

        // Leaves out the part of the way that runs along the line of sight: a foot one unit
        // straight behind the ball is 0 away.
        float Away(Man man) => Feet.Min(bone => man.Joint(bone) - ball is var way ? (way - into * Vector3.Dot(way, into)).Length() : 0);
    }

    public static void Tell()
    {
        Console.WriteLine($"{played:0} s of play; the steered man is covered {covered / Math.Max(steered, 1):0.0%} of it");
        Console.WriteLine($"{contested:0} s with an opponent near the ball: in {mistaken / Math.Max(contested, 1):0.0%} it seems to be his");
        Found.Print();
    }
}
