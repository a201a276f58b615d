using System.Numerics;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Older;

/// <summary>One side of <see cref="QuickMatch"/>: arrows lead through the names, and after the last team comes the first.</summary>
internal sealed class TeamSelectMenu : SteppedPlate
{
    private const float ArrowWidth = 96, CrestSize = 300;
    /// <summary>The side that is not being chosen stands back.</summary>
    private const float ActiveGround = 0.78f, IdleGround = 0.65f, IdleLogo = 0.5f;

    private readonly Image teamLogo = new() { Height = CrestSize };
    private readonly Text teamName = new("", Theme.Display(60)) { Width = 560, Align = Align.Center };
    private readonly TeamStatsUI stats = new(34);
    private TeamDefinition[] teams = [];
    private int selected;
    private bool isActive;

    public TeamSelectMenu(string name) : base(Theme.Panel(Theme.Ink.Fade(IdleGround)))
    {
        (Name, Width, Height) = (name, 780, 600);
        Children.Add(new Column(36) { Children = { teamLogo, teamName, stats } });
        AddArrows(ArrowWidth);
    }

    /// <summary>The player means this side now.</summary>
    public required Action Touched { get; init; }
    /// <summary>Where the names begin: with the second for the opponent.</summary>
    public int UsualPlace { get; init; }
    public TeamDefinition? Team => teams.Length > 0 ? teams[selected] : null;

    public bool IsActive
    {
        get => isActive;
        set
        {
            isActive = ShowsArrows = value;
            Face = Theme.Panel(Theme.Ink.Fade(value ? ActiveGround : IdleGround));
            teamLogo.Alpha = value ? 1 : IdleLogo;
        }
    }

    public void Setup(TeamType type)
    {
        teams = [.. Database.Teams!.GetTeamsByType(type, TeamTypeFlag.None).Order(SelectTeamItemComparer.Instance)];
        selected = UsualPlace;
        Refresh();
    }

    /// <summary>An unknown one changes nothing.</summary>
    public void SelectTeamById(int id)
    {
        int at = Array.FindIndex(teams, t => t.ID == id);
        if (at < 0) return;
        selected = at;
        Refresh();
    }

    public override void Step(int by)
    {
        Touched();
        selected = (selected + by + teams.Length) % teams.Length;
        Refresh();
        teamName.Animate(Change.X, 60 * by, 0, Theme.Small);
    }

    private void Refresh()
    {
        if (Team is not { } team) return;
        (teamLogo.Texture, teamLogo.Width, teamName.Value) = (team.Flag, team.Type == TeamType.Nation ? CrestSize * 1.32f : CrestSize, team.Name);
        stats.SetStats(team.Stats);
    }

    protected override bool TakesPointer => true;

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        if (!inside) return;
        if (IsActive) OnSubmit(); else Touched();
    }
}
