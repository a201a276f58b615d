using System.Numerics;

namespace Corvane.Engine.Animation;

/// <summary>Mixes clips so that a body can move anywhere while facing one way. The clips are: standing, forward, right, back, left.</summary>
public static class Sidesteps
{
    /// <param name="left">Together with <paramref name="ahead"/>, a direction of length 1.</param>
    /// <param name="moving">From 0 for standing to 1 for full steps.</param>
    /// <returns>Metres to the left and forward for one cycle of the mix.</returns>
    public static Vector2 Share(Clip[] clips, float left, float ahead, float moving, Span<float> shares)
    {
        shares.Clear();
        shares[0] = 1 - moving;
        // The longer stride gets less weight, so that the mix moves in exactly this direction.
        int across = left < 0 ? 2 : 4, along = ahead > 0 ? 1 : 3;
        float aside = MathF.Abs(left / clips[across].Stride.X), straight = MathF.Abs(ahead / clips[along].Stride.Z);
        shares[across] = aside / (aside + straight) * moving;
        shares[along] = straight / (aside + straight) * moving;
        Vector2 way = default;
        for (int i = 0; i < clips.Length; i++) way += new Vector2(clips[i].Stride.X, clips[i].Stride.Z) * shares[i];
        return way;
    }
}
