using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Animation;

/// <summary>What an <see cref="Animator"/> tells the components on its object.</summary>
public interface IAnimationListener
{
    /// <summary>A clip has reached one of its events: a kick leaves the foot, a step ends.</summary>
    void OnClipEvent(string name, int value) { }
    /// <summary>The way the clips have moved the body in this frame, in world space. Whoever implements this moves the object.</summary>
    void OnRootMotion(Vector3 move, Quaternion turn) { }
    void OnStateEnter(int layer, AnimationState state) { }
    void OnStateUpdate(int layer, AnimationState state) { }
    void OnStateExit(int layer, AnimationState state) { }
}

/// <summary>
/// Runs a state machine of clips. States, transitions and parameters are asked for by number, made once from their names:
/// `static readonly int Speed = Animator.Id("speed")`; a transition's name is "source -> destination".
/// </summary>
public sealed class Animator(AnimationGraph graph) : Component
{
    public AnimationGraph Graph { get; } = graph;
    /// <summary>Factor on the speed of all clips and the times of their events.</summary>
    public float Speed { get; set; } = 1;

    public static int Id(string name)
    {
        uint hash = 2166136261;
        foreach (char c in name) hash = (hash ^ c) * 16777619;
        return (int)hash;
    }

    public void SetFloat(int id, float value) { }
    public void SetFloat(int id, float value, float dampTime, float dt) { }
    public float GetFloat(int id) => 0;
    public void SetInteger(int id, int value) { }
    public int GetInteger(int id) => 0;
    public void SetBool(int id, bool value) { }
    public bool GetBool(int id) => false;
    /// <summary>Stays set until a transition has used it or <see cref="ResetTrigger"/> takes it back.</summary>
    public void SetTrigger(int id) { }
    public void ResetTrigger(int id) { }

    /// <summary>Id of the state that plays on a layer; during a transition the one that is left.</summary>
    public int CurrentState(int layer) => 0;
    /// <summary>Id of the state that a transition leads to; 0 when none runs.</summary>
    public int NextState(int layer) => 0;
    /// <summary>Id of "source -> destination"; 0 when none runs.</summary>
    public int CurrentTransition(int layer) => 0;
    /// <summary>1 is the end of the clip; loops go on beyond it.</summary>
    public float NormalizedTime(int layer) => 0;
    public float LayerWeight(int layer) => 1;
    public void SetLayerWeight(int layer, float weight) { }
    public void Play(int state, int layer, float normalizedTime = 0) { }
    public void CrossFade(int state, int layer, float seconds) { }
    /// <summary>Seconds after which a clip reaches this event at normal speed; −1 when it has none.</summary>
    public float EventTime(int state, string eventName) => -1;
}
