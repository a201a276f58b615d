using Corvane.Dravolin.Audio;
using Corvane.Dravolin.UI;
using Corvane.Engine.Audio;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Screens.Opening;

/// <summary>The title screen. Meanwhile the game loads its data. Any press continues.</summary>
public sealed class Splash : Component
{
    private const float MusicVolume = 0.5f;

    private SplashScreen screen = null!;
    private AudioManager sounds = null!;
    private bool isReady, isLoading;

    protected override void Awake()
    {
        Core.ResetConstants();
        if (PlayerSettings.Device is not InputSource.None and var last) Input.SetSource(last);
        sounds = Object.Add<AudioManager>();
        screen = Object.Add(new SplashScreen());
        // Shows the title from the first frame on, instead of an empty stadium.
        screen.Show();
        World.Ui.Layout();
    }

    protected override void Start() => Run(GetReady());

    private IEnumerator<Wait> GetReady()
    {
        yield return Wait.Frame; // draws the picture first
        if (!GameData.GetInt(Core.SessionsStartedSinceRate, out int sessions)) sessions = 0;
        GameData.SetInt(Core.SessionsStartedSinceRate, sessions + 1);
        GameData.SetInt(Core.CrossPromoThisSession, 0);
        _ = Database.Teams; // waits until they are loaded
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

    /// <summary>Until the first lesson is won, the game starts with it instead of the menu.</summary>
    private static bool BeginsWithALevel()
    {
        const int First = 1;
        var career = ProgressManager.Instance.Get<CareerProgress>();
        career.GetProgressById(First, out CareerProgressNode? node);
        if (career.IsLost) return false; // he must have won it already, and first needs to be told that his progress is lost
        if (node is not { Open: true, Completed: false }) return false;
        if (Database.Career?.GetLevelDataById(First) is not { PratciseId: > 0 } level) return false;
        if (Database.Pratcises?.GetPratciseById(level.PratciseId) is not { IsLevel: true }) return false;
        GameInfo.Instance.ResetGame();
        GameInfo.Instance.SetPratciseGame(First);
        return true;
    }
}
