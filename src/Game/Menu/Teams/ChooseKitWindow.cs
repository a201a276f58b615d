/*
 * Lets the user try kits on a player model and passes the result to the main menu. Build creates
 * the model, the row of kits and the buttons, and Show fills them for one team. The arrows, the
 * row and a tap on the model then change the kit through the model, whose KitChanged callback
 * updates the rest of the panel. The back button, the done button and the canvas's back action all
 * lead to Close.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>A panel that slides in over a mode's screen to choose the team's kit. The kit is kept however the panel is closed.</summary>
public sealed class ChooseKitWindow : GameWindow
{
    private const float PanelWidth = 905, ModelCentre = 470;

    private readonly LeaningPanel panel = new() { Left = 0, Top = 0, Bottom = 0, Width = PanelWidth, Comes = new From(-PanelWidth, 0) };
    private readonly Image logo = new() { Height = 72 };
    private readonly Text teamName = new("", Theme.Display(56)) { MaxWidth = 520 };
    private QuickMatchPlayerModel model = null!;
    private KitRow kits = null!;
    private PlateButton done = null!;
    private GameModeType mode;
    private Action? chosen;

    protected override Canvas Build()
    {
        model = World.Create("kit model").Add(new QuickMatchPlayerModel { KitChanged = KitChanged });
        kits = new KitRow(model) { Left = 56, Bottom = 48 };
        (model.View.Left, model.View.Bottom, model.View.Width, model.View.Height, model.View.High) = (ModelCentre - 260, 196, 520, 900, 4.45f);
        model.View.Grows = true;
        panel.Children.Add(
            new PlateButton("back", Icons.Back) { Left = Theme.MarginX, Top = Theme.MarginTop, Clicked = Close },
            new Row(24) { Left = 172, Top = Theme.MarginTop, Height = 88, Children = { logo, teamName } },
            model.View, kits,
            new PlateButton("kit before", Icons.Left) { Left = 116, Width = 96, Height = 120, Clicked = () => Step(-1) },
            new PlateButton("next kit", Icons.Right) { Left = 720, Width = 96, Height = 120, Clicked = () => Step(1) },
            done = new PlateButton("done", Loc.Get("label_done"), Theme.SunButton, 54)
            {
                Left = 560, Bottom = 70, Width = 250, Height = 112, Clicked = Close,
            });
        return new Canvas(WindowLayers.Popup) { TakesKeys = true, Solid = true, Back = Close, Children = { Dialog.Shade(), panel } };
    }

    public void Show(GameModeType mode, TeamDefinition team, (KitType Type, int Id) kit, Action? chosen)
    {
        (this.mode, this.chosen) = (mode, chosen);
        (logo.Texture, logo.Width, teamName.Value) = (team.Flag, team.Type == TeamType.Nation ? 95 : 72, team.ShortName);
        model.TeamChanged(team);
        model.SetKits();
        // Has to follow SetKits, because a special kit is only found if it is already in the list;
        // otherwise one of the team's own two is put on. This call also raises KitChanged, which
        // fills the row for the new team.
        model.SetCurrentKit(kit.Type, kit.Id);
        model.DefaultAnimation();
        Show();
    }

    private void Step(int by)
    {
        int count = model.Kits.All.Count;
        // Adding count keeps the index from going negative: with 5 kits, a step back from 0 gives
        // (0 - 1 + 5) % 5 = 4, the last one.
        model.ChooseKit((model.Kits.Index + by + count) % count);
    }

    private void KitChanged()
    {
        kits.Refresh();
        done.Enabled = !model.IsOnLockedKit;
        if (model.Jersey is { } worn) panel.Ground = worn.Kit.Ground();
    }

    public void Close()
    {
        // A second call would pass on the kit and run the caller's action again.
        if (IsHidden) return;
        // A kit that is only for sale is not passed on, but the panel still closes and the
        // caller's action still runs.
        if (!model.IsOnLockedKit) MainMenu.ChooseKitWindowSetKit(mode, model.CurrentKitType, model.AlternativeKitId);
        Hide();
        chosen?.Invoke();
    }
}
