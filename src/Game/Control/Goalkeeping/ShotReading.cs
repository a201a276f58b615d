using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// How well a goalkeeper reads shots. In a match a shot beats him by the odds: how long it flies and how far from him it passes count
/// most, then how good shooter and keeper are. So nobody scores from far away because a keeper is poor.
/// </summary>
internal sealed class ShotReading(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>Logarithms of odds: of a shot that has just left and passes halfway to the post, and what each second of flight takes.</summary>
    private const float AtOnce = 1.2f, OfASecond = -4.8f;
    /// <summary>The same by how far from him it passes: he stands where it comes, or it goes into the corner.</summary>
    private static readonly Curve Aside = new((0.7f, -4), (1.4f, -2), (3.5f, 0), (7, 1.3f));
    /// <summary>What a whole unit of skill is worth of that, and the most that a poor keeper may add.</summary>
    private const float Skill = 1.4f, MostGift = 0.6f;
    /// <summary>How much better he is set for a man who came all the way alone: a pass before the shot catches him on the wrong foot.</summary>
    private const float ReadsSoloists = 0.8f;
    /// <summary>Part of what he is better that also counts where he has no time at all.</summary>
    private const float LeastSkill = 0.6f;
    /// <summary>
    /// Alone before him an attacker has the best of all chances, if he shoots past him; but whoever only runs up to him wins no more than half.
    /// </summary>
    private static readonly Curve Duel = new((0.7f, -3), (1.4f, 0.2f), (2, 0.9f), (3, 1.5f));
    private const float EvenDuel = 1.35f;

    // Percent, of penalties and in lessons.
    private const int MissChance = 50, MissChanceInShootout = 65, HitChanceInLessons = 60, InsightInLessons = 35;
    /// <summary>Seconds of flight in which he mends a mistake in a lesson: there it is enough to hit the goal.</summary>
    private const float MendsWithin = 0.75f;

    /// <summary>How much better he is than a usual keeper.</summary>
    private float insight;

    public void RaiseHitChance(float by) => insight += by;
    public float Lapses { get; set; } = 1;

    /// <summary>Whoever has lost a few times meets a keeper who guesses worse.</summary>
    private int Ease => Player.ParentTeam is { IsPlayerControlled: true } ? 0 : GameInfo.Instance.OpponentsEase;

    public (bool Miss, bool WrongWay) GuessPenalty()
    {
        int chance = Game is { IsPenaltyShootout: true } ? MissChanceInShootout + Ease : MissChance;
        bool miss = Random.Range(0, 100) < chance, wrongWay = Random.Range(0, 100) < chance;
        return Game is { IsPratciseShootoutTutorialAttack: true } ? (true, true) : (miss, wrongWay);
    }

    /// <param name="aside">How far from him it passes.</param>
    /// <param name="flight">Seconds from the kick until then.</param>
    public bool IsBeaten(float aside, float flight)
    {
        if (Game is { IsMatch: true } match)
            return match.State == GameState.Match && Happens(AtOnce + OfASecond * flight + Aside.At(aside) + GiftWithin(flight));
        return Game is null or { State: GameState.FreeKick } && flight < MendsWithin
            && Random.Range(0, 100) >= HitChanceInLessons + InsightInLessons * insight;
    }

    /// <summary>He has thrown himself at the carrier's feet; is he too late there?</summary>
    public bool LosesDuel() => Game is { IsMatch: true } && Happens(Duel.At(EvenDuel) + Gift / 2);

    /// <summary>And if the carrier shoots past him in that moment?</summary>
    /// <param name="aside">How far from him the ball passes.</param>
    public bool LosesDuel(float aside, float flight) => Game is { IsMatch: true } && Happens(Duel.At(aside) + GiftWithin(flight));

    /// <summary>The best keeper needs time to get down: what he is better than a shooter counts for less from near.</summary>
    private float GiftWithin(float flight)
    {
        const float tooSoon = 0.25f, enough = 0.6f; // seconds
        return Gift is < 0 and var lack ? lack * Mathx.Lerp(LeastSkill, 1, Mathx.InverseLerp(tooSoon, enough, flight)) : Gift;
    }

    /// <summary>Shooter and keeper measure themselves against each other.</summary>
    private float Gift
    {
        get
        {
            float better = (Ball?.Owner ?? Ball?.PreviousOwner) is SoccerPlayer shooter ? shooter.Finishing - ReadsSoloists * shooter.Solo : 0;
            return MathF.Min(MostGift, Skill * (better - insight)) + MathF.Log(Lapses);
        }
    }

    private bool Happens(float logOdds) => Random.Value < 1 / (1 + MathF.Exp(-logOdds));
}
