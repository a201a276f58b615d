using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Control;

/// <summary>Joy, sorrow and the minutes before and after play.</summary>
public partial class NewPlayerController
{
    private const int NoGesture = -1, TrophyInHands = 5;

    private bool waitToCelebrate;

    public override void Celebrate(bool c, bool run = false, float offset = 0)
    {
        if (!c)
        {
            animator?.SetBool(Celebration, false);
            animator?.SetInteger(CelebrationNum, NoGesture);
            animator?.SetFloat(AnimationOffset, 0);
            return;
        }
        if (player.HasBall) player.GiveBall(null);
        if (run || !IsSlideFull()) DoCelebration(run, offset);
        else
        {
            waitToCelebrate = true;
            Run(CelebrateAfterSlide(offset));
        }
    }

    private IEnumerator<Wait> CelebrateAfterSlide(float offset)
    {
        do yield return Wait.Frame; while (waitToCelebrate && IsSlideFull());
        if (waitToCelebrate) DoCelebration(false, offset);
        waitToCelebrate = false;
    }

    private void DoCelebration(bool run, float offset)
    {
        animator?.SetBool(Celebration, true);
        animator?.SetFloat(AnimationOffset, offset);
        animator?.SetInteger(CelebrationNum, !run ? 0 : IsKeeper ? 1 : Random.Range(1, 5));
    }

    public override void CelebrateRun(Vector3 target)
    {
        Sprint(true);
        MovePlayerOnPath([target], true, () =>
        {
            UpdateSprint(false);
            Celebrate(true, true);
        });
    }

    public override void Cry(bool c, bool rootMotion = true, int animId = 0, float offset = 0)
    {
        if (animator == null) return;
        if (!c)
        {
            animator.SetInteger(Other, NoGesture);
            return;
        }
        if (player.HasBall) player.GiveBall(null);
        if (animId <= 0)
        {
            if (player.Type == FieldObjectType.Goalkeeper) animId = Random.Range(0, 10) < 4 ? 4 : 3;
            else
            {
                animator.SetFloat(AnimationOffset, offset);
                animId = Random.Value switch { > 0.8f => 3, > 0.6f => 4, >= 0.4f => 10, _ => 11 };
            }
        }
        animator.SetInteger(Other, animId);
    }

    public override void Stretch(bool s) => animator?.SetInteger(Other, s ? Random.Range(0, 3) : NoGesture);
    public override void HoldTrophy(bool s) => animator?.SetInteger(Other, s ? TrophyInHands : NoGesture);

    /// <summary>The trophy keeps its own small offset, now from the hand.</summary>
    public override void GiveTrophy(SceneObject t)
    {
        if (TrophyLocator != null) t.SetParent(TrophyLocator, keepWorldPlace: false);
    }

    public override void PlayUpperBodyAnim(int animId)
    {
        animator?.SetInteger(GestureNum, animId);
        animator?.SetTrigger(Gesture);
    }

    public override void BlockGoalAnimations(bool t) => animator?.SetBool(GoalAnimationsBlocked, t);
}
