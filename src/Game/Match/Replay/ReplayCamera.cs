using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>From where a replay is seen.</summary>
public enum ReplayView { Touchline, BehindGoal, AsItWas }

/// <summary>A camera of its own: it knows where the ball will go, and follows it without haste.</summary>
internal sealed class ReplayCamera(SceneObject place)
{
    /// <summary>Half the height of the picture where the ball is.</summary>
    private const float NearSize = 6.5f, GoalSize = 7, ScorerSize = 4.5f;
    /// <summary>Pictures before and after by which its way is smoothed.</summary>
    private const int Calm = Film.PerSecond / 2;
    /// <summary>Play is seen above the timeline: the middle of the picture is lower by such a part of its half height.</summary>
    private const float UnderPlay = 0.2f;
    /// <summary>Height at which men are looked at.</summary>
    private const float Breast = 2;
    /// <summary>
    /// However high the ball flies, the grass below it stays in the picture, and who waits there to head it: so many of its half heights
    /// lie between the grass above the timeline and its upper edge, to which a high ball comes so near.
    /// </summary>
    private const float AboveGrass = 1.6f, OverBall = 1.5f;

    /// <summary>The eye behind a goal; and beside it, where it stands before the stand, or one would see where that ends.</summary>
    private const float Behind = 14, BehindWing = 9, Height = 14;

    /// <summary>In front of whatever films the match.</summary>
    private readonly Camera camera = place.Add(new Camera { Depth = 10, Enabled = false });

    public bool Enabled { set => camera.Enabled = value; }
    public ReplayView View { get; set; }

    /// <param name="ball">Its number on the film.</param>
    /// <param name="goal">-1 or 1: towards this one it goes.</param>
    /// <param name="scorer">His number, and how far one has looked up to him from behind the goal: 0..1.</param>
    public void Look(Film film, int ball, float at, float goal, ReplayEye asItWas, (int Man, float Share) scorer)
    {
        if (View == ReplayView.AsItWas)
        {
            Take(new View(asItWas.Position, asItWas.Rotation, asItWas.FieldOfView));
            return;
        }
        Vector3 middle = film.Around(ball, at, Calm);
        bool isBehind = View == ReplayView.BehindGoal;
        if (!isBehind) middle.Z -= ToThoseWhoWait(middle, goal);
        float size = MathF.Max(isBehind ? GoalSize : NearSize, (film.Crest(ball, at, Calm) + OverBall) / AboveGrass);
        middle.Y = MathF.Min(middle.Y / 2 + Breast, size * (AboveGrass - 1 + UnderPlay));
        const float inGoal = 2; // it never looks straight down into the net, and yet the ball lies there above the timeline
        if (isBehind) middle.X = goal * MathF.Min(goal * middle.X, PitchMeasures.HalfLength + inGoal);
        if (isBehind && scorer.Share > 0)
        {
            middle = Vector3.Lerp(middle, film.Around(scorer.Man, at, Calm).Flat() + Vector3.UnitY * Breast, scorer.Share);
            const float wider = 2.4f; // on the way there: else one sees only lawn, and legs at its upper edge
            size = Mathx.Lerp(size, ScorerSize, scorer.Share) * (1 + wider * scorer.Share * (1 - scorer.Share));
        }
        Vector3 eye = isBehind ? BehindGoal(middle, goal) : AtTouchline(middle, goal);
        Vector3 way = middle - new Vector3(0, size * UnderPlay, 0) - eye;
        float half = MathF.Atan(size / way.Length());
        if (isBehind) ShowKeeper(ref way, ref half, goal * middle.X, 1 - scorer.Share);
        Take(new View(eye, Mathx.LookRotation(way), 2 * Mathx.Rad2Deg * half));
    }

    /// <summary>A corner from the far side flies to men who stand much nearer: over the timeline they are seen, too, and less of the crowd.</summary>
    /// <returns>Units towards the camera.</returns>
    private static float ToThoseWhoWait(Vector3 play, float goal)
    {
        const float nearer = 0.6f, far = 34, near = 16; // part of its way to the middle; units from the goal line
        return nearer * play.Z * Mathx.InverseLerp(PitchMeasures.GoalAreaHalfWidth, PitchMeasures.HalfWidth, play.Z)
            * Mathx.InverseLerp(far, near, PitchMeasures.HalfLength - goal * play.X);
    }

    /// <summary>The ball comes near, and the keeper dives: the picture turns down to him and grows, until he is above the timeline.</summary>
    /// <param name="half">Angle from the middle of the picture to its edge.</param>
    /// <param name="play">So far along the pitch is the ball.</param>
    /// <param name="matters">0..1: how much one cares about him.</param>
    private static void ShowKeeper(ref Vector3 way, ref float half, float play, float matters)
    {
        const float aboveTimeline = 0.68f, turns = 0.15f, inGoal = 2, far = 40, near = 24; // parts of the half height; units
        float ahead = way.Flat().Length(), down = MathF.Atan2(-way.Y, ahead);
        float hidden = MathF.Atan2(Height, Behind - inGoal) - down - aboveTimeline * half;
        hidden *= Mathx.InverseLerp(far, near, PitchMeasures.HalfLength - play) * matters;
        if (hidden <= 0) return;
        float turned = MathF.Min(hidden, turns * half), wider = (hidden - turned) / (1 + aboveTimeline);
        half += wider;
        way.Y = -ahead * MathF.Tan(down + turned + wider);
    }

    /// <summary>Over the crossbar, no net is in the way; it goes a part of the way aside with play.</summary>
    private static Vector3 BehindGoal(Vector3 play, float goal)
    {
        const float follows = 0.5f;
        float aside = Mathx.InverseLerp(PitchMeasures.GoalAreaHalfWidth, PitchMeasures.PenaltyAreaHalfWidth, MathF.Abs(play.Z));
        return new Vector3(goal * (PitchMeasures.HalfLength + Mathx.Lerp(Behind, BehindWing, aside)), Height, play.Z * follows);
    }

    /// <summary>Men are seen from in front, but a ball in the net is seen from the pitch.</summary>
    private static Vector3 AtTouchline(Vector3 play, float goal)
    {
        const float ahead = 12, beforeGoalLine = 12, height = 10, offThePitch = 8, away = 44;
        float along = MathF.Min(goal * play.X + ahead, PitchMeasures.HalfLength - beforeGoalLine);
        return new Vector3(goal * along, height, MathF.Min(-PitchMeasures.HalfWidth - offThePitch, play.Z - away));
    }

    /// <summary>
    /// Men run between play and the lens, and would be huge heads and shoulders at the lower edge. So whoever is cut there goes down out of the
    /// picture, the farther the more of him is below it: nobody sees his feet.
    /// </summary>
    /// <param name="man">Where he stands.</param>
    /// <returns>Units.</returns>
    public float Lowers(Vector3 man)
    {
        const float timeline = 0.14f, begins = 0.34f, gone = 0.4f; // parts of the picture, and of him below the upper edge of the timeline
        return PitchMeasures.SeenHeight * Mathx.InverseLerp(begins, gone, LowerEdge.Below(camera, man, timeline));
    }

    private void Take(View view) => (place.Position, place.Rotation, camera.FieldOfView) = (view.Position, view.Rotation, view.FieldOfView);
}
