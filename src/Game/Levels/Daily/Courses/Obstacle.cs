using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>A section of a course, which begins at this place and goes on along +x. Its zones carry the codes of <see cref="CourseRun"/>.</summary>
internal abstract class Obstacle(DailyChallengePratcise level, Vector3 at)
{
    /// <summary>Half the width of a course.</summary>
    public const float Half = 15;

    protected DailyChallengePratcise Level => level;
    protected Vector3 At => at;
    protected RandomSource Random => level.World.Random;

    /// <summary>An opponent's way through the section.</summary>
    public virtual IEnumerable<Vector3> Waypoints => [at];
    /// <summary>Points to be won in this section.</summary>
    public virtual int MaxScore => 0;

    public abstract bool Owns(PratciseCheckpoint zone);
    /// <summary>Called before each attempt.</summary>
    public abstract void ResetAll();
    /// <param name="runner">The player on this course.</param>
    public virtual void UpdateAll(float dt, Vector3 runner) { }
    /// <summary>Somebody ran into something in this section.</summary>
    public virtual void PanakHit(PratciseCheckpoint zone, Vector3 from) { }
    /// <summary>A coin in this section was taken, or its ball was used.</summary>
    public virtual void UpdateObstacle() { }
    /// <summary>The section is decided, and the way on opens.</summary>
    public virtual void ObstacleState(bool fail) { }

    protected Vector3 Across(float x, float z) => at + new Vector3(x, 0, z);
    protected float Draw(float edge) => Random.Range(-edge, edge);
}
