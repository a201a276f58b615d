using System.Collections.Concurrent;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>Generates all sounds of content/Sounds as files.</summary>
public static class SoundFactory
{
    public static void Build(string content, string folder)
    {
        string from = Path.Combine(content, "Sounds");
        var work = new List<(string Name, Func<Wave> Play)>();
        foreach (string song in Directory.GetFiles(from, "*.song"))
            work.Add((Path.GetFileNameWithoutExtension(song), () => Song.Read(song).Play()));
        foreach (Crowd crowd in Recipes.Read<Crowd[]>(Path.Combine(from, "crowd.json"))) work.AddRange(crowd.AllTakes);
        foreach (Effect effect in Recipes.Read<Effect[]>(Path.Combine(from, "effects.json")))
            work.AddRange(effect.AllTakes);
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true); // removes sounds that no longer have a recipe
        var lengths = new ConcurrentDictionary<string, float>();
        Parallel.ForEach(work, sound =>
        {
            Wave wave = sound.Play();
            wave.Save(Path.Combine(folder, sound.Name + ".wav"));
            lengths[sound.Name] = wave.Length / (float)Wave.Rate;
        });
        // Without a sound card, the game uses this list to wait equally long for each sound.
        File.WriteAllLines(Path.Combine(folder, "lengths.txt"),
            lengths.OrderBy(l => l.Key).Select(l => FormattableString.Invariant($"{l.Key} {l.Value:0.000}")));
    }
}
