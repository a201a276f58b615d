/*
 * Fills a side panel with one of two lists that share the same row area: the players in order of
 * standing, or the special mode of each division. SetupLadder stores the progress, repaints the
 * head for the current division and opens the ranking; the two tabs then call UpdateLadderMode,
 * which clears the rows and rebuilds them from the stored progress. Both lists pass through
 * AddRow, which places a row by its index. IsOpen slides the whole panel out of the window and
 * back.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>The ranking with eleven names and their points, or the rewards of each division.</summary>
internal sealed class DailyChallengeLadder : Widget
{
    private const float Breadth = 550, RowHeight = 57, ModeHeight = 126;

    private static readonly Face
        Ground = Theme.Panel(Colour.Hex("#140010").Fade(0.8f), 36), Light = new(Colour.White.Fade(0.07f)), Dim = new(Colour.Clear),
        Own = new(Colour.White), First = Theme.Panel(Theme.Sun, 11);

    /// <summary>Colours of the divisions, from bronze to diamond.</summary>
    private static readonly Colour[] Metals =
        [Colour.Hex("#D98A52"), Colour.Hex("#DCE6FF"), Colour.Hex("#FFC928"), Colour.Hex("#3FBFA8"), Colour.Hex("#5FC8FF")];

    private readonly Group rows = new() { Left = 0, Right = 40, Top = 226, Bottom = 40 };
    private readonly Plate head = new(Theme.Panel(Theme.Sun, 36)) { Left = 0, Right = 0, Top = 0, Height = 128 };
    private readonly Tab ranking, rewards;
    private DailyChallengeProgress? shown;
    private bool isOpen = true;

    /// <summary>
    /// The panel is 40 wider than its visible breadth and hangs over the right edge by as much, so
    /// the rows and tabs keep 40 free on that side (the 74 of the tabs is 34 + 40).
    /// </summary>
    public DailyChallengeLadder()
    {
        (Right, Top, Bottom, Width) = (-40, Theme.BelowBar, -40, Breadth + 40);
        ranking = new Tab("ranking", Loc.Get("challenge_ranking")) { Grow = 1, Clicked = () => UpdateLadderMode(false) };
        rewards = new Tab("rewards", Loc.Get("mainmenu_reward")) { Grow = 1, Clicked = () => UpdateLadderMode(true) };
        Children.Add(new Plate(Ground) { Fill = 0, Solid = true });
        Children.Add(head);
        Children.Add(new Row(14) { Left = 34, Right = 74, Top = 142, Children = { ranking, rewards } });
        Children.Add(rows);
    }

    /// <summary>False while the panel of a selected node needs the room.</summary>
    public bool IsOpen
    {
        set
        {
            // The screen sets this on every update, so an unchanged value must not start the slide
            // again.
            if (isOpen == value) return;
            isOpen = value;
            // Has to be visible before it can be seen sliding in. The end of the slide reads the
            // field, not the value given here, so an older slide can't undo a change of direction
            // made on the way.
            Visible = true;
            this.Animate(Change.X, Offset.X, value ? 0 : Width, Theme.Standard, then: () => Visible = isOpen);
        }
    }

    public void SetupLadder(DailyChallengeProgress progress)
    {
        // Must be stored first, as UpdateLadderMode reads it at the end.
        shown = progress;
        int division = progress.Save?.Ladder?.CurrentDivision ?? 0;
        // A division outside the palette takes the nearest colour: with five metals, 7 gives the
        // last one.
        Colour metal = Metals[Math.Clamp(division, 0, Metals.Length - 1)];
        head.Face = Theme.Panel(metal, 36);
        head.Children.Clear();
        head.Children.Add(new Plate(new Face(metal)) { Left = 0, Right = 0, Bottom = 0, Height = 64 }); // rounded at the top only
        if (Shield(division) is { } shield) head.Children.Add(new Image(shield) { Left = 34, Top = -34, Width = 146, Height = 170 });
        head.Children.Add(new Text(Loc.Get($"division_{division}"), Theme.Display(66), Theme.Ink) { Left = 208, Right = 60 });
        UpdateLadderMode(false);
    }

    public static Texture? Shield(int division) =>
        Database.Trophies?.GetTrophyByChallengeDivision(division) is { } trophy ? new Texture(trophy.Mesh) : null;

    /// <summary>Rows are higher in a taller window.</summary>
    private float Stretch => Theme.Growth(Canvas?.Root?.Size.Y ?? 0);

    private void UpdateLadderMode(bool toRewards)
    {
        (ranking.IsActive, rewards.IsActive) = (!toRewards, toRewards);
        rows.Children.Clear();
        // Places are counted from the order of Standing; nothing is sorted here. Without progress
        // the ranking has no rows and the division counts as 0.
        int place = 0, division = shown?.Save?.Ladder?.CurrentDivision ?? 0;
        if (toRewards)
            for (int i = 0; i <= DailyChallengeProgressLadder.MaxDivision; i++) AddMode(i, i == division);
        else
            foreach (DailyChallengeProgressLadderItem item in shown?.Standing ?? []) AddPlayer(place++, item);
    }

    private void AddPlayer(int place, DailyChallengeProgressLadderItem item)
    {
        Colour colour = item.IsPc ? Theme.Ink : Colour.White; // "PC" is the player's character
        bool isFirst = place == 0;
        // The first place has a bright plate behind its number, so dark ink is used there whoever
        // holds it.
        var number = new Text($"{place + 1}", Theme.Figures(28), isFirst ? Theme.Ink : colour);
        AddRow(place, RowHeight, item.IsPc, new Row(20)
        {
            Fill = 0, Padding = new Vector2(30, 0),
            Children =
            {
                new Plate(isFirst ? First : Dim) { Width = 58, Height = 46, Children = { number } },
                new Text(item.PlayerName, Theme.Name(30, item.IsPc ? 900 : 700), colour) { Grow = 1 },
                // Explains a lead by somebody who has played one more challenge.
                new Text($"{item.RoundNum} / {DailyChallengeProgress.MaxRound}", Theme.Name(22), colour.Fade(0.6f)),
                new Text(Points(item.Points), Theme.Figures(32), colour) { Width = 100, Align = Align.End },
            },
        });
    }

    /// <summary>Shortens large numbers to thousands.</summary>
    internal static string Points(int points)
    {
        // Keeps the text short enough for its narrow column: 9,999 is written in full, 12,340 is
        // cut to thousands with one decimal, and a negative number becomes 0.
        points = Math.Clamp(points, 0, 999_999);
        return points < 10_000 ? $"{points}" : $"{points / 1000f:0.0}k";
    }

    private void AddMode(int division, bool isMine)
    {
        // A division without a mode leaves its place in the list blank, since rows are placed by
        // division and not by count.
        if (Database.DailyChallenges?.SpecialModeByDivision(division) is not { } mode) return;
        Colour colour = isMine ? Theme.Ink : Colour.White;
        var name = new Text(Loc.Get($"division_{division}"), Theme.Body(25, 700), colour.Fade(0.8f));
        var offer = new Text(mode.LocalizedTitle, new TextStyle(32, 900), colour);
        AddRow(division, ModeHeight, isMine, new Row(24)
        {
            Fill = 0, Padding = new Vector2(32, 0),
            Children =
            {
                new Image(Shield(division)) { Width = 74, Height = 92 },
                new Column(4) { Grow = 1, Align = Align.Stretch, Children = { name, offer } },
                Widgets.Icon(Icons.Sign(mode.Icon ?? "star"), 56, colour),
            },
        });
    }

    private void AddRow(int index, float height, bool isMine, Widget content)
    {
        // The player's own face wins over the stripes. At a stretch of 1, the ranking row with
        // index 3 starts at 3 * 57 = 171.
        var row = new Plate(isMine ? Own : index % 2 == 0 ? Light : Dim)
        {
            Left = 0, Right = 0, Top = index * height * Stretch, Height = height * Stretch, Children = { content },
        };
        if (isMine) row.Children.Add(Widgets.OwnMark());
        rows.Children.Add(row);
    }
}
