using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Shots that beat him. One sees why, and no ball seems to go through him: he only stretches after it, he does not reach it, or he goes
/// the other way.
/// </summary>
public sealed partial class NewBrankarController
{
    /// <summary>Into the far corner he throws himself in time, and lacks so many units.</summary>
    private const float TooShort = 4.4f;
    /// <summary>What passes nearer than the far corner, in units, he could have had: it fools him, and he goes the other way, so far.</summary>
    private const float FarCorner = 5, WrongFooted = 2.2f;
    /// <summary>
    /// From the stands one sees how high the ball passes him, but hardly how far beside him. So he lies below one that comes above his knees, so many
    /// seconds before it is there; one above his chest he only just misses as he flies; and one over his head has gone before he is in the air.
    /// Units and seconds.
    /// </summary>
    private const float Knees = 1.3f, Chest = 2.9f, OverHead = 3.9f, IsDownBefore = 0.14f, TooLate = 0.24f;

    /// <summary>How a shot beats him.</summary>
    /// <param name="Clip">None: the dive that would have had it.</param>
    /// <param name="IsFooled">He goes the other way.</param>
    /// <param name="IsHigh">No hand or leg that he puts out from where he stands would be near it.</param>
    /// <param name="Late">Seconds after the ball.</param>
    private readonly record struct Defeat(int? Clip, bool IsFooled = false, bool IsHigh = false, float Late = 0)
    {
        public float Shorten(float reach) => IsFooled ? MathF.Min(reach, WrongFooted) : MathF.Max(0, reach - TooShort);
    }

    /// <returns>None when he gets there.</returns>
    private Defeat? HowItBeatsHim(float aside, float flight)
    {
        bool inMatch = Game is { IsMatch: true }, isOverHim = Leap.IsOutOfReach(FocusPointRaw.Y), couldHaveIt = aside < FarCorner;
        if (!reading.IsBeaten(aside, flight) && !(inMatch && isOverHim)) return null;
        if (!inMatch) return new(Clip: null, IsFooled: couldHaveIt && !isOverHim);
        bool isFooled = couldHaveIt && HasRoomOnTheOtherSide;
        float seen = FocusPointRaw.Y + MainStand.LooksDown * (FocusPointRaw.Z - Position.Z);
        return seen switch
        {
            >= OverHead => new(Clip: null, IsHigh: true, Late: TooLate),
            > Chest when !isFooled => new(mediumCatch, IsHigh: true),
            > Knees => new(groundCatch, isFooled, IsHigh: true, Late: -IsDownBefore),
            _ => new(groundCatch, isFooled),
        };
    }

    /// <summary>Nobody throws himself out past his own post.</summary>
    private bool HasRoomOnTheOtherSide => MathF.Abs(2 * Position.Z - focusPoint.Z) < PitchMeasures.GoalHalfWidth - WrongFooted;

    /// <summary>He expects the ball as far on his other side.</summary>
    private void GoTheOtherWay()
    {
        focusPoint = Position + (Position - focusPoint).Flat();
        FocusPointRaw = focusPoint with { Y = FocusPointRaw.Y };
    }

    /// <summary>It is past him before he could fall: he stays on his feet, and looks after it only then.</summary>
    private IEnumerator<Wait> StayStretched()
    {
        int mine = ++answers;
        bool isLesson = Game is not { IsMatch: true }; // there it is in, however near him it passes
        if (isLesson) ToggleDefaultCollider(false);
        yield return Wait.Seconds(StaysOut);
        if (isLesson) ToggleDefaultCollider(true);
        if (mine == answers) hasFocusPoint = false;
    }
}
