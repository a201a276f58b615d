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

    /// <summary>One that is already there only learns whether it is completed.</summary>
    public void AddItem(int id, CareerProgressNode node)
    {
        if (!Nodes.TryAdd(id, node)) Nodes[id].Completed = node.Completed;
    }

    public void Clear() => Nodes.Clear();
}

/// <summary>
/// The career's map. Its nodes also remember for the whole game which trophies were claimed and which special modes are
/// unlocked: those have ids that no node of the map uses.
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

    /// <summary>Until the player chooses a club, and when his choice is lost, he plays for the usual one: nobody plays for none.</summary>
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

    /// <summary>Before, he plays for the usual one without having seen it.</summary>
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
    private bool IsCompleted(int careerId) => NodeOf(careerId) is { Completed: true };

    /// <summary>A level is won, a club chosen, or one of the map's own trophies claimed.</summary>
    public override bool CompleteNode(int id, out int[] opened)
    {
        if (!base.CompleteNode(id, out opened)) return false;
        if (Database.Career?.GetLevelDataById(id)?.Type == CareerNodeType.Interactive)
            IRewards.Current.AchievementUpdate(Core.AchievementBasicsPickClubId);
        else if (Database.Trophies?.GetTrophyByCareerId(id, GameType.Pratcise) is { } trophy) IsWonToday(trophy);
        return true;
    }

    /// <summary>A trophy of another mode goes into the trophy room. False when it stands there already.</summary>
    public bool ClaimTrophy(TrophyDefinition trophy)
    {
        if (!GetProgressById(trophy.CareerId, out CareerProgressNode? node)) SetProgress(trophy.CareerId, node = new CareerProgressNode());
        if (node!.Completed) return false;
        (node.Open, node.Completed, node.Seen) = (true, true, false);
        foreach (int _ in ContinueProgress(trophy.CareerId)) { } // a match may have waited for it
        SaveProgress();
        IsWonToday(trophy);
        return true;
    }

    private static void IsWonToday(TrophyDefinition trophy)
    {
        GameData.SetTime($"{Core.TrophyWonKey}{trophy.ID}", World.Current.Platform.UtcNow);
        IRewards.Current.AchievementUpdate(trophy.AchievementId);
    }

    /// <summary>The player's day on which he won it; none: that was before anybody wrote it down.</summary>
    public static DateTime? WonOn(TrophyDefinition trophy) =>
        GameData.GetTime($"{Core.TrophyWonKey}{trophy.ID}", out DateTime moment) ? moment.ToLocalTime().Date : null;

    public bool ClaimTrophy(GameType competition) => Database.Trophies?.GetTrophyByType(competition) is { } trophy && ClaimTrophy(trophy);

    /// <summary>Opens for good what had no node yet, or a closed one.</summary>
    public void OpenNode(int id)
    {
        if (!GetProgressById(id, out CareerProgressNode? node)) SetProgress(id, node = new CareerProgressNode());
        node!.Open = true;
    }

    /// <summary>
    /// Opens the nodes all of whose forerunners are won, one for each step of the sequence: walk it to its end. A forerunner
    /// that stands on no map does not count.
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
    /// For which a match waits. Whichever trophy the player wins opens the next of these matches: nobody is kept from all of them by one
    /// competition. Named is the first that he has not won.
    /// </summary>
    public TrophyDefinition? MissingTrophy(CareerDefinition level)
    {
        if (level.TrophyId < 1) return null;
        CareerDefinition[] waiting = [.. AllLevels.Where(l => l.TrophyId > 0)];
        int[] missing = [.. waiting.Select(l => l.TrophyId).Where(id => !IsTrophyClaimed(id))];
        return waiting.Length - missing.Length > Array.IndexOf(waiting, level) ? null : Database.Trophies?.GetTrophyById(missing[0]);
    }

    /// <summary>Special levels that a trophy opens; with a second number only together with that other trophy.</summary>
    private static readonly (int Trophy, int With, int Level)[] Specials = [(5, 5, 17), (6, 6, 23), (2, 3, 29), (2, 4, 35)];

    /// <summary>The trophies that must be claimed before a special level opens.</summary>
    public static IEnumerable<TrophyDefinition> TrophiesFor(int special) =>
        from way in Specials
        where way.Level == special
        from id in new[] { way.Trophy, way.With }.Distinct()
        select Database.Trophies!.GetTrophyById(id);

    /// <summary>Opens the special levels that the claimed trophy gives.</summary>
    public int[] OpenSpecials(int trophyId)
    {
        var given = Specials.Where(s => s.Trophy == trophyId || s.With == trophyId);
        int[] levels = [.. given.Where(s => IsTrophyClaimed(s.Trophy) && IsTrophyClaimed(s.With)).Select(s => s.Level)];
        foreach (int level in levels) OpenNode(level);
        if (levels.Length > 0) SaveProgress();
        return levels;
    }

    // ---------------------------------------------------------------- asking

    public bool HasWon(PratciseDefinition practice) => AllLevels.Any(l => l.PratciseId == practice.Id && IsCompleted(l.Id));
    public bool IsOpen(PratciseDefinition practice) => AllLevels.Any(l => l.PratciseId == practice.Id && NodeOf(l.Id) is { Open: true });

    /// <summary>Every level that teaches this.</summary>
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

    /// <summary>The basics are over: the whole menu is open.</summary>
    public bool LastTrophyIsClaimed => IsTrophyClaimed(Core.LastBasicsTrophyId);

    /// <summary>True when every level is won.</summary>
    public bool GetStats(out int total, out int completed)
    {
        CareerDefinition[] levels = [.. AllLevels.Where(l => l is { Id: >= 1, Type: CareerNodeType.Pratcise })];
        total = levels.Length;
        completed = levels.Count(l => NodeOf(l.Id) is { Open: true, Completed: true });
        return total >= 1 && completed == total;
    }

    /// <summary>Lessons won, here or in practice, and all there are. A big match belongs to no family and is none.</summary>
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

    /// <summary>The map has changed since the player finished it: all of it is won.</summary>
    public void CompleteNodesUpdate(bool save) => Straighten(int.MaxValue, save);

    /// <summary>Makes the map a straight ladder, won up to the furthest point reached, the next node open.</summary>
    public void PartialNodesUpdate(bool save)
    {
        CareerDefinition[] levels = [.. AllLevels];
        int LastWhere(Func<CareerProgressNode, bool> holds) =>
            Math.Max(0, Array.FindLastIndex(levels, l => NodeOf(l.Id) is { } node && holds(node)));
        int open = LastWhere(n => n.Open), won = LastWhere(n => n.Completed);
        Straighten(won == open && !LastTrophyIsClaimed ? open + 1 : open, save);
    }

    /// <param name="next">Place on the map of the one that is open and not won.</param>
    private void Straighten(int next, bool doSave)
    {
        bool changed = false;
        foreach ((int i, CareerDefinition level) in AllLevels.Index())
        {
            (bool open, bool won) = (i <= next, i < next);
            if (!GetProgressById(level.Id, out CareerProgressNode? node)) SetProgress(level.Id, node = new CareerProgressNode());
            else if (node!.Open == open && node.Completed == won) continue;
            (node.Open, node.Completed, node.Seen, changed) = (open, won, false, true);
        }
        if (changed && doSave) SaveProgress();
    }

    /// <summary>The map may have changed since: what can be reached now is open.</summary>
    private void OpenWhatIsReached()
    {
        foreach (CareerDefinition level in AllLevels)
        {
            if (!level.IsUsed) continue;
            if (NodeOf(level.Id) == null) SetProgress(level.Id, new CareerProgressNode());
            if (IsReached(level)) NodeOf(level.Id)!.Open = true;
        }
    }

    protected override void OnSaveFileLoadSuccess()
    {
        JoinUsualClub();
        if (!WasUpdated)
        {
            OpenWhatIsReached();
            return;
        }
        if (LastTrophyIsClaimed) CompleteNodesUpdate(false);
        else if (Version > 2) PartialNodesUpdate(false);
        else Create();
        UpdateVersion();
        SaveProgress();
    }

    // ---------------------------------------------------------------- keeping

    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);
}
