using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Adapts a body to somebody close: it keeps its limbs to itself, or leans against an opponent in a fight for the ball.</summary>
internal sealed class Neighbour(BodyPose body) : BodyPart(body)
{
    /// <summary>Points to a close player. The closer he is, the longer the vector, up to 1.</summary>
    public Vector3 Crowd { get; private set; }
    /// <summary>Like <see cref="Crowd"/>, for the opponent in a fight for the ball.</summary>
    private Vector3 rival;

    public void Feel(float dt)
    {
        const float touches = 0.7f, begins = 1.25f; // metres
        Vector3 way = Body.Beside is { } point ? Local(point).Flat() : default;
        Vector3 wanted = Body.Beside == null ? default : way.Normalized() * Mathx.InverseLerp(begins, touches, way.Length());
        Crowd = dt < BodyPose.Forgotten ? Vector3.Lerp(Crowd, wanted, 1 - MathF.Exp(-dt * 16)) : wanted;
        const float upright = 0.65f, shoulder = 1.6f, arm = 2.2f; // metres; when both lean, their shoulders meet here
        wanted = Body.Beside == null || !Body.Struggles || Balance.IsActing ? default
            : way.Normalized() * (Mathx.InverseLerp(arm, shoulder, way.Length()) * Mathx.InverseLerp(upright, shoulder, way.Length()));
        wanted *= 1 - MathF.Max(Reception.TakesHigh, Body.Header.Up); // he has to stay tall below the ball
        rival = dt < BodyPose.Forgotten ? Vector3.Lerp(rival, wanted, 1 - MathF.Exp(-dt * 11)) : wanted;
        Body.Beside = null;
    }

    /// <summary>His hips move away, the arm on that side stays close to the body, and he doesn't lean towards the other player.</summary>
    public void KeepOff()
    {
        const float givesWay = 13; // centimetres
        float close = Crowd.Length(), away = givesWay * (1 - rival.Length());
        if (close < 0.01f) return;
        Values[PelvisX] -= Crowd.X * away;
        Values[PelvisZ] -= Crowd.Z * away;
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1, by = Mathx.Clamp01(0.6f * close + Crowd.X * outwards);
            Values[ArmOut + side] += (MathF.Min(Values[ArmOut + side], 2) - Values[ArmOut + side]) * by;
            Values[ArmSwing + side] += (Math.Clamp(Values[ArmSwing + side], -22, 4) - Values[ArmSwing + side]) * by;
            Values[ArmElbow + side] += (MathF.Max(Values[ArmElbow + side], 75) - Values[ArmElbow + side]) * by;
        }
        if (Balance.IsActing || Crowd.Z <= 0) return;
        Values[PelvisPitch] -= MathF.Max(Values[PelvisPitch], 0) * Crowd.Z;
        Values[SpineBend] -= MathF.Max(Values[SpineBend], 0) * Crowd.Z;
    }

    /// <summary>
    /// He pushes his whole weight against the opponent's shoulder, with his feet far away, so that both lean like a roof. His free arm keeps the
    /// balance. The other one holds off the opponent: across his chest, or with a hand on his back if he gets away.
    /// </summary>
    public void HoldOff()
    {
        const float leans = 21, bows = 10, hips = 30, feet = 13, sinks = 9, freeArm = 66, guard = 48, elbow = 62; // degrees, centimetres
        const float across = 34, onHisBack = 78, behind = -44, stretched = 18;
        float much = rival.Length();
        if (much < 0.02f) return;
        Values[PelvisTilt] += rival.X * leans;
        Values[PelvisX] += rival.X * hips;
        Values[PelvisPitch] += MathF.Max(0, rival.Z) * bows;
        Values[PelvisY] -= sinks * much;
        float ahead = rival.Z / much, sideways = rival.X / much;
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1;
            float holds = Mathx.Clamp01(0.5f + 2 * sideways * outwards); // this arm, rather than the other
            Values[FootX + side] -= rival.X * outwards * feet;
            Toward(ArmOut + side, Mathx.Lerp(freeArm, guard * (1 - MathF.Max(0, ahead) / 2), holds), much * 0.85f);
            float swing = across + MathF.Max(0, ahead) * (onHisBack - across) + MathF.Min(0, ahead) * (across - behind);
            Toward(ArmSwing + side, swing, much * 0.8f * holds);
            Toward(ArmElbow + side, Mathx.Lerp(elbow, stretched, MathF.Abs(ahead) * holds), much * 0.7f);
        }
    }
}
