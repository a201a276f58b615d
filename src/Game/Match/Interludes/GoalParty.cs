using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>
/// The goal celebration. The scorer runs up alone, team-mates join him from all sides, and together they end in a <see cref="Finale"/>. Everybody
/// else is out of the picture.
/// </summary>
internal sealed class GoalParty(Game game) : MatchPart(game)
{
    /// <summary>A team-mate who joins the scorer. Places are relative to the scorer as the last camera sees them: to the right, and behind.</summary>
    /// <param name="From">Where he is when the camera starts.</param>
    /// <param name="Gesture">What his arms do while he runs.</param>
    /// <param name="Cheers">Seconds until he raises his arms.</param>
    /// <param name="Waits">Where he celebrates on his own until the scorer has time for him.</param>
    /// <param name="Joins">Seconds from then until he goes to his last place.</param>
    private sealed record Friend(Vector2 From, Gesture Gesture, float Cheers, Vector2 Waits, Joy Waiting, float Joins);

    private static readonly Friend[] Friends =
    [
        new(new(3, 5), Gesture.Embrace, 0.5f, new(2.5f, 0.9f), Joy.Claps, 0),
        new(new(-5, 13), Gesture.Pump, 1.3f, new(-2.8f, 1.6f), Joy.JumpAndPunch, 0.35f),
        new(new(9, 19), Gesture.Joy, 2.1f, new(4.4f, 3), Joy.Fists, 0.9f),
        new(new(-12, 26), Gesture.Wings, 0.6f, new(-4.5f, 4), Joy.ArmsWide, 1.5f),
    ];

    /// <summary>How the scorer celebrates.</summary>
    /// <param name="Alone">Seconds until his team-mates may join him.</param>
    /// <param name="Lasts">Seconds until he is back on his feet.</param>
    /// <param name="Aside">Degrees by which he runs past the camera: a slide is shown from the side.</param>
    /// <param name="Carries">How far the celebration moves him, in units.</param>
    private readonly record struct Dance(Joy How, float Alone, float Lasts, float Aside, float Carries);

    private static readonly Dance[] Dances =
    [
        new(Joy.Aeroplane, 1.1f, 1.4f, 16, 4), new(Joy.JumpAndPunch, 1.1f, 1.5f, 20, -2), new(Joy.ArmsWide, 0.9f, 1.1f, -18, -2),
        new(Joy.KneeSlide, 2.9f, 3.2f, 40, 6), new(Joy.Listens, 1.4f, 1.7f, 14, -2), new(Joy.Salutes, 1.2f, 1.5f, -16, -2),
        new(Joy.KneeSlide, 2.9f, 3.2f, -40, 6),
    ];

    // How quickly team-mates move to their exact places, per second.
    private const float SettleSpeed = 8;
    private const float SettleSpeedOfClinging = 24; // those who hang on to the scorer
    private const float LeapTime = 0.3f; // seconds of the leap on to his back

    private readonly Variety dances = new(game, "dances", remembered: 4), finales = new(game, "finales", remembered: Finale.All.Length);
    private RandomSource? dice;
    /// <summary>The scorer, as long as the celebration lasts.</summary>
    private SoccerPlayer? middle;
    private Finale finale = Finale.All[0];
    /// <summary>A team-mate is already hanging on to the scorer.</summary>
    private bool isClungTo;
    /// <summary>Direction from the scorer to the camera.</summary>
    private Vector3 eye;
    /// <summary>Where his celebration ends.</summary>
    private Vector3 ends;
    /// <summary>Units that his team-mates start farther back: during a long slide they would only stand beside him and wait.</summary>
    private float headStart;
    /// <summary>When his team-mates may join him.</summary>
    private double friendsCome;
    /// <summary>Time at which the scorer is back on his feet.</summary>
    private double isUp;

    public bool IsOn => middle != null;
    /// <summary>Units by which the scorer's hands will be higher than those of others.</summary>
    public float Height => finale.Scorer == Joy.Lifted ? 0.75f : 0;
    /// <summary>Separate random numbers, so that the celebration doesn't influence the rest of the match.</summary>
    private new RandomSource Random => dice ??= base.Random.Apart();

    private Vector3 Seen(Vector2 place) => Beside(eye, place);
    /// <summary>Converts a place in the picture into an offset on the pitch, for a camera that sees the player from the front.</summary>
    /// <param name="way">Direction from the player to the camera.</param>
    /// <param name="place">To the right in the picture, and behind the player.</param>
    public static Vector3 Beside(Vector3 way, Vector2 place) => new Vector3(-way.Z, 0, way.X) * place.X - way * place.Y;

    /// <summary>The ball is in: team-mates raise their arms while they are still running.</summary>
    public void Cheer(SoccerPlayer scorer)
    {
        foreach ((SoccerPlayer mate, Friend friend) in FriendsOf(scorer).Zip(Friends)) mate.Controller.Show(friend.Gesture);
    }

    /// <summary>During the cut to him the scorer finishes his turn, so that the camera ahead of him sees his face.</summary>
    /// <param name="way">Where he runs.</param>
    public void RunOff(SoccerPlayer scorer, Vector3 way)
    {
        scorer.SetAngle(Mathx.YawOf(way));
        ShowFace(scorer);
        scorer.Controller.Show(Random.Pick(PitchTalk.Cheers));
    }

    private SoccerPlayer[] FriendsOf(SoccerPlayer scorer) =>
        [.. Game.AllPlayers.Where(p => p != scorer && p.ParentTeam == scorer.ParentTeam && p.Type == FieldObjectType.FieldPlayer)
            .OrderBy(p => Vector3.DistanceSquared(p.Position, scorer.Position)).Take(Friends.Length)];

    /// <summary>While the wipe covers the pitch, places the scorer where he runs towards the camera, whichever way he ran off.</summary>
    /// <param name="towards">Direction from him to the last camera.</param>
    public void Stage(SoccerPlayer scorer, Vector3 towards, Vector3 meeting)
    {
        const float run = 14; // units, half of them behind the wipe: he has already been shown running
        (middle, eye) = (scorer, towards);
        int id = scorer.Definition?.PlayerId ?? scorer.ID;
        Dance dance = dances.Pick(Random, Dances, d => $"{d.How}", rather: d => d.How == Dances[id % Dances.Length].How);
        finale = finales.Pick(Random, [.. Finale.All.Where(f => Suits(f, scorer, id))], f => f.Name, rather: f => f.For != Occasion.Any);
        isClungTo = false;
        Vector3 way = Vector3.Transform(eye, Mathx.Turn(dance.Aside));
        scorer.Controller.Celebrate(false);
        scorer.StopAll(true);
        scorer.Position = (meeting - way * run) with { Y = scorer.Position.Y };
        scorer.SetAngle(Mathx.YawOf(way));
        ShowFace(scorer);
        ends = meeting + way * dance.Carries;
        headStart = (dance.Alone - 1) * 4;
        friendsCome = isUp = double.PositiveInfinity;
        scorer.Controller.Sprint(true);
        scorer.Controller.MovePlayerOnPath([meeting], true, () =>
        {
            scorer.Controller.Rejoice(dance.How);
            (friendsCome, isUp) = (Time.Now + dance.Alone, Time.Now + dance.Lasts);
        });
    }

    private bool Suits(Finale finale, SoccerPlayer scorer, int id) => (scorer.Type != FieldObjectType.Goalkeeper || finale.Holder == null)
        && !HidesRider(finale, scorer)
        && finale.For switch
        {
            Occasion.ScoresAgain => Game.MatchStats.GetGoals(id, scorer.ParentTeam!.TeamSide) > 1,
            Occasion.StillBehind => Game.LeadOf(scorer.ParentTeam!) < 0,
            _ => true,
        };

    /// <summary>A much shorter player on the scorer's back would disappear behind his head.</summary>
    private bool HidesRider(Finale finale, SoccerPlayer scorer)
    {
        const float shorter = 0.06f; // units
        int rider = Array.FindIndex(finale.Friends, f => f.How == Joy.OnBack);
        return rider >= 0 && FriendsOf(scorer).ElementAtOrDefault(rider) is { } mate && HeightOf(mate) < HeightOf(scorer) - shorter;

        static float HeightOf(SoccerPlayer man) => man.Body is { } body ? body.Skeleton.Joint(Bone.Head).Y * body.Unit : 0;
    }

    public void Begin(SoccerPlayer scorer)
    {
        Team team = scorer.ParentTeam!;
        SoccerPlayer[] friends = [.. FriendsOf(scorer).Take(finale.Friends.Length)];
        foreach (SoccerPlayer p in Game.AllPlayers)
            if (p is { Type: FieldObjectType.FieldPlayer } && p != scorer && !friends.Contains(p)) LeavePicture(p, team);
        HangHeads(Game.Opponents(team));
        Run(CelebrateAsScorer(scorer));
        for (int i = 0; i < friends.Length; i++)
        {
            friends[i].Position = scorer.Position + Seen(InSight(Friends[i].From + headStart * Vector2.UnitY, scorer.Object.Forward));
            ShowFace(friends[i]);
            Run(Congratulate(friends[i], scorer, Friends[i], finale.Friends[i]));
        }
    }

    /// <summary>A team-mate on the side to which the scorer runs starts farther out, or the scorer would hide him.</summary>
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
            p.Object.Get<PlayerIK>()?.Greets = null;
            p.Body?.Embraces = null;
            p.Controller.ComeToRest();
        }
    }

    /// <summary>Looks at the camera, and not at the ball in the net behind him.</summary>
    private void ShowFace(SoccerPlayer player) => player.Object.Get<PlayerIK>()?.Greets = Game.Camera.Object;

    /// <summary>Moves a player behind the cameras, which look from the scorers' half towards the other goal.</summary>
    public static void LeavePicture(SoccerPlayer player, Team scorers) =>
        player.Position = player.Position with { X = -scorers.FieldSide.Attack() * (PitchMeasures.HalfLength - 7) };

    /// <summary>Places two sad opponents small in the background.</summary>
    private void HangHeads(Team beaten)
    {
        (Vector2 Place, float Turned, Sorrow How)[] places = [(new(16, 33), 35, Sorrow.HangsHead), (new(-3, 45), -60, Sorrow.KicksGrass)];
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

    /// <summary>Team-mates run to where the scorer will stop: behind his back they wouldn't be seen.</summary>
    private Vector3 EndOfRun(SoccerPlayer scorer)
    {
        const float slow = 2;
        return friendsCome < double.PositiveInfinity && scorer.Controller.RealAvgSpeed < slow ? scorer.Position : ends;
    }

    /// <summary>
    /// Nobody may leap on a kneeling player. Until the leap is possible, nobody else takes a place either, because the one who leaps still waits
    /// there.
    /// </summary>
    private bool MayCome(Friend friend) => Time.Now > (finale.Holder != null ? isUp : friendsCome) + friend.Joins;

    /// <summary>
    /// The scorer runs with raised arms, not wide ones, which would cover the faces behind him. After his own celebration he turns to his team-mates.
    /// </summary>
    private IEnumerator<Wait> CelebrateAsScorer(SoccerPlayer scorer)
    {
        yield return Wait.Frame; // placing him has stopped his movement, and with it his arms
        scorer.Controller.Show(scorer.Definition?.PlayerId % 2 == 0 ? Gesture.Joy : Gesture.Pump);
        while (middle == scorer && Time.Now < isUp) yield return Wait.Frame;
        while (middle == scorer)
        {
            scorer.Controller.Rejoice(isClungTo || finale.Holder == null ? finale.Scorer : finale.Waits);
            Turn(scorer, finale.Turned);
            yield return Wait.Frame;
        }
    }

    /// <param name="away">Degrees from the camera, to the left in the picture.</param>
    /// <returns>True if he faces that way.</returns>
    private bool Turn(SoccerPlayer man, float away = 0)
    {
        const float degreesPerSecond = 360;
        const float closeEnough = 40; // degrees
        float off = Mathx.DeltaAngle(man.Object.Yaw, Mathx.YawOf(eye) + away), step = degreesPerSecond * Time.DeltaTime;
        man.SetAngle(man.Object.Yaw + Math.Clamp(off, -step, step));
        return MathF.Abs(off) < closeEnough;
    }

    private IEnumerator<Wait> Congratulate(SoccerPlayer mate, SoccerPlayer scorer, Friend friend, Reveller part)
    {
        mate.Controller.Celebrate(false);
        mate.StopAll(true);
        mate.SetAngle(Mathx.YawOf(eye));
        yield return Wait.For(CheerBeside(mate, scorer, friend));
        if (middle == scorer) mate.Controller.Celebrate(false); // wide arms would stick out behind the scorer
        while (middle == scorer && !Goes(mate, PlaceOf(part, scorer, leapt: 0)))
        {
            StayInSight(mate, scorer, friend, MathF.Abs(part.Place.X));
            yield return Wait.Frame;
        }
        yield return Wait.For(JoinFinale(mate, scorer, part));
    }

    /// <summary>He runs up, raises his arms once on the way, and cheers on his own until the scorer has time for him.</summary>
    private IEnumerator<Wait> CheerBeside(SoccerPlayer mate, SoccerPlayer scorer, Friend friend)
    {
        const float towardsScorer = 35; // degrees from the camera
        double cheersAt = Time.Now + friend.Cheers + Random.Range(0, 0.3f);
        yield return Wait.Frame;
        while (middle == scorer && !MayCome(friend) && !Goes(mate, EndOfRun(scorer) + Seen(friend.Waits)))
        {
            if (Time.Now > cheersAt)
            {
                mate.Controller.Show(friend.Gesture);
                cheersAt = double.PositiveInfinity;
            }
            StayInSight(mate, scorer, friend);
            yield return Wait.Frame;
        }
        if (middle == scorer && !MayCome(friend)) mate.Controller.Rejoice(friend.Waiting, Random.Range(0, 0.3f));
        while (middle == scorer && !MayCome(friend))
        {
            Turn(mate, MathF.Sign(friend.Waits.X) * towardsScorer);
            StayInSight(mate, scorer, friend);
            yield return Wait.Frame;
        }
    }

    /// <summary>He celebrates at his place until the end.</summary>
    private IEnumerator<Wait> JoinFinale(SoccerPlayer mate, SoccerPlayer scorer, Reveller part)
    {
        bool hasBegun = false;
        float leapt = 0;
        while (middle == scorer)
        {
            bool isTurned = Turn(mate, part.Clings ? scorer.Object.Yaw - Mathx.YawOf(eye) + part.Turned : part.Turned);
            if (!hasBegun && isTurned) mate.Controller.Rejoice(part.How, part.Clings ? InTimeWith(scorer, part) : Random.Range(0, 0.5f));
            hasBegun |= isTurned;
            if (hasBegun && part.Clings) mate.Body?.Embraces = scorer.Body;
            if (hasBegun && part == finale.Holder) (isClungTo, scorer.Body!.Embraces) = (true, mate.Body);
            if (hasBegun) leapt = MathF.Min(1, leapt + Time.DeltaTime / LeapTime);
            float settles = part.Clings ? SettleSpeedOfClinging : SettleSpeed;
            mate.Position += (PlaceOf(part, scorer, leapt) - mate.Position).Flat() * (1 - MathF.Exp(-Time.DeltaTime * settles));
            yield return Wait.Frame;
        }
    }

    /// <summary>Those who hold each other hop together.</summary>
    /// <returns>The offset with which a team-mate's clip starts where the scorer's is.</returns>
    private float InTimeWith(SoccerPlayer scorer, Reveller part)
    {
        bool beginsWithHim = part == finale.Holder && finale.Scorer != finale.Waits;
        return beginsWithHim ? 0 : (scorer.Object.Get<Animator>()?.NormalizedTime(0) ?? 0) % 1 / Animator.LoopSpread;
    }

    /// <summary>
    /// Keeps each team-mate in his own lane until he has arrived. Behind the scorer, or behind each other, two players would look like one body with
    /// four arms.
    /// </summary>
    /// <param name="most">His place may be closer to the scorer than his lane.</param>
    private void StayInSight(SoccerPlayer mate, SoccerPlayer scorer, Friend friend, float most = float.PositiveInfinity)
    {
        const float laneWidth = 2.3f;
        const float pace = 9; // how quickly he is moved into his lane
        const float behind = 1.6f; // only players who are at least so far behind the scorer are moved
        int lane = Array.IndexOf(Friends, friend) / 2 + 1;
        Vector3 way = (mate.Position - scorer.Position).Flat(), side = Beside(eye, Vector2.UnitX) * MathF.Sign(friend.From.X);
        float lacks = MathF.Min(most, laneWidth * lane) - Vector3.Dot(way, side);
        if (lacks <= 0 || Vector3.Dot(way, eye) > -behind) return;
        mate.Position += side * (lacks * (1 - MathF.Exp(-Time.DeltaTime * pace)));
    }

    /// <summary>Where a team-mate belongs. One who clings to the scorer turns with him.</summary>
    /// <param name="leapt">0 to 1. He takes off a step away, because standing there he would be inside the scorer.</param>
    private Vector3 PlaceOf(Reveller part, SoccerPlayer scorer, float leapt)
    {
        const float takeOff = 1.5f, step = 0.5f; // distance from the scorer at which he jumps, and from his place at the least
        float far = part.Place.Length();
        return scorer.Position + (!part.Clings ? Seen(part.Place)
            : Beside(scorer.Object.Forward, part.Place * Mathx.Lerp(MathF.Max(takeOff, far + step) / far, 1, leapt)));
    }

    /// <returns>True if he has arrived.</returns>
    public static bool Goes(SoccerPlayer man, Vector3 place)
    {
        const float closeEnough = 0.6f; // units
        const float beyond = 2; // he aims for a point beyond his place, because players stop short
        const float braking = 3; // pace for each unit that is left
        const float slowest = 3; // units per second
        Vector3 way = (place - man.Position).Flat();
        float far = way.Length();
        if (far < closeEnough)
        {
            man.StopAll(true);
            return true;
        }
        man.Controller.MostPace = MathF.Max(slowest, far * braking);
        man.Controller.MovePlayerTo(man.Position + way * ((far + beyond) / far), allowSprint: false, isDirection: false);
        return false;
    }
}
