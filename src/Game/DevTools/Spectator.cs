using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools;

/// <summary>Presses "continue" whenever a match waits for it, so that computer matches run on their own.</summary>
public sealed class Spectator : Component
{
    public const float UsualPatience = 0.6f;

    /// <summary>Seconds before it continues.</summary>
    public float Patience { get; init; } = UsualPatience;
    /// <summary>Starts another match, a few seconds after the last one has returned to the menu. Null: something else decides there.</summary>
    public Action? PlayAnother { get; init; }
    private const int Finger = 9;
    private float waited;
    private Key key = Key.Space;
    private Vector2 touched;

    protected override void Update()
    {
        Input.SetKey(key, false);
        Input.SetFinger(Finger, touched, false);
        if (Game.Instance is not { } game)
        {
            if (PlayAnother != null) LookAround();
            return;
        }
        bool asked = game.IsWaitingForTap || game.State == GameState.MatchPreview || !game.Screens.Result.IsHidden;
        waited = asked ? waited + Time.UnscaledDeltaTime : 0;
        if (waited < Patience) return;
        waited = 0;
        if (game.Screens.Result.IsHidden) Press(Key.Space, Input.ScreenSize / 2);
        else if (World.Ui.Find("continue") is { } button) Press(Key.Escape, World.Ui.ToPixel(button.Seen.Center));
    }

    /// <summary>Uses the same input device as the user. Otherwise hints would name a key to somebody who plays with buttons on the screen.</summary>
    private void Press(Key means, Vector2 place)
    {
        (key, touched) = (means, new Vector2(MathF.Round(place.X), MathF.Round(place.Y))); // whole pixels, as screens report them
        if (!PlayerSettings.Swipe && Input.IsByTouch) Input.SetFinger(Finger, touched, true);
        else Input.SetKey(key, true);
    }

    private void LookAround()
    {
        const float lookAround = 3;
        waited += Time.UnscaledDeltaTime;
        if (waited < lookAround) return;
        waited = 0;
        PlayAnother!();
    }
}
