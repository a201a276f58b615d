using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>What a level is about, seen on a little stage: its toys, its rivals, the man with the ball.</summary>
internal static class LevelPictures
{
    /// <param name="practice">A drill or level of Databases/careerPratcises.</param>
    public static Widget Of(int practice) => LevelCard.Stage(Database.Pratcises?.GetPratciseById(practice)?.Image ?? "");

    /// <summary>Champions of the day: a match under a rule of its own.</summary>
    public static Widget Special => LevelCard.Player(
        new FigurePhoto("outfield+oval+quiff", new("Kits/4-away"), new("Skins/warm1"), Theme.Sun, null, 600, 960, Clip: "pose-cheer"),
        Colour.Hex("#FFC24D"), Colour.Hex("#F0781E"));
}
