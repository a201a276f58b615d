namespace Corvane.Dravolin.Control;

/// <summary>Feints with the ball: when a player may start one, how it moves him, and which opponents it beats.</summary>
internal sealed class Tricks(NewPlayerController legs) : LegsPart(legs)
{
    private const int TrickCount = 5, DragBack = 2;
    private const float BeatsWithin = 3.5f; // units between the middles of two players; their bodies alone keep more than two apart

    // A trick also counts when it is played early: against an opponent this near (units) who is then passed this soon (seconds).
    private const float MeantWithin = 11;
    private const float PassesWithin = 2;

    private bool isSpecialMove, hasTrickCooldown;
    private float trickCooldownTimer;
    private int lastTrick;
    private float heading; // degrees

    // How things stood when the trick began.
    private double began;
    private bool hadRival; // an opponent was near; he may be left behind before the trick ends
    private SoccerPlayer? rivalAhead;
    private Vector3 directionThen;

    private bool isCounted; // each trick counts once

    public bool CanSpecialMove => !isSpecialMove && Player.CanSpecialMove;
    public bool IsSpecialMove => isSpecialMove;

    // ---------------------------------------------------------------- tricks

    public bool SpecialMoveAnim()
    {
        if (hasTrickCooldown || isSpecialMove) return false;
        isSpecialMove = true;
        hadRival = RivalIsNear;
        (directionThen, began, isCounted) = (Legs.Transform.Forward, Time.Now, false);
        rivalAhead = Rivals?.Where(r => IsAhead(r) && Vector3.Distance(r.Position, Position) < MeantWithin)
            .MinBy(r => Vector3.DistanceSquared(r.Position, Position));
        do lastTrick = GetRandomTrick(lastTrick); while (lastTrick == DragBack && !MayTurnRound);
        heading = Mathx.YawOf(Legs.Transform.Forward) + (lastTrick == DragBack ? 180 : 0);
        Animator?.ResetTrigger(NewPlayerController.ForceStopId);
        Animator?.SetInteger(NewPlayerController.TrickNum, lastTrick);
        Animator?.SetTrigger(NewPlayerController.Trick);
        return true;
    }

    /// <summary>The user's player turns round in a trick only if the stick points backwards.</summary>
    private bool MayTurnRound => !Player.IsPlayerControlled
        || (Strides.IsSteered && Vector3.Dot(Strides.DesiredDir, Legs.Transform.Forward) < 0);

    /// <summary>Lets the stick bend a running trick, so that the player comes out of it where he is steered.</summary>
    public void Bend(Vector3 way)
    {
        const float turnRate = 420; // degrees a second
        if (!isSpecialMove || Game is not { IsMatch: true }) return;
        float most = turnRate * Time.DeltaTime, turn = Math.Clamp(Mathx.DeltaAngle(heading, Mathx.YawOf(way)), -most, most);
        heading += turn;
        Legs.Transform.Rotation = Mathx.Turn(turn) * Legs.Transform.Rotation;
    }

    /// <summary>Any trick but the last one.</summary>
    private int GetRandomTrick(int last)
    {
        int next = Random.Range(0, TrickCount - 1);
        return next >= last ? next + 1 : next;
    }

    public void BreakOffTrick()
    {
        if (!isSpecialMove || Player.IsReleasing || Game is not { IsMatch: true }) return; // in a lesson the trick itself is the task
        Animator?.SetTrigger(NewPlayerController.EndTrick);
        StopTrick();
        Player.SafeUnlock();
    }

    public void StopTrick()
    {
        if (isSpecialMove)
        {
            isSpecialMove = false;
            hasTrickCooldown |= Game is { IsMatch: true };
        }
        trickCooldownTimer = 0;
    }

    public void HandleTrickCooldown()
    {
        if (!hasTrickCooldown) return;
        trickCooldownTimer += Time.DeltaTime;
        hasTrickCooldown = trickCooldownTimer < Core.TrickCooldown;
    }

    /// <summary>The clip has reached its trick: it counts if an opponent is or was near.</summary>
    public void CountTrick()
    {
        if (Player.HasBall && (hadRival || RivalIsNear)) ReportTrick();
    }

    /// <summary>Called every frame: a trick that was played some steps before an opponent counts once the player has run past him.</summary>
    public void WatchRivalAhead()
    {
        if (rivalAhead == null || isCounted) return;
        if (!Player.HasBall || Time.Now - began > PassesWithin) rivalAhead = null;
        else if (!IsAhead(rivalAhead)) ReportTrick();
    }

    private void ReportTrick()
    {
        if (isCounted || Player is not { IsPlayerControlled: true, ParentTeam: { } team }) return;
        isCounted = true;
        Game?.TrickShown(team.TeamSide);
    }

    private bool IsAhead(SoccerPlayer rival) => Vector3.Dot(rival.Position - Position, directionThen) > 0;

    private IEnumerable<SoccerPlayer>? Rivals => Player.ParentTeam is { } team ? Game?.OtherTeam(team)?.Players.OfType<SoccerPlayer>() : null;

    private bool RivalIsNear => Rivals?.Any(rival => Vector3.DistanceSquared(rival.Position, Position) < BeatsWithin * BeatsWithin) == true;
}
