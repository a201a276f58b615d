namespace Corvane.Engine.Ui;

/// <summary>One choice out of a list: a button whose list opens below it. The theme gives both their looks.</summary>
public sealed class Dropdown : Button
{
    private readonly Column list;

    public Dropdown(IReadOnlyList<string> options, Func<string, Button> makeEntry)
    {
        Options = options;
        list = new Column { Align = Align.Stretch, Visible = false, Left = 0, Right = 0 };
        for (int i = 0; i < options.Count; i++)
        {
            int index = i;
            Button entry = makeEntry(options[i]);
            entry.Clicked += () => Choose(index);
            list.Children.Add(entry);
        }
        Children.Add(list);
        Clicked = () => IsListOpen = !IsListOpen;
    }

    public IReadOnlyList<string> Options { get; }
    public int Chosen { get; private set; }
    public Action<int>? Changed { get; set; }

    public bool IsListOpen
    {
        get => list.Visible;
        set
        {
            list.Top = Frame.Height;
            list.Visible = value;
        }
    }

    public void Choose(int index)
    {
        IsListOpen = false;
        if (index == Chosen) return;
        Chosen = index;
        Changed?.Invoke(index);
    }
}
