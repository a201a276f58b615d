using System.Numerics;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Walls of dummies drive between the two: pass when the way is open. The stands move apart from success to success.</summary>
internal sealed class PassCareer3 : PassLevel
{
    public static readonly Needs Needs = new(Places: "start:2 walls", Zones: "stand:2");

    private const float Edge = 50, Apart = 5;

    private DummyRow[] walls = [];
    private GroundArrow arrow = null!;
    private bool handShows;

    protected override float Patience => 3;

    /// <summary>In line, then askew to one side and, ever farther, to the other.</summary>
    protected override Vector3 StandOf(int player)
    {
        int n = Game.ActualObjectives;
        float x = n == 1 ? -Apart : Apart * n;
        return base.StandOf(player) with { X = player == 0 ? x : -x };
    }

    protected override void Build()
    {
        base.Build();
        walls = [.. Spots("walls").Select(spot => new DummyRow(this, spot.At))];
        arrow = Arrow(default, Vector3.UnitZ * 8, GroundPictures.Aqua);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        foreach (DummyRow wall in walls)
            if (Taps) wall.Show(0); else wall.ShowSome(Random);
        Vector3 from = Passer.Position.Flat(), to = Receiver.Position.Flat();
        arrow.Object.Position = Vector3.Lerp(from, to, 0.25f);
        arrow.Object.Yaw = Mathx.YawOf(to - from);
        arrow.Object.SetActive(true);
    }

    protected override void Begin()
    {
        handShows = Taps;
        if (handShows) ShowHand(HandState.Tap, Receiver.Position);
    }

    protected override void Tick(float dt)
    {
        if (!Ball.HasOwner)
        {
            arrow.Object.SetActive(false);
            if (handShows) HideHand();
            handShows = false;
        }
        bool isOpen = true;
        foreach (DummyRow wall in walls)
        {
            wall.Drive(dt, Edge, Random);
            isOpen &= !wall.Covers(0);
        }
        arrow.Strength = isOpen ? 1 : 0.35f;
        base.Tick(dt);
    }
}
