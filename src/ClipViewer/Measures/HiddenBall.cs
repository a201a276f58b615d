/*
 * Samples, on each frame of play, how much of the drawn ball is covered by bodies. Watch tests
 * five points of the ball against the men near the line of sight and reports a mostly covered ball
 * to Found, labelled by what the hiding man has to do with it. Before that it lets CountBehind
 * tally men who stand in front without owning the ball, so those counts don't depend on the ball
 * being hidden. The counters are static and add up over the instances until Tell prints them.
 */
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How long players hide the ball from the camera, as both are drawn, and who does it.</summary>
internal sealed class HiddenBall(MatchWatch match)
{
    /// <summary>Units around the ball, across the picture.</summary>
    private const float Near = 4;
    private const float Mostly = 0.6f; // share of the ball that is hidden before people search for it
    private const float Chest = 1.4f; // units

    private static readonly Episodes Found = new();
    private static int frames, hidden, behind, carried, marked, comes;
    private bool wasMarked;

    public void Watch(Game game, double now, float step)
    {
        match.LookAtAll();
        if (!game.IsPlaying || step <= 0 || game.Camera.Get<CameraBlender>() is not { Enabled: true }) return;
        frames++;
        SceneObject seen = game.Ball.Object.Children.First(c => c.Name == "picture");
        Vector3 eye = game.Camera.Object.Position, into = (seen.Position - eye).Normalized();
        Vector3 right = Vector3.Cross(Vector3.UnitY, into).Normalized() * (seen.LocalScale.X * 0.7f), up = Vector3.Cross(into, right);
        // The centre comes first, so by[0] is the man in front of the centre whenever that is
        // covered.
        Vector3[] points = [seen.Position, seen.Position + right, seen.Position - right, seen.Position + up, seen.Position - up];
        CountBehind(game, eye);
        bool isMarked = game.World.All<SpriteRenderer>().First(mark => mark.Object.Name == "ball in focus") is { Visible: true, Object.LocalScale.X: > 1.2f };
        if (isMarked && !wasMarked) comes++;
        wasMarked = isMarked;
        var by = new List<(Man Man, string Limb)>();
        foreach (Vector3 point in points)
            foreach (Man man in match.Men)
            {
                Vector3 way = man.Player.Position - seen.Position;
                // Without its part along the line of sight, the way is the distance from that
                // line. A man 10 units nearer the camera and 3 aside gives 9, below 16, and is
                // tested; one 5 aside gives 25 and is skipped.
                if ((way - into * Vector3.Dot(way, into)).LengthSquared() > Near * Near) continue;
                Vector3 nearer = FigureRenderer.Towards(eye, man.Player.Position, man.Player.Get<FigureRenderer>()?.Nearer ?? 0);
                if (Flesh.Between(man.Animator, nearer, eye, point) is not { } limb) continue;
                by.Add((man, limb));
                break;
            }
        // The inner loop breaks at the first man, so a point counts once at most, and 0.6 of five
        // points means three.
        if (by.Count < Mostly * points.Length) return;
        hidden++;
        if (isMarked) marked++;
        Man who = by[0].Man;
        Ball ball = game.Ball;
        string whose = who.Player.HasBall ? ball.Owner is { BallInHands: true } ? "in his own hands" : "carrier"
            : ball.HasOwner ? who.Player.ParentTeam == ball.Owner!.ParentTeam ? "mate of the carrier" : "opponent of the carrier"
            : ReferenceEquals(ball.PreviousOwner, who.Player) ? "free, who had it last" : "free, another";
        Found.See(whose + (ball.Position.Y > Chest ? ", high" : ", low"), who.Name, now, step);
    }

    /// <summary>
    /// A player who isn't playing the ball stands in front of it. He hides it, or seems to carry it in his hands or on his chest or head.
    /// </summary>
    private void CountBehind(Game game, Vector3 eye)
    {
        const float shins = 1.4f, least = 1;
        SeenBall seen = game.Ball.Object.Get<SeenBall>()!;
        Vector3 ball = game.Ball.Position + seen.Aside, into = (ball - eye).Flat().Normalized();
        float radius = game.Ball.Object.Children.First(c => c.Name == "picture").LocalScale.X;
        // Height the line of sight gains per level unit towards the camera. With the eye 20 above
        // the ball and 40 away it is 0.5, so from a ball at height 0.5 the line passes a man 2
        // units in front at 1.5, just above shins.
        float rises = (eye.Y - ball.Y) / (ball - eye).Flat().Length();
        bool isBehind = false, isCarried = false;
        foreach (Man man in match.Men)
        {
            Vector3 way = ball - man.Animator.Object.ToWorld(man.Animator.Body.Joint(Engine.Animation.Bone.Pelvis)).Flat();
            float deep = Vector3.Dot(way, into);
            // A man beyond the ball has a negative depth, so least drops him too.
            if (man.Player == game.Ball.Owner || deep < least || (way.Flat() - into * deep).Length() > Near) continue;
            isBehind |= Flesh.Between(man.Animator, default, eye, ball) != null;
            isCarried |= way.Y + deep * rises > shins && Flesh.Between(man.Animator, default, eye, ball, 1.3f * radius) != null;
        }
        if (isBehind) behind++;
        if (isCarried) carried++;
    }

    public static void Tell()
    {
        Console.WriteLine($"{(float)behind / frames:0.0%} somebody else stands before it; "
            + $"{(float)carried / frames:0.0%} it is seen at his hands, chest or head");
        // The rate takes 3600 frames for a minute, which fits 60 counted frames a second: 5
        // comings in 7200 frames print 2.5.
        Console.WriteLine($"{hidden} of {frames} frames of play ({(float)hidden / frames:0.0%}); "
            + $"a ring shows where it is in {(float)marked / hidden:0%} of them, and comes {comes * 3600f / frames:0.0} times a minute");
        Found.Print();
    }
}
