using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Two who are close grow together in the picture when one stands right behind the other for whoever looks on. So they are drawn
/// shoulder beside shoulder, a step from where the game has them. Nothing here changes a match.
/// </summary>
public sealed partial class PersonalSpace
{
    /// <summary>Across the picture from spine to spine; and from how much deeper in it one is plainly behind the other.</summary>
    private const float Shoulders = 1.4f, Behind = 4, FarBehind = 5;
    /// <summary>Seconds: who runs past another is soon on his other side. And nobody changes sides for a trifle.</summary>
    private const float Soon = 0.1f, Stays = 0.35f;
    /// <summary>How readily they are drawn elsewhere: hardly with the ball at their feet or lying, little with the user's ring.</summary>
    private const float StaysPut = 0.01f, Steered = 0.4f, BallComes = 0.7f;

    /// <summary>To the right in the picture, from each man's place to where he is drawn.</summary>
    private readonly float[] drawnAside = new float[22];

    private void ShowApart(Span<Man> here)
    {
        Vector3 across = World.Stage.Camera?.Object.Right.Flat().Normalized() ?? Vector3.UnitX;
        for (int i = 0; i < here.Length; i++)
            for (int k = i + 1; k < here.Length; k++)
                ShowApart(ref here[i], ref here[k], across, drawnAside[k] - drawnAside[i]);
        for (int i = 0; i < here.Length; i++)
        {
            drawnAside[i] = Math.Clamp(here[i].Aside, -Shoulders, Shoulders);
            here[i].Body?.Aside = across * drawnAside[i];
        }
    }

    private static void ShowApart(ref Man one, ref Man other, Vector3 across, float drawn)
    {
        Vector3 way = (other.Place - one.Place).Flat();
        if (way.LengthSquared() > FarBehind * FarBehind) return;
        if (one.Player.Controller.IsSlideFull() || other.Player.Controller.IsSlideFull()) return; // to the ball, and nowhere else
        float beside = Vector3.Dot(way, across), deep = MathF.Sqrt(MathF.Max(0, way.LengthSquared() - beside * beside));
        float side = MathF.Sign(beside + drawn * Stays + Vector3.Dot(other.Pace - one.Pace, across) * Soon);
        float lacks = Shoulders * Mathx.InverseLerp(FarBehind, Behind, deep) - beside * side;
        if (lacks <= 0) return;
        float steps = StepsAside(one), share = steps / (steps + StepsAside(other));
        one.Aside -= side * lacks * share;
        other.Aside += side * lacks * (1 - share);
    }

    private static float StepsAside(in Man man) =>
        man.Player.HasBall || man.Player.Controller.IsDownForMates ? StaysPut
        : (man.Player.IsPlayerControlled ? Steered : 1) * (1 - BallComes * (man.Body?.Meets ?? 0));
}
