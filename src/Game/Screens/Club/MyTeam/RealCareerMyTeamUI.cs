using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.MyTeam;

/// <summary>
/// The club's look and its squad. On the left a stage with a player; on the right the club's five looks, then all items of one type, or the squad.
/// </summary>
public sealed class RealCareerMyTeamUI : RealCareerSubsceneUI
{
    /// <summary>Where the right part starts. The list of items needs more room.</summary>
    private const float Aside = 656, AsideOfGrid = 448;
    private const float StageWidth = 600, StageHeight = 938;
    /// <summary>The page numbers before this one are the types of looks.</summary>
    private const int SquadPage = 6;

    /// <summary>The page on which the club's players are edited.</summary>
    internal static Spot Squad => new(GameModeType.RealCareer, (int)RealCareerSubscenes.TeamManagement) { Layer = SquadPage };

    private static readonly Drawing Spotlight = StageOf(StageWidth), NarrowSpotlight = StageOf(AsideOfGrid);

    /// <summary>A spotlight from above, and a disc to stand on that fills the width.</summary>
    private static Drawing StageOf(float width)
    {
        float radius = width / 2 - 24, high = radius * 0.22f;
        return new($"my-team-stage-{width}", width, 920,
        [
            new Stroke(FormattableString.Invariant($"M{0.36f * width} 0H{0.64f * width}L{width - 12} 840H12Z"))
            {
                Field = new ColourField(new Vector2(0, 0), new Vector2(0, 840), false,
                    (0, Colour.Hex("#9FD0FF").Fade(0)), (0.25f, Colour.Hex("#9FD0FF").Fade(0.34f)), (1, Colour.Hex("#9FD0FF").Fade(0))),
            },
            new Stroke(DiscAt(850)) { Fill = Colour.Hex("#071A78") },
            new Stroke(DiscAt(836))
            {
                Field = new ColourField(new Vector2(width / 2, 836), new Vector2(width - 24, 836 + high), true,
                    (0, Colour.Hex("#5FB4FF")), (1, Colour.Hex("#1B4DFF"))),
                LineWidth = 5, Line = Theme.Aqua.Fade(0.8f),
            },
        ]);

        string DiscAt(float y) =>
            FormattableString.Invariant($"M24 {y}A{radius} {high} 0 1 1 {width - 24} {y}A{radius} {high} 0 1 1 24 {y}Z");
    }

    private readonly Group podium = new() { Left = 0, Width = StageWidth, Height = StageHeight, Bottom = -20 };
    private readonly Page page;
    private readonly Image spotlight = new() { Fill = 0 };
    private readonly Image crest = new() { Width = 360, Height = 360, Bottom = 190, Visible = false };
    /// <summary>Shadow for items that don't stand on the ground.</summary>
    private readonly Plate shadow = new(Theme.Disc(Colour.Clear).Raised(0, 34, 0.75f)) { Width = 220, Height = 34, Bottom = 84, Visible = false };
    private readonly TeamStatsUI strength = new();
    /// <summary>In the club career, all teams of a league are nearly equal, so these numbers differ from the usual ones.</summary>
    private readonly Column inLeague = new(2)
    {
        Top = 22, Children = { new LocalizedUIText("label_strength_in_league", Theme.Label(22), Theme.Haze) },
    };
    private TurningBall ball = null!;
    private Tabs panels = null!;
    private PlateButton swap = null!;
    private QuickMatchPlayerModel model = null!;
    private RealCareerMyTeamCustomizationUI customizationUI = null!;
    private RealCareerTeamManagementUI teamManagementUI = null!;

    public RealCareerMyTeamUI() : base("label_myteam") =>
        page = new Page { Right = 0, Top = 0, Bottom = 0, Turned = () => panels.Choose(1 - panels.Chosen) };

    protected internal override Widget? BarExtras => panels;

    protected override Canvas Build()
    {
        model = Object.AddChild("model").Add(new QuickMatchPlayerModel { RestingYaw = -10, IsRealCareer = true });
        (model.View.Left, model.View.Right, model.View.Top, model.View.Bottom, model.View.Low, model.View.High) = (0, 0, 0, 0, -0.42f, 4.1f);
        ball = new TurningBall(Object) { Width = 360, Height = 360, Bottom = 92, Visible = false };
        customizationUI = new RealCareerMyTeamCustomizationUI(this, Object);
        teamManagementUI = new RealCareerTeamManagementUI(model);
        panels = new Tabs(Loc.Get("label_kits"), Loc.Get("label_players")) { Changed = _ => ShowPage() };
        swap = new PlateButton("swap", Theme.WhiteButton)
        {
            Right = 0, Bottom = 70, Width = 96, Height = 96, Clicked = () => model.ChooseKit(1 - model.Kits.Index),
            Children = { Widgets.Icon(Icons.Swap, 50, Theme.Azure) },
        };
        inLeague.Children.Add(strength);
        podium.Children.Add(spotlight, shadow, model.View, crest, ball, swap, inLeague);
        return base.Build();
    }

    internal static TeamDefinition Club => Database.Teams!.GetTeamById(MyClub)!;

    protected override void Fill()
    {
        model.TeamChanged(Club);
        model.SetCurrentKit(KitType.Home);
        model.DefaultAnimation();
        strength.SetStats(Competitions.Team(GameType.RealCareer, MyClub)!.Stats);
        Stage.Children.Add(podium, page);
        customizationUI.Close(); // the player may have left while a list was open
        if (panels.Chosen == 0) ShowPage();
        else panels.Choose(0);
    }

    /// <summary>Shows the selected page.</summary>
    internal void ShowPage()
    {
        bool isSquad = panels.Chosen == 1, isGrid = !isSquad && customizationUI.IsOpen;
        page.Children.Clear();
        page.Left = isGrid ? AsideOfGrid : Aside;
        (podium.Width, spotlight.Texture) = isGrid ? (AsideOfGrid, NarrowSpotlight) : (StageWidth, Spotlight);
        panels.Visible = !isGrid;
        swap.Visible = inLeague.Visible = !isGrid;
        TryOn(null);
        model.ShowsBack = isSquad;
        page.Children.Add(isSquad ? teamManagementUI : customizationUI);
        if (!isGrid) Remember(isSquad ? SquadPage : 0);
        if (isSquad) teamManagementUI.Setup(Club);
        else customizationUI.Refresh();
    }

    /// <summary>Shows an item on the stage, worn by a player or on its own.</summary>
    internal void TryOn(RealCareerCosmeticDefinition? item)
    {
        RealCareerCosmeticDefinitionType? type = item?.Type;
        (crest.Visible, ball.Visible) = (type == RealCareerCosmeticDefinitionType.Logos, type == RealCareerCosmeticDefinitionType.Balls);
        model.View.Visible = !(shadow.Visible = crest.Visible || ball.Visible);
        if (crest.Visible) crest.Texture = CosmeticPicture.Of(item!, Club);
        if (ball.Visible) ball.Ball = item!;
        if (!model.View.Visible) return;
        bool keeps = item is { Type: RealCareerCosmeticDefinitionType.GoalieKits };
        if (keeps && !model.IsGoalkeeper)
            model.ChangeMesh(Database.Players!.GetPlayersByTeamId(MyClub).First(), isGoalkeeper: true, isCaptain: false);
        else if (!keeps && model.IsGoalkeeper) model.TeamChanged(Club);
        model.PreviewKit = item == null ? null : CosmeticPicture.JerseyOf(item, Club);
    }

    public override void Return(int page)
    {
        if (page == SquadPage) panels.Choose(1);
        else customizationUI.Open((RealCareerMyTeamCustomizationType)page);
    }

    public override void BackClicked()
    {
        if (panels.Chosen == 0 && customizationUI.IsOpen)
        {
            customizationUI.Close();
            ShowPage();
        }
        else Leave();
    }

    protected override void Update()
    {
        if (!IsHidden && panels.Chosen == 0) customizationUI.Look();
    }

    /// <summary>Q and E, or the shoulder buttons, switch between looks and squad. Inside the looks, they change the type.</summary>
    private sealed class Page : Group
    {
        public required Action Turned { get; init; }

        protected override bool OnTurn(int way)
        {
            if (Children[0] is RealCareerMyTeamCustomizationUI { IsOpen: true }) return false;
            PlayClick();
            Turned();
            return true;
        }
    }
}
