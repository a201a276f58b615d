/*
 * Turns moods into animator parameters, so nearly everything here is a fire-and-forget write that
 * does nothing without an animator. Celebrations have their own flag, number and offset. Sorrow,
 * stretching, loosening up and the trophy all write the one integer Other, so the latest call
 * replaces the one before. The only state kept here is the flag of a celebration that waits for
 * the end of a slide.
 */
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control;

/// <summary>Body language: joy, sorrow, and gestures before and after play.</summary>
internal sealed class Feelings(NewPlayerController legs) : LegsPart(legs)
{
    private const int NoGesture = -1, TrophyInHands = 5;

    /// <summary>
    /// True from the order until the coroutine starts the celebration or CallOffCelebration clears
    /// it.
    /// </summary>
    private bool waitToCelebrate;

    public void Celebrate(bool c, bool run = false, float offset = 0)
    {
        if (!c)
        {
            Animator?.SetBool(NewPlayerController.Celebration, false);
            Animator?.SetInteger(NewPlayerController.CelebrationNum, NoGesture);
            Animator?.SetFloat(NewPlayerController.AnimationOffset, 0);
            return;
        }
        // The ball is released first, even if the celebration itself has to wait. A running
        // celebration doesn't wait for a slide to end.
        if (Player.HasBall) Player.GiveBall(null);
        if (run || !Legs.IsSlideFull()) DoCelebration(run, offset);
        else
        {
            waitToCelebrate = true;
            Legs.Run(CelebrateAfterSlide(offset));
        }
    }

    private IEnumerator<Wait> CelebrateAfterSlide(float offset)
    {
        // Waits at least one frame, then ends with the slide or as soon as the flag is cleared,
        // hence the second check below.
        do yield return Wait.Frame; while (waitToCelebrate && Legs.IsSlideFull());
        if (waitToCelebrate) DoCelebration(false, offset);
        // This also silences a second coroutine waiting on the same slide, so two orders give one
        // celebration.
        waitToCelebrate = false;
    }

    /// <summary>Cancels a celebration that was to begin when the player is up after a slide.</summary>
    public void CallOffCelebration() => waitToCelebrate = false;

    private void DoCelebration(bool run, float offset) =>
        Rejoice(!run ? Joy.AnyOnTheSpot : Legs.IsKeeper ? Joy.KeepersOwn : (Joy)Random.Range((int)Joy.KneeSlide, (int)Joy.ArmsWide + 1), offset);

    public void Rejoice(Joy how, float offset)
    {
        Animator?.SetBool(NewPlayerController.Celebration, true);
        Animator?.SetFloat(NewPlayerController.AnimationOffset, offset);
        Animator?.SetInteger(NewPlayerController.CelebrationNum, (int)how);
    }

    public void CelebrateRun(Vector3 target)
    {
        Legs.Sprint(true);
        Legs.MovePlayerOnPath([target], true, () =>
        {
            Legs.UpdateSprint(false);
            Legs.Celebrate(true, true);
        });
    }

    public void Cry(bool c, bool rootMotion = true, int animId = 0, float offset = 0)
    {
        if (Animator == null) return;
        if (!c)
        {
            Animator.SetInteger(NewPlayerController.Other, NoGesture);
            return;
        }
        if (Player.HasBall) Player.GiveBall(null);
        // Zero or less means pick one at random; a positive number is played as it is, and offset
        // is then ignored.
        if (animId <= 0)
        {
            Sorrow how;
            if (Player.Type == FieldObjectType.Goalkeeper) how = Random.Range(0, 10) < 4 ? Sorrow.Sinks : Sorrow.HandsOnHead;
            else
            {
                Animator.SetFloat(NewPlayerController.AnimationOffset, offset);
                // The arms are tried in order: 0.7 fails the first and gives Sinks. KicksGrass
                // gets everything below 0.4, twice the share of each other.
                how = Random.Value switch
                {
                    > 0.8f => Sorrow.HandsOnHead, > 0.6f => Sorrow.Sinks, >= 0.4f => Sorrow.HangsHead, _ => Sorrow.KicksGrass,
                };
            }
            animId = (int)how;
        }
        Animator.SetInteger(NewPlayerController.Other, animId);
    }

    public void Stretch(bool s) => Animator?.SetInteger(NewPlayerController.Other, s ? Random.Range(0, 3) : NoGesture);

    public void LoosenUp()
    {
        const float share = 0.5f; // of all players
        const int clips = 3;
        float own = (Animator?.Offbeat ?? 1) * 53.1f % 1; // between 0 and 1, different for each player but always the same
        // Stretches the lower half over the clips: 0.4 / 0.5 * 3 = 2.4, so clip 2. From 0.5 up,
        // Other stays as it was.
        if (own < share) Animator?.SetInteger(NewPlayerController.Other, (int)(own / share * clips));
    }

    public void HoldTrophy(bool s) => Animator?.SetInteger(NewPlayerController.Other, s ? TrophyInHands : NoGesture);

    /// <summary>Hangs the trophy at the hand. Its own small offset stays.</summary>
    public void GiveTrophy(SceneObject t)
    {
        if (Legs.TrophyLocator != null) t.SetParent(Legs.TrophyLocator, keepWorldPlace: false);
    }

    public void PlayUpperBodyAnim(int animId)
    {
        // The number goes in before the trigger, so that the gesture doesn't start with the
        // previous one.
        Animator?.SetInteger(NewPlayerController.GestureNum, animId);
        Animator?.SetTrigger(NewPlayerController.GestureId);
    }

    public void BlockGoalAnimations(bool t) => Animator?.SetBool(NewPlayerController.GoalAnimationsBlocked, t);
}
