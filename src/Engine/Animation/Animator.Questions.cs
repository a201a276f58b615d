namespace Corvane.Engine.Animation;

/// <summary>Methods for controllers. Unknown parameters read as 0 and aren't stored.</summary>
public sealed partial class Animator
{
    public void SetFloat(int id, float value)
    {
        if (Graph.Find(id) is >= 0 and var index) values[index] = value;
    }

    /// <summary>Moves towards the value. After <paramref name="dampTime"/> seconds, most of the way is done.</summary>
    public void SetFloat(int id, float value, float dampTime, float dt)
    {
        if (Graph.Find(id) is not (>= 0 and var index)) return;
        float now = values[index];
        if (now == value) return;
        float share = dampTime <= 0 ? 1 : 1 - MathF.Exp(-dt * 2 / dampTime), next = now + (value - now) * share;
        values[index] = MathF.Abs(value - next) < 1e-4f ? value : next;
    }

    public float GetFloat(int id) => Graph.Find(id) is >= 0 and var index ? values[index] : 0;
    public void SetInteger(int id, int value) => SetFloat(id, value);
    public void SetBool(int id, bool value) => SetFloat(id, value ? 1 : 0);
    public bool GetBool(int id) => GetFloat(id) != 0;

    /// <summary>Stays set until a transition uses it, or until <see cref="ResetTrigger"/>.</summary>
    public void SetTrigger(int id) => SetFloat(id, 1);
    public void ResetTrigger(int id) => SetFloat(id, 0);

    /// <summary>Id of the state that plays on a layer. During a transition, the old state. 0 if the layer doesn't exist.</summary>
    public int CurrentState(int layer) => (uint)layer < (uint)layers.Length ? layers[layer].Current.State.Id : 0;
    /// <summary>Id of the state that a transition leads to. 0 without a transition.</summary>
    public int NextState(int layer) => (uint)layer < (uint)layers.Length ? layers[layer].Next?.State.Id ?? 0 : 0;
    /// <summary>Id of "source -> destination". 0 without a transition.</summary>
    public int CurrentTransition(int layer) => (uint)layer < (uint)layers.Length ? layers[layer].Transition : 0;
    /// <summary>1 is the end of the clip. Loops continue beyond it.</summary>
    public float NormalizedTime(int layer) => (uint)layer < (uint)layers.Length ? layers[layer].Current.Phase : 0;

    /// <summary>Starts a state at once, without a transition. Also works while <see cref="Speed"/> is 0. Unknown states change nothing.</summary>
    public void Play(int state, int layer, float normalizedTime = 0) => layers[layer].Play(state, normalizedTime);

    /// <summary>Seconds until a state's clip reaches this event at normal speed. −1 if it has none.</summary>
    public float EventTime(int state, string eventName)
    {
        foreach (LayerPlayer layer in layers)
            if (layer.Layer.Find(state) is { Motion: { } motion } found && motion.Clips[0].EventTime(eventName) is >= 0 and var time)
                return time / found.Speed;
        return -1;
    }

    /// <summary>Seconds until a clip that plays now reaches this event. Null if none will.</summary>
    public float? SecondsUntil(string eventName)
    {
        foreach (LayerPlayer layer in layers)
        {
            PlayingState playing = layer.Goal;
            if (playing.State.Motion is not { HasEvents: true } motion || playing.Rate <= 0) continue;
            float left = motion.Clips[0].EventTime(eventName) / motion.Clips[0].Length - playing.Phase;
            if (left > 0) return left / playing.Rate / Speed;
        }
        return null;
    }
}
