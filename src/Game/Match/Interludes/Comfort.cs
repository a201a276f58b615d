using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>After an own goal, the scorer sinks down in front of the camera until a team-mate comes and puts an arm around his shoulders.</summary>
internal sealed class Comfort(Game game) : MatchPart(game)
{
    /// <summary>In the picture, relative to him: where the team-mate stands, and where he comes from.</summary>
    private static readonly Vector2 Beside = new(0.9f, 0.1f), From = new(9, 3);

    private SoccerPlayer? unlucky;

    public bool IsOn => unlucky != null;

    /// <summary>Moves the player away from the goal during the cut, so that neither the net nor half a goalkeeper is behind him.</summary>
    public static void Stage(SoccerPlayer man)
    {
        const float beforeGoalLine = 18, beforeTouchline = 26;
        Vector3 most = new(PitchMeasures.HalfLength - beforeGoalLine, float.MaxValue, PitchMeasures.HalfWidth - beforeTouchline);
        man.Position = Vector3.Clamp(man.Position, -most, most);
    }

    /// <param name="eye">From him to the camera.</param>
    public void Begin(SoccerPlayer man, Vector3 eye)
    {
        unlucky = man;
        man.StopAll(true);
        man.SetAngle(Mathx.YawOf(eye));
        man.Controller.Grieve(Sorrow.Sinks);
        SoccerPlayer? friend = Game.AllPlayers
            .Where(p => p != man && p.ParentTeam == man.ParentTeam && p is { Type: FieldObjectType.FieldPlayer, IsDummy: false })
            .MinBy(p => Vector3.DistanceSquared(p.Position, man.Position));
        if (friend != null) Run(Console(man, friend, eye));
    }

    public void End() => unlucky = null;

    private IEnumerator<Wait> Console(SoccerPlayer man, SoccerPlayer friend, Vector3 eye)
    {
        const float aloneFor = 0.7f, risesFor = 0.5f; // seconds
        const float towardsHim = 30; // degrees
        const float settles = 6; // how quickly the team-mate moves the last step
        friend.Controller.Cry(false);
        friend.StopAll(true);
        friend.Position = man.Position + GoalParty.Beside(eye, From);
        friend.SetAngle(Mathx.YawOf(man.Position - friend.Position));
        yield return Wait.Seconds(aloneFor);
        while (unlucky == man && !GoalParty.Goes(friend, man.Position + GoalParty.Beside(eye, Beside))) yield return Wait.Frame;
        if (unlucky != man) yield break;
        man.Controller.Grieve(Sorrow.Consoled);
        friend.Controller.Grieve(Sorrow.HangsHead); // while running, his default face was a smile
        friend.SetAngle(Mathx.YawOf(eye) + towardsHim);
        yield return Wait.Seconds(risesFor);
        if (unlucky != man) yield break;
        Reveller.Embrace(friend, man);
        friend.Controller.Grieve(Sorrow.Consoles);
        // The movement code stops a step short, where the team-mate's hand would lie on the other's throat.
        while (unlucky == man)
        {
            Vector3 left = (man.Position + GoalParty.Beside(eye, Beside) - friend.Position).Flat();
            friend.Position += left * (1 - MathF.Exp(-Time.DeltaTime * settles));
            yield return Wait.Frame;
        }
    }
}
