using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Who of the user's men stands where he is of use: near their carrier or a free ball, on the way to the goal, and in the picture.</summary>
internal sealed class Placement(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>In the duel is who has so short a way to the carrier.</summary>
    public const float InTheDuel = 8;
    /// <summary>A share of the picture: nearer to its edge a man is cut.</summary>
    private const float Cut = 0.015f;
    /// <summary>No picture has a man and a ball that are farther apart.</summary>
    private const float FitsIn = 60;
    /// <summary>Seconds that an opponent may be at a free ball before him.</summary>
    private const float Contested = 0.2f;
    /// <summary>Ways longer than any: those of men who come last.</summary>
    public const float AfterTheOthers = 100;
    private const float OutOfSight = 1000;

    /// <summary>In place of the man he steers now: the first one at their carrier, or at a ball that nobody has.</summary>
    public (SoccerPlayer? Man, float Way) Soonest(SoccerPlayer? carrier, SoccerPlayer me)
    {
        (SoccerPlayer? first, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? mate in me.ParentTeam!.Players)
            if (mate is { Type: FieldObjectType.FieldPlayer } && mate != me && WayAsSeen(mate, carrier) is var way && way < least)
                (first, least) = (mate, way);
        return (first, least);
    }

    /// <summary>
    /// How far he has to run. Who stands between the carrier and the goal comes before anybody who runs after him, and whoever the user sees
    /// before all others, also one who is in the picture only with his next steps.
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

    /// <summary>Who of a team gets to a free ball, if it may be theirs; a pass of the others is mostly for the man to whom they played it.</summary>
    public SoccerPlayer? WinnerOfFreeBall(Team team)
    {
        (SoccerPlayer? first, float ours) = LooseBall.FirstOf(team);
        bool isTheirPass = Ball is { IsPassed: true, WasReflected: false, PreviousOwner: { } passer } && passer.ParentTeam != team;
        return ours < LooseBall.FirstOf(OtherTeam(team)).After + (isTheirPass ? -Contested : Contested) ? first : null;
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
