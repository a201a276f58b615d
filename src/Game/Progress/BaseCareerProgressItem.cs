using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress;

/// <summary>What is known of one level on a map.</summary>
public class BaseCareerProgressItem
{
    public BaseCareerProgressItem() { }
    public BaseCareerProgressItem(int levelId) => LevelId = levelId;

    [JsonInclude] public virtual int LevelId { get; protected set; }
    public virtual bool Open { get; set; }
    /// <summary>Won once.</summary>
    public virtual bool Completed { get; set; }
    /// <summary>The map has shown that it opened or was won.</summary>
    public virtual bool Seen { get; set; }
    public virtual bool WasPlayed { get; set; }

    [JsonIgnore] public virtual int NumStars => 0;
    public virtual void SetStars(int s) { }
}
