/*
 * Turns damage in the generated content into problems that can be read in a report. CheckClips
 * covers the movements, and CheckMade compares the files on disk with the sizes listed in
 * made.txt, then looks for the recordings that cues ask for in that same list. The two can be
 * called in either order, as they share no state but the list of problems.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Checks;

/// <summary>Checks that the build has generated everything, and that no file is damaged.</summary>
internal sealed class MotionCheck(ContentCheck check) : CheckPart(check)
{
    /// <summary>Checks all movements that footballers use.</summary>
    public void CheckClips()
    {
        try
        {
            // Only these two kinds of exception become a problem; others go on to the caller.
            FootballerAnimation.CheckAll(Files.Folder);
        }
        catch (Exception e) when (e is FormatException or KeyNotFoundException)
        {
            Problems.Add(new ContentProblem("Clips", 1, "", e.Message));
        }
    }

    /// <summary>Checks generated pictures, figures, meshes and sounds.</summary>
    public void CheckMade()
    {
        const string list = "made.txt", cure = "delete artifacts/content and build again";
        const int most = 3;
        if (!Files.Folder.Exists(list))
        {
            Problems.Add(new ContentProblem(list, 1, "", $"the list of all that was made is missing: {cure}"));
            return;
        }
        // Splits at the first space only, so a path may contain spaces: "120 Sounds/a b.wav" gives
        // the size "120" and the rest as path.
        string[][] made = [.. Files.Folder.ReadText(list)
            .Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Trim().Split(' ', 2))];
        // Grouped by top folder to keep the report short: 10 bad files in one folder give 3
        // problems and a line saying 7 more.
        foreach (IGrouping<string, string[]> folder in made.Where(file => !IsWhole(file)).GroupBy(file => file[^1].Split('/')[0]))
        {
            foreach (string[] file in folder.Take(most)) Problems.Add(new ContentProblem(file[^1], 1, "", $"it is missing or damaged: {cure}"));
            if (folder.Count() > most) Problems.Add(new ContentProblem(folder.Key, 1, "", $"{folder.Count() - most} more are missing or damaged"));
        }
        HashSet<string> sounds = [.. made.Select(file => file[^1])];
        foreach (string name in Cues.Recordings)
            if (!sounds.Contains($"Sounds/{name}.wav"))
                Problems.Add(new ContentProblem(list, 1, name,
                    "a cue wants this sound: write its recipe in Sounds/effects.json or Sounds/crowd.json"));

        bool IsWhole(string[] file) =>
            new FileInfo(Files.Folder.FullPath(file[^1])) is { Exists: true, Length: var length } && $"{length}" == file[0];
    }
}
