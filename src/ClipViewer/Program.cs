using System.Globalization;
using Corvane.Dravolin.ClipViewer;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Match;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

// Consecutive frames of a body in one picture, to judge motion with harsh eyes. Developers only.
//
//   dotnet run --project src/ClipViewer -- out.png [keeper] [from=0] [every=0.05] [frames=12] [columns=6]
//       [view=90] [pitch=12] [zoom=52] [middle=1.75] 0:speed=2 0.8:kicknum=0 0.8:kick!
//
//   dotnet run --project src/ClipViewer -- MEASURE [seeds=1 or 1-10] [seconds=600] [good]: counts something over whole matches. A word
//       such as "good" is a pretended user who plays there; without one, two computers do.
//       match       what bodies do wrong, and when
//       actions     who does what, and when
//       crowds      how long men stand in each other, and why
//       knots       how long men hide each other round the ball, and what each does there
//       touches     whether a foot is where the ball changes its way
//       slipbys     which balls go past a man who could have touched them
//       throughs    which free balls fly through a body, as if nobody were there
//       steering    whether the user has the man who gets to a loose ball first, in time
//       filming     what the picture misses or cuts, how large men are and how calm it is
//       play        what men without the ball do: back lines, runs ahead, crowds, and how often goals are in danger
//       covering    how often names, hints and the power bar lie over men
//       marks       whether ring and pointer stay with the steered man, and how calm they are
//
//   dotnet run --project src/ClipViewer -- moments out.png 3:away5@132.6 3:home0@140/0.08 ...: what they did there, two rows each.
//       "television" looks on from where the match is filmed.
//
//   dotnet run --project src/ClipViewer -- maps out.png 3@20/1.2 [frames=24] [columns=4] [good]: all of that match from above, from 20 s on.
//
// "0:steer=90" turns the body by so many degrees a second. "0.8:kick!" fires a trigger at 0.8 s, "0:speed=2" sets a parameter;
// "view" turns the camera (0 from the front, 90 from the player's left).
if (args.Length == 0)
{
    Console.Error.WriteLine("ClipViewer OUT.png [keeper] [option=value ...] [SECONDS:parameter=value | SECONDS:trigger! ...]");
    return 2;
}
var measures = new Dictionary<string, (Func<MatchWatch, Action<Game, double, float>> Begin, Action Tell)>
{
    ["match"] = (match => new BodyFaults(match, lists: false).Watch, BodyFaults.Tell),
    ["actions"] = (match => new BodyFaults(match, lists: true).Watch, static () => { }),
    ["crowds"] = (match => new Crowding(match).Watch, Crowding.Tell),
    ["filming"] = (match => new Filming(match.Name).Watch, Filming.Tell),
    ["covering"] = (match => new Covering(match.Name).Watch, Covering.Tell),
    ["knots"] = (match => new Knots(match.Name).Watch, Knots.Tell),
    ["play"] = (match => new TeamPlay(match.Name).Watch, TeamPlay.Tell),
    ["steering"] = (match => new Steering(match.Name).Watch, Steering.Tell),
    ["slipbys"] = (match => new SlipBys(match).Watch, SlipBys.Tell),
    ["throughs"] = (match => new Throughs(match).Watch, Throughs.Tell),
    ["touches"] = (match => new Touches(match).Watch, Touches.Tell),
    ["marks"] = (match => new Marking(match).Watch, Marking.Tell),
};
if (measures.TryGetValue(args[0], out var measure))
{
    // The first number are the seeds, the second the seconds; a word is a style of play.
    string[] numbers = [.. args.Skip(1).Where(a => char.IsDigit(a[0]))];
    string? player = args.Skip(1).FirstOrDefault(a => !char.IsDigit(a[0])) ?? (args[0] is "covering" or "steering" or "marks" ? "good" : null);
    foreach (ulong seed in Seeds(numbers.FirstOrDefault("1")))
    {
        using var match = new MatchWatch(seed, Spectator.UsualPatience, player);
        match.Run(numbers.Length > 1 ? Number(numbers[1]) : 600, measure.Begin(match));
    }
    measure.Tell();
    return 0;
}
var options = args.Skip(1).Where(a => !a.Contains(':') && a.Contains('=')).Select(a => a.Split('=')).ToDictionary(a => a[0], a => Number(a[1]));
float Option(string name, float otherwise) => options.GetValueOrDefault(name, otherwise);

const int width = 250, height = 270;
float every = Option("every", 0.05f);
int frames = (int)Option("frames", 12), columns = (int)Option("columns", Math.Min(frames, 6)), rows = (frames + columns - 1) / columns;
using SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(700).Data));
using var font = new SKFont(face, 15);
using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };

if (args[0] == "moments")
{
    var moments = args.Skip(2).Where(a => a.Contains('@')).Select(a => a.Split(':', '@', '/'))
        .Select(a => (Seed: a[0], Who: a[1], From: Number(a[2]), Every: a.Length > 3 ? Number(a[3]) : every)).ToList();
    const string television = "television";
    string[] words = [.. args.Skip(2).Where(a => !a.Contains('@') && !a.Contains('='))];
    string? user = words.FirstOrDefault(w => w != television);
    using var all = new SKBitmap(columns * width, moments.Count * rows * height);
    using var paper = new SKCanvas(all);
    foreach (var match in moments.Select((m, row) => (m.Seed, m.Who, m.From, m.Every, Row: row)).GroupBy(m => m.Seed))
    {
        using var watch = new MatchWatch(ulong.Parse(match.Key, CultureInfo.InvariantCulture), Option("patience", 0.6f), user);
        var pictures = new MatchPictures(watch) { IsTelevision = words.Contains(television) };
        // Frame by frame through the whole match: moments may overlap.
        foreach (var shot in match.SelectMany(m => Enumerable.Range(0, frames).Select(i => (m.Who, m.Row, i, Time: m.From + i * m.Every)))
            .OrderBy(s => s.Time))
        {
            watch.RunTo(shot.Time);
            using SKBitmap tile = pictures.Draw(shot.Who, width, height, Option("view", 180), Option("pitch", 14), Option("zoom", 52));
            Paste(paper, tile, shot.i, shot.Row * rows, $"{match.Key}:{shot.Who} {shot.Time:0.00}");
        }
    }
    Save(all, args[1]);
    return 0;
}

if (args[0] == "maps")
{
    string[] when = args[2].Split('@', '/');
    string? user = args.Skip(3).FirstOrDefault(a => !a.Contains('='));
    using var watch = new MatchWatch(ulong.Parse(when[0], CultureInfo.InvariantCulture), Spectator.UsualPatience, user);
    using var all = new SKBitmap(columns * PitchMap.Width, rows * PitchMap.Height);
    using var paper = new SKCanvas(all);
    for (int i = 0; i < frames; i++)
    {
        float time = Number(when[1]) + i * Number(when[2]);
        watch.RunTo(time);
        PitchMap.Draw(paper, Game.Instance!, new SKPoint(i % columns * PitchMap.Width, i / columns * PitchMap.Height), font, $"{time:0.0}");
    }
    Save(all, args[1]);
    return 0;
}

var stage = new Stage(args.Contains("keeper"), [.. args.Skip(1).Where(a => a.Contains(':')).Select(Stage.Order.Parse)]);
using var sheet = new SKBitmap(columns * width, rows * height);
using var canvas = new SKCanvas(sheet);
for (int i = 0; i < frames; i++)
{
    stage.RunTo(Option("from", 0) + i * every);
    using SKBitmap tile = stage.Draw(width, height, Option("view", 90), Option("pitch", 12), Option("zoom", 52), Option("middle", 1.75f));
    Paste(canvas, tile, i, 0, $"{stage.Time:0.00} {stage.Happened}");
}
Save(sheet, args[0]);
Console.WriteLine(stage.Faults);
return 0;

static IEnumerable<ulong> Seeds(string range)
{
    ulong[] ends = [.. range.Split('-').Select(s => ulong.Parse(s, CultureInfo.InvariantCulture))];
    for (ulong seed = ends[0]; seed <= ends[^1]; seed++) yield return seed;
}

void Paste(SKCanvas onto, SKBitmap tile, int i, int row, string words)
{
    float x = i % columns * width, y = (i / columns + row) * height;
    onto.DrawBitmap(tile, x, y, new SKSamplingOptions(SKFilterMode.Nearest));
    onto.DrawText(words, x + 8, y + 20, SKTextAlign.Left, font, ink);
}

static void Save(SKBitmap picture, string path)
{
    using FileStream file = File.Create(path);
    picture.Encode(file, SKEncodedImageFormat.Png, 90);
}

static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
