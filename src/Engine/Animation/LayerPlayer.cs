using System.Numerics;

namespace Corvane.Engine.Animation;

/// <summary>Plays one layer of an animator.</summary>
internal sealed class LayerPlayer
{
    private readonly Animator animator;
    private PlayingState spare = new();
    private float fade, fadeLength;
    private bool decideAgain = true;
    /// <summary>A transition from any state is armed. PERF: in play, none is for minutes, and there are dozens.</summary>
    private bool isAnyArmed;

    public LayerPlayer(Animator animator, AnimationLayer layer)
    {
        (this.animator, Layer) = (animator, layer);
        layer.Close();
        Current.Begin(layer.States[0], animator.Values, animator.Graph, 0);
    }

    public AnimationLayer Layer { get; }
    public PlayingState Current { get; private set; } = new();
    public PlayingState? Next { get; private set; }
    public int Transition { get; private set; }
    public float Weight { get; set; } = 1;
    /// <summary>Counts changes of state, so that the visible body can notice them.</summary>
    public int Switches { get; private set; }
    /// <summary>Seconds for the last change.</summary>
    public float LastFade { get; private set; }

    /// <summary>The current state, or the next one during a transition.</summary>
    public PlayingState Goal => Next ?? Current;
    public bool Silent => Next == null && Current.State.Motion == null;

    // ---------------------------------------------------------------- decisions

    public void Decide(ulong changed)
    {
        PlayingState goal = Goal;
        if (!decideAgain && !goal.State.WaitsForTime && (changed & (goal.State.Watched | Layer.Watched)) == 0) return;
        decideAgain = false;
        AnimationValues values = animator.Values;
        if (isAnyArmed || (changed & Layer.Switches) != 0)
        {
            isAnyArmed = false;
            foreach (Transition t in Layer.FromAny)
            {
                if (!t.IsArmed(values)) continue;
                isAnyArmed = true;
                if (!t.IsOpen(values, goal.Phase)) continue;
                t.UseTriggers(values);
                if (t.To == goal.State || t.To == goal.State.Continues) continue;
                Start(t.To, t.Fade, t.Id);
                return;
            }
        }
        foreach (Transition t in goal.State.Exits)
        {
            if (!t.IsOpen(values, goal.Phase)) continue;
            t.UseTriggers(values);
            Start(t.To, t.Fade, t.Id);
            return;
        }
    }

    private void Start(AnimationState to, float seconds, int transition, float phase = 0)
    {
        if (Next != null) Arrive();
        Next = spare;
        Next.Begin(to, animator.Values, animator.Graph, phase, Current);
        (fade, fadeLength, Transition) = (0, seconds, transition);
        Switches++;
        LastFade = seconds;
        decideAgain = true;
        animator.Entered(Layer.Index, to);
    }

    private void Arrive()
    {
        (Current, spare) = (Next!, Current);
        (Next, Transition) = (null, 0);
        animator.Left(Layer.Index, spare.State);
    }

    public void Play(int id, float phase)
    {
        if (Layer.Find(id) is not { } state) return;
        if (Next != null) Arrive();
        if (Current.State == state)
        {
            Current.Phase = phase;
            return;
        }
        Start(state, 0, 0, phase);
        Arrive();
    }

    // ---------------------------------------------------------------- time

    /// <param name="pace">Time in the clips.</param>
    /// <param name="dt">Time in the game.</param>
    public void Advance(float pace, float dt, ref Vector2 move, ref float turn)
    {
        PlayingState current = Current;
        float before = current.Phase;
        current.Advance(animator.Values, pace, leaving: Next != null);
        float share = 0;
        if (Next is { } next)
        {
            float nextBefore = next.Phase;
            next.Advance(animator.Values, pace, leaving: false);
            fade += dt;
            share = fadeLength <= 0 ? 1 : Math.Min(1, fade / fadeLength);
            if (Layer.Mask == BodyMask.All) Mix(current, 1 - share, next, share, ref move, ref turn);
            Report(next, nextBefore); // a state that fades out reports nothing
        }
        else
        {
            if (Layer.Mask == BodyMask.All) Mix(current, 1, null, 0, ref move, ref turn);
            Report(current, before);
        }
        if (share >= 1 && Next != null) Arrive();
    }

    /// <summary>
    /// A layer that plays something takes over root motion from the layers below. Turns aren't shortened by a fade: they must end in the right
    /// direction.
    /// </summary>
    private static void Mix(PlayingState a, float shareA, PlayingState? b, float shareB, ref Vector2 move, ref float turn)
    {
        if (a.State.Motion == null) shareA = 0;
        if (b?.State.Motion == null) shareB = 0;
        float below = 1 - shareA - shareB;
        (move, turn) = (move * below + a.Move * shareA, turn * below + a.Turn);
        if (b != null) (move, turn) = (move + b.Move * shareB, turn + b.Turn);
    }

    private void Report(PlayingState playing, float from)
    {
        AnimationState state = playing.State;
        state.Behaviour?.OnUpdate(animator, state, playing.Phase);
        if (state.Motion is not { HasEvents: true } motion) return;
        Clip clip = motion.Clips[0];
        float to = playing.Phase, cycle = clip.Loops ? MathF.Floor(from) : 0;
        for (int i = 0; i < clip.Events.Length; i++)
        {
            ref readonly ClipEvent e = ref clip.Events[i];
            if (Passed(e.Phase + cycle) || clip.Loops && Passed(e.Phase + cycle + 1)) animator.Raise(e.Name, e.Value);
        }

        bool Passed(float at) => at >= from && at < to;
    }
}
