/*
 * Puts two rows of panes across the goal and shows one at a time: the first while no objective is
 * reached, the later one after that. Place marks one pane of the shown row and keeps its zone in
 * target, and Entered compares the zone the ball touches with it. BallLeft fails only balls that
 * leave without a goal.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Shoot into the yellow part of the goal. A ball in a red part is a miss.</summary>
internal sealed class ShootingCareer2 : AimedShot
{
    public static readonly Needs Needs = new(Places: "start first:2 later:3", Numbers: "height");

    private const float Mouth = 21;

    private Pane[] first = [], later = [];
    private PratciseCheckpoint? target;

    protected override void Build()
    {
        base.Build();
        (first, later) = (Divide("first"), Divide("later"));

        Pane[] Divide(string name)
        {
            // Panes share the mouth equally, less 0.4 each: two places give 10.1, three give 6.6.
            LevelPlace[] spots = Spots(name);
            return [.. spots.Select(spot => new Pane(this, name, spot.At, new Vector2(Mouth / spots.Length - 0.4f, Number("height"))))];
        }
    }

    protected override void Place(bool first)
    {
        int k = Game.ActualObjectives;
        StandAt(DrawSpot(), RightGoal with { Z = k switch { 2 => 5, 1 => -5, _ => 0 } });
        Game.GameControls.SetShootMaxPower(k > 0 ? 1 : Game.IsSwipe ? 0.8f : 0.9f);
        Ball.Movement.SetShotHeightLerpValues(k > 0 ? 0 : 5, k > 0 ? 3 : 6);
        SetCheckpoints(this.first, k == 0, k);
        SetCheckpoints(later, k > 0, k);
    }

    private void SetCheckpoints(Pane[] panes, bool there, int number)
    {
        for (int i = 0; i < panes.Length; i++)
        {
            panes[i].Appear(there);
            // The number wraps round the row: with three panes, 2 marks index 2 and 3 marks index
            // 0.
            bool isNext = i == number % panes.Length;
            panes[i].Look = isNext ? ZoneState.Next : ZoneState.Danger;
            // The hidden row has a next pane too, which must not replace the target.
            if (there && isNext) target = panes[i].Zone;
        }
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object) return;
        if (zone == target) Success(); else Fail(Why.Red);
    }

    /// <summary>If it is a goal, the part that was hit decides.</summary>
    protected override void BallLeft(BallExit exit)
    {
        if (exit != BallExit.Goal) Fail(Why.Wide);
    }
}
