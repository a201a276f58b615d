using System.Globalization;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Draws several players on one lawn, each in his own clip, to check that hands and heads don't collide. Whoever embraces somebody embraces the first one.</summary>
internal static class Company
{
    private const int Width = 400, Height = 300;

    /// <param name="path">The picture file.</param>
    /// <param name="words">One per player, such as "joyHops@0,0,0": clip, position, degrees that he is turned away from the camera, and his height in metres.</param>
    public static void Draw(string path, string[] words)
    {
        var wishes = new Wishes([.. words.Where(w => !w.Contains('@'))]);
        string[] men = [.. words.Where(w => w.Contains('@'))];
        int frames = (int)wishes.Option("frames", 4), columns = (int)wishes.Option("columns", 4);
        float every = wishes.Option("every", 0.25f), view = wishes.Option("view", 0), zoom = wishes.Option("zoom", 60);
        float middle = wishes.Option("middle", 1.75f);
        var world = new World(content: Stage.Content);
        Dictionary<string, Clip> clips = ClipText.ReadFolder(world.Content);
        Animator[] bodies = [.. men.Select(man => Place(world, clips, man))];
        for (int i = 0; i < bodies.Length; i++) bodies[i].Body.Embraces = bodies[i > 0 ? 0 : bodies.Length - 1].Body;
        Dress[] clothes = [.. bodies.Select((_, i) => new Dress(world.Content, keeper: false, $"{i % 5 * 3 + 1}-home"))];
        var painter = new Painter();
        using var sheet = new Sheet(columns, (frames + columns - 1) / columns, Width, Height);
        var rows = new Vector4[Skeleton.Count * 3];
        for (int frame = 0; frame < frames; frame++)
        {
            const float step = 1 / 60f, settles = 0.5f;
            while (world.Time.Now < settles + frame * every)
            {
                world.Step(step);
                foreach (Animator body in bodies) body.Body.Joint(Bone.Pelvis); // each pose depends on the one before
            }
            painter.Begin(Width, Height, new Vector3(0, middle, 0), view, wishes.Option("pitch", 6), zoom);
            painter.Lawn();
            for (int i = 0; i < bodies.Length; i++)
            {
                bodies[i].Body.Palette(rows);
                painter.Body(clothes[i], rows, bodies[i].Object.Matrix);
            }
            using SkiaSharp.SKBitmap picture = painter.End();
            sheet.Paste(picture, frame, $"{frame * every:0.00}");
        }
        sheet.Save(path);
    }

    private static Animator Place(World world, Dictionary<string, Clip> clips, string man)
    {
        string[] halves = man.Split('@');
        float[] place = [.. halves[1].Split(',').Select(n => float.Parse(n, CultureInfo.InvariantCulture))];
        var graph = new AnimationGraph(clips) { RootHeight = FootballerAnimation.RootHeight };
        graph.Layer("all").State("clip", halves[0]);
        SceneObject body = world.Create(halves[0]);
        // From the camera's point of view: to the right, and away from it.
        body.Position = new Vector3(-place[0], FootballerAnimation.RootHeight, -place[1]);
        body.Yaw = place.Length > 2 ? place[2] : 0;
        var animator = body.Add(new Animator(graph) { MovesBody = false });
        if (place.Length > 3) animator.Body.Skeleton = new Skeleton(new Proportions { Height = place[3] });
        return animator;
    }
}
