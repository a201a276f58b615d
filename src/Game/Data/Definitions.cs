using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

/// <summary>An entry of a content file.</summary>
public class BaseDatabaseDefinition
{
    [JsonPropertyName("name")] public virtual string Name { get; set; } = "";
    [JsonPropertyName("id"), JsonRequired] public virtual int Id { get; init; }
}

/// <summary>A level of a competition. Its practice definition describes the level itself.</summary>
public class BaseCareerDefinition : BaseDatabaseDefinition
{
    [JsonPropertyName("pratciseId")] public virtual int PratciseId { get; init; }
    // The JSON reader only keeps default values of properties with `set`, not with `init`.
    public string Title { get; set; } = "";
    public bool IsLocalized { get; init; }
    [JsonPropertyName("stadiumId")] public virtual int StadiumId { get; init; }
    /// <summary>Position on the map. Null: the map chooses one.</summary>
    public Vector2? At { get; init; }
    /// <summary>Name of the icon on its node.</summary>
    public string? Icon { get; init; }

    [JsonIgnore] public virtual string LocalizedTitle => "";
    [JsonIgnore] public virtual string LocalizedLongDescription => "";
    [JsonIgnore] public virtual string LocalizedLongDescriptionSwipe => "";

    /// <summary>The competition's own text, or the practice level's if there is none.</summary>
    /// <param name="part">title, desc, desclong or desclong_swipe.</param>
    protected string Text(string key, string part) => Loc.Get(key, Loc.Get($"pratcise_{PratciseId}_{part}"));

    /// <summary>The long text for swiping. If there is none, the usual one.</summary>
    protected string SwipeText(string key) => Text(key, "desclong_swipe") is var text and not Loc.NotTranslated ? text : LocalizedLongDescription;
}

public enum LevelChallengeType { Unknown, Time, Score, Attempts }

[Flags]
public enum LevelChallengeTypeFlag { None = 0, Time = 1, Score = 2, Objectives = 4, Attempts = 8, Goals = 16 }

/// <summary>What the player needs for one star.</summary>
public sealed class LevelChallengeRank
{
    /// <summary>0: the rank's standard reward.</summary>
    public int Reward { get; init; }

    [JsonInclude, JsonPropertyName("threshold")] internal int ButtonsThreshold { get; init; }
    [JsonInclude, JsonPropertyName("altThreshold")] internal int SwipeThreshold { get; init; }

    /// <summary>Players who swipe may have a different threshold. Those who use keys have the usual one.</summary>
    [JsonIgnore]
    public int Threshold => SwipeThreshold > 0 && PlayerSettings.Swipe && PlayerSettings.OnlyPoints(World.Current.Input)
        ? SwipeThreshold : ButtonsThreshold;
}

/// <summary>A level that is scored by ranks, the easiest first. Without its own type, it is scored as the level's file says.</summary>
public class BaseChallengeDefinition : BaseCareerDefinition
{
    public const int Rank0BaseReward = 80, Rank1BaseReward = 160, Rank2BaseReward = 240, FailBaseReward = 10;

    [JsonPropertyName("type")] public virtual LevelChallengeType Type { get; set; }
    [JsonInclude, JsonPropertyName("typeFlag")] internal LevelChallengeTypeFlag TypeFlag { get; set; }
    [JsonPropertyName("numObjectives")] public virtual int NumObjectives { get; set; }
    [JsonPropertyName("numAttempts")] public virtual int NumAttempts { get; set; }
    [JsonInclude, JsonPropertyName("ranks")] internal LevelChallengeRank[] Ranks { get; set; } = [];

    /// <summary>The score is the number of attempts. Fewer are better.</summary>
    [JsonIgnore]
    public bool CountsAttempts =>
        Type == LevelChallengeType.Attempts && HasType(LevelChallengeTypeFlag.Attempts | LevelChallengeTypeFlag.Objectives);

    internal void Take(LevelTrial trial)
    {
        (Type, TypeFlag, NumObjectives, NumAttempts) = (trial.Type, trial.Shows, trial.Objectives, trial.Attempts);
        if (!trial.IsRanked) (Type, TypeFlag) = (LevelChallengeType.Attempts, LevelChallengeTypeFlag.Attempts | LevelChallengeTypeFlag.Objectives);
        Ranks = [.. trial.Ranks.Select((t, i) => new LevelChallengeRank
        {
            ButtonsThreshold = t, SwipeThreshold = trial.SwipeRanks.ElementAtOrDefault(i),
        })];
    }

    [JsonIgnore] public virtual int NumRanks => Ranks.Length;
    public virtual LevelChallengeRank? GetRank(int index) => index >= 0 && index < Ranks.Length ? Ranks[index] : null;
    public virtual bool HasType(LevelChallengeTypeFlag t) => (TypeFlag & t) == t;

    /// <summary>What a rank asks for, in the player's language, such as "Score 1000 points".</summary>
    public string WordsOf(LevelChallengeRank rank)
    {
        string key = HasType(LevelChallengeTypeFlag.Goals) ? "challenge_goals_desc" : Type switch
        {
            LevelChallengeType.Time => "challenge_time_desc",
            LevelChallengeType.Attempts => rank.Threshold == 1 ? "challenge_attempt_one" : "challenge_attempt_desc",
            _ => "challenge_score_desc",
        };
        return string.Format(Loc.Get(key), rank.Threshold);
    }

    /// <summary>What the clock of a race still has to show for this rank. Empty in other levels.</summary>
    /// <remarks>One second less than is left then, because the clock doesn't show fractions.</remarks>
    public string ClockAt(int rank) => Type == LevelChallengeType.Time && GetRank(rank) is { } its
        ? Utils.FormatTime(Math.Max(0, GetRank(0)!.Threshold - its.Threshold - 1), out _, out _) : "";

    public static int GetBaseReward(int rank) => rank switch { 0 => Rank0BaseReward, 1 => Rank1BaseReward, 2 => Rank2BaseReward, _ => 0 };
    public static int GetBaseFailReward() => FailBaseReward;

    public static int GetRankScore(BaseChallengeDefinition level, int rank) =>
        level.GetRank(rank)!.Reward is var reward and not 0 ? reward : GetBaseReward(rank);

    /// <summary>Stars for this reward. A lost level earns none.</summary>
    public static int GetRankByScore(BaseChallengeDefinition level, int score)
    {
        for (int i = 0; i < level.NumRanks; i++)
            if (score == GetRankScore(level, i) || score == GetBaseReward(i)) return i + 1;
        return 0;
    }
}

/// <summary>A content file that contains one list of entries.</summary>
public class BaseLevelDatabase<T> where T : BaseDatabaseDefinition
{
    [JsonInclude, JsonPropertyName("levels"), JsonRequired] internal T[] Levels { get; set; } = [];

    [JsonIgnore] public virtual int Size => Levels.Length;
    [JsonIgnore] public virtual IEnumerable<T> AllLevels => Levels;

    public virtual T? GetLevelDataById(int id)
    {
        foreach (T level in Levels)
            if (level.Id == id) return level;
        return null;
    }
}
