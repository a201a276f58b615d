using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Windows;

namespace Corvane.Dravolin.Practice;

/// <summary>A hand shows what to do. In a lesson the game stands still until it has been done.</summary>
public abstract partial class LevelFrame
{
    /// <summary>From the player to the goal, for hands that show a shot.</summary>
    protected static readonly Vector3 RightGoal = new(100, 0, 0);

    /// <summary>Who swipes is taught by a hand, until the first success, and only on the career's map.</summary>
    protected bool IsTaught => !Game.AimsWithArrow && Game.ActualObjectives == 0 && Game.GameType == GameType.Pratcise;

    protected void ShowHand(HandState gesture, Vector3 from, Vector3 to = default)
    {
        if (gesture == HandState.Swipe && Game.AimsWithArrow) return; // by now he has taken the keys
        Game.Screens.TutorialHand.Setup(gesture, from, to, isWorldPos: true, 0.15f, 1);
    }

    /// <summary>Over the button in the corner that sprints and plays tricks; to those with keys it points at the hint, from below.</summary>
    protected void ShowHandAtSpecial(HandState gesture)
    {
        Vector2 corner = World.Ui.Size / 2 - new Vector2(152, Game.GameControls.IsOnScreen ? 150 : 62);
        Game.Screens.TutorialHand.Setup(gesture, new Vector3(corner.X, -corner.Y, 0), isWorldPos: false);
    }

    protected void HideHand() => Game.Screens.TutorialHand.DisableHand();

    /// <summary>One step of a lesson, after the hand was shown. The end of the attempt ends it as well.</summary>
    /// <param name="can">Nothing else is possible meanwhile.</param>
    /// <param name="done">He has begun to do it.</param>
    /// <param name="able">Off while he is still busy: time runs on, for frozen in the midst of a turn or a stumble he never could.</param>
    protected IEnumerator<Wait> StandStillUntil(Func<bool> done, Can can, Func<bool>? able = null)
    {
        Game.GameControls.SetupControls(can);
        while (Game.IsPaused || !done())
        {
            if (able?.Invoke() != false) Time.Stop(this); else Time.Go(this);
            if (can.HasFlag(Can.Trick)) Me.Controller.UpdateSprint(false); // beginners press long: letting go is a trick or a slide all the same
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
