using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How long players overlap, both in the world and in the picture, where a player right behind another seems to merge with him. Sorted by what
/// brought them there. Also counts how many players crowd the ball.
/// </summary>
internal sealed class Crowding
{
    private const float Near = 4; // units; players farther apart can't touch
    private const float Skin = 5; // centimetres of overlap that nobody sees
    // Size of a player in the picture, and the hidden share of the rear player from which he counts as covered.
    private const float Across = 1.2f; // units
    private const float Tall = 3.4f; // units
    private const float Covered = 0.3f; // share
    /// <summary>Distance from a goal line in units. Players naturally stand close there at corners and crosses.</summary>
    private const float Box = 31;
    private static readonly NearTheBall Crowds = new(1.5f, 3);
    private const float Shoulders = 0.5f; // metres between two spines when the shoulders touch
    private const float InEachOther = 0.3f; // metres between two spines when the bodies overlap
    private const float AtTheBall = 12; // metres from the ball that viewers watch closely
    /// <summary>Metres between two standing players who seem to stand on the same spot. The ring around the user's player is as wide.</summary>
    private const float Spot = 1;

    private const float GrownTogether = 0.15f; // hidden share at which two players seem to merge
    private const float AtHisSide = 7; // units; only players this close can merge
    private const float FarBehind = 9; // units; players farther back are clearly separate
    private const float Passing = 0.2f; // seconds; players who pass each other may overlap that long

    private sealed class Cause
    {
        public double Flesh, Picture, Trunks;
        /// <summary>How long one player hid more than half of another, and more than a third.</summary>
        public double Half, Third;
        public int Through, Past;
        public readonly List<(double Seconds, double From, string Who)> Longest = [];
    }

    private static readonly SortedDictionary<string, Cause> Causes = [];
    private static double played, flesh, picture, inPlay, tooNear, inOne, onOneSpot, inTheRing, half, third;
    /// <summary>Distance in metres between two players who seemed to run through each other.</summary>
    private static readonly List<(float Room, string When)> Through = [];
    private static readonly List<(double Seconds, string When)> OneMan = [];
    private static int matches;

    private readonly Dictionary<(SoccerPlayer, SoccerPlayer), (double From, double Last)> merged = [];
    private readonly Dictionary<(SoccerPlayer, SoccerPlayer), (double From, double Last)> oneMan = [];
    private readonly Crossings crossings = new();
    private long frame;

    private readonly MatchWatch match;

    public Crowding(MatchWatch match)
    {
        this.match = match;
        matches++;
    }

    /// <summary>What all pairs together show in one frame.</summary>
    private struct Moment()
    {
        public bool InFlesh, InPicture, OnOneSpot, InTheRing, Half, Third;
        /// <summary>Metres between the two closest torsos.</summary>
        public float Nearest = float.MaxValue;
    }

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        if (game.State == GameState.MatchPreview || !game.Screens.Result.IsHidden) return; // the pitch is covered by line-ups or the result
        IReadOnlyList<Man> men = match.Men;
        Vector3[] places = [.. men.Select(m => m.Place)];
        var moment = new Moment();
        played += dt;
        frame++;
        for (int i = 0; i < men.Count; i++)
            for (int k = i + 1; k < men.Count; k++)
                if (Vector3.Distance(places[i], places[k]) <= Crossings.Sight && game.Camera.Sees(places[i]))
                    WatchPair(game, (men[i], places[i]), (men[k], places[k]), now, dt, ref moment);
        if (moment.InFlesh) flesh += dt;
        if (moment.InPicture) picture += dt;
        if (!game.IsPlaying) return;
        inPlay += dt;
        if (moment.Nearest < Shoulders) tooNear += dt;
        if (moment.Nearest < InEachOther) inOne += dt;
        if (moment.OnOneSpot) onOneSpot += dt;
        if (moment.InTheRing) inTheRing += dt;
        if (moment.Half) half += dt;
        if (moment.Third) third += dt;
        Crowds.Watch(game, dt);
    }

    private void WatchPair(Game game, (Man Man, Vector3 Place) first, (Man Man, Vector3 Place) second, double now, float dt, ref Moment moment)
    {
        (SoccerPlayer one, SoccerPlayer other) = (first.Man.Player, second.Man.Player);
        float distance = Vector3.Distance(first.Place, second.Place);
        string who = $"{first.Man.Name}+{second.Man.Name.Split(':')[1]}";
        if (crossings.Through(one, other, second.Place - first.Place, frame) is { } room)
        {
            Of(What(game, one, other)).Through++;
            Through.Add((room, $"{who}@{now:0.00}"));
        }
        if (distance < Near && game.IsPlaying && IsAtTheBall(game, first.Place)) WatchDuel(game, first.Man, second.Man, distance, dt, ref moment);
        bool deep = distance < Near && Flesh.Between(first.Man.Animator, second.Man.Animator).Depth > Skin;
        float covered = Covers(game.Camera, first.Place, second.Place, out float side);
        bool hidden = covered > Covered && distance < AtHisSide;
        if (covered > GrownTogether && distance < AtHisSide && game.IsPlaying) LookLikeOne((one, other), now, who);
        if (distance < FarBehind && game.IsPlaying && Hides(game.Camera.Object.Position, first.Man, second.Man) is var hides and > 1 / 3f)
        {
            Cause why = Of(What(game, one, other));
            why.Third += dt;
            if (hides > 0.5f) why.Half += dt;
            (moment.Third, moment.Half) = (true, moment.Half | hides > 0.5f);
        }
        if (crossings.InPicture(one, other, hidden, side)) Of(What(game, one, other)).Past++;
        if (!deep && !hidden) return;
        Cause cause = Of(What(game, one, other));
        if (deep) cause.Flesh += dt;
        if (hidden) cause.Picture += dt;
        (moment.InFlesh, moment.InPicture) = (moment.InFlesh | deep, moment.InPicture | hidden);
        Remember(cause, (one, other), now, who);
    }

    private static void WatchDuel(Game game, Man first, Man second, float distance, float dt, ref Moment moment)
    {
        (SoccerPlayer one, SoccerPlayer other) = (first.Player, second.Player);
        float trunks = Flesh.BetweenTrunks(first.Animator, second.Animator);
        moment.Nearest = MathF.Min(moment.Nearest, trunks);
        if (trunks < Shoulders) Of(What(game, one, other)).Trunks += dt;
        if (distance >= Spot * Skeleton.UnitsPerMetre || one.Controller.IsDownForMates || other.Controller.IsDownForMates) return;
        moment.OnOneSpot = true;
        moment.InTheRing |= one.IsPlayerControlled || other.IsPlayerControlled;
    }

    /// <summary>Share of the rear player that nobody sees.</summary>
    private static float Hides(Vector3 eye, Man one, Man other) => Vector3.DistanceSquared(eye, one.Place) < Vector3.DistanceSquared(eye, other.Place)
        ? Flesh.Hidden(other.Animator, one.Animator, eye) : Flesh.Hidden(one.Animator, other.Animator, eye);

    private static bool IsAtTheBall(Game game, Vector3 place) => (place - game.Ball.Position).Flat().Length() < AtTheBall * Skeleton.UnitsPerMetre;

    private void Remember(Cause cause, (SoccerPlayer, SoccerPlayer) pair, double now, string who)
    {
        double from = Since(merged, pair, now);
        cause.Longest.RemoveAll(l => l.From == from && l.Who == who);
        cause.Longest.Add((now - from, from, who));
        if (cause.Longest.Count <= 40) return;
        cause.Longest.Sort((a, b) => b.Seconds.CompareTo(a.Seconds));
        cause.Longest.RemoveRange(12, cause.Longest.Count - 12);
    }

    private void LookLikeOne((SoccerPlayer, SoccerPlayer) pair, double now, string who)
    {
        double from = Since(oneMan, pair, now);
        if (now - from < Passing) return;
        string when = $"{who}@{from:0.00}";
        OneMan.RemoveAll(o => o.When == when);
        OneMan.Add((now - from, when));
    }

    private static double Since(
        Dictionary<(SoccerPlayer, SoccerPlayer), (double From, double Last)> known, (SoccerPlayer, SoccerPlayer) pair, double now)
    {
        const double pause = 0.1;
        double from = known.TryGetValue(pair, out var last) && now - last.Last < pause ? last.From : now;
        known[pair] = (from, now);
        return from;
    }

    /// <summary>Share of the rear player that the other one covers.</summary>
    private static float Covers(Camera eye, Vector3 one, Vector3 other, out float side)
    {
        (Vector3 feet, Vector3 his) = (eye.WorldToScreen(one), eye.WorldToScreen(other));
        float tall = eye.WorldToScreen(one + Vector3.UnitY * Tall).Y - feet.Y;
        Vector2 way = new Vector2(his.X - feet.X, his.Y - feet.Y) * (Tall / tall);
        side = way.X;
        return Mathx.Clamp01(1 - MathF.Abs(way.X) / Across) * Mathx.Clamp01(1 - MathF.Abs(way.Y) / Tall);
    }

    private static Cause Of(string what) => Causes.TryGetValue(what, out Cause? cause) ? cause : Causes[what] = new Cause();

    private static string What(Game game, SoccerPlayer one, SoccerPlayer other)
    {
        bool mates = one.ParentTeam == other.ParentTeam;
        if (!game.IsPlaying) return game.MenMoveFreely ? "joy, or the whistle" : game.IsThrowIn ? "throw-in" : $"waiting: {game.State}";
        if (one.Type == FieldObjectType.Goalkeeper || other.Type == FieldObjectType.Goalkeeper)
            return mates ? "keeper and mate" : "keeper and opponent";
        if (one.Controller.IsOnTheGround || other.Controller.IsOnTheGround) return "slide or fall";
        string user = one.IsPlayerControlled || other.IsPlayerControlled ? ", user's" : "";
        string ball = one.Controller.IsTackling || other.Controller.IsTackling ? "tackle, "
            : one.HasBall || other.HasBall ? "carrier and "
            : PitchMeasures.HalfLength - MathF.Abs(one.Position.X) < Box ? "in the box, "
            : game.Ball.HasOwner ? "elsewhere, " : "free ball, ";
        return ball + (mates ? "mate" : "opponent") + user;
    }

    public static void Tell()
    {
        Console.WriteLine($"A match: {played / matches:0.0} s seen, bodies in each other {flesh / matches:0.00} s, "
            + $"grown together in the picture {picture / matches:0.00} s");
        Console.WriteLine($"Of the play, within {AtTheBall} m of the ball: two spines nearer than {Shoulders} m {tooNear / inPlay:0.00%}, "
            + $"than {InEachOther} m {inOne / inPlay:0.00%}; "
            + $"two on their feet nearer than {Spot} m {onOneSpot / inPlay:0.0%}, one of them the user's {inTheRing / inPlay:0.0%}");
        Console.WriteLine($"Of the play one man hides more than half of another {half / inPlay:0.00%}, more than a third {third / inPlay:0.00%}");
        Console.WriteLine($"Like one man for more than {Passing} s: {(double)OneMan.Count / matches:0.0} times a match, "
            + $"{OneMan.Sum(o => o.Seconds) / matches:0.00} s; "
            + string.Join(", ", OneMan.OrderByDescending(o => o.Seconds).Take(16).Select(o => $"{o.When} ({o.Seconds:0.0} s)")));
        Crowds.Print();
        string closest = string.Join(", ", Through.OrderBy(t => t.Room).Take(12).Select(t => $"{t.Room:0.00} {t.When}"));
        Console.WriteLine($"Changed sides through each other: {(double)Through.Count / matches:0.0} a match, "
            + $"in the picture {(double)Causes.Values.Sum(c => c.Past) / matches:0.0}; closest {closest}");
        Console.WriteLine(" flesh picture trunks half third hidden (seconds a match, pairs), changed sides in the flesh and in the picture");
        foreach ((string what, Cause c) in Causes.OrderByDescending(c => c.Value.Flesh + c.Value.Picture))
        {
            string longest = string.Join(", ",
                c.Longest.OrderByDescending(l => l.Seconds).Take(4).Select(l => $"{l.Who}@{l.From:0.00} ({l.Seconds:0.0} s)"));
            Console.WriteLine($"{c.Flesh / matches,6:0.00} {c.Picture / matches,6:0.00} {c.Trunks / matches,6:0.00} "
                + $"{c.Half / matches,6:0.00} {c.Third / matches,6:0.00} "
                + $"{(double)c.Through / matches,6:0.00} {(double)c.Past / matches,6:0.00}  {what,-34} {longest}");
        }
    }
}
