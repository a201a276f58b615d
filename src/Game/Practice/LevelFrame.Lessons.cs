using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Practice;

/// <summary>Lessons: a hand shows what to do, and the game stands still until the player has done it.</summary>
public abstract partial class LevelFrame
{
    /// <summary>Offset from the player to the goal, for hands that show a shot.</summary>
    protected static readonly Vector3 RightGoal = new(100, 0, 0);

    /// <summary>Players who swipe see the hand until their first success, and only in the career.</summary>
    protected bool IsTaught => !Game.AimsWithArrow && Game.ActualObjectives == 0 && Game.GameType == GameType.Pratcise;

    protected void ShowHand(HandState gesture, Vector3 from, Vector3 to = default)
    {
        if (gesture == HandState.Swipe && Game.AimsWithArrow) return; // the player has switched to keys
        Game.Screens.TutorialHand.Setup(gesture, from, to, isWorldPos: true, 0.15f, 1);
    }

    /// <summary>Shows the hand over the sprint button in the corner. Players with keys have no button there; the hints name their key.</summary>
    protected void ShowHandAtSpecial(HandState gesture)
    {
        if (!Game.GameControls.IsOnScreen) return;
        Vector2 corner = World.Ui.Size / 2 - new Vector2(152, 150);
        Game.Screens.TutorialHand.Setup(gesture, new Vector3(corner.X, -corner.Y, 0), isWorldPos: false);
    }

    /// <summary>Shows a small bubble beside the player: tap or hold, and which key. A mouse has no button for sprints.</summary>
    protected void SayWhatToPress(HandState gesture, Can key)
    {
        bool taps = gesture == HandState.Tap, byMouse = !Game.AimsWithArrow && World.Input.LastSource == InputSource.Mouse;
        string word = byMouse ? taps ? "" : "hint_mouse_sprint" : taps ? "button_tap" : Game.AimsWithArrow ? "" : "button_hold"; // a key says it itself
        Game.Bubble.Setup("", word.Length > 0 ? Loc.Get(word) : "", key, Me.Position);
        Game.Bubble.Show();
    }

    protected void HideHand() => Game.Screens.TutorialHand.DisableHand();

    /// <summary>One step of a lesson: time stands still until the player has done it. The end of the attempt ends it too.</summary>
    /// <param name="can">The only actions allowed meanwhile.</param>
    /// <param name="done">Whether the player has begun to do it.</param>
    /// <param name="able">While this is false, time runs on: frozen in the middle of a turn or a stumble, the player could never do it.</param>
    protected IEnumerator<Wait> StandStillUntil(Func<bool> done, Can can, Func<bool>? able = null)
    {
        Game.GameControls.SetupControls(can);
        while (Game.IsPaused || !done())
        {
            if (able?.Invoke() != false) Time.Stop(this); else Time.Go(this);
            if (can.HasFlag(Can.Trick)) Me.Controller.UpdateSprint(false); // beginners hold the key too long: releasing it still counts as a trick or a slide
            yield return Wait.Frame;
        }
        HideHand();
        Time.Go(this);
    }

    private void EndLessons()
    {
        StopSequences();
        HideHand();
        Time.Go(this);
    }
}
