/*
 * Turns the words of a command into a sheet of pictures at given times. OfClips takes them from a
 * Stage, OfMoments and OfMaps from a MatchWatch. Each runs its source forward to the time of a
 * picture, draws, and puts the result into its cell, so the times must ascend. The sheet is saved
 * after the last picture.
 */
using System.Globalization;
using Corvane.Dravolin.DevTools;
using SkiaSharp;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Draws consecutive frames side by side, to judge movements closely.</summary>
internal static class Strips
{
    private const int Width = 250, Height = 270;
    private const float Every = 0.05f;

    private static (int Frames, int Columns, int Rows) Layout(Wishes wishes)
    {
        int frames = (int)wishes.Option("frames", 12), columns = (int)wishes.Option("columns", Math.Min(frames, 6));
        // Rounds up, so a last row that isn't full still gets its place: 14 frames in 6 columns
        // need 3 rows.
        return (frames, columns, (frames + columns - 1) / columns);
    }

    /// <summary>Shows a single player who follows orders.</summary>
    public static void OfClips(string path, Wishes wishes)
    {
        (int frames, int columns, int rows) = Layout(wishes);
        // Words with a colon are orders. The other words, apart from "keeper", are not looked at
        // here.
        var stage = new Stage(wishes.Words.Contains("keeper"), [.. wishes.Words.Where(w => w.Contains(':')).Select(Stage.Order.Parse)]);
        using var sheet = new Sheet(columns, rows, Width, Height);
        for (int i = 0; i < frames; i++)
        {
            stage.RunTo(wishes.Option("from", 0) + i * wishes.Option("every", Every));
            using SKBitmap picture = stage.Draw(Width, Height, wishes.Option("view", 90), wishes.Option("pitch", 12), wishes.Option("zoom", 52),
                wishes.Option("middle", 1.75f));
            // The caption has the time really reached, in whole steps, and the last clip event
            // since the picture before.
            sheet.Paste(picture, i, $"{stage.Time:0.00} {stage.Happened}");
        }
        sheet.Save(path);
        Console.WriteLine(stage.Faults);
    }

    /// <summary>Shows what a player did in a match: "3:away5@132.6/0.08" is seed, player, second and time between frames.</summary>
    public static void OfMoments(string path, Wishes wishes)
    {
        const string television = "television", profile = "profile";
        (int frames, int columns, int rows) = Layout(wishes);
        var moments = wishes.Words.Where(w => w.Contains('@')).Select(w => w.Split(':', '@', '/')).Select((m, row) =>
            (Seed: m[0], Who: m[1], From: Wishes.Number(m[2]), Every: m.Length > 3 ? Wishes.Number(m[3]) : wishes.Option("every", Every),
                Row: row)).ToList();
        // The first word that is neither a moment nor a way of looking names the pretended user;
        // null means none.
        string? user = wishes.Words.FirstOrDefault(w => w is not (television or profile) && !w.Contains('@'));
        using var sheet = new Sheet(columns, moments.Count * rows, Width, Height);
        // Moments of the same seed share one match, so it is played only once.
        foreach (var match in moments.GroupBy(m => m.Seed))
        {
            using var watch = new MatchWatch(ulong.Parse(match.Key, CultureInfo.InvariantCulture), wishes.Option("patience", 0.6f), user, wishes);
            var pictures = new MatchPictures(watch) { IsTelevision = wishes.Words.Contains(television), IsProfile = wishes.Words.Contains(profile) };
            // Goes through the whole match frame by frame, because moments may overlap.
            foreach (var shot in match.SelectMany(m => Enumerable.Range(0, frames).Select(i => (m.Who, m.Row, i, Time: m.From + i * m.Every)))
                .OrderBy(s => s.Time))
            {
                watch.RunTo(shot.Time);
                using SKBitmap picture = pictures.Draw(shot.Who, Width, Height, wishes.Option("view", 180), wishes.Option("pitch", 14),
                    wishes.Option("zoom", 52));
                // Each moment has its own block of rows: with 12 frames in 6 columns the second
                // one starts at place 12, whatever the order of drawing.
                sheet.Paste(picture, shot.Row * rows * columns + shot.i, $"{match.Key}:{shot.Who} {shot.Time:0.00}");
            }
        }
        sheet.Save(path);
    }

    /// <summary>Shows the pitch from above: "3@20/1.2" is seed, second and time between pictures.</summary>
    public static void OfMaps(string path, Wishes wishes)
    {
        (int frames, int columns, int rows) = Layout(wishes);
        // The first word needs all three parts, since both times are read below. A second word
        // names the pretended user.
        string[] when = wishes.Words[0].Split('@', '/');
        using var watch = new MatchWatch(ulong.Parse(when[0], CultureInfo.InvariantCulture),
            Spectator.UsualPatience, wishes.Words.ElementAtOrDefault(1), wishes);
        using var sheet = new Sheet(columns, rows, PitchMap.Width, PitchMap.Height);
        for (int i = 0; i < frames; i++)
        {
            // "3@20/1.2" gives 20.0, 21.2, 22.4 and so on.
            float time = Wishes.Number(when[1]) + i * Wishes.Number(when[2]);
            watch.RunTo(time);
            // Draws straight onto the sheet, without a picture in between. The game is fetched
            // anew for each map, after the match has run to that time.
            PitchMap.Draw(sheet.Canvas, Game.Instance!, sheet.CornerOf(i), sheet.Font, $"{time:0.0}");
        }
        sheet.Save(path);
    }
}
