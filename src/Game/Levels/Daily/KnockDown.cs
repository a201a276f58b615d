using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Windows;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Things to knock over. A kick is judged when everything lies still, or has rocked for long enough.</summary>
internal abstract class KnockDown : KickRun
{
    private const int UsualKicks = 5;
    private const float Earliest = 1.5f;
    private const float Touches = 2; // units between the middles of the ball and of a target that it knocks over

    private int down, downInRun, told;
    private PratciseScoreText? points;
    private Vector3 toldAt;

    protected Target[] Targets { get; set; } = [];
    /// <summary>The number of the current kick, from 1.</summary>
    protected int Kicks { get; private set; }
    /// <summary>How many kicks the user has.</summary>
    protected int MaxNumberOfResets { get; private set; } = UsualKicks;

    /// <summary>Seconds after which the level no longer waits for the last target to lie still.</summary>
    protected abstract float Patience { get; }
    protected abstract int NextPoints();
    /// <summary>Puts all targets up again.</summary>
    protected abstract void ResetTargets();

    protected override bool AlwaysGoesOn => true;
    protected override float Elevation => 0;
    protected bool AllAreDown => downInRun >= Targets.Length;

    public override IEnumerable<Vector3> KickTargets => Targets
        .Where(t => t is { IsMarked: false, Object.Active: true }).Select(t => t.Object.Position + Vector3.UnitY);
    public override bool Hits(Vector3 place) => KickTargets.Any(t => Vector3.Distance(t, place) < Touches);

    protected override void Build()
    {
        base.Build();
        if (Game.ChallengeDef is { NumAttempts: > 0 and var kicks }) MaxNumberOfResets = kicks;
    }

    protected override void BeginRun()
    {
        Kicks = downInRun = 0;
        if (ChallengeType != LevelChallengeType.Score) ResetTargets();
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        down = 0;
        Kicks++;
        if (ChallengeType == LevelChallengeType.Score) ResetTargets();
        else
            foreach (Target target in Targets)
                if (target.IsMarked) target.Object.SetActive(false);
    }

    public override void UpdateCounter(Vector3 position)
    {
        if (BlockAll) return;
        int won = NextPoints();
        downInRun++;
        if (ChallengeType == LevelChallengeType.Score) Book.Score += won;
        Tell(position, ChallengeType == LevelChallengeType.Score ? won : 1);
        ShowBook();
        Game.Sound(SoundType.PratciseCheckpoint);
        if (++down == Targets.Length) Marvel(position);
    }

    /// <summary>Targets that fall together share one number that grows, because ten overlapping ones couldn't be read.</summary>
    private void Tell(Vector3 position, int more)
    {
        const float one = 80, several = 144; // sizes of the number
        bool isMore = points.Alive() is { IsNew: true };
        if (isMore) points!.Object.Destroy();
        (told, toldAt) = isMore ? (told + more, toldAt) : (more, position);
        points = Game.CreateScoreText(toldAt, told, Good, isMore ? several : one);
    }

    protected override void BallLeft(BallExit exit) { }

    protected override void TimeUp()
    {
        if (AllAreDown) Success(); else Fail(Why.Time);
    }

    protected override void Fly()
    {
        if (SinceKick <= Earliest || (SinceKick <= Patience && Array.Exists(Targets, t => t.IsMoving))) return;
        Judge();
    }

    protected virtual void Judge()
    {
        Book.Objectives++; // where attempts count, fewer kicks are better
        bool last = Kicks >= MaxNumberOfResets;
        switch (ChallengeType)
        {
            case LevelChallengeType.Score:
                EndOrGoOn(last);
                break;
            case LevelChallengeType.Time:
                if (AllAreDown) Win(); else NextKick();
                break;
            default:
                if (AllAreDown) Win();
                else if (last) Lose();
                else EndOrGoOn(false);
                break;
        }
    }

    private void EndOrGoOn(bool last)
    {
        if (last) EndRun();
        Success(checkpoint: !last);
        if (!last && !BlockAll) NextKick();
    }

    private void Win()
    {
        EndRun();
        Success();
    }

    private void Lose()
    {
        EndRun();
        Fail(Why.Rest);
    }
}
