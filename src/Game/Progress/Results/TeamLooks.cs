using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Progress.Results;

/// <summary>
/// How a team looks in a competition: its kits, the goalkeeper's kit, its crest and the ball. Matches, pictures and screens all ask here. Bought kits
/// can be worn everywhere; everything else that the player chooses for his club only shows in the club career.
/// </summary>
public readonly record struct TeamLooks
{
    private readonly GameType competition;
    /// <summary>The club that the player can customise. 0 if there is none in this competition.</summary>
    private readonly int ownClub;

    private TeamLooks(GameType competition) =>
        (this.competition, ownClub) = (competition, competition == GameType.RealCareer ? Competitions.MyTeam(competition) : 0);

    public static TeamLooks For(GameType competition) => new(competition);

    /// <summary>For the match or level that is set up.</summary>
    public static TeamLooks Here => For(GameInfo.Instance.GameType);

    /// <summary>The player's choice. Null if this isn't his club.</summary>
    private RealCareerCosmeticDefinition? Chosen(int team, RealCareerCosmeticDefinitionType type, bool home = true) =>
        ownClub > 0 && team == ownClub ? ProgressManager.Instance.Get<RealCareerProgress>().Used(type, home) : null;

    /// <param name="kitId">Id of a bought kit. Only used for alternative kits.</param>
    public TeamJersey Kit(TeamDefinition team, KitType type, int kitId = 0)
    {
        if (type == KitType.Alternative) return Database.Shop?.GetKitById(kitId)?.Kit ?? team.HomeJersey;
        if (Chosen(team.ID, RealCareerCosmeticDefinitionType.PlayerKits, type == KitType.Home) is not { } kit) return team.Own(type);
        return kit.Kit ?? team.Own(kit.ID == 1 ? KitType.Home : KitType.Away);
    }

    /// <summary>
    /// The player's club wears its home kit at home and its away kit away. But if the away kit clashes with the home team's kit, and the home kit
    /// doesn't, it wears the home kit.
    /// </summary>
    public KitType ForPlaceOf(Fixture match)
    {
        if (match.Home == match.Mine) return KitType.Home;
        TeamLooks looks = this;
        (TeamDefinition mine, TeamDefinition host) = (Database.Teams!.GetTeamById(match.Mine)!, Database.Teams.GetTeamById(match.Home)!);
        return !Fits(KitType.Away) && Fits(KitType.Home) ? KitType.Home : KitType.Away;

        bool Fits(KitType kit) => Kits.AreClear(looks.Kit(mine, kit), looks.Kit(host, KitType.Home));
    }

    /// <summary>What the team currently wears. The player's own team wears the kit chosen for this competition.</summary>
    public TeamJersey Worn(TeamDefinition team)
    {
        (KitType type, int kitId) = (KitType.Home, 0);
        if (team.ID == Competitions.MyTeam(competition)) Competitions.KitKeeper(competition)?.GetCurrentKit(out type, out kitId);
        return Kit(team, type, kitId);
    }

    /// <summary>What the team wears in the match that is set up.</summary>
    /// <param name="side">Needed because a team may play against itself.</param>
    public TeamJersey Kit(TeamDefinition team, TeamSide side)
    {
        GameInfo info = GameInfo.Instance;
        return side == TeamSide.Home ? Kit(team, info.HomeTeamKitType, info.HomeTeamKitId) : Kit(team, info.AwayTeamKitType, info.AwayTeamKitId);
    }

    /// <summary>Null if any kit will do that stands out from both teams.</summary>
    public TeamJersey? KeeperKit(TeamDefinition team) => Chosen(team.ID, RealCareerCosmeticDefinitionType.GoalieKits)?.Kit;

    public Texture Crest(TeamDefinition team) =>
        Chosen(team.ID, RealCareerCosmeticDefinitionType.Logos) is { UseDefault: false } logo ? logo.Texture : team.Flag;

    /// <summary>Null for the default ball.</summary>
    public Texture? Ball => ChosenBall?.Texture;

    private RealCareerCosmeticDefinition? ChosenBall =>
        Chosen(ownClub, RealCareerCosmeticDefinitionType.Balls) is { UseDefault: false } ball ? ball : null;
}
