using System.Globalization;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How often the ball disappears behind the player who plays it and comes out on his other side, as if it had gone through him.</summary>
internal sealed class OwnPassages(MatchWatch match)
{
    /// <summary>Seconds after a kick in which the ball still seems to be his.</summary>
    private const float Follows = 0.7f;
    private const float Near = 7; // units; farther from him, the ball no longer seems to be his
    private const float Hidden = 0.02f; // seconds that the ball must have been hidden

    private static readonly Sightings Found = new();
    private static double played, covered;
    private static int kicks;

    private Man? his;
    private double left = double.MaxValue, since = -1;
    private float side;
    private string limb = "", began = "";

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        Ball ball = game.Ball;
        if (!game.IsPlaying || dt <= 0 || game.Camera.Get<CameraBlender>() is not { Enabled: true } || ball.Owner is { BallInHands: true })
        {
            his = null;
            return;
        }
        played += dt;
        Man? holder = match.Men.FirstOrDefault(m => ReferenceEquals(m.Player, ball.Owner));
        if (holder != null && holder != his) (his, side, since) = (holder, 0, -1);
        if (his == null) return;
        if (holder != null) left = double.MaxValue;
        else if (left == double.MaxValue) (left, kicks) = (now, kicks + 1);
        Vector3 eye = game.Camera.Object.Position, at = ball.SeenAt, way = at - his.Place;
        if (now - left > Follows || way.Flat().Length() > Near)
        {
            his = null;
            return;
        }
        Vector3 right = Vector3.Cross(Vector3.UnitY, (at - eye).Flat().Normalized());
        float aside = Vector3.Dot(way, right);
        if (Over(his, eye, at) is { } over)
        {
            covered += dt;
            if (since < 0) (since, limb, began) = (now, over, his.State);
            return;
        }
        if (since >= 0 && side * aside < 0 && now - since > Hidden)
        {
            string how = $"{(holder != null ? "dribbled" : "kicked")}, {began}, {limb}";
            Found.See(how, his, since);
        }
        (since, side) = (-1, aside);
    }

    /// <summary>The limb in front of the ball or behind it.</summary>
    private static string? Over(Man man, Vector3 eye, Vector3 ball)
    {
        const float on = 1.1f; // units that he may stand behind it
        return Flesh.Between(man.Animator, default, eye, ball)
            ?? (Flesh.Between(man.Animator, default, eye, eye + (ball - eye) * on) is { } limb ? limb + " behind it" : null);
    }

    public static void Tell()
    {
        int all = Found.Count(_ => true), kicked = Found.Count(how => how.StartsWith("kicked", StringComparison.Ordinal));
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{played:0} s of play: the ball seems to go through its own man "
            + $"{all / played * 60:0.00} times a minute, at {kicked} of {kicks} kicks; "
            + $"one lies over the other in {covered / played:0.0%} of the time"));
        Found.Print(played);
    }
}
