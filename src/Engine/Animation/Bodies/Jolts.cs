using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Short impacts on a body: somebody runs into its shoulder, or it pokes the ball away.</summary>
internal sealed class Jolts(BodyPose body) : BodyPart(body)
{
    /// <summary>How far he is out of balance, in degrees, and how fast that changes.</summary>
    private Vector3 sway, swaying;

    /// <param name="push">In world space. Length 1 is a hard push.</param>
    public void Jolt(Vector3 push)
    {
        const float hard = 460;
        if (Stumbles) return;
        swaying += Vector3.Transform(push, Quaternion.Inverse(Animator.Object.Rotation)) * hard;
        swaying *= MathF.Min(1, hard / MathF.Max(swaying.Length(), 1)); // two pushes at once must not throw anybody to the ground
    }

    private double stumbled = double.NegativeInfinity;

    /// <summary>Now a clip shows him losing his balance. An additional push would be too much.</summary>
    public void Stumble() => stumbled = Animator.World.Time.Now;

    private bool Stumbles
    {
        get
        {
            const double lasts = 0.6; // seconds
            return Animator.World.Time.Now - stumbled < lasts;
        }
    }

    /// <summary>From the stands, a body looks like a thin line. So the whole body leans, with spread arms and a foot that catches the fall.</summary>
    public void SwayBack(float dt)
    {
        const float step = 0.02f, over = 0.05f; // over: degrees too small to be seen
        if (dt >= BodyPose.Forgotten) sway = swaying = default;
        if (sway.LengthSquared() + swaying.LengthSquared() < over * over) return;
        (float stiff, float calms) = Stumbles ? (200f, 28f) : (75, 10);
        for (float left = dt; left > 0; left -= step)
        {
            float now = MathF.Min(left, step);
            swaying -= (sway * stiff + swaying * calms) * now;
            sway += swaying * now;
        }
        Vector3 leans = sway * (1 - Body.Header.Up); // below a high ball he bends back far enough
        const float most = 34; // degrees; somebody who already leans far has no room to sway farther
        float tilt = Values[PelvisTilt], aside = Math.Clamp(tilt + leans.X, MathF.Min(-most, tilt), MathF.Max(most, tilt)) - tilt;
        // Centimetres and degrees per degree of the trunk.
        const float bows = 0.55f, hips = 0.9f, sinks = 0.4f, arms = 1.9f, swings = 1.2f, feet = 0.9f;
        float much = leans.Length();
        Values[PelvisX] += aside * hips;
        Values[PelvisZ] += leans.Z * (leans.Z < 0 ? bows : hips); // nobody can lean far back behind his heels
        Values[PelvisY] -= much * sinks;
        Values[PelvisTilt] += aside;
        Values[PelvisPitch] += leans.Z * bows;
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1;
            Values[ArmOut + side] += much * arms;
            Values[ArmSwing + side] += leans.X * outwards * swings;
            Values[FootX + side] += MathF.Max(0, leans.X * outwards) * feet;
        }
    }

    /// <summary>Seconds.</summary>
    private const float PokeLasts = 0.44f;

    private double poked = double.NegativeInfinity;
    private Vector3 pokedBall, pokedWay, pokedFrom;
    private int pokes = -1;

    public bool IsPoking => Animator.World.Time.Now - poked < PokeLasts;

    /// <param name="ball">World position.</param>
    /// <param name="way">Direction that the ball takes, in world space.</param>
    public void Poke(Vector3 ball, Vector3 way)
    {
        if (IsPoking) return; // his leg is already out
        (poked, pokedBall, pokedWay, pokes) = (Animator.World.Time.Now, ball, way.Flat().Normalized(), -1);
    }

    public void PokeBall()
    {
        const float behind = -10, through = 72, high = 28, leg = 84, toesDown = 14, inwards = -25, outwardsMost = 60; // centimetres, degrees
        const float hips = 7, leans = 13, turns = 22, balance = 58;
        const float struck = 0.34f, back = 0.5f, atOnce = 0.2f, soon = 0.16f; // parts of the swing
        float part = (float)(Animator.World.Time.Now - poked) / PokeLasts;
        if (part is < 0 or >= 1) return;
        if (pokes < 0)
        {
            pokedFrom = Local(pokedBall).Flat() * 100; // moves with him, so that the leg doesn't stay behind
            pokes = Away(0) < Away(1) ? 0 : 1;
        }
        int side = pokes;
        float outwards = side == 0 ? 1 : -1, swung = Mathx.Clamp01(part / struck), gone = Mathx.Clamp01((part - back) / (1 - back));
        float by = Mathx.Clamp01(atOnce + part / soon) * (1 - Mathx.Smooth(gone));
        Vector3 here = Animator.Object.Position, way = (Local(here + pokedWay) - Local(here)).Flat().Normalized();
        Vector3 foot = pokedFrom + way * Mathx.Lerp(behind, through, swung * (2 - swung));
        foot *= MathF.Min(1, leg / MathF.Max(foot.Length(), 1));
        Toward(FootX + side, foot.X * outwards, by);
        Toward(FootZ + side, foot.Z, by);
        Toward(FootY + side, 4 + high * swung * swung, by);
        Toward(FootPitch + side, toesDown, by);
        Toward(FootTurn + side, Math.Clamp(Mathx.YawOf(way) * outwards, inwards, outwardsMost), by);
        Values[PelvisX] += way.X * hips * by;
        Values[PelvisZ] += way.Z * hips * by;
        Values[PelvisTilt] -= way.X * leans * by; // the trunk stays back
        Values[PelvisTurn] += Math.Clamp(way.X * Mathx.Rad2Deg, -turns, turns) * by; // unlike its angle, this doesn't jump for a ball played back
        for (int arm = 0; arm < 2; arm++) Toward(ArmOut + arm, balance, by * 0.6f);
        Toward(FootY + 1 - side, MathF.Min(Values[FootY + 1 - side], 2), by * 0.8f); // the other foot must stay on the ground

        float Away(int one) => (new Vector3(one == 0 ? Values[FootX] : -Values[FootX + 1], 0, Values[FootZ + one]) - pokedFrom).Length();
    }

    /// <summary>He visibly sways.</summary>
    public bool IsOutOfBalance
    {
        get
        {
            const float visibly = 8; // degrees
            return sway.Length() > visibly;
        }
    }
}
