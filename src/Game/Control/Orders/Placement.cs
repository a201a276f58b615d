using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Who of the user's men stands where he is of use: near their carrier or a free ball, on the way to the goal, and in the picture.</summary>
internal sealed class Placement(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>In the duel is who has so short a way to the carrier.</summary>
    public const float InTheDuel = 8;
    /// <summary>Who only runs after him must be so much nearer than another one, and who stands better may be so much farther.</summary>
    public const float ClearlyNearer = 4;
    private const float LittleFarther = 6;
    /// <summary>A share of the picture: nearer to its edge a man is cut.</summary>
    private const float Cut = 0.015f;
    /// <summary>No picture has a man and a ball that are farther apart.</summary>
    private const float FitsIn = 60;
    /// <summary>Seconds that an opponent may be at a free ball before him.</summary>
    private const float Contested = 0.2f;
    /// <summary>Ways longer than any: those of men who come last.</summary>
    public const float AfterTheOthers = 100;
    private const float OutOfSight = 1000;

    /// <summary>In place of the man he steers.</summary>
    /// <param name="carrier">Nobody: who gets the free ball?</param>
    /// <param name="gain">So much shorter his way must be.</param>
    public SoccerPlayer? BestAgainst(SoccerPlayer? carrier, SoccerPlayer me, float gain)
    {
        SoccerPlayer? best = null;
        float least = WayToSteer(me, carrier) - gain;
        foreach (SoccerPlayer? mate in me.ParentTeam!.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == me) continue;
            if (gain > 0 && carrier != null && IsFarther(mate, me, carrier)) continue;
            if (WayToSteer(mate, carrier) is var way && way < least) (best, least) = (mate, way);
        }
        return best;
    }

    /// <summary>Farther off than the change is worth.</summary>
    private static bool IsFarther(SoccerPlayer mate, SoccerPlayer me, SoccerPlayer carrier) =>
        Vector3.Distance(mate.Position, carrier.Position)
            > Vector3.Distance(me.Position, carrier.Position) + (IsBehind(mate, carrier) ? -ClearlyNearer : LittleFarther);

    /// <summary>
    /// Whoever is outside the picture counts as farther away than anybody in it: nobody can steer him. But who
    /// comes out to meet the carrier is in it with his next steps.
    /// </summary>
    private float WayToSteer(SoccerPlayer man, SoccerPlayer? carrier)
    {
        const float nextSteps = 6;
        if (carrier == null) return Vector3.Distance(man.Position, LooseBall.WhereItGoes) + (IsSeen(man.Position) ? 0 : OutOfSight);
        Vector3 soon = man.Position + (carrier.Position - man.Position).Normalized() * (IsBehind(man, carrier) ? 0 : nextSteps);
        return Way(man, carrier) + (IsSeen(soon) ? 0 : OutOfSight);
    }

    /// <summary>
    /// The same for a press: whoever can cut off the carrier soonest comes first, also one who is in the picture only with his next steps.
    /// </summary>
    public float WayAsSeen(SoccerPlayer man, SoccerPlayer? carrier)
    {
        const float mayComeToo = 12, catchesUp = 10, beside = 4.5f; // a pass takes its time, and so does a carrier who has turned away
        if (carrier == null)
        {
            float toBall = Vector3.Distance(man.Position, LooseBall.WhereItGoes) + (OnlyRunsAfterBall(man) ? mayComeToo : 0);
            return toBall + (IsSeenByThen(man) ? 0 : OutOfSight);
        }
        bool runsAfterHim = IsBehind(man, carrier) && Vector3.Distance(man.Position, carrier.Position) > beside;
        bool isSeen = IsSeen(man.Position) || ComesIntoPicture(man, carrier);
        return Way(man, carrier) + (runsAfterHim ? catchesUp : 0) + (isSeen ? 0 : OutOfSight);
    }

    /// <summary>The picture follows a free ball, and shows whoever stands where it goes.</summary>
    public bool IsSeenByThen(SoccerPlayer man)
    {
        const float around = 25;
        return IsSeen(man.Position) || Vector3.Distance(man.Position, LooseBall.WhereItGoes) < around;
    }

    private bool ComesIntoPicture(SoccerPlayer man, SoccerPlayer carrier)
    {
        const float nextSteps = 12;
        return !IsBehind(man, carrier) && IsSeen(man.Position + (carrier.Position - man.Position).Normalized() * nextSteps);
    }

    /// <summary>Behind the ball, and too far from it to be in the duel.</summary>
    private bool OnlyRunsAfterBall(SoccerPlayer man)
    {
        if (Ball!.PreviousOwner?.ParentTeam is not { } theirs || theirs == man.ParentTeam) return false;
        Vector3 ball = LooseBall.WhereItGoes;
        return (man.Position.X - ball.X) * theirs.FieldSide.Attack() < 0 && Vector3.Distance(man.Position, ball) > InTheDuel;
    }

    /// <summary>
    /// He stands between the carrier and the goal, and the camera can take in both; or he is nearer than the man who runs after him now.
    /// </summary>
    public static bool MayHelp(SoccerPlayer man, SoccerPlayer carrier, SoccerPlayer now) =>
        Vector3.Distance(man.Position, carrier.Position) < (IsBehind(man, carrier) ? Vector3.Distance(now.Position, carrier.Position) : FitsIn);

    /// <summary>Who of a team gets to a free ball, if it may be theirs.</summary>
    public SoccerPlayer? WinnerOfFreeBall(Team team)
    {
        (SoccerPlayer? first, float ours) = LooseBall.FirstOf(team);
        return ours < LooseBall.FirstOf(OtherTeam(team)).After + Contested ? first : null;
    }

    public bool IsSeen(Vector3 place)
    {
        if (Eyes is not { } eyes) return true;
        Vector3 at = eyes.WorldToViewport(place);
        return at.Z > 0 && MathF.Max(MathF.Abs(at.X - 0.5f), MathF.Abs(at.Y - 0.5f)) < 0.5f - Cut && Vector3.Distance(place, Ball!.Position) < FitsIn;
    }

    public static bool IsBehind(SoccerPlayer man, SoccerPlayer carrier) =>
        (man.Position.X - carrier.Position.X) * carrier.ParentTeam!.FieldSide.Attack() < 0;

    /// <summary>
    /// How far he runs until he meets the carrier, who goes on, and from a stand towards the goal: whoever has been passed meets him late.
    /// </summary>
    public static float Way(SoccerPlayer man, SoccerPlayer carrier)
    {
        const float slowest = 7, fastest = 12; // nobody runs away for ever
        float pace = Math.Clamp(carrier.Controller.RealAvgSpeed, slowest, fastest);
        Vector3 onwards = pace > slowest ? carrier.Object.Forward : new Vector3(carrier.ParentTeam!.FieldSide.Attack(), 0, 0);
        Vector3 lead = (carrier.Position - man.Position).Flat();
        float gains = LooseBall.ChasePace * LooseBall.ChasePace - pace * pace, away = Vector3.Dot(lead, onwards) * pace;
        return LooseBall.ChasePace * (away + MathF.Sqrt(away * away + gains * lead.LengthSquared())) / gains;
    }
}
