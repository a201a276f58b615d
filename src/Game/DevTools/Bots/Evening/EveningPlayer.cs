using System.Text.Json.Nodes;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.QuickMatch;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Screens;
using Corvane.Dravolin.Screens.Events;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Bots.Evening;

/// <summary>
/// Plays a new player's whole evening. He doesn't know the menu: he presses what stands out, and after a while wants to see another competition.
/// Other bots play the levels and matches. If nothing tells him what to do, he is lost, and the <see cref="EveningDiary"/> reports it.
/// </summary>
public sealed class EveningPlayer(string skill, EveningPlayer.Wish[] wishes) : Component, IObserver
{
    /// <summary>Wants to play a number of games in a mode, then something else.</summary>
    /// <param name="Place">What he looks for on its map. Null: whatever comes next, and after the end another team from the start.</param>
    public readonly record struct Wish(GameModeType Mode, int Games, string? Place = null);

    private const double Evening = 2 * 3600;
    private const float Looks = 1.2f; // seconds to look at a screen
    private const float GivesUpLevel = 2; // seconds before he leaves a level that he has failed often
    private const float LooksOnFor = 8; // seconds that he waits for the menu before he is lost
    private const int Presses = 6, Failures = 3;

    /// <summary>What a curious beginner plays.</summary>
    public static readonly Wish[] Usual =
    [
        new(GameModeType.Career_Basics, 5), new(GameModeType.QuickMatch, 1), new(GameModeType.Career_Basics, 12), new(GameModeType.Copa, 6),
        new(GameModeType.DailyChallenges, 5), new(GameModeType.RealCareer, 3), new(GameModeType.Season, 2), new(GameModeType.Copa, 8),
        new(GameModeType.Tournament, 2), new(GameModeType.RealCareer, 4),
        new(GameModeType.Career_Basics, 8), new(GameModeType.Euro, 8), new(GameModeType.QuickMatch, 1),
        new(GameModeType.LOC, 8), new(GameModeType.Qatar, 8),
    ];

    /// <summary>What he plays once he has finished the basics: mostly for his club, and every evening something else too.</summary>
    private static readonly Wish[] Later =
    [
        new(GameModeType.DailyChallenges, 5), new(GameModeType.RealCareer, 6), new(GameModeType.Copa, 4),
        new(GameModeType.RealCareer, 6), new(GameModeType.LOC, 4), new(GameModeType.Season, 3),
        new(GameModeType.RealCareer, 6), new(GameModeType.Qatar, 4),
        new(GameModeType.RealCareer, 6), new(GameModeType.Euro, 4), new(GameModeType.Tournament, 4),
    ];

    /// <summary>His next wish.</summary>
    /// <param name="knowsBasics">He has finished the basics' map.</param>
    public static Wish WishAt(int turn, bool knowsBasics) => knowsBasics ? Later[turn % Later.Length] : Usual[turn % Usual.Length];

    private readonly EveningDiary diary = new();
    private MenuFinger finger = null!;
    /// <summary>The bot that plays his matches.</summary>
    private Bot footballer = null!;
    /// <summary>Quests that he has already tried this evening.</summary>
    private readonly HashSet<int> tried = [];
    /// <summary>The quest that brought him here.</summary>
    private DailyQuestProgressItem? quest;
    private Wish wish = wishes[0];
    private int turn, gamesBefore, failures, vainPresses, chose;
    private (GameModeType Mode, int Games) lastVisit;
    private float looked, shown;
    private string seen = "";
    private bool wantsAway, goesHome, wasResult, hasItAll;

    public bool IsOver => Time.UnscaledNow > Evening || hasItAll;

    /// <param name="only">The only competition that he plays. Unknown: all of them.</param>
    public static EveningPlayer Begin(World world, string skill, GameModeType only)
    {
        SceneObject him = world.Create("evening");
        world.KeepAcrossScenes(him);
        him.Add(LevelBot.OfSkill(skill));
        him.Add(new Spectator { Patience = 1.5f });
        return him.Add(new EveningPlayer(skill, only == GameModeType.Unknown ? Usual : [new(only, int.MaxValue)]));
    }

    protected override void Awake()
    {
        finger = new MenuFinger(World);
        footballer = Object.Add(Bot.OfStyle(skill));
    }

    protected override void Update()
    {
        diary.Watch(World);
        if (finger.Lifts()) return;
        looked += Time.UnscaledDeltaTime;
        if (Game.Instance != null || PratciseGame.Instance != null) shown = 0;
        if (PratciseGame.Instance is { } level) LeaveHopelessLevel(level);
        else if (Game.Instance == null && looked > Looks) GoOn();
    }

    private void LeaveHopelessLevel(PratciseGame level)
    {
        bool isResult = level.IsReady && !level.Screens.ResultUi.IsHidden;
        if (isResult && !wasResult)
        {
            failures = level.Result == LevelResult.Failure ? failures + 1 : 0;
            looked = 0;
        }
        wasResult = isResult;
        if (!isResult || failures < Failures || looked < GivesUpLevel) return;
        diary.Note("gives up this level");
        (failures, wantsAway) = (0, true);
        finger.Press(World.Ui.Find("quit"));
    }

    // ---------------------------------------------------------------- in the menu

    private void GoOn()
    {
        looked = 0;
        wasResult = false;
        Hands.PressArrows(Input, default); // one may still be held from a match
        if (!IsShownSomething(out MainMenu? menu) && (menu == null || !FollowsWish(menu))) PressNextThing();
    }

    /// <summary>Returns false if he has no wish here or doesn't know how to fulfil it. Then he presses what stands out.</summary>
    private bool FollowsWish(MainMenu menu)
    {
        if ((!World.Ui.IsBlocked || Errands.IsInShop(menu)) && Taps(Errands.Next(menu))) return true;
        if (!World.Ui.IsBlocked && GoHome(menu)) return true;
        bool hasEnough = diary.Games - gamesBefore >= wish.Games || quest is { Completed: true };
        if (!menu.ConfirmWindow.IsUp && (wantsAway || hasEnough) && WantsElse(menu)) return true;
        return menu.Current is MapScreen && LooksForPlace(menu)
            || menu.Current is TeamSelection && TakesAnotherTeam()
            || menu.Current is QuickMatchNew { IsPreview: false } && Taps(Errands.Setting(World.Ui))
            || menu is { IsReady: true, Here.Context: MenuContext.None or MenuContext.Events } && Enter(menu);
    }

    private bool Taps(Widget? what)
    {
        if (what is InputField { IsEditing: true })
        {
            Input.AddTyped("Ada");
            finger.Tap(Key.Enter);
        }
        else finger.Press(what);
        return what != null;
    }

    private void PressNextThing()
    {
        Widget? next = finger.NextThing();
        string now = diary.Turns + diary.Place + next?.Name + next?.Seen.Center;
        vainPresses = now == seen ? vainPresses + 1 : 0;
        seen = now;
        if (next == null || vainPresses >= Presses)
        {
            diary.Lost(next == null ? "nothing stands out" : $"'{next.Name}' does nothing");
            wantsAway = vainPresses >= Presses || MainMenu.Instance != null;
            vainPresses = 0;
        }
        if (next is InputField { IsEditing: true }) Input.AddTyped("Ada");
        else finger.Press(next);
    }

    /// <summary>The menu is still opening or animating something, so he waits, but not forever.</summary>
    private bool IsShownSomething(out MainMenu? menu)
    {
        menu = MainMenu.Instance;
        bool looksOn = !LoadingScreen.Instance.IsHidden
            || menu is { IsReady: false } or { BlockButtons: true } && finger.NextThing() is not PlateButton;
        shown = looksOn ? shown + Looks : 0;
        if (shown > LooksOnFor) diary.Lost($"has looked on for {shown:0} s");
        return looksOn;
    }

    /// <summary>Goes home, and then to the next wish, starting with the day's quests.</summary>
    private bool WantsElse(MainMenu menu)
    {
        if (menu.Current is { CanLeave: false }) return false;
        (quest, Wish way) = wishes.Length == 1 ? default : Errands.Quests().FirstOrDefault(q => tried.Add(q.Quest.Id));
        wish = quest != null ? way : wishes[++turn % wishes.Length];
        footballer.Destroy();
        footballer = Object.Add(Bot.OfStyle(quest?.Id switch { Core.QuestSlides => "slider", Core.QuestTricks => "trickster", _ => skill }));
        (gamesBefore, wantsAway, goesHome) = (diary.Games, false, true);
        diary.Note(quest != null ? $"wants quest {quest.Id}: {wish.Mode}" : $"wants {wish.Mode}");
        return GoHome(menu);
    }

    /// <summary>Finds a place on the map, even if it is far outside the picture.</summary>
    private bool LooksForPlace(MainMenu menu)
    {
        if (menu.ConfirmWindow.IsUp)
        {
            finger.Press(World.Ui.Find("answer0")); // yes, start again from the beginning
            return true;
        }
        if (World.Ui.IsBlocked || wish.Place == null && finger.Find<MapNode>(node => node.IsNext) != null) return false;
        string place = wish.Place ?? $"node{CupRules.Of(ModeInfo.Of(wish.Mode).Game)?.Ladder[0]}";
        if (finger.Find<MapNode>(node => node.Name == place) is not { IsSelected: false, State: not NodeState.Locked } there) return false;
        Vector2 at = there.Seen.Center, size = World.Ui.Size;
        if (at.X > 0 && at.X < size.X * 0.6f && at.Y > size.Y * 0.2f && at.Y < size.Y) finger.Press(there);
        else finger.Drag(Vector2.Clamp(size * new Vector2(0.3f, 0.5f) - at, size * -0.25f, size * 0.25f));
        return true;
    }

    /// <summary>When he starts a competition again, he takes another team, for variety and for the achievements.</summary>
    private bool TakesAnotherTeam()
    {
        if (MainMenu.SelectedTeamID(wish.Mode) <= 0 || chose == diary.Turns) return false;
        chose = diary.Turns;
        finger.Press(finger.Find<QuickMatchTeam>(team => finger.IsInSight(team) && Random.Value < 0.2f));
        return true;
    }

    /// <summary>Repeats the press, because the menu ignores it while it animates something.</summary>
    private bool GoHome(MainMenu menu)
    {
        goesHome &= menu.Current != null;
        if (goesHome) finger.Press(World.Ui.Find("home"));
        return goesHome;
    }

    private bool Enter(MainMenu hub)
    {
        GameModeType mode = wish.Mode;
        if (World.Ui.IsBlocked) return false;
        if (mode == GameModeType.Career_Basics && wish.Place == null && ProgressManager.Instance.Get<CareerProgress>().IsFinished)
        {
            diary.Note("knows it all");
            if (wishes == Usual) (wishes, turn) = (Later, Random.Range(0, Later.Length));
            return HasEnough();
        }
        Widget? door = hub.Here.Context == MenuContext.Events ? finger.Find<CareerMode>(t => t.Mode == mode) : World.Ui.Find(mode switch
        {
            GameModeType.QuickMatch => "quick-match",
            GameModeType.Career_Basics when World.Ui.Find("career") != null => "career",
            GameModeType.RealCareer when World.Ui.Find("club") != null => "club",
            _ => "events",
        });
        if (door is CareerMode { News: { IsLocked: true } or { IsComplete: true, HasMore: false } } tile && wish.Place == null)
        {
            diary.Note($"{mode} is {(tile.News.IsLocked ? "locked" : "won, with all its awards")}");
            return wantsAway = true;
        }
        if (door is CareerMode { IsMain: false } && finger.Find<CareerMode>(t => t.IsMain) is { } chosen)
        {
            finger.Tap(door.Frame.X > chosen.Frame.X ? Key.Right : Key.Left); // moves through the row
            return true;
        }
        if (door is CareerMode && lastVisit == (mode, diary.Games))
        {
            diary.Note($"nothing is left in {mode}");
            return HasEnough();
        }
        if (door is CareerMode) lastVisit = (mode, diary.Games);
        finger.Press(door);
        return door != null;
    }

    /// <summary>Moves on to another competition. If he only came for this one, he goes home.</summary>
    private bool HasEnough()
    {
        hasItAll = wishes.Length == 1;
        return wantsAway = true;
    }

    public void WriteInto(JsonObject report) => diary.WriteInto(report);
}
