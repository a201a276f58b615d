using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>The node between the levels and the tournament: the number of stars, how many are needed, and the cup.</summary>
internal sealed class CupFinalNode(CupLook look, CupProgress progress)
{
    private static readonly Face Plate = Theme.Plate(Theme.Ink.Fade(0.7f), 14);

    private readonly Text count = new("", Theme.Figures(32)), countBelow = new("", Theme.Figures(34)), hintBelow = new("", Theme.Body(26, 800));
    private readonly Text hint = new("", Theme.Body(24, 700)) { Wraps = true, Align = Align.Center, Left = 24, Right = 24, Top = 12, Bottom = 12 };
    /// <summary>The opponents in the group stage.</summary>
    private readonly Row rivals = new(10) { Left = 26 };
    /// <summary>A ring around the cup that shows the progress.</summary>
    private readonly Ring dial = new(216, look.Map.Way, look.Map.Dark.Fade(0.7f)) { Thickness = 11 };
    private MapNode node = null!;

    /// <summary>The same information at the bottom of the screen, while the node itself is out of sight.</summary>
    public Widget Reminder => field ??= new Plate(Plate)
    {
        Left = Theme.MarginX, Bottom = 36, Height = 76, Shrinks = true, MaxWidth = 1290, Pivot = new Vector2(0, 0.5f), // up to the panel
        Children =
        {
            new Row(14) { Left = 24, Right = 34, Children = { new Image(Signs.Star) { Width = 44, Height = 44 }, countBelow, hintBelow, rivals } },
        },
    };

    /// <summary>Never more than can be won.</summary>
    public int Stars => Math.Min(progress.TotalStars, progress.MaxStars);

    public void Hang(MapNode on)
    {
        node = on;
        node.Picture = Database.Trophies?.GetTrophyByType(look.Rules.Type) is { } trophy ? new(trophy.Mesh) : null;
        node.Children.Add(new Row(8) { Bottom = 214, Children = { new Image(Signs.Star) { Width = 36, Height = 36 }, count } });
        node.Children.Add(new Plate(Plate) { Top = 216, Width = 300, Children = { hint } });
        node.Children.Add(dial);
        node.Clicked = Remind;
        UpdateVisual(Stars);
        ShowRivals();
    }

    public void UpdateVisual(int stars)
    {
        bool isEnough = stars >= look.Rules.StarsToQualify, isOpen = isEnough && progress.IsQualified;
        // A qualified player may still want to win them all.
        count.Value = countBelow.Value = isOpen ? $"{stars} / {progress.MaxStars}"
            : $"{Math.Min(stars, look.Rules.StarsToQualify)} / {look.Rules.StarsToQualify}";
        (dial.Value, dial.Visible) = ((float)stars / look.Rules.StarsToQualify, !isOpen);
        node.State = isOpen ? NodeState.Done : NodeState.Locked;
        (hint.Parent!.Width, hint.Parent.Offset) = isOpen ? (200, default) : (300, new Vector2(52, 0)); // keeps clear of the last level's rings
        hint.Value = hintBelow.Value = isOpen ? Loc.Get("copa_qualify_won")
            : isEnough ? Loc.Get("copa_finish_levels")
            : look.WayIn;
    }

    /// <summary>Shows the opponents after the player has chosen his team.</summary>
    public void ShowRivals()
    {
        rivals.Children.Clear();
        SeasonProgressTeam[] group = progress.MyGroup(0);
        if (group.Length > 0) rivals.Children.Add(new Text(SeasonProgressGroup.GroupNumToFullName(group[0].GroupNum), Theme.Body(26, 800)));
        foreach (SeasonProgressTeam team in group)
            if (team.ClubId != progress.MyTeam && Database.Teams?.GetTeamById(team.ClubId) is { } rival)
                rivals.Children.Add(new Image(rival.Flag) { Width = 50, Height = 50 });
    }

    public void Watch(float rightEdge) => Reminder.Visible = node.State == NodeState.Locked && node.At.X > rightEdge - 100;

    /// <summary>A tap only shows again what is missing.</summary>
    private void Remind()
    {
        if (node.State != NodeState.Done) hint.Parent!.Animate(Change.Scale, 1.15f, 1, 0.4f, Ease.Pop);
    }

    /// <summary>Counts up to the current number, so that the player sees the moment when it is enough.</summary>
    /// <param name="watch">Waits these seconds, or less for an impatient player.</param>
    public IEnumerator<Wait> SliderAnimation(int from, Func<float, Wait> watch)
    {
        for (int stars = from; stars <= Stars; stars++)
        {
            bool wasShut = node.State == NodeState.Locked;
            UpdateVisual(stars);
            count.Animate(Change.Scale, 1.5f, 1, 0.2f);
            if (wasShut && node.State == NodeState.Done) node.ExplosionAnim();
            yield return watch(0.2f);
        }
    }
}
