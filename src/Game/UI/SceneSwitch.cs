using Corvane.Dravolin.Audio;

namespace Corvane.Dravolin.UI;

/// <summary>A scene that still needs time after loading stays covered until this is ready.</summary>
public interface IReady
{
    bool IsReady { get; }
}

/// <summary>Changes scenes: covers the screen, fades out the music, saves, loads, and uncovers when the new scene is ready.</summary>
public static class SceneSwitch
{
    /// <param name="isLeft">The player left in the middle of a game.</param>
    public static void Go(int scene, bool isLeft = false)
    {
        World world = World.Current;
        LoadingScreen cover = LoadingScreen.Instance;
        if (cover.IsSwitching) return;
        cover.IsSwitching = true;
        world.Sequences.Run(null, Change(world, cover, scene, isLeft));
    }

    private static IEnumerator<Wait> Change(World world, LoadingScreen cover, int scene, bool isLeft)
    {
        cover.ShowSoftly(scene);
        foreach (AudioMusic music in world.All<AudioMusic>()) music.FadeOut(LoadingScreen.Covers);
        yield return Wait.RealSeconds(LoadingScreen.Covers + cover.ReadingTime);
        PlayerSettings.Device = world.Input.LastSource;
        world.Vault.Save();
        yield return Wait.For(world.Scenes.Load(scene));
        yield return Wait.Frame; // lets its components start
        yield return Wait.Until(() => world.All<IReady>().All(r => r.IsReady));
        cover.IsSwitching = false;
        cover.Hide();
        if (isLeft) yield return Wait.For(cover.StayDeaf());
    }
}
