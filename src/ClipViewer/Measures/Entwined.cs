/*
 * Measures two kinds of overlap between men who stand close together: one hiding the other from
 * the camera, and bodies penetrating each other. Watch tests every pair once per frame, notes the
 * overlaps by what both men are doing, and adds up the time in which at least one pair was
 * affected. The findings and times are static, so Tell reports on all instances together.
 */
namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How often two men who stand beside each other share their place in the picture, and what both do there.</summary>
internal sealed class Entwined(MatchWatch match)
{
    /// <summary>Units between two who touch; part of the one behind that is hidden; centimetres of flesh in flesh.</summary>
    private const float Touches = 3, Covered = 0.17f, Skin = 7;
    private static readonly Findings InPicture = new("hidden by whom he touches: frames, percent hidden");
    private static readonly Findings InFlesh = new("flesh in flesh: frames, centimetres");
    private static double played, picture, flesh;

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        if (!game.IsPlaying) return;
        played += dt;
        // Flags for the whole frame: three overlapping pairs still add a single dt, which keeps
        // the shares in Tell at or below 100 %.
        bool seen = false, deep = false;
        IReadOnlyList<Man> men = match.Men;
        Vector3 eye = game.Camera.Object.Position;
        for (int i = 0; i < men.Count; i++)
            for (int k = i + 1; k < men.Count; k++)
            {
                (Man one, Man other) = (men[i], men[k]);
                if (Vector3.Distance(one.Place, other.Place) > Touches || !game.Camera.Sees(one.Place)) continue;
                // Sorting the states puts a pair under the same heading whichever man comes first
                // in the list.
                string what = string.Join(" + ", new[] { one.State, other.State }.Order());
                // The second name must contain a colon, as only the part after it is used.
                string who = $"{one.Name}+{other.Name.Split(':')[1]}";
                (Man front, Man behind) = Vector3.Distance(eye, one.Place) < Vector3.Distance(eye, other.Place) ? (one, other) : (other, one);
                // The man nearer to the camera is taken as the one who hides the other; a share of
                // 0.25 is noted below as 25.
                float hides = Flesh.Hidden(behind.Animator, front.Animator, eye);
                if (hides > Covered)
                {
                    seen = true;
                    InPicture.Note(what, hides * 100, now, who);
                }
                (float depth, string limbs) = Flesh.Between(one.Animator, other.Animator);
                // Tested whether or not anybody is hidden, so one pair can enter both findings in
                // a frame.
                if (depth < Skin) continue;
                deep = true;
                InFlesh.Note(limbs + ": " + what, depth, now, who);
            }
        if (seen) picture += dt;
        if (deep) flesh += dt;
    }

    public static void Tell()
    {
        Console.WriteLine($"{played:0} s of play: somebody hidden by whom he touches {picture / played:0.00%}, flesh in flesh {flesh / played:0.00%}");
        InPicture.Print();
        InFlesh.Print();
    }
}
