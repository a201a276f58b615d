using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>The passes that open a defence: behind it, before the goal, back from the goal line, and over to the other side.</summary>
internal sealed class KeyPasses(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>From the goal line: the farthest crosses, and where somebody has come to it.</summary>
    private const float CrossFrom = 50, AtTheLine = 27;
    /// <summary>
    /// Before the goal: from here one shoots. Into his run a cross comes so far to the goal, and to the side on which his man is not.
    /// </summary>
    private const float BoxDepth = 56, BoxHalfWidth = 24, IntoTheRun = 8;
    /// <summary>So much nearer than any opponent is whoever gets a cross.</summary>
    private const float CrossLead = 3;
    /// <summary>Nobody lays it off who is before the goal himself, or has yet to come near it.</summary>
    private const float BesideTheGoal = 13, LaysOffFrom = 60, RoomToShoot = 5;

    private const float RoomToLookUp = 3, RunLength = 14, DaringPass = 6, SafePass = 8, LongestThroughBall = 65;
    /// <summary>So much surer a pass must be that would leave them all out of place if it is lost: from his own half.</summary>
    private const float FromOwnHalf = 4;
    /// <summary>Any nearer to the touch line he would run out with it.</summary>
    private const float Widest = PitchMeasures.HalfWidth - 7;
    /// <summary>Degrees: who is marked gets it to the side on which his man is not.</summary>
    private const float PastHisMan = 40;

    /// <summary>So far across the pitch the ball flies to somebody who is alone there, or they would be there before it.</summary>
    private const float Across = 48, FarthestAcross = 85, Alone = 32, LeastGain = -12;

    public bool OpensTheDefence() => LayOff() || Cross() || ThroughBall();

    private bool Cross()
    {
        if (!Outlook.IsOnWing || Outlook.ToGoalLine > CrossFrom) return false;
        if (Outlook.ToGoalLine > AtTheLine && Outlook.HasGrassBeforeHim) return false; // from the line it is worth more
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
    /// Along the grass to somebody before the goal who has room for a shot; from the goal line that is somebody who comes after him, while
    /// the defenders still look there.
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

    /// <summary>Behind the last defenders, where a team-mate gets first.</summary>
    private bool ThroughBall()
    {
        if (!Man.SeesRuns || Outlook.Room(Spot) < RoomToLookUp) return false;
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

    /// <summary>Nobody near is free: over all their heads, where a forward may get to it first.</summary>
    public bool LongBall()
    {
        const float run = 16, from = 36, worst = -4;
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

    /// <summary>They have all come over to his side: somebody stands alone on the other one.</summary>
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
