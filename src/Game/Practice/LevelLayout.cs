using System.Text.Json.Serialization;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Practice;

// Members with a default of their own have a plain setter: the generated reader forgets the defaults of `init` ones.

/// <summary>
/// One file of content/Levels: everything about a level that can be changed without thinking about its rules. Several files may
/// use the same script. How to write one stands in content/Levels/README.md.
/// </summary>
public sealed record LevelLayout
{
    /// <summary>Name of the rules in <see cref="LevelScript"/>.</summary>
    [JsonRequired] public string Script { get; set; } = "";

    /// <summary>Number of the follow camera's mode.</summary>
    public int Camera { get; set; } = Core.CameraModeDefaultNoTilt;
    /// <summary>The camera looks at this place for ever, in place of the user's man.</summary>
    public Vector3? CameraAt { get; init; }
    /// <summary>From what the camera follows to the camera itself, in place of the mode's own distance. It looks back at it.</summary>
    public Vector3? Eye { get; init; }
    /// <summary>So far beyond the man that eye looks: for ways that lead away from it.</summary>
    public float LooksAhead { get; init; }
    /// <summary>Degrees; 0 as the camera has it. The smaller, the nearer.</summary>
    public float Lens { get; init; }
    /// <summary>All players, the ball and the next task stay in the picture, and as large as that allows.</summary>
    public bool ShowsAll { get; init; }
    public Can Can { get; set; } = Can.Run;
    /// <summary>The pitch's own lines stay strong: for levels with a real goal.</summary>
    public bool KeepsLines { get; init; }
    /// <summary>Shots and passes by button go where the player looks: for targets smaller than a goal, and for lessons in aiming.</summary>
    public bool ExactAim { get; init; }
    /// <summary>Near the goal every shot by button goes for the side of it to which the player points.</summary>
    public bool GoalIsMeant { get; init; }
    /// <summary>Name of the place at which the instructions point; none: at the user's man.</summary>
    public string Bubble { get; set; } = "";

    /// <summary>Power of a tapped pass, and the least power of a swiped shot.</summary>
    public float TapPassPower { get; set; } = 1;
    public float LeastSwipePower { get; set; } = 0.5f;
    /// <summary>Pace at which the power bar fills, as a share of the usual one: slow where the power itself is the task.</summary>
    public float Gauge { get; set; } = 1;

    public LevelPlace[] Places { get; set; } = [];
    public LevelZone[] Zones { get; set; } = [];
    public LevelProp[] Props { get; set; } = [];
    public LevelMark[] Marks { get; set; } = [];
    public Dictionary<string, float> Numbers { get; set; } = [];

    /// <summary>How the level is scored when it is started by itself, outside any competition.</summary>
    public LevelTrial Trial { get; set; } = new();
}

/// <summary>A point with a direction. Equal names make a list, in the order of the file.</summary>
public sealed record LevelPlace
{
    [JsonRequired] public string Name { get; set; } = "";
    [JsonRequired] public Vector3 At { get; init; }
    /// <summary>Degrees: 0 looks away from the television camera (+z), 90 to the right (+x).</summary>
    public float Yaw { get; init; }
}

/// <summary>A field on the grass that tells the level who enters and leaves it.</summary>
public sealed record LevelZone
{
    [JsonRequired] public string Name { get; set; } = "";
    [JsonRequired] public Vector3 At { get; init; }
    /// <summary>Along x and z.</summary>
    public Vector2 Size { get; set; } = new(8);
    public float Height { get; set; } = 4;
    /// <summary>What the level knows it by: often its turn.</summary>
    public int Code { get; init; }
    /// <summary>Written on it: a number, or the key of a text.</summary>
    public string Label { get; set; } = "";
    /// <summary>So far to the left of its middle, for who looks along the way: on the right he runs, and hides nothing.</summary>
    public float LabelAside { get; init; }
    public ZoneState Look { get; set; } = ZoneState.Later;
    /// <summary>Only felt: no paint.</summary>
    public bool Unseen { get; init; }
}

/// <summary>A thing by its name in the sculptor's recipes, such as "cone" or "dummy-red"; or a row of them.</summary>
public sealed record LevelProp
{
    [JsonRequired] public string Name { get; set; } = "";
    [JsonRequired] public string Kind { get; set; } = "";
    [JsonRequired] public Vector3 At { get; init; }
    public int Count { get; set; } = 1;
    /// <summary>From each of the row to the next.</summary>
    public Vector3 Step { get; init; }
    public float Yaw { get; init; }
    /// <summary>False: only to be looked at.</summary>
    public bool Solid { get; set; } = true;
}

public enum LevelMarkKind { Border, Arena, Lane, Line, Track, Way, Finish, Arrow, Pass, Mat }

/// <summary>Paint without a task. Arrows fade once play has begun.</summary>
public sealed record LevelMark
{
    [JsonRequired] public LevelMarkKind Kind { get; init; }
    [JsonRequired] public Vector3 At { get; init; }
    /// <summary>The other end; of an arena or a mat, its length and width; of a finish, x is its width.</summary>
    public Vector3 To { get; init; }
    /// <summary>Of a mat: "#3A4256".</summary>
    public string Colour { get; set; } = "#FFFFFF";
}

[JsonSourceGenerationOptions(System.Text.Json.JsonSerializerDefaults.Strict, PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    GenerationMode = JsonSourceGenerationMode.Metadata,
    ReadCommentHandling = System.Text.Json.JsonCommentHandling.Skip, AllowTrailingCommas = true,
    Converters = [typeof(WordJson), typeof(VectorJson), typeof(PlaneVectorJson)])]
[JsonSerializable(typeof(LevelLayout))]
internal sealed partial class LevelJson : JsonSerializerContext;
