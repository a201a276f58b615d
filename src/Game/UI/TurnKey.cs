using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The key that opens the previous or next tab, on the corner of the outer tabs. Only visible while keys or a gamepad are used.</summary>
internal sealed class TurnKey : Group
{
    private readonly Widget key, button;

    private TurnKey(string key, string button)
    {
        Bottom = 0; // farther down, the frame around the focus would cover it
        Children.Add(this.key = Cap(key), this.button = Cap(button));
        (this.key.Alpha, this.button.Alpha) = (0, 0);

        static Plate Cap(string name) => Signs.KeyCap(new Text(name, new TextStyle(20, 800), Theme.Ink) { Left = 10, Right = 10 }, 32);
    }

    /// <param name="way">-1 or 1 if only one of the keys works here.</param>
    public static void Label(Row tabs, int way = 0)
    {
        const float beyond = -12;
        if (way <= 0) tabs.Children[0].Children.Add(new TurnKey("Q", "LB") { Left = beyond });
        if (way >= 0) tabs.Children[^1].Children.Add(new TurnKey("E", "RB") { Right = beyond });
    }

    protected override void Draw(Brush brush)
    {
        InputSource? hands = Canvas?.Root?.World.Input.LastSource;
        (key.Alpha, button.Alpha) = (hands == InputSource.Keyboard ? 1 : 0, hands == InputSource.Gamepad ? 1 : 0);
    }
}
