using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>
/// The scorer runs up, alone with his joy; friends come after him from all sides, and one of many <see cref="Finale"/>s before the camera
/// follows. Everybody else is out of the picture.
/// </summary>
internal sealed class GoalParty(Game game) : MatchPart(game)
{
    /// <summary>Places as the last camera sees them from the scorer: to the right in the picture, and behind.</summary>
    /// <param name="From">Where he is when the picture opens.</param>
    /// <param name="Gesture">What his arms do as he comes.</param>
    /// <param name="Waits">There he is glad in his own way until the scorer has time for him.</param>
    private sealed record Friend(Vector2 From, Gesture Gesture, Vector2 Waits, Joy Waiting);

    private static readonly Friend[] Friends =
    [
        new(new(3, 3.4f), Gesture.Joy, new(2.6f, 0.4f), Joy.Fists),
        new(new(-3.8f, 4.6f), Gesture.Embrace, new(-2.7f, 0.7f), Joy.JumpAndPunch),
        new(new(6.6f, 6), Gesture.Pump, new(4.3f, 1.4f), Joy.JumpAndPunch),
        new(new(-7.3f, 7.5f), Gesture.Wings, new(-4.6f, 1.6f), Joy.Fists),
    ];

    /// <summary>How a scorer can show his joy.</summary>
    /// <param name="Alone">Seconds until his friends may come to him.</param>
    /// <param name="Lasts">Seconds until he stands on his feet.</param>
    /// <param name="Aside">Degrees by which he runs past the camera: who slides is seen from the side.</param>
    /// <param name="Carries">Units by which the dance leads him beyond the place where it begins.</param>
    private readonly record struct Dance(Joy How, float Alone, float Lasts, float Aside, float Carries);

    private static readonly Dance[] Dances =
    [
        new(Joy.Aeroplane, 1.1f, 1.4f, 16, 4), new(Joy.JumpAndPunch, 1.1f, 1.5f, 20, -2), new(Joy.ArmsWide, 0.9f, 1.1f, -18, -2),
        new(Joy.KneeSlide, 2.9f, 3.2f, 40, 6), new(Joy.Listens, 1.4f, 1.7f, 14, -2), new(Joy.Salutes, 1.2f, 1.5f, -16, -2),
        new(Joy.KneeSlide, 2.9f, 3.2f, -40, 6),
    ];

    /// <summary>How firmly friends keep their places beside the scorer, and those who hang on him theirs; 1/s.</summary>
    private const float Settles = 8, Clings = 24;
    /// <summary>Seconds until who leaps on him hangs there.</summary>
    private const float Leap = 0.3f;

    private readonly Variety dances = new(game, "dances", remembered: 4), finales = new(game, "finales", remembered: Finale.All.Length);
    private RandomSource? dice;
    /// <summary>The scorer, as long as the party lasts.</summary>
    private SoccerPlayer? middle;
    private Finale finale = Finale.All[0];
    /// <summary>A friend hangs on him already.</summary>
    private bool isClungTo;
    /// <summary>Friends who have not taken their places in the finale yet.</summary>
    private int awaited;
    /// <summary>The way from the scorer to the camera, and the place where his dance leads him.</summary>
    private Vector3 eye, ends;
    /// <summary>When the scorer has time for his friends, and when he stands on his feet again.</summary>
    private double friendsCome, isUp;

    public bool IsOn => middle != null;
    /// <summary>Play after it does not depend on who danced how.</summary>
    private new RandomSource Random => dice ??= base.Random.Apart();

    private Vector3 Seen(Vector2 place) => Beside(eye, place);
    /// <summary>From somebody to a place beside him, for whoever looks at him from the front.</summary>
    /// <param name="way">From him to whoever looks.</param>
    /// <param name="place">To the right in that picture, and behind him.</param>
    public static Vector3 Beside(Vector3 way, Vector2 place) => new Vector3(-way.Z, 0, way.X) * place.X - way * place.Y;

    /// <summary>The ball is in: arms go up before legs have stopped.</summary>
    public void Cheer(SoccerPlayer scorer)
    {
        foreach ((SoccerPlayer mate, Friend friend) in FriendsOf(scorer).Zip(Friends)) mate.Controller.Show(friend.Gesture);
    }

    /// <summary>All see his face now.</summary>
    public void RunOff(SoccerPlayer scorer)
    {
        ShowFace(scorer);
        scorer.Controller.Show(Random.Pick(PitchTalk.Cheers));
    }

    private SoccerPlayer[] FriendsOf(SoccerPlayer scorer) =>
        [.. Game.AllPlayers.Where(p => p != scorer && p.ParentTeam == scorer.ParentTeam && p.Type == FieldObjectType.FieldPlayer)
            .OrderBy(p => Vector3.DistanceSquared(p.Position, scorer.Position)).Take(Friends.Length)];

    /// <summary>Behind the wipe he is put where all see his face as he comes, whatever way he ran off.</summary>
    /// <param name="towards">From him to the camera that ends the scene.</param>
    public void Stage(SoccerPlayer scorer, Vector3 towards, Vector3 meeting)
    {
        const float run = 14; // units, half of them behind the wipe: one has seen him run already
        (middle, eye) = (scorer, towards);
        int id = scorer.Definition?.PlayerId ?? scorer.ID;
        Dance dance = dances.Pick(Random, Dances, d => $"{d.How}", rather: d => d.How == Dances[id % Dances.Length].How); // each has his own
        finale = finales.Pick(Random, [.. Finale.All.Where(f => Suits(f, scorer, id))], f => f.Name, rather: f => f.For != Occasion.Any);
        isClungTo = false;
        Vector3 way = Vector3.Transform(eye, Mathx.Turn(dance.Aside));
        scorer.Controller.Celebrate(false);
        scorer.StopAll(true);
        scorer.Position = (meeting - way * run) with { Y = scorer.Position.Y };
        scorer.SetAngle(Mathx.YawOf(way));
        ShowFace(scorer);
        ends = meeting + way * dance.Carries;
        friendsCome = isUp = double.PositiveInfinity;
        scorer.Controller.Sprint(true);
        scorer.Controller.MovePlayerOnPath([meeting], true, () =>
        {
            scorer.Controller.Rejoice(dance.How);
            (friendsCome, isUp) = (Time.Now + dance.Alone, Time.Now + dance.Lasts);
        });
    }

    private bool Suits(Finale finale, SoccerPlayer scorer, int id) => (scorer.Type != FieldObjectType.Goalkeeper || !finale.IsClungTo)
        && finale.For switch
        {
            Occasion.ScoresAgain => Game.MatchStats.GetGoals(id, scorer.ParentTeam!.TeamSide) > 1,
            Occasion.WellAhead => Game.LeadOf(scorer.ParentTeam!) > 1,
            Occasion.StillBehind => Game.LeadOf(scorer.ParentTeam!) < 0,
            _ => true,
        };

    public void Begin(SoccerPlayer scorer)
    {
        Team team = scorer.ParentTeam!;
        SoccerPlayer[] friends = FriendsOf(scorer)[..finale.Friends.Length];
        foreach (SoccerPlayer p in Game.AllPlayers)
            if (p is { Type: FieldObjectType.FieldPlayer } && p != scorer && !friends.Contains(p)) LeavePicture(p, team);
        HangHeads(Game.Opponents(team));
        awaited = friends.Length;
        Run(RejoiceBefore(scorer));
        for (int i = 0; i < friends.Length; i++)
        {
            friends[i].Position = scorer.Position + Seen(InSight(Friends[i].From, scorer.Object.Forward));
            ShowFace(friends[i]);
            Run(Congratulate(friends[i], scorer, Friends[i], finale.Friends[i]));
        }
    }

    /// <summary>Who comes from the side to which the scorer runs needs a start, or he would be hidden behind him.</summary>
    private Vector2 InSight(Vector2 place, Vector3 way)
    {
        const float start = 11;
        float aside = Vector3.Dot(way, Seen(Vector2.UnitX));
        return aside * place.X > 0 ? place with { X = place.X + aside * start } : place;
    }

    public void End()
    {
        middle = null;
        foreach (SoccerPlayer p in Game.AllPlayers)
        {
            if (p.Object.Get<PlayerIK>() is { } eyes) eyes.Greets = null;
            p.Controller.ComeToRest();
        }
    }

    /// <summary>To those who look on, not to the ball in the net behind him.</summary>
    private void ShowFace(SoccerPlayer player)
    {
        if (player.Object.Get<PlayerIK>() is { } eyes) eyes.Greets = Game.Camera.Object;
    }

    /// <summary>The cameras look from the scorers' half to the other goal: behind them nobody is in the way, wherever the scorer runs.</summary>
    public static void LeavePicture(SoccerPlayer player, Team scorers) =>
        player.Position = player.Position with { X = -scorers.FieldSide.Attack() * (PitchMeasures.HalfLength - 7) };

    /// <summary>Small behind all the joy, two of those whom it hurts.</summary>
    private void HangHeads(Team beaten)
    {
        (Vector2 Place, float Turned, Sorrow How)[] places = [(new(10, 31), 35, Sorrow.HangsHead), (new(-9.5f, 36), -60, Sorrow.KicksGrass)];
        SoccerPlayer[] men =
            [.. beaten.Players.OfType<SoccerPlayer>().Where(p => p.Type == FieldObjectType.FieldPlayer).Skip(1).Take(places.Length)];
        foreach (((Vector2 place, float turned, Sorrow how), SoccerPlayer man) in places.Zip(men))
        {
            man.StopAll(true);
            man.Controller.ComeToRest();
            man.Position = (ends + Seen(place)) with { Y = man.Position.Y };
            man.SetAngle(Mathx.YawOf(eye) + turned);
            man.Controller.Grieve(how);
            ShowFace(man);
        }
    }

    /// <summary>Friends run to where he will be: behind his back nobody would see them come.</summary>
    private Vector3 WhereHeEnds(SoccerPlayer scorer)
    {
        const float slow = 2;
        return friendsCome < double.PositiveInfinity && scorer.Controller.RealAvgSpeed < slow ? scorer.Position : ends;
    }

    /// <summary>Nobody leaps on a man who kneels, and until then nobody takes the place in which the one who will leap still waits.</summary>
    private bool FriendsMayCome => Time.Now > (finale.IsClungTo ? isUp : friendsCome);

    /// <summary>Until then all stand with their faces to the camera.</summary>
    private bool MaySit => awaited == 0 || !finale.IsOnTheGrass;

    /// <summary>
    /// Arms up from the first moment, not wide: they would reach over the faces behind him. When he has danced he is there for his friends.
    /// </summary>
    private IEnumerator<Wait> RejoiceBefore(SoccerPlayer scorer)
    {
        yield return Wait.Frame; // his legs have stopped for the new picture, and with them his arms
        scorer.Controller.Show(scorer.Definition?.PlayerId % 2 == 0 ? Gesture.Joy : Gesture.Pump);
        while (middle == scorer && Time.Now < isUp) yield return Wait.Frame;
        while (middle == scorer)
        {
            bool ready = MaySit && (isClungTo || !finale.IsClungTo);
            scorer.Controller.Rejoice(ready ? finale.Scorer : finale.Awaits, finale.Beat > 0 ? BeginsAt(scorer.Controller) : 0);
            Turn(scorer, MaySit ? finale.Turned : 0);
            yield return Wait.Frame;
        }
    }

    /// <param name="away">Degrees from the camera, to the left in the picture.</param>
    /// <returns>Whether he looks there.</returns>
    private bool Turn(SoccerPlayer man, float away = 0)
    {
        const float degreesASecond = 360, nearly = 40;
        float off = Mathx.DeltaAngle(man.Object.Yaw, Mathx.YawOf(eye) + away), step = degreesASecond * Time.DeltaTime;
        man.SetAngle(man.Object.Yaw + Math.Clamp(off, -step, step));
        return MathF.Abs(off) < nearly;
    }

    private IEnumerator<Wait> Congratulate(SoccerPlayer mate, SoccerPlayer scorer, Friend friend, Reveller part)
    {
        const float again = 1.6f; // when his arms have come down
        AbstractController legs = mate.Controller;
        legs.Celebrate(false);
        mate.StopAll(true);
        mate.SetAngle(Mathx.YawOf(eye));
        double cheersAt = Time.Now + Random.Range(0, 0.4f);
        yield return Wait.Frame;
        // He runs up with his arms in the air.
        while (middle == scorer && !FriendsMayCome && !Goes(mate, WhereHeEnds(scorer) + Seen(friend.Waits)))
        {
            if (Time.Now > cheersAt)
            {
                legs.Show(friend.Gesture);
                cheersAt = Time.Now + again;
            }
            StayInSight(mate, scorer, friend);
            yield return Wait.Frame;
        }
        // Until the scorer has danced he is glad beside him.
        if (middle == scorer && !FriendsMayCome) legs.Rejoice(friend.Waiting, Random.Range(0, 0.3f));
        while (middle == scorer && !FriendsMayCome)
        {
            Turn(mate);
            StayInSight(mate, scorer, friend);
            yield return Wait.Frame;
        }
        if (middle == scorer)
        {
            legs.Celebrate(false);
            legs.Show(Gesture.Joy); // arms wide would go over faces
        }
        // He takes his place in the finale, and plays his part in it to the end.
        while (middle == scorer && !Goes(mate, PlaceOf(part, scorer, leapt: 0)))
        {
            StayInSight(mate, scorer, friend);
            yield return Wait.Frame;
        }
        bool hasBegun = false;
        float leapt = 0;
        while (middle == scorer)
        {
            bool isTurned = Turn(mate, part.Clings ? scorer.Object.Yaw - Mathx.YawOf(eye) + part.Turned : MaySit ? part.Turned : 0);
            bool keepsTime = finale.Beat > 0; // with the others, in every frame anew
            if (!hasBegun && isTurned) awaited--;
            if (hasBegun ? keepsTime : isTurned) legs.Rejoice(MaySit ? part.How : finale.Awaits, BeginsAt(legs));
            hasBegun |= isTurned;
            isClungTo |= hasBegun && part.Clings;
            if (hasBegun && (part.Clings || awaited == 0)) leapt = MathF.Min(1, leapt + Time.DeltaTime / Leap);
            float settles = part.Clings ? Clings : Settles;
            mate.Position += (PlaceOf(part, scorer, leapt) - mate.Position).Flat() * (1 - MathF.Exp(-Time.DeltaTime * settles));
            yield return Wait.Frame;
        }
    }

    /// <summary>
    /// Behind the scorer, or two behind each other, one would see one body with four arms: everybody has his own lane beside him until he is
    /// there.
    /// </summary>
    private void StayInSight(SoccerPlayer mate, SoccerPlayer scorer, Friend friend)
    {
        const float room = 2.3f, quick = 9, upToHim = 1.6f;
        int lane = Array.IndexOf(Friends, friend) / 2 + 1;
        Vector3 way = (mate.Position - scorer.Position).Flat(), side = Beside(eye, Vector2.UnitX) * MathF.Sign(friend.From.X);
        float lacks = room * lane - Vector3.Dot(way, side);
        if (lacks <= 0 || Vector3.Dot(way, eye) > -upToHim) return;
        mate.Position += side * (lacks * (1 - MathF.Exp(-Time.DeltaTime * quick)));
    }

    /// <summary>Where in his movement he begins: in a boat all pull together, whenever they have sat down, and nobody quite at once.</summary>
    private float BeginsAt(AbstractController legs)
    {
        const float late = 0.07f;
        if (finale.Beat == 0) return Random.Range(0, 0.5f);
        legs.SetAnimSpeed(1);
        return (float)((Time.Now / finale.Beat + Random.Range(0, late)) % 1) / Animator.LoopSpread;
    }

    /// <summary>Who clings to the scorer goes round with him.</summary>
    /// <param name="leapt">
    /// 0..1: he takes off a step away, for on his feet he would stand in him; and a ring closes when all have their arms out for it.
    /// </param>
    private Vector3 PlaceOf(Reveller part, SoccerPlayer scorer, float leapt)
    {
        const float away = 1.5f, wide = 1.8f;
        return scorer.Position + (!part.Clings ? Seen(part.Place * (part.IsInRing ? Mathx.Lerp(wide, 1, leapt) : 1))
            : Beside(scorer.Object.Forward, Vector2.Lerp(Vector2.Normalize(part.Place) * away, part.Place, leapt)));
    }

    /// <returns>Whether he is there.</returns>
    public static bool Goes(SoccerPlayer man, Vector3 place)
    {
        const float there = 0.6f, further = 2, brakes = 3, slowest = 3;
        Vector3 way = (place - man.Position).Flat();
        float far = way.Length();
        if (far < there)
        {
            man.StopAll(true);
            return true;
        }
        man.Controller.MostPace = MathF.Max(slowest, far * brakes);
        man.Controller.MovePlayerTo(man.Position + way * ((far + further) / far), allowSprint: false, isDirection: false); // legs stop before a place
        return false;
    }
}
