using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Decides which shots a goalkeeper reaches. In a match it follows from what one sees: a shot beats him if it passes far from him and soon. One that
/// comes at him, or that he sees coming, does not. Only near the limit of his reach does chance decide, and there the skill of shooter and keeper
/// counts.
/// </summary>
internal sealed class ShotReading(NewPlayerController legs) : LegsPart(legs)
{
    // His reach in units.
    private const float ReachPerSecond = 9.3f; // of the ball's flight
    private const float SeesDirectionAfter = 0.38f; // seconds; from then on he also gains this much a second:
    private const float SureReachPerSecond = 6;

    // A ball farther away than both of these is only parried.
    private const float HoldsWithin = 6; // units
    private const float HoldsShare = 0.5f; // of his reach

    /// <summary>
    /// He always saves a shot that passes nearer than this (units), by its seconds of flight: nobody would believe such a goal. One from close by only
    /// has to miss his body.
    /// </summary>
    private static readonly Curve AlwaysSaved = new((0.1f, 1.4f), (0.3f, 3.2f), (0.55f, 4.4f));

    // Logarithms of odds.
    private const float PerUnit = 0.9f; // beyond his reach, or short of it
    private const float PerSkill = 1.4f; // for a whole unit by which the shooter is better than the keeper
    private const float MostForShooter = 0.6f; // a poor keeper makes no more of a difference

    private const float SoloCosts = 3; // skill that a shooter loses after a long dribble, because the keeper is ready for him
    private const float SkillTakes = 0.4f; // seconds of flight until a better keeper's skill counts in full

    /// <summary>
    /// Alone in front of the keeper: log odds of a goal by how far from him the shot passes. Shooting past him is the best of all chances. If the
    /// carrier only runs into him, it is about even.
    /// </summary>
    private static readonly Curve Duel = new((0.7f, -3), (1.4f, 0.2f), (2, 0.9f), (3, 1.5f));
    private const float EvenDuel = 1.35f; // units

    // Percent, of penalties and in lessons.
    private const int MaxBaseMissChance = 50, MaxBasicsShootoutMissChance = 65, HitChanceInLessons = 60, InsightInLessons = 35;
    private const float CorrectsWithin = 0.75f; // seconds: in a lesson he saves every shot that takes longer

    /// <summary>How much of his lapses remains, by the seconds of flight: he doesn't let in a long shot that he sees coming.</summary>
    private static readonly Curve LapsesLeft = new((0.4f, 1), (0.9f, 0.2f));

    /// <summary>How much better he is than an average keeper.</summary>
    private float insight;

    public void RaiseHitChance(float by) => insight += by;
    public float Lapses { get; set; } = 1;

    /// <summary>After some defeats the user meets goalkeepers who guess worse.</summary>
    private int Ease => Player.ParentTeam is { IsPlayerControlled: true } ? 0 : GameInfo.Instance.OpponentsEase;

    public (bool Miss, bool WrongWay) GuessPenalty()
    {
        int chance = Game is { IsPenaltyShootout: true } ? MaxBasicsShootoutMissChance + Ease : MaxBaseMissChance;
        bool miss = Random.Range(0, 100) < chance, wrongWay = Random.Range(0, 100) < chance;
        return Game is { IsPratciseShootoutTutorialAttack: true } ? (true, true) : (miss, wrongWay);
    }

    /// <summary>
    /// He only just gets there, so he can't hold the ball. Too many of these would turn one chance into five, by rebounds and corners.
    /// </summary>
    public static bool CanOnlyParry(float aside, float flight) => aside > MathF.Max(HoldsWithin, HoldsShare * ReachIn(flight));

    /// <param name="aside">Distance at which the ball passes him.</param>
    /// <param name="flight">Seconds from the kick until then.</param>
    public bool IsBeaten(float aside, float flight)
    {
        if (Game is { IsMatch: true } match)
            return match.State == GameState.Match && aside > AlwaysSaved.At(flight)
                && Happens(PerUnit * (aside - ReachIn(flight)) + SkillOdds(flight));
        return Game is null or { State: GameState.FreeKick } && flight < CorrectsWithin
            && Random.Range(0, 100) >= HitChanceInLessons + InsightInLessons * insight;
    }

    private static float ReachIn(float flight) =>
        ReachPerSecond * flight + SureReachPerSecond * MathF.Max(0, flight - SeesDirectionAfter);

    /// <summary>Seconds until a ball with this velocity has passed everybody who stands in its way and may block it.</summary>
    public float Hidden(Vector3 pace)
    {
        const float legReach = 1.8f, head = PitchMeasures.BodyHeight; // units
        const float past = 0.04f; // seconds
        Vector3 at = Ball!.Position, way = pace.Flat().Normalized();
        float speed = pace.Flat().Length(), toHim = Vector3.Dot((Position - at).Flat(), way), hidden = 0;
        foreach (Team? team in (ReadOnlySpan<Team?>)[Player.ParentTeam, Game?.OtherTeam(Player.ParentTeam!)])
            foreach (SoccerPlayer? man in team?.Players ?? [])
            {
                if (man is not { Type: FieldObjectType.FieldPlayer } || man == (Ball.Owner ?? Ball.PreviousOwner)) continue;
                Vector3 there = (man.Position - at).Flat();
                float along = Vector3.Dot(there, way), time = along / speed;
                float high = at.Y + (pace.Y + FootballMath.BallGravity.Y / 2 * time) * time;
                if (along > 0 && along < toHim && high < head && (there - way * along).Length() < legReach)
                    hidden = MathF.Max(hidden, time + past);
            }
        return hidden;
    }

    /// <summary>Whether he comes too late when he throws himself at the carrier's feet.</summary>
    public bool LosesDuel() => Game is { IsMatch: true } && Happens(Duel.At(EvenDuel) + (SkillDifference + MathF.Log(Lapses)) / 2);

    /// <summary>Whether a shot past him in that moment beats him.</summary>
    /// <param name="aside">Distance at which the ball passes him.</param>
    public bool LosesDuel(float aside, float flight) => Game is { IsMatch: true } && Happens(Duel.At(aside) + SkillOdds(flight));

    /// <summary>
    /// Shooter against keeper, for the time that the shot takes. The nearer it comes from, the less a good keeper's skill counts: he needs time to get
    /// down.
    /// </summary>
    private float SkillOdds(float flight)
    {
        float skill = SkillDifference;
        if (skill < 0) skill *= MathF.Min(1, flight / SkillTakes);
        if ((Ball?.Owner ?? Ball?.PreviousOwner) is SoccerPlayer shooter) skill += shooter.Composure;
        return skill + MathF.Log(Lapses) * LapsesLeft.At(flight);
    }

    /// <summary>Log odds from the skill of the shooter against that of the keeper.</summary>
    private float SkillDifference
    {
        get
        {
            float better = (Ball?.Owner ?? Ball?.PreviousOwner) is SoccerPlayer shooter ? shooter.Finishing - SoloCosts * shooter.Solo : 0;
            return MathF.Min(MostForShooter, PerSkill * (better - insight));
        }
    }

    private bool Happens(float logOdds) => Random.Value < 1 / (1 + MathF.Exp(-logOdds));
}
