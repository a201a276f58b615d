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
    private const float Highest = 1.3f, HighestJump = 0.9f, TakesOff = 0.5f; // units; part of the time until the catch

    /// <summary>
    /// His clip jumps for a ball over his head. For a lower one he stays so much lower at most, or it would go through his chest. And so long he
    /// is up by himself: before the catch a part of the time until then, and seconds after it.
    /// </summary>
    private const float LowestJump = -1.2f, UpBefore = 0.36f, UpAfter = 0.32f;
    /// <summary>Over his root: higher his fingers don't come.</summary>
    private const float Reaches = 6.4f;

    /// <summary>Slower by so much when he goes highest.</summary>
    private const float Hangs = 0.8f;

    private float height, rises, falls, comesDown, time;
    /// <summary>With which he leapt: by the time he catches he may already have the next dive in mind.</summary>
    private ProceduralAnimation? clip;

    public bool IsUp { get; private set; }

    /// <param name="ball">
    /// Its height. Who dives goes for one that just clears the bar, too: how could he be sure of it? Who jumps right below it sees that he need not.
    /// </param>
    public static float Needed(float ball, bool jumps) => !jumps ? Math.Clamp(ball - HandsInDive, 0, Highest)
        : ball > PitchMeasures.GoalHeight + 0.5f ? 0 : Math.Clamp(ball - HandsInJump, LowestJump, HighestJump);

    /// <summary>No hands are there, however he leaps.</summary>
    public static bool IsOutOfReach(float ball) => ball > Reaches;

    /// <summary>Who has to go high is longer on his way, where there is time for it.</summary>
    public static float Pace(float high) => Mathx.Lerp(1, Hangs, MathF.Max(0, high) / Highest);

    /// <param name="untilCatch">Seconds from when he begins to move.</param>
    public void Begin(float high, ProceduralAnimation clip, float untilCatch)
    {
        this.clip = clip;
        (height, time, IsUp) = (high, -untilCatch, high != 0);
        Animator!.Body.Climbs = 0; // the last one may have been cut short
        comesDown = MathF.Sqrt(2 * (MathF.Max(0, high) + DropOf(clip)) / Gravity + FallsAlready * FallsAlready) - FallsAlready;
        (rises, falls) = high < 0 ? (untilCatch * UpBefore, UpAfter) : (untilCatch * (1 - TakesOff), comesDown);
    }

    /// <summary>Over where his clip has him, after this frame.</summary>
    public float Go()
    {
        if (!IsUp) return 0;
        time += Time.DeltaTime;
        float part = time < 0 ? time / rises : time / falls;
        if (time >= falls) IsUp = false;
        float up = height * MathF.Max(0, 1 - part * part);
        Animator!.Body.Climbs = up / Highest;
        return up;
    }

    /// <summary>
    /// Of a body as large as his, in units: he falls no sooner than a stone would. And the seconds for which he does so already when he catches the
    /// ball: at the very top he would seem to hang there with it.
    /// </summary>
    private const float Gravity = 21, FallsAlready = 0.08f;
    /// <summary>Part of a dive and of a jump after which he lies, or stands, on the grass.</summary>
    public const float Lies = 0.77f;
    private const float Stands = 0.66f;

    /// <summary>Units that his hips come down in the clip itself.</summary>
    private static float DropOf(ProceduralAnimation clip) => clip.TypeParam switch
    {
        GoalkeeperGraph.MasterCatch => 3.2f,
        GoalkeeperGraph.MediumCatch => 2.5f,
        GoalkeeperGraph.EasyJump => 2,
        _ => 0,
    };

    /// <summary>The pace of his clip after the catch: it has him down with his fall.</summary>
    public float Descent => clip == null || DropOf(clip) == 0 ? 1
        : ((clip.TypeParam == GoalkeeperGraph.EasyJump ? Stands : Lies) * clip.XCurve!.Length - clip.EventTime) / comesDown;
}
