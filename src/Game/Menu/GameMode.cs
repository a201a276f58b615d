namespace Corvane.Dravolin.Menu;

/// <summary>
/// The screen of one mode: made when the player first opens it, and gone when another mode is opened. It builds its widgets in
/// `Build`, takes its progress from <see cref="ProgressManager"/>, and is entered in `GameScenes.Modes`. Modes that are maps begin
/// with a `MapScreen`.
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
