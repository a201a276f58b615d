using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Popups;

/// <summary>Three of the team, arms up; above them what they have won.</summary>
internal static class Winners
{
    private static readonly (string Body, string Skin)[] Men = [("outfield+oval+quiff", "warm1"), ("outfield+square+crop", "amber1"), ("outfield+oval+crop", "warm2")];

    private static readonly Texture NobodysShirt = new("Kits/102-home");

    public static Widget Of(TeamDefinition? team, Texture? cup)
    {
        var group = new Group { Width = 1100, Height = 640 };
        foreach (int i in (ReadOnlySpan<int>)[0, 2, 1]) // the middle one in front
            group.Children.Add(new Image(Photo(team, i, "pose-cheer")) { Left = 15 + i * 255, Top = cup == null ? (i == 1 ? -10 : 40) : i == 1 ? 130 : 60, Width = 560, Height = 840 });
        if (cup != null) group.Children.Add(new Image(cup) { Top = -50, Width = 240, Height = 300 });
        return group;
    }

    /// <summary>He looks to the next time.</summary>
    public static Widget Loser(TeamDefinition? team) => new Group { Width = 600, Height = 600, Children = { new Image(Photo(team, 0, "pose-arms-crossed")) { Top = -20, Width = 640, Height = 960 } } };

    private static FigurePhoto Photo(TeamDefinition? team, int man, string pose) =>
        new(Men[man].Body, team?.HomeJersey.Texture ?? NobodysShirt, new Texture("Skins/" + Men[man].Skin), Theme.Sun, null, 560, 840, PhotoFrame.Whole, pose, Turn: (man - 1) * -10);
}
