using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>
/// Barriers close the way on until all coins are taken. They sink a little with each coin, and a plate above their end counts the coins, without
/// covering what is behind.
/// </summary>
internal abstract class CoinSection : Obstacle
{
    protected const float Deep = 15;
    private const float PlateHeight = 4.6f; // the plates that count the coins
    private const float HidesPlate = 1.8f; // units before the barriers
    private const float Aside = 0.78f; // their place, as a share of the way from the middle to the edge

    private readonly Gate gate;
    private readonly SceneObject[] plates;

    protected CoinSection(DailyChallengePratcise level, Vector3 at, int total) : base(level, at)
    {
        Total = total;
        gate = Gate.Put(level, Half * 2, CourseRun.Foul, isClosed: true);
        plates = [.. Enumerable.Range(0, total + 1).Select(taken =>
        {
            SceneObject plate = level.Object.AddChild("counter", Across(Deep, Half * Aside) + new Vector3(0, PlateHeight, 0));
            GroundMarks.Sign(plate, $"{taken}/{total}", default, isDone: taken == total);
            return plate;
        })];
    }

    protected int Total { get; }
    protected int Taken { get; private set; }
    protected abstract bool IsCoin(PratciseCheckpoint zone);
    /// <summary>A coin was taken, and there are more.</summary>
    protected virtual void SetCoin() { }

    public override int MaxScore => Total * 100;
    public override bool Owns(PratciseCheckpoint zone) => gate.Owns(zone) || IsCoin(zone);

    public override void ResetAll()
    {
        Taken = 0;
        gate.Stand(At.X + Deep, At.Z - Half, At.Z + Half);
        ShowCount();
    }

    public override void UpdateObstacle()
    {
        Taken++;
        gate.Lower((float)Taken / Total);
        ShowCount();
        Level.Cheer(plates[Taken].Position);
        if (Taken == Total) ObstacleState(fail: false); else SetCoin();
    }

    public override void ObstacleState(bool fail) => gate.GateDown();

    /// <summary>Hides the plate when the runner goes on, because it would be between him and the camera.</summary>
    public override void UpdateAll(float dt, Vector3 runner)
    {
        if (Taken == Total && runner.X > At.X + Deep - HidesPlate) plates[Total].SetActive(false);
    }

    private void ShowCount()
    {
        for (int i = 0; i < plates.Length; i++) plates[i].SetActive(i == Taken);
    }
}
