using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Progress.Results;

/// <summary>
/// What is seen of a team in a competition: its kits, its keeper's kit, its crest, and the ball. The one answer for matches,
/// pictures and screens. Bought kits are worn everywhere; only in the club career a club looks as the player has dressed it.
/// </summary>
public readonly record struct TeamLooks
{
    private readonly GameType competition;
    /// <summary>The club that the player dresses himself; 0: none here.</summary>
    private readonly int ownClub;

    private TeamLooks(GameType competition) =>
        (this.competition, ownClub) = (competition, competition == GameType.RealCareer ? Competitions.MyTeam(competition) : 0);

    public static TeamLooks For(GameType competition) => new(competition);

    /// <summary>In the match or level that is set up.</summary>
    public static TeamLooks Here => For(GameInfo.Instance.GameType);

    /// <summary>What the player has chosen; null: this is not his club.</summary>
    private RealCareerCosmeticDefinition? Chosen(int team, RealCareerCosmeticDefinitionType type, bool home = true) =>
        ownClub > 0 && team == ownClub ? ProgressManager.Instance.Get<RealCareerProgress>().Used(type, home) : null;

    /// <param name="kitId">Number of a bought kit; only alternative ones have one.</param>
    public TeamJersey Kit(TeamDefinition team, KitType type, int kitId = 0)
    {
        if (type == KitType.Alternative) return Database.Shop?.GetKitById(kitId)?.Kit ?? team.HomeJersey;
        if (Chosen(team.ID, RealCareerCosmeticDefinitionType.PlayerKits, type == KitType.Home) is not { } kit) return team.Own(type);
        return kit.Kit ?? team.Own(kit.ID == 1 ? KitType.Home : KitType.Away);
    }

    /// <summary>
    /// The player's club is dressed for matches at home and away. Where its second kit would make the hosts change, and its first one would
    /// not, it stays in that.
    /// </summary>
    public KitType ForPlaceOf(Fixture match)
    {
        if (match.Home == match.Mine) return KitType.Home;
        TeamLooks looks = this;
        (TeamDefinition mine, TeamDefinition host) = (Database.Teams!.GetTeamById(match.Mine)!, Database.Teams.GetTeamById(match.Home)!);
        return !Fits(KitType.Away) && Fits(KitType.Home) ? KitType.Home : KitType.Away;

        bool Fits(KitType kit) => Kits.AreClear(looks.Kit(mine, kit), looks.Kit(host, KitType.Home));
    }

    /// <summary>What it plays in now: the player's own team in the kit that he has chosen for this competition.</summary>
    public TeamJersey Worn(TeamDefinition team)
    {
        (KitType type, int kitId) = (KitType.Home, 0);
        if (team.ID == Competitions.MyTeam(competition)) Competitions.KitKeeper(competition)?.GetCurrentKit(out type, out kitId);
        return Kit(team, type, kitId);
    }

    /// <summary>What it comes in to the match that is set up.</summary>
    /// <param name="side">A team may play against itself.</param>
    public TeamJersey Kit(TeamDefinition team, TeamSide side)
    {
        GameInfo info = GameInfo.Instance;
        return side == TeamSide.Home ? Kit(team, info.HomeTeamKitType, info.HomeTeamKitId) : Kit(team, info.AwayTeamKitType, info.AwayTeamKitId);
    }

    /// <summary>White kits cannot be seen on snow, and they were chosen before the weather was known.</summary>
    public static void DressForSnow(GameInfo info, TeamDefinition home, TeamDefinition away)
    {
        TeamLooks looks = Here;
        (KitType Home, KitType Away) chosen = (info.HomeTeamKitType, info.AwayTeamKitType), worn = Kits.OnSnow(
            kit => looks.Kit(home, kit, info.HomeTeamKitId), kit => looks.Kit(away, kit, info.AwayTeamKitId), chosen,
            (info.HomeTeamIsPc, info.AwayTeamIsPc));
        info.SetHomeTeamId(home.ID, info.HomeTeamIsPc, worn.Home, info.HomeTeamKitId);
        info.SetAwayTeamId(away.ID, info.AwayTeamIsPc, worn.Away, info.AwayTeamKitId);
        info.IsDressedForSnow |= worn != chosen;
    }

    /// <summary>Null: whatever stands out from both teams.</summary>
    public TeamJersey? KeeperKit(TeamDefinition team) => Chosen(team.ID, RealCareerCosmeticDefinitionType.GoalieKits)?.Kit;

    public Texture Crest(TeamDefinition team) =>
        Chosen(team.ID, RealCareerCosmeticDefinitionType.Logos) is { UseDefault: false } logo ? logo.Texture : team.Flag;

    /// <summary>Null: the usual one.</summary>
    public Texture? Ball => ChosenBall?.Texture;
    public bool IsBallWhite => ChosenBall?.Ball is not { IsWhite: false };

    private RealCareerCosmeticDefinition? ChosenBall =>
        Chosen(ownClub, RealCareerCosmeticDefinitionType.Balls) is { UseDefault: false } ball ? ball : null;
}
