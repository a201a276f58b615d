/*
 * Measures how long men merge in the picture around the man nearest to the ball. Each frame of
 * play, Watch lets Grow collect the group, adds the time to its size, and lets WatchColumns report
 * whoever belongs to it. From three men on, it also times the group as a whole and sums up what
 * the others do, in the words that What chooses. The list from Grow starts with the man at the
 * ball, and the other methods rely on that order. Totals are static and become shares of inPlay in
 * Tell.
 */
using Corvane.Dravolin.Ai;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How long the man at the ball is one of several who grow together in the picture, so that nobody sees who has it; and what each of the
/// others does there.
/// </summary>
internal sealed class Knots(MatchWatch match)
{
    /// <summary>Two men touch in the picture: so far beside each other, and so much of a body above each other.</summary>
    private const float Across = 1.3f, Tall = 3.4f, Overlap = 0.8f;
    private const float AtTheBall = 6, Knot = 3;
    private static readonly NearTheBall Crowds = new(3, 5);

    private static double inPlay;
    /// <summary>
    /// Indexed by the number of men in the group, from 0 to 22.
    /// </summary>
    private static readonly double[] Sizes = new double[23];
    private static readonly SortedDictionary<string, double> Causes = [];
    private static readonly List<(double Seconds, string When)> Longest = [];
    private static readonly Episodes Columns = new();

    private double since = -1;
    private string who = "";

    public void Watch(Game game, double now, float dt)
    {
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn)
        {
            // A stop drops the running group without an entry, so Longest holds groups that shrank
            // below three during play.
            since = -1;
            return;
        }
        inPlay += dt;
        match.LookAtAll();
        Crowds.Watch(game, dt);
        SoccerPlayer first = match.Men.MinBy(m => Vector3.DistanceSquared(m.Player.Position, game.Ball.Position))!.Player;
        // With nobody within 6 units of the ball the group is empty and its time goes to size 0.
        List<SoccerPlayer> knot = Vector3.Distance(first.Position.Flat(), game.Ball.Position.Flat()) < AtTheBall ? Grow(game, first) : [];
        Sizes[knot.Count] += dt;
        WatchColumns(game, knot, now, dt);
        if (knot.Count < Knot)
        {
            if (since >= 0) Longest.Add((now - since, $"{match.Name}:{who}@{since:0.00}"));
            since = -1;
            return;
        }
        // The name is fixed when the group forms and stays, even if another man becomes the
        // nearest to the ball.
        if (since < 0) (since, who) = (now, (game.TeamA.Players.Contains(first) ? "home" : "away") + Array.IndexOf(first.ParentTeam!.Players, first));
        foreach (SoccerPlayer man in knot.Skip(1))
        {
            string what = (man.ParentTeam == first.ParentTeam ? "mate " : "opponent ") + What(game, man, first, knot);
            // Adds time per man, so a group of four adds three times dt, and the shares in Tell
            // can exceed 100% together.
            Causes[what] = Causes.GetValueOrDefault(what) + dt;
        }
    }

    /// <summary>The man at the ball and whoever touches him in the picture, for longer than both need to pass.</summary>
    private void WatchColumns(Game game, List<SoccerPlayer> knot, double now, float dt)
    {
        foreach (SoccerPlayer other in knot.Skip(1))
        {
            string user = knot[0].IsPlayerControlled || other.IsPlayerControlled ? "user's and " : "";
            string what = (other.ParentTeam == knot[0].ParentTeam ? "mate " : "opponent ") + What(game, other, knot[0], knot);
            Columns.See(user + what, match.Men.First(m => m.Player == other).Name, now, dt);
        }
    }

    private List<SoccerPlayer> Grow(Game game, SoccerPlayer first)
    {
        List<SoccerPlayer> knot = [first];
        Quaternion eye = Quaternion.Inverse(game.Camera.Object.Rotation);
        // An upright body looks shorter from above. With the camera tilted 60° down the factor is
        // 0.5, and the limit falls from 2.72 to 1.36.
        float high = Tall * Overlap * Vector3.Transform(Vector3.UnitY, eye).Y;
        Vector3[] places = [.. match.Men.Select(m => Vector3.Transform(m.Place - game.Camera.Object.Position, eye))];
        SoccerPlayer[] men = [.. match.Men.Select(m => m.Player)];
        float far = places[Array.IndexOf(men, first)].Z;
        // Scaling by depth undoes perspective: if the first man is 40 away, one at 50 who is 5
        // aside counts as 4 aside. Widths and heights can then be compared in units at the first
        // man's distance.
        for (int i = 0; i < places.Length; i++) places[i] *= far / places[i].Z; // as the picture shows them: all as far away as he
        // The list grows while it is walked, so touching passes along a chain: with men at 0, 1
        // and 2 units across, the third joins through the second although he is more than 1.3 from
        // the first.
        for (int i = 0; i < knot.Count; i++)
            for (int k = 0; k < men.Length; k++)
            {
                Vector3 way = places[k] - places[Array.IndexOf(men, knot[i])];
                if (!knot.Contains(men[k]) && MathF.Abs(way.X) < Across && MathF.Abs(way.Y) < high) knot.Add(men[k]);
            }
        return knot;
    }

    /// <summary>
    /// The first match wins, so the order ranks the reasons: a man who runs to the ball is reported
    /// as such even if he also marks somebody. The labels chosen before the marking test don't
    /// mention a free ball.
    /// </summary>
    private static string What(Game game, SoccerPlayer man, SoccerPlayer first, List<SoccerPlayer> knot)
    {
        if (man.Type == FieldObjectType.Goalkeeper) return "keeps goal";
        if (man.IsPlayerControlled) return "is steered";
        if (man is not AiTestPlayer { AiParentTeam: { } team } p) return "?";
        if (man.Controller.IsOnTheGround) return "lies there";
        string ball = game.Ball.HasOwner ? "" : ", free ball";
        if (team.PlayerMarkingBall == p || p.IsPasee) return "runs to the ball";
        if (p.MarkedPlayer is { } marked)
            return marked == first || marked.HasBall ? (p.IsForcedMarking ? "presses him" : p.IsTackling ? "tackles him" : "bars his way") + ball
                : (knot.Contains(marked) ? "marks one of them" : "marks somebody else") + ball;
        if (first.ParentTeam == p.ParentTeam) return (team.Supports(p) ? "offers himself" : "goes his way") + ball;
        return "keeps his place" + ball;
    }

    public static void Tell()
    {
        // Each counted frame goes to one size, so the sizes add up to inPlay. Groups of eight or
        // more show up just in the two sums at the end.
        Console.WriteLine($"{inPlay:0} s of play; men who grow together round the ball: "
            + string.Join(", ", Enumerable.Range(0, 8).Select(n => $"{n} {Sizes[n] / inPlay:0.0%}"))
            + $"; three or more {Sizes.Skip(3).Sum() / inPlay:0.0%}, four or more {Sizes.Skip(4).Sum() / inPlay:0.0%}");
        Crowds.Print();
        Columns.Print();
        foreach ((string what, double seconds) in Causes.OrderByDescending(c => c.Value)) Console.WriteLine($"{seconds / inPlay,7:0.0%}  {what}");
        Console.WriteLine("Longest: "
            + string.Join(", ", Longest.OrderByDescending(l => l.Seconds).Take(16).Select(l => $"{l.When} ({l.Seconds:0.0} s)")));
    }
}
