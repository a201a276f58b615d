using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>An opponent on the move with a field of danger below his feet. He doesn't block anybody himself.</summary>
internal sealed class Guard
{
    private readonly PratciseCheckpoint danger;
    private Vector3 from, to;

    public Guard(SoccerPlayer man, PratciseCheckpoint danger)
    {
        (Man, this.danger) = (man, danger);
        man.Controller.ToggleDefaultCollider(false);
    }

    public SoccerPlayer Man { get; }
    /// <summary>Share of his full speed.</summary>
    public float Pace { set => Man.Controller.SetMaxSpeed(value); }

    public static Guard[] Each(SoccerPlayer[] men, PratciseCheckpoint[] dangers) =>
        [.. men.Zip(dangers, (man, danger) => new Guard(man, danger))];

    /// <summary>Makes him walk to and fro between two points. He already faces the one where he will go first.</summary>
    public void Patrol(Vector3 start, Vector3 from, Vector3 to)
    {
        (this.from, this.to) = (from, to);
        PutAt(start, FartherEnd(start));
    }

    /// <summary>He goes to the farther end first, so that a runner who starts at once doesn't find the middle empty.</summary>
    private Vector3 FartherEnd(Vector3 at) => Vector3.DistanceSquared(at, from) > Vector3.DistanceSquared(at, to) ? from : to;

    public void PutAt(Vector3 place, Vector3 facing)
    {
        Man.StopAll(force: true);
        Man.SetPosition(place, useDefaultY: true);
        Man.Controller.LookAt(facing);
        Carry();
    }

    /// <summary>If he stands still, he sets off to the farther end.</summary>
    public void Walk()
    {
        if (!Man.Controller.IsMoving) Man.MoveAndChangeState(FartherEnd(Man.Position), allowSprint: false);
        Carry();
    }

    public void Carry() => danger.Position = Man.Position.Flat();

    public void Appear(bool there)
    {
        Man.Object.SetActive(there);
        danger.Object.SetActive(there);
    }
}
