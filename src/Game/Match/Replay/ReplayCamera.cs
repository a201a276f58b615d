using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>Where a replay is filmed from.</summary>
public enum ReplayView { Touchline, BehindGoal, AsItWas }

/// <summary>The camera of replays. It knows where the ball will go, and follows it smoothly.</summary>
internal sealed class ReplayCamera(SceneObject place)
{
    // Half the height of the picture at the ball, in units.
    private const float NearSize = 6.5f;
    private const float GoalSize = 7;

    private const int SmoothOver = Film.PerSecond / 2; // pictures before and after that smooth the ball's path
    private const float UnderPlay = 0.2f; // play is above the timeline, so the centre is lower by this share of half the picture
    private const float Breast = 2; // height at which players are looked at

    // However high the ball flies, the grass below it stays visible, with the players who wait there.
    private const float AboveGrass = 1.6f; // from the grass above the timeline to the upper edge, in halves of the picture's height
    private const float OverBall = 1.5f; // room above the ball

    // Position of the camera behind a goal.
    private const float Behind = 14;
    private const float BehindWing = 9; // beside the goal, where it would otherwise see the end of the stand
    private const float Height = 14;

    /// <summary>In front of the match cameras.</summary>
    private readonly Camera camera = place.Add(new Camera { Depth = 10, Enabled = false });

    public bool Enabled { set => camera.Enabled = value; }
    public ReplayView View { get; set; }

    /// <param name="ball">Its number in the recording.</param>
    /// <param name="goal">-1 or 1: the end that the ball goes to.</param>
    public void Look(Film film, int ball, float at, float goal, ReplayEye asItWas)
    {
        if (View == ReplayView.AsItWas)
        {
            Take(new View(asItWas.Position, asItWas.Rotation, asItWas.FieldOfView));
            return;
        }
        Vector3 middle = film.Around(ball, at, SmoothOver);
        bool isBehind = View == ReplayView.BehindGoal;
        if (!isBehind) middle.Z -= ToThoseWhoWait(middle, goal);
        float size = MathF.Max(isBehind ? GoalSize : NearSize, (film.Crest(ball, at, SmoothOver) + OverBall) / AboveGrass);
        middle.Y = MathF.Min(middle.Y / 2 + Breast, size * (AboveGrass - 1 + UnderPlay));
        const float inGoal = 2; // so that the camera never looks straight down into the net, but the ball in it stays above the timeline
        if (isBehind) middle.X = goal * MathF.Min(goal * middle.X, PitchMeasures.HalfLength + inGoal);
        Vector3 eye = isBehind ? BehindGoal(middle, goal) : AtTouchline(middle, goal);
        Vector3 way = middle - new Vector3(0, size * UnderPlay, 0) - eye;
        float half = MathF.Atan(size / way.Length());
        if (isBehind) ShowKeeper(ref way, ref half, goal * middle.X);
        Take(new View(eye, Mathx.LookRotation(way), 2 * Mathx.Rad2Deg * half));
    }

    /// <summary>At a corner from the far side, moves the picture towards the players who wait for it, instead of showing the crowd.</summary>
    /// <returns>Units towards the camera.</returns>
    private static float ToThoseWhoWait(Vector3 play, float goal)
    {
        const float nearer = 0.6f; // share of the way to the middle of the pitch
        const float far = 34, near = 16; // units from the goal line: between them this comes into effect
        return nearer * play.Z * Mathx.InverseLerp(PitchMeasures.GoalAreaHalfWidth, PitchMeasures.HalfWidth, play.Z)
            * Mathx.InverseLerp(far, near, PitchMeasures.HalfLength - goal * play.X);
    }

    /// <summary>When the ball comes close to the goal, turns down to the goalkeeper and widens until he is above the timeline.</summary>
    /// <param name="half">Angle from the centre of the picture to its edge.</param>
    /// <param name="play">Position of the ball along the pitch.</param>
    private static void ShowKeeper(ref Vector3 way, ref float half, float play)
    {
        const float aboveTimeline = 0.68f; // from the centre of the picture down to the timeline, as a share of half its height
        const float mostTurn = 0.15f; // the same unit; for the rest the picture widens
        const float inGoal = 2; // units behind the goal line where the goalkeeper may still be
        const float far = 40, near = 24; // units from the ball to the goal line: between them this comes into effect
        float ahead = way.Flat().Length(), down = MathF.Atan2(-way.Y, ahead);
        float hidden = MathF.Atan2(Height, Behind - inGoal) - down - aboveTimeline * half;
        hidden *= Mathx.InverseLerp(far, near, PitchMeasures.HalfLength - play);
        if (hidden <= 0) return;
        float turned = MathF.Min(hidden, mostTurn * half), wider = (hidden - turned) / (1 + aboveTimeline);
        half += wider;
        way.Y = -ahead * MathF.Tan(down + turned + wider);
    }

    /// <summary>A place above the crossbar, where no net is in the way. It partly follows play to the side.</summary>
    private static Vector3 BehindGoal(Vector3 play, float goal)
    {
        const float follows = 0.5f;
        float aside = Mathx.InverseLerp(PitchMeasures.GoalAreaHalfWidth, PitchMeasures.PenaltyAreaHalfWidth, MathF.Abs(play.Z));
        return new Vector3(goal * (PitchMeasures.HalfLength + Mathx.Lerp(Behind, BehindWing, aside)), Height, play.Z * follows);
    }

    /// <summary>A place from which players are seen from the front, but a ball in the net from the pitch.</summary>
    private static Vector3 AtTouchline(Vector3 play, float goal)
    {
        const float ahead = 12, away = 44; // units from play
        const float beforeGoalLine = 12, offThePitch = 8, height = 10;
        float along = MathF.Min(goal * play.X + ahead, PitchMeasures.HalfLength - beforeGoalLine);
        return new Vector3(goal * along, height, MathF.Min(-PitchMeasures.HalfWidth - offThePitch, play.Z - away));
    }

    /// <summary>
    /// Players between play and the camera would be huge heads at the lower edge. So whoever is cut off there sinks out of the picture, which nobody
    /// notices because his feet are hidden.
    /// </summary>
    /// <param name="man">Where he stands.</param>
    /// <returns>How far he sinks, in units.</returns>
    public float Lowers(Vector3 man)
    {
        const float timeline = 0.14f; // share of the picture's height
        const float begins = 0.34f, gone = 0.4f; // share of the player that the timeline covers
        return PitchMeasures.SeenHeight * Mathx.InverseLerp(begins, gone, LowerEdge.Below(camera, man, timeline));
    }

    private void Take(View view) => (place.Position, place.Rotation, camera.FieldOfView) = (view.Position, view.Rotation, view.FieldOfView);
}
