using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How long a goalkeeper's hips take from the highest point of a dive to the grass, compared to a falling stone.</summary>
internal sealed class Falls(MatchWatch match)
{
    // Height of his hips in metres.
    private const float Up = 0.75f; // in the air
    private const float Down = 0.3f; // on the ground
    private const float Gravity = 9.81f;

    private static readonly SortedDictionary<string, List<(float Share, string When)>> Found = [];

    private readonly Dictionary<Man, (float High, double Since)> tops = [];

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        foreach (Man man in match.Men)
        {
            if (man.Player.Type != FieldObjectType.Goalkeeper) continue;
            float high = man.Joint(Bone.Pelvis).Y / man.Animator.Body.Unit;
            (float top, double since) = tops.GetValueOrDefault(man);
            if (!man.State.Contains("catch") && !man.State.Contains("jump")) tops[man] = (high, now);
            else if (high >= top - 0.02f) tops[man] = (MathF.Max(high, top), now);
            else if (high < Down)
            {
                tops.Remove(man);
                if (top < Up) continue;
                float stone = MathF.Sqrt(2 * (top - Down) / Gravity);
                string what = man.State;
                (Found.TryGetValue(what, out var all) ? all : Found[what] = []).Add(((float)(now - since) / stone, $"{man.Name}@{since:0.00}"));
            }
        }
    }

    public static void Tell()
    {
        foreach ((string what, var all) in Found)
        {
            all.Sort();
            Console.WriteLine($"{all.Count,4} x {what,-24} in {all[0].Share:0.00} to {all[^1].Share:0.00} of the time that a stone takes, "
                + $"mostly {all[all.Count / 2].Share:0.00}: {string.Join(' ', all.Take(6).Select(a => a.When))}");
        }
    }
}
