using System.Text.Json.Serialization;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Practice;

// Properties with a default value have a plain setter: the generated reader ignores the defaults of `init` properties.

/// <summary>
/// One file of content/Levels: everything about a level that can be changed without touching its rules. Several files may use the same script. See
/// content/Levels/README.md for how to write one.
/// </summary>
public sealed record LevelLayout
{
    /// <summary>Name of the rules: a <see cref="LevelScript"/>.</summary>
    [JsonRequired] public string Script { get; set; } = "";

    /// <summary>Number of the follow camera's mode.</summary>
    public int Camera { get; set; } = Core.CameraModeDefaultNoTilt;
    /// <summary>The camera always looks at this place, instead of following the player.</summary>
    public Vector3? CameraAt { get; init; }
    /// <summary>Offset from the camera's target to the camera, instead of the mode's own distance.</summary>
    public Vector3? Eye { get; init; }
    /// <summary>How far ahead of the player the camera looks: for courses that lead away from it.</summary>
    public float LooksAhead { get; init; }
    /// <summary>Field of view in degrees; smaller shows things larger. 0 keeps the camera's own.</summary>
    public float Lens { get; init; }
    /// <summary>Keeps all players, the ball and the next task in the picture, as large as possible.</summary>
    public bool ShowsAll { get; init; }
    public Can Can { get; set; } = Can.Run;
    /// <summary>The pitch's own lines stay strong, for levels with a real goal.</summary>
    public bool KeepsLines { get; init; }
    /// <summary>Shots and passes by button go exactly where the player faces: for targets smaller than a goal, and for lessons in aiming.</summary>
    public bool ExactAim { get; init; }
    /// <summary>Near the goal, every shot by button goes to the side of the goal that the player points at.</summary>
    public bool GoalIsMeant { get; init; }
    /// <summary>Name of the place where the instructions point. Empty: the user's player.</summary>
    public string Bubble { get; set; } = "";

    /// <summary>Power of a pass by tapping.</summary>
    public float TapPassPower { get; set; } = 1;
    /// <summary>Minimum power of a shot by swiping.</summary>
    public float LeastSwipePower { get; set; } = 0.5f;
    /// <summary>How fast the power bar fills, as a share of the usual speed. Slow in levels that are about shot power.</summary>
    public float Gauge { get; set; } = 1;

    public LevelPlace[] Places { get; set; } = [];
    public LevelZone[] Zones { get; set; } = [];
    public LevelProp[] Props { get; set; } = [];
    public LevelMark[] Marks { get; set; } = [];
    public Dictionary<string, float> Numbers { get; set; } = [];

    /// <summary>How the level is scored when it is started on its own, outside any competition.</summary>
    public LevelTrial Trial { get; set; } = new();
}

/// <summary>A point with a direction. Places with the same name form a list, in the order of the file.</summary>
public sealed record LevelPlace
{
    [JsonRequired] public string Name { get; set; } = "";
    [JsonRequired] public Vector3 At { get; init; }
    /// <summary>Degrees. 0 faces away from the television camera (+z), 90 to the right (+x).</summary>
    public float Yaw { get; init; }
}

/// <summary>A zone on the grass that tells the level who enters and leaves it.</summary>
public sealed record LevelZone
{
    [JsonRequired] public string Name { get; set; } = "";
    [JsonRequired] public Vector3 At { get; init; }
    /// <summary>Length along x and z.</summary>
    public Vector2 Size { get; set; } = new(8);
    public float Height { get; set; } = 4;
    /// <summary>A number that the level's rules identify it by, often its turn.</summary>
    public int Code { get; init; }
    /// <summary>Text on the zone: a number, or the key of a text.</summary>
    public string Label { get; set; } = "";
    /// <summary>How far the label is moved to the left of the centre, seen by the runner. He runs on the right, so he doesn't hide it.</summary>
    public float LabelAside { get; init; }
    public ZoneState Look { get; set; } = ZoneState.Later;
    /// <summary>The zone works, but nothing is painted.</summary>
    public bool Unseen { get; init; }
}

/// <summary>A prop by its name in the sculptor's recipes, such as "cone" or "dummy-red"; or a row of them.</summary>
public sealed record LevelProp
{
    [JsonRequired] public string Name { get; set; } = "";
    [JsonRequired] public string Kind { get; set; } = "";
    [JsonRequired] public Vector3 At { get; init; }
    public int Count { get; set; } = 1;
    /// <summary>Offset from each prop in the row to the next.</summary>
    public Vector3 Step { get; init; }
    public float Yaw { get; init; }
    /// <summary>False for pure decoration.</summary>
    public bool Solid { get; set; } = true;
}

public enum LevelMarkKind { Border, Arena, Lane, Line, Track, Way, Finish, Arrow, Pass, Mat }

/// <summary>Paint on the grass without a function. Arrows fade once play has begun.</summary>
public sealed record LevelMark
{
    [JsonRequired] public LevelMarkKind Kind { get; init; }
    [JsonRequired] public Vector3 At { get; init; }
    /// <summary>The other end. For an arena or a mat: its length and width. For a finish: x is its width.</summary>
    public Vector3 To { get; init; }
    /// <summary>Colour of a mat, such as "#3A4256".</summary>
    public string Colour { get; set; } = "#FFFFFF";
}

[JsonSourceGenerationOptions(System.Text.Json.JsonSerializerDefaults.Strict, PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    GenerationMode = JsonSourceGenerationMode.Metadata,
    ReadCommentHandling = System.Text.Json.JsonCommentHandling.Skip, AllowTrailingCommas = true,
    Converters = [typeof(WordJson), typeof(VectorJson), typeof(PlaneVectorJson)])]
[JsonSerializable(typeof(LevelLayout))]
internal sealed partial class LevelJson : JsonSerializerContext;
