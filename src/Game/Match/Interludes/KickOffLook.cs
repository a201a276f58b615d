using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>
/// Shows both teams from a different angle each time they wait for the kick-off. It has a camera of its own, and play starts with the normal picture.
/// The camera stays on the side of the main stand, so that left and right don't swap when play starts.
/// </summary>
public sealed class KickOffLook : Component
{
    /// <summary>Positions are relative to the ball and the player who gets it: ahead, up and to the side. The taker faces him.</summary>
    /// <param name="Goes">How far the camera moves in the long run.</param>
    /// <param name="Lens">0 for the normal kick-off camera.</param>
    private readonly record struct View(string Name, Vector3 From, Vector3 Goes, Vector3 At, float Lens);

    private static readonly View[] Views =
    [
        new("usual", default, default, default, 0),
        new("over-his-shoulder", new(-11.4f, 2.6f, -14.2f), new(-0.8f, 0.3f, -1.2f), new(-2.6f, 2, 0.5f), 28),
        new("from-the-side", new(-2, 2.2f, -27), new(0.8f, 0.2f, 1.6f), new(5, 2.9f, 0), 32),
        new("behind-the-ranks", new(-17, 4.2f, -19), new(1.2f, -0.4f, 1.2f), new(8, 2.4f, 3), 34),
    ];

    /// <summary>Seconds after which the camera is so high that the stadium screens are out of the picture.</summary>
    private const float WidenTime = 3;

    private Camera eye = null!;
    private Variety variety = null!;
    private View view;
    private float attack, time;
    private PlayerIK[] lookingUp = [];
    /// <summary>Seconds until the stadium screens are switched on again.</summary>
    private float dark;

    public required Game Game { get; init; }

    protected override void Awake()
    {
        eye = Object.Add(new Camera { Depth = 4, Enabled = false }); // in front of the match cameras
        variety = new Variety(Game, "kick-offs", remembered: 3);
    }

    /// <param name="kicking">The team that has the ball.</param>
    public void Begin(Team kicking)
    {
        SoccerPlayer? taker = kicking.GetKickoffPlayer(), mate = kicking.GetClosestPlayer(default, taker);
        (attack, time) = (kicking.FieldSide.Attack(), 0);
        view = variety.Pick(Random.Apart(), [.. Views.Where(v => v.Lens == 0 || ShowsBoth(v, taker, mate))], v => v.Name);
        view = view with { At = view.At + Vector3.UnitX * Pans.FirstOrDefault(by => !CutsSomebody(view, by)) };
        eye.Enabled = view.Lens > 0;
        Game.Surroundings.ShowScreens(false); // they would be right behind the score over the pitch
        dark = 0;
        LookUp([taker, mate], Game.Opponents(kicking).GetKickoffPlayer());
        Film();
    }

    /// <summary>Until the whistle, the two players at the ball look at an opponent and not at their own feet.</summary>
    private void LookUp(SoccerPlayer?[] men, SoccerPlayer? opponent)
    {
        foreach (PlayerIK eyes in lookingUp) eyes.Greets = null;
        lookingUp = [.. men.Select(man => man?.Object.Get<PlayerIK>()).OfType<PlayerIK>()];
        foreach (PlayerIK eyes in lookingUp) eyes.Greets = opponent?.Object;
    }

    /// <summary>
    /// True if neither of the two players hides the other, nobody stands in the way, and no distant player seems to be attached to the taker. That
    /// depends on the teams' formations.
    /// </summary>
    private bool ShowsBoth(View view, SoccerPlayer? taker, SoccerPlayer? mate)
    {
        const float apart = 5; // degrees between the two, seen from the camera
        const float wide = 42; // degrees on both sides of the taker where nobody may be in front of him
        const float body = 0.9f; // half a player's width, in units
        if (taker == null || mate == null) return false;
        Vector3 from = OnPitch(view.From + view.Goes / 2).Flat(), way = taker.Position.Flat() - from;
        return Mathx.Angle(way, mate.Position.Flat() - from) > apart && Game.AllPlayers.All(man => man == taker || man == mate
            || Mathx.Angle(way, man.Position.Flat() - from) > Covers(man.Position.Flat() - from));

        float Covers(Vector3 his) => his.Length() < way.Length() ? wide : (body / way.Length() + body / his.Length()) * Mathx.Rad2Deg;
    }

    /// <summary>How far the camera may look to the side so that the edge of the picture cuts nobody, in units at the ball.</summary>
    private static readonly float[] Pans = [0, 0.5f, -0.5f, 1, -1, 1.5f, -1.5f, 2, -2, 2.5f, -2.5f, 3, -3];

    private bool CutsSomebody(View view, float pan)
    {
        const float body = 1.1f; // half a player's width and some air, in units
        Vector3 from = OnPitch(view.From).Flat(), looks = OnPitch(view.At + Vector3.UnitX * pan).Flat() - from;
        float edge = MathF.Atan(MathF.Tan(view.Lens / 2 * Mathx.Deg2Rad) * Input.ScreenSize.X / Input.ScreenSize.Y) * Mathx.Rad2Deg;
        return Game.AllPlayers.Any(man => man.Position.Flat() - from is var way
            && MathF.Abs(Mathx.Angle(looks, way) - edge) < body / way.Length() * Mathx.Rad2Deg);
    }

    public void End()
    {
        (eye.Enabled, dark) = (false, WidenTime);
        LookUp([], null);
    }

    protected override void LateUpdate()
    {
        if (dark > 0 && (dark -= Time.DeltaTime) <= 0) Game.Surroundings.ShowScreens(true);
        if (!eye.Enabled) return;
        time += Time.DeltaTime;
        Film();
    }

    private void Film()
    {
        const float longWhile = 9; // seconds
        Object.Position = OnPitch(view.From + view.Goes * (1 - MathF.Exp(-time / longWhile)));
        Object.Rotation = Mathx.LookRotation(OnPitch(view.At) - Object.Position);
        eye.FieldOfView = view.Lens;
    }

    private Vector3 OnPitch(Vector3 seen) => seen with { X = seen.X * attack };
}
