/*
 * Lets the user shoot balls at numbered discs, each worth PointsEach times its IntData. The flags
 * in hit belong to the discs by index: Struck sets them, Place shows or hides the discs by them,
 * and BeginRun clears them.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Discs on a shooting range, behind boxes that are only in the way. A disc that was hit disappears.</summary>
internal sealed class ShootingRangeCareer : AimedKicks
{
    public static readonly Needs Needs = new(Places: "start boxes", Zones: "targets");

    private const float SignAbove = 3;

    private PratciseCheckpoint[] discs = [];
    private Target[] boxes = [];
    private bool[] hit = [];

    /// <summary>
    /// Needs at least one disc, as Max throws on an empty array.
    /// </summary>
    protected override int Dearest => discs.Max(d => d.IntData);
    protected override float Elevation => 10;
    protected override bool CountsBalls => true;

    protected override void Build()
    {
        base.Build();
        discs = Zones("targets");
        hit = new bool[discs.Length];
        foreach (PratciseCheckpoint disc in discs)
        {
            float middle = disc.Height / 2;
            Toys.Put(disc.Object, "target", new Vector3(0, middle, 0), Spot(UserPlaces).Yaw + 180, solid: false);
            GroundMarks.Sign(disc.Object, ZoneMark.Number(PointsEach * disc.IntData), new Vector3(0, middle + SignAbove, 0), width: 3.6f);
        }
        boxes = [.. Spots("boxes").Select(b => Target.Put(this, "box", b.At, b.Yaw))];
    }

    protected override void BeginRun()
    {
        base.BeginRun();
        Array.Clear(hit);
        LevelPlace[] places = Spots("boxes");
        // The boxes were made from the same list in the same order, so the indices match.
        for (int i = 0; i < boxes.Length; i++) boxes[i].SetDefaultPos(places[i].At, places[i].Yaw);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        // Once all are hit they come back, or the next ball would have nothing to hit.
        if (Array.TrueForAll(hit, h => h)) Array.Clear(hit);
        for (int i = 0; i < discs.Length; i++) discs[i].Object.SetActive(!hit[i]);
    }

    protected override void Struck(PratciseCheckpoint zone)
    {
        // Place reads this flag, which keeps the disc hidden for the following balls.
        hit[Array.IndexOf(discs, zone)] = true;
        zone.Object.SetActive(false);
    }
}
