using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How long the ball is drawn inside somebody's leg or foot, and whose.</summary>
internal sealed class BallInLegs(MatchWatch match)
{
    private const float Deep = 5; // centimetres; a foot that plays the ball gets almost this close
    private const float Near = 4; // units around a player
    private const float Boot = 0.045f; // metres: half the thickness of a foot

    private static readonly Findings Found = new("BALL IN A LEG (frames, centimetres)");
    private static int frames, inside;

    public void Watch(Game game, double now, float step)
    {
        match.LookAtAll();
        if (!game.IsPlaying) return;
        frames++;
        Vector3 ball = game.Ball.SeenAt;
        bool isInside = false;
        foreach (Man man in match.Men)
        {
            if (Vector3.DistanceSquared(man.Player.Position, ball) > Near * Near) continue;
            (float depth, string limb) = Flesh.InBall(man.Animator, ball, Stage.BallRadius);
            if (depth < Deep || limb is not ("shin" or "thigh"))
            {
                depth = (Boot + Stage.BallRadius / Skeleton.UnitsPerMetre - Flesh.ToBall(man.Animator, ball, withHands: false).Length()) * 100;
                limb = "foot";
            }
            if (depth < Deep) continue;
            isInside = true;
            string whose = man.Player.HasBall ? "carrier" : ReferenceEquals(game.Ball.PreviousOwner, man.Player) ? "who had it last"
                : game.Ball.HasOwner ? "beside the carrier" : "in the way of a free ball";
            Found.Note($"{limb}, {whose}", depth, now, man.Name);
        }
        if (isInside) inside++;
    }

    public static void Tell()
    {
        Console.WriteLine($"{inside} of {frames} frames of play ({(float)inside / frames:0.0%})");
        Found.Print();
    }
}
