using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>One side on the pitch.</summary>
public partial class Team : Component
{
    public TeamSide TeamSide { get; set; }
    public FieldSide FieldSide { get; set; }
    public bool IsPlayerControlled { get; set; }
}
