using Corvane.Dravolin.Audio;
using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Menu;

public sealed partial class MainMenu
{
    private const float MusicVolume = 0.75f;

    private readonly Dictionary<string, AudioMusic> tunes = [];
    private string tune = Cues.MenuMusic;

    private void StartMusic() => PlayMusic(PlayerSettings.Music);

    public void PlayMusic(bool on)
    {
        if (on) Player(tune).FadeIn(); else Player(tune).FadeOut();
    }

    /// <summary>A room may have music of its own; the other one dies away meanwhile.</summary>
    private void Listen(string to)
    {
        if (to == tune) return;
        Player(tune).FadeOut();
        tune = to;
        PlayMusic(PlayerSettings.Music);
    }

    private AudioMusic Player(string clip)
    {
        if (tunes.TryGetValue(clip, out AudioMusic? known)) return known;
        var player = World.Create(clip + " music");
        player.Add(new AudioSource { Clip = clip, Loop = true });
        return tunes[clip] = player.Add(new AudioMusic { TargetVolume = MusicVolume });
    }
}
