using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>Two against two, and a goal counts that is shot out of the yellow field.</summary>
internal sealed class AttackingPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2 rivals:2", Zones: "from bounds", Numbers: "spread pace");

    private const float BesideMiddle = 15, FarEnough = 20, BehindCones = 3;

    /// <summary>So long one looks at a goal that does not count.</summary>
    private const float GoalIsSeen = 1.2f;

    private bool beginsAnew;
    /// <summary>Where he stood who had the ball last: he may well run on into the field while it flies.</summary>
    private bool isFromField;

    protected override void Place(bool first)
    {
        beginsAnew = false;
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
        if (Ball.Owner?.ParentTeam == TeamB) Fail(Game.ControlledPlayer == Me ? Why.Robbed : Why.Lost); // he has passed
        // Round the outside of the cones nobody would have to get past anybody.
        else if (Ball.Owner is SoccerPlayer { IsPlayerControlled: true } carrier && Zone("bounds").Depth(carrier.Position) < -BehindCones) Fail(Why.Left);
    }

    /// <summary>The field is so large that with all of it in the picture the men would be small.</summary>
    private protected override void Compose(Framing frame)
    {
        foreach (SoccerPlayer player in Mates) frame.Keep(player.Position);
        foreach (SoccerPlayer player in Rivals) frame.Add(player.Position);
        frame.Add(beginsAnew ? Zone("from").Position : RightGoal); // of that the banner speaks then
    }

    private void Chase(SoccerPlayer defender)
    {
        if (Ball.Owner is SoccerPlayer carrier) defender.SetFocusTarget(carrier, indicators: false);
        else defender.MoveAndChangeState(Ball.Position, allowSprint: false);
    }

    /// <summary>The one whom the user does not steer runs free beside the field and gives the ball back.</summary>
    private void PlayerController(SoccerPlayer mate, SoccerPlayer user, int side)
    {
        if (!Ball.HasOwner && !mate.IsPasee) mate.MoveAndChangeState(Ball.Position, allowSprint: false);
        else if (!mate.IsPasee)
            mate.MoveAndChangeState(Zone("from").Position + new Vector3(0, 0, side == 0 ? BesideMiddle : -BesideMiddle), allowSprint: false);
        if (mate.HasBall && Vector3.Distance(mate.Position, user.Position) > FarEnough) mate.PassBall(user.Position);
    }

    /// <summary>A goal from elsewhere is no goal: the player is told so, and the same attempt begins anew.</summary>
    protected override void BallLeft(bool goal, bool behindGoal, bool aut)
    {
        if (beginsAnew) return;
        if (!goal) Fail(behindGoal ? Why.Wide : Why.Out);
        else if (isFromField && Ball.PreviousOwner?.ParentTeam == TeamA) Success();
        else
        {
            Game.Screens.FailBlock.Show(Why.Outside);
            Run(BeginAnew());
        }
    }

    /// <summary>Nobody could play on with a ball in the net.</summary>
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
