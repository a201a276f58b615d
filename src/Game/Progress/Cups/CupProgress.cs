namespace Corvane.Dravolin.Progress.Cups;

/// <summary>
/// The player's way through a cup: levels that earn stars, the qualification, the matches, the trophy. Nobody is knocked out: a match that isn't won
/// can be played again.
/// </summary>
public abstract partial class CupProgress(CupRules rules) : GameModeProgress<CupProgressNode>
{
    private CupProgressSave? save;

    public CupRules Rules { get; } = rules;
    protected override GameType GameType => Rules.Type;
    protected override string SaveFileName => Rules.SaveFile;
    protected override string ProgressIndexKey => Rules.IndexKey;

    public CupProgressSave? Save => save;
    protected override object? Record => save;
    public override int CurrentVersion => Rules.Version;

    /// <summary>The team that the player has chosen for this cup. 0 if none.</summary>
    public int MyTeam => ChosenTeam.By(Rules.TeamKey);

    private IEnumerable<CupProgressNode> Items => save?.Items ?? [];
    private IEnumerable<CupMatchProgressNode> Matches => save?.Matches ?? [];

    public override void Create()
    {
        save = new CupProgressSave { Version = CurrentVersion, Ladder = new CupProgressNode?[Rules.LadderSlots] };
        for (int i = 0; i < Rules.Ladder.Length; i++) save.Ladder[i] = new CupProgressNode(Rules.Ladder[i]) { Open = i == 0 };
        CreateMatches(0, false);
    }

    // ---------------------------------------------------------------- levels

    public override bool GetProgressById(int challengeId, out CupProgressNode? node) => (node = save?.GetItem(challengeId)) != null;

    public override IEnumerable<int> NextNodeIds(int current) =>
        current <= 0 ? [] : Rules.Levels.Where(l => l.PreviousNode == current && l.Id != current).Select(l => l.Id);

    public int MaxStars => 3 * Items.Count(n => Rules.Level(n.LevelId)?.LevelType == CupNodeType.NormalMode);
    public int TotalStars => Items.Where(n => n.IsDone).Sum(n => n.NumStars);
    /// <summary>The total before the last level won, from which the bar fills up.</summary>
    public int TotalStarsOld => TotalStars - (Items.LastOrDefault(n => n.IsDone)?.NumStars ?? 0);
    public bool HasEnoughStars => Math.Min(TotalStars, MaxStars) is var stars and > 0 && stars >= Rules.StarsToQualify;

    public override CupProgressNode? QualifyNode => Items.FirstOrDefault(n => Rules.Level(n.LevelId)?.LevelType == CupNodeType.QualifyFinal);
    public override bool IsQualified => QualifyNode is { IsDone: true };
    public override bool CanQualify => QualifyNode is { Open: true } && HasEnoughStars;
    public override bool OpenButCantQualify => QualifyNode is { Open: true, Completed: false };

    public override void ProceedToNextStage(int myTeamId)
    {
        if (Rules.StartsWithKnockout)
        {
            CreateMatches(myTeamId, false);
            ProceedToPlayoff(myTeamId);
        }
        PromoteToTournament(false);
    }

    /// <summary>Opens the first match of the tournament.</summary>
    public bool PromoteToTournament(bool seen)
    {
        if (!IsQualified || save?.FirstMatch is not { } first) return false;
        (first.Open, first.Seen) = (true, seen);
        return true;
    }

    // ---------------------------------------------------------------- trophy and stages

    private CupProgressNode? TrophyNode => Rules.Level(Rules.Trophy) is { } level ? save?.GetItem(level.Id) : null;
    public bool TrophyIsOpenNotClaimed => TrophyNode is { Open: true, Completed: false };
    public bool TrophyIsClaimed => TrophyNode is { IsDone: true };
    public TrophyDefinition? Trophy => Database.Trophies?.GetTrophyByType(Rules.Type);

    /// <summary>Puts the cup into the trophy room. Returns false if it wasn't won, or is already there.</summary>
    public bool ClaimTrophy()
    {
        if (Trophy is not { } trophy || !CompleteNode(Rules.Trophy)) return false;
        ProgressManager.Instance.Get<CareerProgress>().ClaimTrophy(trophy);
        if (World.Current.Preferences.GetInt(Rules.MatchLostKey) == 0) IRewards.Current.AchievementUpdate(Rules.Awards.Unbeaten);
        return true;
    }

    private bool IsDone(CupMatchStage stage) => Matches.All(m => m.Stage != stage || m.IsDone);
    public bool GroupStageIsDone => IsDone(CupMatchStage.Group);
    public bool PlayoffStageIsDone => save != null && IsDone(CupMatchStage.PlayOff);
    public bool IsInPlayoff => Matches.Any(m => m is { Stage: CupMatchStage.PlayOff, Open: true });

    /// <summary>True if the player has played a match without winning it.</summary>
    public bool PlayerLostMatch => Matches.Any(m => (m.Completed || m.WasPlayed) && m.Stage != CupMatchStage.Trophy && m.TheirScore >= m.MyScore);

    // ---------------------------------------------------------------- loading

    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);

    /// <summary>Starts over, including the choice of a team. Used when an older release saved levels and groups that no longer fit.</summary>
    public void Restart()
    {
        GameData.SetInt(Rules.TeamKey, 0);
        Create();
        SaveProgress();
    }

    /// <summary>Draws the next opponents if that never happened: otherwise the cup would be stuck forever.</summary>
    protected override void OnSaveFileLoadSuccess()
    {
        if (WasUpdated) return; // it will start over
        // The level that opened the qualification in an earlier release may have moved.
        if (QualifyNode is { Open: false } gate && Items.Any(n => n.IsDone && NextNodeIds(n.LevelId).Contains(gate.LevelId))) gate.Open = true;
        if (IsQualified && GroupStageIsDone && !IsInPlayoff && MyTeam is var team and > 0) ProceedToPlayoff(team);
    }
}

public sealed class CopaProgress() : CupProgress(CupRules.Copa);
public sealed class EuroProgress() : CupProgress(CupRules.Euro);
public sealed class LoCProgress() : CupProgress(CupRules.LoC);
public sealed class QatarProgress() : CupProgress(CupRules.Qatar);
