using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Which players may mark an opponent, and which opponents are marked. Both lists are in the order in which they are considered.</summary>
internal sealed class MarkingOrder(AiTestTeam team) : TeamThought(team)
{
    /// <summary>The rank of each player in the list that is being sorted. The lowest comes first.</summary>
    private float[] ranks = [];

    public AiTestPlayer[] Markers { get; private set; } = [];
    public AiTestPlayer[] Enemies { get; private set; } = [];

    /// <summary>Collects the players on the pitch. Called whenever play starts.</summary>
    public void PopulatePlayersList()
    {
        Markers = [.. Men.Where(p => p.Type != FieldObjectType.Goalkeeper)];
        Enemies = Opponents == null ? [] : [.. Opponents.Men];
        ranks = new float[Math.Max(Markers.Length, Enemies.Length)];
    }

    /// <summary>The carrier first, then by threat, then by closeness to their own goal. Goalkeepers last.</summary>
    public void SortByThreat()
    {
        float goal = Opponents!.BrankaPosition.X;
        for (int i = 0; i < Enemies.Length; i++)
        {
            AiTestPlayer e = Enemies[i];
            ranks[i] = e.HasBall ? -1e6f : e.Type == FieldObjectType.Goalkeeper ? 1e6f : -1000 * e.Threat + Math.Abs(goal - e.Spot.X);
        }
        Sort(Enemies);
    }

    /// <summary>The lowest cost first, then attackers, then players who already have an opponent.</summary>
    public void SortByCost(AiTestPlayer enemy)
    {
        for (int i = 0; i < Markers.Length; i++)
        {
            AiTestPlayer p = Markers[i];
            ranks[i] = !p.MarkingReset ? 1e9f : p.PositionType == TeamPositionType.Attacker ? 1e8f
                : WrongSide(p, enemy) * Distance(p, enemy.Spot, enemy);
        }
        Sort(Markers);
    }

    /// <summary>Sorts by <see cref="ranks"/> and keeps the order of equals, so the result is the same on every machine. Allocates nothing.</summary>
    private void Sort(AiTestPlayer[] list)
    {
        for (int i = 1; i < list.Length; i++)
        {
            (AiTestPlayer p, float rank) = (list[i], ranks[i]);
            int k = i;
            for (; k > 0 && ranks[k - 1] > rank; k--) (list[k], ranks[k]) = (list[k - 1], ranks[k - 1]);
            (list[k], ranks[k]) = (p, rank);
        }
    }

    // ---------------------------------------------------------------- what it costs

    /// <summary>Lower is better: the squared distance, and more for a player on the wrong side of the opponent.</summary>
    public static float Cost(AiTestPlayer player, AiTestPlayer enemy) =>
        WrongSide(player, enemy) * Vector3.DistanceSquared(player.Spot, enemy.Spot);

    /// <summary>From 1, between the opponent and our goal, to 2.5 on his other side.</summary>
    private static float WrongSide(AiTestPlayer player, AiTestPlayer enemy)
    {
        Vector3 fromGoal = (enemy.Spot - player.AiParentTeam!.BrankaPosition).Normalized(), toPlayer = (player.Spot - enemy.Spot).Normalized();
        return 1 + 1.5f * Mathx.Clamp01((Vector3.Dot(fromGoal, toPlayer) + 1) / 2);
    }

    /// <summary>Squared. Counts as farther for a player who would leave a more dangerous opponent or the back line.</summary>
    /// <param name="enemy">The opponent he would go for.</param>
    public float Distance(AiTestPlayer p, Vector3 place, AiTestPlayer enemy)
    {
        const float aStepOut = 14; // units
        const float counts = 3; // factor on the squared distance
        bool leavesHim = p.MarkedPlayer is { HasBall: false } his && his != enemy && Team.FromOwnLine(his.Spot) < Team.FromOwnLine(Ball!.Position);
        bool leavesLine = p.PositionType == TeamPositionType.Defender && Team.FromOwnLine(place) > Team.BackLine + aStepOut;
        return Vector3.DistanceSquared(p.Spot, place) * (leavesHim || leavesLine ? counts : 1);
    }
}
