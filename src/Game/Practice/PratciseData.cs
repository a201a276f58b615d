using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// A level as <see cref="PratciseGame"/> sees it: told when to stand ready, to begin and to begin again, and what happens on the
/// pitch. Levels themselves begin from <see cref="LevelFrame"/>.
/// </summary>
public abstract class PratciseData : Component
{
    /// <summary>The user's side, and the other one.</summary>
    public Team TeamA { get; internal set; } = null!;
    public Team TeamB { get; internal set; } = null!;
    public LevelLayout Layout { get; internal set; } = new();

    private Sparkles? sparks;
    /// <summary>A handful of scraps that fly up where something was hit or went right.</summary>
    internal void Cheer(Vector3 at) => (sparks ??= new Sparkles(Object)).Burst(at);

    /// <summary>Once, when the pitch stands.</summary>
    public virtual void Init(PratciseDefinition def) { }
    /// <param name="first">False: the next attempt, which is live at once.</param>
    public virtual void Restart(bool first) { }
    /// <summary>At the first tap; false: the tap has turned a page, wait for another.</summary>
    public virtual bool Prepare() => true;
    /// <summary>The next tap only turns a page.</summary>
    public virtual bool HasMorePages => false;
    public virtual void Play() { }

    public virtual void Success() => Success(false);
    /// <param name="checkpoint">One piece of an attempt that may go on.</param>
    public virtual void Success(bool checkpoint) { }
    public virtual void Fail() => Fail(false);
    public virtual void Fail(bool checkpoint) { }

    /// <summary>A set piece has been kicked.</summary>
    public virtual void Next() { }
    public virtual void StartEmocie(bool winner) { }
    public virtual void StopEmocie() { }
    /// <summary>The ball has left the pitch: into a goal, over a goal line, over a touch line.</summary>
    public virtual void CheckFlags(bool goal, bool behindGoal, bool aut) => Fail();
    public virtual void UpdateProgress(PratciseCheckpoint checkpoint, SceneObject soccerPlayer) { }
    public virtual void UpdateProgressExit(PratciseCheckpoint checkpoint, SceneObject soccerPlayer) { }
    public virtual void UpdateOnOwnerChanged(SceneObject soccerPlayer) { }
    /// <summary>A target was knocked over: where, then which.</summary>
    public virtual void UpdateCounter(Vector3 position) { }
    public virtual void UpdateObject(SceneObject obj) { }
    public virtual void ResetSprint() { }

    /// <summary>For dead balls: what stands there to be hit. None: a swipe is a free kick like any other.</summary>
    public virtual IEnumerable<Vector3> KickTargets => [];

    /// <summary>For levels with small goals: the place in the one at which a shot in this direction is meant.</summary>
    public virtual Vector3? SmallGoal(Vector3 direction) => null;
    public virtual float SideMeant => 0;

    /// <summary>How far a swiped shot is meant to go, squared; false: as far as the goal.</summary>
    public virtual bool HasLocalRefDistance(Vector3 ballPos, out float refDistance)
    {
        refDistance = 10000;
        return false;
    }
}
