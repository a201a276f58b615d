using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Decides where to play a pass so that the receiver gets it: into his run, and in a match before any opponent.</summary>
internal sealed class Delivery(PlayerInputManager hands) : HandsPart(hands)
{
    // How much passes miss in matches.
    private const float AccurateWithin = 35, AccurateToFreeMan = 55; // units
    private const float StrayPerUnit = 1; // for each unit beyond that
    private const float SoloStrayPerUnit = 0.25f; // for a passer who has dribbled long, from the first unit on

    private const float Nearby = 30; // units: a pass to a player this near is never lifted, however long the press was

    // Passes into the receiver's run.
    private const float LongestLead = 16; // units ahead of him
    private const float SecondsAUnit = 0.03f; // time that the ball takes
    private const float FullRun = 12; // units a second

    /// <summary>
    /// Passes into the receiver's run. If he runs away from the passer, a press that was clearly too long for the distance sends him farther ahead.
    /// </summary>
    /// <param name="length">The distance that the length of the press stands for; 0 for a click on the receiver.</param>
    public void PassInto(SoccerPlayer passer, SoccerPlayer receiver, Vector3 direction, float length)
    {
        if (receiver.Type == FieldObjectType.Goalkeeper)
        {
            passer.PassBall(receiver, true, receiver.Position); // exactly to him: the goal is behind him
            return;
        }
        Vector3 way = (receiver.Position - passer.Position).Flat();
        float distance = way.Length();
        // A player who has just started will be at full speed when the ball comes.
        float pace = MathF.Max(receiver.Controller.RealAvgSpeed, MathF.Min(1, receiver.Controller.Speed) * FullRun);
        Vector3 lead = receiver.StopsForPass(receiver.Object.Forward * (pace * distance * SecondsAUnit));
        Vector3 onwards = Steering.PointedByStick ? way.Normalized() : direction;
        float runsOn = Mathx.Clamp01(Vector3.Dot(receiver.Object.Forward, onwards) * receiver.Controller.RealAvgSpeed / FullRun);
        lead += onwards * (runsOn * Math.Clamp((length - distance) / 2 - 5, 0, LongestLead));
        if (lead.Length() > LongestLead) lead = lead.Normalized() * LongestLead;
        lead += Forward(way + lead);
        PassTo(passer, receiver, receiver.Position + lead, passer.BallInHands ? null : IsLifted(IsFar(passer, receiver), length));
    }

    /// <summary>
    /// What is missing to a pass that doesn't go back although the user points ahead. A receiver who is hardly behind the passer runs up to it.
    /// </summary>
    private Vector3 Forward(Vector3 pass)
    {
        const float runsUp = 8; // units
        if (!IsMatchPlay || !Aiming.Points) return default;
        Vector3 ahead = Steering.Pointed.Flat().Normalized();
        return Vector3.Dot(pass, ahead) is < 0 and > -2 * runsUp and var back ? ahead * MathF.Min(runsUp, -back) : default;
    }

    /// <summary>
    /// Keeps passes predictable. Near passes always roll. Far ones roll after a tap, and fly after a long press. A click has no length, so the pass
    /// takes the safer way.
    /// </summary>
    private static bool? IsLifted(bool isFar, float length) => !isFar ? false : length == 0 ? null : length > Kicks.MinPassDistance;

    public static bool IsFar(SoccerPlayer passer, SoccerPlayer receiver) => (receiver.Position - passer.Position).Flat().Length() > Nearby;

    /// <summary>If the receiver has far to run, the pass goes a little towards him, but still about where the user pointed.</summary>
    public static Vector3 ComeToMeet(SoccerPlayer passer, SoccerPlayer receiver, Vector3 place)
    {
        const float easyRun = 10; // units
        const float mostShift = 0.35f; // share of the length of the pass
        Vector3 run = (receiver.Position - place).Flat();
        float nearer = MathF.Min(run.Length() - easyRun, mostShift * Vector3.Distance(passer.Position, place));
        return nearer > 0 ? place + run.Normalized() * nearer : place;
    }

    /// <summary>Passes to a point near this place where the receiver gets the ball before any opponent.</summary>
    /// <param name="lifts">Null: whichever is safer.</param>
    public void PassTo(SoccerPlayer passer, SoccerPlayer receiver, Vector3 place, bool? lifts = null)
    {
        place = Inside(place);
        bool lifted = false;
        if (Game?.Interceptors(passer.ParentTeam!) is { } opponents)
        {
            SurestWay way = new(passer, Ball!, opponents, lifts);
            if (!way.Find(receiver, place) && passer.BallInHands) receiver = way.FindAnother(receiver); // a goalkeeper doesn't throw to opponents
            Vector3 strays = Stray(passer, Vector3.Distance(receiver.Position, passer.Position), Opposition.Freedom(opponents, receiver));
            Vector3 missed = Inside(way.Place + (LeadsAwayFromGoal(way.Place, strays, passer) ? -strays : strays));
            // Nobody forgives his team a pass that runs out of play beside a free man.
            (place, lifted) = (way.RunsOut(receiver, missed) ? Inside(way.Place) : missed, way.IsLifted);
        }
        passer.PassBall(receiver, true, place, lifted);
    }

    /// <summary>A team-mate before the opponents' goal would have to run after the ball to the corner flag. It strays towards the goal instead.</summary>
    private static bool LeadsAwayFromGoal(Vector3 place, Vector3 strays, SoccerPlayer passer)
    {
        var goal = new Vector3(PitchMeasures.HalfLength * passer.ParentTeam!.FieldSide.Attack(), 0, 0);
        float far = Vector3.Distance(place.Flat(), goal);
        return far < Aiming.BeforeTheGoal && Vector3.Distance((place + strays).Flat(), goal) > far;
    }

    /// <summary>Where a goalkeeper's kick over everybody's heads comes down.</summary>
    public static Vector3 KickOutAt(SoccerPlayer keeper, Vector3 direction, float power)
    {
        const float farthest = 120; // units, at full power
        return Inside(keeper.Position + direction.Flat().Normalized() * (farthest * power));
    }

    /// <summary>Keeps passes into the run from leaving the pitch.</summary>
    private static Vector3 Inside(Vector3 place)
    {
        const float margin = 5; // units
        return place with
        {
            X = Math.Clamp(place.X, margin - PitchMeasures.HalfLength, PitchMeasures.HalfLength - margin),
            Z = Math.Clamp(place.Z, margin - PitchMeasures.HalfWidth, PitchMeasures.HalfWidth - margin),
        };
    }

    /// <summary>
    /// Random error of a pass. Long passes are hard, and so are those after a long dribble; throws by hand always arrive. The receiver of a very long
    /// ball often has to fight for it, or long balls would win most matches.
    /// </summary>
    /// <param name="freedom">Of the receiver, from 0 to 1.</param>
    private Vector3 Stray(SoccerPlayer passer, float distance, float freedom)
    {
        const float largest = 16; // units: a miss, but for the same man
        if (passer.BallInHands || Game is not { IsMatch: true }) return default;
        float stray = MathF.Max(0, distance - Mathx.Lerp(AccurateWithin, AccurateToFreeMan, freedom)) * StrayPerUnit + distance * SoloStrayPerUnit * passer.Solo;
        var off = new Vector3(Random.Range(-stray, stray), 0, Random.Range(-stray, stray));
        return off.Length() > largest ? off.Normalized() * largest : off;
    }
}
