using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// How the player leads on from one attempt to the next: he answers the prompt, runs off, kicks, or just waits. Presses that came too late for a prompt
/// are told apart from those for the new attempt.
/// </summary>
internal sealed class Answers(PratciseGame game)
{
    // Seconds.
    private const float SeeEnd = 0.5f; // after an attempt nothing leads on for so long: the player still presses the keys of play
    private const float SeeGoal = 0.7f; // in addition, if he presses the shoot key after a goal: the ball should be seen in the net
    private const float SoonestAnswer = 0.2f; // an earlier press can't be an answer to the prompt: it still belongs to the attempt
    private const float ImpatientHold = 1; // holding a direction this long skips instructions that the player has already read
    private const float Reaction = 0.5f; // a press this soon after the prompt has gone was still meant for it
    private const float ReactionAtPrompt = 1.5f; // the same for a click where the prompt was
    private const float SecondTap = 0.4f; // between the two taps of a player who taps twice to continue; nobody sees the new attempt and kicks sooner
    // The next attempt starts by itself after this time. A failure takes longer, because its reason has to be read.
    private const float AfterSuccess = 1.2f;
    private const float AfterFailure = 3;

    /// <summary>No direction key has been held since the last attempt.</summary>
    private bool handsRested;
    private float heldFor;
    private double looksUntil;
    /// <summary>The player has already answered the prompt, but the end is still being shown.</summary>
    private bool hasAnswered;
    /// <summary>The player has done something in this attempt. Nobody should lose a level while away from the desk.</summary>
    private bool isThere;
    /// <summary>When he last answered the prompt after an attempt.</summary>
    private double answered = double.NegativeInfinity;
    /// <summary>When the next attempt last started by itself.</summary>
    private double wentOnAlone = double.NegativeInfinity;
    /// <summary>The attempt before that was won. Only then the key for the next kick also answers the prompt.</summary>
    private bool wonBefore;

    private InputState Input => game.World.Input;
    private PlayerInputManager Controls => game.GameControls;
    private Clock Time => game.World.Time;
    private bool HasWon => game.Data is LevelFrame { HasWon: true };
    private bool IsOver => game.Phase is LevelPhase.AttemptOver or LevelPhase.LevelOver;

    // ---------------------------------------------------------------- what happens meanwhile

    /// <summary>An attempt is set up.</summary>
    /// <param name="goesStraightOn">After another one: a direction that is held on counts if it wasn't held at the end of that.</param>
    public void Begin(bool goesStraightOn)
    {
        handsRested = goesStraightOn && (handsRested || !HoldsAWay);
        (heldFor, hasAnswered, isThere) = (0, false, false);
    }

    /// <summary>The attempt has ended, and the player sees what happened.</summary>
    public void ShowEnd() => (handsRested, heldFor, looksUntil) = (false, 0, Time.UnscaledNow + SeeEnd);

    /// <summary>A hint has opened or closed: a direction key that is down was pressed for something else.</summary>
    public void LetGo() => (handsRested, heldFor) = (false, 0);

    /// <summary>The player was looking elsewhere: the next attempt must not start at once.</summary>
    public void LookAgain() => looksUntil = Math.Max(looksUntil, Time.UnscaledNow);

    /// <summary>Called every frame.</summary>
    public void Watch() => isThere |= game.Phase == LevelPhase.Attempt && (HoldsAWay || Input.AnyPressed);

    // ---------------------------------------------------------------- whether he leads on

    /// <returns>True if the attempt, the next one or the result begins now.</returns>
    public bool LeadOn()
    {
        bool leads = game.Phase == LevelPhase.Ready ? game.TapOnPitch() || RunsOff()
            : HearAnswer() || (HasSeenEnd && (RunsOn() || GoesOnAlone));
        if (!leads) return false;
        if (!hasAnswered && GoesOnAlone) (wentOnAlone, wonBefore) = (Time.UnscaledNow, HasWon);
        else if (game.Phase == LevelPhase.AttemptOver) answered = Time.UnscaledNow;
        return true;
    }

    private bool HasSeenEnd => IsOver && Time.UnscaledNow >= looksUntil;

    private bool GoesOnAlone => game.Phase == LevelPhase.AttemptOver && isThere
        && Time.UnscaledNow >= looksUntil + (HasWon ? AfterSuccess : AfterFailure);

    /// <summary>Remembers a press on the prompt, so that none is lost.</summary>
    /// <returns>Whether the answer leads on now.</returns>
    private bool HearAnswer()
    {
        if (!IsOver) return false;
        bool couldRead = Time.UnscaledNow >= looksUntil - SeeEnd + SoonestAnswer;
        // The keyboard's answer key isn't used during play, and neither is A on a gamepad if the level has no passes. A click on the prompt is clear too.
        bool isClear = couldRead || Input.LastSource == InputSource.Keyboard || (Input.IsByPointer && IsAtPrompt)
            || (Input.LastSource == InputSource.Gamepad && !Controls.Allowed.HasFlag(Can.Pass));
        // A player who has won and presses the key for the next kick needn't look for another key.
        bool kicksOn = couldRead && game.Phase == LevelPhase.AttemptOver && HasWon && Kicks;
        if (kicksOn && !hasAnswered && Controls.Keys.IsPressed(ControlAction.Shoot)) looksUntil += SeeGoal;
        hasAnswered |= kicksOn || (isClear && game.TapOnPitch());
        return hasAnswered && HasSeenEnd;
    }

    public bool HoldsAWay => Controls.Keys.Axes != default || Controls.WantsToChase;

    /// <summary>A player who is told to run or chase, and presses those keys, has understood: no tap is needed.</summary>
    public bool RunsOff()
    {
        bool runs = HoldsAWay;
        heldFor = runs ? heldFor + Time.UnscaledDeltaTime : 0;
        // A key still held from the last attempt doesn't count, unless the player knows the instructions and is waiting to run.
        handsRested |= !runs || (game.ActualAttempts > 1 && heldFor > ImpatientHold);
        return runs && handsRested;
    }

    /// <summary>After a success the player may simply keep running. After a failure only the button on the screen leads on.</summary>
    private bool RunsOn() => game.Phase == LevelPhase.AttemptOver && HasWon && !Controls.WantsToChase && RunsOff();

    /// <summary>Instructions repeated after failures don't get in the way of a kick: pressing its key starts the attempt and kicks.</summary>
    public bool KicksOff => game.Phase == LevelPhase.Ready && game.ActualAttempts > 1 && !game.TapOnPitch() && Kicks;

    public bool Kicks => Controls.Keys.IsPressed(ControlAction.Shoot) || Controls.Keys.IsPressed(ControlAction.Pass);

    // ---------------------------------------------------------------- presses for a prompt that has just gone

    /// <summary>This press must not pass the ball away.</summary>
    public bool ComeTooLate
    {
        get
        {
            if (AnswersTwice) return true;
            double since = Time.UnscaledNow - wentOnAlone;
            return (since < Reaction && Input.LastSource != InputSource.Keyboard && (game.TapOnPitch() || (wonBefore && Kicks)))
                || (since < ReactionAtPrompt && Input.IsByPointer && IsAtPrompt && game.TapOnPitch());
        }
    }

    /// <summary>He taps twice to continue, without a direction.</summary>
    private bool AnswersTwice => game.Phase == LevelPhase.Attempt && Time.UnscaledNow - answered < SecondTap && game.TapOnPitch()
        && (Input.IsByPointer ? IsAtPrompt : Input.LastSource == InputSource.Gamepad && Controls.Keys.Axes == default);

    private bool IsAtPrompt => game.Screens.TapToContinue.WasAt(Input.Pointer);
}
