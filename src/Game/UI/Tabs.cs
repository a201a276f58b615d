using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Pages of a screen, one of them open. Q and E or the pad's shoulders turn them from anywhere.</summary>
public sealed class Tabs : Widget
{
    private readonly Row row = new(12);
    private readonly Dictionary<int, Widget> marks = [];

    public Tabs(params ReadOnlySpan<string> words)
    {
        Children.Add(row);
        foreach (string word in words) Add(word, null);
    }

    public Tabs(params ReadOnlySpan<(string Word, Texture Sign)> pages)
    {
        Children.Add(row);
        foreach ((string word, Texture sign) in pages) Add(word, sign);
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

    /// <summary>Number of things that wait on this page.</summary>
    public void Mark(int index, int waiting)
    {
        if (marks.Remove(index, out Widget? old)) row.Children[index].Children.Remove(old);
        if (waiting < 1) return;
        row.Children[index].Children.Add(marks[index] = new Group { Right = -8, Top = -14, Children = { Signs.Badge(waiting) } });
    }

    /// <summary>From one to the next the keys take the page along: two marked ones, one open and one not, would be a riddle.</summary>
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
        Canvas?.Root?.ButtonPressed?.Invoke();
        Choose((Chosen + way + count) % count);
        return true;
    }
}
