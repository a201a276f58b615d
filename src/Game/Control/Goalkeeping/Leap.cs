using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Lifts a goalkeeper higher than his clip jumps, so that his hands reach a high ball. The goal is higher than anybody reaches: a shot right under
/// the bar goes over his hands.
/// </summary>
internal sealed class Leap(NewBrankarController keeper) : LegsPart(keeper)
{
    // Heights in units above his root.
    private const float HandsInDive = 4, HandsInJump = 6; // as the clips have them
    private const float HighestHands = 6.4f;

    // What he may be lifted, in units.
    private const float Highest = 1.3f, HighestJump = 0.9f;
    private const float LowestJump = -1.2f; // the clip jumps for a ball above his head; for a lower one it must stay lower

    // When he leaves the grass.
    private const float TakesOff = 0.5f; // share of the time until the catch
    private const float LowJumpBefore = 0.36f; // the same for a lowered jump
    private const float LowJumpAfter = 0.32f; // seconds after the catch until a lowered jump is over

    private const float SlowestPace = 0.8f; // factor of the clip's pace for the highest leap

    private float height, rises, falls, comesDown, time;
    /// <summary>The clip of this leap. By the time he catches the ball, the next dive may already be prepared.</summary>
    private ProceduralAnimation? clip;

    public bool IsUp { get; private set; }

    /// <summary>Units to lift him for a ball at this height.</summary>
    /// <param name="jumps">
    /// He jumps right below the ball, and sees if it goes over the bar. In a dive he can't be sure of that, and leaps all the same.
    /// </param>
    public static float Needed(float ball, bool jumps) => !jumps ? Math.Clamp(ball - HandsInDive, 0, Highest)
        : ball > PitchMeasures.GoalHeight + 0.5f ? 0 : Math.Clamp(ball - HandsInJump, LowestJump, HighestJump);

    /// <summary>The ball is too high for his hands, however he leaps.</summary>
    public static bool IsOutOfReach(float ball) => ball > HighestHands;

    /// <summary>Factor for the pace of the dive: a higher one takes longer, if there is time.</summary>
    public static float Pace(float high) => Mathx.Lerp(1, SlowestPace, MathF.Max(0, high) / Highest);

    /// <param name="untilCatch">Seconds, counted from the start of his movement.</param>
    public void Begin(float high, ProceduralAnimation clip, float untilCatch)
    {
        this.clip = clip;
        (height, time, IsUp) = (high, -untilCatch, high != 0);
        Animator!.Body.Climbs = 0; // the last leap may have been cut short
        comesDown = MathF.Sqrt(2 * (MathF.Max(0, high) + DropOf(clip)) / Gravity + FallsAlready * FallsAlready) - FallsAlready;
        (rises, falls) = high < 0 ? (untilCatch * LowJumpBefore, LowJumpAfter) : (untilCatch * (1 - TakesOff), comesDown);
    }

    /// <summary>He stays on the grass after all.</summary>
    public void End() => IsUp = false;

    /// <summary>Advances the leap by a frame.</summary>
    /// <returns>Units above where the clip has him.</returns>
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

    private const float Gravity = 21; // units a second², for his size: he must not fall faster than a stone
    private const float FallsAlready = 0.08f; // seconds of falling before the catch: at the very top he would seem to hang in the air with the ball

    /// <summary>Share of a dive after which he lies on the grass.</summary>
    public const float Lies = 0.77f;
    private const float Stands = 0.66f; // the same for a jump, after which he stands

    private const float HighDrop = 3.2f;

    /// <summary>Units that his hips come down in the clip itself, after the catch.</summary>
    private float DropOf(ProceduralAnimation clip) => clip.TypeParam switch
    {
        GoalkeeperGraph.MasterCatch => HighDrop,
        GoalkeeperGraph.MediumCatch => 2.5f,
        GoalkeeperGraph.EasyJump => 2,
        GoalkeeperGraph.FailedJump => HighDrop * MathF.Min(1, Animator!.GetFloat(NewBrankarController.JumpHeight)),
        _ => 0,
    };

    /// <summary>The pace of the clip after the catch, so that it ends with his fall.</summary>
    public float Descent
    {
        get
        {
            if (clip == null) return 1;
            float lands = clip.TypeParam == GoalkeeperGraph.EasyJump ? Stands : Lies;
            return MathF.Min(1, (lands * clip.XCurve!.Length - clip.EventTime) / MathF.Max(comesDown, 0.01f)); // low dives don't fall far
        }
    }
}
