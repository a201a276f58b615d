using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

public enum StadiumCornerSide { Bottom = 0, Top = 1 }

/// <summary>Places of a corner kick.</summary>
public sealed record StadiumCorner(SceneObject CameraPosition, SceneObject PlayerPosition, SceneObject BallPosition);

/// <summary>One end of the pitch.</summary>
public sealed class StadiumSide
{
    public required Branka Branka { get; init; }
    /// <summary>The tunnel.</summary>
    public required SceneObject StadiumEntryPosition { get; init; }
    public required SceneObject FieldEntryPosition { get; init; }
    public required SceneObject CelebrationSpot { get; init; }
    public required SceneObject BallPenaltyPoint { get; init; }
    public required SceneObject PlayerPenaltyPoint { get; init; }
    public required SceneObject GoalShootPoint { get; init; }
    public required SceneObject KickinPositionBall { get; init; }
    public required SceneObject KickinPositionGoalie { get; init; }
    /// <summary>Yaw of players who face play at this end.</summary>
    public required float StartRotation { get; init; }
    /// <summary>The x of the penalty area's front line.</summary>
    public required float PenaltyZ { get; init; }
    /// <summary>The x beyond which this side is attacking: in the far half.</summary>
    public required float MatchFinishZ { get; init; }
    public required StadiumCorner BottomCorner { get; init; }
    public required StadiumCorner TopCorner { get; init; }
}

/// <summary>The playing surface and the room of the follow camera.</summary>
public sealed class StadiumField : Component
{
    public Vector3 CameraClampMin { get; set; }
    public Vector3 CameraClampMax { get; set; }
    /// <summary>Half the length, along x.</summary>
    public float Width { get; set; } = PitchMeasures.HalfLength;
    /// <summary>Half the width, along z.</summary>
    public float Height { get; set; } = PitchMeasures.HalfWidth;
}

/// <summary>Lines and places of the pitch, and the questions one asks of them. Side 0 is left, any other right.</summary>
public sealed partial class Stadium : Component
{
    private static Stadium? instance;
    public static Stadium? Instance => instance.Alive();

    /// <summary>How far beyond the lines somebody may stand: along x and z.</summary>
    public static readonly Vector2 AllowedFieldOutside = new(5, 2);

    public StadiumField? Field { get; set; }
    public required StadiumSide LeftSide { get; init; }
    public required StadiumSide RightSide { get; init; }
    public SceneObject? FieldEntryBanner { get; set; }
    public SceneObject? KickoffPosition { get; set; }
    public SceneObject? TrophyHolderPosition { get; set; }
    public SceneObject? BallPlayersLight { get; set; }
    public int CrowdSceneId { get; set; }
    public CornerKickFormation? DefenseCornerFormation { get; set; } = CornerKickFormation.Defense;
    public CornerKickFormation? AttackCornerFormation { get; set; } = CornerKickFormation.Attack;
    /// <summary>The winners at the ceremony: first the holder of the trophy.</summary>
    public TeamPositionsBase? TrophyPositions { get; set; }

    protected override void Awake() => instance = Instance ?? this;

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
    /// <param name="side">1: top (+z), else bottom.</param>
    public StadiumCorner Corner(int s, int side) => side == 1 ? Side(s).TopCorner : Side(s).BottomCorner;

    public bool IsInPenaltyArea(Vector3 pos, int s) => false;
    /// <param name="fixedPos">The nearest point inside.</param>
    public bool IsInPenaltyArea(Vector3 pos, int s, out Vector3 fixedPos) { fixedPos = pos; return false; }
    /// <summary>Well inside: for goalkeepers, who must not leave it.</summary>
    public bool IsWithinPenalty(Vector3 pos, int s) => false;
    public Vector3 PenaltySafePosition(Vector3 pos, int s) => pos;
    public bool IsInAttackingPosition(Vector3 pos, int s) => false;
    public bool IsInAttackingPosition(Vector3 pos) => false;
    public bool IsInsideField(Vector3 pos, out Vector3 fixedPos) { fixedPos = pos; return true; }
    public void ApplyKickOffPositions(Team t, bool isAttacker) { }
    public void ToggleBanner(bool val) { }
    public void ToggleBanner(Vector3 autPosition, bool val) { }
    public void SetupBanners(bool animated) { }
    public void SetLightRotation(float rot) { }
}
