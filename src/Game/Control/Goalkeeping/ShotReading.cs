using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// What a goalkeeper reaches. In a match it is what one sees: a shot that passes far from him, and soon, beats him; one at him, or one that
/// he sees come, does not. Only about the edge of his reach it hangs in the balance, and how good shooter and keeper are counts there.
/// </summary>
internal sealed class ShotReading(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>Units: what his arms and legs cover where he stands, and what he gains for each second in which he sees the ball come.</summary>
    private const float Covers = 2.7f, Gains = 4.5f;
    /// <summary>Seconds after which he is sure where it goes, and what he gains besides for each second from then on.</summary>
    private const float IsSure = 0.38f, GainsSurely = 12;
    /// <summary>The part of all that which he reaches with both hands, and the units in which he always gets both of them behind the ball.</summary>
    private const float Easily = 0.5f, SureHands = 6;
    /// <summary>Logarithm of odds for each unit beyond his reach or short of it: a corner that is hit well is the answer to him.</summary>
    private const float Sharp = 0.41f;
    /// <summary>
    /// Seconds of flight, and units: what passes nearer then comes at him, and he has it. Nobody would believe such a goal, the less the longer he
    /// sees it come.
    /// </summary>
    private static readonly Curve AtHim = new((0.2f, 3.6f), (0.55f, 6.5f));
    /// <summary>What a whole unit of skill is worth of that, and the most that a poor keeper may add.</summary>
    private const float Skill = 1.4f, MostGift = 0.6f;
    /// <summary>How much better he is set for a man who came all the way alone: a pass before the shot catches him on the wrong foot.</summary>
    private const float ReadsSoloists = 1.2f;
    /// <summary>Part of what he is better that also counts where he has no time at all.</summary>
    private const float LeastSkill = 0.6f;
    /// <summary>
    /// Alone before him an attacker has the best of all chances, if he shoots past him; but whoever only runs up to him wins no more than half.
    /// </summary>
    private static readonly Curve Duel = new((0.7f, -3), (1.4f, 0.2f), (2, 0.9f), (3, 1.5f));
    private const float EvenDuel = 1.35f;

    // Percent, of penalties and in lessons.
    private const int MaxBaseMissChance = 50, MaxBasicsShootoutMissChance = 65, HitChanceInLessons = 60, InsightInLessons = 35;
    /// <summary>Seconds of flight in which he mends a mistake in a lesson: there it is enough to hit the goal.</summary>
    private const float MendsWithin = 0.75f;

    /// <summary>Seconds of flight, and what is left of his lapses then: a shot from far away nobody lets in who sees it come.</summary>
    private static readonly Curve Slips = new((0.4f, 1), (0.9f, 0.2f));

    /// <summary>How much better he is than a usual keeper.</summary>
    private float insight;

    public void RaiseHitChance(float by) => insight += by;
    public float Lapses { get; set; } = 1;

    /// <summary>Whoever has lost a few times meets a keeper who guesses worse.</summary>
    private int Ease => Player.ParentTeam is { IsPlayerControlled: true } ? 0 : GameInfo.Instance.OpponentsEase;

    public (bool Miss, bool WrongWay) GuessPenalty()
    {
        int chance = Game is { IsPenaltyShootout: true } ? MaxBasicsShootoutMissChance + Ease : MaxBaseMissChance;
        bool miss = Random.Range(0, 100) < chance, wrongWay = Random.Range(0, 100) < chance;
        return Game is { IsPratciseShootoutTutorialAttack: true } ? (true, true) : (miss, wrongWay);
    }

    /// <summary>He only just gets there: he turns it aside and does not hold it. Too many of those make one chance into five, by rebounds and corners.</summary>
    public static bool CanOnlyParry(float aside, float flight) => aside > MathF.Max(SureHands, Easily * ReachIn(flight));

    /// <param name="aside">How far from him it passes.</param>
    /// <param name="flight">Seconds from the kick until then.</param>
    public bool IsBeaten(float aside, float flight)
    {
        if (Game is { IsMatch: true } match)
            return match.State == GameState.Match && aside > AtHim.At(flight) && Happens(Sharp * (aside - ReachIn(flight)) + GiftWithin(flight));
        return Game is null or { State: GameState.FreeKick } && flight < MendsWithin
            && Random.Range(0, 100) >= HitChanceInLessons + InsightInLessons * insight;
    }

    private static float ReachIn(float flight) => Covers + Gains * flight + GainsSurely * MathF.Max(0, flight - IsSure);

    /// <summary>Seconds until the ball has passed whoever stands in its way, or is stopped there.</summary>
    public float Hidden
    {
        get
        {
            const float leg = 1.8f, past = 0.04f, head = PitchMeasures.BodyHeight; // units, seconds, units
            Vector3 at = Ball!.Position, pace = Ball.Movement.Body.Velocity, way = pace.Flat().Normalized();
            float speed = pace.Flat().Length(), toHim = Vector3.Dot((Position - at).Flat(), way), hidden = 0;
            foreach (Team? team in (ReadOnlySpan<Team?>)[Player.ParentTeam, Game?.OtherTeam(Player.ParentTeam!)])
                foreach (SoccerPlayer? man in team?.Players ?? [])
                {
                    if (man is not { Type: FieldObjectType.FieldPlayer } || man == Ball.PreviousOwner) continue;
                    Vector3 there = (man.Position - at).Flat();
                    float along = Vector3.Dot(there, way), time = along / speed;
                    float high = at.Y + (pace.Y + FootballMath.BallGravity.Y / 2 * time) * time;
                    if (along > 0 && along < toHim && high < head && (there - way * along).Length() < leg) hidden = MathF.Max(hidden, time + past);
                }
            return hidden;
        }
    }

    /// <summary>He has thrown himself at the carrier's feet; is he too late there?</summary>
    public bool LosesDuel() => Game is { IsMatch: true } && Happens(Duel.At(EvenDuel) + (Gift + MathF.Log(Lapses)) / 2);

    /// <summary>And if the carrier shoots past him in that moment?</summary>
    /// <param name="aside">How far from him the ball passes.</param>
    public bool LosesDuel(float aside, float flight) => Game is { IsMatch: true } && Happens(Duel.At(aside) + GiftWithin(flight));

    /// <summary>The best keeper needs time to get down: what he is better than a shooter counts for less from near.</summary>
    private float GiftWithin(float flight)
    {
        const float tooSoon = 0.25f, enough = 0.6f; // seconds
        float skill = Gift;
        if (skill < 0) skill *= Mathx.Lerp(LeastSkill, 1, Mathx.InverseLerp(tooSoon, enough, flight));
        return skill + MathF.Log(Lapses) * Slips.At(flight);
    }

    /// <summary>Shooter and keeper measure themselves against each other.</summary>
    private float Gift
    {
        get
        {
            float better = (Ball?.Owner ?? Ball?.PreviousOwner) is SoccerPlayer shooter ? shooter.Finishing - ReadsSoloists * shooter.Solo : 0;
            return MathF.Min(MostGift, Skill * (better - insight));
        }
    }

    private bool Happens(float logOdds) => Random.Value < 1 / (1 + MathF.Exp(-logOdds));
}
