using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// After a level, shows the player in front of the crowd, happy or sad, beside the result window. It has its own camera, so the level's camera stays
/// where it is for the next series.
/// </summary>
internal sealed class PhotoCall : Component
{
    // The camera.
    private const float Away = 12, Height = 2.3f; // units
    private const float LookAtHeight = 2.1f;
    private const float Lens = 29; // degrees
    /// <summary>Place of the team-mates, relative to the player.</summary>
    private const float Beside = 1.5f, Behind = 2;
    private const float BallDistance = 50;
    /// <summary>In front of the stand opposite the main one, where no level builds anything.</summary>
    private static readonly LevelPlace Stage = new() { Name = "photo", At = new Vector3(46, 0, PitchMeasures.HalfWidth - 4), Yaw = 180 };

    private Camera eye = null!;

    protected override void Awake() => eye = Object.Add(new Camera { Depth = 1, FieldOfView = Lens, Enabled = false });

    /// <param name="team">The team-mates join in if the level was won.</param>
    /// <param name="across">Where the player appears in the window, from 0 at the left edge to 1 at the right.</param>
    public void Take(SoccerPlayer man, SoccerPlayer[] team, bool joy, float across)
    {
        Pose(man, joy, default);
        if (joy)
        {
            float side = Beside;
            foreach (SoccerPlayer mate in team.Where(mate => mate != man).Take(2)) Pose(mate, joy, new Vector3(side *= -1, 0, Behind));
        }
        float half = MathF.Tan(Lens / 2 * Mathx.Deg2Rad) * Input.ScreenSize.X / Input.ScreenSize.Y;
        Object.Position = man.Position.Flat() + new Vector3((1 - 2 * across) * half * Away, Height, -Away);
        Object.Rotation = Mathx.LookRotation(new Vector3(0, LookAtHeight - Height, Away));
        Ball.Instance?.LieAt(man.Position - Vector3.UnitZ * BallDistance); // the player looks at the ball, and so into the camera
        eye.Enabled = true;
        if (!joy) return;
        World.First<Crowd>()?.Rejoice(own: true, left: Stage.At.X < 0);
        World.First<Onlookers>()?.Applaud();
    }

    private void Pose(SoccerPlayer man, bool joy, Vector3 aside)
    {
        LevelFrame.PutBack(man, Stage with { At = Stage.At + aside });
        if (joy) man.Controller.Celebrate(true, offset: Random.Value); else man.Controller.Cry(true, rootMotion: false);
    }

    public void End()
    {
        eye.Enabled = false;
        World.First<Crowd>()?.StopParticles(true, true, true);
    }
}
