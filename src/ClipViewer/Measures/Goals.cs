using System.Globalization;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How often the ball seems to go through a goalkeeper on its way into the goal: in the picture it lies over his body and flies on as if nothing were
/// there.
/// </summary>
internal sealed class Goals(MatchWatch match)
{
    private const float Near = 14; // units between ball and goalkeeper
    private const float BallRadius = 0.3f; // units, as it is drawn
    private const float Covered = 0.05f; // units of overlap in the picture
    private const float Touch = 4; // units a second by which a touch changes the ball's way
    private const float Explains = 0.05f; // seconds before and after a touch in which ball and body belong together

    private sealed record Frame(double Time, string Limb, string State);
    private sealed record Goal(string When, string Limb, int Frames, bool WasTouched);

    private static readonly List<Goal> All = [];

    private readonly List<Frame> frames = [];
    private readonly List<double> touches = [];
    private Vector3 pace;
    private bool isIn;
    private Man? keeper;

    public void Watch(Game game, double now, float dt)
    {
        foreach (Man man in match.Men)
            if (man.Player.Type == FieldObjectType.Goalkeeper) man.LookAt();
        Ball ball = game.Ball;
        bool wasIn = isIn;
        isIn = MathF.Abs(ball.Position.X) > PitchMeasures.HalfLength + PitchMeasures.BallRadius
            && MathF.Abs(ball.Position.Z) < PitchMeasures.GoalHalfWidth && ball.Position.Y < PitchMeasures.GoalHeight;
        if (isIn && !wasIn && keeper != null && !ball.HasOwner) Judge(now);
        if (ball.HasOwner || isIn)
        {
            frames.Clear();
            touches.Clear();
            pace = default;
            return;
        }
        Vector3 before = pace;
        pace = ball.Movement.Body.Velocity;
        if (before != default && (pace - before).Length() > Touch) touches.Add(now);
        keeper = match.Men.Where(m => m.Player.Type == FieldObjectType.Goalkeeper).MinBy(m => Vector3.DistanceSquared(m.Player.Position, ball.Position));
        if (keeper == null || Vector3.Distance(keeper.Player.Position, ball.Position) > Near) return;
        (float deep, string limb) = Flesh.Covers(keeper.Animator, game.Camera.Object.Position, ball.SeenAt, BallRadius);
        if (deep > Covered) frames.Add(new Frame(now, limb, keeper.State));
    }

    private void Judge(double now)
    {
        Frame[] odd = [.. frames.Where(f => !touches.Exists(t => Math.Abs(t - f.Time) < Explains))];
        string limb = odd.GroupBy(f => f.Limb).MaxBy(g => g.Count())?.Key ?? "", state = frames.LastOrDefault()?.State ?? keeper!.State;
        All.Add(new Goal($"{keeper!.Name}@{now:0.00}", $"{limb} in {state}", odd.Length, touches.Exists(t => t > now - 0.5)));
    }

    public static void Tell()
    {
        if (All.Count == 0) return;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{All.Count} goals past a goalkeeper, {All.Count(g => g.WasTouched)} touched on their way; "
            + $"{All.Count(g => g.Frames > 0)} seem to go through him"));
        foreach (Goal goal in All.OrderByDescending(g => g.Frames)) Console.WriteLine($"{goal.Frames,4} frames  {goal.When}  {goal.Limb}{(goal.WasTouched ? ", touched" : "")}");
    }
}
