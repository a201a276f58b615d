using System.Globalization;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How close the ball passes a goalkeeper on its way into the goal, as drawn, and how often it seems to go through him.</summary>
internal sealed class Goals(MatchWatch match)
{
    /// <summary>Metres from the ball's centre to a bone. He could have reached a closer ball.</summary>
    private const float InReach = 0.5f;
    /// <summary>Centimetres of overlap between ball and body.</summary>
    private const float Deep = 3;

    private static readonly List<(float Gap, bool Crosses, string Through, string When)> All = [];

    private float gap = float.MaxValue;
    private bool crosses, isIn;
    private string through = "";
    private Vector3 before;
    private Man? keeper;
    private double passes;

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        Ball ball = game.Ball;
        bool wasIn = isIn;
        isIn = MathF.Abs(ball.Position.X) > PitchMeasures.HalfLength + PitchMeasures.BallRadius
            && MathF.Abs(ball.Position.Z) < PitchMeasures.GoalHalfWidth && ball.Position.Y < PitchMeasures.GoalHeight;
        if (isIn && !wasIn && keeper != null && !ball.HasOwner) All.Add((gap, crosses, through, $"{keeper.Name}@{passes:0.00}"));
        (Vector3 from, before) = (before, ball.SeenAt);
        if (isIn) return;
        if (ball.HasOwner || !game.IsPlaying) (gap, crosses, through, keeper) = (float.MaxValue, false, "", null);
        else if (match.Men.Where(m => m.Player.Type == FieldObjectType.Goalkeeper)
            .MinBy(m => Vector3.DistanceSquared(m.Player.Position, ball.Position)) is { } man) Follow(man, ball, from, game.Camera.Object.Position, now);
    }

    private void Follow(Man man, Ball ball, Vector3 from, Vector3 eye, double now)
    {
        const float near = 12; // units
        if (Vector3.Distance(man.Player.Position, ball.Position) > near) return;
        float here = Flesh.ToBall(man.Animator, ball.SeenAt, withHands: true).Length();
        if (here < gap) (gap, keeper, passes) = (here, man, now);
        if (Vector3.Distance(from, ball.SeenAt) < near && Flesh.InBall(man.Animator, from, ball.SeenAt, Stage.BallRadius) is { Depth: > Deep } limb)
            through = limb.What;
        Vector3 line = ball.SeenAt - eye;
        crosses |= Flesh.Between(man.Animator, default, eye, eye + line * (1 + near / line.Length())) != null;
    }

    public static void Tell()
    {
        if (All.Count == 0) return;
        All.Sort((a, b) => a.Gap.CompareTo(b.Gap));
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{All.Count} goals past a goalkeeper: "
            + $"{All.Count(g => g.Gap < InReach) * 100 / All.Count} % nearer than {InReach} m, median {All[All.Count / 2].Gap:0.00} m, "
            + $"{All.Count(g => g.Crosses) * 100 / All.Count} % cross his body in the picture, {All.Count(g => g.Through != "")} go through him"));
        foreach ((float gap, bool crosses, string through, string when) in All.Take(12))
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{gap,6:0.00} m  {when}{(crosses ? "  crosses him" : "")}{(through != "" ? $"  through his {through}" : "")}"));
    }
}
