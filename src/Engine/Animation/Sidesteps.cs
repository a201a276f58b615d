using System.Numerics;

namespace Corvane.Engine.Animation;

/// <summary>Clips that lead a body anywhere while it faces one way: standing ready, ahead, to the right, back, to the left.</summary>
public static class Sidesteps
{
    /// <param name="left">With <paramref name="ahead"/> the direction, of length 1.</param>
    /// <param name="moving">0: he stands; 1: in full steps.</param>
    /// <returns>Metres that one round of the mix leads, to the left and ahead.</returns>
    public static Vector2 Share(Clip[] clips, float left, float ahead, float moving, Span<float> shares)
    {
        shares.Clear();
        shares[0] = 1 - moving;
        // The longer stride counts for less, so that both together lead exactly there.
        int across = left < 0 ? 2 : 4, along = ahead > 0 ? 1 : 3;
        float aside = MathF.Abs(left / clips[across].Stride.X), straight = MathF.Abs(ahead / clips[along].Stride.Z);
        shares[across] = aside / (aside + straight) * moving;
        shares[along] = straight / (aside + straight) * moving;
        Vector2 way = default;
        for (int i = 0; i < clips.Length; i++) way += new Vector2(clips[i].Stride.X, clips[i].Stride.Z) * shares[i];
        return way;
    }
}
