using Corvane.Dravolin.Audio;
using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Menu;

public sealed partial class MainMenu
{
    private const float MusicVolume = 0.6f;

    private AudioMusic music = null!;

    private void StartMusic()
    {
        var player = World.Create("menu music");
        player.Add(new AudioSource { Clip = Cues.MenuMusic, Loop = true });
        music = player.Add(new AudioMusic { TargetVolume = MusicVolume });
        PlayMusic(PlayerSettings.Music);
    }

    public void PlayMusic(bool on)
    {
        if (on) music.FadeIn(); else music.FadeOut();
    }
}
