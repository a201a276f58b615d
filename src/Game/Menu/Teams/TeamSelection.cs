using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>Lets the player choose the team for a mode, and its kit.</summary>
public sealed class TeamSelection : TeamWindow
{
    private const float PurposeBreadth = 590; // up to the slanted line, also in a narrow window

    /// <summary>Explains what the team is for, because some choices last for years.</summary>
    private readonly Text mode = new("", Theme.Name(31, 900), Theme.Sun) { MaxWidth = PurposeBreadth };
    private readonly Text purpose = new("", Theme.Body(25)) { Wraps = true, MaxWidth = PurposeBreadth, Align = Align.End };
    private KitRow kits = null!;
    private PlateButton accept = null!;
    private Action<TeamDefinition, KitType, int>? accepted;
    private Action? back;
    private double shownAt;

    protected internal override Widget BarExtras => field ??= new Column(2) { Align = Align.End, Children = { mode, purpose } };

    protected override Canvas Build()
    {
        Canvas canvas = base.Build();
        Model.KitChanged = KitChanged;
        Stage.Children.Add(kits = new KitRow(Model) { Left = 200, Right = 0, Bottom = 36 });
        Stage.Children.Add(accept = new PlateButton("accept", Loc.Get("label_choose"), Theme.SunButton, 56, Icons.Check)
        {
            Right = 58, Bottom = 70, Width = 412, Height = 112, Clicked = AcceptClicked,
        });
        Picker.Confirmed = LeadOn;
        return canvas;
    }

    /// <summary>Call this before showing the window.</summary>
    public void SetupTeamSelect(ModeInfo info, int teamId, (KitType Type, int Id) kit, Action<TeamDefinition, KitType, int> accepted, Action back)
    {
        (this.accepted, this.back, Model.IsRealCareer) = (accepted, back, info.Game == GameType.RealCareer);
        Picker.TellsStrength = Heading.TellsStrength = !Model.IsRealCareer;
        mode.Value = Loc.Get(info.Title);
        purpose.Value = (info.ChoiceMeans ?? info.Look?.Sentence) is { } key ? Loc.Get(key) : "";
        TeamTypeFlag group = info.Region; // a cup, or the region where the list starts if no team was chosen before
        bool hasRegions = Array.IndexOf(TeamPicker.Regions, group) >= 0;
        if (hasRegions && Database.Teams!.GetTeamById(teamId) is { } before) group = TeamPicker.RegionOf(before);
        Model.SetKits();
        Picker.SetupTeamList(info.Teams, group, teamId);
        Model.SetCurrentKit(kit.Type, kit.Id);
    }

    public override void Show()
    {
        base.Show();
        shownAt = Time.UnscaledNow;
        KitChanged(); // the player may return from the shop
        Picker.ScrollToChosen();
        Picker.TakeFocus();
    }

    protected override void SetTeam(TeamDefinition team)
    {
        base.SetTeam(team);
        if (Model.IsOnLockedKit) Model.SetCurrentKit(KitType.Home); // only tried on, and with it no team can be chosen
        else kits.Refresh();
    }

    /// <summary>Disables the button while the kit isn't owned.</summary>
    private void KitChanged()
    {
        kits.Refresh();
        Recolour();
        accept.Enabled = !Model.IsOnLockedKit;
    }

    /// <summary>
    /// Pressing a team leads to the button that confirms it, as a click does. A press right after opening is ignored, because it was meant for the
    /// last window.
    /// </summary>
    private void LeadOn()
    {
        const double looksAround = 0.7;
        if (Time.UnscaledNow - shownAt >= looksAround) World.Ui.Focus = accept;
    }

    private void AcceptClicked()
    {
        if (accept.Enabled && Team is { } team) accepted?.Invoke(team, Model.CurrentKitType, Model.AlternativeKitId);
    }

    public override void BackClicked() => back?.Invoke();
}
