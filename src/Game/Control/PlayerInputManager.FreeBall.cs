using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>A ball that nobody has: who gets it first is the user's man, and he gets it though he is steered only roughly at it.</summary>
public sealed partial class PlayerInputManager
{
    /// <summary>
    /// Seconds: who gets to a free ball so much sooner is the user's man, unless an
    /// opponent is there so long before him; and what a turn takes.
    /// </summary>
    private const float ClearlySooner = 0.35f, Contested = 0.2f, TurnsRound = 0.2f;
    /// <summary>The same while the ball lies beside the man he steers: nobody is taken out of a duel for less.</summary>
    private const float MuchSooner = 0.9f;
    private const float ChasePace = 14;

    /// <summary>No thumb is exact: who would run past the ball at so little is meant to take it.</summary>
    private const float MeantFor = 4.5f, FromAfar = 20;
    /// <summary>Seconds: who has it so soon, and before any opponent, takes it first, and then goes where the stick leads.</summary>
    private const float AsGoodAsHis = 0.9f;

    /// <summary>How the stick would be pushed by somebody who sees exactly where he meets the ball.</summary>
    private Vector2 AtFreeBall(Vector2 axes)
    {
        if (game is not { IsMatch: true } || !OpenPlay || !SteersOutfield || ball is not { HasOwner: false }) return axes;
        Vector3 way = (ball.Movement.WhereToMeet(Player!.Position, ChasePace) - Player.Position).Flat();
        float far = way.Length(), along = Vector3.Dot(way, StickView.OnPitch(World, new Vector3(axes, 0)));
        bool isMeant = far < FromAfar && along > 0 && far * far - along * along < MeantFor * MeantFor;
        return isMeant ? StickView.Towards(World, way) * axes.Length() : axes;
    }

    /// <summary>Nobody has to steer to the ball at his feet, nor can he run past it.</summary>
    private void TakeWhatIsHis()
    {
        if (ball is not { HasOwner: false, IsInAir: false } || !InputEnabled || !OpenPlay) return;
        if (Player is not { Type: FieldObjectType.FieldPlayer, ParentTeam: { } team, Controller: { IsLockedOnBall: false, CanUpdateMovement: true } } me) return;
        if (TimeToBall(me) is < AsGoodAsHis and var mine && mine < FirstOf(OtherTeam(team)).After) me.RunToBall(WhereItGoes, AllowSprint);
    }

    /// <summary>Who of the user's side gets to a ball that may be theirs, if that is not the man he steers.</summary>
    private SoccerPlayer? FirstAtFreeBall()
    {
        if (ball is not { HasOwner: false } || Player is not { Type: FieldObjectType.FieldPlayer, IsLocked: false, ParentTeam: { } team } me)
            return null;
        if (AwaitsPass(me)) return null;
        float mine = TimeToBall(me);
        (SoccerPlayer? first, float ours) = FirstOf(team);
        return first != null && first != me && Eyes?.Sees(first.Position) != false
            && ours < mine - (StaysBeside(me) ? MuchSooner : ClearlySooner) && ours < FirstOf(OtherTeam(team)).After + Contested ? first : null;
    }

    private bool StaysBeside(SoccerPlayer me)
    {
        const float aMoment = 0.3f;
        return Vector3.Distance(me.Position, ball!.Position + ball.Movement.Body.Velocity * aMoment) < InTheDuel;
    }

    /// <summary>It was played to him, and until it is well past him it is his, however he is steered.</summary>
    private bool AwaitsPass(SoccerPlayer me) =>
        awaitsPass = CurrentController!.IsLockedOnBall || (awaitsPass && Vector3.Distance(me.Position, ball!.Position) < ReceiverReach);

    /// <summary>Who of a team gets to the free ball first, and after how many seconds. Nobody runs after his own kick.</summary>
    public (SoccerPlayer? Man, float After) FirstOf(Team? team)
    {
        SoccerPlayer? kicker = ball!.Speed > ChasePace ? ball.PreviousOwner as SoccerPlayer : null;
        (SoccerPlayer? first, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? man in team?.Players ?? [])
            if (man is { Type: FieldObjectType.FieldPlayer } && man != kicker && TimeToBall(man) is var time && time < least)
                (first, least) = (man, time);
        return (first, least);
    }

    public float TimeToBall(SoccerPlayer man) =>
        ball!.Movement.Meet(man.Position + man.Object.Forward * (man.Controller.RealAvgSpeed * TurnsRound), ChasePace).After;
}
