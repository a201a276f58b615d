using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.DevTools;

/// <summary>Presses "go on" whenever a match waits for it, so that the computer can play by itself.</summary>
public sealed class Spectator : Component
{
    public const float UsualPatience = 0.6f;

    /// <summary>Seconds.</summary>
    public float Patience { get; init; } = UsualPatience;
    /// <summary>Begins another match, some seconds after one has led back to the menu; null: somebody else decides there.</summary>
    public Action? PlayAnother { get; init; }
    private float waited;

    protected override void Update()
    {
        Press(false);
        if (Game.Instance is not { } game)
        {
            if (PlayAnother != null) LookAround();
            return;
        }
        bool asked = game.IsWaitingForTap || game.State == GameState.MatchPreview || !game.Screens.Result.IsHidden;
        waited = asked ? waited + Time.UnscaledDeltaTime : 0;
        if (waited < Patience) return;
        waited = 0;
        if (!game.Screens.Result.IsHidden) game.Screens.Result.ContinueClicked();
        else Press(true);
    }

    /// <summary>With the hand that plays: whoever has buttons on the screen would be told of a key he never touches.</summary>
    private void Press(bool down)
    {
        const int finger = 9;
        if (!PlayerSettings.Swipe && Input.IsByTouch) Input.SetFinger(finger, Input.ScreenSize / 2, down);
        else Input.SetKey(Key.Space, down);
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
