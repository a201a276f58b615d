using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>
/// Something that is seen again. It writes down how it looks as plain numbers, and can look so once more; two pictures of it can be
/// mixed number by number.
/// </summary>
public class ReplayObject(SceneObject thing)
{
    /// <summary>Numbers of a place and a turn.</summary>
    protected const int Place = 7;

    private Vector3 left;
    private Quaternion leftTurned, before = Quaternion.Identity;

    /// <summary>So many numbers are one picture.</summary>
    public virtual int Size => Place;

    public virtual void UpdateData(Span<float> into)
    {
        (Vector3 at, Quaternion turned) = (thing.Position, thing.Rotation);
        if (Quaternion.Dot(turned, before) < 0) turned = -turned; // the same turn; mixed with the other one he would spin round
        before = turned;
        at.CopyTo(into);
        (into[3], into[4], into[5], into[6]) = (turned.X, turned.Y, turned.Z, turned.W);
    }

    public virtual void SetFrame(ReadOnlySpan<float> from) => (thing.Position, thing.Rotation) = PlaceIn(from);

    protected static (Vector3 At, Quaternion Turned) PlaceIn(ReadOnlySpan<float> picture) =>
        (new Vector3(picture), Quaternion.Normalize(new(picture[3], picture[4], picture[5], picture[6])));

    /// <summary>Off: it is again exactly as the game has left it.</summary>
    public virtual void ToggleReplayMode(bool replayActive)
    {
        if (replayActive) (left, leftTurned) = (thing.LocalPosition, thing.LocalRotation);
        else (thing.LocalPosition, thing.LocalRotation) = (left, leftTurned);
    }
}

/// <summary>A footballer, to the last finger.</summary>
internal sealed class ReplayMan(SoccerPlayer man) : ReplayObject(man.Object)
{
    private readonly FigureRenderer figure = man.Get<FigureRenderer>()!;
    private readonly FilmedPose pose = new();
    private (float Nearer, float Lower) leftDrawn;

    public SoccerPlayer Man => man;
    public bool IsGoalkeeper => man.Type == FieldObjectType.Goalkeeper;
    public override int Size => Place + FilmedPose.Size;

    public override void UpdateData(Span<float> into)
    {
        base.UpdateData(into);
        if (figure.Pose is { } now) FilmedPose.Write(now, into[Place..]);
    }

    public override void SetFrame(ReadOnlySpan<float> from)
    {
        base.SetFrame(from);
        pose.Read(from[Place..]);
    }

    public void ClearTheView(ReplayCamera eye) => figure.Lower = eye.Lowers(figure.Object.Position);

    public override void ToggleReplayMode(bool replayActive)
    {
        base.ToggleReplayMode(replayActive);
        figure.Pose = replayActive ? pose : null;
        if (replayActive) (leftDrawn, figure.Nearer) = ((figure.Nearer, figure.Lower), 0); // whoever is steered now is one of many there
        else (figure.Nearer, figure.Lower) = leftDrawn;
    }
}

/// <summary>Where it was seen: there feet and hands have played it.</summary>
internal sealed class ReplayBall(Ball ball) : ReplayObject(ball.Object)
{
    public override void UpdateData(Span<float> into)
    {
        base.UpdateData(into);
        ball.SeenAt.CopyTo(into);
    }
}

/// <summary>A net that gives way.</summary>
internal sealed class ReplayNet(GoalPicture goal) : ReplayObject(goal.Object)
{
    public override int Size => 3;
    public override void UpdateData(Span<float> into) => goal.Pushed.CopyTo(into);
    public override void SetFrame(ReadOnlySpan<float> from) => goal.Show(new Vector3(from));
    public override void ToggleReplayMode(bool replayActive) { }
}

/// <summary>The people in the stands: how they cheer.</summary>
internal sealed class ReplayCrowd(StadiumScenery stands) : ReplayObject(stands.Object)
{
    private const string Cheer = "_Cheer";

    public override int Size => 4;
    public override void UpdateData(Span<float> into) => stands.Crowd.Values[Cheer].CopyTo(into);
    public override void SetFrame(ReadOnlySpan<float> from) => stands.Crowd.Values[Cheer] = new Vector4(from);
    public override void ToggleReplayMode(bool replayActive) { }
}

/// <summary>What the match's own camera has filmed, for another one to show.</summary>
internal sealed class ReplayEye(Camera filmed) : ReplayObject(filmed.Object)
{
    public override int Size => Place + 1;

    public Vector3 Position { get; private set; }
    public Quaternion Rotation { get; private set; }
    public float FieldOfView { get; private set; }

    public override void UpdateData(Span<float> into)
    {
        base.UpdateData(into);
        into[Place] = filmed.FieldOfView;
    }

    public override void SetFrame(ReadOnlySpan<float> from) => ((Position, Rotation), FieldOfView) = (PlaceIn(from), from[Place]);

    public override void ToggleReplayMode(bool replayActive) { }
}
