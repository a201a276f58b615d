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
    /// <summary>Off: in the menu somebody else decides.</summary>
    public bool PlaysOn { get; init; } = true;
    private float waited;

    protected override void Update()
    {
        Input.SetKey(Key.Space, false);
        if (Game.Instance is not { } game)
        {
            if (PlaysOn) PlayAnother();
            return;
        }
        bool asked = game.IsWaitingForTap || game.State == GameState.MatchPreview || !game.Screens.Result.IsHidden;
        waited = asked ? waited + Time.UnscaledDeltaTime : 0;
        if (waited < Patience) return;
        waited = 0;
        if (!game.Screens.Result.IsHidden) game.Screens.Result.ContinueClicked();
        else Input.SetKey(Key.Space, true);
    }

    /// <summary>An evening has more than one match: back in the menu he presses "play".</summary>
    private void PlayAnother()
    {
        const float lookAround = 3;
        waited += Time.UnscaledDeltaTime;
        if (waited < lookAround) return;
        waited = 0;
        World.Ui.Press("play");
    }
}
