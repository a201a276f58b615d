using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>Pictures of levels: a small stage with props, opponents and the player.</summary>
internal static class LevelPictures
{
    /// <param name="practice">Id of a drill or level in Databases/careerPratcises.</param>
    public static Widget Of(int practice) => LevelCard.Stage(Database.Pratcises?.GetPratciseById(practice)?.Image ?? "");

    /// <summary>The special match of the daily challenges.</summary>
    public static Widget Special => LevelCard.Player(
        new FigurePhoto("outfield+oval+quiff", new("Kits/4-away"), new("Skins/warm1"), Theme.Sun, null, 600, 960, Clip: "pose-cheer"),
        Colour.Hex("#FFC24D"), Colour.Hex("#F0781E"));
}
