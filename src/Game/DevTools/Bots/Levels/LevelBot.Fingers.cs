namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>Taps and swipes on the pitch.</summary>
public sealed partial class LevelBot
{
    private const float ShortTap = 0.08f;

    private void Touch(Vector2 from, Vector2 to, float seconds, Vector3? on = null)
    {
        if (IsStroking || Time.UnscaledNow < kicksAgain) return;
        kicksAgain = Time.UnscaledNow + seconds + AfterKick;
        idea = null;
        Stroke(from, to, seconds, on);
    }

    private void TapAt(Vector3 place)
    {
        place += new Vector3(Slip(4), 0, Slip(4));
        Touch(Seen(place), Seen(place), ShortTap, place);
    }

    /// <summary>Keeps the finger on the pitch while there is somebody to chase.</summary>
    private void HoldPitch(float seconds)
    {
        kicksAgain = 0;
        Touch(Seen(Ball.Position), Seen(Ball.Position), seconds);
    }

    /// <summary>Faster swipes are more powerful: from half the screen's width per second to more than three.</summary>
    private void SwipeTo(Vector3 place, float power)
    {
        Vector2 from = Seen(Ball.Position), to = Seen(place + new Vector3(0, Slip(2), Slip(4)));
        float speed = Input.ScreenSize.X * Mathx.Lerp(0.5f, 3.33f, power);
        Touch(from, to, Math.Clamp(Vector2.Distance(from, to) / speed, 0.05f, 0.8f));
    }
}
