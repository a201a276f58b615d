/*
 * Covers the goal with panes and gives each ball a fixed time to put some of them out. Panes and
 * isOut share one index, counted row by row; Entered sets the flags, Show turns them into looks,
 * and BeginRun clears them. Fly brings the next ball when the time is over, or fails the run after
 * the last one.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>The goal is a chequerboard of four columns. A field that is hit goes out together with its neighbours.</summary>
internal sealed class TargetShootCareer4 : KickRun
{
    public static readonly Needs Needs = new(Places: "start");

    private const int Columns = 4;
    private const float EachKick = 2.5f; // seconds
    private const float Frame = 0.5f; // units that the panes leave free around them

    private Pane[] panes = [];
    private bool[] isOut = [];
    private Sparkles sparkles = null!;
    /// <summary>
    /// Place counts it up, so it is 1 while the first ball is in play.
    /// </summary>
    private int kicks;

    private bool EverythingIsHit => Array.TrueForAll(isOut, o => o);

    protected override float Elevation => 15;
    protected override bool HasPenalties => true;
    protected override bool AlwaysGoesOn => true;

    protected override void Build()
    {
        int rows = (int)Number("rows");
        Vector2 size = new((PitchMeasures.GoalHalfWidth * 2 - Frame) / Columns, (PitchMeasures.GoalHeight - Frame) / rows);
        // Rows come first, so the index is row * Columns + column, on which Entered relies. The
        // columns lie at -1.5, -0.5, 0.5 and 1.5 widths from the middle.
        panes = [.. from row in Enumerable.Range(0, rows) from column in Enumerable.Range(0, Columns)
            let foot = new Vector3(PitchMeasures.HalfLength - 1, row * size.Y + Frame / 2, (column - (Columns - 1) / 2f) * size.X)
            select new Pane(this, "field", foot, size - new Vector2(0.2f))];
        isOut = new bool[panes.Length];
        sparkles = new Sparkles(Object);
        base.Build();
    }

    protected override void BeginRun()
    {
        kicks = 0;
        Array.Clear(isOut);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        kicks++;
        Show();
    }

    private void Show()
    {
        for (int i = 0; i < panes.Length; i++)
            (panes[i].Look, panes[i].Zone.IntData) = isOut[i] ? (ZoneState.Done, 0) : (ZoneState.Next, 1);
    }

    public override void Next()
    {
        if (Kick.Kicked()) Book.Objectives++;
    }

    protected override void Fly()
    {
        if (SinceKick < EachKick) return;
        // Without a clock the number of balls is limited, and this was the last one with fields
        // still left.
        if (!IsTimed && kicks == Game.NumAttempts)
        {
            EndRun();
            Fail(Why.Rest);
            return;
        }
        Success(checkpoint: true);
        if (!BlockAll) NextKick();
    }

    /// <summary>
    /// A ball that goes out ends nothing, as Fly waits for EachKick anyway.
    /// </summary>
    protected override void BallLeft(BallExit exit) { }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        int at = Array.FindIndex(panes, p => p.Zone == zone);
        // The test for a negative index has to come before isOut[at] is read.
        if (who != Ball.Object || !Kick.HasLeft || at < 0 || isOut[at]) return;
        int column = at % Columns;
        Put(at);
        Put(at - Columns);
        Put(at + Columns);
        // Field 4 begins the second row, so field 3 at the end of the first must not put it out.
        // Field 5 puts out 5, 1, 9, 4 and 6 if there are three rows.
        if (column > 0) Put(at - 1);
        if (column < Columns - 1) Put(at + 1);
        Show();
        sparkles.Burst(zone.Position + new Vector3(0, zone.Height / 2, 0), 4, 90);
        Game.Sound(SoundType.PratciseCheckpoint);
        if (!EverythingIsHit) return;
        EndRun();
        Success();

        void Put(int i)
        {
            // Drops neighbours below the first row and above the last.
            if (i >= 0 && i < panes.Length) isOut[i] = true;
        }
    }
}
