using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>
/// Keeps players moving while somebody aims a throw-in or a corner. Each one takes a few steps, looks back at the ball and takes a few more, and his
/// marker follows him.
/// </summary>
internal sealed class SetPieceRuns
{
    /// <summary>How far players move from their place, in units.</summary>
    public const float AtThrowIn = 6, AtCorner = 3;

    private const float MarkerBehind = 0.75f; // share of the receiver's steps
    private const float MarkerReacts = 0.35f; // seconds after the player he marks
    private const float ShortestWait = 0.7f, LongestWait = 1.8f; // seconds between two runs
    private const float Pace = 0.6f; // share of the usual speed

    private readonly Run[] all;
    private readonly RandomSource random;
    private readonly float steps;

    private sealed class Run(SoccerPlayer receiver, SoccerPlayer? marker)
    {
        public SoccerPlayer Receiver => receiver;
        public SoccerPlayer? Marker => marker;
        /// <summary>He stays around this place.</summary>
        public Vector3 Place { get; } = receiver.Position;
        public Vector3 Shown { get; set; }
        public float Wait { get; set; }
        public float MarkerWaits { get; set; }
    }

    /// <param name="markers">In the same order as the receivers. There may be fewer.</param>
    public SetPieceRuns(IEnumerable<SoccerPlayer> receivers, List<SoccerPlayer> markers, float steps, RandomSource random)
    {
        (this.random, this.steps) = (random, steps);
        all = [.. receivers.Select((man, i) => new Run(man, i < markers.Count ? markers[i] : null) { Wait = random.Range(0, ShortestWait) })];
    }

    public void Tick(Vector3 ball, float dt)
    {
        foreach (Run run in all)
        {
            if ((run.Wait -= dt) <= 0)
            {
                run.Wait = random.Range(ShortestWait, LongestWait);
                run.Shown = run.Place + new Vector3(random.Range(-steps, steps), 0, random.Range(-steps, steps) / 2);
                run.MarkerWaits = MarkerReacts;
                Go(run.Receiver, run.Shown);
            }
            if (run.MarkerWaits > 0 && (run.MarkerWaits -= dt) <= 0 && run.Marker is { } marker)
                Go(marker, run.Shown + new Vector3(run.Receiver.ParentTeam!.FieldSide.Attack() * MarkerBehind * steps, 0, 0));
            Watch(run.Receiver, ball);
            if (run.Marker != null) Watch(run.Marker, ball);
        }
    }

    private static void Go(SoccerPlayer man, Vector3 place)
    {
        if (man.IsPlayerControlled) return;
        const float fromLine = 4;
        place.X = Math.Clamp(place.X, fromLine - PitchMeasures.HalfLength, PitchMeasures.HalfLength - fromLine);
        place.Z = Math.Clamp(place.Z, fromLine - PitchMeasures.HalfWidth, PitchMeasures.HalfWidth - fromLine);
        man.Controller.Haste = Pace;
        man.MoveAndChangeState(place, allowSprint: false);
    }

    private static void Watch(SoccerPlayer man, Vector3 ball)
    {
        if (!man.Controller.IsMoving) man.Controller.Watch(ball);
    }
}
