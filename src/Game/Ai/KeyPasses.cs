using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Passes that open up a defence: behind it, into the middle, back from the goal line, and over to the other side.</summary>
internal sealed class KeyPasses(AiTestPlayer man) : PlayerThought(man)
{
    // Crosses.
    private const float CrossFrom = 50; // units from the goal line: none from farther away
    private const float AtTheLine = 27; // closer than this he crosses even if he could run on
    private const float IntoTheRun = 8; // units in front of the receiver, and to the side away from his marker
    private const float CrossLead = 3; // how much closer to the ball than any opponent the receiver must be

    // Where players are in a good place to shoot.
    private const float BoxDepth = 56; // units from the goal line
    private const float BoxHalfWidth = 24;

    // Lay-offs to them.
    private const float BesideTheGoal = 13; // a player closer to the middle than this shoots himself
    private const float LaysOffFrom = 60; // units to the goal line: from farther away nobody lays the ball off
    private const float RoomToShoot = 5; // room that the receiver needs

    // Through balls. The receiver must be ahead of his opponents by a lead (units) that depends on how daring the team is.
    private const float SafePass = 8; // lead for a team that dares nothing
    private const float DaringPass = 7; // how much less is enough for the most daring team
    private const float FromOwnHalf = 4; // extra lead in the own half, where a loss would leave everybody out of place
    private const float RoomToLookUp = 3; // with an opponent closer than this the passer can't look for runs
    private const float RunLength = 14;
    private const float LongestThroughBall = 65;
    private const float Widest = PitchMeasures.HalfWidth - 7; // closer to the touch line the receiver would run out with the ball
    private const float PastHisMan = 40; // degrees: a marked player gets the ball on the side away from his marker

    // Passes to the other side of the pitch. They take long, so the receiver must be all alone.
    private const float Across = 48; // units sideways, at least
    private const float FarthestAcross = 85;
    private const float Alone = 32; // room that the receiver needs
    private const float LeastGain = -12; // the receiver may stand this far behind the passer

    public bool OpensTheDefence() => LayOff() || Cross() || ThroughBall();

    private bool Cross()
    {
        if (!Outlook.IsOnWing || Outlook.ToGoalLine > CrossFrom) return false;
        if (Outlook.ToGoalLine > AtTheLine && Outlook.HasGrassBeforeHim) return false; // a cross from the goal line is worth more
        (AiTestPlayer? best, Vector3 to, float most) = (null, default, CrossLead);
        foreach (AiTestPlayer mate in AiTeam!.Players)
        {
            if (mate == Man || mate.Outlook.ToGoalLine > BoxDepth || Math.Abs(mate.Spot.Z) > BoxHalfWidth) continue;
            Vector3 soon = mate.SoonAt();
            for (int side = -1; side <= 1; side++)
            {
                Vector3 point = soon + new Vector3(IntoTheRun * Ahead, 0, side * IntoTheRun);
                float lead = Outlook.Room(point) - Vector3.Distance(soon, point);
                if (lead > most) (best, to, most) = (mate, point, lead);
            }
        }
        return best != null && OnTheBall.Play(to, best, high: true);
    }

    /// <summary>
    /// Plays the ball along the grass to somebody in front of the goal who has room for a shot. From the goal line that is a player who arrives
    /// behind him, while the defenders still watch the ball.
    /// </summary>
    private bool LayOff()
    {
        if (Outlook.ToGoalLine > LaysOffFrom || Math.Abs(Spot.Z) < BesideTheGoal) return false;
        (AiTestPlayer? best, Vector3 to, float most) = (null, default, RoomToShoot);
        foreach (AiTestPlayer mate in AiTeam!.Players)
        {
            Vector3 soon = mate.SoonAt();
            if (mate == Man || mate.Outlook.ToGoalLine > BoxDepth || Math.Abs(soon.Z) > BoxHalfWidth
                || Vector3.Distance(Spot, soon) < OnTheBall.ShortestPass) continue;
            float room = Outlook.Room(soon);
            if (room > most && Outlook.Openness(Spot, soon) >= Outlook.OpenEnough) (best, to, most) = (mate, soon, room);
        }
        return best != null && OnTheBall.Play(to, best);
    }

    /// <summary>Plays the ball behind the last defenders, where a team-mate gets first.</summary>
    private bool ThroughBall()
    {
        if (!Possession.SeesRuns || Outlook.Room(Spot) < RoomToLookUp) return false;
        AiTestPlayer? best = null;
        Vector3 into = default;
        float most = Outlook.IsInTheirHalf ? 0 : FromOwnHalf;
        foreach (AiTestPlayer mate in AiTeam!.Players)
        {
            if (mate == Man || mate.Type == FieldObjectType.Goalkeeper || SoccerPlayer.IsCentreBack(mate)) continue;
            if (mate.Outlook.ToGoalLine > Outlook.ToGoalLine) continue;
            Vector3 goal = AiTeam.Opponents!.BrankaPosition, straight = (goal - mate.Spot).Normalized() * RunLength;
            for (int side = -1; side <= 1; side++)
            {
                Vector3 point = mate.Spot + Vector3.Transform(straight, Mathx.Turn(side * PastHisMan));
                float way = Vector3.Distance(Spot, point);
                if (way < OnTheBall.ShortestPass || way > LongestThroughBall || Math.Abs(point.Z) > Widest) continue;
                float free = Outlook.Room(point) - RunLength - SafePass + DaringPass * AiTeam.Daring;
                if (free <= most || Outlook.Openness(Spot, point) < Outlook.OpenEnough
                    || Vector3.Distance(AiTeam.Opponents.GoalKeeper?.Spot ?? goal, point) < RunLength) continue;
                (best, into, most) = (mate, point, free);
            }
        }
        return best != null && OnTheBall.Play(into, best);
    }

    /// <summary>When nobody close is free, plays the ball over everybody to where a forward may get first.</summary>
    public bool LongBall()
    {
        const float run = 16; // units that the forward runs for the ball
        const float from = 36; // shortest long ball
        const float worst = -4; // an opponent may be this much closer to the ball than the forward
        (AiTestPlayer? best, Vector3 to, float most) = (null, default, worst);
        foreach (AiTestPlayer mate in AiTeam!.Players)
        {
            if (mate == Man || mate.PositionType == TeamPositionType.Defender || mate.Type == FieldObjectType.Goalkeeper
                || mate.Outlook.ToGoalLine < 2 * run) continue;
            Vector3 soon = mate.SoonAt();
            for (int side = -1; side <= 1; side++)
            {
                Vector3 point = soon + new Vector3(run * Ahead, 0, side * IntoTheRun);
                float way = Vector3.Distance(Spot, point), lead = Outlook.Room(point) - Vector3.Distance(soon, point);
                if (way > from && way < FarthestAcross && Math.Abs(point.Z) < Widest && lead > most) (best, to, most) = (mate, point, lead);
            }
        }
        return best != null && OnTheBall.Play(to, best, high: true);
    }

    /// <summary>All opponents have come over to his side, so somebody is alone on the other one.</summary>
    public bool SwitchPlay()
    {
        (AiTestPlayer? best, float most) = (null, Alone);
        foreach (AiTestPlayer mate in AiTeam!.Players)
        {
            if (mate.Type == FieldObjectType.Goalkeeper || Math.Abs(mate.Spot.Z - Spot.Z) < Across || (mate.Spot.X - Spot.X) * Ahead < LeastGain
                || Vector3.Distance(mate.Spot, Spot) > FarthestAcross) continue;
            float room = Outlook.Room(mate.Spot);
            if (room > most) (best, most) = (mate, room);
        }
        return best != null && OnTheBall.Play(best.SoonAt(), best);
    }
}
