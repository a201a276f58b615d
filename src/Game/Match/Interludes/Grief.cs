using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>Shows a defeat of the user's team: his own players grieve in front of the camera, with the winners celebrating far behind.</summary>
internal sealed class Grief(Game game) : MatchPart(game)
{
    /// <param name="Place">Relative to the centre of the picture: to the right, and behind.</param>
    /// <param name="Turned">Degrees from the camera. A player who has turned his back watches the winners.</param>
    private readonly record struct Sad(Vector2 Place, float Turned, Sorrow How);

    /// <summary>The middle stays free for the winners in the background.</summary>
    private static readonly (string Name, Sad[] Men)[] Pictures =
    [
        ("middle-free", [new(new(-2.3f, 0), 24, Sorrow.HangsHead), new(new(2.5f, 0.9f), -28, Sorrow.HandsOnHead),
            new(new(4.9f, 5), -50, Sorrow.Sinks), new(new(-5.6f, 6), 60, Sorrow.KicksGrass)]),
        // They can't look away.
        ("cannot-look-away", [new(new(-2.7f, 0), 158, Sorrow.HandsOnHead), new(new(2.9f, 1), -150, Sorrow.HangsHead),
            new(new(5.9f, 4.4f), -35, Sorrow.Sinks), new(new(-6.2f, 7), -165, Sorrow.HangsHead)]),
        // Nobody is left standing in front of the camera.
        ("all-down", [new(new(-2.9f, -0.4f), 26, Sorrow.Sinks), new(new(3.2f, 0.6f), -42, Sorrow.Sinks),
            new(new(7, 6), -60, Sorrow.HandsOnHead), new(new(-5.9f, 4.2f), 148, Sorrow.HangsHead)]),
        // One player alone, and the others already on their way back.
        ("alone", [new(new(2.7f, -0.9f), -16, Sorrow.HandsOnHead), new(new(-4, 4), 105, Sorrow.KicksGrass),
            new(new(-6.9f, 8), 120, Sorrow.HangsHead), new(new(6.8f, 7), 170, Sorrow.HangsHead)]),
        // Two friends, one with an arm around the other.
        ("friends", [new(new(-3.3f, 0.4f), 0, Sorrow.Consoled), new(new(-2.4f, 0.5f), 30, Sorrow.Consoles),
            new(new(3.2f, 0.6f), -34, Sorrow.Sinks), new(new(5.8f, 6), -60, Sorrow.KicksGrass)]),
        // Only after the match: they thank their supporters.
        ("thanks", [new(new(-2.9f, -0.2f), 14, Sorrow.Thanks), new(new(2.8f, 0.5f), -12, Sorrow.Thanks),
            new(new(-5.9f, 4), 30, Sorrow.Thanks), new(new(6, 5), -50, Sorrow.HangsHead)]),
    ];

    private readonly Variety variety = new(game, "grief", remembered: 2);
    private SceneObject? middle;

    /// <returns>The object that the cameras look at and move with.</returns>
    public SceneObject Stage(Vector3 place)
    {
        middle ??= Game.Object.AddChild("grief");
        middle.Position = place;
        return middle;
    }

    public void Begin(Team beaten, Vector3 eye)
    {
        const float back = 90;
        RandomSource dice = Random.Apart(); // separate random numbers, so that the rest of the match doesn't depend on this
        Sad[] picture = variety.Pick(dice, Game.IsOver ? Pictures : Pictures[..^1], p => p.Name).Men; // thanks come at the end
        bool isMirrored = dice.Value < 0.5f && !picture.Any(sad => sad.How == Sorrow.Consoles); // he uses his right arm
        SoccerPlayer[] men = [.. Game.AllPlayers.Where(p => p.ParentTeam == beaten && p.Type == FieldObjectType.FieldPlayer)];
        int first = dice.Range(0, men.Length);
        for (int i = 0; i < Math.Min(men.Length, picture.Length); i++)
        {
            SoccerPlayer man = men[(first + i) % men.Length];
            (Vector2 place, float turned, Sorrow how) = picture[i];
            if (isMirrored) (place.X, turned) = (-place.X, -turned);
            man.StopAll(true);
            man.Controller.ComeToRest();
            if (how == Sorrow.Consoles) Reveller.Embrace(man, men[(first + i - 1) % men.Length]);
            man.Position = middle!.Position + GoalParty.Beside(eye, place);
            man.SetAngle(Mathx.YawOf(eye) + turned);
            man.Controller.Grieve(how);
            // They don't look at the ball in the net behind them.
            if (MathF.Abs(turned) < back) man.Object.Get<PlayerIK>()?.Greets = Game.Camera.Object;
        }
    }
}
