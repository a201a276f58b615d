using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Men on the run see each other come and bear away a little, so that few ever touch.</summary>
public sealed partial class PersonalSpace
{
    /// <summary>Who is farther off is nobody's concern.</summary>
    private const float Sight = 14;
    /// <summary>So much room they leave each other: less to who is fought for the ball, more to a mate, for nobody gains at his elbow.</summary>
    private const float Room = 3, RoomInDuel = 2.2f, RoomForMates = 3.2f, RoomForKeeper = 3.4f;
    /// <summary>Nobody of his side runs into the user's ring, or pushes the man in it aside.</summary>
    private const float RoomForUser = 7;
    /// <summary>Seconds that they look ahead, and in which they want to be out of the way of somebody who is there already.</summary>
    private const float Foresight = 0.5f, NoHaste = 0.25f;
    /// <summary>
    /// From the stand a man right behind another grows together with him: then they want to be so far beside each other, unless one runs
    /// past the other anyway.
    /// </summary>
    private const float SeenAside = 2.6f, Passes = 2;
    /// <summary>Until so deep in the picture; farther where the ball is, for everybody looks there.</summary>
    private const float Hides = 9, HidesAtBall = 20;
    /// <summary>Units a second: of men who stand, by their pace, and at most. Feet can do no more without skating.</summary>
    private const float Shuffle = 1.6f, ByPace = 0.35f, Quickest = 4.5f, Reaction = 12;
    /// <summary>Who is steered or has the ball goes his own way; goalkeepers and takers of set pieces stay where they are.</summary>
    private const float Stubborn = 0.2f, Unmoved = 0.05f;

    /// <summary>Before whoever crosses his way so near a man slows down, to such a part of his pace when they almost touch.</summary>
    private const float WaitsFrom = 3.5f, Slowest = 0.35f;

    /// <summary>Who runs goes round the others in a wide curve. In a duel only he who overtakes does, and so near that he can still tackle.</summary>
    private const float Wide = 14, WideInDuel = 7, SameWay = 0.5f, LooksAhead = 1.5f, WidestDetour = 1.6f;

    /// <summary>
    /// Whoever goes for the carrier runs as fast as that one, and faster by so many units a second for each unit between them; close by
    /// only so much.
    /// </summary>
    private const float Brakes = 1.8f, Jockeys = 3;

    /// <summary>How each man bears away now.</summary>
    private readonly Vector3[] ways = new Vector3[22];

    private float Readiness(SoccerPlayer man) =>
        man.Type == FieldObjectType.Goalkeeper || (man.HasBall && !Game.IsPlaying) ? Unmoved : man.IsPlayerControlled || man.HasBall ? Stubborn : 1;

    private void SeeEachOther(ref Man one, ref Man other, Vector3 way)
    {
        Vector3 closing = other.Pace - one.Pace;
        float soon = Math.Clamp(-Vector3.Dot(way, closing) / MathF.Max(closing.LengthSquared(), 1), 0, Foresight);
        Vector3 miss = way + closing * soon;
        if (miss.LengthSquared() < 0.1f) miss += new Vector3(closing.Z, 0, -closing.X).Normalized() * 0.5f; // head on: both keep to one side
        float lacks = RoomBetween(one.Player, other.Player) - miss.Length();
        Vector3 wish = lacks > 0 ? miss.Normalized() * (lacks / MathF.Max(soon, NoHaste)) : default;
        if (lacks > 0 && !one.Player.HasBall && !other.Player.HasBall) LetPass(ref one, ref other, way);
        GoRoundInTime(ref one, ref other, way, closing);
        StayWith(one, other, way);
        StayWith(other, one, way);
        float share = Share(one, other);
        one.Wish -= wish * share;
        other.Wish += wish * (1 - share);
    }

    private static float HidesWithin(in Man one, in Man other) => one.IsAtTheBall || other.IsAtTheBall ? HidesAtBall : Hides;

    private static void StandBesideInPicture(ref Man one, ref Man other, Vector3 way)
    {
        float beside = Vector3.Dot(way, one.Right), deep = (way - one.Right * beside).Length(), hidden = SeenAside - MathF.Abs(beside);
        float first = LeavesTheLine(one), both = first + LeavesTheLine(other);
        if (hidden <= 0 || both <= 0 || deep > HidesWithin(one, other)) return;
        float crosses = Vector3.Dot(other.Pace - one.Pace, one.Right);
        Vector3 wish = one.Right * MathF.CopySign(hidden / NoHaste, deep > Width && MathF.Abs(crosses) > Passes ? crosses : beside);
        one.Wish -= wish * (first / both);
        other.Wish += wish * (1 - first / both);
    }

    /// <summary>The user's man runs only where he is steered.</summary>
    private static float LeavesTheLine(in Man man) => man.Player.IsPlayerControlled ? 0 : man.Yields;

    /// <summary>Whoever goes for the carrier arrives at a pace at which he can turn with him, and does not dash past him.</summary>
    private static void StayWith(in Man man, in Man carrier, Vector3 way)
    {
        if (!carrier.Player.HasBall || !man.IsAtTheBall || man.Player.IsPlayerControlled || man.Player.ParentTeam == carrier.Player.ParentTeam
            || IsRobbed(carrier, man)) return;
        float his = MathF.Max(0, Vector3.Dot(carrier.Pace, man.Player.Object.Forward));
        float pace = his + MathF.Max(Jockeys, (way.Length() - Width) * Brakes);
        man.Player.Controller.MostPace = MathF.Min(man.Player.Controller.MostPace, pace);
    }

    private static void GoRoundInTime(ref Man one, ref Man other, Vector3 way, Vector3 closing)
    {
        bool duel = one.IsAtTheBall && other.IsAtTheBall;
        float room = duel ? WideInDuel : Wide;
        float soon = Math.Clamp(-Vector3.Dot(way, closing) / MathF.Max(closing.LengthSquared(), 1), 0, LooksAhead);
        Vector3 miss = way + closing * soon;
        Vector3 aside = miss.Normalized() * Mathx.InverseLerp(room, room / 2, miss.Length());
        if (duel ? Overtakes(one, other, way) : !one.IsAtTheBall) one.Detour -= aside;
        if (duel ? Overtakes(other, one, -way) : !other.IsAtTheBall) other.Detour += aside;
    }

    private static bool Overtakes(in Man man, in Man other, Vector3 way) =>
        Vector3.Dot(way, man.Player.Object.Forward) > 0 && Vector3.Dot(man.Player.Object.Forward, other.Player.Object.Forward) > SameWay;

    /// <summary>Nobody runs through somebody else: who has the longer way to the ball lets the other go first.</summary>
    private void LetPass(ref Man one, ref Man other, Vector3 way)
    {
        bool oneWaits = one.Yields != other.Yields ? one.Yields > other.Yields
            : Vector3.DistanceSquared(one.Place, ball) > Vector3.DistanceSquared(other.Place, ball);
        (SoccerPlayer waits, Vector3 ahead) = oneWaits ? (one.Player, way) : (other.Player, -way);
        float distance = way.Length();
        if (distance > WaitsFrom || Vector3.Dot(waits.Object.Forward, ahead) < distance / 2) return;
        waits.Controller.Patience = MathF.Min(waits.Controller.Patience, Mathx.Lerp(Slowest, 1, Mathx.InverseLerp(Width, WaitsFrom, distance)));
    }

    private static float RoomBetween(SoccerPlayer one, SoccerPlayer other) =>
        one.Type == FieldObjectType.Goalkeeper || other.Type == FieldObjectType.Goalkeeper ? RoomForKeeper
        : GivesWayToUser(one, other) || GivesWayToUser(other, one) ? RoomForUser
        : one.ParentTeam == other.ParentTeam ? RoomForMates
        : one.HasBall || other.HasBall ? RoomInDuel : Room;

    private static bool GivesWayToUser(SoccerPlayer man, SoccerPlayer user) =>
        user.IsPlayerControlled && man.ParentTeam == user.ParentTeam && man.Type != FieldObjectType.Goalkeeper && !man.IsAtTheBall;

    private void MakeWay(ref Man man, ref Vector3 way)
    {
        float wide = man.Detour.Length();
        man.Player.Controller.Detour = wide > WidestDetour ? man.Detour * (WidestDetour / wide) : man.Detour;
        float most = MathF.Min(Quickest, Shuffle + man.Pace.Length() * ByPace), much = man.Wish.Length();
        way = Vector3.Lerp(way, much > most ? man.Wish * (most / much) : man.Wish, 1 - MathF.Exp(-Reaction * Time.DeltaTime));
        man.Move(way * Time.DeltaTime);
    }
}
