using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>What lies over the picture should hide nobody.</summary>
internal static class MenBehind
{
    private const float ManHeight = 3.4f;
    /// <summary>Of his height.</summary>
    private const float HalfWide = 0.15f;

    /// <param name="place">On the canvas.</param>
    /// <param name="but">He may stand there.</param>
    public static bool Any(World world, Rect place, BallOwner? but = null)
    {
        return Game.Instance is { } game && world.Stage.Camera is { } camera && (Has(game.TeamA, camera) || Has(game.TeamB, camera));

        bool Has(Team team, Camera camera)
        {
            foreach (SoccerPlayer? man in team.Players)
            {
                if (man == null || man == but) continue;
                Vector2 feet = OnCanvas(camera, man.Position), head = OnCanvas(camera, man.Position + new Vector3(0, ManHeight, 0));
                float wide = (feet.Y - head.Y) * HalfWide;
                if (feet.X + wide > place.X && feet.X - wide < place.Right && feet.Y > place.Y && head.Y < place.Bottom) return true;
            }
            return false;
        }

        Vector2 OnCanvas(Camera camera, Vector3 point)
        {
            Vector3 seen = camera.WorldToViewport(point);
            return world.Ui.FromViewport(new Vector2(seen.X, seen.Y));
        }
    }
}
