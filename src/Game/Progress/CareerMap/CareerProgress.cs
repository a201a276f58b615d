using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.CareerMap;

public sealed class CareerProgressNode : BaseCareerProgressItem;

public sealed class CareerProgressSave : IKitRecord
{
    internal const int Format = 6;

    [JsonInclude, JsonPropertyName("progress")] internal Dictionary<int, CareerProgressNode> Nodes { get; set; } = [];
    public KitType KitType { get; set; }
    public int AlternativeKitId { get; set; }
    public int Version { get; set; }

    public bool GetItem(int id, out CareerProgressNode? node) => Nodes.TryGetValue(id, out node);

    /// <summary>If the node already exists, only its completed state is updated.</summary>
    public void AddItem(int id, CareerProgressNode node)
    {
        if (!Nodes.TryAdd(id, node)) Nodes[id].Completed = node.Completed;
    }

    public void Clear() => Nodes.Clear();
}

/// <summary>
/// Progress on the career map. It also stores, for the whole game, which trophies were claimed and which special modes are unlocked. Their ids are
/// used by no node of the map.
/// </summary>
public sealed partial class CareerProgress : GameModeProgress<CareerProgressNode>
{
    private CareerProgressSave? save;

    protected override GameType GameType => GameType.Pratcise;
    protected override string SaveFileName => Core.CareerSaveFileName;
    protected override string ProgressIndexKey => Core.CareerProgressIndexKey;
    protected override string? VersionKey => Core.CareerVersionKey;

    public CareerProgressSave? Save => save;
    protected override object? Record => save;
    public override int CurrentVersion => CareerProgressSave.Format;

    private static IEnumerable<CareerDefinition> AllLevels => Database.Career?.AllLevels ?? [];

    /// <summary>Gives the player the default club until he chooses one, or if his choice was lost.</summary>
    private static void JoinUsualClub()
    {
        if (ChosenTeam.By(Core.SelectedCareerTeamIDKey) < 1) GameData.SetInt(Core.SelectedCareerTeamIDKey, Core.RealCareerDefaultTeamID);
    }

    /// <summary>Only the first node is open.</summary>
    public override void Create()
    {
        JoinUsualClub();
        save = new CareerProgressSave { Version = CurrentVersion };
        foreach (CareerDefinition level in AllLevels)
            if (level.IsUsed) save.Nodes.TryAdd(level.Id, new CareerProgressNode { Open = level.Id == 1 });
    }

    /// <summary>False while the player still has the default club, which nobody has shown him.</summary>
    public bool HasChosenClub => ChosenTeam.By(Core.SelectedCareerTeamIDKey) != Core.RealCareerDefaultTeamID
        || AllLevels.Any(level => level.Type == CareerNodeType.Interactive && IsCompleted(level.Id));

    public void Clear() => save?.Clear();

    // ---------------------------------------------------------------- nodes

    public override bool GetProgressById(int careerId, out CareerProgressNode? node)
    {
        node = null;
        return save != null && save.GetItem(careerId, out node);
    }

    public void SetProgress(int careerId, CareerProgressNode node)
    {
        save ??= new CareerProgressSave { Version = CurrentVersion };
        save.AddItem(careerId, node);
    }

    private CareerProgressNode? NodeOf(int careerId) => GetProgressById(careerId, out CareerProgressNode? node) ? node : null;

    private CareerProgressNode NodeOrNew(int careerId)
    {
        if (NodeOf(careerId) is { } known) return known;
        var node = new CareerProgressNode();
        SetProgress(careerId, node);
        return node;
    }

    private bool IsCompleted(int careerId) => NodeOf(careerId) is { Completed: true };

    /// <summary>Completes a node: a level was won, a club chosen, or one of the map's own trophies claimed.</summary>
    public override bool CompleteNode(int id, out int[] opened)
    {
        if (!base.CompleteNode(id, out opened)) return false;
        if (Database.Career?.GetLevelDataById(id)?.Type == CareerNodeType.Interactive)
            IRewards.Current.AchievementUpdate(Core.AchievementBasicsPickClubId);
        else if (Database.Trophies?.GetTrophyByCareerId(id, GameType.Pratcise) is { } trophy) IsWonToday(trophy);
        return true;
    }

    /// <summary>Puts a trophy of another mode into the trophy room. Returns false if it is already there.</summary>
    public bool ClaimTrophy(TrophyDefinition trophy)
    {
        CareerProgressNode node = NodeOrNew(trophy.CareerId);
        if (node.Completed) return false;
        (node.Open, node.Completed, node.Seen) = (true, true, false);
        foreach (int _ in ContinueProgress(trophy.CareerId)) { } // a match may have been waiting for this trophy
        SaveProgress();
        IsWonToday(trophy);
        return true;
    }

    private static void IsWonToday(TrophyDefinition trophy)
    {
        GameData.SetTime($"{Core.TrophyWonKey}{trophy.ID}", World.Current.Platform.UtcNow);
        IRewards.Current.AchievementUpdate(trophy.AchievementId);
    }

    /// <summary>The local date on which the player won the trophy. Null if it was won before the game recorded dates.</summary>
    public static DateTime? WonOn(TrophyDefinition trophy) =>
        GameData.GetTime($"{Core.TrophyWonKey}{trophy.ID}", out DateTime moment) ? moment.ToLocalTime().Date : null;

    public bool ClaimTrophy(GameType competition) => Database.Trophies?.GetTrophyByType(competition) is { } trophy && ClaimTrophy(trophy);

    /// <summary>Opens a node for good, and creates it if necessary.</summary>
    public void OpenNode(int id) => NodeOrNew(id).Open = true;

    /// <summary>
    /// Opens every node whose predecessors are all won. Each step of the sequence opens one node, so enumerate it to the end. Predecessors that
    /// aren't on the map are ignored.
    /// </summary>
    public override IEnumerable<int> ContinueProgress(int current)
    {
        foreach (CareerDefinition level in AllLevels)
        {
            if (level.Id == current || !GetProgressById(level.Id, out CareerProgressNode? node) || node!.Open || !IsReached(level)) continue;
            node.Open = true;
            yield return level.Id;
        }
    }

    private bool IsReached(CareerDefinition level)
    {
        CareerProgressNode[] before = [.. level.PreviousNodes.Select(NodeOf).OfType<CareerProgressNode>()];
        return before.Length > 0 && Array.TrueForAll(before, n => n is { Open: true, Completed: true }) && MissingTrophy(level) == null;
    }

    /// <summary>
    /// The trophy that a match is still waiting for. Any trophy the player wins opens the next of these matches, so that a single competition can't
    /// block them all. Returns the first one not won yet.
    /// </summary>
    public TrophyDefinition? MissingTrophy(CareerDefinition level)
    {
        if (level.TrophyId < 1) return null;
        CareerDefinition[] waiting = [.. AllLevels.Where(l => l.TrophyId > 0)];
        int[] missing = [.. waiting.Select(l => l.TrophyId).Where(id => !IsTrophyClaimed(id))];
        return waiting.Length - missing.Length > Array.IndexOf(waiting, level) ? null : Database.Trophies?.GetTrophyById(missing[0]);
    }

    /// <summary>Special levels opened by a trophy. If With is a different trophy, both are needed.</summary>
    private static readonly (int Trophy, int With, int Level)[] Specials = [(5, 5, 17), (6, 6, 23), (2, 3, 29), (2, 4, 35)];

    /// <summary>The trophies that must be claimed before this special level opens.</summary>
    public static IEnumerable<TrophyDefinition> TrophiesFor(int special) =>
        from way in Specials
        where way.Level == special
        from id in new[] { way.Trophy, way.With }.Distinct()
        select Database.Trophies!.GetTrophyById(id);

    /// <summary>Opens the special levels that become available with this trophy.</summary>
    public int[] OpenSpecials(int trophyId)
    {
        var given = Specials.Where(s => s.Trophy == trophyId || s.With == trophyId);
        int[] levels = [.. given.Where(s => IsTrophyClaimed(s.Trophy) && IsTrophyClaimed(s.With)).Select(s => s.Level)];
        foreach (int level in levels) OpenNode(level);
        if (levels.Length > 0) SaveProgress();
        return levels;
    }

    // ---------------------------------------------------------------- queries

    public bool HasWon(PratciseDefinition practice) => AllLevels.Any(l => l.PratciseId == practice.Id && IsCompleted(l.Id));
    public bool IsOpen(PratciseDefinition practice) => AllLevels.Any(l => l.PratciseId == practice.Id && NodeOf(l.Id) is { Open: true });

    /// <summary>True if every level that teaches this is won.</summary>
    public bool HasWonAll(BasicsPracticeType family) =>
        Database.Career?.AllPratcisesOfTypeComplete(family).All(level => NodeOf(level.Id) is null or { Completed: true }) == true;

    internal static int FamilyAchievement(BasicsPracticeType family) => family switch
    {
        BasicsPracticeType.Movement => Core.AchievementBasicsAllMovementId,
        BasicsPracticeType.Pass => Core.AchievementBasicsAllPassId,
        BasicsPracticeType.Shoot => Core.AchievementBasicsAllShootId,
        BasicsPracticeType.Kick => Core.AchievementBasicsAllKickId,
        BasicsPracticeType.Defend => Core.AchievementBasicsAllDefendId,
        BasicsPracticeType.Trick => Core.AchievementBasicsAllTrickId,
        BasicsPracticeType.Special => Core.AchievementBasicsAllSpecialId,
        _ => 0,
    };

    public bool IsTrophyClaimed(int trophyId) =>
        Database.Trophies?.GetTrophyById(trophyId) is { CareerId: >= 1 } trophy && IsCompleted(trophy.CareerId);

    /// <summary>The basics are complete, and the whole menu is open.</summary>
    public bool LastTrophyIsClaimed => IsTrophyClaimed(Core.LastBasicsTrophyId);

    /// <summary>Returns true if every level is won.</summary>
    public bool GetStats(out int total, out int completed)
    {
        CareerDefinition[] levels = [.. AllLevels.Where(l => l is { Id: >= 1, Type: CareerNodeType.Pratcise })];
        total = levels.Length;
        completed = levels.Count(l => NodeOf(l.Id) is { Open: true, Completed: true });
        return total >= 1 && completed == total;
    }

    /// <summary>Lessons won, on the map or in practice, and their total number. Big matches don't count as lessons.</summary>
    public (int Won, int Total) Lessons
    {
        get
        {
            CareerDefinition[] all =
                [.. AllLevels.Where(l => l is { Type: CareerNodeType.Pratcise, PratciseType: not BasicsPracticeType.Unknown })];
            return (all.Count(l => IsCompleted(l.Id) || DrillBook.Knows(l.PratciseId)), all.Length);
        }
    }

    public bool IsSpecialModeOpen(SpecialMode mode) =>
        mode != SpecialMode.None && Database.DailyChallenges?.GetSpecialModeByType(mode) is { } special
        && NodeOf(special.UniqueID) is { Open: true };

    // ---------------------------------------------------------------- older formats

    /// <summary>The map has changed since the player completed it: mark everything as won.</summary>
    public void CompleteNodesUpdate(bool save) => Straighten(int.MaxValue, save);

    /// <summary>Treats the map as a straight line: everything up to the furthest point reached is won, and the next node is open.</summary>
    public void PartialNodesUpdate(bool save)
    {
        CareerDefinition[] levels = [.. AllLevels];
        int LastWhere(Func<CareerProgressNode, bool> holds) =>
            Math.Max(0, Array.FindLastIndex(levels, l => NodeOf(l.Id) is { } node && holds(node)));
        int open = LastWhere(n => n.Open), won = LastWhere(n => n.Completed);
        Straighten(won == open && !LastTrophyIsClaimed ? open + 1 : open, save);
    }

    /// <param name="next">Index of the one level that is open but not won.</param>
    private void Straighten(int next, bool doSave)
    {
        bool changed = false;
        foreach ((int i, CareerDefinition level) in AllLevels.Index())
        {
            (bool open, bool won) = (i <= next, i < next);
            CareerProgressNode node = NodeOrNew(level.Id);
            if (node.Open == open && node.Completed == won) continue;
            (node.Open, node.Completed, node.Seen, changed) = (open, won, false, true);
        }
        if (changed && doSave) SaveProgress();
    }

    /// <summary>Opens every level that can be reached. The map may have changed since the last save.</summary>
    private void OpenReachedLevels()
    {
        foreach (CareerDefinition level in AllLevels)
        {
            if (!level.IsUsed) continue;
            CareerProgressNode node = NodeOrNew(level.Id);
            node.Open |= IsReached(level);
        }
    }

    protected override void OnSaveFileLoadSuccess()
    {
        JoinUsualClub();
        if (!WasUpdated)
        {
            OpenReachedLevels();
            return;
        }
        if (LastTrophyIsClaimed) CompleteNodesUpdate(false);
        else if (Version > 2) PartialNodesUpdate(false);
        else Create();
        UpdateVersion();
        SaveProgress();
    }

    // ---------------------------------------------------------------- loading

    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);
}
