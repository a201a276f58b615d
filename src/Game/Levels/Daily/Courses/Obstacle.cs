using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>A section of a race course, from where it begins along +x. Its zones carry the codes of <see cref="CourseRun"/>.</summary>
internal abstract class Obstacle(DailyChallengePratcise level, Vector3 at)
{
    /// <summary>Half the width of a course.</summary>
    public const float Half = 15;

    protected DailyChallengePratcise Level => level;
    protected Vector3 At => at;
    protected RandomSource Random => level.World.Random;

    /// <summary>Through it, for an opponent.</summary>
    public virtual IEnumerable<Vector3> Waypoints => [at];
    /// <summary>Points that lie in it.</summary>
    public virtual int MaxScore => 0;

    public abstract bool Owns(PratciseCheckpoint zone);
    /// <summary>Before each attempt.</summary>
    public abstract void ResetAll();
    /// <param name="runner">Who runs this course.</param>
    public virtual void UpdateAll(float dt, Vector3 runner) { }
    /// <summary>Something of it was run into.</summary>
    public virtual void PanakHit(PratciseCheckpoint zone, Vector3 from) { }
    /// <summary>A coin of it was taken, or its ball is spent.</summary>
    public virtual void UpdateObstacle() { }
    /// <summary>It is decided and opens.</summary>
    public virtual void ObstacleState(bool fail) { }

    protected Vector3 Across(float x, float z) => at + new Vector3(x, 0, z);
    protected float Draw(float edge) => Random.Range(-edge, edge);
}
