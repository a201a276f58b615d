using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// A level as <see cref="PratciseGame"/> sees it: it is told when to set up, start and restart, and what happens on the pitch. Levels derive from
/// <see cref="LevelFrame"/>.
/// </summary>
public abstract class PratciseData : Component
{
    /// <summary>The user's team.</summary>
    public Team TeamA { get; internal set; } = null!;
    /// <summary>The opponents.</summary>
    public Team TeamB { get; internal set; } = null!;
    public LevelLayout Layout { get; internal set; } = new();

    private Sparkles? sparks;
    /// <summary>Throws up a handful of confetti where something was hit or went right.</summary>
    internal void Cheer(Vector3 at) => (sparks ??= new Sparkles(Object)).Burst(at);

    /// <summary>Called once, when the pitch is ready.</summary>
    public virtual void Init(PratciseDefinition def) { }
    /// <param name="first">False for the next attempt of a series, which starts at once.</param>
    public virtual void Restart(bool first) { }
    /// <summary>Called at the first tap. Returns false if the tap only turned a page, so another one is needed.</summary>
    public virtual bool Prepare() => true;
    /// <summary>The next tap only turns a page.</summary>
    public virtual bool HasMorePages => false;
    public virtual void Play() { }

    public virtual void Success() => Success(false);
    /// <param name="checkpoint">One objective of an attempt that may go on.</param>
    public virtual void Success(bool checkpoint) { }
    public virtual void Fail() => Fail(false);
    public virtual void Fail(bool checkpoint) { }

    /// <summary>A set piece has been kicked.</summary>
    public virtual void Next() { }
    public virtual void StartEmocie(bool winner) { }
    public virtual void StopEmocie() { }
    /// <summary>The ball has left the pitch: into a goal, over a goal line or over a touch line.</summary>
    public virtual void CheckFlags(bool goal, bool behindGoal, bool aut) => Fail();
    public virtual void UpdateProgress(PratciseCheckpoint checkpoint, SceneObject soccerPlayer) { }
    public virtual void UpdateProgressExit(PratciseCheckpoint checkpoint, SceneObject soccerPlayer) { }
    public virtual void UpdateOnOwnerChanged(SceneObject soccerPlayer) { }
    /// <summary>A target has been knocked over at this position. <see cref="UpdateObject"/> then tells which one.</summary>
    public virtual void UpdateCounter(Vector3 position) { }
    public virtual void UpdateObject(SceneObject obj) { }
    public virtual void ResetSprint() { }

    /// <summary>Targets for dead balls. If there are none, a swipe works like any other free kick.</summary>
    public virtual IEnumerable<Vector3> KickTargets => [];
    /// <summary>Whether a ball at this place hits one of them.</summary>
    public virtual bool Hits(Vector3 place) => false;

    /// <summary>For levels with small goals: the point in the small goal that a shot in this direction is aimed at.</summary>
    public virtual Vector3? SmallGoal(Vector3 direction) => null;
    public virtual float SideMeant => 0;

    /// <summary>Squared distance that a swiped shot should cover. False: as far as the goal.</summary>
    public virtual bool HasLocalRefDistance(Vector3 ballPos, out float refDistance)
    {
        refDistance = 10000;
        return false;
    }
}
