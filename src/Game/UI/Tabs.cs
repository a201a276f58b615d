using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The tabs of a screen. Q and E, or the shoulder buttons, change the page from anywhere.</summary>
public sealed class Tabs : Widget
{
    private readonly Row row = new(12);
    private readonly Dictionary<int, Widget> marks = [];

    public Tabs(params ReadOnlySpan<string> words)
    {
        Children.Add(row);
        foreach (string word in words) Add(word, null);
        TurnKey.Label(row);
    }

    public Tabs(params ReadOnlySpan<(string Word, Texture Sign)> pages)
    {
        Children.Add(row);
        foreach ((string word, Texture sign) in pages) Add(word, sign);
        TurnKey.Label(row);
    }

    private void Add(string word, Texture? sign)
    {
        int index = row.Children.Count;
        row.Children.Add(new Tab("tab" + index, word, sign: sign) { IsActive = index == 0, Clicked = () => Choose(index), Reached = BeginAtChosen });
    }

    public int Chosen { get; private set; }
    public Action<int>? Changed { get; set; }

    public void Choose(int index)
    {
        if (index == Chosen || index < 0 || index >= row.Children.Count) return;
        ((Tab)row.Children[Chosen]).IsActive = false;
        ((Tab)row.Children[Chosen = index]).IsActive = true;
        Changed?.Invoke(index);
    }

    /// <summary>Shows how many things are waiting on a page.</summary>
    public void Mark(int index, int waiting)
    {
        if (marks.Remove(index, out Widget? old)) row.Children[index].Children.Remove(old);
        if (waiting < 1) return;
        row.Children[index].Children.Add(marks[index] = new Group { Right = -8, Top = -14, Children = { Signs.Badge(waiting) } });
    }

    /// <summary>Selecting a tab with the arrow keys also opens it. Otherwise two tabs would be highlighted.</summary>
    protected override Widget? FocusBeside(int x, int y)
    {
        if (x == 0 || Chosen + x < 0 || Chosen + x >= row.Children.Count) return null;
        Choose(Chosen + x);
        return row.Children[Chosen];
    }

    private void BeginAtChosen() => Canvas?.Root?.Focus = row.Children[Chosen];

    protected override bool OnTurn(int way)
    {
        int count = row.Children.Count;
        if (count < 2) return false;
        PlayClick();
        bool isOnTab = Canvas?.Root?.Focus?.Parent == row;
        Choose((Chosen + way + count) % count);
        if (isOnTab) BeginAtChosen();
        return true;
    }
}
