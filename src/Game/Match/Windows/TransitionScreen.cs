using System.Globalization;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// The wipe that hides the pitch while players are placed. Slanted bands run across and cover everything except the score. After the ball went out,
/// the wipe is quick and shows which team has the ball; it starts a little later, so that the player sees where the ball went. It runs in real time,
/// regardless of slow motion, and only stops in a pause.
/// </summary>
public sealed class TransitionScreen : Component
{
    /// <summary>Seconds from the start until the picture is covered, players may be placed, it uncovers again, and the wipe ends.</summary>
    private readonly record struct Course(float Covered, float Peak, float Uncovers, float Ends);

    /// <summary>Slow enough to read the score.</summary>
    private static readonly Course Calm = new(0.4f, 0.45f, 0.8f, 1.15f);
    /// <summary>After a goal celebration, which started with a slow wipe. There is nothing to read.</summary>
    private static readonly Course Light = new(0.3f, 0.33f, 0.4f, 0.75f);
    private static readonly Course Quick = new(0.13f, 0.157f, 0.189f, 0.346f);
    /// <summary>Delay of a quick wipe, in seconds.</summary>
    private const float QuickDelay = 0.55f;

    private readonly Bands bands = new();
    private readonly Image homeCrest = Crest(), awayCrest = Crest();
    private readonly Text score = new("", Theme.Display(250));
    private readonly Row result;
    private Canvas canvas = null!;
    private IMatchFlow? game;
    private Course course;
    private float time;
    private int told;

    public bool IsAnimating { get; private set; }

    /// <summary>False if another camera hides the placing of the players.</summary>
    public bool IsNeeded { set => canvas.Visible = value && IsAnimating; }

    /// <summary>Nothing behind the wipe can be clicked now.</summary>
    public bool TakesClicks => canvas is { Visible: true, Solid: true };

    public TransitionScreen() => result = new Row(70) { Children = { homeCrest, score, awayCrest } };

    private static Image Crest() => new() { Width = 330, Height = 330 };

    protected override void Awake()
    {
        canvas = World.Ui.Add(new Canvas(WindowLayers.Wipe) { Visible = false, Solid = true, Children = { bands, result } }, this);
        SetColours(Theme.Azure, Theme.Sun);
    }

    protected override void Start()
    {
        game = World.First<IMatchFlow>();
        Run(PaintEarly());
    }

    /// <summary>PERF: shows it for a frame behind the loading screen. Otherwise its background would delay the first wipe.</summary>
    private IEnumerator<Wait> PaintEarly()
    {
        canvas.Visible = true;
        yield return Wait.Frame;
        canvas.Visible = IsAnimating;
    }

    /// <summary>Sets the colours. The darker one covers the picture, because a white screen would blind.</summary>
    public void SetColours(Colour main, Colour second)
    {
        (Colour ground, Colour ink) = main.Lightness < second.Lightness ? (main, second) : (second, main);
        bands.SetColours(ground, ink);
        score.Colour = ink.Lightness - ground.Lightness > 0.4f ? ink : ground.InkOn();
    }

    /// <summary>Shows the score while the pitch is covered.</summary>
    public void SetResult(Texture home, (int Home, int Away) goals, Texture away)
    {
        SetCrest(home);
        score.Visible = awayCrest.Visible = true;
        awayCrest.Texture = away;
        score.Value = string.Create(CultureInfo.InvariantCulture, $"{goals.Home} - {goals.Away}");
    }

    /// <summary>Shows one team's crest, without the score.</summary>
    public void SetCrest(Texture? crest)
    {
        score.Visible = awayCrest.Visible = false;
        homeCrest.Visible = crest != null;
        if (crest != null) homeCrest.Texture = crest;
    }

    /// <param name="quick">The ball only went out.</param>
    public void Play(bool quick = false)
    {
        canvas.Visible = IsAnimating = true;
        canvas.Solid = !quick; // the controls already work, including the pause button
        (time, course, told) = quick ? (-QuickDelay, Quick, 0) : (0, score.Visible ? Calm : Light, 0);
        Place();
    }

    protected override void Update()
    {
        if (!IsAnimating || Time.Scale == 0) return;
        time += Time.UnscaledDeltaTime;
        Place();
        if (told == 0 && time >= course.Covered) Tell(OnTransitionPrePeaked);
        else if (told == 1 && time >= course.Peak) Tell(OnTransitionPeak);
        else if (told == 2 && time >= course.Ends) Tell(OnTransitionEnded);
    }

    /// <summary>Reports only one step per frame, so that the pitch is covered while it is rearranged.</summary>
    private void Tell(Action moment)
    {
        told++;
        moment();
    }

    private void Place()
    {
        float progress = time < course.Peak
            ? Tweens.Eased(Ease.Sine, Mathx.Clamp01(time / course.Covered))
            : 1 + Tweens.Eased(Ease.Sine, Mathx.Clamp01((time - course.Uncovers) / (course.Ends - course.Uncovers)));
        bands.Shift = (progress - 1) * Bands.Way(World.Ui.Size);
        result.Offset = new Vector2(bands.Carry(result.Frame.Width, World.Ui.Size), 0);
    }

    public void OnTransitionPrePeaked() => game?.TransitionPrePeaked();
    public void OnTransitionPeak() => game?.TransitionPeaked();

    public void OnTransitionEnded()
    {
        game?.TransitionEnded();
        canvas.Visible = IsAnimating = false;
    }

    /// <summary>A long strip: two narrow bands, a wide one that covers everything, and two narrow ones again.</summary>
    private sealed class Bands : Widget
    {
        private const float Narrow = 190;

        private Face main = null!, second = null!;

        /// <summary>Position of the wide band: left of the window, in the middle, or right of it.</summary>
        public float Shift { get; set; }

        public Bands() => Fill = 0;

        /// <summary>The slant makes the wide band wider than the window.</summary>
        private static float Wide(Vector2 window) => window.X + window.Y * Theme.Lean + 4;

        /// <summary>Distance from where the strip waits to where it covers the window.</summary>
        public static float Way(Vector2 window) => Wide(window) + 2 * Narrow;

        /// <summary>
        /// Moves crest and score with the band: just behind its front edge, then waiting in the middle, and leaving before its back edge. So the
        /// covered part is never empty.
        /// </summary>
        public float Carry(float width, Vector2 window)
        {
            const float Room = 90; // the edges are slanted
            float free = Wide(window) / 2 - MathF.Abs(Shift) - width / 2 - Room;
            return free >= 0 ? 0 : MathF.CopySign(free, Shift);
        }

        /// <summary>White bands would flash between two dark pictures.</summary>
        public void SetColours(Colour a, Colour b) =>
            (main, second) = (Leaned(Gradient.Down((0, a.Lighter(0.08f)), (1, a.Darker(0.25f)))), Leaned(b.IsLike(Colour.White) ? a.Darker(0.45f) : b));

        private static Face Leaned(Gradient fill) => new(fill) { Lean = Theme.Lean };

        protected override void Draw(Brush brush)
        {
            float wide = Wide(Frame.Size), x = Frame.Center.X - wide / 2 + Shift;
            Band(brush, main, x, wide);
            float lean = Frame.Height * Theme.Lean / 2;
            // Its corners are hidden by the narrow bands.
            brush.Picture(Backgrounds.Wedges, new Rect(x - lean, Frame.Y, wide + 2 * lean, Frame.Height), Colour.White, covers: true);
            Band(brush, main, x - 2 * Narrow, Narrow + 2);
            Band(brush, second, x - Narrow, Narrow + 2);
            Band(brush, second, x + wide - 2, Narrow + 2);
            Band(brush, main, x + wide + Narrow - 2, Narrow + 2);
        }

        private void Band(Brush brush, Face face, float x, float width)
        {
            float lean = Frame.Height * Theme.Lean / 2;
            if (x + width + lean > 0 && x - lean < Frame.Width) brush.Plate(new Rect(x, Frame.Y, width, Frame.Height), face, Colour.White);
        }
    }
}
