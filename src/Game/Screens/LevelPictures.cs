using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>Who shows what a level is about: a keeper, a striker, a man with the ball.</summary>
internal static class LevelPictures
{
    private static readonly Colour
        Green = Colour.Hex("#3BF0A4"), DarkGreen = Colour.Hex("#0E9F66"), Blue = Colour.Hex("#58C7FF"), DarkBlue = Colour.Hex("#0F6FD0"),
        Orange = Colour.Hex("#FFC24D"), DarkOrange = Colour.Hex("#F0781E"), Red = Colour.Hex("#FF8C98"), DarkRed = Colour.Hex("#D32548");

    public static Widget Of(BasicsPracticeType family) => family switch
    {
        BasicsPracticeType.Defend => LevelCard.Player(Photo("outfield+square+crop", "4-home", "amber1", "pose-arms-crossed", 12), Red, DarkRed),
        BasicsPracticeType.Kick => LevelCard.Player(Photo("goalkeeper+square+crop", "goalie1", "amber1", "pose-keeper", 0), Green, DarkGreen),
        BasicsPracticeType.Shoot => LevelCard.Player(Photo("outfield+oval+quiff", "4-away", "warm1", "pose-shoot", 20), Orange, DarkOrange),
        BasicsPracticeType.Special => LevelCard.Player(Photo("outfield+oval+quiff", "4-away", "warm1", "pose-cheer", 0), Orange, DarkOrange),
        _ => LevelCard.Player(Photo("outfield+oval+quiff", "4-home", "warm1", "pose-ball", -14), Blue, DarkBlue),
    };

    /// <summary>A daily level tells by its sign what it is about.</summary>
    public static Widget Of(DailyChallengeDefinition level) => Of(level.Icon switch
    {
        "glove" => BasicsPracticeType.Kick,
        "shoot" or "target" or "ball" or "fire" => BasicsPracticeType.Shoot,
        _ => BasicsPracticeType.Movement,
    });

    private static FigurePhoto Photo(string body, string kit, string skin, string pose, float turn) =>
        new(body, new Texture("Kits/" + kit), new Texture("Skins/" + skin), Theme.Sun, null, 600, 960, PhotoFrame.Whole, pose, Turn: turn);
}
