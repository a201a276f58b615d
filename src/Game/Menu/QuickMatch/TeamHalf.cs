using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>One half of the screen: a team's name, line-up, player, kits, and the list to choose from.</summary>
internal sealed class TeamHalf : Group
{
    private const float Margin = Theme.MarginX, SquadTop = 356, SquadWidth = 330, RowHeight = 50, OverCrest = 100;
    // Distance of the player from the middle of the screen.
    private const float Stands = 390;
    private const float StandsAside = 250; // while the lists are open
    /// <summary>Differences in strength up to this are called equal: luck decides more than they do.</summary>
    private const int Alike = 4;

    private readonly SquadList squad;
    private readonly QuickMatchSelectedTeam heading;
    private readonly Group standing = new() { Fill = 0 };
    private readonly Button change;
    private readonly Plate changeSign = new(Theme.Disc(Theme.White).Raised(6, 14, 0.4f))
    {
        Width = 50, Height = 50, Bottom = 0, Children = { Widgets.Icon(Icons.Swap, 30, Theme.Azure) },
    };
    private readonly int outwards;

    public TeamHalf(World world, TeamSide side)
    {
        bool away = side == TeamSide.Away;
        (Fill, Comes) = (0, away ? From.Right : From.Left);
        outwards = away ? 1 : -1;
        Model = world.Create($"{side} player").Add(new QuickMatchPlayerModel { Side = side, RestingYaw = outwards * 14 });
        Kits = new KitRow(Model);
        Picker = new TeamPicker($"{side} list", 548, 168, outwards) { Bottom = 0, Visible = false, UsualPlace = away ? 1 : 0 };
        squad = new SquadList(SquadWidth, RowHeight, away);
        heading = new QuickMatchSelectedTeam(280, 62, away);
        change = new Button { Name = $"{side} team", Height = 160, IsUpright = true, Children = { heading, changeSign } };
        if (away) changeSign.Right = OverCrest; else changeSign.Left = OverCrest;

        Model.View.High = 4.45f;
        // Five kits need room beside the yellow button.
        foreach ((Widget part, float fromMiddle) in (ReadOnlySpan<(Widget, float)>)[(Model.View, Stands), (Kits, Stands + 22)])
        {
            // With both sides set, it is centred between them.
            (part.Left, part.Right) = (away ? 2 * fromMiddle : 0, away ? 0 : 2 * fromMiddle);
            standing.Children.Add(part);
        }
        Children.Add(standing);
        foreach ((Widget part, float margin) in (ReadOnlySpan<(Widget, float)>)[(squad, Margin), (change, Margin), (Picker, Margin - 16)])
        {
            if (away) part.Right = margin; else part.Left = margin;
            Children.Add(part);
        }
    }

    /// <summary>Adapts everything to a taller window: larger by this factor, and lower by this distance.</summary>
    public void FitTo(float growth, float shift)
    {
        change.Top = shift + 168 * growth;
        (squad.Top, squad.RowHeight) = (shift + SquadTop * growth, RowHeight * growth);
        Picker.Top = squad.Top - 8;
        (Model.View.Top, Model.View.Width, Model.View.Height) = (shift + 92 * growth, 470 * growth, 800 * growth);
        Kits.Top = shift + 904 * growth;
    }

    public QuickMatchPlayerModel Model { get; }
    public KitRow Kits { get; }
    public TeamPicker Picker { get; }
    public TeamDefinition? Team => Model.Team;

    /// <summary>Called when the player wants another team here. Null if the match has fixed it.</summary>
    public Action? ChangeTeam
    {
        set => (change.Enabled, changeSign.Visible, change.Clicked) = (value != null, value != null, value);
    }

    /// <summary>Arrow keys: up from the kits to the team, and back down.</summary>
    protected override Widget? FocusBeside(int x, int y)
    {
        if (Picker.Visible || !change.Enabled || Canvas?.Root is not { } root) return null;
        return y > 0 && root.Focus == change ? Kits.Worn : y < 0 && root.Focus != change ? change : null;
    }

    /// <param name="isUser">The user plays on this side.</param>
    public void SetTeam(TeamDefinition team, bool isUser, GameType competition)
    {
        Model.IsRealCareer = competition == GameType.RealCareer;
        Model.TeamChanged(team);
        heading.Setup(team, competition, Loc.Get(isUser ? "quickmatch_yourteam" : "quickmatch_opponentteam"));
        squad.SetRoster(team.ID);
        Kits.HasMoreElsewhere = isUser && Model.IsRealCareer
            && Database.Shop!.AllCosmetics.Any(static kit => CosmeticsProgress.Instance.IsPurchased(kit.ID));
        Kits.Refresh();
    }

    /// <summary>Says whether the opponent is weaker or stronger, so that players see how to make it easier or harder.</summary>
    public void TellOdds(int strengthOfUser) => heading.Above = Loc.Get((Team!.Stats.Overall - strengthOfUser) switch
    {
        < -Alike => "quickmatch_weaker", > Alike => "quickmatch_stronger", _ => "quickmatch_equal",
    });

    /// <summary>Shows the list, for which the player moves aside, or the line-up again.</summary>
    public void ShowPicker(bool shown)
    {
        if (Picker.Visible == shown) return;
        (Picker.Visible, squad.Visible) = (shown, !shown);
        (shown ? (Widget)Picker : squad).Animate(Change.X, outwards * 260, 0, Theme.Standard).Animate(Change.Alpha, 0, 1, Theme.Standard);
        float aside = -outwards * (Stands - StandsAside);
        Model.View.IsBesideList = shown;
        Kits.Visible = !shown; // no room for them between the lists
        if (shown) Picker.ScrollToChosen();
        standing.Animate(Change.X, standing.Offset.X, shown ? aside : 0, Theme.Standard);
    }
}
