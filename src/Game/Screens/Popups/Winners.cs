using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Popups;

/// <summary>Three of the team, arms up; above them what they have won.</summary>
internal static class Winners
{
    private static readonly (string Body, string Skin)[] Men = [("outfield+oval+quiff", "warm1"), ("outfield+square+crop", "amber1"), ("outfield+oval+crop", "warm2")];

    public static Widget Of(TeamDefinition? team, Texture? cup)
    {
        var group = new Group { Width = 1000, Height = 600 };
        for (int i = 0; i < Men.Length; i++)
            group.Children.Add(new Image(Photo(team, i, "pose-cheer")) { Left = 60 + i * 290, Top = cup == null ? 30 : i == 1 ? 150 : 90, Width = 300, Height = 560 });
        if (cup != null) group.Children.Add(new Image(cup) { Top = -40, Width = 230, Height = 290 });
        return group;
    }

    /// <summary>He looks to the next time.</summary>
    public static Widget Loser(TeamDefinition? team) => new Image(Photo(team, 0, "pose-arms-crossed")) { Width = 420, Height = 600 };

    private static FigurePhoto Photo(TeamDefinition? team, int man, string pose) =>
        new(Men[man].Body, (team?.HomeJersey ?? new TeamJersey()).Texture, new Texture("Skins/" + Men[man].Skin), Theme.Sun, null, 420, 600, PhotoFrame.Whole, pose, Turn: (man - 1) * -10);
}
