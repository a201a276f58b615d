namespace Corvane.Dravolin.Control;

/// <summary>Feints with the ball: when he may, how long they last, and before whom they count.</summary>
internal sealed class Tricks(NewPlayerController legs) : LegsPart(legs)
{
    private const int TrickCount = 5, DragBack = 2;
    /// <summary>From his middle to that of an opponent whom his trick beats: bodies keep more than two units between them.</summary>
    private const float BeatsWithin = 3.5f;

    /// <summary>From so far off a trick is meant for whoever stands in the way, and within so many seconds he is passed by it.</summary>
    private const float MeantWithin = 11, PassesWithin = 2;

    private bool isSpecialMove, hasTrickCooldown;
    /// <summary>As it began: whom it beats may be left behind before its end.</summary>
    private bool hadRival;
    /// <summary>Who stood in the way then, and where that led.</summary>
    private SoccerPlayer? barsWay;
    private Vector3 ledTo;
    private double began;
    private bool isTold;
    private float trickCooldownTimer;
    private int lastTrick;
    /// <summary>Degrees: the way on which the trick takes him.</summary>
    private float heading;
    public bool CanSpecialMove => !isSpecialMove && Player.CanSpecialMove;
    public bool IsSpecialMove => isSpecialMove;

    // ---------------------------------------------------------------- tricks

    public bool SpecialMoveAnim()
    {
        if (hasTrickCooldown || isSpecialMove) return false;
        isSpecialMove = true;
        hadRival = RivalIsNear;
        (ledTo, began, isTold) = (Legs.Transform.Forward, Time.Now, false);
        barsWay = Rivals?.Where(r => IsAhead(r) && Vector3.Distance(r.Position, Position) < MeantWithin)
            .MinBy(r => Vector3.DistanceSquared(r.Position, Position));
        do lastTrick = GetRandomTrick(lastTrick); while (lastTrick == DragBack && !MayTurnRound);
        heading = Mathx.YawOf(Legs.Transform.Forward) + (lastTrick == DragBack ? 180 : 0);
        Animator?.ResetTrigger(NewPlayerController.ForceStopId);
        Animator?.SetInteger(NewPlayerController.TrickNum, lastTrick);
        Animator?.SetTrigger(NewPlayerController.Trick);
        return true;
    }

    /// <summary>The user's man turns round with the ball only where the stick leads him back.</summary>
    private bool MayTurnRound => !Player.IsPlayerControlled
        || (Strides.IsSteered && Vector3.Dot(Strides.DesiredDir, Legs.Transform.Forward) < 0);

    /// <summary>The stick bends a trick that has begun: he comes out of it where he is led.</summary>
    public void Bend(Vector3 way)
    {
        const float turns = 420; // degrees a second
        if (!isSpecialMove || Game is not { IsMatch: true }) return;
        float most = turns * Time.DeltaTime, turn = Math.Clamp(Mathx.DeltaAngle(heading, Mathx.YawOf(way)), -most, most);
        heading += turn;
        Legs.Transform.Rotation = Mathx.Turn(turn) * Legs.Transform.Rotation;
    }

    /// <summary>Never the same twice in a row.</summary>
    private int GetRandomTrick(int last)
    {
        int next = Random.Range(0, TrickCount - 1);
        return next >= last ? next + 1 : next;
    }

    public void BreakOffTrick()
    {
        if (!isSpecialMove || Player.IsReleasing || Game is not { IsMatch: true }) return; // in a lesson the trick is the task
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

    /// <summary>A trick right in front of an opponent is worth telling.</summary>
    public void CountTrick()
    {
        if (Player.HasBall && (hadRival || RivalIsNear)) Tell();
    }

    /// <summary>In every frame: who has played it a few steps earlier, and has run past the man since, has beaten him no less.</summary>
    public void WatchWhomItBeats()
    {
        if (barsWay == null || isTold) return;
        if (!Player.HasBall || Time.Now - began > PassesWithin) barsWay = null;
        else if (!IsAhead(barsWay)) Tell();
    }

    private void Tell()
    {
        if (isTold || Player is not { IsPlayerControlled: true, ParentTeam: { } team }) return;
        isTold = true;
        Game?.TrickShown(team.TeamSide);
    }

    private bool IsAhead(SoccerPlayer rival) => Vector3.Dot(rival.Position - Position, ledTo) > 0;

    private IEnumerable<SoccerPlayer>? Rivals => Player.ParentTeam is { } team ? Game?.OtherTeam(team)?.Players.OfType<SoccerPlayer>() : null;

    private bool RivalIsNear => Rivals?.Any(rival => Vector3.DistanceSquared(rival.Position, Position) < BeatsWithin * BeatsWithin) == true;
}
