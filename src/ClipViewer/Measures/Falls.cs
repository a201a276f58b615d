using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How long a goalkeeper's hips take to the highest point of a dive and from there to the grass, compared to a stone. And whether shoulders, hips and
/// legs come down one after the other, or all at once like a plank.
/// </summary>
internal sealed class Falls(MatchWatch match)
{
    // Height of his hips in metres.
    private const float Up = 0.75f; // in the air
    private const float Down = 0.3f; // on the ground, also for the other joints
    private const float TakesOff = 0.2f; // height of his lower ankle
    private const float Gravity = 9.81f;
    private const double Longest = 0.6; // seconds until all of him is down

    private static readonly SortedDictionary<string, List<(float Share, float Takes, float Rises, string When)>> Found = [];

    private readonly Dictionary<Man, Fall> falls = [];

    private sealed class Fall(double now)
    {
        public float High, From;
        public double Top = now, Leaves = now;
        public double? First, Hips;
        public string State = "";
    }

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        foreach (Man man in match.Men)
        {
            if (man.Player.Type != FieldObjectType.Goalkeeper) continue;
            bool dives = man.State.Contains("catch") || man.State.Contains("jump");
            if (!falls.TryGetValue(man, out Fall? fall))
            {
                if (!dives) continue;
                falls[man] = fall = new Fall(now);
            }
            float high = HeightOf(man, Bone.Pelvis);
            float foot = MathF.Min(HeightOf(man, Bone.FootL), HeightOf(man, Bone.FootR));
            if (foot < TakesOff && fall.High - 0.02f <= high) (fall.Leaves, fall.From) = (now, high);
            if (fall.Hips == null && high >= fall.High - 0.02f) (fall.High, fall.Top, fall.First) = (MathF.Max(high, fall.High), now, null);
            if (fall.Hips == null && high < Down) (fall.Hips, fall.State) = (now, man.State);
            float shoulder = MathF.Min(HeightOf(man, Bone.UpperArmL), HeightOf(man, Bone.UpperArmR));
            if (MathF.Min(shoulder, high) < Down) fall.First ??= now;
            if (fall.Hips is { } landed && (MathF.Max(shoulder, foot) < Down || now - landed > Longest)) Note(man, fall, landed, now);
            else if (dives || fall.Hips != null) continue;
            falls.Remove(man);
        }
    }

    private static float HeightOf(Man man, Bone bone) => man.Joint(bone).Y / man.Animator.Body.Unit;

    private static void Note(Man man, Fall fall, double landed, double now)
    {
        if (fall.High < Up) return;
        float stone = MathF.Sqrt(2 * (fall.High - Down) / Gravity), thrown = MathF.Sqrt(2 * MathF.Max(0.01f, fall.High - fall.From) / Gravity);
        (Found.TryGetValue(fall.State, out var all) ? all : Found[fall.State] = [])
            .Add(((float)(landed - fall.Top) / stone, (float)(now - (fall.First ?? landed)), (float)(fall.Top - fall.Leaves) / thrown,
                $"{man.Name}@{fall.Top:0.00}"));
    }

    public static void Tell()
    {
        foreach ((string what, var all) in Found)
        {
            all.Sort();
            float[] takes = [.. all.Select(a => a.Takes).Order()], rises = [.. all.Select(a => a.Rises).Order()];
            Console.WriteLine($"{all.Count,4} x {what,-24} in {all[0].Share:0.00} to {all[^1].Share:0.00} of the time that a stone takes, "
                + $"mostly {all[all.Count / 2].Share:0.00}; {takes[0]:0.00} to {takes[^1]:0.00} s from the first touch until he lies, "
                + $"mostly {takes[takes.Length / 2]:0.00}; "
                + $"up in {rises[rises.Length / 10]:0.00} to {rises[rises.Length * 9 / 10]:0.00}, mostly {rises[rises.Length / 2]:0.00}: "
                + $"{string.Join(' ', all.Take(6).Select(a => a.When))}");
        }
    }
}
