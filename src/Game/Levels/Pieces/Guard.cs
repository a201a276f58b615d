using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>An opponent on the move with a field of danger below his feet. He doesn't block anybody himself.</summary>
internal sealed class Guard
{
    private readonly PratciseCheckpoint danger;
    private Vector3 from, to;
    private bool turnsSoon;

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
    /// <param name="turnsSoon">He goes to the nearer one first. If all guards did the same, they would soon leave the middle together.</param>
    public void Patrol(Vector3 start, Vector3 from, Vector3 to, bool turnsSoon = false)
    {
        (this.from, this.to, this.turnsSoon) = (from, to, turnsSoon);
        PutAt(start, NextEnd(start));
    }

    /// <summary>Usually he goes to the farther end, so that a runner who starts at once doesn't find the middle empty.</summary>
    private Vector3 NextEnd(Vector3 at) => Vector3.DistanceSquared(at, from) > Vector3.DistanceSquared(at, to) != turnsSoon ? from : to;

    public void PutAt(Vector3 place, Vector3 facing)
    {
        Man.StopAll(force: true);
        Man.SetPosition(place, useDefaultY: true);
        Man.Controller.LookAt(facing);
        Carry();
    }

    /// <summary>If he stands still, he sets off to the other end.</summary>
    public void Walk()
    {
        if (!Man.Controller.IsMoving)
        {
            Man.MoveAndChangeState(NextEnd(Man.Position), allowSprint: false);
            turnsSoon = false;
        }
        Carry();
    }

    public void Carry() => danger.Position = Man.Position.Flat();

    public void Appear(bool there)
    {
        Man.Object.SetActive(there);
        danger.Object.SetActive(there);
    }
}
