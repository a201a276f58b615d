using Corvane.Dravolin.DevTools.Bots.Evening;
using Corvane.Dravolin.Menu;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// Plays whole evenings with menus, lessons and matches, and lists texts that overlap, are half covered, or reach beyond the window. The game shows the
/// same evening with the same seed, bot and size (--bot evening --shot).
/// </summary>
internal sealed class TextClashes
{
    private const float Step = 1 / 60f;
    private const int Every = 6; // frames between two looks
    private const float Visible = 0.5f; // opacity of a text that can be read
    private const float Hides = 0.4f; // opacity of a plate that hides or dims what is behind it
    private const float Gap = 0.15f; // share of a line's height that is empty above and below the letters
    // Shares of a text.
    private const float Touched = 0.1f, Hidden = 0.85f;

    private static readonly Episodes Seen = new();

    /// <param name="Text">Null for a plate or button.</param>
    private readonly record struct Item(Text? Text, Widget Widget, Rect Place);

    private readonly World world;
    private readonly string name;
    private readonly List<Item> items = [];

    private TextClashes(World world, string name) => (this.world, this.name) = (world, name);

    public static void Find(Wishes wishes)
    {
        string[] numbers = [.. wishes.Words.Where(w => char.IsDigit(w[0]))];
        string skill = wishes.Words.FirstOrDefault(w => !char.IsDigit(w[0])) ?? "clumsy";
        foreach (ulong seed in Wishes.Seeds(numbers.FirstOrDefault("1")))
        {
            DirectoryInfo progress = Directory.CreateTempSubdirectory("dravolin-");
            var platform = new HeadlessPlatform { DataFolder = progress.FullName };
            DateTime begin = platform.UtcNow;
            var world = new World(seed, platform, Stage.Content);
            world.Input.ScreenSize = new Vector2(wishes.Option("wide", 1280), wishes.Option("high", 720));
            GameScenes.Register(world);
            GameScenes.Start(world);
            EveningPlayer.Begin(world, skill, GameModeType.Unknown);
            var clashes = new TextClashes(world, $"{seed}");
            float seconds = numbers.Length > 1 ? Wishes.Number(numbers[1]) : 1800;
            for (int frame = 0; world.Time.UnscaledNow < seconds; frame++)
            {
                platform.UtcNow = begin.AddSeconds(world.Time.UnscaledNow);
                world.Step(Step);
                if (frame % Every == 0) clashes.Look();
            }
        }
        Seen.Print(onlyLong: true);
    }

    private void Look()
    {
        items.Clear();
        var window = new Rect(0, 0, world.Ui.Size.X, world.Ui.Size.Y);
        Canvas[] open = [.. world.Ui.Canvases.Where(static canvas => canvas.IsOpen)];
        int front = Array.FindLastIndex(open, static canvas => canvas.Solid); // what is behind such a window is meant to be covered
        foreach (Canvas canvas in open[Math.Max(0, front)..]) Collect(canvas, 1, window.Grow(10000));
        for (int i = 0; i < items.Count; i++)
        {
            if (items[i] is not { Text: { } text, Place: var place }) continue;
            List<Item> above = items[(i + 1)..];
            if (above.Exists(item => item.Text == null && place.HiddenBy(item.Place) > Hidden)) continue;
            if (place.HiddenBy(window) is > 0 and < 1 - Touched) Tell($"{Name(text)} reaches beyond the window");
            foreach (Item item in above)
                if (place.HiddenBy(item.Place) > Touched || (item.Text != null && item.Place.HiddenBy(place) > Touched))
                    Tell($"{Name(text)} under {Name(item.Widget)}");
        }

        void Tell(string what) => Seen.See(what, name, world.Time.UnscaledNow, Every * Step);
    }

    private void Collect(Widget widget, float alpha, Rect clip)
    {
        alpha *= widget.Alpha;
        if (!widget.Visible || alpha < Visible) return;
        Rect place = widget.Seen;
        if (widget is Text { Value.Length: > 0 } text && Written(text, place).Clip(clip) is { Width: > 1, Height: > 1 } letters)
            items.Add(new Item(text, text, letters));
        else if (widget is Button || widget is Plate plate && plate.Face.Fill.Stops.Min(stop => stop.Colour.A) * alpha > Hides)
            items.Add(new Item(null, widget, place.Clip(clip)));
        if (widget is ScrollView) clip = clip.Clip(place);
        foreach (Widget child in widget.Children) Collect(child, alpha, clip);
    }

    /// <summary>The area of the letters, which is often smaller than the widget.</summary>
    private static Rect Written(Text text, Rect seen)
    {
        float size = seen.Width / MathF.Max(1, text.Frame.Width), wide = text.WrittenWidth * size, high = text.WrittenHeight * size;
        float aside = text.Align switch { Align.Center => 0.5f, Align.End => 1, _ => 0 };
        return new Rect(seen.X + (seen.Width - wide) * aside, seen.Center.Y - high * (0.5f - Gap), wide, high * (1 - 2 * Gap));
    }

    private static string Name(Widget widget)
    {
        string own = widget is Text text ? $"\"{new string([.. text.Value.Where(c => !char.IsDigit(c)).Take(24)])}\"" : widget.GetType().Name;
        Widget? named = widget;
        while (named is { Name.Length: 0 }) named = named.Parent;
        return $"{widget.Canvas?.Owner?.GetType().Name}:{named?.Name}:{own}";
    }
}
