using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress;

/// <summary>The player's progress with one level of a map.</summary>
public class BaseCareerProgressItem
{
    public BaseCareerProgressItem() { }
    public BaseCareerProgressItem(int levelId) => LevelId = levelId;

    [JsonInclude] public virtual int LevelId { get; protected set; }
    public virtual bool Open { get; set; }
    /// <summary>Won at least once.</summary>
    public virtual bool Completed { get; set; }
    /// <summary>The map has already shown that the level was opened or won.</summary>
    public virtual bool Seen { get; set; }
    public virtual bool WasPlayed { get; set; }

    [JsonIgnore] public virtual int NumStars => 0;
    public virtual void SetStars(int s) { }
}
