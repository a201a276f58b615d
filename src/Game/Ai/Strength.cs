using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// What makes a good player, as it follows from his team's ratings: good teams are faster, see their men sooner, pass and shoot
/// straighter, win the ball back sooner and save more shots. That holds for the user's men as well. The balance of the game is here.
/// </summary>
public sealed record Strength
{
    private const int UsualRating = 75;

    /// <summary>What is so much in the shortest match, and for the others grows or shrinks with a power of their length.</summary>
    private readonly record struct ByLength(float Shortest, float Power)
    {
        public float In(int length) => Shortest * MathF.Pow(length, Power);
    }

    // ---------------------------------------------------------------- who wins

    /// <summary>Hands see more than a computer: against them every team is so many points better than it is called.</summary>
    private static readonly ByLength Edge = new(14, 0.3f);
    /// <summary>
    /// So many points the user's opponents may be better or worse than that, by the day and by the score. The longer the match, the
    /// more chances, and luck evens out: without it whoever is better would win every long match.
    /// </summary>
    private static readonly ByLength Swing = new(45, 0.35f);
    /// <summary>What a goal of a lead is worth of that: whoever leads spares himself, and whoever is behind gives all he has.</summary>
    private const float SparedByALead = 0.9f;
    /// <summary>More goals change nothing more.</summary>
    private const int ClearLead = 2;
    /// <summary>
    /// Of each point that the user's team is called better, so much more is missing to his opponents: whoever plays clumsily, too, beats
    /// a clearly weaker team about every second time.
    /// </summary>
    private static readonly ByLength Awe = new(2.3f, 0.25f);
    /// <summary>Strokes on the pitch say less than keys, and later: so many points easier it is for them, that all hands may win alike.</summary>
    private static readonly ByLength ForStrokes = new(21, 0.3f);
    /// <summary>
    /// How often the user's keeper errs. Hands make many more chances than the computer, and the longer they play the less luck it needs: so
    /// more of its few go in.
    /// </summary>
    private static readonly ByLength Slips = new(3.4f, 1.2f);
    /// <summary>The keeper at whom the user shoots errs less in longer matches, and shots at him stray more: so they have hardly more goals.</summary>
    private static readonly ByLength LapsesForUser = new(0.65f, -1.8f), UsersSpread = new(2.2f, 0.85f);
    /// <summary>Computers among themselves have poorer chances than hands, and in a short match few: so keepers err so much more often.</summary>
    private static readonly ByLength LapsesWithoutUser = new(900, -5.5f);

    // ---------------------------------------------------------------- what a man can

    // What a point of rating is worth. Running and the duel between shooter and keeper decide most.
    private const float SavesOfAPoint = 0.06f, FinishingOfAPoint = 0.06f, AimOfAPoint = 0.05f, SurestAim = 0.2f;
    private const float UsualHandling = 150, UsualVision = 1.2f, VisionOfAPoint = 0.03f, UsualPassSpread = 0.024f, PassSpreadOfAPoint = 0.0036f;
    /// <summary>
    /// Of full speed. Where hands play all run a little faster, their opponents most:
    /// nobody just runs away from them. And nobody only trots.
    /// </summary>
    private const float UsualSpeed = 0.93f, SpeedOfAPoint = 0.013f, UsersLead = 0.03f, OpponentsLead = 0.1f, SlowestSpeed = 0.8f;

    /// <summary>
    /// How far the computer's shots stray for each unit of the way. The best miss, too: about one of five shots passes the goal, mostly just so.
    /// And however poor they are: whoever never hits it frightens nobody, and a beginner wants to see his keeper save.
    /// </summary>
    private const float UsualSpread = 0.06f, SurestShot = 0.8f, WidestSpread = 0.13f;
    /// <summary>Computers among themselves have few chances, and luck a large part: so a point counts so much more, and the better team mostly wins.</summary>
    private const float WorthWithoutUser = 1.8f;
    /// <summary>A user takes over whoever has just run: his men keep more of their breath than others.</summary>
    private const float UsersThrift = 1, UsualThrift = 0.4f;
    /// <summary>Among themselves computers run at a defence also with somebody at their heels. From hands nobody may run away.</summary>
    private const float UsualHunted = 0.7f, HuntedWithoutUser = 1;
    /// <summary>
    /// How often the user's opponents see too late who comes at them, and how much less so for each point: else no challenge would ever win
    /// the ball. The last one is for matches without a user.
    /// </summary>
    private const float UsualDawdling = 0.3f, DawdlingOfAPoint = 0.01f, DawdlingWithoutUser = 0.1f;
    /// <summary>Seconds before they go for the user's ball with all they have, and before they may tackle him at all.</summary>
    private const float LeaveHim = 0.9f, SpareHim = 0.55f;

    /// <summary>How fast his control of the ball grows, per second.</summary>
    public float Handling { get; init; } = UsualHandling;
    /// <summary>How often, with a new ball, he has an eye for a team-mate's run behind the defence.</summary>
    public float Vision { get; init; } = 1;
    /// <summary>How often, with a new ball, he is slow to part with it when somebody comes.</summary>
    public float Dawdling { get; init; }
    /// <summary>How far his passes stray from where he aims, for each unit of the way.</summary>
    public float PassSpread { get; init; }
    /// <summary>The same for his shots.</summary>
    public float ShotSpread { get; init; } = 0.12f;
    /// <summary>Seconds of marking a carrier before he goes for the ball with all he has.</summary>
    public float ForcedMarkingTimeout { get; init; } = 1;
    /// <summary>The user needs a moment to see that the ball is his: so many seconds he is not tackled. Poor defenders leave him more.</summary>
    public float GraceForUser { get; init; } = 0.8f;

    /// <summary>How far the user's shots with him go astray, compared with those of a usual player.</summary>
    public float AimFault { get; init; } = 1;
    /// <summary>How much harder his shots are to read.</summary>
    public float Finishing { get; init; }
    /// <summary>How much of his breath he keeps for the way back, compared with a usual player.</summary>
    public float Thrift { get; init; } = UsersThrift;
    /// <summary>The part of his pace that is left to him with the ball and an opponent at his heels.</summary>
    public float Hunted { get; init; } = UsualHunted;
    /// <summary>Part of full speed.</summary>
    public float Speed { get; init; } = 1;
    /// <summary>A keeper holds so much more, as a part of all shots.</summary>
    public float Saves { get; init; }
    /// <summary>How often he still errs, compared with the shortest match.</summary>
    public float Lapses { get; init; } = 1;

    public static Strength Of(TeamAttributes ratings, TeamPositionType role, Occasion match)
    {
        (UserSide user, int length) = (match.User, match.Length);
        float usual = UsualRating + (user == UserSide.Opponents ? Handicap(match) : 0);
        float worth = user == UserSide.None ? WorthWithoutUser : 1;
        float attack = (ratings.Attack - usual) * worth, midfield = (ratings.Midfield - usual) * worth, defence = (ratings.Defense - usual) * worth;
        float rating = role switch { TeamPositionType.Attacker => attack, TeamPositionType.Midfielder => midfield, _ => defence };
        float faster = user switch { UserSide.Own => UsersLead, UserSide.Opponents => OpponentsLead, _ => 0 };
        float aim = MathF.Max(SurestAim, 1 - attack * AimOfAPoint);
        var strength = new Strength
        {
            Handling = UsualHandling * (1 + rating * 0.02f),
            Vision = UsualVision + midfield * VisionOfAPoint,
            PassSpread = Math.Max(0, UsualPassSpread - midfield * PassSpreadOfAPoint),
            ShotSpread = UsualSpread * MathF.Max(SurestShot, aim),
            AimFault = aim * UsersSpread.In(length),
            Lapses = (user switch { UserSide.Own => Slips, UserSide.Opponents => LapsesForUser, _ => LapsesWithoutUser }).In(length),
            Finishing = attack * FinishingOfAPoint,
            Thrift = user == UserSide.Own ? UsersThrift : UsualThrift,
            Dawdling = user == UserSide.None ? DawdlingWithoutUser : 0,
            Hunted = user == UserSide.None ? HuntedWithoutUser : UsualHunted,
            ForcedMarkingTimeout = 1 - defence * 0.02f,
            Saves = rating * SavesOfAPoint,
            Speed = Math.Clamp(UsualSpeed + rating * SpeedOfAPoint + faster, SlowestSpeed, 1),
        };
        // Hands need longer than a computer. Poor teams give them most, and miss most chances: there a beginner learns to win.
        return user != UserSide.Opponents ? strength : strength with
        {
            ForcedMarkingTimeout = Math.Max(0.3f, LeaveHim - defence * 0.15f),
            GraceForUser = Math.Clamp(SpareHim - defence * 0.15f, 0.3f, 3),
            ShotSpread = MathF.Min(WidestSpread, strength.ShotSpread * Math.Max(1, 1.7f - attack * 0.1f)),
            Dawdling = Math.Clamp(UsualDawdling - midfield * DawdlingOfAPoint, 0.15f, 0.45f),
        };
    }

    /// <summary>So many points the user's opponents play worse than they are called.</summary>
    private static float Handicap(Occasion match)
    {
        int length = match.Length;
        float luck = match.Form + SparedByALead * Math.Clamp(match.Lead, -ClearLead, ClearLead);
        return match.Ease - Edge.In(length) + Swing.In(length) * luck + Awe.In(length) * Math.Max(0, match.Worse)
            + (match.Hand == Hand.Strokes ? ForStrokes.In(length) : 0);
    }
}
