using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>Two against two. A goal only counts if it is shot from the yellow field.</summary>
internal sealed class AttackingPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2 rivals:2", Zones: "from bounds", Numbers: "spread pace");

    private const float BesideMiddle = 15; // team-mates run this far to either side of the middle
    private const float FarEnough = 20; // shortest pass
    private const float BehindCones = 3; // units outside the field at which the attempt is over

    /// <summary>Seconds for which a defender must keep the ball. Often the user wins it back at once.</summary>
    private const float HasTakenIt = 0.5f;

    /// <summary>Seconds for which a goal that doesn't count is shown.</summary>
    private const float GoalIsSeen = 1.2f;

    private bool beginsAnew;
    private float theirs;
    /// <summary>Whether the last player with the ball was in the field: he may run into it while the ball flies.</summary>
    private bool isFromField;

    protected override void Place(bool first)
    {
        (beginsAnew, theirs) = (false, 0);
        float spread = Number("spread");
        foreach (SoccerPlayer player in (ReadOnlySpan<SoccerPlayer>)[.. Mates, .. Rivals])
            player.SetPosition(player.Position + new Vector3(Random.Range(-spread, spread), 0, Random.Range(-spread, spread)), useDefaultY: true);
        foreach (SoccerPlayer defender in Rivals) defender.Controller.SetMaxSpeed(Number("pace"));
        HandOver(Me);
        Zone("from").WhiteColors();
    }

    protected override void Tick(float dt)
    {
        foreach (SoccerPlayer defender in Rivals)
            if (!defender.HasBall) Chase(defender);
        for (int i = 0; i < 2; i++)
            if (!Mates[i].IsPlayerControlled) PlayerController(Mates[i], Mates[1 - i], i);
        if (beginsAnew) return;
        if (Ball.Owner is SoccerPlayer shooter) isFromField = Zone("from").Holds(shooter);
        theirs = Ball.Owner?.ParentTeam == TeamB ? theirs + dt : 0;
        if (theirs > HasTakenIt) Fail(Game.ControlledPlayer == Me ? Why.Robbed : Why.Lost); // the user has passed
        // Without this limit the user could run round the outside of the cones and would not have to beat anybody.
        else if (Ball.Owner is SoccerPlayer { IsPlayerControlled: true } carrier && Zone("bounds").Depth(carrier.Position) < -BehindCones) Fail(Why.Left);
    }

    /// <summary>The field is so large that the players would be small if all of it were in the picture.</summary>
    private protected override void Compose(Framing frame)
    {
        foreach (SoccerPlayer player in Mates) frame.Keep(player.Position);
        foreach (SoccerPlayer player in Rivals) frame.Add(player.Position);
        frame.Add(beginsAnew ? Zone("from").Position : RightGoal); // the text speaks of that field then
    }

    private void Chase(SoccerPlayer defender)
    {
        if (Ball.Owner is SoccerPlayer carrier) defender.SetFocusTarget(carrier, indicators: false);
        else defender.MoveAndChangeState(Ball.Position, allowSprint: false);
    }

    /// <summary>The team-mate whom the user doesn't control gets free beside the field and passes the ball back.</summary>
    private void PlayerController(SoccerPlayer mate, SoccerPlayer user, int side)
    {
        if (!Ball.HasOwner && !mate.IsPasee) mate.MoveAndChangeState(Ball.Position, allowSprint: false);
        else if (!mate.IsPasee)
            mate.MoveAndChangeState(Zone("from").Position + new Vector3(0, 0, side == 0 ? BesideMiddle : -BesideMiddle), allowSprint: false);
        if (mate.HasBall && Vector3.Distance(mate.Position, user.Position) > FarEnough) mate.PassBall(user.Position);
    }

    /// <summary>A goal from elsewhere doesn't count. The user is told so, and the same attempt starts again.</summary>
    protected override void BallLeft(BallExit exit)
    {
        if (beginsAnew) return;
        if (exit != BallExit.Goal) Fail(exit == BallExit.BesideGoal ? Why.Wide : Why.Out);
        else if (isFromField && Ball.PreviousOwner?.ParentTeam == TeamA) Success();
        else
        {
            Game.Screens.FailBlock.Show(Why.Outside);
            Run(BeginAnew());
        }
    }

    /// <summary>Starts again after a moment, because nobody could go on with the ball in the net.</summary>
    private IEnumerator<Wait> BeginAnew()
    {
        beginsAnew = true;
        yield return Wait.Seconds(GoalIsSeen);
        Game.Screens.HideBlocks();
        Restart(first: false);
    }

    protected override void Ended(bool won)
    {
        if (won) Zone("from").GreenColors();
    }
}
