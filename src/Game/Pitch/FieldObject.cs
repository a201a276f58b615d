namespace Corvane.Dravolin.Pitch;

public enum FieldObjectType { Unknown = 0, FieldPlayer = 1, Goalkeeper = 2, Ball = 3 }

/// <summary>Anything that stands, runs or rolls on the pitch.</summary>
public abstract class FieldObject : Component
{
    public FieldObjectType Type { get; set; }

    public SceneObject Transform => Object;

    public virtual Vector3 Position
    {
        get => Object.Position;
        set => Object.Position = value;
    }

    /// <summary>The point that a camera following this object looks at.</summary>
    public virtual Vector3 CameraAnchorPosition => Position;

    /// <param name="useDefaultY">Put the object on the ground, whatever the height of the position.</param>
    public virtual void SetPosition(Vector3 newPosition, bool useDefaultY) => Position = newPosition;

    public virtual float Speed => 0;
}
