using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>
/// A mode that is a map: career, cups, daily ring. A tap on a node, or the arrow keys, open its panel at the right; a tap beside it closes
/// the panel. The next step's panel is already open when the player comes, and a yellow button brings it back.
/// What the last game has opened is shown as it happens: the line grows, and the node springs open and is chosen.
/// </summary>
public abstract class MapScreen : GameMode
{
    private readonly Dictionary<int, MapNode> nodes = [];
    private bool isBusy, isSuggested;
    /// <summary>Back, or the house, was pressed while the map shows what has opened: it hurries up and leaves.</summary>
    private bool wantsBack, wantsHome;

    protected MapView Map { get; private set; } = null!;
    protected SidePanel Panel { get; } = new();

    /// <summary>The node that the panel describes; 0: none.</summary>
    protected int Selected { get; private set; }
    /// <summary>Where the map stands when nothing is chosen.</summary>
    protected MapNode? Focus { get; set; }

    /// <summary>The size of the whole map.</summary>
    protected abstract Vector2 Board { get; }
    /// <summary>Gives the node the look that its saved state asks for.</summary>
    protected abstract void Paint(int id);
    /// <summary>Marks the one node to play now.</summary>
    protected abstract void ChooseNext();
    /// <summary>When the player comes, the panel opens with the next step.</summary>
    protected virtual bool SuggestsNext => true;
    /// <summary>Text key of the yellow button in the bar.</summary>
    protected virtual string WayOn => "button_continue";
    /// <summary>It begins the next step; else it shows its panel first.</summary>
    protected virtual bool BeginsAtOnce => false;
    /// <summary>The panel's content for a node; null: it has no panel.</summary>
    protected abstract Widget? Describe(int id);
    /// <summary>The panel's content when nothing on the map is left to play; null: it stays closed.</summary>
    protected virtual Widget? DescribeEnd() => null;
    /// <summary>Does what the node's yellow button does: a player who left from a match's preview comes back to that preview.</summary>
    protected abstract void PlayClicked(int id);
    /// <summary>Further things over the map, beside the panel.</summary>
    protected virtual IEnumerable<Widget> Extras => [];

    protected override Canvas Build()
    {
        Map = new MapView(Board) { CoveredRight = SidePanel.Breadth, CoveredTop = 150, Tapped = CloseLevelInfo };
        var canvas = new Canvas(WindowLayers.Screen) { Children = { new Wallpaper(Backdrop), Map } };
        foreach (Widget extra in Extras) canvas.Children.Add(extra);
        Panel.Subject = () => GetNodeById(Selected);
        canvas.Children.Add(Panel);
        return canvas;
    }

    /// <summary>Opens the choice of the team's kit; hidden until a team is chosen.</summary>
    protected Widget KitButton =>
        field ??= new PlateButton("kit", Icons.Shirt, "player_kit") { Clicked = () => Menu.ChooseKitWindowClicked(Type, KitChosen) };

    /// <summary>The team may wear something else now.</summary>
    protected virtual void KitChosen() { }

    /// <summary>Brings the next step back. It is in the bar, where it covers no node however the map is dragged.</summary>
    private PlateButton ToNext =>
        field ??= new PlateButton("next", Loc.Get(WayOn), Theme.SunButton, 38, Icons.Play)
        {
            Width = 270, Height = 80, Visible = false, Clicked = WayOnClicked,
        };

    /// <summary>The mode's own buttons in the bar.</summary>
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
        node.Clicked = () => NodeClicked(id);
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

    protected void NodeClicked(int id)
    {
        if (isBusy || Menu.BlockButtons) return;
        if (id == Selected && !isSuggested) { CloseLevelInfo(); return; }
        // Pressed once more with the keys on an open node: the player has read its panel and wants to play.
        if (id == Selected && World.Ui.ShowsFocus && World.Ui.Focus == GetNodeById(id) && Panel.Find("play") is Button { Clicked: { } play })
        {
            play();
            return;
        }
        isSuggested = false;
        if (GetNodeById(id) is not { } node || Describe(id) is not { } content) return;
        if (GetNodeById(Selected) is { } before) before.IsSelected = false;
        Selected = id;
        node.IsSelected = true;
        Panel.Open(content);
        Map.GlideTo(node);
        World.Ui.Focus = Panel.Find("play"); // the keys go on at the yellow button
        Menu.Here = Menu.Here with { Id = id, Layer = 0 };
    }

    /// <summary>Selects a node for the player. As he has not chosen it himself, Back leaves the map instead of closing the panel.</summary>
    protected void Suggest(int id)
    {
        if (Selected != id) NodeClicked(id);
        isSuggested = Selected == id;
    }

    /// <summary>The arrow keys have got to a node: its panel opens, and the focus stays on the node.</summary>
    private void Follow(int id)
    {
        Suggest(id);
        if (Selected != id) CloseLevelInfo(); // it has none
        World.Ui.Focus = GetNodeById(id);
    }

    /// <summary>Brings the next step before the player's eyes, wherever it is.</summary>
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
                World.Ui.Focus = focus; // while the map shows what has opened there is no next step that the keys could be at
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
        CloseLevelInfo(); // also when he leaves: whoever comes back is shown the next step
        if (!stays) Leave();
    }

    protected virtual void Leave() => Menu.BackToEvents();

    // ---------------------------------------------------------------- what has changed

    /// <summary>
    /// Plays a little show as soon as the screen is seen; the player can only look on. <paramref name="then"/> follows when he has control again.
    /// </summary>
    protected void Perform(IEnumerator<Wait> steps, Action? then = null) => Run(Performance(steps, then));

    /// <summary>Runs as soon as the player sees the screen and no show is on.</summary>
    protected void WhenSeen(Action action) => Perform(Enumerable.Empty<Wait>().GetEnumerator(), action);

    private IEnumerator<Wait> Performance(IEnumerator<Wait> steps, Action? then)
    {
        yield return Wait.Until(() => !Closed && !Menu.BlockButtons && !isBusy);
        (isBusy, wantsBack) = (true, false);
        Menu.Block(this);
        yield return Wait.For(steps);
        Menu.Unblock(this);
        isBusy = false;
        then?.Invoke();
        if (!wantsHome || isBusy) yield break;
        wantsHome = false;
        base.HomeClicked();
    }

    /// <summary>Closes what the last game has opened once more, so that it opens before the player's eyes; then chooses the next step.</summary>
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

    /// <summary>The lines grow, then their nodes spring open and get their new look; without any waiting once the player has pressed Back.</summary>
    protected IEnumerator<Wait> LineAnim(IReadOnlyCollection<MapLine> lines, IReadOnlyCollection<(MapNode Node, Action Refresh)> opened)
    {
        if (opened.Count == 0) yield break;
        Map.GlideTo(opened.First().Node);
        yield return Wait.Until(() => wantsBack || !Map.IsGliding);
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

    private Wait Watch(float seconds)
    {
        double end = Time.UnscaledNow + seconds;
        return Wait.Until(() => wantsBack || Time.UnscaledNow >= end);
    }
}
