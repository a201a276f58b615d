using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How long players who celebrate a goal have an arm or a hand inside somebody else, hide a face with it, or put their heads together.</summary>
internal sealed class Embraces(MatchWatch match)
{
    private const float Near = 3; // units
    private const float Skin = 2; // centimetres that nobody sees
    private const float Skulls = 0.23f; // metres between the middles of two heads that touch

    private static readonly Episodes All = new();
    private static readonly HashSet<string> Parties = [];
    private static double seconds;

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        if (!game.MenEmbrace) return;
        seconds += dt;
        Vector3 eye = game.Camera.Object.Position;
        Parties.Add($"{match.Name}:{game.Score.HomeScore}-{game.Score.AwayScore}");
        Man[] men = [.. match.Men.Where(m => game.Camera.Sees(m.Player.Position))];
        foreach (Man man in men)
            foreach (Man other in men)
            {
                if (Vector3.Distance(man.Place, other.Place) > Near) continue;
                string who = $"{man.Name} {other.Name}", states = $"{man.State} {other.State}";
                if (Flesh.HidesWithArm(man.Animator, eye, FaceOf(other))) All.See($"arm before {(man == other ? "his own" : "a")} face: {states}", who, now, dt);
                (float depth, string what) = Flesh.ArmIn(man.Animator, other.Animator);
                if (depth > Skin) All.See($"{what}: {(man == other ? "own " + man.State : states)}", who, now, dt);
                if (man == other) continue;
                if (Vector3.Distance(FaceOf(other), FaceOf(man)) < Skulls * man.Animator.Body.Unit) All.See($"heads together: {states}", who, now, dt);
            }
    }

    private static Vector3 FaceOf(Man man)
    {
        const float middle = 0.11f; // metres above the joint
        Vector3 head = man.Joint(Bone.Head);
        return head + Vector3.Normalize(head - man.Joint(Bone.Neck)) * middle * man.Animator.Body.Unit;
    }

    public static void Tell()
    {
        Console.WriteLine($"{Parties.Count} celebrations, {seconds:0} s");
        All.Print();
    }
}
