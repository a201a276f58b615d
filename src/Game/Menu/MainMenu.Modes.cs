using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Menu;

/// <summary>Loads the screens of modes when they are opened. Only one stays loaded, in addition to the quick match.</summary>
public sealed partial class MainMenu
{
    private GameModeType lastLoaded;
    /// <summary>When the language changes, the screen is created again, because it is full of composed texts.</summary>
    private string loadedInLanguage = "";

    public bool Offers(GameModeType type) => WrapperOf(type) != null;

    /// <summary>The mode's screen, if it is loaded.</summary>
    public T? GetModeByType<T>(GameModeType type) where T : GameMode => WrapperOf(type)?.Mode as T;

    private GameModeWrapper? WrapperOf(GameModeType type) => Array.Find(GameModes, m => m.Type == type);

    public void GameModeClicked(GameModeType type) => GoTo(new Spot(type));

    private IEnumerator<Wait> OpenMode(Spot to)
    {
        if (WrapperOf(to.Mode) is not { } wrapper) yield break;
        yield return Wait.For(LoadGameMode(wrapper));
        Enter(to, wrapper.Mode!, ModeInfo.Of(to.Mode).Title);
    }

    private IEnumerator<Wait> LoadGameMode(GameModeWrapper wrapper)
    {
        bool staysLoaded = wrapper.Type == GameModeType.QuickMatch;
        if (wrapper.Mode != null && (staysLoaded || loadedInLanguage == Loc.CurrentLanguageLabel)) yield break;
        Block(this);
        if (!staysLoaded)
        {
            WrapperOf(lastLoaded)?.Unload();
            (lastLoaded, loadedInLanguage) = (wrapper.Type, Loc.CurrentLanguageLabel);
        }
        yield return Wait.Frame; // shows the press before the work begins
        wrapper.Load(World);
        Unblock(this);
    }
}
