using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// After a level its man stands before the people, in joy or in sorrow, and the window with the result leaves him room. A camera
/// of its own films him: the level's is where it was when the next series begins.
/// </summary>
internal sealed class PhotoCall : Component
{
    private const float Away = 12, Height = 2.3f, Lens = 29, Aim = 2.1f, FarBall = 50, Beside = 1.5f, Behind = 2;
    /// <summary>Before the stand opposite the main one: nothing of a level is ever built there.</summary>
    private static readonly LevelPlace Stage = new() { Name = "photo", At = new Vector3(46, 0, PitchMeasures.HalfWidth - 4), Yaw = 180 };

    private Camera eye = null!;

    protected override void Awake() => eye = Object.Add(new Camera { Depth = 1, FieldOfView = Lens, Enabled = false });

    /// <param name="team">Whoever has won with him comes too.</param>
    /// <param name="across">Where he is seen, from the left edge of the window (0) to the right one (1).</param>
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
        Object.Rotation = Mathx.LookRotation(new Vector3(0, Aim - Height, Away));
        Ball.Instance?.LieAt(man.Position - Vector3.UnitZ * FarBall); // his eyes are on it, so he looks at us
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
