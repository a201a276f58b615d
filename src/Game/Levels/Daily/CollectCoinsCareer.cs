using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Who collects more coins? The rival starts to run when the first one is taken. A new coin appears at once for each one taken.</summary>
internal sealed class CollectCoinsCareer : PieceRun
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "area", Numbers: "coins reach");

    private const float Apart = 10; // units from a new coin to both players and to other coins
    private const float RivalPace = 0.5f; // share of his speed
    private const float DuelFar = 20; // once the two are farther apart than this, the next coin lies halfway between them
    private const float FromMiddle = 27; // radius in which coins lie
    private const int Points = 100;
    private const int RivalWinsWith = 10; // coins
    private const int Tries = 60; // to find a good place

    private Coin[] coins = [];
    private Sparkles sparkles = null!;
    private Coin? wanted;
    private int rivalHas;

    private Vector3 Middle => Zone("area").Position;
    private SoccerPlayer Rival => Rivals[0];

    protected override bool StartsWithBall => false;
    protected override bool ClockRuns => Spent > 0;
    /// <summary>Both players count, so each number shows how many that player has.</summary>
    protected override string Told => $"{Spent}";

    protected override void Build()
    {
        base.Build();
        Ball.Object.SetActive(false);
        coins = [.. Enumerable.Range(0, (int)Number("coins")).Select(_ => Coin.Put(this, default))];
        sparkles = new Sparkles(Object);
        Rival.Controller.SetMaxSpeed(RivalPace);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        (wanted, rivalHas) = (null, 0);
        foreach (Coin coin in coins)
        {
            coin.InitCoin(Draw(coin));
            coin.BlockCoin = true;
        }
    }

    protected override void Begin()
    {
        foreach (Coin coin in coins) coin.BlockCoin = false;
    }

    protected override void Ended(bool won)
    {
        foreach (Coin coin in coins) coin.BlockCoin = true;
    }

    protected override void Tick(float dt)
    {
        if (Spent > 0)
        {
            wanted ??= Random.Pick(coins);
            Rival.MoveAndChangeState(wanted.Object.Position, allowSprint: false);
        }
        base.Tick(dt); // last, because it stops everybody when time is over
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (Coin.Of(zone) is not { BlockCoin: false } coin) return;
        Vector3 at = zone.Position;
        if (who == Me.Object)
        {
            sparkles.Burst(at + Vector3.UnitY);
            Got(at, Points, enough: 1);
        }
        else if (who == Rival.Object) RivalTakes(at);
        else return;
        coin.InitCoin(Next(coin));
        if (wanted == coin) wanted = null;
    }

    private void RivalTakes(Vector3 at)
    {
        rivalHas++;
        if (ChallengeType == LevelChallengeType.Score)
        {
            Lose(at);
            Success(HasMore);
            return;
        }
        Game.CreateScoreText(at, $"{rivalHas}", Bad);
        Game.Sound(SoundType.PratciseCheckpoint);
        if (rivalHas >= RivalWinsWith) Fail(Why.First);
    }

    // ---------------------------------------------------------------- where coins appear

    /// <summary>A single coin is placed so that the duel stays open: midway between the players, or where both have some way to go.</summary>
    private Vector3 Next(Coin coin)
    {
        if (coins.Length > 1) return Draw(coin);
        Vector3 me = Me.Position.Flat(), rival = Rival.Position.Flat();
        if (Vector3.Distance(me, rival) > DuelFar) return (me + rival) / 2;
        if (Meet(me, -Me.Object.Forward.Flat(), rival, -Rival.Object.Forward.Flat()) is { } behind
            && IsInside(behind) && Vector3.Distance(behind, rival) > Apart) return behind;
        Vector3 beyond = rival + (rival - me);
        return IsInside(beyond) && Vector3.Distance(beyond, rival) >= Apart ? beyond : Draw(coin);
    }

    private bool IsInside(Vector3 at) => Vector3.Distance(at, Middle) < FromMiddle;

    /// <summary>The point where two rays on the ground meet, or null if they don't.</summary>
    private static Vector3? Meet(Vector3 a, Vector3 wayA, Vector3 b, Vector3 wayB)
    {
        float cross = wayA.X * wayB.Z - wayA.Z * wayB.X;
        if (MathF.Abs(cross) < 0.01f) return null;
        Vector3 between = b - a;
        float alongA = (between.X * wayB.Z - between.Z * wayB.X) / cross, alongB = (between.X * wayA.Z - between.Z * wayA.X) / cross;
        return alongA > 0 && alongB > 0 ? a + wayA * alongA : null;
    }

    /// <summary>Far from both players and from other coins, or as far as possible.</summary>
    private Vector3 Draw(Coin coin)
    {
        float reach = Number("reach"), most = -1;
        Vector3 best = Middle;
        for (int i = 0; i < Tries && most < Apart; i++)
        {
            Vector3 at = Middle + new Vector3(Random.Range(-reach, reach), 0, Random.Range(-reach, reach));
            float free = MathF.Min(Vector3.Distance(at, Me.Position.Flat()), Vector3.Distance(at, Rival.Position.Flat()));
            foreach (Coin other in coins)
                if (other != coin) free = MathF.Min(free, Vector3.Distance(at, other.Object.Position));
            if (free > most) (best, most) = (at, free);
        }
        return best;
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone.Name != "area") return;
        if (who == Me.Object) Fail(zone, Why.Left);
        else if (who == Rival.Object) Success();
    }
}
