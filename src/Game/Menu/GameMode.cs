using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Menu;

/// <summary>
/// The screen of one mode: made when the player first opens it, and gone when another mode is opened. It fetches its
/// progress itself:
/// <code>
/// public sealed class CopaUI : GameMode
/// {
///     private CopaProgress progress = null!;
///     protected override Canvas Build() => new(WindowLayers.Screen) { Children = { ... } };
///     public override void SetupMode() => progress = ProgressManager.Instance.Get&lt;CopaProgress&gt;();
///     public override void Open(Spot spot) { base.Open(spot); ScrollTo(spot.Id); }
/// }
/// </code>
/// and is entered in `GameScenes.Modes`.
/// </summary>
public abstract class GameMode : MenuWindow
{
    public GameModeType Type { get; internal set; }

    /// <summary>Once, after the screen was made and before it is shown.</summary>
    public virtual void SetupMode() { }

    /// <summary>The player goes home: whatever was chosen here is forgotten.</summary>
    public virtual void ResetWindow() { }
}

/// <summary>One mode of the menu: how its screen is made, and the screen while there is one.</summary>
public sealed class GameModeWrapper(GameModeType type, Func<GameMode> make)
{
    private GameMode? mode;

    public GameModeType Type { get; } = type;
    public GameMode? Mode => mode.Alive();

    internal void Load(World world)
    {
        GameMode made = make();
        made.Type = Type;
        mode = world.Create(Type.ToString()).Add(made);
        mode.SetupMode();
    }

    internal void Unload()
    {
        Mode?.Object.Destroy();
        mode = null;
    }
}
