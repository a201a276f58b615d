using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A path of tiles over lava. Only the next two rise out of it, and behind the player they sink again, one by one.</summary>
internal sealed class FloorIsLava : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start lava path1:3 path2:3 path3:3", Numbers: "tile length width");

    private const float FirstStays = 5; // seconds before the first tile sinks
    private const float NextStays = 1.1f; // seconds for each of the others
    /// <summary>How far beyond the edge a foot still holds.</summary>
    private const float Toe = 0.7f;
    private const float ToyTile = 7.5f;

    private Tile[] path = [];
    private Tile under = null!;
    private Material ring = null!;
    private SceneObject clock = null!;
    private int next, sinking;
    private float left, whole;

    /// <summary>Picks the path, which stays the same as long as the level runs.</summary>
    protected override void Build()
    {
        World.First<StadiumScenery>()?.FadeLines(0); // the lines would shine through the lava
        Object.AddChild("lava", Spot("lava").At).Add(new LavaPool { Size = new Vector2(Number("length"), Number("width")) });
        float size = Number("tile");
        LevelPlace[] spots = Spots($"path{Random.Range(1, 4)}");
        path = [.. spots.Select(spot => new Tile(Object, spot.At, size))];
        clock = Object.AddChild("clock");
        ring = GroundMarks.Countdown(clock, default, size * 0.85f, 1);
        Toys.Put(Object, "finish-post", path[^1].At + new Vector3(0, 0, size * 0.36f), solid: false);
    }

    protected override void Place(bool first)
    {
        (next, sinking, under) = (1, 0, path[0]);
        left = whole = FirstStays;
        for (int i = 0; i < path.Length; i++)
        {
            path[i].Look(i == 1 ? "tile-next" : "tile");
            path[i].Rise(i <= 2);
            path[i].Grow(1); // so that nothing moves yet
        }
        Me.SetPosition(under.At, useDefaultY: true);
        Me.Controller.LookAt(path[1].At);
        MoveClock();
    }

    protected override void Tick(float dt)
    {
        foreach (Tile tile in path) tile.Grow(dt);
        CheckpointsEnd(dt);
        Tile? feet = TileBelow(Me.Position);
        if (feet is { IsSunk: true }) Fail(Why.Sank);
        else if (feet == null || TileBelow(Ball.Position) == null) Fail(Why.Lava);
        else if (feet != under) StepOn(feet);
    }

    /// <summary>Where two tiles meet, the one that still holds counts, so that a sunken neighbour doesn't cost the next tile or the last.</summary>
    private Tile? TileBelow(Vector3 point) => path.Where(t => t.Beside(point) < Toe).MinBy(t => (t.IsSunk, t.Beside(point)));

    /// <summary>Tiles that he has missed must still be stepped on.</summary>
    private void StepOn(Tile tile)
    {
        under = tile;
        if (tile != path[next]) return;
        if (++next == path.Length)
        {
            Success();
            return;
        }
        Game.Sound(SoundType.PratciseCheckpoint);
        tile.Look("tile");
        path[next].Look("tile-next");
        if (next + 1 < path.Length) path[next + 1].Rise(true);
    }

    /// <summary>The tiles sink behind him, one by one.</summary>
    private void CheckpointsEnd(float dt)
    {
        left -= dt;
        if (left <= 0 && sinking < path.Length)
        {
            path[sinking++].Sink();
            left = whole = NextStays;
            MoveClock();
        }
        float share = Mathx.Clamp01(left / whole);
        ring.Values["_Share"] = new Vector4(share);
        ring.Colour = new Colour(1, share, share);
    }

    private void MoveClock()
    {
        clock.SetActive(sinking < path.Length);
        if (sinking >= path.Length) return;
        clock.Position = path[sinking].At;
        path[sinking].Look("tile-hot");
    }

    private sealed class Tile
    {
        private const float Rising = 5;

        private readonly SceneObject top;
        private readonly float size;
        private float grown;

        public Tile(SceneObject parent, Vector3 at, float size)
        {
            this.size = size;
            top = Toys.Put(parent, "tile", at, solid: false);
        }

        public Vector3 At => top.Position;
        public bool IsSunk { get; private set; }

        /// <summary>How far a point is beyond its edge. Negative: on the tile.</summary>
        public float Beside(Vector3 point)
        {
            Vector3 off = Vector3.Abs(point - At);
            return top.ActiveSelf ? MathF.Max(off.X, off.Z) - size / 2 : float.PositiveInfinity;
        }

        public void Look(string look)
        {
            Toys.Recolour(top, look);
            top.Name = look;
        }

        /// <param name="there">False hides it below the lava.</param>
        public void Rise(bool there)
        {
            (IsSunk, grown) = (false, 0);
            top.SetActive(there);
            Grow(0);
        }

        public void Sink()
        {
            IsSunk = true;
            Look("tile-sunk");
        }

        public void Grow(float dt)
        {
            grown = MathF.Min(1, grown + dt * Rising);
            float scale = size / ToyTile * (0.6f + 0.4f * MathF.Sin(grown * MathF.PI / 2));
            top.LocalScale = new Vector3(scale, 1, scale);
        }
    }
}
