/*
 * Measures how much the signs on the screen get in the way while the ball is in play. In each
 * frame, Watch finds the widget of each sign and compares its rectangle with boxes around the
 * players and the ball, all in canvas units. The counts and the state of the previous frame are in
 * the static Signs and carry on from match to match, while the widgets found belong to one
 * instance. Tell turns the counts into shares and rates.
 */
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// What covers the picture during a match: how long it is visible, how long it hides a player or the ball, and how often it appears, disappears and
/// jumps. Shares refer to the time with the ball in play.
/// </summary>
internal sealed class Covering
{
    private const float LeastAlpha = 0.04f; // opacity; less is invisible
    private const float LeastCovered = 0.06f; // hidden share of a player; nobody notices less
    /// <summary>Canvas units per frame.</summary>
    private const float Jump = 24;
    /// <summary>Seconds. Texts that disappear sooner can't be read.</summary>
    private const float Flash = 0.45f;

    private static readonly Sign[] Signs =
    [
        new("own name") { IsAboveHim = true }, new("opponent's name") { IsAboveHim = true },
        new("control hints") { HasRows = true }, new("shot power"), new("keeper's seconds") { IsAboveHim = true },
        new("thumb shoot"), new("thumb pass"), new("thumb special"),
    ];
    private static float seconds;

    private sealed class Sign(string name)
    {
        public string Name => name;
        /// <summary>Expected to be above the user's player.</summary>
        public bool IsAboveHim { get; init; }
        /// <summary>Shows one row at a time; the rest of it is empty.</summary>
        public bool HasRows { get; init; }

        /// <summary>
        /// Seen, CoversMan and CoversBall count frames; Comes, Jumps and Flashes count events.
        /// </summary>
        public int Seen, CoversMan, CoversBall, Comes, Jumps, Flashes;
        /// <summary>Frames since it appeared.</summary>
        public int Lasts;
        /// <summary>The row that it last showed.</summary>
        public Widget? Row;
        public bool WasSeen;
        /// <summary>
        /// Relative to the user's player for signs above him, so that moving along with him is no
        /// jump; otherwise relative to the canvas origin.
        /// </summary>
        public Vector2 Place;
        public readonly List<string> When = [];
    }

    private readonly string match;
    private BallOwner? steered, holder;
    /// <summary>
    /// Has the same order as Signs.
    /// </summary>
    private readonly Widget?[] widgets = new Widget?[Signs.Length];

    public Covering(string match) => this.match = match;

    public void Watch(Game game, double now, float dt)
    {
        // Breaks leave the state untouched: a sign visible before and after one has not come anew.
        if (!game.IsPlaying) return;
        seconds += dt;
        // Has to be compared before the next line overwrites the old values.
        bool isOther = steered != game.ControlledPlayer || holder != game.Ball.Owner; // names move to other players
        (steered, holder) = (game.ControlledPlayer, game.Ball.Owner);
        Vector2 him = steered == null ? default : Box(game, steered.Position, 0, 0).Center;
        for (int i = 0; i < Signs.Length; i++)
        {
            Sign sign = Signs[i];
            // Searches again as long as the widget is missing or belongs to no canvas.
            if (widgets[i]?.Canvas == null) widgets[i] = game.World.Ui.Find(sign.Name);
            if (widgets[i] is not { } widget) continue;
            bool isSeen = widget.IsShown && Alpha(widget) > LeastAlpha;
            if (isSeen)
            {
                Widget row = widget.Children.FirstOrDefault(row => sign.HasRows && row.IsShown) ?? widget;
                if (row != sign.Row && sign.WasSeen)
                {
                    // A new row ends the old text although the sign stays. At 60 frames a second,
                    // 20 frames are 0.33 s and count as a flash; 30 frames are 0.5 s and don't.
                    if (sign.Lasts * dt < Flash) sign.Flashes++;
                    sign.Lasts = 0;
                }
                sign.Row = row;
                Rect place = row.Seen;
                Vector2 about = place.Center - (sign.IsAboveHim ? him : default);
                sign.Seen++;
                if (!sign.WasSeen) sign.Comes++;
                else if (!isOther && Vector2.Distance(sign.Place, about) > Jump) sign.Jumps++;
                sign.Place = about;
                // A sign above the user's player is not blamed for hiding him, only others.
                if (Men(game, others: sign.IsAboveHim).Any(man => man.HiddenBy(place) > LeastCovered))
                {
                    sign.CoversMan++;
                    // Keeps a sample: the 1st, 98th, 195th covered frame and so on.
                    if (sign.CoversMan % 97 == 1) sign.When.Add($"{match}@{now:0.0}");
                }
                if (Box(game, game.Ball.Position - Vector3.UnitY * 0.25f, 0.5f, 1).HiddenBy(place) > 0.3f) sign.CoversBall++;
            }
            // Needs the old Lasts and WasSeen, so it comes before both are updated.
            if (!isSeen && sign.WasSeen && sign.Lasts * dt < Flash) sign.Flashes++;
            sign.Lasts = isSeen ? sign.Lasts + 1 : 0;
            sign.WasSeen = isSeen;
        }
    }

    /// <summary>
    /// Multiplies the opacities up through the parents: 0.3 inside 0.1 gives 0.03, which counts as
    /// invisible.
    /// </summary>
    private static float Alpha(Widget widget)
    {
        float alpha = 1;
        for (Widget? part = widget; part != null; part = part.Parent) alpha *= part.Alpha;
        return alpha;
    }

    private static IEnumerable<Rect> Men(Game game, bool others) => game.AllPlayers
        .Where(man => !others || man != game.ControlledPlayer).Select(man => Box(game, man.Position.Flat(), PitchMeasures.SeenHeight, 0.3f));

    /// <summary>
    /// The width is a share of the height in the picture. With feet at Y 500, head at 400 and a
    /// width of 0.3, the box is 100 high and 30 wide, centred on the feet. A height of 0 leaves
    /// just the point.
    /// </summary>
    private static Rect Box(Game game, Vector3 foot, float height, float width)
    {
        Vector2 feet = Canvas(foot), head = Canvas(foot + new Vector3(0, height, 0));
        float wide = (feet.Y - head.Y) * width;
        return new Rect(feet.X - wide / 2, head.Y, wide, feet.Y - head.Y);

        Vector2 Canvas(Vector3 point) => game.World.Ui.FromViewport(game.Camera.WorldToViewport(point));
    }

    public static void Tell()
    {
        // Assumes 60 frames a second; at another rate the shares don't hold. For 600 s that is
        // 36000 frames, so a sign seen in 9000 of them has 25%, and with 50 appearances it stays 3
        // s on average.
        float frames = seconds * 60;
        Console.WriteLine($"{seconds:0} s of play");
        foreach (Sign sign in Signs)
            Console.WriteLine($"{sign.Name,-16} seen {100 * sign.Seen / frames,5:0.0} %  "
                + $"over a man {100 * sign.CoversMan / frames,5:0.0} %  over the ball {100 * sign.CoversBall / frames,5:0.0} %"
                + $"  comes {60 * sign.Comes / seconds,5:0.0}  stays {sign.Seen / frames * seconds / Math.Max(1, sign.Comes),4:0.0} s"
                + $"  flashes {60 * sign.Flashes / seconds,5:0.0}"
                + $"  jumps {60 * sign.Jumps / seconds,5:0.0} a minute   {string.Join(' ', sign.When.Take(6))}");
    }
}
