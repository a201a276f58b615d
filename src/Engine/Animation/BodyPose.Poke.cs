using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation;

/// <summary>A ball that is won leaves with a short swing of the nearer foot to where it goes, whatever way the clip had in mind.</summary>
public sealed partial class BodyPose
{
    /// <summary>Seconds.</summary>
    private const float PokeLasts = 0.44f;

    private double poked = double.NegativeInfinity;
    private Vector3 pokedBall, pokedWay, pokedFrom;
    private int pokes = -1;

    private bool IsPoking => animator.World.Time.Now - poked < PokeLasts;

    /// <param name="ball">In the world, as is the way that it takes from now on.</param>
    public void Poke(Vector3 ball, Vector3 way) =>
        (poked, pokedBall, pokedWay, pokes) = (animator.World.Time.Now, ball, way.Flat().Normalized(), -1);

    private void PokeBall()
    {
        const float behind = -10, through = 72, high = 28, leg = 84, toesDown = 14, inwards = -25, outwardsMost = 60; // centimetres, degrees
        const float hips = 7, leans = 13, turns = 22, balance = 58;
        const float struck = 0.34f, back = 0.5f, atOnce = 0.45f, soon = 0.12f; // parts of the swing
        float part = (float)(animator.World.Time.Now - poked) / PokeLasts;
        if (part is < 0 or >= 1) return;
        if (pokes < 0)
        {
            pokedFrom = Local(pokedBall).Flat() * 100; // goes along with him: a leg does not stay behind
            pokes = Away(0) < Away(1) ? 0 : 1;
        }
        int side = pokes;
        float outwards = side == 0 ? 1 : -1, swung = Mathx.Clamp01(part / struck), gone = Mathx.Clamp01((part - back) / (1 - back));
        float by = Mathx.Clamp01(atOnce + part / soon) * (1 - gone * gone * (3 - 2 * gone));
        Vector3 here = animator.Object.Position, way = (Local(here + pokedWay) - Local(here)).Flat().Normalized();
        Vector3 foot = pokedFrom + way * Mathx.Lerp(behind, through, swung * (2 - swung));
        foot *= MathF.Min(1, leg / MathF.Max(foot.Length(), 1));
        Toward(FootX + side, foot.X * outwards, by);
        Toward(FootZ + side, foot.Z, by);
        Toward(FootY + side, 4 + high * swung * swung, by);
        Toward(FootPitch + side, toesDown, by);
        Toward(FootTurn + side, Math.Clamp(Mathx.YawOf(way) * outwards, inwards, outwardsMost), by);
        pose[PelvisX] += way.X * hips * by;
        pose[PelvisZ] += way.Z * hips * by;
        pose[PelvisTilt] -= way.X * leans * by; // the trunk stays behind
        pose[PelvisTurn] += Math.Clamp(Mathx.YawOf(way), -turns, turns) * by;
        for (int arm = 0; arm < 2; arm++) Toward(ArmOut + arm, balance, by * 0.6f);
        Toward(FootY + 1 - side, MathF.Min(pose[FootY + 1 - side], 2), by * 0.8f); // something must carry him

        float Away(int one) => (new Vector3(one == 0 ? pose[FootX] : -pose[FootX + 1], 0, pose[FootZ + one]) - pokedFrom).Length();
    }
}
