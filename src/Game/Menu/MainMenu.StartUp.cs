using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Menu;

public sealed partial class MainMenu
{
    /// <summary>The menu stands where the player arrives.</summary>
    public bool IsReady { get; private set; }

    private IEnumerator<Wait> StartUp()
    {
        TopLeftMenu.Show();
        ResetWindows();
        yield return Wait.Frame;
        IsReady = true;
    }
}
