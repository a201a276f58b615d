/*
 * Offers the competitions as tiles in a carousel. Build creates the tiles once, and Open refreshes
 * their news, sorts them, picks the one to start with and animates unlocking and changes of order.
 * Choose copies the choice of the carousel to the tiles, and Update lets them grow and refreshes
 * the daily challenge every second. A click on the chosen tile opens its mode.
 */
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Events;

/// <summary>All competitions in a row. Completed ones move to the end. The basics come first for beginners and last for everybody else.</summary>
public sealed class ModesUI : MenuWindow
{
    private const float ChangeTime = 0.7f;

    private readonly Carousel row = new(22, 90) { Left = 0, Right = 0 };
    /// <summary>
    /// In the order of creation. The row holds the same tiles in display order, so an index into
    /// one doesn't fit the other.
    /// </summary>
    private readonly List<CareerMode> tiles = [];
    private float untilRefresh;

    protected override Canvas Build()
    {
        foreach (ModeInfo mode in ModeInfo.Events)
            if (Menu.Offers(mode.Mode)) tiles.Add(new CareerMode(mode.Mode)
            {
                Clicked = () => TileClicked(mode.Mode), RoadTaken = () => GameModeClicked(GameModeType.Career_Basics),
            });
        row.Changed = _ => Choose();
        return new(WindowLayers.Screen) { Children = { new EventsRoom(row, new CarouselFoot(row) { Comes = From.Here }) } };
    }

    /// <summary>Only the chosen tile has a play button, so a click on another one chooses it.</summary>
    private void TileClicked(GameModeType mode)
    {
        int at = Array.FindIndex([.. row.Items], tile => ((CareerMode)tile).Mode == mode);
        if (at == row.Chosen) GameModeClicked(mode); else row.Choose(at);
    }

    private void GameModeClicked(GameModeType mode)
    {
        EventNews.Remember(mode);
        Menu.EventClicked(mode);
    }

    // ---------------------------------------------------------------- in which order

    private static int GetPos(CareerMode tile)
    {
        // Beginners get -1, before index 0, and after the last trophy is claimed the largest
        // number puts the basics behind even completed modes. Others keep their index, and
        // completion adds the number of events: with five events, a completed one at index 1 moves
        // to 6.
        if (tile.Mode == GameModeType.Career_Basics)
            return ProgressManager.Instance.Get<CareerProgress>().LastTrophyIsClaimed ? int.MaxValue : -1;
        return Array.FindIndex(ModeInfo.Events, e => e.Mode == tile.Mode) + (tile.News.IsComplete ? ModeInfo.Events.Length : 0);
    }

    public override void Open(Spot spot)
    {
        // Comes first, because both the unlock check and the sorting read the news of the tiles.
        foreach (CareerMode tile in tiles) tile.SetInfo(EventNews.Of(tile.Mode));
        // NeedsUnlock also stores the new state, so it may run only once per tile and opening. The
        // array keeps its result.
        CareerMode[] opened = [.. tiles.Where(NeedsUnlock)];
        CareerMode[] ordered = [.. tiles.OrderBy(GetPos)], shown = [.. row.Items.Cast<CareerMode>()];
        bool changes = shown.Length > 0 && !shown.SequenceEqual(ordered);
        // Taken before the row is refilled, as the starting points of the movement below.
        float[] before = [.. ordered.Select(t => t.Frame.X)];
        if (shown.Length == 0 || changes)
        {
            row.Items.Clear();
            foreach (CareerMode tile in ordered) row.Items.Add(tile);
        }
        Show();
        for (int i = 0; i < ordered.Length; i++) ordered[i].ShinesAfter = 1.5f * i;
        foreach (CareerMode tile in opened) tile.UnlockAnimation(after: ChangeTime);
        // A mode asked for by the caller goes first, then the first one just unlocked, then the
        // one EventNews proposes.
        GameModeType next = spot.Mode != GameModeType.Unknown ? spot.Mode : opened.Length > 0 ? opened[0].Mode : EventNews.Next;
        int chosen = Array.FindIndex(ordered, t => t.Mode == next);
        // If the mode has no tile, the earlier choice stays. On the first opening there is none,
        // so the first tile is taken.
        if (chosen >= 0 || shown.Length == 0) row.Choose(Math.Max(0, chosen), atOnce: true);
        Choose();
        if (!changes) return;
        // Moves completed competitions to the end while the player watches.
        World.Ui.Layout();
        // Starts with the offset from the new place to the old one: a tile that went from 100 to
        // 700 begins at -600 and slides to 0.
        for (int i = 0; i < ordered.Length; i++) ordered[i].Animate(Change.X, before[i] - ordered[i].Frame.X, 0, ChangeTime, Ease.Sine);
    }

    /// <summary>It was locked when the player last saw it.</summary>
    private bool NeedsUnlock(CareerMode tile)
    {
        string key = "unlock" + ModeInfo.Of(tile.Mode).Game;
        bool isLocked = tile.News.IsLocked, wasLocked = World.Preferences.GetInt(key) == 1;
        // Remembers the state for the next opening, so an unlocking is celebrated once.
        if (wasLocked != isLocked) World.Preferences.SetInt(key, isLocked ? 1 : 0);
        return wasLocked && !isLocked;
    }

    private void Choose()
    {
        for (int i = 0; i < row.Items.Count; i++) ((CareerMode)row.Items[i]).IsChosen = i == row.Chosen;
        // Only moves a focus that is already on a tile, and leaves other widgets alone.
        if (World.Ui.Focus is CareerMode) World.Ui.Focus = row.Items[row.Chosen]; // also after scrolling or dragging
    }

    protected override void Update()
    {
        if (IsHidden) return;
        bool moves = false;
        // Unlike a short-circuiting or, this operator steps every tile even after one has reported
        // a change.
        foreach (CareerMode tile in tiles) moves |= tile.Step(Time.UnscaledDeltaTime);
        // Growing changes the widths, so the choice is repeated to keep the row in line with them.
        if (moves) row.Choose(row.Chosen);
        if ((untilRefresh -= Time.UnscaledDeltaTime) > 0) return;
        untilRefresh = 1; // updates the clock of the daily challenges
        if (tiles.Find(t => t.Mode == GameModeType.DailyChallenges) is { } daily) daily.SetInfo(EventNews.Of(daily.Mode));
    }

    /// <summary>The area below the top bar. In a taller window the tiles grow by up to a quarter.</summary>
    private sealed class EventsRoom : Widget
    {
        private const float Under = 96, RowHeight = 900, FootHeight = 60;
        private readonly Widget row, foot;

        public EventsRoom(Widget row, Widget foot)
        {
            (Fill, this.row, this.foot) = (0, row, foot);
            Children.Add(row, foot);
        }

        protected override void ArrangeContent()
        {
            // At a frame height of 1080 the row has 900 and starts at 96. At 1300 it reaches its
            // limit of 1080, and half of the 40 left over moves the top to 116.
            float height = Math.Clamp(Frame.Height - 180, RowHeight, RowHeight * 1.2f);
            float top = Under + MathF.Max(0, Frame.Height - Under - height - FootHeight - 24) / 2;
            (row.Top, row.Height, foot.Top) = (top, height, top + height + 4);
            // Runs last, because it arranges the children by the values just set.
            base.ArrangeContent();
        }
    }
}
