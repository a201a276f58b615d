using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Where a goalkeeper stands while others play: wherever the ball is, he halves what it sees of his goal, and he comes out to leave it less.
/// </summary>
internal sealed class Guard(NewBrankarController keeper) : LegsPart(keeper)
{
    /// <summary>From the goal to the ball, and so far out he stands then. From about 25 metres shots would come down behind him.</summary>
    private static readonly Curve Out = new((8, 5), (14, 8.5f), (22, 10), (34, 7), (44, 3), (52, 1.8f), (75, 3), (120, 7));
    /// <summary>Nearer he does not go to the ball, unless he goes for it.</summary>
    private const float FromHim = 3.5f;
    /// <summary>A high ball may come down behind him.</summary>
    private const float OutUnderCross = 5;
    /// <summary>Nearer he makes small steps, and so near he stands.</summary>
    private const float SmallSteps = 3.5f, SlowestStep = 0.25f, IsThere = 0.35f, LeavesIt = 0.9f;
    /// <summary>From so far away he turns and runs.</summary>
    private const float TurnsAndRuns = 9;

    private bool isThere;

    private float Line => keeper.Side == FieldSide.Left ? -PitchMeasures.HalfLength : PitchMeasures.HalfLength;

    /// <summary>The point of his line that halves the angle between the posts.</summary>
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
        float far = way.Length(), most = Math.Clamp(far - FromHim, 1, Out.At(far));
        return middle + way.Normalized() * (comesDown ? MathF.Min(OutUnderCross, most) : most);
    }

    /// <summary>He goes there with his eyes on the ball; from farther away he turns and runs.</summary>
    public bool IsNear(Vector3 place) => (place - Position).Flat().Length() < TurnsAndRuns;

    public void GoTo(Vector3 place)
    {
        float far = (place - Position).Flat().Length();
        isThere = far < (isThere ? LeavesIt : IsThere);
        if (isThere)
        {
            Errand.End();
            return;
        }
        Legs.Haste = Math.Clamp(far / SmallSteps, SlowestStep, 1);
        Legs.MovePlayerTo(place, false, false);
    }
}
