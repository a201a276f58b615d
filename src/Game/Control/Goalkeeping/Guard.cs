using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Positions a goalkeeper while others play: on the line that halves the open angle between ball and goal, and far enough out to narrow it.
/// </summary>
internal sealed class Guard(NewBrankarController keeper) : LegsPart(keeper)
{
    /// <summary>
    /// How far out he stands, by the distance from goal to ball. Against long shots he stays back, or they would come down behind him.
    /// </summary>
    private static readonly Curve Out = new((8, 5), (14, 8.5f), (22, 10), (34, 7), (44, 3), (52, 1.8f), (75, 3), (120, 7));

    // Units.
    private const float NearestToBall = 3.5f;
    private const float OutUnderCross = 5; // a high ball may come down behind him
    private const float TurnsAndRuns = 9; // to a place that is farther away he turns and runs, instead of keeping his eyes on the ball
    private const float Arrived = 0.35f, LeavesAgain = 0.9f;
    private const float SmallSteps = 3.5f; // from here on he slows down, to no less than this share of his pace:
    private const float SlowestStep = 0.25f;

    private bool isThere;

    private float Line => keeper.Side == FieldSide.Left ? -PitchMeasures.HalfLength : PitchMeasures.HalfLength;

    /// <summary>The point on the goal line that halves the angle between the posts, as seen from the ball.</summary>
    private Vector3 Middle(Vector3 ball)
    {
        var top = new Vector3(Line, 0, PitchMeasures.GoalHalfWidth);
        var bottom = top with { Z = -top.Z };
        float toTop = (top - ball).Flat().Length(), toBottom = (bottom - ball).Flat().Length();
        return Vector3.Lerp(top, bottom, toTop / (toTop + toBottom));
    }

    public Vector3 PlaceAgainst(Vector3 ball, bool comesDown = false)
    {
        Vector3 middle = Middle(ball), way = (ball - middle).Flat();
        float far = way.Length(), most = Math.Clamp(far - NearestToBall, 1, Out.At(far));
        return middle + way.Normalized() * (comesDown ? MathF.Min(OutUnderCross, most) : most);
    }

    /// <summary>Near enough to go there with his eyes on the ball.</summary>
    public bool IsNear(Vector3 place) => (place - Position).Flat().Length() < TurnsAndRuns;

    public void GoTo(Vector3 place)
    {
        float far = (place - Position).Flat().Length();
        isThere = far < (isThere ? LeavesAgain : Arrived);
        if (isThere)
        {
            Errand.End();
            return;
        }
        Legs.Haste = Math.Clamp(far / SmallSteps, SlowestStep, 1);
        Legs.MovePlayerTo(place, false, false);
    }
}
