using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Announcements;

/// <summary>The teams of the next match: a player of each in the kit he will wear, crests, names, and the competition.</summary>
internal sealed class MatchPoster : Group
{
    private const float Stands = 300, Margin = Theme.MarginX, CrestSize = 290, NameRoom = 470;

    private static readonly Face Plate = Theme.Plate(Theme.White, 16).Raised(14, 30);

    public MatchPoster(GameInfo info, TeamDefinition home, TeamDefinition away, SceneObject stage)
    {
        Fill = 0;
        QuickMatchPlayerModel host = Man(home, TeamSide.Home, info, stage), guest = Man(away, TeamSide.Away, info, stage);
        var ground = new TeamGround();
        (Colour left, Colour right) = TeamColours.Grounds(home.Worn(TeamSide.Home), away.Worn(TeamSide.Away), info.AwayTeamIsPc);
        ground.Set(left, right);
        Children.Add(ground);
        Children.Add(new Group
        {
            Width = UiRoot.ReferenceWidth, Height = UiRoot.ReferenceHeight,
            Children = { host.View, guest.View, Side(home, info, isLeft: true), Side(away, info, isLeft: false), Title(info) },
        });
    }

    private static QuickMatchPlayerModel Man(TeamDefinition team, TeamSide side, GameInfo info, SceneObject stage)
    {
        bool isHome = side == TeamSide.Home;
        QuickMatchPlayerModel man = stage.AddChild($"{side} player").Add(new QuickMatchPlayerModel
        {
            Side = side, RestingYaw = isHome ? -14 : 14, CanChangeKit = false, WatchesPointer = false,
            IsRealCareer = info.GameType == GameType.RealCareer,
        });
        man.SetKits();
        man.TeamChanged(team);
        man.SetCurrentKit(isHome ? info.HomeTeamKitType : info.AwayTeamKitType, isHome ? info.HomeTeamKitId : info.AwayTeamKitId);
        (man.View.High, man.View.Width, man.View.Height, man.View.Top) = (4.45f, 500, 820, 96);
        // With both sides set, he is centred between them.
        (man.View.Left, man.View.Right) = isHome ? (0f, 2 * Stands) : (2 * Stands, 0f);
        return man;
    }

    private static Column Side(TeamDefinition team, GameInfo info, bool isLeft)
    {
        var column = new Column(30)
        {
            Width = NameRoom, Top = 270,
            Children =
            {
                new Image(TeamLooks.For(info.GameType).Crest(team))
                {
                    Width = CrestSize, Height = team.Type == TeamType.Nation ? CrestSize * 0.76f : CrestSize,
                },
                new Text(TeamNames.For(info.GameType).Of(team), Theme.Display(84)) { Wraps = true, MaxWidth = NameRoom, Align = Align.Center },
            },
        };
        if (isLeft) column.Left = Margin; else column.Right = Margin;
        return column;
    }

    private static Plate Title(GameInfo info)
    {
        string competition = Loc.Get(ModeInfo.Of(info.GameType).Title), round = RoundOf(info);
        var words = new Column(8) { Left = 50, Right = 56 };
        if (round.Length > 0) words.Children.Add(new Text(competition, Theme.Label(), Theme.Azure));
        words.Children.Add(new Text(round.Length > 0 ? round : competition, Theme.Display(54), Theme.Ink));
        return new Plate(Plate) { Top = 52, Height = 116, Children = { words } };
    }

    private static string RoundOf(GameInfo info)
    {
        if (info.SpecialMode != SpecialMode.None) return Database.DailyChallenges?.GetSpecialModeByType(info.SpecialMode)?.LocalizedTitle ?? "";
        if (info.GameType == GameType.Pratcise) return LevelResults.CurrentLevel?.LocalizedTitle ?? "";
        return Competitions.Next(info.GameType) is { } next && (next.Home, next.Away) == (info.HomeTeamId, info.AwayTeamId) ? next.Title : "";
    }
}
