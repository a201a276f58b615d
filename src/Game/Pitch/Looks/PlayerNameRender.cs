using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Pitch.Looks;

/// <summary>
/// Prints names and numbers on shirts, and takes pictures of players and kits. The results are textures that are painted when they are first shown,
/// so any number can be requested in one frame.
/// </summary>
public static class PlayerNameRender
{
    private const int MugShotSize = 420, JerseyWidth = 360, JerseyHeight = 420;

    /// <summary>Cloth with the team's shared kit and the player's own print.</summary>
    public static Material GetMaterial(TeamJersey kit, string name, int number) => new("figure")
    {
        Texture = kit.Texture,
        Textures =
        {
            ["_Detail"] = new FigurePrint(TextLayout.Capitals(name), number.ToString(), kit.NameColor)
            {
                InkOnChest = kit.ChestNumberColor, InkOnShorts = kit.ShortsNumberColor,
            },
        },
        Values = { ["_TextColor"] = kit.NameColor.Vector },
    };

    /// <summary>Head and shoulders of a player as he is dressed now.</summary>
    public static bool GetMugShot(FigureRenderer? player, out Texture? rt)
    {
        rt = player is { Cloth.Texture: { } kit, Skin.Texture: { } skin }
            ? new FigurePhoto(player.Parts, kit, skin, player.Boots, Print(player.Cloth), MugShotSize, MugShotSize,
                PhotoFrame.Bust, Turn: -12)
            : null;
        return rt != null;
    }

    public static bool MakeJerseyRender(Texture? texture, out Texture? rt) => Worn("outfield", texture, out rt);

    public static bool MakeGoalieRender(Texture? texture, out Texture? rt) => Worn("goalkeeper", texture, out rt);

    private static bool Worn(string body, Texture? kit, out Texture? rt)
    {
        rt = kit == null ? null : new FigurePhoto(body, kit, new Texture("Skins/warm1"), Colour.White, null,
            JerseyWidth, JerseyHeight, PhotoFrame.Bust);
        return rt != null;
    }

    private static FigurePrint? Print(Material cloth) => cloth.Textures.GetValueOrDefault("_Detail") as FigurePrint;
}
