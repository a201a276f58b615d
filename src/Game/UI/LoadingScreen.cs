using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Announces the next scene while it is loading.</summary>
/// <param name="Words">Text beside the ball, below the picture. Null for the usual one.</param>
/// <param name="MustBeRead">Stays long enough to read, even if the scene loads faster.</param>
public sealed record Announcement(Widget Picture, string? Words = null, bool MustBeRead = false);

/// <summary>Covers a scene while it is being loaded: a ball turns inside a ring, below the game's logo or an announcement.</summary>
public sealed class LoadingScreen : GameWindow
{
    private const float TurnsASecond = 0.7f, BallAlone = 130, BallBelowPicture = 72;

    private static readonly Drawing Ball = new("loading-ball", 100, 100,
    [
        new Stroke("M2 50A48 48 0 1 1 98 50A48 48 0 1 1 2 50ZM12 50A38 38 0 1 0 88 50A38 38 0 1 0 12 50Z") { Fill = Colour.White.Fade(0.18f) },
        new Stroke("M50 2A48 48 0 0 1 98 50H88A38 38 0 0 0 50 12Z") { Fill = Theme.Sun, EvenOdd = false },
        new Stroke("M22 50A28 28 0 1 1 78 50A28 28 0 1 1 22 50Z") { Fill = Colour.White },
        new Stroke("M50 36L63 46L58 61H42L37 46Z") { Fill = Theme.Deep },
    ]);

    /// <summary>Seconds until it covers the scene completely.</summary>
    internal const float Covers = 0.2f;
    private const float ReadsASentence = 1.8f;

    private static readonly OnePerWorld<LoadingScreen> One =
        new(static () => World.Current.Create<LoadingScreen>("cover", World.Current.Scenes.Lasting));

    /// <summary>Survives the scenes that it covers.</summary>
    public static LoadingScreen Instance => One.Value;

    /// <summary>Minimum seconds for the announcement before loading starts.</summary>
    internal float ReadingTime { get; private set; }

    /// <summary>The game is changing scenes.</summary>
    internal bool IsSwitching { get; set; }

    /// <summary>Background of the screen that the player comes from and will return to.</summary>
    public Texture Ground { set => ground.Texture = value; }

    /// <summary>
    /// Creates the announcement for a scene number. Moving parts of the picture belong to the given object, and are removed with it.
    /// </summary>
    public Func<int, SceneObject, Announcement?>? Announces { get; set; }

    private readonly Wallpaper ground = new(Backgrounds.Azure);
    private readonly Group news = new() { Fill = 0 };
    private readonly Image spinner = new(Ball);
    private SceneObject? stage;
    private Canvas? deaf;

    protected override Canvas Build()
    {
        Tell(null);
        return new(WindowLayers.Cover)
        {
            Solid = true, TakesKeys = true, Comes = From.Here.AtOnce, // the scene behind it appears smoothly
            Children = { ground, news },
        };
    }

    private void Tell(Announcement? announced)
    {
        news.Children.Clear();
        news.Alpha = 1;
        ReadingTime = announced is { MustBeRead: true } ? ReadsASentence : 0;
        spinner.Width = spinner.Height = announced == null ? BallAlone : BallBelowPicture;
        if (announced == null)
        {
            news.Children.Add(new Logo(168) { Top = 160 }); // where it is on the title screen
            news.Children.Add(spinner);
            return;
        }
        var words = new Text(announced.Words ?? Loc.Get("game_loading"), Theme.Body(32));
        news.Children.Add(announced.Picture);
        news.Children.Add(new Plate(Theme.Plate(Theme.Ink.Fade(0.8f), 18))
        {
            Bottom = Theme.MarginBottom, Height = 100, Children = { new Row(26) { Left = 34, Right = 50, Children = { spinner, words } } },
        });
    }

    /// <summary>Fades in over the current scene.</summary>
    /// <param name="next">Number of the next scene.</param>
    public void ShowSoftly(int next)
    {
        if (!IsHidden) return;
        stage?.Destroy();
        Tell(Announces?.Invoke(next, stage = Object.AddChild("announced")));
        Show();
        MainCanvas.Animate(Change.Alpha, 0, 1, Covers);
    }

    /// <summary>Ignores a second press by players who expected to be asked before leaving.</summary>
    public IEnumerator<Wait> StayDeaf()
    {
        const float pressesOnceMore = 0.6f;
        deaf ??= World.Ui.Add(new Canvas(WindowLayers.Cover) { TakesKeys = true, Visible = false }, this);
        deaf.Open(atOnce: true);
        yield return Wait.RealSeconds(pressesOnceMore);
        deaf.Close(atOnce: true);
    }

    /// <summary>Removes the announcement before the background, or it would cover the first texts of the new scene.</summary>
    public override void Hide()
    {
        base.Hide();
        news.Animate(Change.Alpha, news.Alpha, 0, Theme.Small / 2);
    }

    protected override void Update()
    {
        if (MainCanvas.Visible) spinner.Rotation = (float)(Time.UnscaledNow * 360 * TurnsASecond % 360);
        else if (stage != null)
        {
            stage.Destroy();
            stage = null;
            Tell(null);
        }
    }
}
