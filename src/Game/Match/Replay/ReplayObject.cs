using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>
/// Something that can be replayed. It writes its look as plain numbers and can restore it from them. Two pictures can be blended number by number.
/// </summary>
public class ReplayObject(SceneObject thing)
{
    /// <summary>How many numbers store position and rotation.</summary>
    protected const int Place = 7;

    private Vector3 left;
    private Quaternion leftTurned, before = Quaternion.Identity;

    /// <summary>How many numbers make one picture.</summary>
    public virtual int Size => Place;

    public virtual void UpdateData(Span<float> into)
    {
        (Vector3 at, Quaternion turned) = (thing.Position, thing.Rotation);
        if (Quaternion.Dot(turned, before) < 0) turned = -turned; // the same rotation, but blending with the other sign would make him spin
        before = turned;
        at.CopyTo(into);
        (into[3], into[4], into[5], into[6]) = (turned.X, turned.Y, turned.Z, turned.W);
    }

    public virtual void SetFrame(ReadOnlySpan<float> from) => (thing.Position, thing.Rotation) = PlaceIn(from);

    protected static (Vector3 At, Quaternion Turned) PlaceIn(ReadOnlySpan<float> picture) =>
        (new Vector3(picture), Quaternion.Normalize(new(picture[3], picture[4], picture[5], picture[6])));

    /// <summary>When switched off, the thing is exactly as the game left it.</summary>
    public virtual void ToggleReplayMode(bool replayActive)
    {
        if (replayActive) (left, leftTurned) = (thing.LocalPosition, thing.LocalRotation);
        else (thing.LocalPosition, thing.LocalRotation) = (left, leftTurned);
    }
}

/// <summary>A footballer in his full pose.</summary>
internal sealed class ReplayMan(SoccerPlayer man) : ReplayObject(man.Object)
{
    private readonly FigureRenderer figure = man.Get<FigureRenderer>()!;
    private readonly FilmedPose pose = new();
    private (float Nearer, float Lower) leftDrawn;

    public bool IsGoalkeeper => man.Type == FieldObjectType.Goalkeeper;
    public override int Size => Place + FilmedPose.Size;

    public override void UpdateData(Span<float> into)
    {
        base.UpdateData(into);
        if (figure.Pose is { } now) FilmedPose.Write(now, into[Place..]); else into[Place..].Clear();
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
        if (replayActive) (leftDrawn, figure.Nearer) = ((figure.Nearer, figure.Lower), 0); // the controlled player doesn't stand out in the replay
        else (figure.Nearer, figure.Lower) = leftDrawn;
    }
}

/// <summary>The ball where it was drawn, which matches the feet and hands that played it.</summary>
internal sealed class ReplayBall(Ball ball) : ReplayObject(ball.Object)
{
    public override void UpdateData(Span<float> into)
    {
        base.UpdateData(into);
        ball.SeenAt.CopyTo(into);
    }
}

/// <summary>A net that moves when the ball hits it.</summary>
internal sealed class ReplayNet(GoalPicture goal) : ReplayObject(goal.Object)
{
    public override int Size => 3;
    public override void UpdateData(Span<float> into) => goal.Pushed.CopyTo(into);
    public override void SetFrame(ReadOnlySpan<float> from) => goal.Show(new Vector3(from));
    public override void ToggleReplayMode(bool replayActive) { }
}

/// <summary>The cheering crowd.</summary>
internal sealed class ReplayCrowd(StadiumScenery stands) : ReplayObject(stands.Object)
{
    private const string Cheer = "_Cheer";

    public override int Size => 4;
    public override void UpdateData(Span<float> into) => stands.Crowd.Values[Cheer].CopyTo(into);
    public override void SetFrame(ReadOnlySpan<float> from) => stands.Crowd.Values[Cheer] = new Vector4(from);
    public override void ToggleReplayMode(bool replayActive) { }
}

/// <summary>What the match camera filmed, for the replay camera to show.</summary>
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
