using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>A part of the right goal's mouth that can be a target.</summary>
internal sealed class Pane
{
    private readonly ZoneMark mark;

    /// <param name="foot">Middle of its lower edge.</param>
    /// <param name="size">Width along the goal line, and height.</param>
    public Pane(PratciseData level, string name, Vector3 foot, Vector2 size)
    {
        SceneObject place = level.Object.AddChild(name, foot);
        Zone = place.Add(new PratciseCheckpoint { Parent = level, Name = name, Size = new Vector2(0.6f, size.X), Height = size.Y, Unseen = true });
        SceneObject upright = place.AddChild("pane", new Vector3(-0.5f, size.Y / 2, 0));
        upright.LocalRotation = Mathx.Turn(Vector3.UnitZ, 90);
        mark = upright.Add(new ZoneMark { Size = new Vector2(size.Y, size.X) });
    }

    public PratciseCheckpoint Zone { get; }
    public ZoneState Look { set => mark.State = value; }

    public void Appear(bool there) => Zone.Object.SetActive(there);
}
