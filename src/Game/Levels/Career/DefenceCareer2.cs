using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>
/// Two attackers, two defenders. Whoever has the ball passes when he is pressed, once unless the file says otherwise: his partner
/// must be watched as well. What the user may do stands in the file: hunt, slide, or both.
/// </summary>
internal sealed class DefenceCareer2 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2 rivals:2", Zones: "danger");

    private const float Spread = 8, BesideMiddle = 15;
    private const float Pressed = 10, FarEnough = 20, PassAhead = 10;
    private const float ShotPower = 0.8f, LowShot = 0.5f, HighShot = 3, ShotAside = 7.5f;
    /// <summary>A hair slower: whoever was passed by may still catch him. A file may say otherwise.</summary>
    private const float Pace = 0.97f;
    /// <summary>So much of the red field is seen, once the ball is near it.</summary>
    private const float Beside = 2, Threatened = 24;

    private readonly SlideHelp slide = new();
    private int passes;

    protected override void Place(bool first)
    {
        foreach (SoccerPlayer player in (ReadOnlySpan<SoccerPlayer>)[.. Mates, .. Rivals])
            player.SetPosition(player.Position + new Vector3(Random.Range(-Spread, Spread), 0, Random.Range(-Spread, Spread)), useDefaultY: true);
        passes = 0;
        foreach (SoccerPlayer attacker in Rivals) attacker.Controller.SetMaxSpeed(Number("pace", Pace));
        Rivals[0].GiveBall(Ball);
        HandOver(Me);
    }

    protected override void Tick(float dt)
    {
        for (int i = 0; i < 2; i++)
        {
            bool helps = !Mates[i].IsPlayerControlled;
            Mates[i].Controller.SetMaxSpeed(helps ? Number("matePace", 1) : 1);
            if (helps && !Mates[i].HasBall) Defend(Mates[i], Rivals[i]);
        }
        for (int i = 0; i < 2; i++) EnemyController(i);
        if (Number("reach", 0) is > 0 and var reach && Game.ControlledPlayer is { } hunter) TackleReach.Watch(Game, hunter, Layout.Can, reach);
        if (Ball.Owner is SoccerPlayer { IsPlayerControlled: false } carrier && Game.ControlledPlayer is { } me) slide.Watch(me, carrier);
        if (Ball.Owner?.ParentTeam == TeamA) Success();
    }

    /// <summary>The one whom the user does not steer keeps to his man.</summary>
    private void Defend(SoccerPlayer defender, SoccerPlayer attacker)
    {
        if (attacker.HasBall) defender.SetFocusTarget(attacker, indicators: false);
        else defender.MoveAndChangeState(!Ball.HasOwner && Ball.HriskoHit ? Ball.Position : attacker.Position, allowSprint: false);
    }

    /// <summary>The attackers, and soon where they must not get to: until then all of them are larger without it.</summary>
    private protected override void Compose(Framing frame)
    {
        foreach (SoccerPlayer attacker in Rivals) frame.Add(attacker.Position);
        PratciseCheckpoint danger = Zone("danger");
        float edge = danger.Position.X + danger.Size.X / 2;
        if (Ball.Position.X - edge < Threatened) frame.Add(danger.Nearest(Ball.Position) with { X = edge - Beside });
    }

    /// <summary>What one of the two opponents does now.</summary>
    private void EnemyController(int i)
    {
        SoccerPlayer attacker = Rivals[i], partner = Rivals[1 - i];
        if (!Ball.HasOwner) attacker.MoveAndChangeState(Ball.Position, allowSprint: false);
        else if (!attacker.IsPasee)
            attacker.MoveAndChangeState(Zone("danger").Position + new Vector3(0, 0, i == 0 ? BesideMiddle : -BesideMiddle), allowSprint: false);
        if (!attacker.HasBall) return;
        if (Zone("danger").Holds(attacker)) Score(attacker);
        else if (passes < Number("passes", 1) && IsPressed(attacker) && !attacker.IsLocked
            && Vector3.Distance(attacker.Position, partner.Position) > FarEnough)
        {
            attacker.PassBall(partner, true, partner.Position + partner.Object.Forward * PassAhead);
            passes++;
        }
    }

    /// <summary>Somebody is near, and not behind him.</summary>
    private bool IsPressed(SoccerPlayer attacker)
    {
        bool isNear = false, isAhead = false;
        foreach (SoccerPlayer defender in Mates)
        {
            isNear |= Vector3.Distance(defender.Position, attacker.Position) < Pressed;
            isAhead |= attacker.Position.X - defender.Position.X is >= -3 and <= 5;
        }
        return isNear && isAhead;
    }

    /// <summary>The shot first: whoever has begun one does not let go of the ball to rejoice.</summary>
    private void Score(SoccerPlayer attacker)
    {
        Vector3 goes = new(-PitchMeasures.HalfLength, Random.Range(LowShot, HighShot), Random.Range(-ShotAside, ShotAside));
        if (attacker.CanShoot) attacker.ShootAtGoal(goes, PhysicsBallMovement.KickSpeed(ShotPower), ShotPower);
        Fail(Zone("danger"), Why.Through);
    }

    /// <summary>After a failure the attackers play on, to their shot.</summary>
    protected override void StopPlayers()
    {
        foreach (SoccerPlayer player in Mates) player.StopMovement();
        if (Ball.Owner?.ParentTeam == TeamA)
            foreach (SoccerPlayer player in Rivals) player.StopMovement();
    }
}
