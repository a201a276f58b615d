namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Slides to and fro along z at an even speed, so that users can time it.</summary>
internal sealed class Slider(SceneObject thing)
{
    public SceneObject Thing => thing;
    public float From { get; set; }
    public float To { get; set; }
    public float Speed { get; set; }
    /// <summary>It moves towards +z.</summary>
    public bool Up { get; set; }

    public void Move(float dt)
    {
        float z = thing.LocalPosition.Z + (Up ? Speed : -Speed) * dt;
        if (Up ? z > To : z < From)
        {
            z = Up ? To : From;
            Up = !Up;
        }
        thing.LocalPosition = thing.LocalPosition with { Z = z };
    }
}
