using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>The farther away a dummy is, the more it is worth. A dummy that was hit doesn't come back.</summary>
internal sealed class PanakShootingCareer : AimedKicks
{
    public static readonly Needs Needs = new(Places: "start", Numbers: "panaks nearest");

    private const float Apart = 7.5f; // units from dummy to dummy
    private const float Aside = 2.5f; // each may stand this much farther to the side than the one before
    private const float Knock = 50; // how hard a dummy is pushed over
    /// <summary>How far to the side of the dummy in front each one stands, so that its number isn't hidden behind that one's head.</summary>
    private const float SeenBeside = 3;
    // Dummies wear their number on the chest. Above the head it would hide those behind.
    private const float Chest = 2.1f; // height
    private const float BeforeIt = 1; // units in front of the dummy
    private const float SignWidth = 2.1f;
    private const float SignGrows = 0.3f; // from each dummy to the next, as numbers farther away look smaller
    private Dummy[] panaks = [];
    private SceneObject[] signs = [];
    private bool[] hit = [];

    protected override int Dearest => panaks.Length;
    protected override float Elevation => 8;
    protected override KickView View => new(18, 34, 30, 11);
    protected override bool CountsBalls => true;

    protected override void Build()
    {
        base.Build();
        panaks = [.. Enumerable.Range(1, (int)Number("panaks")).Select(points => new Dummy(this, "dummy-yellow", default, points, reach: 2))];
        hit = new bool[panaks.Length];
        signs = [.. panaks.Select(_ => Object.AddChild("points"))];
        for (int i = 0; i < signs.Length; i++) GroundMarks.Sign(signs[i], ZoneMark.Number(PointsEach * (i + 1)), default, width: SignWidth + SignGrows * i);
    }

    protected override void BeginRun()
    {
        base.BeginRun();
        Array.Clear(hit);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        if (Array.TrueForAll(hit, h => h)) Array.Clear(hit); // there are more balls than dummies, so all come back
        Vector3 ball = Ball.Position.Flat(), ahead = Mathx.Direction(Spot(UserPlaces).Yaw), right = Mathx.Direction(Spot(UserPlaces).Yaw + 90);
        float before = float.MaxValue;
        for (int i = 0; i < panaks.Length; i++)
        {
            signs[i].SetActive(!hit[i]);
            if (hit[i])
            {
                panaks[i].Hide();
                continue;
            }
            float most = Aside * (i + 1), aside;
            do aside = Random.Range(-most, most); while (MathF.Abs(aside - before) < SeenBeside);
            before = aside;
            Vector3 at = ball + ahead * (Number("nearest") + Apart * i) + right * aside;
            panaks[i].Stand(at, Mathx.YawOf(ball - at));
            signs[i].Position = at + (ball - at).Normalized() * BeforeIt + new Vector3(0, Chest, 0);
        }
    }

    protected override void Struck(PratciseCheckpoint zone)
    {
        int i = Array.FindIndex(panaks, p => p.Zone == zone);
        if (i < 0) return;
        panaks[i].Knock(Ball.Position - Ball.Movement.Body.Velocity * 0.1f, Knock);
        hit[i] = true;
        signs[i].SetActive(false);
    }

    public override bool HasLocalRefDistance(Vector3 ballPos, out float refDistance) =>
        FarthestOf(panaks.Select(p => p.Target.Object), ballPos, out refDistance);
}
