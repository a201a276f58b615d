using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// How far a goalkeeper comes off the grass besides what his clip jumps, so that his hands are at a high ball. The goal is higher than
/// anybody reaches: what comes in right under the bar goes over his hands.
/// </summary>
internal sealed class Leap(NewBrankarController keeper) : LegsPart(keeper)
{
    /// <summary>Over his root: there his hands are by themselves when he dives or jumps.</summary>
    private const float HandsInDive = 4, HandsInJump = 6;
    private const float Highest = 1.3f, HighestJump = 0.9f, Lands = 0.7f, TakesOff = 0.5f; // units; part of the clip, and of the time until the catch

    /// <summary>
    /// His clip jumps for a ball over his head. For a lower one he stays so much lower at most, or it would go through his chest. And so long he
    /// is up by himself: before the catch a part of the time until then, and seconds after it.
    /// </summary>
    private const float LowestJump = -1.2f, UpBefore = 0.36f, UpAfter = 0.32f;
    /// <summary>Over his root: higher his fingers don't come.</summary>
    private const float Reaches = 6.4f;

    /// <summary>Slower by so much when he goes highest.</summary>
    private const float Hangs = 0.8f;

    private float height, rises, falls, time;

    public bool IsUp { get; private set; }

    /// <param name="ball">Its height. One that clears the bar is worth no leap.</param>
    public static float Needed(float ball, bool jumps) =>
        ball > PitchMeasures.GoalHeight + 0.5f ? 0 : jumps ? Math.Clamp(ball - HandsInJump, LowestJump, HighestJump)
        : Math.Clamp(ball - HandsInDive, 0, Highest);

    /// <summary>No hands are there, however he leaps.</summary>
    public static bool IsOutOfReach(float ball) => ball > Reaches;

    /// <summary>Who has to go high is longer on his way, where there is time for it.</summary>
    public static float Pace(float high) => Mathx.Lerp(1, Hangs, MathF.Max(0, high) / Highest);

    /// <param name="untilCatch">Seconds from when he begins to move.</param>
    public void Begin(float high, float untilCatch)
    {
        (height, time, IsUp) = (high, -untilCatch, high != 0);
        (rises, falls) = high < 0 ? (untilCatch * UpBefore, UpAfter)
            : (untilCatch * (1 - TakesOff), MathF.Sqrt(2 * high / -FootballMath.BallGravity.Y));
    }

    /// <summary>Over where his clip has him, after this frame.</summary>
    public float Go()
    {
        if (!IsUp) return 0;
        time += Time.DeltaTime;
        float part = time < 0 ? time / rises : time / falls;
        if (time >= falls) IsUp = false;
        return height * MathF.Max(0, 1 - part * part);
    }

    /// <summary>A body that flies is as high as a man's chest, and heavy: it comes down no sooner than a stone would.</summary>
    private const float AsAStone = 0.6f, OnHisFeet = 0.5f;

    /// <summary>He comes down lying, not before: the pace of his clip after the catch.</summary>
    public float Descent(ProceduralAnimation dive)
    {
        float usual = dive.TypeParam switch
        {
            GoalkeeperGraph.MasterCatch or GoalkeeperGraph.MediumCatch => AsAStone,
            GoalkeeperGraph.EasyJump => OnHisFeet,
            _ => 1,
        };
        return IsUp ? MathF.Min(usual, (Lands * dive.XCurve!.Length - dive.EventTime) / falls) : usual;
    }
}
