using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>What comes, told while it is put together.</summary>
/// <param name="Words">Beside the ball, below the picture; null: the usual ones.</param>
/// <param name="MustBeRead">However fast the next scene comes.</param>
public sealed record Announcement(Widget Picture, string? Words = null, bool MustBeRead = false);

/// <summary>Covers a scene that is still being put together: a ball turns inside a ring, below the name of the game or what is announced.</summary>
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

    /// <summary>Seconds until nothing is seen of what lies behind.</summary>
    internal const float Covers = 0.2f;
    private const float ReadsASentence = 1.8f;

    private static readonly OnePerWorld<LoadingScreen> One =
        new(static () => World.Current.Create<LoadingScreen>("cover", World.Current.Scenes.Lasting));

    /// <summary>It outlives the scenes that it covers.</summary>
    public static LoadingScreen Instance => One.Value;

    /// <summary>Seconds that the announcement asks for before anything is loaded behind it.</summary>
    internal float ReadingTime { get; private set; }

    /// <summary>On the way from one scene to the next.</summary>
    internal bool IsSwitching { get; set; }

    /// <summary>Of the screen from which the player comes, and to which he will return.</summary>
    public Texture Ground { set => ground.Texture = value; }

    /// <summary>Knows by its number what a scene has to tell. What moves in the picture stands on the given object, and goes with it.</summary>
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
            Solid = true, TakesKeys = true, Comes = From.Here.AtOnce, // the scene behind it comes out softly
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
            news.Children.Add(new Logo(168) { Top = 160 }); // where it stands at the title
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

    /// <summary>Over a scene that is still seen.</summary>
    /// <param name="next">The number of the one that comes.</param>
    public void ShowSoftly(int next)
    {
        if (!IsHidden) return;
        stage?.Destroy();
        Tell(Announces?.Invoke(next, stage = Object.AddChild("announced")));
        Show();
        MainCanvas.Animate(Change.Alpha, 0, 1, Covers);
    }

    /// <summary>Ignores a second press of a player who has left by the first one because he expected a question.</summary>
    public IEnumerator<Wait> StayDeaf()
    {
        const float pressesOnceMore = 0.6f;
        deaf ??= World.Ui.Add(new Canvas(WindowLayers.Cover) { TakesKeys = true, Visible = false }, this);
        deaf.Open(atOnce: true);
        yield return Wait.RealSeconds(pressesOnceMore);
        deaf.Close(atOnce: true);
    }

    /// <summary>What was announced goes before its ground does: it would lie over the first words of the scene behind it.</summary>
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
