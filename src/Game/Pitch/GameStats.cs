namespace Corvane.Dravolin.Pitch;

public enum GameStatType
{
    Unknown = 0, Pass = 1, Shot = 2, Tackle = 3, SlideTackle = 4, Distance = 5, TrickTackle = 6, Trick = 7, Aut = 8, Corner = 9,
}

/// <summary>The counters of both sides, fed by the ball and the restarts. Side 0 is home, 1 away.</summary>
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
    /// <summary>The side whose goalkeeper the last shot has bounced off.</summary>
    private int? metKeeperOf;
    /// <summary>The side whose post or bar it has met.</summary>
    private int? metFrameOf;

    protected override void Awake() => One.Value ??= this;

    public GameTeamStats Stats(int side) => side == 0 ? homeStats : awayStats;

    // ---------------------------------------------------------------- possession, in real time

    public void StartLogging() => logPosessionStart = Time.UnscaledNow;

    /// <summary>Play goes on with a ball that is under way: it still belongs to who has kicked it.</summary>
    public void StartLogging(BallOwner? lastToTouch)
    {
        StartLogging();
        if (!hasPosession && lastToTouch != null) (hasPosession, currentPosession) = (true, (int)lastToTouch.TeamSide);
    }

    public void StopLogging()
    {
        AddPosession();
        hasPosession = false;
        EndRebound(); // the whistle comes before anybody has it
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
        if (metKeeperOf == null && owner is { Type: FieldObjectType.Goalkeeper }) // picked up at a shooter's feet, say
            ShotOnTarget((int)owner.TeamSide, keeperSave: true);
        EndRebound();
        shotStarted = false; // whoever blocked it: it has reached neither goalkeeper nor goal line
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

    public void ShotStart(int side) => (shotStarted, shotSide, metKeeperOf, metFrameOf) = (true, side, null, null);

    /// <summary>He did not hold it, but his body stopped it: that is a save, unless it goes in all the same.</summary>
    public void ShotMetKeeper(int goalSide)
    {
        if (shotStarted) metKeeperOf = goalSide;
    }

    /// <summary>It was a shot, also if it comes back into play.</summary>
    public void ShotMetFrame(int goalSide)
    {
        if (shotStarted) metFrameOf = goalSide;
    }

    /// <summary>Counts a shot as saved, or as one at the frame, once nobody has scored from its rebound.</summary>
    private void EndRebound()
    {
        if (metKeeperOf is { } saved) ShotOnTarget(saved, keeperSave: true);
        else if (metFrameOf is { } missed) EndShot(missed, onTarget: false);
    }

    /// <param name="goalSide">Whose goal it was aimed at; a shot towards the own goal counts for nobody.</param>
    public void ShotOnTarget(int goalSide, bool keeperSave)
    {
        if (EndShot(goalSide, onTarget: true) && keeperSave) Stats(goalSide).GkSave();
    }

    /// <summary>The ball that went behind the goal last was a shot at it.</summary>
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
        (shotStarted, metKeeperOf, metFrameOf) = (false, null, null);
        return counts;
    }

    public void Corner(int side) => Stats(side).Corner();
    public void ThrowIn(int side) => Stats(side).ThrowIn();
    public void Tackle(int side) => Stats(side).Tackle();
}

/// <summary>One side's counters.</summary>
public sealed class GameTeamStats(int side)
{
    /// <summary>Side, kind, whether it succeeded.</summary>
    public static event Action<int, GameStatType, bool>? StatUpdated;

    private int shotsOffTarget;

    public int Side { get; } = side;
    /// <summary>Seconds.</summary>
    public float GetPossessionTotal { get; private set; }
    public int GetShotsTotal { get; private set; }
    public int GetShotsOnTargetTotal => GetShotsTotal - shotsOffTarget;
    public int GetPassesTotal { get; private set; }
    public int GetPassesCompleted { get; private set; }
    public int GetGkSavesTotal { get; private set; }
    public int GetCornersTotal { get; private set; }
    public int GetThrowInsTotal { get; private set; }
    public int Tackles { get; private set; }

    /// <summary>All counters in a fixed order, to write them down and count on from there.</summary>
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
