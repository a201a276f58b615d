using Corvane.Dravolin.Audio;
using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Menu;

/// <summary>The menu's music. A screen may have its own, and the other fades out meanwhile.</summary>
internal sealed class MenuMusic : Component
{
    private const float Loudness = 0.75f;

    private readonly Dictionary<string, AudioMusic> players = [];
    private string tune = Cues.MenuMusic;

    protected override void Start() => Play(PlayerSettings.Music);

    public void Play(bool on)
    {
        if (on) Player.FadeIn(); else Player.FadeOut();
    }

    public void ChangeTo(string other)
    {
        if (other == tune) return;
        Player.FadeOut();
        tune = other;
        Play(PlayerSettings.Music);
    }

    private AudioMusic Player
    {
        get
        {
            if (players.TryGetValue(tune, out AudioMusic? known)) return known;
            SceneObject player = World.Create(tune + " music");
            player.Add(new AudioSource { Clip = tune, Loop = true });
            return players[tune] = player.Add(new AudioMusic { TargetVolume = Loudness });
        }
    }
}
