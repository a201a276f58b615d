using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice;

/// <summary>Which level is to be played, and for whom.</summary>
/// <param name="CareerDef">The competition's own definition; a <see cref="BaseChallengeDefinition"/> where it is ranked.</param>
public sealed record LevelOrder(GameType GameType, BaseCareerDefinition? CareerDef, PratciseDefinition Def)
{
    /// <summary>What the menu has written into <see cref="GameInfo"/>.</summary>
    public static LevelOrder? FromMenu(GameInfo info) =>
        LevelResults.CurrentLevel is { } level && Database.Pratcises?.GetPratciseById(level.PratciseId) is { } def
            ? new LevelOrder(info.GameType, level, def) : null;
}

/// <summary>A level that is started by itself, scored as its own file says. Outlives the change of scenes.</summary>
public sealed class LoneLevel : Component
{
    public LevelOrder Order { get; private set; } = null!;

    public static void Put(World world, string file, LevelTrial trial)
    {
        world.First<LoneLevel>()?.Object.Destroy();
        PratciseDefinition level = Database.Pratcises?.GetPratcises().FirstOrDefault(p => p.Data == file)
            ?? new PratciseDefinition { Id = 0, Data = file };
        bool ranked = trial.Type != LevelChallengeType.Unknown;
        var lone = world.Create("lone level").Add(new LoneLevel());
        lone.Order = ranked
            ? new LevelOrder(GameType.DailyChallenge, new TrialDefinition(trial, level), level)
            : new LevelOrder(GameType.Pratcise, null, AsDrill(level, trial));
        world.KeepAcrossScenes(lone.Object);
    }

    private static PratciseDefinition AsDrill(PratciseDefinition level, LevelTrial trial) => new()
    {
        Id = level.Id, CategoryId = level.CategoryId, Name = level.Name, Data = level.Data,
        NumObjectives = trial.Objectives, NumAttempts = trial.Attempts,
    };
}

/// <summary>Ranks from the level's own file.</summary>
internal sealed class TrialDefinition : BaseChallengeDefinition
{
    private readonly PratciseDefinition level;

    public TrialDefinition(LevelTrial trial, PratciseDefinition level)
    {
        this.level = level;
        (Id, PratciseId) = (level.Id, level.Id);
        Take(trial);
    }

    public override string LocalizedTitle => level.Title;
    public override string LocalizedLongDescription => level.DescriptionLong;
    public override string LocalizedLongDescriptionSwipe => level.DescriptionLongSwipe;
}
