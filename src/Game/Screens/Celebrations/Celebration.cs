using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Celebrations;

/// <summary>The content of a celebration, from back to front.</summary>
/// <param name="Picture">Shown above the word, about 560 high. Its animated players belong to the given object.</param>
internal sealed record Feast(Texture Ground, Func<SceneObject, Widget> Picture, string Word)
{
    public string? Above { get; init; }
    public string? Below { get; init; }
    /// <summary>A plate with the reward.</summary>
    public Widget? Gift { get; init; }
    /// <summary>Players who celebrate beside it.</summary>
    public Func<SceneObject, Widget>? Company { get; init; }
    /// <summary>The players are shown down to their hips, behind a board with the text.</summary>
    public bool HasBoard { get; init; }
    /// <summary>False to console the player instead of celebrating.</summary>
    public bool IsJoyful { get; init; } = true;
    public SoundType Sound { get; init; } = SoundType.CupFinished;
    public SoundType Farewell { get; init; }
    /// <summary>Called at the flash, when the word appears.</summary>
    public Action? Flash { get; init; }
}

/// <summary>A full-screen celebration with rays, confetti and a word. Any key continues.</summary>
internal sealed class Celebration(Feast feast) : GameWindow
{
    private const float Step = 0.25f;
    private const float RaysFromY = 340, RaysReach = 1700;

    /// <summary>Darkens the players below the knees, so that the text in front of them is readable.</summary>
    private static readonly Face Foot = new(Gradient.Down((0, Theme.Ink.Fade(0)), (0.4f, Theme.Ink.Fade(0.5f)), (1, Theme.Ink.Fade(0.62f))));

    private const float BoardHeight = 505, BoardTilt = -1.1f;
    private static readonly Face Board = new(Theme.Ink) { Rim = Theme.Sun, RimWidth = 10 };

    /// <summary>Seconds until the flash. With a board it comes early, so that the board is never empty.</summary>
    private readonly float flashAfter = feast.HasBoard ? 0.1f : 0.5f;
    private Text word = null!;
    private Widget picture = null!;
    private bool isOver;

    /// <summary>Shows the celebration, and finishes when the player has continued.</summary>
    public static IEnumerator<Wait> Hold(World world, Feast feast)
    {
        Celebration window = world.Create("celebration").Add(new Celebration(feast));
        window.Show();
        yield return Wait.Until(() => window.isOver);
        yield return Wait.RealSeconds(Theme.Standard);
        window.Object.Destroy();
    }

    protected override Canvas Build()
    {
        var canvas = new Canvas(WindowLayers.Feast) { TakesKeys = true, Solid = true, ComesUnasked = true, Back = Finish, Comes = From.Here };
        canvas.Children.Add(new Wallpaper(feast.Ground));
        if (feast.IsJoyful)
        {
            canvas.Children.Add(new Rays { Left = 0, Right = 0, Top = RaysFromY - RaysReach, Height = 2 * RaysReach });
            canvas.Children.Add(new Confetti { Fill = 0 });
        }
        picture = feast.Picture(Object);
        if (float.IsNaN(picture.Top)) picture.Top = 60;
        // Notices wait until the player has continued.
        var stage = new Group { Name = AchievementPopup.FirstWord, Width = UiRoot.ReferenceWidth, Height = UiRoot.ReferenceHeight };
        if (feast.Company is { } company) stage.Children.Add(company(Object));
        stage.Children.Add(picture);
        canvas.Children.Add(stage);
        canvas.Children.Add(feast.HasBoard
            ? new Plate(Board) { Left = -60, Right = -60, Bottom = -60, Height = BoardHeight + 60, Rotation = BoardTilt, Comes = From.Below }
            : new Plate(Foot) { Left = 0, Right = 0, Bottom = 0, Height = 560 });
        canvas.Children.Add(Words());
        return canvas;
    }

    private Widget Words()
    {
        const float Edge = 120, BesideCompany = 565;
        bool hasGift = feast.Gift != null;
        float side = feast.Company == null ? Edge : BesideCompany; // white text would be unreadable on white shirts
        word = new Text(feast.Word, Theme.Display(hasGift ? 150 : 170))
        {
            Left = side, Right = side, Top = hasGift ? 557 : 625, Height = 220, Align = Align.Center,
        };
        var words = new Group { Width = UiRoot.ReferenceWidth, Height = UiRoot.ReferenceHeight };
        if (feast.Above is { Length: > 0 } above) words.Children.Add(Later(0, 600, new Text(above, Theme.Body(46, 800))));
        words.Children.Add(word);
        if (feast.Below is { Length: > 0 } below) words.Children.Add(Later(Step, 828, new Text(below, Theme.Body(42, 800))));
        if (feast.Gift is { } gift) words.Children.Add(Later(Step, 784, gift));
        words.Children.Add(new PlateButton("continue", Loc.Get("label_continue"), Theme.SunButton, 54)
        {
            Bottom = 42, Width = 460, Clicked = Finish,
        });
        return words;
    }

    /// <summary>A widget that appears some time after the flash.</summary>
    private Group Later(float seconds, float top, Widget widget) =>
        new() { Top = top, Comes = From.Below.After(flashAfter + seconds), Children = { widget } };

    public override void Show()
    {
        base.Show();
        AudioManager.Instance?.PlaySoundOfType(feast.Sound, 0);
        picture.Animate(Change.Scale, 0.5f, 1, flashAfter, Ease.Pop);
        word.Animate(Change.Alpha, 0, 1, Theme.Small, delay: flashAfter);
        word.Animate(Change.Scale, 1.8f, 1, 0.3f, Ease.In, flashAfter);
        Run(FlashSoon());
    }

    private IEnumerator<Wait> FlashSoon()
    {
        yield return Wait.RealSeconds(flashAfter);
        feast.Flash?.Invoke();
        if (feast.IsJoyful) Burst.At(picture, Theme.Sun, 30, 320);
    }

    private void Finish()
    {
        if (isOver) return;
        isOver = true;
        if (feast.Farewell != SoundType.Unknown) AudioManager.Instance?.PlaySoundOfType(feast.Farewell, 0);
        Hide();
    }
}
