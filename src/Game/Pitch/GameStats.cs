namespace Corvane.Dravolin.Pitch;

public enum GameStatType
{
    Unknown = 0, Pass = 1, Shot = 2, Tackle = 3, SlideTackle = 4, Distance = 5, TrickTackle = 6, Trick = 7, Aut = 8, Corner = 9,
}

/// <summary>Statistics of both sides, counted by the ball and the restarts. Side 0 is home, 1 away.</summary>
public sealed class GameStats : Component
{
    private static readonly Sole<GameStats> One = new();
    public static GameStats? Instance => One.Value;

    private readonly GameTeamStats homeStats = new(0), awayStats = new(1);

    private double logPosessionStart;
    private int currentPosession;
    private bool hasPosession;
    private bool shotStarted, passStarted;
    private int shotSide, passSide;
    /// <summary>The side whose goalkeeper the last shot bounced off.</summary>
    private int? metKeeperOf;
    /// <summary>The side whose post, bar or outfield player the last shot hit.</summary>
    private int? stoppedBy;

    protected override void Awake() => One.Value ??= this;

    public GameTeamStats Stats(int side) => side == 0 ? homeStats : awayStats;

    // ---------------------------------------------------------------- possession, in real time

    public void StartLogging() => logPosessionStart = Time.UnscaledNow;

    /// <summary>Play resumes while the ball is on its way: possession stays with the player who kicked it.</summary>
    public void StartLogging(BallOwner? lastToTouch)
    {
        StartLogging();
        if (!hasPosession && lastToTouch != null) (hasPosession, currentPosession) = (true, (int)lastToTouch.TeamSide);
    }

    public void StopLogging()
    {
        AddPosession();
        hasPosession = false;
        EndRebound(); // play stopped before anybody got the ball
    }

    private void AddPosession()
    {
        if (hasPosession) Stats(currentPosession).Possession((float)(Time.UnscaledNow - logPosessionStart));
    }

    public void AddPossessionOnPause()
    {
        if (!hasPosession) return;
        AddPosession();
        StartLogging();
    }

    public void UpdatePosession(BallOwner? owner)
    {
        if (owner != null)
        {
            int side = (int)owner.TeamSide;
            PassFinished(side);
            if (!hasPosession) StartLogging();
            else if (side != currentPosession) AddPossessionOnPause();
            (hasPosession, currentPosession) = (true, side);
        }
        if (metKeeperOf == null && owner is { Type: FieldObjectType.Goalkeeper }) // for example when he picks the ball up at a striker's feet
            ShotOnTarget((int)owner.TeamSide, keeperSave: true);
        EndRebound();
        shotStarted = false; // somebody took the ball on its way
    }

    // ---------------------------------------------------------------- passes and shots

    public void PassStart(int side) => (passStarted, passSide) = (true, side);

    public void PassFinished(int side)
    {
        if (!passStarted) return;
        passStarted = false;
        Stats(passSide).Pass(side == passSide);
    }

    public void ResetPassFlag() => passStarted = false;

    public void ShotStart(int side) => (shotStarted, shotSide, metKeeperOf, stoppedBy) = (true, side, null, null);

    /// <summary>The keeper stopped the shot without holding it. That counts as a save, unless it still goes in.</summary>
    public void ShotMetKeeper(int goalSide)
    {
        if (shotStarted) metKeeperOf = goalSide;
    }

    /// <summary>A ball off the frame or a defender was a shot, even if it comes back into play.</summary>
    public void ShotStopped(int goalSide)
    {
        if (shotStarted) stoppedBy = goalSide;
    }

    /// <summary>Once nobody has scored from the rebound, the shot counts as saved, or as off target if something else stopped it.</summary>
    private void EndRebound()
    {
        if (metKeeperOf is { } saved) ShotOnTarget(saved, keeperSave: true);
        else if (stoppedBy is { } missed) EndShot(missed, onTarget: false);
    }

    /// <param name="goalSide">The side whose goal it was. A shot at the own goal doesn't count.</param>
    public void ShotOnTarget(int goalSide, bool keeperSave)
    {
        if (EndShot(goalSide, onTarget: true) && keeperSave) Stats(goalSide).GkSave();
    }

    /// <summary>The last ball that went out behind the goal was a shot at it.</summary>
    public bool HasMissed { get; private set; }

    public void ShotOffTarget(int goalSide)
    {
        bool isSaved = metKeeperOf == goalSide;
        HasMissed = !isSaved && EndShot(goalSide, onTarget: false);
        if (isSaved) ShotOnTarget(goalSide, keeperSave: true);
    }

    private bool EndShot(int goalSide, bool onTarget)
    {
        bool counts = shotStarted && goalSide != shotSide;
        if (counts) Stats(shotSide).Shot(onTarget);
        (shotStarted, metKeeperOf, stoppedBy) = (false, null, null);
        return counts;
    }

    public void Corner(int side) => Stats(side).Corner();
    public void ThrowIn(int side) => Stats(side).ThrowIn();
    public void Tackle(int side) => Stats(side).Tackle();
}

/// <summary>One side's counters.</summary>
public sealed class GameTeamStats(int side)
{
    /// <summary>Arguments: side, kind, success.</summary>
    public static event Action<int, GameStatType, bool>? StatUpdated;

    private int shotsOffTarget;

    public int Side { get; } = side;
    public float GetPossessionTotal { get; private set; }
    public int GetShotsTotal { get; private set; }
    public int GetShotsOnTargetTotal => GetShotsTotal - shotsOffTarget;
    public int GetPassesTotal { get; private set; }
    public int GetPassesCompleted { get; private set; }
    public int GetGkSavesTotal { get; private set; }
    public int GetCornersTotal { get; private set; }
    public int GetThrowInsTotal { get; private set; }
    public int Tackles { get; private set; }

    /// <summary>All counters in a fixed order, for saving and restoring a match.</summary>
    internal float[] Figures
    {
        get =>
        [
            GetPossessionTotal, GetShotsTotal, shotsOffTarget, GetPassesTotal, GetPassesCompleted,
            GetGkSavesTotal, GetCornersTotal, GetThrowInsTotal, Tackles,
        ];
        set
        {
            GetPossessionTotal = value[0];
            int[] counts = [.. value.Select(v => (int)v)];
            (GetShotsTotal, shotsOffTarget, GetPassesTotal, GetPassesCompleted) = (counts[1], counts[2], counts[3], counts[4]);
            (GetGkSavesTotal, GetCornersTotal, GetThrowInsTotal, Tackles) = (counts[5], counts[6], counts[7], counts[8]);
        }
    }

    public void Possession(float seconds) => GetPossessionTotal += seconds;

    public void Pass(bool completed)
    {
        GetPassesTotal++;
        if (completed) GetPassesCompleted++;
        StatUpdated?.Invoke(Side, GameStatType.Pass, completed);
    }

    public void Shot(bool onTarget)
    {
        GetShotsTotal++;
        if (!onTarget) shotsOffTarget++;
        StatUpdated?.Invoke(Side, GameStatType.Shot, onTarget);
    }

    public void GkSave() => GetGkSavesTotal++;
    public void Corner() => GetCornersTotal++;
    public void ThrowIn() => GetThrowInsTotal++;
    public void Tackle() => Tackles++;
}
