using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Goals against the user's team, and its defeats, are seen past his own men: they hang their heads before the camera, and the joy is far
/// behind them.
/// </summary>
internal sealed class Grief(Game game) : MatchPart(game)
{
    /// <summary>
    /// From the middle of the picture: to the right, and behind; by how many degrees he turns away from the camera, and his sorrow in the animator.
    /// </summary>
    private static readonly (Vector2 Place, float Turned, int How)[] Men =
        [(new(-2.3f, 0), 24, 10), (new(2.5f, 0.9f), -28, 3), (new(4.9f, 5), -50, 4), (new(-5.6f, 6), 60, 11)],
        // One of them has an arm round another.
        Friends = [(new(-3.3f, 0.4f), 0, 10), (new(-2.3f, 0.4f), 0, 12), (new(3.2f, 0.6f), -34, 4), (new(5.8f, 6), -60, 11)];

    /// <summary>With other men each time, two of them have changed their sorrows, or all their sides; in the last one friends stand together.</summary>
    private const int Ways = 5, Together = Ways - 1;

    private SceneObject? middle;
    private int way;

    /// <returns>What the cameras look at and walk with.</returns>
    public SceneObject Stage(Vector3 place)
    {
        middle ??= Game.Object.AddChild("grief");
        middle.Position = place;
        return middle;
    }

    public void Begin(Team beaten, Vector3 eye)
    {
        way = (way + Random.Apart().Range(1, Ways)) % Ways; // never the last one again
        SoccerPlayer[] men = [.. Game.Men.Where(p => p.ParentTeam == beaten && p.Type == FieldObjectType.FieldPlayer)
            .Skip(way == Together ? 1 : way * 2).Take(Men.Length)];
        for (int i = 0; i < men.Length; i++)
        {
            (Vector2 place, float turned, int how) = way == Together ? Friends[i] : Men[i];
            if (way != Together) how = Men[i ^ (way & 1)].How;
            if (way is 2 or 3) (place.X, turned) = (-place.X, -turned);
            men[i].StopAll(true);
            men[i].Controller.ComeToRest();
            men[i].Position = middle!.Position + GoalParty.Beside(eye, place);
            men[i].SetAngle(Mathx.YawOf(eye) + turned);
            men[i].Controller.Cry(true, rootMotion: true, how);
            if (men[i].Object.Get<PlayerIK>() is { } eyes) eyes.Greets = Game.Camera.Object; // not the ball in the net behind him
        }
    }
}
