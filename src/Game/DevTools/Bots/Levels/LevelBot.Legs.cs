using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>Running and turning.</summary>
public sealed partial class LevelBot
{
    public void RunTo(Vector3 place)
    {
        if (IsNear(place, 0.8f)) Stand();
        else Run(place + new Vector3(Slip(3), 0, Slip(3)) - Me.Position);
    }

    /// <param name="off">Error in degrees.</param>
    public void Run(Vector3 way, float off = 0)
    {
        if (off != 0) way = Vector3.Transform(way, Mathx.Turn(off));
        base.Run(way);
    }

    public void Stand() => Run(default);
    public void Face(Vector3 place) => Run(place - Me.Position);
    public void Sprint(bool on)
    {
        if (on) Sprint(); else Release(SpecialKey);
    }

    /// <summary>Moves the stick directly, for levels where it turns an arrow.</summary>
    public void Push(float x, float y)
    {
        if (HasScreen)
        {
            PushStick(new Vector2(x, y));
            return;
        }
        Input.SetKey(Key.Right, x > 0);
        Input.SetKey(Key.Left, x < 0);
        Input.SetKey(Key.Up, y > 0);
        Input.SetKey(Key.Down, y < 0);
    }

    /// <summary>
    /// A standing player turns slowly. This presses the key whose direction lies beyond the wanted heading, but as little as possible.
    /// </summary>
    public void Turn(float degrees)
    {
        if (HasScreen)
        {
            PushStick(Mathx.Direction(Me.Object.Yaw + degrees)); // a stick can point anywhere
            return;
        }
        const float LeavesAChoice = 100; // if he faces away, any key is fine: with a low camera, their directions are up to 70 degrees apart
        degrees = Math.Clamp(degrees, -LeavesAChoice, LeavesAChoice);
        Quaternion eyes = World.Stage.Camera!.Object.Rotation;
        (float x, float y, float least) = (0, 0, 360);
        for (int i = 0; i < 8; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.PI / 4);
            float turn = Mathx.DeltaAngle(Me.Object.Yaw, Mathx.YawOf(Vector3.Transform(new Vector3(sin, cos, 0), eyes)));
            if (turn * degrees < 0 || MathF.Abs(turn) < MathF.Abs(degrees) || MathF.Abs(turn) > least) continue;
            (x, y, least) = (MathF.Round(sin), MathF.Round(cos), MathF.Abs(turn));
        }
        Push(x, y);
    }

    /// <summary>Turns until he faces a place.</summary>
    /// <param name="exactly">Accepted error in degrees.</param>
    /// <returns>True when he faces it.</returns>
    public bool Turns(Vector3 to, float exactly)
    {
        float off = Mathx.DeltaAngle(Me.Object.Yaw, Mathx.YawOf(to - Me.Position));
        if (MathF.Abs(off) < Roughly(exactly))
        {
            Stand();
            return true;
        }
        Turn(off);
        return false;
    }
}
