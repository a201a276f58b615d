using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>
/// A mode with a map: career, cups, daily challenges. A tap or the arrow keys select a node and open its panel on the right; a tap beside it closes
/// the panel. When the player arrives, the panel of the next step is already open, and a yellow button brings it back. Whatever the last game has
/// unlocked is opened while the player watches.
/// </summary>
public abstract class MapScreen : GameMode
{
    private readonly Dictionary<int, MapNode> nodes = [];
    private bool isBusy, isSuggested;
    /// <summary>Back or home was pressed during such an animation: finishes it quickly and leaves.</summary>
    private bool wantsBack, wantsHome;
    /// <summary>The player has pressed something during such an animation: finishes it, and all that follow.</summary>
    private bool isHurried;
    private int performances;

    protected MapView Map { get; private set; } = null!;
    protected SidePanel Panel { get; }

    /// <summary>The node shown in the panel. 0 if there is none.</summary>
    protected int Selected { get; private set; }
    /// <summary>Where the map is when nothing is selected.</summary>
    protected MapNode? Focus { get; set; }

    /// <summary>Size of the whole map.</summary>
    protected abstract Vector2 Board { get; }
    /// <summary>Updates the node's look from its saved state.</summary>
    protected abstract void Paint(int id);
    /// <summary>Marks the next node to play.</summary>
    protected abstract void ChooseNext();
    /// <summary>Opens the panel with the next step when the player arrives.</summary>
    protected virtual bool SuggestsNext => true;
    /// <summary>Key of the text on the yellow button in the top bar.</summary>
    protected virtual string WayOn => "button_continue";
    /// <summary>The yellow button starts the next step directly instead of showing its panel.</summary>
    protected virtual bool BeginsAtOnce => false;
    /// <summary>Creates the panel for a node. Null if it has none.</summary>
    protected abstract Widget? Describe(int id);
    /// <summary>Creates the panel for a map on which nothing is left to play. Null keeps it closed.</summary>
    protected virtual Widget? DescribeEnd() => null;
    /// <summary>Does the same as the node's yellow button. Also called when the player returns from a match preview.</summary>
    protected abstract void PlayClicked(int id);
    /// <summary>Additional widgets over the map, beside the panel.</summary>
    protected virtual IEnumerable<Widget> Extras => [];

    protected MapScreen() => Panel = new SidePanel { Leads = FromPanel };

    protected override Canvas Build()
    {
        Map = new MapView(Board)
        {
            CoveredRight = SidePanel.Breadth, CoveredTop = 150, Tapped = MapTapped,
            Entrance = () => GetNodeById(Selected),
        };
        var canvas = new Canvas(WindowLayers.Screen) { Children = { new Wallpaper(Backdrop), Map } };
        foreach (Widget extra in Extras) canvas.Children.Add(extra);
        canvas.Children.Add(Panel);
        return canvas;
    }

    /// <summary>Opens the kit selection. Hidden until a team is chosen.</summary>
    protected Widget KitButton =>
        field ??= new PlateButton("kit", Icons.Shirt, "player_kit") { Clicked = () => Menu.ChooseKitWindowClicked(Type, KitChosen) };

    /// <summary>The team may have another kit now.</summary>
    protected virtual void KitChosen() { }

    /// <summary>Brings the next step back. It is in the top bar, where it never covers a node.</summary>
    private PlateButton ToNext =>
        field ??= new PlateButton("next", Loc.Get(WayOn), Theme.SunButton, 38, Icons.Play)
        {
            Width = 270, Height = 80, Visible = false, Clicked = WayOnClicked,
        };

    /// <summary>The mode's own buttons in the top bar.</summary>
    protected virtual Widget Tools => KitButton;

    protected internal sealed override Widget? BarExtras => field ??= new Row(20) { Children = { ToNext, Tools } };

    public override void Show()
    {
        KitButton.Visible = Competitions.HasChosenTeam(ModeInfo.Of(Type).Game);
        base.Show();
    }

    // ---------------------------------------------------------------- nodes

    protected MapNode? GetNodeById(int id) => nodes.GetValueOrDefault(id);

    protected MapNode Add(int id, MapNode node)
    {
        node.Clicked = () =>
        {
            if (!NodeClicked(id)) node.Refuse();
        };
        node.Reached = () => Follow(id);
        Map.Add(nodes[id] = node);
        return node;
    }

    protected void ClearMap()
    {
        CloseLevelInfo();
        nodes.Clear();
        Map.Clear();
        Focus = null;
    }

    // ---------------------------------------------------------------- choosing

    private void MapTapped()
    {
        if (isBusy) isHurried = true;
        else CloseLevelInfo();
    }

    /// <returns>False if there is nothing to show about the node.</returns>
    protected bool NodeClicked(int id)
    {
        isHurried |= isBusy;
        if (isBusy || Menu.BlockButtons) return true;
        if (id == Selected && !isSuggested)
        {
            CloseLevelInfo();
            return true;
        }
        // The second press on an open node with the keys means that the player has read its panel and wants to play.
        if (id == Selected && World.Ui.ShowsFocus && World.Ui.Focus == GetNodeById(id) && Panel.Find("play") is Button { Clicked: { } play })
        {
            play();
            return true;
        }
        isSuggested = false;
        if (GetNodeById(id) is not { } node || Describe(id) is not { } content) return false;
        if (GetNodeById(Selected) is { } before) before.IsSelected = false;
        Selected = id;
        node.IsSelected = true;
        Panel.Open(content);
        Map.GlideTo(node);
        World.Ui.Focus = Panel.Find("play"); // the keys continue at the yellow button
        Menu.Here = Menu.Here with { Id = id, Layer = 0 };
        return true;
    }

    /// <summary>Selects a node for the player. Since he didn't choose it himself, Back leaves the map instead of closing the panel.</summary>
    protected void Suggest(int id)
    {
        if (Selected != id) NodeClicked(id);
        isSuggested = Selected == id;
    }

    /// <summary>The arrow keys have selected a node: opens its panel, but keeps the focus on the node.</summary>
    private void Follow(int id)
    {
        Suggest(id);
        if (Selected != id) CloseLevelInfo(); // it has no panel
        World.Ui.Focus = GetNodeById(id);
    }

    /// <summary>
    /// The arrow keys lead from the panel along the map, as if they began at the node that it describes. Where no node follows, they go to that node,
    /// or up to the bar.
    /// </summary>
    private MapNode? FromPanel(int x, int y) =>
        GetNodeById(Selected) is { } here ? Map.Beside(here, x, y) ?? (y < 0 ? null : here) : null;

    /// <summary>Selects the next step and scrolls to it.</summary>
    protected void SuggestNext()
    {
        if (Selected != 0) return;
        if (nodes.FirstOrDefault(n => n.Value.IsNext) is { Value: not null } next) Suggest(next.Key);
        else if (DescribeEnd() is { } end)
        {
            Panel.Open(end);
            World.Ui.Focus = Panel.Find("play");
        }
    }

    private void WayOnClicked()
    {
        SuggestNext();
        if (BeginsAtOnce && Selected != 0) PlayClicked(Selected);
    }

    protected override void LateUpdate()
    {
        if (Closed) return;
        bool offersNext = !isBusy && !Menu.BlockButtons && !Panel.Visible && HasNext();
        if (offersNext && !ToNext.Visible) ToNext.Text = Loc.Get(WayOn);
        ToNext.Visible = offersNext;
        float edge = Map.Position.X + Map.Frame.Right - (Panel.IsOpen ? SidePanel.Breadth : 0);
        foreach (MapNode node in nodes.Values)
        {
            node.StepsBack = Selected != 0 && !node.IsSelected;
            node.KeepWordsWithin(edge, Time.UnscaledDeltaTime);
        }
    }

    private bool HasNext()
    {
        foreach (MapNode node in nodes.Values)
            if (node.IsNext) return true;
        return false;
    }

    protected void CloseLevelInfo()
    {
        Panel.Close();
        if (Selected == 0) return;
        if (GetNodeById(Selected) is { } node) node.IsSelected = false;
        Selected = 0;
        Menu.Here = Menu.Here with { Id = 0, Layer = 0 };
    }

    // ---------------------------------------------------------------- coming and going

    public override bool CanLeave => !isBusy;

    public override void Open(Spot spot)
    {
        base.Open(spot);
        if (GetNodeById(spot.Id) is { } remembered)
        {
            Map.ScrollInstantFocus(remembered);
            Suggest(spot.Id);
            if (spot.Layer > 0) PlayClicked(spot.Id);
        }
        else
        {
            if (Focus is { } focus)
            {
                Map.ScrollInstantFocus(focus);
                World.Ui.Focus = focus; // during the animation there is no next step that the keys could select
            }
            if (SuggestsNext) WhenSeen(SuggestNext);
        }
    }

    public override void ResetWindow() => CloseLevelInfo();

    public override void HomeClicked()
    {
        wantsBack = wantsHome = isBusy;
        if (!isBusy) base.HomeClicked();
    }

    public override void BackClicked()
    {
        wantsBack = isBusy;
        if (isBusy) return;
        bool stays = Selected != 0 && !isSuggested;
        CloseLevelInfo(); // also when leaving, so that the next step is shown after the return
        if (!stays) Leave();
    }

    protected virtual void Leave() => Menu.BackToEvents();

    // ---------------------------------------------------------------- what has changed

    /// <summary>Plays an animation as soon as the screen is visible, during which the player can only watch. Calls <paramref name="then"/> when he
    /// has control again.</summary>
    protected void Perform(IEnumerator<Wait> steps, Action? then = null) => Run(Performance(steps, then));

    /// <summary>Calls an action as soon as the screen is visible and no animation is running.</summary>
    protected void WhenSeen(Action action) => Perform(Enumerable.Empty<Wait>().GetEnumerator(), action);

    private IEnumerator<Wait> Performance(IEnumerator<Wait> steps, Action? then)
    {
        performances++;
        yield return Wait.Until(() => !Closed && !Menu.BlockButtons && !isBusy);
        (isBusy, wantsBack) = (true, false);
        Menu.Block(this);
        yield return Wait.For(steps);
        Menu.Unblock(this);
        isBusy = false;
        if (--performances == 0) isHurried = false;
        then?.Invoke();
        if (!wantsHome || isBusy) yield break;
        wantsHome = false;
        base.HomeClicked();
    }

    /// <summary>Closes again what the last game has opened, and opens it while the player watches. Then selects the next step.</summary>
    protected void OpenAnimation(int[] opened, MapLine[] ways)
    {
        (MapNode, Action)[] shown = [.. opened.Where(nodes.ContainsKey).Select(id => (nodes[id], (Action)(() => Paint(id))))];
        foreach ((MapNode node, _) in shown) (node.State, node.IsNext) = (NodeState.Locked, false);
        foreach (MapLine way in ways) way.IsPassed = false;
        Perform(LineAnim(ways, shown), () =>
        {
            ChooseNext();
            if (wantsHome) return;
            if (wantsBack) Leave();
            else if (opened.Length > 0) Suggest(nodes.Where(n => n.Value.IsNext).Select(n => n.Key).FirstOrDefault(opened[0]));
        });
    }

    /// <summary>Lines grow, and then their nodes open with their new look. Without any delay if the player has pressed something.</summary>
    protected IEnumerator<Wait> LineAnim(IReadOnlyCollection<MapLine> lines, IReadOnlyCollection<(MapNode Node, Action Refresh)> opened)
    {
        if (opened.Count == 0) yield break;
        Map.GlideTo(opened.First().Node);
        yield return Wait.Until(() => IsImpatient || !Map.IsGliding);
        foreach (MapLine line in lines) line.Lengthen();
        if (lines.Count > 0) yield return Watch(MapLine.GrowsIn);
        AudioManager.Instance?.PlaySoundOfType(SoundType.CareerOpenNode, 0);
        foreach ((MapNode node, Action refresh) in opened)
        {
            refresh();
            node.ExplosionAnim();
        }
        yield return Watch(0.35f);
    }

    protected bool IsImpatient => wantsBack || isHurried;

    /// <summary>Waits during an animation, unless the player has pressed something.</summary>
    protected Wait Watch(float seconds)
    {
        double end = Time.UnscaledNow + seconds;
        return Wait.Until(() => IsImpatient || Time.UnscaledNow >= end);
    }
}
