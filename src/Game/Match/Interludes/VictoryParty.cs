using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>
/// Shows the winners together, each celebrating in his own way. The <see cref="VictoryPicture"/> depends on how the match went, and on what was shown
/// after the last ones.
/// </summary>
internal sealed class VictoryParty(Game game) : MatchPart(game)
{
    /// <summary>What a player does in the picture, and who carries him.</summary>
    private sealed record Role(SoccerPlayer Man, Reveller Part, SoccerPlayer? Bearer, float Offset)
    {
        /// <summary>He has arrived. <see cref="HasWaved"/>: he has waved to the crowd on the way.</summary>
        public bool IsThere { get; set; }
        public bool HasWaved { get; set; }
    }

    private readonly Variety variety = new(game, "victories", remembered: 4);
    private readonly List<Role> roles = [];
    private VictoryPicture picture = VictoryPicture.All[0];
    private (SceneObject Cup, SoccerPlayer Captain)? lifted;

    /// <summary>Centre of the picture, on the grass.</summary>
    public Vector3 Middle { get; private set; }
    /// <summary>Direction from there to the camera.</summary>
    public Vector3 Eye { get; private set; }

    // ---------------------------------------------------------------- choosing the picture

    private VictoryPicture Choose(Tale tale, RandomSource dice)
    {
        VictoryPicture chosen = variety.Pick(
            dice, [.. VictoryPicture.All.Where(p => Tells(p.Tells, tale))], p => p.Name, rather: p => p.Tells != Tale.Any);
        return dice.Value < 0.5f ? chosen : chosen.Mirrored;

        static bool Tells(Tale picture, Tale match) =>
            (match & (Tale.Cup | Tale.Drawn)) != 0 ? (picture & match) != 0 : picture == Tale.Any || (picture & match) != 0;
    }

    /// <summary>How the match went for the winners.</summary>
    private Tale TaleOf(Team winners)
    {
        const int lateMinute = 85;
        const int highLead = 3; // goals
        int ahead = 0, least = 0, decidedIn = 0;
        foreach (MatchStats.Goal goal in Game.MatchStats.Scorers)
        {
            ahead += goal.For == winners.TeamSide ? 1 : -1;
            least = Math.Min(least, ahead);
            if (ahead == 1) decidedIn = goal.Minute;
        }
        int lead = Game.LeadOf(winners), conceded = winners == Game.HomeTeam ? Game.Score.AwayScore : Game.Score.HomeScore;
        Tale tale = Tale.Any;
        if (lead == 0 || (lead == 1 && decidedIn >= lateMinute)) tale |= Tale.Late; // also after penalties
        else if (lead == 1 && GameInfo.Instance.GameType == GameType.QuickMatch) tale |= Tale.Close;
        if (least < 0) tale |= Tale.Turned;
        if (lead >= highLead) tale |= Tale.High;
        if (conceded == 0 && winners.Brankar is { IsDummy: false }) tale |= Tale.CleanSheet;
        return tale;
    }

    // ---------------------------------------------------------------- placing the players

    /// <param name="hero">The last scorer, or the captain.</param>
    /// <param name="fromAfar">The losers are shown in front, so the winners are farther away.</param>
    public void Gather(Team winners, SoccerPlayer hero, bool fromAfar) => Gather(winners, hero, TaleOf(winners), fromAfar);

    /// <summary>Nobody has won: players of both teams in one picture.</summary>
    public void GatherBoth(SoccerPlayer middle) => Gather(middle.ParentTeam!, middle, Tale.Drawn);

    public void GatherRoundCup(SceneObject cup, Team winners, SoccerPlayer captain)
    {
        lifted = (cup, captain);
        Gather(winners, captain, Tale.Cup);
    }

    private void Gather(Team team, SoccerPlayer hero, Tale tale, bool fromAfar = false)
    {
        RandomSource dice = Random.Apart(); // separate random numbers, so that nothing else depends on the celebration
        picture = Choose(tale, dice);
        if (fromAfar) picture = picture with { Where = dice.Pick([Ground.Tunnel, Ground.Circle]), Lens = VictoryPicture.FromAfar };
        int side = Game.Surroundings.AreLeft(team) ? -1 : 1;
        Middle = new Vector3(picture.Where.At.X * side, 0, picture.Where.At.Y);
        Eye = new Vector3(picture.Where.Eye.X * side, 0, picture.Where.Eye.Y).Normalized();

        foreach (Team both in BothTeams) both.BlockGoalPlayerAnimations(false);
        Cast(picture.IsKeepers ? team.Brankar! : hero, Game.Opponents(team));
        Game.SetupBallForSpecialMode(Aside with { Y = PitchMeasures.BallRadius });
        Game.Surroundings.LightFacesFrom(Eye);
    }

    /// <summary>Gives each player a part. Players without one leave the picture.</summary>
    private void Cast(SoccerPlayer hero, Team opponents)
    {
        const float offbeat = 0.37f;
        Queue<SoccerPlayer> mates = new(Line(hero.ParentTeam!).Where(p => p != hero)), others = new(Line(opponents));
        int herosPart = picture.Men[1].How == Joy.OnBack ? 1 : 0; // a team-mate carries him
        roles.Clear();
        for (int i = 0; i < picture.Men.Length; i++)
        {
            Reveller part = picture.Men[i];
            SoccerPlayer? man = i == herosPart ? hero : (part.IsOther ? others : mates).TryDequeue(out SoccerPlayer? next) ? next : null;
            if (man == null) continue;
            Role? bearer = part.Clings ? roles.LastOrDefault(r => r.Bearer == null) : null;
            bool isInRing = part.How is Joy.Hops or Joy.HopsRight or Joy.HopsLeft;
            var role = new Role(man, part, bearer?.Man, bearer?.Offset ?? (isInRing ? 0 : i * offbeat % 1)); // those who hold each other keep time
            roles.Add(role);
            man.Body?.Embraces = null;
            if (role.Bearer != null) Reveller.Embrace(man, role.Bearer);
            TakePlace(role);
            man.Object.Get<PlayerIK>()?.Greets = Game.Camera.Object; // the ball lies somewhere beside them
        }
        foreach (SoccerPlayer man in mates.Concat(others)) man.Position = Aside with { Y = man.Position.Y };
    }

    /// <summary>From the shortest to the tallest, goalkeeper last: next to a much taller player, a hand would be in somebody's face.</summary>
    private static IEnumerable<SoccerPlayer> Line(Team team) => team.Players.OfType<SoccerPlayer>().Where(p => !p.IsDummy)
        .OrderBy(p => p.Type == FieldObjectType.Goalkeeper).ThenBy(p => p.Body?.Skeleton.HipHeight);

    /// <summary>A place beside the camera, towards the middle of the pitch.</summary>
    private Vector3 Aside
    {
        get
        {
            const float beside = 55, closer = -15; // units from the winners: to the side, and towards the camera
            Vector3 right = Middle + GoalParty.Beside(Eye, new(beside, closer)), left = Middle + GoalParty.Beside(Eye, new(-beside, closer));
            return right.LengthSquared() < left.LengthSquared() ? right : left;
        }
    }

    private void TakePlace(Role role)
    {
        role.Man.StopAll(true);
        role.Man.Controller.Cry(false);
        role.Man.Controller.Celebrate(false);
        if (role.Part.From is not { } from)
        {
            Put(role, Eye);
            Begin(role);
            return;
        }
        Vector3 there = Middle + GoalParty.Beside(Eye, role.Part.Place);
        role.Man.Position = (Middle + GoalParty.Beside(Eye, from)) with { Y = role.Man.Position.Y };
        role.Man.SetAngle(Mathx.YawOf(there - role.Man.Position));
    }

    private void Begin(Role role)
    {
        role.IsThere = true;
        if (role.Man == lifted?.Captain) role.Man.Controller.HoldTrophy(true);
        else role.Man.Controller.Rejoice(role.Part.How, role.Offset);
    }

    private void Put(Role role, Vector3 way)
    {
        (Vector3 centre, way) = role.Bearer is { } bearer ? (bearer.Position, bearer.Object.Forward) : (Middle, way);
        role.Man.Position = (centre + GoalParty.Beside(way, role.Part.Place)) with { Y = role.Man.Position.Y };
        role.Man.SetAngle(Mathx.YawOf(way) + role.Part.Turned);
    }

    // ---------------------------------------------------------------- movement

    /// <summary>Moves the camera slowly closer and a little around the winners.</summary>
    /// <param name="seen">The point on the grass that it looks at.</param>
    /// <param name="seconds">Time until it arrives.</param>
    public IEnumerator<Wait> Film(Vector3 seen, float seconds)
    {
        const float lookAt = 1.9f; // height above the grass
        const float begins = 9, ends = -5; // degrees around the winners
        SceneObject camera = Cameras.vCameras[Core.VirtualCamera_Trophy].Transform!;
        for (float time = 0; time < seconds * 3; time += Time.DeltaTime)
        {
            float there = Mathx.Clamp01(time / seconds);
            Vector3 way = Vector3.Transform(Eye, Mathx.Turn(Mathx.Lerp(begins, ends, there)));
            camera.Position = seen + way * Mathx.Lerp(picture.Lens.Far, picture.Lens.Near, there) + Vector3.UnitY * picture.Lens.High;
            camera.Rotation = Mathx.LookRotation(seen + Vector3.UnitY * lookAt - camera.Position);
            foreach (Role role in roles) Move(role, time);
            HoldUp();
            ShakeHands(time);
            yield return Wait.Frame;
        }
    }

    private void Move(Role role, float time)
    {
        if (!role.IsThere)
        {
            if (time > 0 && !role.HasWaved) // in the first frame he is still being stopped
            {
                role.HasWaved = true;
                role.Man.Controller.Show(PitchTalk.Cheers[roles.IndexOf(role) % PitchTalk.Cheers.Count]);
            }
            if (!GoalParty.Goes(role.Man, Middle + GoalParty.Beside(Eye, role.Part.Place))) return;
            role.Man.SetAngle(Mathx.YawOf(Eye) + role.Part.Turned);
            Begin(role);
        }
        else if (role.Bearer != null || picture.Turns != 0) Put(role, Vector3.Transform(Eye, Mathx.Turn(picture.Turns * time)));
    }

    /// <summary>The two hands meet halfway, whatever the players' height, and shake.</summary>
    private void ShakeHands(float time)
    {
        // Metres on a body of usual height.
        const float fingers = 0.1f; // they reach so far past the middle
        const float palm = 0.03f; // and so far to the right of it
        const float height = 1.02f, shakes = 0.035f;
        const float pace = 12; // of the shaking, in radians per second
        foreach (Role role in roles)
        {
            if (role.Part.How != Joy.ShakesHand || role.Man.Body is not { } body) continue;
            Role? other = roles.Where(r => r.Part.How == Joy.ShakesHand && r.Part.IsOther != role.Part.IsOther)
                .MinBy(r => Vector3.DistanceSquared(r.Man.Position, role.Man.Position));
            if (other == null) continue;
            Vector3 middle = (role.Man.Position + other.Man.Position).Flat() / 2, way = (middle - role.Man.Position).Flat().Normalized();
            float up = height + shakes * MathF.Sin(time * pace + MathF.Min(role.Offset, other.Offset) * MathF.Tau);
            (body.InOneHand, body.Reach) = (true, 1);
            body.HandsAt = middle + (way * fingers + role.Man.Object.Right * palm + Vector3.UnitY * up) * body.Unit;
        }
    }

    /// <summary>Keeps the cup in his hands, whatever his height and however high he lifts it.</summary>
    private void HoldUp()
    {
        const float grip = 0.1f;
        if (lifted is not var (cup, man) || man.Body is not { } body) return;
        Vector3 left = man.Object.ToWorld(body.Joint(Bone.HandL)), right = man.Object.ToWorld(body.Joint(Bone.HandR));
        cup.Position = (left + right) / 2 + Vector3.UnitY * grip;
    }
}
