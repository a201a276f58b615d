using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>
/// A text with links, such as "All of it stands in our [privacy policy]." Clicking the words in brackets opens the next address in the list. A single
/// bracket is shown as it is.
/// </summary>
public sealed class InfoText : Widget
{
    public InfoText(string text, TextStyle style, params string[] links)
    {
        var row = new Row();
        Children.Add(row);
        int at = 0, link = 0;
        while (text.IndexOf('[', at) is >= 0 and var open && text.IndexOf(']', open) is >= 0 and var close)
        {
            row.Children.Add(new Text(Part(text[at..open]), style));
            string words = text[(open + 1)..close];
            row.Children.Add(new Link(words, style, link < links.Length ? links[link] : null, () => Unopened?.Invoke(words)));
            (at, link) = (close + 1, link + 1);
        }
        row.Children.Add(new Text(Part(text[at..]), style));
    }

    /// <summary>Called with the text of a link if there is no browser.</summary>
    public Action<string>? Unopened { get; init; }

    /// <summary>Keeps spaces at the ends, which a text would drop.</summary>
    private static string Part(string words)
    {
        const char Lasting = '\u00A0';
        if (words.StartsWith(' ')) words = Lasting + words[1..];
        return words.EndsWith(' ') ? words[..^1] + Lasting : words;
    }

    private sealed class Link : Button
    {
        public Link(string words, TextStyle style, string? address, Action unopened)
        {
            Children.Add(new Text(words, style, Theme.Aqua));
            (Name, IsUpright) = ("link", true);
            Enabled = address != null;
            Clicked = () =>
            {
                if (Canvas?.Root?.World.Platform.OpenAddress(address!) == false) unopened();
            };
        }

        protected override void Draw(Brush brush) =>
            brush.Ribbon([new Vector2(Frame.X, Frame.Bottom - 4), new Vector2(Frame.Right, Frame.Bottom - 4)], 2, 2, Theme.Aqua, Theme.Aqua);
    }
}
