using Corvane.Dravolin.Audio;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Checks;

public sealed partial class ContentCheck
{
    /// <summary>Only beside the game: a folder of recipes holds no sounds yet.</summary>
    private void CheckSounds()
    {
        const string made = "Sounds/lengths.txt", Cure = "a cue wants this sound: write its recipe in Sounds/effects.json or Sounds/crowd.json";
        if (!files.Folder.Exists(made)) return;
        HashSet<string> known = [.. files.Folder.ReadText(made).Split('\n').Select(line => line.Split(' ')[0])];
        foreach (string name in Cues.Recordings)
            if (!known.Contains(name)) problems.Add(new ContentProblem(made, 1, name, Cure));
    }
}
