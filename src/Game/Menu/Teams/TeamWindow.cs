using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>A list of teams on the left, and the chosen one on the right in its own colour, with a player, its strength and its line-up.</summary>
public abstract class TeamWindow : MenuWindow
{
    protected const float TeamSplit = -183;
    /// <summary>The visible range of the player when he is shown whole, and his place on the screen.</summary>
    protected const float WholeLow = -0.25f, WholeHigh = 4.45f, ModelBottom = 160, ModelHeight = 930;
    private const float ModelAside = 100, SquadWidth = 422, RowHeight = 47, RightMargin = 56;

    private static readonly Colour Shelf = Theme.Deep;

    protected TeamGround Ground { get; } = new(TeamSplit);
    protected TeamPicker Picker { get; private set; } = null!;
    protected QuickMatchPlayerModel Model { get; private set; } = null!;
    protected QuickMatchSelectedTeam Heading { get; } = new(380, 72) { Left = 1270, Top = 160, Height = 180 };
    /// <summary>Large and faint behind the player.</summary>
    private readonly Image crest = new() { Right = -300, Width = 920, Height = 920, Alpha = 0.12f };

    protected SquadList Squad { get; } = new(SquadWidth, RowHeight) { Right = RightMargin, Top = 352 };
    /// <summary>Everything except the background. As wide as the narrowest window.</summary>
    protected Group Stage { get; }

    protected TeamWindow() => Stage = new HighStage(this) { Top = 0, Bottom = 0, Width = UiRoot.ReferenceWidth, Comes = From.Below };

    protected internal override bool HasOwnGround => true;
    protected TeamDefinition? Team => Model.Team;

    protected override Canvas Build()
    {
        Model = World.Create("player").Add(new QuickMatchPlayerModel { RestingYaw = -8 });
        (Model.View.Left, Model.View.Right, Model.View.Bottom) = (2 * ModelAside, 0, ModelBottom);
        (Model.View.Width, Model.View.Height, Model.View.High, Model.View.Grows) = (534, ModelHeight, WholeHigh, true);
        Picker = NewPicker();
        (Picker.Left, Picker.Top, Picker.Bottom, Picker.TeamChosen) = (40, 160, 0, SetTeam);
        Stage.Children.Add(Model.View, Picker, Heading, Squad);
        return new Canvas(WindowLayers.Screen) { Children = { Ground, crest, Stage } };
    }

    protected virtual TeamPicker NewPicker() => new("teams", 648, 182) { FollowsKeys = true };

    /// <summary>Another team was chosen in the list.</summary>
    protected virtual void SetTeam(TeamDefinition team)
    {
        Model.TeamChanged(team);
        Heading.Setup(team);
        crest.Texture = team.Flag;
        Squad.SetRoster(team.ID);
        Recolour();
    }

    protected void Recolour()
    {
        if (Model.Jersey is { } worn) Ground.Set(Shelf, worn.Kit.Ground());
    }

    public override void Show()
    {
        base.Show();
        Model.SetKits();
        Model.DefaultAnimation();
    }

    protected virtual void Grow(float growth) => Squad.RowHeight = RowHeight * growth;

    /// <summary>In a taller window, the line-up grows with the player.</summary>
    private sealed class HighStage(TeamWindow window) : Group
    {
        protected override void ArrangeContent()
        {
            window.Grow(Theme.Growth(Frame.Height));
            base.ArrangeContent();
        }
    }
}
