using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Data;

public enum Hairstyle { Crop, Quiff, Curls, Bun, Bald }

/// <summary>What a head is painted from.</summary>
public sealed record Look(Colour Skin, Colour Hair, Hairstyle Style, bool Beard = false);

/// <summary>A painted skin: face, hands and hair. The hair's shape is part of the body that wears it.</summary>
public sealed record SkinTexture(string Path, Look Look) : Texture(Path);

/// <summary>Looks of one kind of player: any of them will do.</summary>
public sealed class FaceDefinition : BaseDatabaseDefinition
{
    public PlayerRolePosition Position { get; init; }
    public PlayerRoleSide Side { get; init; }
    [JsonInclude, JsonRequired] internal Look[] Looks { get; init; } = [];

    [JsonIgnore] public SkinTexture[] FaceTextures => field ??= [.. Looks.Select((look, i) => new SkinTexture($"Skins/{Id}-{i}", look))];
    [JsonIgnore] public SkinTexture? RandomFace => FaceTextures.Length == 0 ? null : World.Current.Random.Pick(FaceTextures);
}

public sealed class FaceDatabase : BaseLevelDatabase<FaceDefinition>
{
    [JsonInclude, JsonPropertyName("defaultHomeSkin"), JsonRequired] internal Look HomeLook { get; init; } = null!;
    [JsonInclude, JsonPropertyName("defaultAwaySkin"), JsonRequired] internal Look AwayLook { get; init; } = null!;

    [JsonIgnore] public SkinTexture DefaultHomeSkin => field ??= new SkinTexture("Skins/home", HomeLook);
    [JsonIgnore] public SkinTexture DefaultAwaySkin => field ??= new SkinTexture("Skins/away", AwayLook);
    [JsonIgnore] public SkinTexture? DefaultFace => GetFaceByRole(PlayerRolePosition.None, PlayerRoleSide.None);

    public SkinTexture? GetFaceByRole(PlayerRolePosition pos, PlayerRoleSide side) =>
        Array.Find(Levels, f => f.Position == pos && f.Side == side)?.RandomFace;
}
