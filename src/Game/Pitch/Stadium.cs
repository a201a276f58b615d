using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

public enum StadiumCornerSide { Bottom = 0, Top = 1 }

/// <summary>Positions for a corner kick.</summary>
public sealed record StadiumCorner(SceneObject CameraPosition, SceneObject PlayerPosition, SceneObject BallPosition);

/// <summary>One end of the pitch.</summary>
public sealed class StadiumSide
{
    public required Branka Branka { get; init; }
    /// <summary>In the tunnel.</summary>
    public required SceneObject StadiumEntryPosition { get; init; }
    public required SceneObject FieldEntryPosition { get; init; }
    public required SceneObject CelebrationSpot { get; init; }
    public required SceneObject BallPenaltyPoint { get; init; }
    public required SceneObject PlayerPenaltyPoint { get; init; }
    public required SceneObject GoalShootPoint { get; init; }
    public required SceneObject KickinPositionBall { get; init; }
    public required SceneObject KickinPositionGoalie { get; init; }
    /// <summary>Yaw of players who face the pitch from this end.</summary>
    public required float StartRotation { get; init; }
    /// <summary>The x of the penalty area's front line.</summary>
    public required float PenaltyZ { get; init; }
    /// <summary>The x beyond which the team of this side counts as attacking: well inside the other half.</summary>
    public required float MatchFinishZ { get; init; }
    public required StadiumCorner BottomCorner { get; init; }
    public required StadiumCorner TopCorner { get; init; }
}

/// <summary>The playing surface, and the limits of the follow camera.</summary>
public sealed class StadiumField : Component
{
    public Vector3 CameraClampMin { get; set; }
    public Vector3 CameraClampMax { get; set; }
    /// <summary>Box over the playing surface.</summary>
    public Collider? FieldCollider
    {
        get;
        init => (field, Width, Height) = (value, value?.Shape.Extent.X ?? 0, value?.Shape.Extent.Z ?? 0);
    }
    /// <summary>Half the length, along x.</summary>
    public float Width { get; private init; }
    /// <summary>Half the width, along z.</summary>
    public float Height { get; private init; }
}

/// <summary>The lines and positions of the pitch. Side 0 is left, any other is right.</summary>
public sealed partial class Stadium : Component
{
    private static readonly Sole<Stadium> One = new();
    public static Stadium? Instance => One.Value;

    /// <summary>How far outside the lines players may stand, along x and z.</summary>
    public static readonly Vector2 AllowedFieldOutside = new(5, 2);

    public StadiumField? Field { get; set; }
    public required StadiumSide LeftSide { get; init; }
    public required StadiumSide RightSide { get; init; }
    /// <summary>The board that closes the players' entrance.</summary>
    public SceneObject? FieldEntryBanner { get; set; }
    public SceneObject? KickoffPosition { get; set; }
    public SceneObject? TrophyHolderPosition { get; set; }
    public SceneObject? BallPlayersLight { get; set; }
    public int CrowdSceneId { get; set; }
    public CornerKickFormation? DefenseCornerFormation { get; set; } = CornerKickFormation.Defense;
    public CornerKickFormation? AttackCornerFormation { get; set; } = CornerKickFormation.Attack;
    /// <summary>Where the winners stand at the ceremony, the trophy holder first.</summary>
    public TeamPositionsBase? TrophyPositions { get; set; }

    protected override void Awake() => One.Value ??= this;

    public StadiumSide Side(int s) => s == 0 ? LeftSide : RightSide;
    public StadiumSide Side(FieldSide s) => Side((int)s);
    public Branka Branka(int s) => Side(s).Branka;
    public Vector3 StadiumEntryPosition(int s) => Side(s).StadiumEntryPosition.Position;
    public Vector3 FieldEntryPosition(int s) => Side(s).FieldEntryPosition.Position;
    public Vector3 CelebrationSpot(int s) => Side(s).CelebrationSpot.Position;
    public Vector3 BallPenaltyPoint(int s) => Side(s).BallPenaltyPoint.Position;
    public Vector3 PlayerPenaltyPoint(int s) => Side(s).PlayerPenaltyPoint.Position;
    public Vector3 GoalShootPoint(int s) => Side(s).GoalShootPoint.Position;
    public float StartRotation(int s) => Side(s).StartRotation;
    public Vector3 KickinPositionBall(int s) => Side(s).KickinPositionBall.Position;
    public Vector3 KickinPositionGoalie(int s) => Side(s).KickinPositionGoalie.Position;
    /// <param name="side">1 is the top corner (+z), anything else the bottom one.</param>
    public StadiumCorner Corner(int s, int side) => side == 1 ? Side(s).TopCorner : Side(s).BottomCorner;

    // ---------------------------------------------------------------- penalty areas

    /// <summary>Extent of both penalty areas along z.</summary>
    public float PenaltyXMin { get; set; } = -PitchMeasures.PenaltyAreaHalfWidth;
    public float PenaltyXMax { get; set; } = PitchMeasures.PenaltyAreaHalfWidth;

    public bool IsInPenaltyArea(Vector3 pos, int s) =>
        pos.Z >= PenaltyXMin && pos.Z <= PenaltyXMax && (s == 0 ? pos.X < LeftSide.PenaltyZ : pos.X > RightSide.PenaltyZ);

    /// <param name="fixedPos">The nearest point inside. The front line counts as inside.</param>
    public bool IsInPenaltyArea(Vector3 pos, int s, out Vector3 fixedPos)
    {
        float line = Side(s).PenaltyZ;
        fixedPos = new Vector3(s == 0 ? MathF.Min(pos.X, line) : MathF.Max(pos.X, line), pos.Y, Math.Clamp(pos.Z, PenaltyXMin, PenaltyXMax));
        return fixedPos == pos;
    }

    /// <summary>Slightly stricter than <see cref="IsInPenaltyArea(Vector3, int)"/>, for goalkeepers, who must not leave the area.</summary>
    public bool IsWithinPenalty(Vector3 pos, int s)
    {
        if (pos.Z < PenaltyXMin + 1 || pos.Z > PenaltyXMax - 1) return false;
        return s == 0 ? pos.X <= LeftSide.PenaltyZ - 0.25f : pos.X >= RightSide.PenaltyZ + 0.25f;
    }

    /// <summary>For a player inside the area, the place in front of it.</summary>
    public Vector3 PenaltySafePosition(Vector3 pos, int s) =>
        IsInPenaltyArea(pos, s) ? pos with { X = Side(s).PenaltyZ + (s == 0 ? 10 : -10) } : pos;

    // ---------------------------------------------------------------- the field

    /// <summary>So far forward that the final whistle waits for the attack to end.</summary>
    public bool IsInAttackingPosition(Vector3 pos, int s) => s == 0 ? pos.X > LeftSide.MatchFinishZ : pos.X < RightSide.MatchFinishZ;
    public bool IsInAttackingPosition(Vector3 pos) => IsInAttackingPosition(pos, 0) || IsInAttackingPosition(pos, 1);

    public bool IsInsideField(Vector3 pos, out Vector3 fixedPos)
    {
        fixedPos = pos;
        if (Field is not { Width: var width, Height: var height }) return true;
        if (height > 0) fixedPos.Z = Math.Clamp(pos.Z, -height - AllowedFieldOutside.Y, height + AllowedFieldOutside.Y);
        if (width > 0) fixedPos.X = Math.Clamp(pos.X, -width - AllowedFieldOutside.X, width + AllowedFieldOutside.X);
        return fixedPos == pos;
    }

    // ---------------------------------------------------------------- kick-off

    /// <summary>Positions of the team that kicks off, and of the other one, for playing from left to right.</summary>
    public Vector3[] KickoffAttackers { get; set; } = [];
    public Vector3[] KickoffDefenders { get; set; } = [];

    /// <param name="isAttacker">The last player of this team takes the kick-off. The match places him.</param>
    public void ApplyKickOffPositions(Team t, bool isAttacker)
    {
        Vector3[] spots = isAttacker ? KickoffAttackers : KickoffDefenders;
        int next = 0;
        for (int i = t.PlayerCount - (isAttacker ? 2 : 1); i >= 0 && next < spots.Length; i--)
        {
            if (t.GetPlayer(i) is not { Type: not FieldObjectType.Goalkeeper } player) continue;
            Vector3 spot = spots[next++];
            player.SetPosition(t.FieldSide == FieldSide.Right ? new Vector3(-spot.X, spot.Y, -spot.Z) : spot, useDefaultY: true);
        }
    }

    // ---------------------------------------------------------------- boards and light

    /// <summary>Boards along the top (+z) and bottom touch lines.</summary>
    public SceneObject? HornyBanner { get; set; }
    public SceneObject? DolnyBanner { get; set; }
    /// <summary>Boards with moving pictures.</summary>
    public List<SceneObject> Banners { get; } = [];

    public void ToggleBanner(bool val)
    {
        HornyBanner.Alive()?.SetActive(val);
        DolnyBanner.Alive()?.SetActive(val);
    }

    /// <summary>Only the boards at this touch line, which would hide the player taking the throw-in.</summary>
    public void ToggleBanner(Vector3 autPosition, bool val) => (autPosition.Z > 0 ? HornyBanner : DolnyBanner).Alive()?.SetActive(val);

    public void SetupBanners(bool animated)
    {
        foreach (SceneObject banner in Banners) banner.SetActive(animated);
    }

    public void SetLightRotation(float rot)
    {
        if (BallPlayersLight.Alive() is { } light) light.Yaw = rot;
    }
}
