using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>What a player sees around him: where on the pitch he is, who is near, and which ways are open.</summary>
/// <remarks>PERF: he looks very often, and `MinNative` is several times as fast as `Min`. They only differ for values that aren't numbers.</remarks>
internal sealed class Outlook(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>An opponent this close puts him under pressure.</summary>
    public const float PressureFrom = 12;
    /// <summary>With an opponent this near he must do something.</summary>
    public const float CloseQuarters = 8;
    /// <summary>What a fully open way to a receiver is worth, in units of room around him.</summary>
    public const float OpenWay = 20;
    /// <summary>If a way is less open than this, he keeps the ball.</summary>
    public const float OpenEnough = 0.9f;
    private const float WellAside = 0.5f; // a way is fully open if opponents are this far beside it, for each unit along it
    private const float Girth = 1; // half the width that an opponent blocks
    private const float WingFrom = 24; // units from the middle
    private const float HeadsFrom = 30; // headers at the goal begin this close to the goal line
    private const float HeadsBeside = 18; // and at most this far from the middle
    private const float BeforeOurGoal = 48; // midfield begins this far from the own goal line
    private const float NearTheirs = 90; // and ends this far from the opponents'

    // ---------------------------------------------------------------- where he is

    public float ToGoalLine => PitchMeasures.HalfLength - Spot.X * Ahead;
    public float ToOwnLine => 2 * PitchMeasures.HalfLength - ToGoalLine;
    public bool IsInTheirHalf => ToGoalLine < PitchMeasures.HalfLength;
    /// <summary>Not in front of his own goal, where everybody looks around, nor near the opponents' goal, where he only thinks of scoring.</summary>
    public bool IsInMidfield => ToOwnLine > BeforeOurGoal && ToGoalLine > NearTheirs;
    public bool IsOnWing => Math.Abs(Spot.Z) > WingFrom;
    /// <summary>Here he heads a cross at goal.</summary>
    public bool IsBeforeTheirGoal => ToGoalLine < HeadsFrom && Math.Abs(Spot.Z) < HeadsBeside;

    // ---------------------------------------------------------------- who is near

    /// <summary>Distance from a point to the closest opponent who is not a goalkeeper.</summary>
    public float Room(Vector3 point)
    {
        if (AiTeam?.Opponents is not { } opponents) return float.MaxValue;
        float least = float.MaxValue;
        foreach (AiTestPlayer enemy in opponents.Players)
            if (enemy.Type != FieldObjectType.Goalkeeper) least = float.MinNative(least, Vector3.DistanceSquared(point, enemy.Spot));
        return MathF.Sqrt(least);
    }

    /// <summary>An opponent is right next to him.</summary>
    public bool IsInNeed => Room(Spot) < CloseQuarters / 2;
    /// <summary>Not by a user who only holds the key to run at him: he lets him come, and goes past him.</summary>
    public bool IsHurried => Possession.IsStormedAt ? IsInNeed : Room(Spot) < CloseQuarters || SeesHimCome;

    /// <summary>An opponent who is still some way off will be close when a ball that is kicked now leaves the foot.</summary>
    private bool SeesHimCome
    {
        get
        {
            Vector3 soon = Man.SoonAt();
            foreach (AiTestPlayer enemy in AiTeam!.Opponents!.Players)
                if (enemy.Type != FieldObjectType.Goalkeeper && Vector3.Distance(enemy.SoonAt(), soon) < CloseQuarters) return true;
            return false;
        }
    }

    /// <summary>From 0 to 1, how much an opponent will disturb a kick that begins now.</summary>
    public float Disturbance
    {
        get
        {
            const float atHim = 2.5f, besideHim = 7; // units
            Vector3 soon = Man.SoonAt();
            float least = besideHim;
            foreach (AiTestPlayer enemy in AiTeam!.Opponents!.Players)
                if (enemy.Type != FieldObjectType.Goalkeeper) least = MathF.Min(least, Vector3.Distance(enemy.SoonAt(), soon));
            return Mathx.InverseLerp(besideHim, atHim, least);
        }
    }

    /// <summary>Nobody is near his way, so he can run as fast as he can.</summary>
    public bool HasGrassBeforeHim
    {
        get
        {
            const float ahead = 14; // units to the place that must be free
            const float free = 14; // room that he needs there
            Vector3 way = (TargetPosition - Spot).Flat();
            return way.Length() > ahead && Room(Spot + way.Normalized() * ahead) > free;
        }
    }

    /// <summary>The user has brought his own player close, instead of leaving it to his team-mates.</summary>
    public bool IsUserNear => Man.Game?.ControlledPlayer is { } user && Vector3.Distance(user.Position, Spot) <= PressureFrom;

    // ---------------------------------------------------------------- who is in the way

    /// <summary>0 if an opponent stands in the way, 1 if all of them are well clear of it.</summary>
    public float Openness(Vector3 from, Vector3 to)
    {
        Vector3 way = to - from;
        float length = way.Length(), least = WellAside;
        way /= length;
        foreach (AiTestPlayer enemy in AiTeam!.Opponents!.Players)
            if (IsBeside(enemy.Spot - from, way, length, out float along, out float aside))
                least = float.MinNative(least, (aside - Girth) / Math.Max(along, Girth));
        return Math.Max(0, least / WellAside);
    }

    /// <summary>Whether a ball that he plays there would hit one of these players. Goalkeepers don't count.</summary>
    /// <param name="wide">How far to the side of the way a player is still hit.</param>
    /// <param name="until">How much of the way to check, in units.</param>
    /// <param name="receiver">He may be hit.</param>
    public bool IsInTheWay(ReadOnlySpan<AiTestPlayer> men, Vector3 to, float wide, float until, AiTestPlayer? receiver = null)
    {
        Vector3 way = (to - Spot).Flat().Normalized();
        foreach (AiTestPlayer other in men)
            if (other != Man && other != receiver && other.Type != FieldObjectType.Goalkeeper
                && IsBeside((other.Spot - Spot).Flat(), way, until, out _, out float aside) && aside < wide) return true;
        return false;
    }

    /// <summary>
    /// How far along a way somebody stands, and how far to its side. The direction must have length 1. False if he is before its start or past its
    /// end.
    /// </summary>
    private static bool IsBeside(Vector3 there, Vector3 way, float length, out float along, out float aside)
    {
        (along, aside) = (Vector3.Dot(there, way), 0);
        if (along <= 0 || along >= length) return false;
        aside = (there - way * along).Length();
        return true;
    }
}
