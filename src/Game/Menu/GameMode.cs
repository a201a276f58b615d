namespace Corvane.Dravolin.Menu;

/// <summary>
/// The screen of a mode. It is created when the player first opens it, and removed when he opens another mode. It creates its widgets in `Build`,
/// reads its progress from <see cref="ProgressManager"/>, and must be listed in `GameScenes.Modes`. For modes with a map, derive from `MapScreen`.
/// </summary>
public abstract class GameMode : MenuWindow
{
    public GameModeType Type { get; internal set; }

    /// <summary>Called once, after the screen was created and before it is shown.</summary>
    public virtual void SetupMode() { }

    /// <summary>Called when the player returns to the main menu: forgets what was selected here.</summary>
    public virtual void ResetWindow() { }
}

/// <summary>A mode of the menu: creates its screen when needed.</summary>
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
