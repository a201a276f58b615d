using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>Brings the ball back into play at once, and lets developers move it.</summary>
public sealed partial class AiTest
{
    private const float MinPassDistance = 4, MaxPassDistance = 60, StraightPass = 30;
    private const float AfterGoal = 1.5f, KeeperWaits = 1, InsideLine = 2;

    private bool awaitsKickOff;
    private float keeperTime;

    public bool BallIsLocked => awaitsKickOff;
    public bool WasGK_KickIn => !Ball.HasOwner && !Ball.HriskoHit && Ball.PreviousOwner is { Type: FieldObjectType.Goalkeeper };

    public void Goal(Team scorerTeam, bool ownGoal)
    {
        Score = scorerTeam == Teams[0] ? (Score.Home + 1, Score.Away) : (Score.Home, Score.Away + 1);
        awaitsKickOff = true;
        Run(KickOffAgain(OtherTeam(scorerTeam)!));
    }

    private IEnumerator<Wait> KickOffAgain(Team kicker)
    {
        yield return Wait.Seconds(AfterGoal);
        awaitsKickOff = false;
        KickOff(kicker);
        Begin();
    }

    public void BehindGoal(BehindGoal b, BallOwner? previousOwner)
    {
        if (b.Branka.Brankar is not { } keeper) return;
        keeper.Controller.ResetPosition();
        keeper.GiveBall(Ball, toHands: true);
    }

    /// <summary>The nearest opponent gets the ball where it went out.</summary>
    public void Aut()
    {
        Team? team = Ball.PreviousOwner?.ParentTeam is { } last ? OtherTeam(last) : Teams[0];
        Vector3 place = Ball.Position with { Z = MathF.CopySign(PitchMeasures.HalfWidth - InsideLine, Ball.Position.Z) };
        if (team?.GetClosestPlayer(place) is not { } taker) return;
        Ball.Stop();
        taker.StopAll(true);
        taker.SetPosition(place, useDefaultY: true);
        taker.SetAngle(place.Z > 0 ? 180 : 0);
        taker.GiveBall(Ball);
        Ball.BlockAut(false);
    }

    private void LetKeeperKick()
    {
        if (Ball.Owner is not SoccerPlayer { Type: FieldObjectType.Goalkeeper, IsLocked: false, Controller.IsReady: true } keeper) keeperTime = 0;
        else if ((keeperTime += Time.DeltaTime) >= KeeperWaits)
        {
            keeperTime = 0;
            keeper.ShootBall(new Vector3(Random.Range(10f, 30f) * -keeper.ParentTeam!.FieldSide.Attack(), 0, Random.Range(-30f, 30f)), false);
        }
    }

    // ---------------------------------------------------------------- by hand

    /// <summary>The user takes control of the home team, or gives it back to the computer.</summary>
    public void ToggleAiOnly()
    {
        if (testPlayer is not null) return; // he is alone, and already the user's
        AiOnly = !AiOnly;
        Teams[0].SetIsPlayerControlled(!AiOnly);
        if (!AiOnly)
        {
            SwitchPlayer();
            return;
        }
        TurnOffControlledPlayer();
        PlayerSelector.SetAnchor(null);
    }

    /// <summary>Gives the ball to the player who was clicked, also while the game is paused.</summary>
    private void GiveBallByClick()
    {
        if (!AiOnly || awaitsKickOff) return; // while the user controls a team, a click is a pass
        foreach (Touch touch in Input.Touches)
        {
            if (touch.Phase != TouchPhase.Began || World.Ui.Covers(touch.Position)) continue;
            ChangeBallOwner(Teams.SelectMany(team => team.Players).OfType<SoccerPlayer>().MinBy(Beside)!);

            float Beside(SoccerPlayer man)
            {
                Vector3 seen = Camera.WorldToScreen(man.Position);
                return Vector2.Distance(new Vector2(seen.X, seen.Y), touch.Position);
            }
        }
    }

    /// <summary>The new carrier's team gets a moment to look before it acts.</summary>
    public void ChangeBallOwner(SoccerPlayer to)
    {
        const float looksUp = 0.25f;
        (Ball.Owner as SoccerPlayer)?.StopAll(true);
        Ball.Owner?.GiveBall(null);
        Ball.Stop();
        to.StopAll(true);
        to.GiveBall(Ball, toHands: to.Type == FieldObjectType.Goalkeeper);
        (to.ParentTeam!.TeamAI as AiTestTeam)?.ActionCooldown(looksUp);
    }

    /// <summary>The user gets the player closest to the ball.</summary>
    public void SwitchPlayer()
    {
        if (AiOnly) return;
        SoccerPlayer? me = ControlledPlayer is { IsPlayerControlled: true } steered ? steered : null;
        SwitchControlledPlayer(Teams[0].GetClosestPlayer(Ball.Position, me), true, true);
    }

    /// <summary>Passes to the nearest team-mate ahead, into his run towards the goal. Passes straight ahead if there is none.</summary>
    public void PassToBest()
    {
        if (Ball.Owner is not SoccerPlayer { ParentTeam: { } team } owner) return;
        Vector3 from = owner.Position, ahead = owner.Object.Forward, goal = OtherTeam(team)!.Branka!.BrankarSpot with { Y = from.Y };
        Vector3? best = null;
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate is null || mate == owner || Vector3.Dot(ahead, mate.Position - from) <= 0) continue;
            if (!FootballMath.LineLineIntersection(out Vector3 meeting, from, ahead, mate.Position, goal - mate.Position)) continue;
            float way = Vector3.Distance(from, meeting), shorter = Mathx.InverseLerp(MinPassDistance, 50, way) / 4;
            Vector3 point = from + (meeting - from) * (1 - shorter);
            float distance = Vector3.Distance(from, point);
            if (distance is > MinPassDistance and < MaxPassDistance && !(best is { } known && Vector3.Distance(from, known) <= distance))
                best = point;
        }
        owner.PassBall(best ?? from + ahead * StraightPass);
    }
}
