using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

/// <summary>A type of look. Players of this type get any of its skins.</summary>
public sealed class FaceDefinition : BaseDatabaseDefinition
{
    public PlayerRolePosition Position { get; init; }
    public PlayerRoleSide Side { get; init; }
    /// <summary>File names of the skin textures.</summary>
    [JsonInclude, JsonRequired] internal string[] Skins { get; init; } = [];

    [JsonIgnore] public Texture[] FaceTextures => field ??= [.. Skins.Select(s => new Texture("Skins/" + s))];
    [JsonIgnore] public Texture? RandomFace => FaceTextures.Length == 0 ? null : World.Current.Random.Pick(FaceTextures);
}

public sealed class FaceDatabase : BaseLevelDatabase<FaceDefinition>
{
    [JsonInclude, JsonPropertyName("defaultHomeSkin"), JsonRequired] internal string HomeSkin { get; init; } = "";
    [JsonInclude, JsonPropertyName("defaultAwaySkin"), JsonRequired] internal string AwaySkin { get; init; } = "";

    [JsonIgnore] public Texture DefaultHomeSkin => field ??= new Texture("Skins/" + HomeSkin);
    [JsonIgnore] public Texture DefaultAwaySkin => field ??= new Texture("Skins/" + AwaySkin);
    [JsonIgnore] public Texture? DefaultFace => GetFaceByRole(PlayerRolePosition.None, PlayerRoleSide.None);

    public Texture? GetFaceByRole(PlayerRolePosition pos, PlayerRoleSide side) =>
        Array.Find(Levels, f => f.Position == pos && f.Side == side)?.RandomFace;
}
