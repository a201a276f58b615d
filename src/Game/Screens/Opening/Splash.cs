using Corvane.Dravolin.Audio;
using Corvane.Dravolin.UI;
using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Screens.Opening;

/// <summary>The first screen: while it is looked at, the data is read and the start counted. Any press leads on.</summary>
public sealed class Splash : Component
{
    private const float MusicVolume = 0.5f;

    private SplashScreen screen = null!;
    private AudioManager sounds = null!;
    private bool isReady, isLoading;

    protected override void Awake()
    {
        Core.ResetConstants();
        sounds = Object.Add<AudioManager>();
        screen = Object.Add(new SplashScreen());
        // The very first picture is already that of the title, not a bare stadium.
        screen.Show();
        World.Ui.Layout();
    }

    protected override void Start() => Run(GetReady());

    private IEnumerator<Wait> GetReady()
    {
        yield return Wait.Frame; // first the picture
        if (!GameData.GetInt(Core.SessionsStartedSinceRate, out int sessions)) sessions = 0;
        GameData.SetInt(Core.SessionsStartedSinceRate, sessions + 1);
        GameData.SetInt(Core.CrossPromoThisSession, 0);
        _ = Database.Teams; // waits until the data is read
        isReady = true;
        screen.ShowPrompt();
        if (!PlayerSettings.Music) yield break;
        SceneObject band = World.Create("title music");
        band.Add(new AudioSource { Clip = Cues.MatchDayMusic, Loop = true });
        band.Add(new AudioMusic { TargetVolume = MusicVolume }).FadeIn();
    }

    protected override void Update()
    {
        if (!isReady || isLoading || !Input.AnyPressed) return;
        isLoading = true;
        sounds.PlayRandomSoundOfType(SoundType.PlayClick);
        screen.ShowLoading();
        SceneSwitch.Go(BeginsWithALevel() ? Core.ScenePratcise : Core.SceneMainMenu);
    }

    /// <summary>The ball comes before any menu: until the career's first level is won, the game begins with it.</summary>
    private static bool BeginsWithALevel()
    {
        const int First = 1;
        var career = ProgressManager.Instance.Get<CareerProgress>();
        career.GetProgressById(First, out CareerProgressNode? node);
        if (career.IsLost) return false; // he has won it once, and is told first what has happened
        if (node is not { Open: true, Completed: false }) return false;
        if (Database.Career?.GetLevelDataById(First) is not { PratciseId: > 0 } level) return false;
        if (Database.Pratcises?.GetPratciseById(level.PratciseId) is not { IsLevel: true }) return false;
        GameInfo.Instance.ResetGame();
        GameInfo.Instance.SetPratciseGame(First);
        return true;
    }
}
