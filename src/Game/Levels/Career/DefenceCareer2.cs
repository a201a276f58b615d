using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>
/// Two attackers against two defenders. A carrier under pressure passes, once unless the level file says otherwise, so his partner must be watched,
/// too. The file also says what the user may do: chase, slide or both.
/// </summary>
internal sealed class DefenceCareer2 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2 rivals:2", Zones: "danger");

    private const float Spread = 8; // units by which players stray from their starting places
    private const float BesideMiddle = 15; // attackers run this far to either side of the middle
    private const float Pressed = 10; // a defender this close makes the carrier pass
    private const float FarEnough = 20; // shortest pass
    private const float PassAhead = 10; // passes go this far in front of the receiver
    private const float ShotPower = 0.8f;
    private const float LowShot = 0.5f; // heights and width of the area of the goal that shots aim at
    private const float HighShot = 3;
    private const float ShotAside = 7.5f;
    /// <summary>Slightly slower, so that a defender can still catch somebody who has passed him. The level file can change it.</summary>
    private const float Pace = 0.97f;
    private const float Beside = 2; // how much of the red field is in the picture
    private const float Threatened = 24; // once the ball is this close to it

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
        if (Ball.Owner is SoccerPlayer { IsPlayerControlled: false } carrier && Game.ControlledPlayer is { } me) slide.Watch(me, carrier);
        if (Ball.Owner?.ParentTeam == TeamA) Success();
    }

    /// <summary>The defender whom the user doesn't control stays with his opponent.</summary>
    private void Defend(SoccerPlayer defender, SoccerPlayer attacker)
    {
        if (attacker.HasBall) defender.SetFocusTarget(attacker, indicators: false);
        else defender.MoveAndChangeState(!Ball.HasOwner && Ball.HriskoHit ? Ball.Position : attacker.Position, allowSprint: false);
    }

    /// <summary>Films the attackers, and soon also the field they must not reach. Until then everybody is larger without it.</summary>
    private protected override void Compose(Framing frame)
    {
        foreach (SoccerPlayer attacker in Rivals) frame.Add(attacker.Position);
        PratciseCheckpoint danger = Zone("danger");
        float edge = danger.Position.X + danger.Size.X / 2;
        if (Ball.Position.X - edge < Threatened) frame.Add(danger.Nearest(Ball.Position) with { X = edge - Beside });
    }

    /// <summary>Decides what one of the two opponents does now.</summary>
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

    /// <summary>A defender is near, and not behind him.</summary>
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

    /// <summary>He shoots before the attempt fails, because after that he would celebrate instead.</summary>
    private void Score(SoccerPlayer attacker)
    {
        Vector3 goes = new(-PitchMeasures.HalfLength, Random.Range(LowShot, HighShot), Random.Range(-ShotAside, ShotAside));
        if (attacker.CanShoot) attacker.ShootAtGoal(goes, PhysicsBallMovement.KickSpeed(ShotPower), ShotPower);
        Fail(Zone("danger"), Why.Through);
    }

    /// <summary>After a failure the attackers play on, up to their shot.</summary>
    protected override void StopPlayers()
    {
        foreach (SoccerPlayer player in Mates) player.StopMovement();
        if (Ball.Owner?.ParentTeam == TeamA)
            foreach (SoccerPlayer player in Rivals) player.StopMovement();
    }
}
