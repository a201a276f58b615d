using Corvane.Dravolin.Audio;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Startup;

/// <summary>The first screen: while it is looked at, the data is read and the start counted. Any press leads on.</summary>
public sealed class Splash : Component
{
    private SplashScreen screen = null!;
    private AudioManager sounds = null!;
    private bool isReady, isLoading;

    protected override void Awake()
    {
        Core.ResetConstants();
        sounds = Object.Add<AudioManager>();
        screen = Object.Add(new SplashScreen());
    }

    protected override void Start()
    {
        screen.Show();
        Run(GetReady());
    }

    private IEnumerator<Wait> GetReady()
    {
        yield return Wait.Frame; // first the picture
        if (!GameData.GetInt(Core.SessionsStartedSinceRate, out int sessions)) sessions = 0;
        GameData.SetInt(Core.SessionsStartedSinceRate, sessions + 1);
        GameData.SetInt(Core.CrossPromoThisSession, 0);
        _ = Database.Teams;
        isReady = true;
        screen.ShowPrompt();
    }

    protected override void Update()
    {
        if (!isReady || isLoading || !Input.AnyPressed) return;
        isLoading = true;
        sounds.PlayRandomSoundOfType(SoundType.PlayClick);
        screen.ShowLoading();
        SceneSwitch.Go(Core.SceneMainMenu);
    }
}
