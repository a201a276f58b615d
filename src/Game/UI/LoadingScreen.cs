using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Covers a scene that is still being put together: the ball of the title turns inside a ring.</summary>
public sealed class LoadingScreen : GameWindow
{
    private const float TurnsASecond = 0.7f;
    /// <summary>The word is there before the work begins: while a scene is put together, pictures may stand still.</summary>
    private const float Patience = 0.12f;

    private static readonly Drawing Ball = new("loading-ball", 100, 100,
    [
        new Stroke("M2 50A48 48 0 1 1 98 50A48 48 0 1 1 2 50ZM12 50A38 38 0 1 0 88 50A38 38 0 1 0 12 50Z") { Fill = Colour.White.Fade(0.18f) },
        new Stroke("M50 2A48 48 0 0 1 98 50H88A38 38 0 0 0 50 12Z") { Fill = Theme.Sun, EvenOdd = false },
        new Stroke("M22 50A28 28 0 1 1 78 50A28 28 0 1 1 22 50Z") { Fill = Colour.White },
        new Stroke("M50 36L63 46L58 61H42L37 46Z") { Fill = Theme.Deep },
    ]);

    /// <summary>Seconds until nothing is seen of what lies behind.</summary>
    internal const float Covers = 0.2f;

    private static readonly OnePerWorld<LoadingScreen> One =
        new(static () => World.Current.Create<LoadingScreen>("cover", World.Current.Scenes.Lasting));

    /// <summary>It outlives the scenes that it covers.</summary>
    public static LoadingScreen Instance => One.Value;

    /// <summary>On the way from one scene to the next.</summary>
    internal bool IsSwitching { get; set; }

    /// <summary>Of the screen from which the player comes, and to which he will return.</summary>
    public Texture Ground { set => ground.Texture = value; }

    private readonly Wallpaper ground = new(Backgrounds.Azure);
    private readonly Image spinner = new(Ball) { Width = 170, Height = 170 };
    private Widget message = null!;
    private float shown;

    protected override Canvas Build() => new(WindowLayers.Cover)
    {
        Solid = true, Comes = From.Here.AtOnce, // the scene behind it comes out softly
        Children =
        {
            ground,
            (message = new Column(36) { Children = { spinner, new LocalizedUIText("game_loading", Theme.Display(46)) } }),
        },
    };

    public override void Show()
    {
        if (!IsHidden) return;
        base.Show();
        (shown, message.Alpha) = (0, 0);
    }

    /// <summary>Over a scene that is still seen.</summary>
    public void ShowSoftly()
    {
        if (!IsHidden) return;
        Show();
        MainCanvas.Animate(Change.Alpha, 0, 1, Covers);
    }

    protected override void Update()
    {
        if (IsHidden) return;
        shown += Time.UnscaledDeltaTime;
        if (shown > Patience) message.Alpha = 1;
        spinner.Rotation = shown * 360 * TurnsASecond % 360;
    }
}
