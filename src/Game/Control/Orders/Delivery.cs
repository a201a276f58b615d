using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Where a pass is played, so that the man it is meant for gets it: into his run, and in a match before anybody else.</summary>
internal sealed class Delivery(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>In matches: so far a pass is sure; how much it strays for each unit beyond that, and a soloist's for each unit.</summary>
    private const float SurePass = 45, PassStrays = 0.4f, SoloistStrays = 0.25f;
    /// <summary>Units: to a man who stands no farther off nobody wants a lob, however slow his finger was.</summary>
    private const float Nearby = 30;
    /// <summary>Units before a runner at most, seconds that the ball takes for one, and how fast he is in a full run.</summary>
    private const float LongestLead = 16, SecondsAUnit = 0.03f, FullRun = 12;

    /// <summary>Into his run; a press that was clearly longer than the way to him sends him after it, if he is running that way.</summary>
    /// <param name="length">0: he has clicked on him.</param>
    public void PassInto(SoccerPlayer passer, SoccerPlayer receiver, Vector3 direction, float length)
    {
        if (receiver.Type == FieldObjectType.Goalkeeper)
        {
            passer.PassBall(receiver, true, receiver.Position); // neither too short nor, behind him is the goal, too long
            return;
        }
        Vector3 way = (receiver.Position - passer.Position).Flat();
        float distance = way.Length();
        // Who has just set off is in full run when it comes.
        float pace = MathF.Max(receiver.Controller.RealAvgSpeed, MathF.Min(1, receiver.Controller.Speed) * FullRun);
        Vector3 lead = receiver.StopsForPass(receiver.Object.Forward * (pace * distance * SecondsAUnit));
        Vector3 onwards = Steering.PointedByStick ? way.Normalized() : direction;
        float runsOn = Mathx.Clamp01(Vector3.Dot(receiver.Object.Forward, onwards) * receiver.Controller.RealAvgSpeed / FullRun);
        lead += onwards * (runsOn * Math.Clamp((length - distance) / 2 - 5, 0, LongestLead));
        if (lead.Length() > LongestLead) lead = lead.Normalized() * LongestLead;
        PassTo(passer, receiver, receiver.Position + lead, passer.BallInHands ? null : IsLifted(IsFar(passer, receiver), length));
    }

    /// <summary>
    /// One knows beforehand what comes of a press: to a man nearby the ball rolls, and to one farther off it rolls after a tap and flies if he holds
    /// on. A click, which knows no holding, gets it there as it can.
    /// </summary>
    private static bool? IsLifted(bool isFar, float length) => !isFar ? false : length == 0 ? null : length > Kicks.MinPassDistance;

    public static bool IsFar(SoccerPlayer passer, SoccerPlayer receiver) => (receiver.Position - passer.Position).Flat().Length() > Nearby;

    /// <summary>Whoever has far to run to a place gets the ball a little nearer, and still about where it was asked for.</summary>
    public static Vector3 ComeToMeet(SoccerPlayer passer, SoccerPlayer receiver, Vector3 place)
    {
        const float easyRun = 10, about = 0.35f; // units, and a share of the pass
        Vector3 run = (receiver.Position - place).Flat();
        float nearer = MathF.Min(run.Length() - easyRun, about * Vector3.Distance(passer.Position, place));
        return nearer > 0 ? place + run.Normalized() * nearer : place;
    }

    /// <summary>So that his man has it before anybody else, near this place.</summary>
    /// <param name="lifts">None: as it gets there most surely.</param>
    public void PassTo(SoccerPlayer passer, SoccerPlayer receiver, Vector3 place, bool? lifts = null)
    {
        place = Inside(place);
        bool lifted = false;
        if (Game is { IsMatch: true } && OtherTeam(passer.ParentTeam) is { } opponents)
        {
            SurestWay way = new(passer, Ball!, opponents, lifts);
            if (!way.Find(receiver, place) && passer.BallInHands) receiver = way.FindAnother(receiver); // rather than into their legs
            (place, lifted) = (Inside(way.Place + Stray(passer, Vector3.Distance(receiver.Position, passer.Position))), way.IsLifted);
        }
        passer.PassBall(receiver, true, place, lifted);
    }

    /// <summary>So far a goalkeeper kicks it, over everybody's heads.</summary>
    public static Vector3 KickOutAt(SoccerPlayer keeper, Vector3 direction, float power)
    {
        const float farthest = 120;
        return Inside(keeper.Position + direction.Flat().Normalized() * (farthest * power));
    }

    /// <summary>Who runs towards a line stops before it: nobody means to play him the ball out of play.</summary>
    private static Vector3 Inside(Vector3 place)
    {
        const float room = 5;
        return place with
        {
            X = Math.Clamp(place.X, room - PitchMeasures.HalfLength, PitchMeasures.HalfLength - room),
            Z = Math.Clamp(place.Z, room - PitchMeasures.HalfWidth, PitchMeasures.HalfWidth - room),
        };
    }

    /// <summary>
    /// Long passes are hard, and so are those of a man who has run long with his head down; hands are sure. Whoever is meant still gets to where
    /// it comes down.
    /// </summary>
    private Vector3 Stray(SoccerPlayer passer, float distance)
    {
        const float aRun = 10;
        if (passer.BallInHands) return default;
        float stray = MathF.Max(0, distance - SurePass) * PassStrays + distance * SoloistStrays * passer.Solo;
        var off = new Vector3(Random.Range(-stray, stray), 0, Random.Range(-stray, stray));
        return off.Length() > aRun ? off.Normalized() * aRun : off;
    }
}
