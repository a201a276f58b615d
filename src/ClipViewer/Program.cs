using System.Globalization;
using Corvane.Dravolin.ClipViewer;
using SkiaSharp;

// Consecutive frames of a body in one picture, to judge motion with harsh eyes. Developers only.
//
//   dotnet run --project src/ClipViewer -- out.png [keeper] [from=0] [every=0.05] [frames=12] [columns=6]
//       [view=90] [pitch=12] [zoom=52] [middle=1.75] 0:speed=2 0.8:kicknum=0 0.8:kick!
//
//   dotnet run --project src/ClipViewer -- match [seed=1] [seconds=300] [patience=0.6]: what a whole match does wrong, and when.
//
// "0:steer=90" turns the body by so many degrees a second. "0.8:kick!" fires a trigger at 0.8 s, "0:speed=2" sets a parameter;
// "view" turns the camera (0 from the front, 90 from the player's left).
if (args.Length == 0)
{
    Console.Error.WriteLine("ClipViewer OUT.png [keeper] [option=value ...] [SECONDS:parameter=value | SECONDS:trigger! ...]");
    return 2;
}
if (args[0] == "match")
{
    new MatchWatch(args.Length > 1 ? ulong.Parse(args[1], CultureInfo.InvariantCulture) : 1, patience: args.Length > 3 ? Number(args[3]) : 0.6f)
        .Run(args.Length > 2 ? Number(args[2]) : 300);
    return 0;
}
var options = args.Skip(1).Where(a => !a.Contains(':') && a.Contains('=')).Select(a => a.Split('=')).ToDictionary(a => a[0], a => Number(a[1]));
float Option(string name, float otherwise) => options.GetValueOrDefault(name, otherwise);

var stage = new Stage(args.Contains("keeper"), [.. args.Skip(1).Where(a => a.Contains(':')).Select(Stage.Order.Parse)]);
int frames = (int)Option("frames", 12), columns = (int)Option("columns", Math.Min(frames, 6)), rows = (frames + columns - 1) / columns;
const int width = 250, height = 270;
using var sheet = new SKBitmap(columns * width, rows * height);
using var canvas = new SKCanvas(sheet);
using var font = new SKFont(SKTypeface.Default, 15);
using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
stage.RunTo(Option("from", 0));
for (int i = 0; i < frames; i++)
{
    if (i > 0) stage.RunTo(Option("from", 0) + i * Option("every", 0.05f));
    using SKBitmap tile = stage.Draw(width, height, Option("view", 90), Option("pitch", 12), Option("zoom", 52), Option("middle", 1.75f));
    float x = i % columns * width, y = i / columns * height;
    canvas.DrawBitmap(tile, x, y, new SKSamplingOptions(SKFilterMode.Nearest));
    canvas.DrawText($"{stage.Time:0.00} {stage.Happened}", x + 8, y + 20, SKTextAlign.Left, font, ink);
}
using (FileStream file = File.Create(args[0])) sheet.Encode(file, SKEncodedImageFormat.Png, 90);
Console.WriteLine(stage.Faults);
return 0;

static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
