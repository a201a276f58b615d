using System.Globalization;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.DevTools;

/// <summary>
/// A camera so close that every limb is visible, to judge how players move. It follows the player who last had the ball, or always the same one.
/// </summary>
/// <param name="whom">"ball", or a team and a position in its line-up, such as "home0" (the goalkeeper) or "away9". A list such as
/// "ball,away9@31.5,home0@40" switches at these seconds.</param>
public sealed class CloseUp(string whom) : Component
{
    private const float Height = 4.5f, Away = 15, NearStand = -50;

    private readonly (string Whom, double From)[] turns = [.. whom.Split(',').Select(Turn)];

    private Camera eye = null!;
    private BallOwner? man;
    private Vector3 at;

    /// <summary>Whether <paramref name="whom"/> is valid.</summary>
    public static bool Knows(string whom) =>
        whom.Split(',').Select(Turn).All(t => t.From >= 0 && (t.Whom == "ball" || NumberIn(t.Whom) is >= 0 and < 11));

    private static (string Whom, double From) Turn(string words)
    {
        string[] halves = words.Split('@');
        double from = 0;
        return (halves[0], halves.Length == 1 || double.TryParse(halves[1], CultureInfo.InvariantCulture, out from) ? from : -1);
    }

    private static int NumberIn(string whom) =>
        whom.StartsWith("home", StringComparison.Ordinal) || whom.StartsWith("away", StringComparison.Ordinal)
            ? int.TryParse(whom[4..], out int n) ? n : -1 : -1;

    protected override void Awake() => eye = Object.Add(new Camera { Depth = 100, FieldOfView = 30 });

    protected override void LateUpdate()
    {
        eye.Enabled = Game.Instance is { IsReady: true };
        if (Game.Instance is not { IsReady: true } game) return;
        string now = turns.Last(t => t.From <= Time.UnscaledNow || t == turns[0]).Whom;
        man = now == "ball" ? game.Ball.Owner ?? man.Alive() : (now[0] == 'h' ? game.TeamA : game.TeamB).Players[NumberIn(now)];
        Vector3 wanted = (man?.Position ?? game.Ball.Position).Flat();
        at = Vector3.DistanceSquared(at, wanted) > 200 ? wanted : Vector3.Lerp(at, wanted, 1 - MathF.Exp(-14 * Time.UnscaledDeltaTime));
        Vector3 from = man is { Type: FieldObjectType.Goalkeeper } ? new Vector3(at.X > 0 ? -Away : Away, 0, 0) // he dives sideways
            : new Vector3(0, 0, at.Z < NearStand ? Away : -Away);
        Object.Position = at + from + Vector3.UnitY * Height;
        Object.Rotation = Mathx.LookRotation(at + new Vector3(0, 1.6f, 0) - Object.Position);
    }
}
