using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Two who are close grow together in the picture when one stands right behind the other for whoever looks on. So they are drawn
/// shoulder beside shoulder, a step from where the game has them. Nothing here changes a match.
/// </summary>
public sealed partial class PersonalSpace
{
    /// <summary>Across the picture from spine to spine; and within which one may soon be before the other.</summary>
    private const float Shoulders = 2.8f, SoonBefore = 2 * Shoulders;
    /// <summary>Part of the depth to which men hide each other (<see cref="HidesWithin"/>), over which it ends.</summary>
    private const float Ends = 0.1f;
    /// <summary>Seconds: who runs past another is soon on his other side, if there is so much room to go round him.</summary>
    private const float Soon = 0.1f, Round = 2.5f;
    /// <summary>
    /// Whoever changes sides, or stays right before or behind the other, goes round him: so far from him across the picture and into it.
    /// </summary>
    private const float GoesRound = 2.6f, GoesBehind = 7.5f;
    /// <summary>
    /// Nobody leaps aside: they begin early enough to be there with quiet steps. Seconds that they look ahead, how often within them,
    /// and units a second by which two can part.
    /// </summary>
    private const float Foresees = 0.15f, StepsInTime = 9;
    private const int Looks = 3;
    /// <summary>Of three in a column the one in the middle has two to get clear of: what one round leaves undone, the next one does.</summary>
    private const int Rounds = 2;
    /// <summary>Farther from his place nobody is drawn; and whose foot goes for the ball must stand where it can meet it.</summary>
    private const float Farthest = 3.2f, FarthestFromBall = 0.8f;
    /// <summary>Half a body: so far the man with the ball takes it along (<see cref="SeenBall"/>).</summary>
    private const float FarthestWithBall = 1.2f;
    /// <summary>From the long axis of somebody who lies there or gets up, with all his limbs.</summary>
    private const float ClearOfLegs = 2.1f;
    /// <summary>Nobody changes sides for a trifle; least of all where there is room to go round, or he would cover the other on his way.</summary>
    private const float Stays = 0.2f, StaysWithRoom = 0.8f;
    /// <summary>
    /// How readily they are drawn elsewhere: hardly in a slide, over a ball that waits for a kick, or in goal, where hands must meet a shot;
    /// little while they lie there; less with the ball at their feet or the user's ring.
    /// </summary>
    private const float StaysPut = 0.01f, Rolls = 0.1f, Carries = 0.5f, Steered = 0.4f, BallComes = 0.7f;

    private void ShowApart(Span<Man> here)
    {
        if (World.Stage.Camera is { } camera)
            foreach (ref Man man in here) man.Right = Vector3.Cross(Vector3.UnitY, man.Place - camera.Object.Position).Normalized();
        for (int i = 0; i < Rounds; i++)
            foreach ((int one, int other) in closePairs) ShowApart(ref here[one], ref here[other]);
        foreach ((int one, int other) in closePairs)
        {
            StandBeside(ref here[one], ref here[other]);
            StandBeside(ref here[other], ref here[one]);
        }
        foreach (ref Man man in here)
        {
            if (man.Body == null) continue;
            man.Aside += OffTheBall(man);
            bool reaches = ballIsFree || man.Body.Lunges; // who only runs beside the carrier need not get to his ball
            float farthest = man.Player.HasBall ? FarthestWithBall : Mathx.Lerp(Farthest, FarthestFromBall, reaches ? man.Body.Meets : 0);
            man.Body.StepsTo = man.Aside * MathF.Min(1, farthest / MathF.Max(man.Aside.Length(), 0.01f));
        }
    }

    /// <summary>Nobody stands between the ball and whoever looks on, but for those who play it.</summary>
    private Vector3 OffTheBall(in Man man)
    {
        const float clear = 1.2f, looksDown = 0.15f, overHead = 3.6f, playsIt = 3, stays = 0.5f;
        Vector3 way = ball - man.Place;
        float deep = Vector3.Dot(way, Vector3.Cross(man.Right, Vector3.UnitY));
        if (deep < 0 || way.Y + deep * looksDown > overHead || man.Player.HasBall || man.Player.Controller.IsSlideFull()
            || (ballIsFree && way.Flat().LengthSquared() < playsIt * playsIt)) return default;
        float beside = Vector3.Dot(way, man.Right), side = MathF.Sign(beside - Vector3.Dot(man.Body!.Aside, man.Right) * stays);
        float lacks = clear - (beside - Vector3.Dot(man.Aside, man.Right)) * side;
        return man.Right * (-side * MathF.Max(0, lacks));
    }

    private static void ShowApart(ref Man one, ref Man other)
    {
        if (one.Body == null || other.Body == null || SlidesForBallOf(one, other) || SlidesForBallOf(other, one)) return;
        // Round a man who lies there he has gone already.
        bool runBoth = !one.Player.Controller.IsDownForMates && !other.Player.Controller.IsDownForMates;
        Vector3 steps = Steps(one, other, runBoth, 0);
        for (int i = 1; i <= Looks; i++)
        {
            float after = Foresees * i / Looks;
            Vector3 later = Steps(one, other, runBoth, after);
            float left = later.Length() - StepsInTime * after;
            if (left > steps.Length()) steps = later.Normalized() * left;
        }
        float first = StepsAside(one), share = first / (first + StepsAside(other));
        one.Aside -= steps * share;
        other.Aside += steps * (1 - share);
    }

    /// <summary>From one to the other: so much farther apart they shall be drawn, if they run on like this until then.</summary>
    private static Vector3 Steps(in Man one, in Man other, bool runBoth, float after)
    {
        Vector3 across = one.Right, way = (other.Place - one.Place + (other.Pace - one.Pace) * after).Flat();
        Vector3 stepped = other.Aside - one.Aside;
        float beside = Vector3.Dot(way, across), seen = beside + Vector3.Dot(other.Body!.Aside - one.Body!.Aside, across);
        Vector3 behind = way - across * beside;
        float deep = behind.Length(), side = beside + (seen - beside) * (deep > Round ? StaysWithRoom : Stays);
        if (deep > Round && runBoth) side += Vector3.Dot(other.Pace - one.Pace, across) * Soon;
        float hides = Mathx.InverseLerp(1 + Ends, 1 - Ends, deep / HidesWithin(one, other)), apart = MathF.CopySign(Shoulders * hides, side);
        float lacks = apart - beside - Vector3.Dot(stepped, across);
        Vector3 steps = lacks * side > 0 ? across * lacks : default;
        float lacksBehind = GoesBehind * MathF.Sqrt(Mathx.Clamp01(1 - seen * seen / (GoesRound * GoesRound))) - deep;
        if (deep > 0.01f) lacksBehind -= Vector3.Dot(stepped, behind) / deep;
        return lacksBehind > 0 && deep > 0.01f && runBoth ? steps + behind * (lacksBehind / deep) : steps;
    }

    /// <summary>
    /// Whoever steps aside does not step into somebody who lies there, nor over him to his other side. Beside the man with the ball he who
    /// gets up rolls away.
    /// </summary>
    private static void StandBeside(ref Man lying, ref Man upright)
    {
        AbstractController down = lying.Player.Controller;
        if (!down.IsDownForMates || upright.Player.Controller.IsDownForMates || SlidesForBallOf(lying, upright)) return;
        Vector3 way = (upright.Place - lying.Place).Flat(), stands = Aside(way, down.LiesAlong);
        Vector3 seen = Aside(way + upright.Aside - lying.Aside, down.LiesAlong);
        if (Vector3.Dot(stands, seen) < 0) (upright.Aside, seen) = (lying.Aside, stands);
        Vector3 apart = seen.Normalized() * MathF.Max(0, (down.IsSlideFull() ? Clear : ClearOfLegs) - seen.Length());
        if (upright.Player.HasBall) lying.Aside -= apart;
        else upright.Aside += apart;
    }

    /// <summary>His foot must meet the ball where the other has it; everybody else makes room for him.</summary>
    private static bool SlidesForBallOf(in Man man, in Man other) =>
        man.Player.Controller.IsSlideFull() && (other.Player.HasBall || other.IsAtTheBall || other.Player.Controller.IsSlideFull());

    /// <summary>His slide is over, and he is not yet on his feet.</summary>
    private static bool RisesAgain(in Man man) => man.Player.Controller is { IsDownForMates: true } down && !down.IsSlideFull();

    private static float StepsAside(in Man man) =>
        man.Player.Type == FieldObjectType.Goalkeeper || man.Player.Controller.IsSlideFull() ? StaysPut
        : man.Player.HasBall ? man.Player.GameBall is { Parent: not null } ? Carries : StaysPut
        : RisesAgain(man) ? Rolls
        : (man.Player.IsPlayerControlled ? Steered : 1) * (1 - BallComes * man.Body!.Meets);
}
