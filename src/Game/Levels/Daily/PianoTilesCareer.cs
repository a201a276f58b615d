using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>
/// Red tiles come in pairs along six lanes, like the keys of a piano: never side by side, and never twice in a row on the same lane.
/// </summary>
internal sealed class PianoTilesCareer : CourseRun
{
    public static readonly Needs Needs = new(Places: "start", Zones: "finish", Numbers: "speed");

    private const int Lanes = 6;
    private const int Most = 18; // tiles at a time
    private const int FirstPairs = 4; // pairs of tiles that lie there at the start
    private const float Lane = 7.5f; // width
    private const float Enter = 65; // X where tiles appear; they leave at the other end
    private const float Apart = 20; // units from pair to pair
    private const float FirstX = -15;
    private const float Ahead = 5; // arrows announce tiles this far beyond the end of the lanes
    /// <summary>A player who has come this far would meet another pair before he sees it.</summary>
    private const float LastSeen = 42;

    private readonly RedTile[] tiles = new RedTile[Most];
    private readonly GroundArrow[] markers = new GroundArrow[2];
    /// <summary>After so many pairs without a tile a lane gets one, so that nobody can simply run straight on.</summary>
    private const int LongestFree = 3;

    /// <summary>For each lane, the number of pairs since its last tile.</summary>
    private readonly int[] free = new int[Lanes];
    private (int A, int B) next;
    private float newest;

    protected override int StartScore => 1000;
    protected override bool IsLost => base.IsLost || (ChallengeType == LevelChallengeType.Score && Book.Score <= 0);

    private static float ZOf(int lane) => (lane - (Lanes - 1) / 2f) * Lane;

    protected override void Build()
    {
        base.Build();
        for (int i = 0; i < Most; i++) tiles[i] = new RedTile(this, Lane);
        for (int i = 0; i < markers.Length; i++) markers[i] = Arrow(new Vector3(Enter + Ahead, 0, 0), new Vector3(Enter, 0, 0));
        for (int i = 0; i <= Lanes; i++)
        {
            Vector3 left = new(-Enter, 0, ZOf(i) - Lane / 2), right = left with { X = Enter };
            if (i is 0 or Lanes) GroundMarks.Border(Object, left, right);
            else GroundMarks.Lane(Object, left, right);
        }
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        foreach (RedTile tile in tiles) tile.Leave();
        Array.Clear(free);
        DrawNext((-1, -1));
        for (int i = 0; i < FirstPairs; i++) SpawnCheckpoint(FirstX + i * Apart);
    }

    protected override void Tick(float dt)
    {
        float way = Number("speed") * dt;
        newest -= way;
        foreach (RedTile tile in tiles)
        {
            if (!tile.IsOut) continue;
            tile.Move(way);
            if (tile.X < -Enter) tile.Leave();
        }
        if (newest < Enter - Apart && Me.Position.X < LastSeen) SpawnCheckpoint(Enter);
        base.Tick(dt);
    }

    /// <summary>Sends off the next pair of tiles from here.</summary>
    private void SpawnCheckpoint(float x)
    {
        newest = x;
        Put(next.A);
        Put(next.B);
        DrawNext(next);
        markers[0].Object.Position = markers[0].Object.Position with { Z = ZOf(next.A) };
        markers[1].Object.Position = markers[1].Object.Position with { Z = ZOf(next.B) };

        void Put(int lane) => Array.Find(tiles, t => !t.IsOut)?.Enter(new Vector3(x, 0, ZOf(lane)), Foul);
    }

    private void DrawNext((int A, int B) last)
    {
        int a = Array.IndexOf(free, free.Max());
        if (free[a] < LongestFree)
            do a = Random.Range(0, Lanes); while (a == last.A || a == last.B);
        next = (a, Draw(a, last.A, last.B));
        for (int lane = 0; lane < Lanes; lane++) free[lane] = lane == next.A || lane == next.B ? 0 : free[lane] + 1;
    }

    /// <summary>Not next to the first tile, and not a lane of the last pair. With six lanes there is always one.</summary>
    private int Draw(int other, int usedA, int usedB)
    {
        int lane;
        do lane = Random.Range(0, Lanes); while (Math.Abs(lane - other) < 2 || lane == usedA || lane == usedB);
        return lane;
    }

    protected override void Touched(PratciseCheckpoint zone) => Array.Find(tiles, t => t.Zone == zone)?.Fade();
}
