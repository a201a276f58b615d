using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Trophies;

/// <summary>The trophy room, with all trophies on two long shelves. The player reveals new ones himself.</summary>
public sealed class Trophies3 : MenuWindow
{
    private const float GroupGap = 40, Margin = 40;
    private const int Challenges = 0;
    /// <summary>Degrees by which each cup is turned further than the previous one.</summary>
    private const float Ripple = 7;

    private static readonly Face
        Edge = new(Gradient.Down((0, Colour.Hex("#3F6DFF")), (1, Theme.Deep))), Front = new(Colour.Hex("#050E3A"));

    private readonly CareerProgress progress = ProgressManager.Instance.Get<CareerProgress>();
    private readonly Row row = new(GroupGap) { Top = 0, Bottom = 0, Padding = new Vector2(Margin, 0), Align = Align.Stretch };
    private readonly List<Trophy> trophiesList = [];
    private readonly List<TrophyView> views = [];
    private readonly Tabs tabs = new(Loc.Get("gamemode_challenges"), Loc.Get("label_events"));
    private ScrollView scrollRect = null!;
    private TrophyLights lights = null!;

    /// <summary>Number of trophies that the player hasn't looked at yet.</summary>
    public static int Waiting => Database.Trophies!.AllTrophies.Count(t => !t.Hidden && IsNew(t));

    private static bool IsNew(TrophyDefinition trophy) => NodeOf(trophy) is { Completed: true, Seen: false };

    private static CareerProgressNode? NodeOf(TrophyDefinition trophy) =>
        ProgressManager.Instance.Get<CareerProgress>().GetProgressById(trophy.CareerId, out CareerProgressNode? node) ? node : null;

    protected internal override bool HasOwnGround => true;
    protected internal override Texture Backdrop => Backgrounds.Ink;
    protected internal override Widget? BarExtras => tabs;
    /// <summary>Below the headings, above the cups.</summary>
    protected internal override float? RoomForWord => 278;
    protected internal override string Music => Cues.TrophyMusic;

    protected override Canvas Build()
    {
        tabs.Changed = _ => ShowTrophies();
        scrollRect = new ScrollView { Horizontal = true, Vertical = false, Left = 0, Right = 0, Top = 0, Bottom = 0 };
        scrollRect.Children.Add(new Centred(scrollRect) { Left = 0, Top = 0, Bottom = 0, Children = { row } });
        return new(WindowLayers.Screen)
        {
            Children =
            {
                new Wallpaper(Backdrop),
                new Plate(Edge) { Left = 0, Right = 0, Bottom = Trophy.ShelfAt - 24, Height = 38 },
                new Plate(Front) { Left = 0, Right = 0, Bottom = 0, Height = Trophy.ShelfAt - 24 },
                scrollRect,
                (lights = new TrophyLights { Fill = 0, Trophies = () => trophiesList }),
            },
        };
    }

    public override void Open(Spot spot)
    {
        Show();
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.TrophyRoom);
        tabs.Choose(spot.Id > 0 ? spot.Id - 1 : FirstToSee());
        ShowTrophies();
    }

    /// <summary>The first shelf with a new trophy, or else with any trophy, or else that of the challenges.</summary>
    private static int FirstToSee() => Enumerable.Range(0, 2).OrderByDescending(tab => On(tab).Any(IsNew))
        .ThenByDescending(tab => On(tab).Any(t => NodeOf(t) is { Completed: true })).First();

    private static IEnumerable<TrophyDefinition> On(int tab) =>
        Database.Trophies!.AllTrophies.Where(t => !t.Hidden && t.Type == GameType.DailyChallenge == (tab == Challenges));

    private void ShowTrophies()
    {
        Clear();
        Menu.Here = Menu.Here with { Id = tabs.Chosen + 1 }; // returns to the same shelf after winning one elsewhere
        foreach (IGrouping<GameType, TrophyDefinition> mode in On(tabs.Chosen).GroupBy(t => t.Type))
        {
            var places = new Row { Top = 0, Bottom = 0, Align = Align.Stretch, Comes = From.Below.OneByOne };
            foreach (TrophyDefinition trophy in mode)
            {
                CareerProgressNode? won = NodeOf(trophy) is { Completed: true } node ? node : null;
                if (won != null) views.Add(new TrophyView(World, trophy, Object) { Ahead = -Ripple * views.Count });
                var place = new Trophy(trophy, won == null ? null : views[^1], won is { Seen: false }, TrophyShowComplete, GoThere)
                {
                    Admired = GoOn,
                };
                trophiesList.Add(place);
                places.Children.Add(place);
            }
            var group = new Group { Children = { places } };
            if (tabs.Chosen != Challenges) group.Children.Add(new TrophySeparator(mode.Key) { Left = 0, Right = 0, Top = 150 });
            row.Children.Add(group);
        }
        From.Enter(row);
        TellNews();
        Trophy first = trophiesList.Find(t => t.IsNew) ?? trophiesList.Find(t => t.Shines) ?? trophiesList[0]; // start at something bright
        scrollRect.ScrollToCenter(first);
        first.IsMain = !first.IsNew; // the keys start there
    }

    private void Clear()
    {
        row.Children.Clear();
        trophiesList.Clear();
        foreach (TrophyView view in views) view.Model.Object.Destroy();
        views.Clear();
    }

    /// <summary>Goes to where the trophy can be won. For the basics, that is its node on the map.</summary>
    private void GoThere(TrophyDefinition trophy) =>
        Menu.Detour(new Spot(ModeInfo.PlayedAs(trophy.Type), trophy.Type == GameType.Pratcise ? trophy.CareerId : 0));

    /// <summary>The player has looked at his new trophy, so it isn't new any more.</summary>
    private void TrophyShowComplete(Trophy trophy)
    {
        if (NodeOf(trophy.Definition) is not { Completed: true, Seen: false } node) return;
        node.Seen = true;
        progress.SaveProgress();
        TellNews();
    }

    /// <summary>Another press leads on to the next new trophy.</summary>
    private void GoOn(Trophy from)
    {
        if (trophiesList.Find(t => t.IsNew) is not { } next) from.Sparkle();
        else
        {
            World.Ui.Focus = next.Cover;
            scrollRect.GlideTo(next);
        }
    }

    private void TellNews()
    {
        for (int tab = 0; tab < 2; tab++) tabs.Mark(tab, On(tab).Count(IsNew));
    }

    public override void Hide()
    {
        base.Hide();
        Clear();
    }

    protected override void Update()
    {
        if (!Closed) lights.Step(Time.UnscaledDeltaTime, Random);
    }
}
