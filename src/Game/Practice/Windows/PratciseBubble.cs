using System.Numerics;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>What to do, in a few words that point at a place on the pitch.</summary>
public sealed class PratciseBubble : GameWindow
{
    private readonly Text text = new("", Theme.Body(40, 700), Theme.White) { Bottom = 160 };

    protected override Canvas Build() => new(MatchLayers.Prompt) { Children = { text } };

    /// <param name="at">In the world.</param>
    public void Setup(string words, Vector3 at) => text.Value = words;
}
