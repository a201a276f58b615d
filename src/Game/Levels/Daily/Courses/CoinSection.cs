using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>
/// The way on is closed until all coins are taken. A plate above the end of the barriers counts them, without covering what is behind, and with every
/// coin one of the kerbs in front disappears.
/// </summary>
internal abstract class CoinSection : Obstacle
{
    protected const float Deep = 14;
    private const float PlateHeight = 4.6f; // the plates that count the coins
    private const float Aside = 0.78f; // their place, as a share of the way from the middle to the edge
    private const float KerbLength = 7.5f; // of the model
    private const float BeforeGate = 1.8f; // units from the kerb to the gate

    private readonly Gate gate;
    private readonly SceneObject[] plates, kerbs;

    protected CoinSection(DailyChallengePratcise level, Vector3 at, int total) : base(level, at)
    {
        Total = total;
        gate = Gate.Put(level, Half * 2, CourseRun.Foul);
        plates = [.. Enumerable.Range(0, total + 1).Select(taken =>
        {
            SceneObject plate = level.Object.AddChild("counter", Across(Deep, Half * Aside) + new Vector3(0, PlateHeight, 0));
            GroundMarks.Sign(plate, $"{taken}/{total}", default, isDone: taken == total);
            return plate;
        })];
        float share = Half * 2 / total;
        kerbs = [.. Enumerable.Range(0, total).Select(i =>
        {
            SceneObject kerb = Toys.Put(level.Object, "kerb", Across(Deep - BeforeGate, (i + 0.5f) * share - Half), 90, solid: false);
            kerb.LocalScale = new Vector3(share / KerbLength, 1, 1);
            return kerb;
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
        ShowCount();
        Level.Cheer(kerbs[Total - Taken].Position);
        if (Taken == Total) ObstacleState(fail: false); else SetCoin();
    }

    public override void ObstacleState(bool fail) => gate.GateDown();

    /// <summary>Hides the plate when the runner goes on, because it would be between him and the camera.</summary>
    public override void UpdateAll(float dt, Vector3 runner)
    {
        if (Taken == Total && runner.X > At.X + Deep - BeforeGate) plates[Total].SetActive(false);
    }

    private void ShowCount()
    {
        for (int i = 0; i < plates.Length; i++) plates[i].SetActive(i == Taken);
        for (int i = 0; i < kerbs.Length; i++) kerbs[i].SetActive(i < Total - Taken);
    }
}
