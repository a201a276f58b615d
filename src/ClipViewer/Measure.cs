/*
 * Holds the table of measurements and plays the matches for whichever row is asked to run. A row's
 * Begin makes a new measuring object for one match and hands back its per-frame method, while its
 * Tell takes no match and prints what was found. Take reads seeds, seconds and a bot from the
 * wishes, plays one MatchWatch per seed, one after the other, and calls Tell once at the end.
 * Whatever a measurement wants to report therefore has to outlive its object, which is why classes
 * such as Aims and Asking count in static fields and keep only the state of the current match in
 * instance fields.
 */
using Corvane.Dravolin.ClipViewer.Measures;
using Corvane.Dravolin.DevTools;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>A question that is answered by measuring whole matches. To add one, add a row here.</summary>
/// <param name="Answers">The question.</param>
/// <param name="Begin">Creates the measurement for a match. The result is called in every frame.</param>
/// <param name="Tell">Prints the answer after the last match.</param>
internal sealed record Measure(string Name, string Answers, Func<MatchWatch, Action<Game, double, float>> Begin, Action Tell)
{
    /// <summary>The bot that plays if none is named. Null: the computer plays both teams.</summary>
    private string? User { get; init; }

    /// <summary>
    /// Building this table plays nothing: the lambdas run only when Take calls Begin, once per
    /// match. The delegate made from Watch holds on to its new object, so fields such as the last
    /// frame's owner last for one match and start afresh in the next. A row without User leaves it
    /// null, and MatchWatch then adds no bot and sets up computer against computer. "match" and
    /// "actions" share BodyFaults and differ in the lists flag; "actions" prints nothing at the
    /// end.
    /// </summary>
    public static readonly Measure[] All =
    [
        new("match", "what bodies do wrong, and when", match => new BodyFaults(match, lists: false).Watch, BodyFaults.Tell),
        new("actions", "who does what, and when", match => new BodyFaults(match, lists: true).Watch, static () => { }),
        new("crowds", "how long men stand in each other, and why", match => new Crowding(match).Watch, Crowding.Tell),
        new("leaps", "how often a man is drawn aside faster than he could step", match => new Leaps(match).Watch, Leaps.Tell),
        new("touches", "whether a foot is where the ball changes its way", match => new Touches(match).Watch, Touches.Tell),
        new("kicks", "whether foot and body go with the ball that they send away", match => new KickLooks(match).Watch, KickLooks.Tell),
        new("whirls", "how often a player turns round and at once back again", match => new Whirls(match).Watch, Whirls.Tell),
        new("receiving", "whether he who gets the ball has turned to it", match => new Receiving(match).Watch, Receiving.Tell),
        new("slipbys", "which balls go past a man who could have touched them", match => new SlipBys(match).Watch, SlipBys.Tell),
        new("throughs", "which free balls fly through a body, as if nobody were there", match => new Throughs(match).Watch, Throughs.Tell),
        new("passages", "how often the ball seems to go through a man who does nothing", match => new Passages(match).Watch, Passages.Tell),
        new("own", "how often the ball seems to go through the man who plays it", match => new OwnPassages(match).Watch, OwnPassages.Tell),
        new("saves", "whether a goalkeeper's hands are at the ball that he takes", match => new Saves(match).Watch, Saves.Tell),
        new("embraces", "how long arms are in somebody else's head, neck or trunk after a goal, or before a face", match => new Embraces(match).Watch, Embraces.Tell),
        new("goals", "how often the ball seems to go through a goalkeeper whom it beats", match => new Goals(match).Watch, Goals.Tell),
        new("keeping", "what looks wrong about a goalkeeper while a shot on target comes, and which of his dives make no sense", match => new Keeping(match).Watch, Keeping.Tell),
        new("answers", "how soon one sees that a goalkeeper answers a shot", match => new Answering(match).Watch, Answering.Tell) { User = "good" },
        new("falls", "whether goalkeepers come down as heavy bodies do, and not like planks", match => new Falls(match).Watch, Falls.Tell) { User = "good" },
        new("throws", "what becomes of the balls that a goalkeeper plays out", match => new Throws(match).Watch, Throws.Tell) { User = "good" },
        new("corners", "who gets to corners first, how many are goals, and who is free",
            match => new CornerKicks(match).Watch, CornerKicks.Tell) { User = "good" },
        new("legs", "how long the ball is drawn inside somebody's leg", match => new BallInLegs(match).Watch, BallInLegs.Tell),
        new("hidden", "how long men hide the ball from whoever looks on, and who does", match => new HiddenBall(match).Watch, HiddenBall.Tell),
        new("steering", "whether the user has the man who gets to a loose ball first, in time",
            match => new Steering(match.Name).Watch, Steering.Tell) { User = "good" },
        new("asleep", "whether whoever gets to a free ball first goes for it at once",
            match => new Asleep(match).Watch, Asleep.Tell) { User = "onlooker" },
        new("obeying", "whether the steered man runs where the stick is held while they have the ball",
            match => new Obeying(match).Watch, Obeying.Tell) { User = "stubborn" },
        new("presses", "whether every press is answered, and how soon, also in the middle of a trick, a turn or a stumble",
            match => new PressWatch(match).Watch, PressWatch.Tell) { User = "good" },
        new("promises", "whether presses at the hardest moments are answered at once, and with what the hints name",
            match => new Promises(match).Watch, Promises.Tell) { User = "good" },
        new("meeting", "whether a receiver still gets the pass if a shot is ordered while it is on its way",
            match => new Meeting(match).Watch, Meeting.Tell) { User = "good" },
        new("asking", "whom a press for another man gives: the one beside the ball, or somebody far off",
            match => new Asking(match).Watch, Asking.Tell) { User = "switcher" },
        new("orders", "whether a pass or shot that is pressed in a duel is played as soon as he has the ball",
            match => new Orders(match).Watch, Orders.Tell) { User = "good" },
        new("early", "how often a press on shoot surprises, because another player or a much later ball gets it",
            match => new EarlyShots(match).Watch, EarlyShots.Tell) { User = "good" },
        new("clicks", "whether a click on a man, or on the number of one outside the picture, passes to him",
            match => new Clicks(match).Watch, Clicks.Tell) { User = "good-mouse" },
        new("hinted", "whether a click on a man while the ball is free does what the hints say: a pass or a switch",
            match => new Hinted(match).Watch, Hinted.Tell) { User = "idle-mouse" },
        new("leading", "whether passes go into the run of whoever gets them, and past an opponent who stands before the passer",
            match => new Leading(match).Watch, Leading.Tell) { User = "good-mouse" },
        new("fates", "what becomes of the user's passes: who gets them, and which go out or over a free man",
            match => new Fates(match).Watch, Fates.Tell) { User = "good" },
        new("strokes", "whether a stroke into the goal sends the ball there, and how soon",
            match => new Strokes(match).Watch, Strokes.Tell) { User = "good-mouse" },
        new("holding", "whether he who holds tackle sees his man try, and how soon the ball is won",
            match => new Holding(match).Watch, Holding.Tell) { User = "holder" },
        new("idling", "whether opponents soon get to a shot while the user does nothing",
            match => new HandsOff(match.Name).Watch, HandsOff.Tell) { User = "idle" },
        new("winning", "what he does who has just won the ball: whether he carries it back, and how soon he runs where he is pushed",
            match => new Winning(match).Watch, Winning.Tell) { User = "good" },
        new("chasing", "whether he who steers or holds tackle keeps his man in the duel, and soon has the one beside the next carrier",
            match => new Chasing(match.Name).Watch, Chasing.Tell) { User = "steering-holder" },
        new("feet", "how often a free ball that the user wants rolls past his man's feet",
            match => new PastHisFeet(match).Watch, PastHisFeet.Tell) { User = "good" },
        new("rings", "whether the man who wears the ring gets the pass",
            match => new RingWatch(match.Name).Watch, RingWatch.Tell) { User = "good" },
        new("filming", "what the picture misses or cuts, how large men are and how calm it is",
            match => new Filming(match.Name).Watch, Filming.Tell),
        new("aims", "whether goal and free men are in the picture when the user may shoot or pass",
            match => new Aims(match).Watch, Aims.Tell) { User = "good" },
        new("play", "what men without the ball do: back lines, runs ahead, crowds, and how often goals are in danger",
            match => new TeamPlay(match.Name).Watch, TeamPlay.Tell),
        new("round", "how many men stand round a carrier, and who runs past him as if he were not there",
            match => new Neighbours(match).Watch, Neighbours.Tell),
        new("attacks", "how many passes an attack has, how it ends, and what becomes of shots",
            match => new Attacks(match.Name).Watch, Attacks.Tell),
        new("solos", "how often the user simply runs to the opponents' goalkeeper, after a kick-off and otherwise",
            match => new Solos(match).Watch, Solos.Tell) { User = "sprinter" },
        new("follies", "what no footballer would do, such as stand in a net, and how many follow the ball",
            match => new Follies(match).Watch, Follies.Tell),
        new("covering", "how often names, hints and the power bar lie over men",
            match => new Covering(match.Name).Watch, Covering.Tell) { User = "good" },
        new("duels", "what comes of a man beside the carrier: tries, falls, how soon the ball is lost again",
            match => new DuelWatch(match).Watch, DuelWatch.Tell),
        new("slides", "what the user's slides come to: a won ball, a man who stumbles, or nothing",
            match => new Slides(match).Watch, Slides.Tell) { User = "slider" },
        new("whose", "how long the steered man is covered, and the ball seems to be an opponent's",
            match => new Whose(match).Watch, Whose.Tell) { User = "good" },
        new("marks", "whether ring and pointer stay with the steered man, and how calm they are",
            match => new Marking(match).Watch, Marking.Tell) { User = "good" },
    ];

    /// <param name="wishes">The first number gives the seeds, the second the seconds. A word names a bot.</param>
    public void Take(Wishes wishes)
    {
        // Words are told apart by their first character alone. From the words 3, 120 and good,
        // numbers becomes 3 and 120, and good is left for the bot. The order among the numbers
        // matters, since the first stands for the seeds and the second for the seconds, so seconds
        // cannot be given without seeds before them. A number has to begin with a digit: -5 or .5
        // would be taken as a bot's name.
        string[] numbers = [.. wishes.Words.Where(w => char.IsDigit(w[0]))];
        // The first word that is no number replaces the row's own bot, and further such words are
        // ignored. If neither names one, user stays null and the computer plays both teams. A word
        // can only swap the bot of a row that has one, not take it away.
        string? user = wishes.Words.FirstOrDefault(w => !char.IsDigit(w[0])) ?? User;
        // The first number goes to Wishes.Seeds as text, and without one that text is "1". The
        // matches are played in the order in which the seeds come, each to its end before the next
        // begins. As a seed gives the same match again and is also the match's name, a finding
        // printed with that name can be looked up later.
        foreach (ulong seed in Wishes.Seeds(numbers.FirstOrDefault("1")))
        {
            // Declared inside the loop, so the match is disposed at the end of each pass. That
            // deletes its temporary progress folder before the next seed starts, and the next
            // match gets a folder of its own. Moving this out of the loop would let the user's
            // progress from one match reach into another. The wishes are handed on because
            // MatchWatch reads home, away and length from them.
            using var match = new MatchWatch(seed, wishes.Option("patience", Spectator.UsualPatience), user, wishes);
            // Begin runs before the first frame, when match.Men is still empty, because MatchWatch
            // fills it only once the game is ready. A measuring object must therefore look up
            // players in its per-frame method and not in its constructor. The limit, 600 seconds
            // unless a second number is given, is compared with the world's unscaled time, so
            // loading and transitions use it up too, although they are not measured. Run returns
            // earlier when the match is over.
            match.Run(numbers.Length > 1 ? Wishes.Number(numbers[1]) : 600, Begin(match));
        }
        // Stands after the loop so that the answer sums up all seeds and not just the last. It
        // reads the static results of the measuring class, which nothing here clears, so a second
        // Take in the same process would add to the counts of a class such as Aims. An exception
        // in any match skips it.
        Tell();
    }
}
