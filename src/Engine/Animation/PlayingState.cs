using System.Numerics;

namespace Corvane.Engine.Animation;

/// <summary>A state that is being played: its progress, and how it has moved the body in this frame.</summary>
internal sealed class PlayingState
{
    public const int MostClips = 16;

    public AnimationState State = null!;
    /// <summary>1 is the end of the clip. Loops continue beyond it.</summary>
    public float Phase;
    public readonly float[] Weights = new float[MostClips];
    /// <summary>The weights as they are drawn. Legs need a moment to change their gait.</summary>
    public readonly float[] Shown = new float[MostClips];
    public bool Mirrored;
    /// <summary>How many times per second the clip would play, in the last frame.</summary>
    public float Rate;
    /// <summary>In this frame: metres to the right and forward, degrees to the right.</summary>
    public Vector2 Move;
    public float Turn;
    private float turnFactor = 1;

    /// <param name="left">The state that played before.</param>
    public void Begin(AnimationState state, AnimationValues values, AnimationGraph graph, float phase, PlayingState? left = null)
    {
        const float walks = 0.6f; // m/s
        (State, Phase, Move, Turn, turnFactor) = (state, phase, default, 0, 1);
        if (state.Motion == null) return;
        Weigh(state.Motion, values);
        Weights.CopyTo(Shown, 0);
        if (left is { State.Motion.IsGait: true } && state.Motion.IsGait && values.Pace > walks) Phase = left.Phase % 1; // keeps the same foot
        else if (state.StepsOffAt is { } step) Phase = step + (values.Offbeat < 0.5f ? 0 : 0.5f);
        else if (state.StartsAnywhere) Phase = (values.Offbeat + 0.381966f * values.Begun++) % 1;
        Mirrored = state.MirroredBy != null && values[graph.IndexOf(state.MirroredBy)] != 0;
        if (state.StartsAt != null)
        {
            float at = values[graph.IndexOf(state.StartsAt)];
            Phase = state.Motion.Clips[0].Loops ? at * Animator.LoopSpread % 1 : Math.Clamp(at, 0, 0.99f);
        }
        float own = -state.Motion.Clips[0].Stride.Turn;
        if (state.TurnsBy != null && MathF.Abs(own) > 1) turnFactor = values[graph.IndexOf(state.TurnsBy)] / own;
    }

    private void Weigh(ClipMix motion, AnimationValues values)
    {
        float pace = motion.Weigh(values, Weights.AsSpan(0, motion.Clips.Length)), length = 0;
        for (int i = 0; i < motion.Clips.Length; i++) length += Weights[i] * motion.Clips[i].Length;
        Rate = pace * State.Speed / length;
    }

    /// <param name="leaving">The state is fading out and keeps its weights, so that a runner whose speed drops to 0 slows down smoothly.</param>
    public void Advance(AnimationValues values, float dt, bool leaving)
    {
        (Move, Turn) = (default, 0);
        if (State.Motion is not { } motion) return;
        Clip[] clips = motion.Clips;
        if (!motion.DecidesOnce)
        {
            if (!leaving) Weigh(motion, values);
            float share = 1 - MathF.Exp(-dt * 16);
            for (int i = 0; i < clips.Length; i++) Shown[i] += (Weights[i] - Shown[i]) * share;
        }
        float from = Phase, to = Phase += Rate * dt;

        float x = 0, z = 0, turn = 0;
        for (int i = 0; i < clips.Length; i++)
        {
            float w = Weights[i];
            if (w == 0) continue;
            Clip clip = clips[i];
            if (!clip.Moves) continue;
            if (clip.Loops)
            {
                RootPlace stride = clip.Stride;
                float part = (to - from) * w;
                (x, z, turn) = (x + stride.X * part, z + stride.Z * part, turn + stride.Turn * part);
            }
            else if (from < 1)
            {
                RootPlace a = clip.Root(from), b = clip.Root(to);
                float dx = b.X - a.X, dz = b.Z - a.Z;
                if (a.Turn != 0) // the path starts in the original direction, but the body has turned since
                {
                    var (sin, cos) = MathF.SinCos(a.Turn * MathF.PI / 180);
                    (dx, dz) = (dx * cos - dz * sin, dz * cos + dx * sin);
                }
                (x, z, turn) = (x + dx * w, z + dz * w, turn + (b.Turn - a.Turn) * w);
            }
        }
        Move = new Vector2(Mirrored ? x : -x, z);
        Turn = (Mirrored ? turn : -turn) * turnFactor;
    }
}
