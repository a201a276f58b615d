/*
 * Builds a coin, or a ghost of one, and animates it. Put hangs a zone and this component on one
 * object, with disc and light as children, and InitCoin then sets the starting state. The coin
 * stays still until BlockCoin is cleared. Take starts a short pop that ends by switching the
 * object off, and InitCoin can switch it on again elsewhere.
 */
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Turns and bobs above its light on the grass until somebody takes it.</summary>
internal sealed class Coin : Component
{
    public const string Name = "coin";

    private const float Reach = 3.6f;
    private const float Lowest = 1.5f; // coins float between these heights
    private const float Highest = 2.5f;
    private const float Pop = 0.18f; // seconds that a coin takes to vanish

    private SceneObject disc = null!, light = null!;
    /// <summary>
    /// speed is in units per second, spin in degrees per second. popped counts down the seconds
    /// left of the pop, and 0 means no pop is running.
    /// </summary>
    private float speed, spin, popped;
    private bool rises;

    public PratciseCheckpoint Zone { get; private init; } = null!;
    /// <summary>It neither moves nor counts.</summary>
    public bool BlockCoin { get; set; } = true;

    /// <param name="ghost">It only shows where the next coin will be.</param>
    public static Coin Put(PratciseData level, Vector3 at, bool ghost = false)
    {
        SceneObject place = level.Object.AddChild(Name, at);
        var zone = place.Add(new PratciseCheckpoint
        {
            Parent = level, Name = Name, IntData = ghost ? 0 : 1, Size = new Vector2(Reach), Unseen = true,
        });
        var coin = place.Add(new Coin { Zone = zone });
        coin.disc = ghost ? Toys.PutGhost(place, Name, default) : Toys.Put(place, Name, default, solid: false);
        coin.light = place.AddChild("light");
        GroundMarks.Halo(coin.light, default, 8, (ghost ? GroundPictures.Aqua : GroundPictures.Sun).Fade(ghost ? 0.35f : 1), lies: true);
        // InitCoin skips Unmark when IntData is 0, so a ghost's zone stays marked even when it is
        // placed again.
        if (ghost) zone.Mark();
        coin.InitCoin(at);
        return coin;
    }

    public static Coin? Of(PratciseCheckpoint zone) => zone.Get<Coin>();

    public void InitCoin(Vector3 at)
    {
        Object.Position = at;
        Object.SetActive(true);
        (rises, speed, spin, popped) = (Random.Range(0, 2) == 0, Random.Range(1f, 1.25f), Random.Range(75f, 120f), 0);
        disc.LocalPosition = new Vector3(0, Random.Range(Lowest, Highest), 0);
        disc.LocalRotation = Mathx.Turn(Random.Range(-180f, 180f));
        disc.LocalScale = light.LocalScale = Vector3.One;
        if (Zone.IntData != 0) Zone.Unmark();
    }

    /// <param name="strength">Visibility of a ghost, 0 to 1.</param>
    public void Fade(float strength)
    {
        Toys.FadeGhost(disc, strength);
        // FadeGhost gets just the disc, so the light is switched off once the ghost is nearly
        // invisible.
        light.SetActive(strength > 0.1f);
    }

    /// <summary>It was taken: it jumps up and disappears.</summary>
    public void Take()
    {
        Zone.Mark();
        popped = Pop;
    }

    protected override void Update()
    {
        float dt = Time.DeltaTime;
        // Comes before the BlockCoin test, so a coin taken while blocked still finishes its pop.
        if (popped > 0)
        {
            popped -= dt;
            float left = Mathx.Clamp01(popped / Pop);
            disc.LocalPosition += new Vector3(0, 14 * dt, 0);
            disc.LocalScale = new Vector3(left);
            // The light spreads as it shrinks: at left = 0.5 it is 0.75 wide, but the disc is 0.5.
            light.LocalScale = new Vector3(2 - left, 1, 2 - left) * left;
            if (popped <= 0) Object.SetActive(false);
            return;
        }
        if (BlockCoin) return;
        disc.LocalRotation = Mathx.Turn(spin * dt) * disc.LocalRotation;
        float y = disc.LocalPosition.Y + (rises ? speed : -speed) * dt;
        // Tests y before it is clamped: 2.51 while rising turns the coin downwards, and the next
        // line puts it at 2.5.
        if (y > Highest || y < Lowest) rises = y < Lowest;
        disc.LocalPosition = new Vector3(0, Math.Clamp(y, Lowest, Highest), 0);
    }
}
