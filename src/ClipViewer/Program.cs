/*
 * Chooses a tool by the first argument, hands the remaining words to it and turns the outcome into
 * an exit code: 0 when the tool has run, 2 for wrong arguments. Run does the choosing, and the
 * code around it catches errors in the words.
 */
using Corvane.Dravolin.ClipViewer;

// Shows how bodies move, in pictures and numbers. A tool for developers.
try
{
    return Run(args);
}
catch (Exception e) when (e is FormatException or ArgumentException)
{
    // Words are parsed deep inside the tools, so a badly written number arrives here as an
    // exception and ends in a short message. Other exceptions are let through with their stack
    // trace.
    Console.Error.WriteLine(e.Message);
    return 2;
}

static int Run(string[] args)
{
    switch (args)
    {
        // Tried first, so a measure with the name of a command below would hide that command. An
        // unknown name makes the pattern fail, and the next cases are tried.
        case [var name, .. var words] when Array.Find(Measure.All, m => m.Name == name) is { } measure: measure.Take(new Wishes(words)); break;
        case ["moments", var path, .. var wishes]: Strips.OfMoments(path, new Wishes(wishes)); break;
        case ["company", var path, .. var men]: Company.Draw(path, men); break;
        case ["texts", .. var wishes]: TextClashes.Find(new Wishes(wishes)); break;
        case ["maps", var path, .. var wishes]: Strips.OfMaps(path, new Wishes(wishes)); break;
        // Has to stay behind the named commands and asks for the ending, since the bare pattern
        // would take any first word, even a mistyped one.
        case [var path, .. var wishes] when path.EndsWith(".png", StringComparison.OrdinalIgnoreCase):
            Strips.OfClips(path, new Wishes(wishes));
            break;
        default:
            // Goes to the error stream, apart from results. The measures at its end come from
            // Measure.All, so a new one is listed by itself.
            Console.Error.WriteLine($"""
                OUT.png [keeper] [from=0] [every=0.05] [frames=12] [columns=6] [view=90] [pitch=12] [zoom=52] [middle=1.75] 0:speed=2 0.8:kick!
                    one body, frame by frame. "0.8:kick!" fires a trigger at 0.8 s, "0:speed=2" sets a parameter, "0:steer=90" turns him by so
                    many degrees a second, "1:leap!" and "1:trip!" put somebody in his way; "view" turns the camera: 0 from the front, 90 from his left

                moments OUT.png 3:away5@132.6 3:home0@140/0.08 ... [television] [profile] [good]
                    what they did there in the match of that seed; "television" looks on from where it is filmed, "profile" from their left

                company OUT.png joyHops@0,0,0 joyFists@2,0.5,-20 ... [frames=4] [every=0.25] [view=0] [pitch=6] [zoom=60]
                    several men, each in that clip: how far to the right in the picture, how far behind, how many degrees turned,
                    and how many metres tall (1.8)

                maps OUT.png 3@20/1.2 [frames=24] [columns=4] [good]
                    that whole match from above, from 20 s on

                texts [1-3] [1800] [clumsy|middling|good] [wide=1280 high=720]
                    texts that overlap or are half covered during the evenings of these seeds, for so many seconds each

                MEASURE [1-10] [600] [good] [patience=9]
                    counts something over the matches of these seeds, for so many seconds each. A word such as "good" is a pretended user who
                    plays there; mostly there is none. With patience celebrations are seen to their end. "home=12 away=3 length=2" chooses
                    clubs and length, also for pictures
                {string.Join('\n', Measure.All.Select(m => $"    {m.Name,-10}{m.Answers}"))}
                """);
            return 2;
    }
    return 0;
}
