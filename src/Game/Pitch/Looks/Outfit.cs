using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Looks;

/// <summary>What a player wears: the team's kit, his own skin, his name and number.</summary>
public sealed record Outfit(TeamJersey Kit, Texture Skin, string Name, int Number, bool IsCaptain = false)
{
    /// <summary>Whose boots these are, if the player isn't in a squad, as in levels.</summary>
    public int PlayerId { get; init; }

    /// <summary>Dresses the player's drawn body. In headless play he has none, and nothing happens.</summary>
    public void PutOn(SoccerPlayer player)
    {
        if (player.Get<FigureRenderer>() is not { } figure) return;
        bool keeper = player.Type == FieldObjectType.Goalkeeper;
        int id = player.ID != 0 ? player.ID : Number;
        figure.Parts = Person.Of(Skin).Figure(keeper, IsCaptain);
        figure.Cloth = PlayerNameRender.GetMaterial(Kit, Name, Number);
        figure.Skin.Texture = Skin;
        figure.Boots = Person.Boots(PlayerId != 0 ? PlayerId : id);
        if (player.Get<Animator>() is not { } animator) return;
        animator.Body.Skeleton = Person.Build(id, keeper);
        animator.Offbeat = Person.Offbeat(id);
    }

    /// <summary>The player's own face, or else one of his team's, or else the default of the side.</summary>
    public static Texture SkinOf(TeamPlayerDefinition? player, TeamDefinition? team, TeamSide side)
    {
        FaceDatabase? faces = Database.Faces;
        return Face(player?.FaceId ?? 0) ?? Face(team?.FaceId ?? 0)
            ?? (side == TeamSide.Home ? faces?.DefaultHomeSkin : faces?.DefaultAwaySkin) ?? new Texture("Skins/warm1");

        Texture? Face(int id) => id > 0 ? faces?.GetLevelDataById(id)?.RandomFace : null;
    }
}
