/*
 * Compares, frame by frame, where the marks of the controlled player are drawn with where his head
 * and feet appear in the picture. Watch projects his joints to the viewport, collects the
 * distances, tests the pointer against the other men and compares the marks with those of the last
 * watched frame. The static totals are shared by the matches, while the instance fields belong to
 * one match and carry its last state. Tell prints the totals and needs at least one measured
 * distance, because its percentiles index into the lists.
 */
using Corvane.Engine.Animation;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Whether ring, pointer and name stay with the user's player as he is drawn, which other players the pointer covers, and how steady they are.
/// </summary>
internal sealed class Marking(MatchWatch match)
{
    /// <summary>With this many changes per second, a mark is restless.</summary>
    private const int Restless = 3;
    private const float PixelsWide = 1280;

    private static readonly List<float> RingBeside = [], PointerBeside = [];
    private static readonly SortedDictionary<string, int> Changes = [];
    private static readonly List<string> RestlessAt = [];
    private static int frames, onOthers, away;
    private static readonly Episodes Found = new();

    /// <summary>
    /// Changes of the last second only, the window in which Restless is tested.
    /// </summary>
    private readonly List<(double When, string What)> changes = [];
    private SoccerPlayer? steered;
    private float turned;
    private bool wasNamed, wasPointed;

    public void Watch(Game game, double now, float dt)
    {
        // A skipped frame leaves the remembered marks alone, so a change during a pause counts
        // when watching resumes.
        if (!game.IsPlaying || game.ControlledPlayer is not { } me) return;
        if (game.World.Ui.Find("marker of the controlled player") is not { } pointer || game.World.Ui.Find("own name") is not { } name) return;
        frames++;
        Man man = match.Men.First(m => m.Player == me);
        Vector3 head = Seen(man.Joint(Bone.Head)), feet = Seen((man.Joint(Bone.FootL) + man.Joint(Bone.FootR)) / 2);
        // Distances are taken only while his head is well inside the picture, but the frame still
        // counts for the shares below.
        if (head is { X: > 0.03f and < 0.97f, Y: > 0 and < 0.9f } && me.Controller.Indicators is { } ring)
        {
            // Viewport X runs from 0 to 1 across the picture, so a difference of 0.01 becomes 12.8
            // pixels.
            RingBeside.Add(MathF.Abs(Seen(ring.Object.Position).X - (head.X + feet.X) / 2) * PixelsWide);
            PointerBeside.Add(MathF.Abs(pointer.Seen.Center.X / game.World.Ui.Size.X - head.X) * PixelsWide);
        }
        if (pointer.Alpha <= 0.3f) away++;
        else
        {
            if (match.Men.Any(other => other != man && LiesOn(other, pointer.Seen))) onOthers++;
            if (match.Men.Any(other => other != man && LiesOnHead(other, pointer.Seen))) Found.See("pointer on a head", man.Name, now, dt);
        }

        bool isNamed = name.IsShown && name.Alpha > 0.3f;
        // At most one change counts per frame, the first that applies. A new man therefore hides
        // the turn and the name change that come with him.
        if (me != steered) Change("another man"); // all marks move to the new player
        else if (pointer.Rotation != turned) Change("pointer turns");
        else if (isNamed != wasNamed) Change("name comes or goes");
        else if (pointer.Alpha > 0.3f != wasPointed) Change("pointer comes or goes");
        (steered, turned, wasNamed, wasPointed) = (me, pointer.Rotation, isNamed, pointer.Alpha > 0.3f);

        Vector3 Seen(Vector3 point) => game.Camera.WorldToViewport(point);

        bool LiesOn(Man other, Rect place)
        {
            Vector2 top = game.World.Ui.FromViewport(Seen(other.Joint(Bone.Head))),
                soles = game.World.Ui.FromViewport(Seen(other.Player.Position.Flat()));
            // Half the width of the man's box, so a man 100 high gets a box 30 wide.
            float wide = (soles.Y - top.Y) * 0.15f;
            return place.HiddenBy(new Rect(top.X - wide, top.Y, 2 * wide, soles.Y - top.Y)) > 0.25f;
        }

        bool LiesOnHead(Man other, Rect place)
        {
            const float half = 0.45f;
            Vector3 neck = other.Joint(Bone.Head);
            Vector2 chin = game.World.Ui.FromViewport(Seen(neck)), hair = game.World.Ui.FromViewport(Seen(neck + new Vector3(0, 2 * half, 0)));
            // The point 0.9 units above the joint gives the side of a square round the head, which
            // shrinks with distance as he does.
            float tall = chin.Y - hair.Y;
            // Here the head is asked how far the pointer hides it; LiesOn asks the pointer about
            // the man.
            return new Rect(chin.X - tall / 2, hair.Y, tall, tall).HiddenBy(place) > 0.25f;
        }

        void Change(string what)
        {
            Changes[what] = Changes.GetValueOrDefault(what) + 1;
            // Changes at 10.0, 10.4 and 10.9 s make one entry in RestlessAt. The list is then
            // emptied, so the next entry needs three new changes.
            changes.RemoveAll(then => then.When < now - 1);
            changes.Add((now, what));
            if (changes.Count < Restless) return;
            RestlessAt.Add($"{match.Name}@{now:0.0} ({string.Join(", ", changes.Select(c => c.What))})");
            changes.Clear();
        }
    }

    public static void Tell()
    {
        // Takes 3600 watched frames as a minute, which holds at 60 frames a second.
        float minutes = frames / 3600f;
        Console.WriteLine($"{minutes:0.0} minutes; the pointer lies on somebody else {100f * onOthers / frames:0.0} % of the time, "
            + $"and is not to be seen {100f * away / frames:0.0} %");
        Console.WriteLine($"pixels beside him: ring {Of(RingBeside)}, pointer {Of(PointerBeside)}");
        Console.WriteLine($"a minute: {string.Join(", ", Changes.Select(c => $"{c.Key} {c.Value / minutes:0.0}"))}; "
            + $"{Restless} changes within a second {RestlessAt.Count / minutes:0.0}: {string.Join("; ", RestlessAt.Take(20))}");

        Found.Print();

        static string Of(List<float> all)
        {
            // Sorting makes the positions percentiles: of 200 values, those at index 100 and 190
            // are printed.
            all.Sort();
            return $"{all[all.Count / 2]:0} (half), {all[all.Count * 19 / 20]:0} (95 %)";
        }
    }
}
