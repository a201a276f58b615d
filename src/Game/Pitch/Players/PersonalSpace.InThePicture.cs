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
    private const float Shoulders = 1.6f, Behind = 6, FarBehind = 7.5f;
    /// <summary>Seconds: who runs past another is soon on his other side, if there is so much room to go round him.</summary>
    private const float Soon = 0.1f, Round = 2.5f;
    /// <summary>Nobody changes sides for a trifle.</summary>
    private const float Stays = 0.2f;
    /// <summary>How readily they are drawn elsewhere: hardly with the ball at their feet or lying, little with the user's ring.</summary>
    private const float StaysPut = 0.01f, Steered = 0.4f, BallComes = 0.7f;

    private void ShowApart(Span<Man> here)
    {
        Vector3 across = World.Stage.Camera?.Object.Right.Flat().Normalized() ?? Vector3.UnitX;
        foreach ((int one, int other) in closePairs) ShowApart(ref here[one], ref here[other], across);
        foreach (ref Man man in here) man.Body?.StepsTo = across * Math.Clamp(man.Aside, -Shoulders, Shoulders);
    }

    private static void ShowApart(ref Man one, ref Man other, Vector3 across)
    {
        if (one.Body == null || other.Body == null) return;
        if (one.Player.Controller.IsSlideFull() || other.Player.Controller.IsSlideFull()) return; // to the ball, and nowhere else
        Vector3 way = (other.Place - one.Place).Flat();
        float beside = Vector3.Dot(way, across), deep = MathF.Sqrt(MathF.Max(0, way.LengthSquared() - beside * beside));
        float side = beside + Vector3.Dot(other.Body.Aside - one.Body.Aside, across) * Stays;
        if (deep > Round) side += Vector3.Dot(other.Pace - one.Pace, across) * Soon;
        float apart = MathF.CopySign(Shoulders * Mathx.InverseLerp(FarBehind, Behind, deep), side), lacks = apart - beside;
        if (lacks * side <= 0) return;
        float steps = StepsAside(one), share = steps / (steps + StepsAside(other));
        one.Aside -= lacks * share;
        other.Aside += lacks * (1 - share);
    }

    private static float StepsAside(in Man man) =>
        man.Player.HasBall || man.Player.Controller.IsDownForMates ? StaysPut
        : (man.Player.IsPlayerControlled ? Steered : 1) * (1 - BallComes * man.Body!.Meets);
}
