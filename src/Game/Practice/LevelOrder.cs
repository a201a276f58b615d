using Corvane.Engine.Content;

namespace Corvane.Dravolin.Practice;

/// <summary>Which level to play, and for which competition.</summary>
/// <param name="CareerDef">The competition's own definition. A <see cref="BaseChallengeDefinition"/> if the level is ranked.</param>
public sealed record LevelOrder(GameType GameType, BaseCareerDefinition? CareerDef, PratciseDefinition Def)
{
    /// <summary>Started on its own: the result counts for no competition.</summary>
    public bool IsAlone { get; private init; }

    /// <summary>The level that the menu has chosen in <see cref="GameInfo"/>.</summary>
    public static LevelOrder? FromMenu(GameInfo info)
    {
        // Practice asks for the same as the basics, because a drill won in one place counts in the other.
        if (Database.Pratcises?.GetPratciseById(info.DrillId) is { } drill) return new LevelOrder(GameType.Pratcise, null, drill) { IsAlone = true };
        return LevelResults.CurrentLevel is { } level && Database.Pratcises?.GetPratciseById(level.PratciseId) is { } def
            ? new LevelOrder(info.GameType, level, def) : null;
    }

    /// <summary>A level on its own, scored as its file says.</summary>
    /// <exception cref="ArgumentException">The file can't be read.</exception>
    public static LevelOrder Alone(ContentFolder content, string file)
    {
        if (new ContentReader(content).Read($"Levels/{file}", LevelJson.Default.LevelLayout) is not { Trial: var trial })
            throw new ArgumentException($"the file of level '{file}' cannot be read");
        PratciseDefinition level = Database.Pratcises?.GetPratcises().FirstOrDefault(p => p.Data == file)
            ?? new PratciseDefinition { Id = 0, Data = file };
        return (trial.Type == LevelChallengeType.Unknown
            ? new LevelOrder(GameType.Pratcise, null, AsDrill(level, trial))
            : new LevelOrder(GameType.DailyChallenge, new TrialDefinition(trial, level), level)) with { IsAlone = true };
    }

    private static PratciseDefinition AsDrill(PratciseDefinition level, LevelTrial trial) => new()
    {
        Id = level.Id, CategoryId = level.CategoryId, Name = level.Name, Data = level.Data,
        NumObjectives = trial.Objectives, NumAttempts = trial.Attempts,
    };
}

/// <summary>A level that was started by name, without the menu. Survives the change of scenes.</summary>
public sealed class LoneLevel : Component
{
    public LevelOrder Order { get; private init; } = null!;

    public static void Put(World world, LevelOrder order)
    {
        world.First<LoneLevel>()?.Object.Destroy();
        world.KeepAcrossScenes(world.Create("lone level").Add(new LoneLevel { Order = order }).Object);
    }
}

/// <summary>Ranks taken from the level's own file.</summary>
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
