using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Walls of dummies move between the two players: pass when the way is open. With each success the two are farther apart.</summary>
internal sealed class PassCareer3 : PassLevel
{
    public static readonly Needs Needs = new(Places: "start:2 walls", Zones: "stand:2");

    private const float Apart = 5;

    private GroundArrow arrow = null!;
    private bool handShows;

    protected override float Patience => 3;

    /// <summary>Opposite each other at first, then shifted to one side, and farther and farther to the other.</summary>
    protected override Vector3 StandOf(int player)
    {
        int n = Game.ActualObjectives;
        float x = n == 1 ? -Apart : Apart * n;
        return base.StandOf(player) with { X = player == 0 ? x : -x };
    }

    private protected override void Compose(Framing frame)
    {
        foreach (PratciseCheckpoint stand in Stands) frame.Add(stand);
    }

    protected override void Build()
    {
        base.Build();
        arrow = Arrow(default, Vector3.UnitZ * 8, GroundPictures.Aqua);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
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
        base.Tick(dt);
        bool isOpen = !Array.Exists(Walls, wall => wall.Covers(0));
        arrow.Strength = isOpen ? 1 : 0.35f;
    }
}
