using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>
/// A long list that has only as many rows as are seen; they are filled again as they come round. Towards an end that goes on
/// they fade.
/// <code>
/// new ListView&lt;Player, PlayerRow&gt;(64, () => new PlayerRow(), (row, player, index) => row.Show(player)) { Items = players, Fill = 0 }
/// </code>
/// </summary>
public sealed class ListView<TItem, TRow> : ScrollView where TRow : Widget
{
    /// <summary>Extra rows above and below the visible part, so that the arrow keys find the next one.</summary>
    private const int Spare = 1;

    private readonly float rowHeight;
    private readonly Func<TRow> make;
    private readonly Action<TRow, TItem, int> fill;
    private readonly Strip strip;
    private IReadOnlyList<TItem> items = [];

    public ListView(float rowHeight, Func<TRow> make, Action<TRow, TItem, int> fill)
    {
        (this.rowHeight, this.make, this.fill) = (rowHeight, make, fill);
        Children.Add(strip = new Strip(this));
    }

    public IReadOnlyList<TItem> Items
    {
        get => items;
        set
        {
            items = value;
            Refresh();
            Invalidate();
        }
    }

    /// <summary>Call this when the items have changed.</summary>
    public void Refresh() => strip.Forget();

    /// <summary>Animates the rows, from the top, because the list shows something new.</summary>
    public void Enter()
    {
        const float aside = 90, seconds = 0.25f, between = 0.025f;
        Canvas?.Root?.Layout();
        for (int i = 0; i < strip.Children.Count; i++)
        {
            Widget row = strip.Children[i];
            float before = Math.Max(0, (row.Frame.Y - strip.Frame.Y - Position.Y) / rowHeight);
            row.Animate(Change.X, aside, 0, seconds, delay: before * between);
        }
    }

    protected override void OnMoved() => strip.Follow();

    /// <summary>As high as all items together. Contains the visible rows.</summary>
    private sealed class Strip(ListView<TItem, TRow> list) : Widget
    {
        private readonly List<(TRow Row, int Index)> rows = [];

        protected internal override Vector2 MeasureContent(float maxWidth) => new(maxWidth, list.items.Count * list.rowHeight);

        protected override void ArrangeContent() => Follow();

        public void Forget()
        {
            for (int i = 0; i < rows.Count; i++) rows[i] = (rows[i].Row, -1);
            if (list.Frame.Height > 0) Follow();
        }

        /// <summary>Item i always uses row i modulo the number of rows. So visible items keep their row, with its focus and animations.</summary>
        public void Follow()
        {
            int needed = Math.Min(list.items.Count, (int)MathF.Ceiling(list.Frame.Height / list.rowHeight) + 1 + 2 * Spare);
            if (rows.Count < needed) AddRows(needed);
            int first = Math.Clamp((int)(list.Position.Y / list.rowHeight) - Spare, 0, Math.Max(0, list.items.Count - rows.Count));
            for (int k = 0; k < rows.Count; k++)
            {
                int index = first + (k - first % rows.Count + rows.Count) % rows.Count;
                (TRow row, int shown) = rows[k];
                row.Visible = index < list.items.Count;
                if (!row.Visible) continue;
                if (shown != index)
                {
                    rows[k] = (row, index);
                    list.fill(row, list.items[index], index);
                }
                row.Arrange(new Rect(Frame.X, Frame.Y + index * list.rowHeight, Frame.Width, list.rowHeight), Auto, Auto);
                row.Alpha = InSight(index * list.rowHeight - list.Position.Y);
            }
        }

        private void AddRows(int needed)
        {
            for (int i = 0; i < rows.Count; i++) rows[i] = (rows[i].Row, -1);
            while (rows.Count < needed)
            {
                TRow row = list.make();
                rows.Add((row, -1));
                Children.Add(row);
            }
        }

        private float InSight(float top)
        {
            float above = 1 + top / list.rowHeight, below = (list.Frame.Height - top) / list.rowHeight;
            return Math.Clamp(MathF.Min(above, below), 0, 1);
        }
    }
}
