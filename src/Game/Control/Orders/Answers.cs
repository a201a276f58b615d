using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Devices;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Sees to it that no press stays without an answer. Whatever a press does can be seen soon: a kick, the gauge, a run, a tackle, another player. If
/// nothing of that kind follows, the ring under the user's player lights up, with a soft sound.
/// </summary>
internal sealed class Answers(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds in which something has to happen.
    private const float ForKey = 0.06f;
    private const float ForFinger = 0.35f; // it may still become a swipe or a hold
    private const float ForPush = 0.3f; // until he has turned and takes his first step

    private const float Runs = 1; // units a second

    /// <summary>What can be seen of an answer.</summary>
    [Flags]
    private enum Sight { None = 0, Kick = 1, Gauge = 2, Line = 4, Trick = 8, Tackle = 16, Sprint = 32, Chase = 64, Run = 128 }

    private const Sight Kicking = Sight.Kick | Sight.Gauge | Sight.Line;

    private (AbstractController? Man, Sight What) last, atPress;
    private bool hadBall;
    private double pressed, due = double.PositiveInfinity;
    private bool wasPushed, isTouched;

    /// <summary>A button on the screen has gone down.</summary>
    public void Expect() => isTouched = true;

    /// <summary>Called every frame, after everything that presses do.</summary>
    public void Watch()
    {
        (AbstractController? Man, Sight What) now = (CurrentController, Player == null ? Sight.None : Look(Player));
        if (hadBall && (last.What & Kicking) != 0 && Situation.TheyHaveBall) Refuse(last.Man, isCutOff: true);
        hadBall = HasBall;
        float patience = Asked();
        if (patience > 0) (atPress, pressed, due) = (last, Time.Now, Time.Now + patience);
        last = now;
        if (due == double.PositiveInfinity) return;
        bool isAnswered = now.Man != atPress.Man || (now.What & ~atPress.What) != 0 || Switching.Answered >= pressed;
        bool isOver = !InputEnabled || Game is { IsPaused: true } || CurrentController == null;
        if (!isAnswered && !isOver && Time.Now < due) return;
        due = double.PositiveInfinity;
        if (!isAnswered && !isOver) Refuse(CurrentController, isCutOff: false);
    }

    /// <param name="isCutOff">An opponent has taken the ball before it was kicked.</param>
    private static void Refuse(AbstractController? man, bool isCutOff)
    {
        man?.Indicators?.Flash(isCutOff);
        AudioManager.Instance?.Play(Cues.Refused, strength: 0.5f);
    }

    /// <returns>How long the user may have to wait for the answer to what he has just pressed; 0 if he hasn't.</returns>
    private float Asked()
    {
        bool isPushed = Steering.IsPushed && Situation.MayPress(Can.Move), isNewPush = isPushed && !wasPushed;
        (wasPushed, isTouched, bool byButton) = (isPushed, false, isTouched);
        if (!InputEnabled || Game is not { IsMatch: true, IsPaused: false, TakesInput: true }) return 0;
        if (byButton || Keys.IsPressed(ControlAction.Pass) || Keys.IsPressed(ControlAction.Shoot) || Keys.IsPressed(ControlAction.Special)) return ForKey;
        foreach (Touch touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began && !World.Ui.Covers(touch.Position)) return ForFinger;
        return isNewPush && IsMatchPlay && !last.What.HasFlag(Sight.Run) ? ForPush : 0;
    }

    private Sight Look(SoccerPlayer me)
    {
        AbstractController legs = me.Controller;
        return If(me.IsReleasing, Sight.Kick) | If(PowerBooster is { IsHidden: false }, Sight.Gauge) | If(Hands.Trail.Following, Sight.Line)
            | If(legs.IsSpecialMove, Sight.Trick) | If(legs.IsTackling || legs.IsSlideFull() || me.Body is { IsPoking: true }, Sight.Tackle)
            | If(legs.IsHurrying && legs.Stamina > 0, Sight.Sprint) | If(me.IsFocusing, Sight.Chase) | If(legs.RealAvgSpeed > Runs, Sight.Run);

        static Sight If(bool isSo, Sight sight) => isSo ? sight : Sight.None;
    }
}
