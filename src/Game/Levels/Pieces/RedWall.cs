using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>A wall across the whole course that moves along +x at running speed, with a field of danger in front of it.</summary>
internal sealed class RedWall
{
    private const float Piece = 10;

    private readonly PratciseCheckpoint danger;
    private readonly float speed;

    public RedWall(PratciseCheckpoint danger, float speed)
    {
        (this.danger, this.speed) = (danger, speed);
        int count = (int)MathF.Ceiling(danger.Size.Y / Piece);
        for (int i = 0; i < count; i++)
            Toys.Put(danger.Object, "wall", new Vector3(-danger.Size.X / 2 - 0.3f, 0, (i - (count - 1) / 2f) * Piece), solid: false);
    }

    public void Advance(float dt) => danger.Position += new Vector3(speed * dt, 0, 0);
}
