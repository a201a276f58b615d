using System.Text.Json.Nodes;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>
/// Presses, drags and types at random everywhere in the game. It prefers places it hasn't seen, and finishes most of what it starts. Finds errors,
/// and dead ends that nobody can leave. It reports dead ends, and then restarts the game.
/// </summary>
public sealed class Clicker : Component, IObserver
{
    private const int Mouse = 0;
    /// <summary>Seconds of random presses in one place of the menu before it counts as a dead end.</summary>
    private const float Patience = 240;
    /// <summary>The same for matches and levels, which may wait for their player.</summary>
    private const float PatienceInPlay = 900;
    /// <summary>How often it chooses the button that it knows less well.</summary>
    private const float Curiosity = 0.5f;
    /// <summary>How often it stays in a match or level. If it always left at the first chance, it would never see a goal.</summary>
    private const float Loyalty = 0.7f;
    /// <summary>After this many seconds it may leave anyway, because random input can't solve every task.</summary>
    private const float Bored = 300;

    private static readonly Key[] Known =
    [
        Key.Left, Key.Right, Key.Up, Key.Down, Key.Enter, Key.Escape, Key.Space, Key.Tab, Key.J, Key.K, Key.L, Key.Q, Key.E, Key.R,
        Key.PadA, Key.PadB, Key.PadX, Key.PadLeft, Key.PadRight, Key.PadUp, Key.PadDown, Key.PadRightShoulder,
    ];

    private readonly SortedDictionary<string, int> deadEnds = [], seen = [];
    private readonly HashSet<Type> rooms = [];
    private readonly Dictionary<(Type?, string, Vector2), int> pressed = [];
    private readonly List<Button> buttons = [];
    private Vector2 from, to;
    private float strokeLeft, strokeLasts, untilNext, untilLook, stuck;
    private Key key;
    private float keyLeft;
    private string place = "";
    private int presses, starts = 1;
    private bool wasInPlay;
    private float stays;

    public bool IsOver => false;

    protected override void Awake()
    {
        World.KeepAcrossScenes(Object);
        World.InsteadOfQuitting = BeginAnew;
        World.FrameBegins += FrameBegins;
    }

    protected override void OnDestroyed() => World.FrameBegins -= FrameBegins;

    /// <summary>Runs outside the components' updates, because those stop during a replay, and it must get out of there too.</summary>
    private void FrameBegins(float dt)
    {
        Watch(dt);
        if (keyLeft > 0 && (keyLeft -= dt) <= 0) Input.SetKey(key, false);
        if (strokeLeft > 0)
        {
            strokeLeft -= dt;
            Input.SetFinger(Mouse, Vector2.Lerp(to, from, Math.Clamp(strokeLeft / strokeLasts, 0, 1)), strokeLeft > 0);
        }
        if ((untilNext -= dt) > 0 || strokeLeft > 0 || keyLeft > 0) return;
        untilNext = Random.Range(0.1f, 0.7f);
        presses++;
        float choice = Random.Value;
        if (choice < 0.62f && AnyButton() is { } button)
        {
            pressed[KeyOf(button)] = Times(button) + 1;
            Vector2 at = World.Ui.ToPixel(button.Seen.Center);
            Stroke(at, at, 0.08f);
        }
        else if (choice is > 0.62f and < 0.72f) Stroke(AnyPoint(), AnyPoint(), Random.Range(0.05f, 0.6f));
        else if (choice is > 0.72f and < 0.76f) Input.AddWheel(Random.Value < 0.5f ? -1 : 1);
        else if (choice is > 0.76f and < 0.78f) Input.AddTyped("Ñ7");
        else Press(Random.Pick(Known), Random.Range(0.03f, 0.5f));
    }

    private void Press(Key which, float seconds)
    {
        if (stays > 0 && which == Key.Escape) return;
        (key, keyLeft) = (which, seconds);
        Input.SetKey(which, true);
    }

    private void Stroke(Vector2 a, Vector2 b, float seconds)
    {
        (from, to, strokeLeft, strokeLasts) = (a, b, seconds, seconds);
        Input.SetFinger(Mouse, a, true);
    }

    private Vector2 AnyPoint() => new(Random.Range(0, Input.ScreenSize.X), Random.Range(0, Input.ScreenSize.Y));

    private Button? AnyButton()
    {
        buttons.Clear();
        foreach (Canvas canvas in World.Ui.Canvases)
            if (canvas.IsOpen) Collect(canvas, buttons);
        if (buttons.Count == 0) return null;
        (Button one, Button other) = (Random.Pick(buttons), Random.Pick(buttons));
        return Random.Value < Curiosity && Times(other) < Times(one) ? other : one;
    }

    private int Times(Button button) => pressed.GetValueOrDefault(KeyOf(button));

    /// <summary>Identifies a button even after its screen was created again.</summary>
    private static (Type?, string, Vector2) KeyOf(Button button) => (button.Canvas?.Owner?.GetType(), button.Name, button.Frame.Center);

    private void Collect(Widget widget, List<Button> into)
    {
        if (!widget.Visible) return;
        if (widget is Button { Enabled: true } button && !(stays > 0 && button.Name is "pause" or "quit" or "hint")) into.Add(button);
        for (int i = 0; i < widget.Children.Count; i++) Collect(widget.Children[i], into);
    }

    // ---------------------------------------------------------------- is there a way on?

    private void Watch(float dt)
    {
        stuck += dt;
        stays -= dt;
        if ((untilLook -= dt) > 0) return;
        untilLook = 0.5f;
        string now = Place();
        if (now != place)
        {
            (place, stuck) = (now, 0);
            seen[now] = seen.GetValueOrDefault(now) + 1;
        }
        bool inPlay = World.Scenes.IsLoaded(Core.SceneMain) || World.Scenes.IsLoaded(Core.ScenePratcise);
        if (inPlay != wasInPlay) (wasInPlay, stays) = (inPlay, inPlay && Random.Value < Loyalty ? Bored : 0);
        if (stuck < (inPlay ? PatienceInPlay : Patience)) return;
        deadEnds[place] = deadEnds.GetValueOrDefault(place) + 1;
        BeginAnew();
    }

    /// <summary>The active scenes and windows, regardless of their texts.</summary>
    private string Place()
    {
        Type[] open = [.. World.Ui.Canvases.Where(c => c.IsOpen && c.Owner != null).Select(c => c.Owner!.GetType()).Distinct()];
        rooms.UnionWith(open);
        string scenes = string.Join('+', World.Scenes.Loaded.Select(s => s.Name));
        string state = Game.Instance is { } game ? $" {game.State}" : "";
        return $"{scenes}: {string.Join(' ', open.Select(w => w.Name))}{state}";
    }

    private void BeginAnew()
    {
        (place, stuck) = ("", 0);
        starts++;
        World.Scenes.Load(Core.SceneSplash);
    }

    /// <summary>Windows of the game that it has never found.</summary>
    private IEnumerable<string> NeverSeen =>
        from type in typeof(GameWindow).Assembly.GetTypes()
        where type.IsSubclassOf(typeof(GameWindow)) && !type.IsAbstract && !rooms.Contains(type)
            && !type.Namespace!.StartsWith(typeof(IObserver).Namespace!, StringComparison.Ordinal)
        orderby type.Name
        select type.Name;

    public void WriteInto(JsonObject report)
    {
        report["presses"] = presses;
        report["starts"] = starts;
        report["places"] = seen.Count;
        report["deadEnds"] = new JsonArray([.. deadEnds.Select(d => JsonValue.Create($"{d.Key} ({d.Value})"))]);
        report["neverSeen"] = new JsonArray([.. NeverSeen.Select(name => JsonValue.Create(name))]);
    }
}
