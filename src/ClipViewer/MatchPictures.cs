using Corvane.Engine.Animation;
using SkiaSharp;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Draws what happens around one player of a match.</summary>
internal sealed class MatchPictures(MatchWatch match)
{
    private readonly Painter painter = new();
    private readonly Vector4[] bones = new Vector4[Skeleton.Count * 3];
    private readonly Dictionary<string, Dress> dresses = [];

    /// <summary>Pictures are taken from the television camera's side.</summary>
    public bool IsTelevision { get; init; }

    /// <summary>Pictures are taken from where each player's left side was at first.</summary>
    public bool IsProfile { get; init; }
    private readonly Dictionary<string, float> views = [];

    /// <param name="who">For example "away9"; "ball" means the player closest to it.</param>
    /// <param name="view">Degrees: 180 from the near side of the pitch, 90 from its right end.</param>
    public SKBitmap Draw(string who, int width, int height, float view, float pitch, float zoom)
    {
        Game game = Game.Instance!;
        Vector3 ball = game.Ball.SeenAt;
        bool aroundBall = who == "ball";
        Man man = aroundBall ? match.Men.MinBy(m => Vector3.DistanceSquared(m.Player.Position, ball))! : match.Find(who);
        Vector3 place = man.Animator.Object.Position;
        if (IsTelevision)
        {
            Vector3 into = game.Camera.Object.Forward;
            const float flattest = 4; // from lower down, the lawn would hide them
            (view, pitch) = (Mathx.YawOf(into) - 180, MathF.Max(flattest, MathF.Asin(-into.Y) * Mathx.Rad2Deg));
        }
        if (IsProfile && !views.TryGetValue(who, out view)) views[who] = view = Mathx.YawOf(man.Front) + 90;
        Vector3 middle = (aroundBall ? ball : place).Flat() + new Vector3(0, 1.6f * PitchMeasures.Stature, 0);
        painter.Begin(width, height, middle, view, pitch, zoom / PitchMeasures.Stature);
        painter.Lawn();
        Goal(MathF.CopySign(PitchMeasures.HalfLength, middle.X));
        Man[] near = [.. match.Men.Where(m => Vector3.DistanceSquared(m.Animator.Object.Position, place) < 60)];
        foreach (Man other in near)
            foreach (Bone bone in (ReadOnlySpan<Bone>)[Bone.ToeL, Bone.ToeR, Bone.Pelvis]) painter.Shadow(other.Joint(bone), 0.24f);
        painter.Shadow(ball, Stage.BallRadius);
        foreach (Man other in near)
        {
            other.Animator.Body.Palette(bones);
            painter.Body(DressOf(other), bones, other.Animator.Object.Matrix);
        }
        painter.Ball(ball, Stage.BallRadius);
        return painter.End();
    }

    private void Goal(float line)
    {
        const float post = 0.25f, chalk = 0.12f, past = 10; // units; the goal line goes on beside the goal
        const float wide = PitchMeasures.GoalHalfWidth, high = PitchMeasures.GoalHeight;
        painter.Pole(new Vector3(line, 0, -wide - past), new Vector3(line, 0, wide + past), chalk);
        painter.Pole(new Vector3(line, high, -wide), new Vector3(line, high, wide), post);
        foreach (float side in (ReadOnlySpan<float>)[-wide, wide]) painter.Pole(new Vector3(line, 0, side), new Vector3(line, high, side), post);
    }

    private Dress DressOf(Man man)
    {
        bool keeper = man.Player.Type == FieldObjectType.Goalkeeper;
        string kit = keeper ? "goalie1" : man.Name.Contains("home", StringComparison.Ordinal) ? "3-home" : "12-away";
        if (!dresses.TryGetValue(kit, out Dress? dress)) dresses[kit] = dress = new Dress(match.World.Content, keeper, kit);
        return dress;
    }
}
