using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// How good a player is, as it follows from his team's ratings. Good teams run faster, notice opponents sooner, pass and shoot more accurately, win
/// the ball back sooner and save more shots. This also applies to the user's players. The balance of the game is set here.
/// </summary>
public sealed record Strength
{
    private const int UsualRating = 75;

    /// <summary>A value for the shortest match that grows or shrinks with a power of the match length.</summary>
    private readonly record struct ByLength(float Shortest, float Power)
    {
        public float In(int length) => Shortest * MathF.Pow(length, Power);
    }

    // ---------------------------------------------------------------- who wins

    /// <summary>
    /// Rating points by which the user's opponents play worse on their worst day, and better on their best. Longer matches have more chances, which
    /// evens out luck, so without this the better side would win every long match.
    /// </summary>
    private static readonly ByLength Swing = new(34, 0.27f);

    // What else makes the user's opponents worse, as a share of their worst day.
    private const float Welcome = -0.22f; // below 0: always a little better, so that who plays well mostly wins against equals, but not every time
    private const float Awe = 0.05f; // for each rating point by which the user's team is better, so that even clumsy users beat some teams
    private const float SparedByALead = 0.1f; // for each goal of a lead; much more, and it would hardly matter how well the user defends
    private const float SparedByAClearLead = 0.4f; // added from there on: nobody likes to be beaten by five goals
    private const int ClearLead = 2; // a bigger lead makes no difference
    /// <summary>
    /// The same for their defenders and goalkeeper if the user plays by strokes on the pitch, which say less than keys, and later. So all ways to play
    /// have the same chance. Their attackers stay as they are, or nothing would happen in front of the user's goal.
    /// </summary>
    private const float ForStrokes = 0.95f;

    /// <summary>
    /// How often the user's goalkeeper makes mistakes. People create many more chances than the computer, and the longer they play the less luck
    /// matters. So more of the computer's few chances go in.
    /// </summary>
    private static readonly ByLength Slips = new(5.5f, 1.05f);
    /// <summary>
    /// In longer matches, the goalkeeper at whom the user shoots makes fewer mistakes, and the user's shots stray more. So there are hardly more
    /// goals.
    /// </summary>
    private static readonly ByLength LapsesForUser = new(0.45f, -1.5f), UsersSpread = new(2.2f, 0.85f);
    /// <summary>
    /// Computer teams create few chances in a short match, and many in a long one. So without a user, goalkeepers make more mistakes in short matches
    /// and fewer in long ones.
    /// </summary>
    private static readonly ByLength LapsesWithoutUser = new(9, -5);

    // ---------------------------------------------------------------- what a player can do

    // What one rating point is worth. Running, and the duel between shooter and goalkeeper, decide the most.
    private const float SavesOfAPoint = 0.06f;
    private const float FinishingOfAPoint = 0.06f;
    private const float AimOfAPoint = 0.05f;
    private const float VisionOfAPoint = 0.03f;
    private const float PassSpreadOfAPoint = 0.0036f;
    private const float SpeedOfAPoint = 0.013f;

    // Players with an average rating.
    private const float UsualHandling = 150;
    private const float LeastHandling = 75; // for the poorest: they need longer, but they do pass
    private const float UsualVision = 1.2f;
    private const float UsualPassSpread = 0.024f;
    private const float WidestPassSpread = 0.1f; // for the poorest: most of their passes still arrive
    private const float UsualSpeed = 0.93f; // share of full speed

    private const float SlowestSpeed = 0.8f; // share of full speed, for the poorest
    private const float SurestAim = 0.2f; // spread that even the best keep, compared with the average
    // In a user's match everybody runs a little faster, his opponents most: nobody can simply run away from them.
    private const float UsersLead = 0.03f;
    private const float OpponentsLead = 0.1f;

    // How far the computer's shots stray for each unit of the way.
    private const float UsualSpread = 0.06f;
    private const float SurestShot = 0.8f; // times that for the best: even they miss about one shot in five, mostly narrowly
    // For the poorest. A team that never hits the goal isn't dangerous, and a beginner wants to see his goalkeeper save.
    private const float WidestSpread = 0.13f;
    /// <summary>
    /// Without a user there are few chances, and luck plays a large part. So a rating point counts this much more, and the better team mostly wins.
    /// </summary>
    private const float WorthWithoutUser = 1.8f;
    // How much stamina players save. The user often takes over somebody who has just run, so his players save more.
    private const float UsersThrift = 1;
    private const float UsualThrift = 0.4f;
    // Share of his speed that a carrier has with an opponent at his heels. Nobody may run away from the user.
    private const float UsualHunted = 0.7f;
    private const float HuntedWithoutUser = 1;
    // How often opponents notice the user's challenge too late. Without this, no challenge would ever win the ball.
    private const float UsualDawdling = 0.15f;
    private const float DawdlingOfAPoint = 0.01f; // less often by this for each rating point
    private const float DawdlingWithoutUser = 0.1f;
    // How far a pass falls short at most with the user's player at the passer's feet, as a share of its way. So closing him down pays even then.
    private const float UsualHaste = 0.25f;
    private const float HasteOfAPoint = 0.008f; // less by this for each rating point
    private const float LeastHaste = 0.1f, MostHaste = 0.5f;
    // How often the user's carrier wrong-foots a defender who goes for the ball.
    private const float UsuallyOutwitted = 0.42f;
    private const float OutwittedOfAPoint = 0.012f; // less often by this for each rating point
    private const float LeastOutwitted = 0.05f, MostOutwitted = 0.8f;
    private const float PressUserAfter = 0.9f; // seconds until opponents attack the user's carrier with all they have
    private const float TackleUserAfter = 0.55f; // seconds until they may tackle him at all
    // However weak, a defender comes for the ball. He only loses more duels.
    private const float MostPatience = 2, MostGrace = 1.2f; // seconds

    /// <summary>How fast his <see cref="AiTestPlayer.BallHandling"/> grows, per second.</summary>
    public float Handling { get; init; } = UsualHandling;
    /// <summary>The chance, with every ball he gets, that he sees team-mates run behind the defence.</summary>
    public float Vision { get; init; } = 1;
    /// <summary>The chance, with every ball he gets, that he notices a challenge too late.</summary>
    public float Dawdling { get; init; }
    /// <summary>How far his passes stray from where he aims, for each unit of the way.</summary>
    public float PassSpread { get; init; }
    /// <summary>How much his passes suffer from an opponent beside him.</summary>
    public float Haste { get; init; }
    /// <summary>How far his shots stray from where he aims, for each unit of the way.</summary>
    public float ShotSpread { get; init; } = 0.12f;
    /// <summary>Seconds for which he marks a carrier before he attacks him with all he has.</summary>
    public float ForcedMarkingTimeout { get; init; } = 1;
    /// <summary>Seconds in which he may not tackle the user, who needs a moment to see that he has the ball. Poor defenders leave him more.</summary>
    public float GraceForUser { get; init; } = 0.8f;

    /// <summary>The chance that the user's carrier wrong-foots him when he goes for the ball.</summary>
    public float Outwitted { get; init; }

    /// <summary>How inaccurate the user's shots with him are, compared with an average player.</summary>
    public float AimFault { get; init; } = 1;
    /// <summary>How much harder his shots are to save.</summary>
    public float Finishing { get; init; }
    /// <summary>How much stamina he saves for the way back, compared with the user's players.</summary>
    public float Thrift { get; init; } = UsersThrift;
    /// <summary>Share of his speed that he has with the ball and an opponent at his heels.</summary>
    public float Hunted { get; init; } = UsualHunted;
    /// <summary>Share of full speed.</summary>
    public float Speed { get; init; } = 1;
    /// <summary>How many more shots he holds as a goalkeeper, as a share of all shots.</summary>
    public float Saves { get; init; }
    /// <summary>How often he makes mistakes as a goalkeeper, compared with the shortest match.</summary>
    public float Lapses { get; init; } = 1;

    public static Strength Of(TeamAttributes ratings, TeamPositionType role, Occasion match)
    {
        (UserSide user, int length) = (match.User, match.Length);
        float usual = UsualRating + (user == UserSide.Opponents ? Handicap(match) : 0);
        float worth = user == UserSide.None ? WorthWithoutUser : 1;
        float easier = user == UserSide.Opponents && match.Hand == Hand.Strokes ? ForStrokes * Swing.In(length) : 0;
        float attack = (ratings.Attack - usual) * worth, midfield = (ratings.Midfield - usual) * worth;
        float defence = (ratings.Defense - usual - easier) * worth;
        float rating = role switch { TeamPositionType.Attacker => attack, TeamPositionType.Midfielder => midfield, _ => defence };
        float faster = user switch { UserSide.Own => UsersLead, UserSide.Opponents => OpponentsLead, _ => 0 };
        float aim = MathF.Max(SurestAim, 1 - attack * AimOfAPoint);
        var strength = new Strength
        {
            Handling = MathF.Max(LeastHandling, UsualHandling * (1 + rating * 0.02f)),
            Vision = UsualVision + midfield * VisionOfAPoint,
            PassSpread = Math.Clamp(UsualPassSpread - midfield * PassSpreadOfAPoint, 0, WidestPassSpread),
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
        // People need longer than a computer. Poor teams give them the most time and miss the most chances, so a beginner learns to win against them.
        return user != UserSide.Opponents ? strength : strength with
        {
            ForcedMarkingTimeout = Math.Clamp(PressUserAfter - defence * 0.15f, 0.3f, MostPatience),
            GraceForUser = Math.Clamp(TackleUserAfter - defence * 0.15f, 0.3f, MostGrace),
            Haste = Math.Clamp(UsualHaste - midfield * HasteOfAPoint, LeastHaste, MostHaste),
            Outwitted = Math.Clamp(UsuallyOutwitted - defence * OutwittedOfAPoint, LeastOutwitted, MostOutwitted),
            ShotSpread = MathF.Min(WidestSpread, strength.ShotSpread * Math.Max(1, 1.7f - attack * 0.1f)),
            Dawdling = Math.Clamp(UsualDawdling - midfield * DawdlingOfAPoint, 0.15f, 0.45f),
        };
    }

    /// <summary>Rating points by which the user's opponents play worse than they are rated.</summary>
    private static float Handicap(Occasion match)
    {
        float spared = SparedByALead * Math.Clamp(match.Lead, -ClearLead, ClearLead) + (match.Lead >= ClearLead ? SparedByAClearLead : 0);
        return match.Ease + Swing.In(match.Length) * (match.Form + Welcome + Awe * Math.Max(0, match.Worse) + spared);
    }
}
