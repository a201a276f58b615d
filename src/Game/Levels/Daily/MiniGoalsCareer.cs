/*
 * Kicks at a row of small goals, with boxes standing on the way from the ball to them. Build makes
 * the goals, their signs and two boxes once, and Place sets them out anew around the ball for each
 * kick. In a score challenge all goals stand with their points shown; in the others a single goal,
 * drawn at random, is open and has one box before it.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Small goals with boxes in the way. The farther a goal, the more it is worth.</summary>
internal sealed class MiniGoalsCareer : AimedKicks
{
    public static readonly Needs Needs = new(Places: "start", Numbers: "goals nearest");

    private const float NextGoal = 10; // units from goal to goal
    private const float Jitter = 5; // each is up to this much farther away
    private const float SignHeight = 4.9f;

    private sealed record Goal(SceneObject Place, SceneObject Sign);

    private Goal[] goals = [];
    private Target big = null!, small = null!;

    private bool HasAllGoals => ChallengeType == LevelChallengeType.Score;

    protected override int Dearest => goals.Length;
    protected override float Elevation => 8;
    protected override KickView View => new(12, 27, 30, 10.5f);

    protected override void Build()
    {
        base.Build();
        foreach (GoalPicture usual in World.All<GoalPicture>()) usual.Object.SetActive(false); // users would aim at the normal goals
        // At least one goal is needed: Place indexes the last goal or the drawn one, which would
        // throw on an empty array.
        goals = [.. Enumerable.Range(0, (int)Number("goals")).Select(MakeGoal)];
        (big, small) = (Target.Put(this, "mega-box", default), Target.Put(this, "box", default));
    }

    private Goal MakeGoal(int i)
    {
        SceneObject goal = Toys.Put(Object, "mini-goal", default);
        // The number starts at 1 because KickZones ignores zones whose IntData is 0, which would
        // drop the nearest goal from the targets. The sign uses the same factor, so goal 2 shows
        // three times PointsEach.
        goal.AddChild("mouth", new Vector3(0, 0, -1.1f)).Add(new PratciseCheckpoint
        {
            Parent = this, Name = "mouth", IntData = i + 1, Size = new Vector2(5.6f, 1.4f), Height = 2.8f, Unseen = true,
        });
        SceneObject sign = Object.AddChild("points");
        GroundMarks.Sign(sign, ZoneMark.Number(PointsEach * (i + 1)), default);
        return new Goal(goal, sign);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        // Read after base.Place, which has put the ball on its spot for this kick.
        Vector3 ball = Ball.Position.Flat(), ahead = Mathx.Direction(Spot(UserPlaces).Yaw), right = Mathx.Direction(Spot(UserPlaces).Yaw + 90);
        int open = Random.Range(0, goals.Length);
        float side = Random.Range(0, 2) == 0 ? 1 : -1;
        for (int i = 0; i < goals.Length; i++)
        {
            bool isCentred = HasAllGoals && Shots is 2 or 4 && i == goals.Length - 1;
            // Sideways distance from the line of the kick. The nearest goal stands farthest out,
            // at 10 to 15 units, and side flips after each goal, so three goals lie for example
            // right, left, right. In a score challenge the last goal comes within 5 units of the
            // line on shots 2 and 4.
            float across = isCentred ? Random.Range(-5f, 5) : i == 0 ? Random.Range(10f, 15) : Random.Range(5f, 10);
            // Goal i lies nearest + 10i units ahead, plus up to 5. For i = 2 that is 20 to 25
            // beyond "nearest". As the jitter is smaller than the spacing, a higher index is
            // always farther ahead.
            Vector3 at = ball + ahead * (Number("nearest") + NextGoal * i + Random.Range(0, Jitter)) + right * (across * side);
            goals[i].Place.Position = at;
            goals[i].Place.Yaw = Mathx.YawOf(ball - at);
            goals[i].Sign.Position = at + new Vector3(0, SignHeight, 0);
            goals[i].Place.SetActive(HasAllGoals || i == open);
            goals[i].Sign.SetActive(HasAllGoals);
            side = -side;
        }
        if (HasAllGoals)
        {
            PutBox(big, ball, goals[^1], 0.3f);
            // The second goal gets the small box; if there is just one goal, Math.Min falls back
            // to it and both boxes stand before it.
            PutBox(small, ball, goals[Math.Min(1, goals.Length - 1)], 0.6f);
        }
        else
        {
            PutBox(open >= 2 ? big : small, ball, goals[open], 0.4f);
            (open >= 2 ? small : big).Object.SetActive(false);
        }
    }

    protected override void Struck(PratciseCheckpoint zone) => MiniGoal.Catch(Ball);

    private static void PutBox(Target box, Vector3 ball, Goal goal, float share)
    {
        Vector3 way = goal.Place.Position - ball;
        box.SetDefaultPos(ball + way * share, Mathx.YawOf(-way));
    }

    public override bool HasLocalRefDistance(Vector3 ballPos, out float refDistance) =>
        FarthestOf(goals.Select(g => g.Place), ballPos, out refDistance);
}
