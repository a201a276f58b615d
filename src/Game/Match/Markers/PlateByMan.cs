using Corvane.Dravolin.Pitch;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>A plate that follows a player, above his head or at his feet, and avoids hiding others.</summary>
internal abstract class PlateByMan : Widget
{
    private const float OverHead = 0.3f; // above his hair, in world units
    private const float OutsideMargin = 0.02f; // the plate disappears when he is this far outside, as a share of the picture
    private const float MostHidden = 0.12f; // how much of other players the plate may hide; see Behind

    // Distances in canvas units.
    private const float AbovePointer = 50; // the pointer hangs over his head
    private const float BelowFeet = 48;
    private const float Margin = 20; // to the edge of the picture
    private const float LargestPlayer = 400; // a player who appears taller than this, as at a throw-in, needs no plate: his name is on his shirt
    // Kept free between the plate and its player, and on the other side of the plate, where another player would seem to own it.
    private const float Between = 72;
    private const float Beside = 24;

    // Seconds.
    private const float FadeTime = 0.15f;
    private const float CheckInterval = 0.1f; // between two checks of what is in the way
    private const float Foresight = 0.3f; // how far ahead a check looks
    private const float ForesightBeforeShowing = 0.8f; // the same before the plate appears
    private const float ReturnDelay = 0.6f; // the plate comes back after nobody has been in its way for so long
    private const float SteeredFor = 1.1f; // before it names a new player, who may pass the ball on at once
    private const float ReadingTime = 0.9f; // a new plate stays so long to be read,
    private const float MostHiddenWhileReading = 0.3f; // even if it then hides this much of other players

    private BallOwner? named;
    /// <summary>The two possible positions of the plate's upper left corner in this picture.</summary>
    private Vector2 overHead, atFeet;
    /// <summary>The plate is at the player's feet, because boards, a goal or people beside the pitch are behind his head.</summary>
    private bool isAtFeet;
    /// <summary>For a plate that must always be readable: the chosen place.</summary>
    private int chosen;
    /// <summary>Its current offset from the place over the head, also while it moves.</summary>
    private Vector2 moved;
    /// <summary>Somebody is in the way, or was a moment ago.</summary>
    private bool isAway;
    /// <summary>Seconds since the last check.</summary>
    private float sinceLook;
    /// <summary>Seconds since anything was in the way.</summary>
    private float freeFor;
    /// <summary>Seconds since the plate appeared.</summary>
    private float readFor;
    private float shown;

    protected PlateByMan() => (Left, Top) = (0, 0);

    /// <summary>The plate has just appeared.</summary>
    private bool IsBeingRead => Visible && readFor is > 0 and < ReadingTime;

    public bool Names(BallOwner player) => Visible && ReferenceEquals(named, player);

    /// <summary>Call this first in each frame. Finds the player in the picture.</summary>
    public void StandBy(World world, BallOwner? player)
    {
        if (player is null || player.Destroyed || world.Stage.Camera is not { } camera) return;
        Vector3 feet = player.Controller.Indicators?.Object.Position ?? player.Position;
        float head = player.Controller.Indicators is { } marks ? marks.Top.Position.Y - feet.Y : PitchMeasures.SeenHeight; // he may be lying on the ground
        Vector3 seen = camera.WorldToViewport(feet + new Vector3(0, head + OverHead, 0));
        var at = new Vector2(seen.X, seen.Y);
        Vector2 half = Frame.Size / 2;
        overHead = Whole(world, world.Ui.FromViewport(seen) - half - new Vector2(0, AbovePointer));
        atFeet = Whole(world, world.Ui.FromViewport(camera.WorldToViewport(feet)) - half + new Vector2(0, BelowFeet));
        Offset = isAtFeet ? atFeet : overHead;
        float beyond = Vector2.Distance(at, Vector2.Clamp(at, Vector2.Zero, Vector2.One));
        Alpha = seen.Z > 0 && beyond < OutsideMargin ? 1 : 0;
    }

    /// <summary>Call this last in each frame. Until then, Alpha only says whether the plate should be visible; this fades it in or out.</summary>
    public void Settle(float dt) => Alpha = shown = Mathx.MoveTowards(shown, Alpha > 0 ? 1 : 0, dt / FadeTime);

    public void VanishAtOnce() => Alpha = shown = 0;

    /// <summary>Treats the next player as new, and looks for a free place again.</summary>
    public void Forget() => named = null;

    /// <summary>Keeps the whole plate inside the picture, at whole units, so that its letters don't tremble.</summary>
    private Vector2 Whole(World world, Vector2 at)
    {
        Vector2 last = Vector2.Max(new(Margin), world.Ui.Size - Frame.Size - new Vector2(Margin));
        at = Vector2.Clamp(at, new(Margin), last);
        return new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
    }

    // ---------------------------------------------------------------- avoiding other players

    /// <summary>
    /// For a plate that may disappear for a moment: it does so while it would cover somebody, and before it changes its place. It disappears at once,
    /// because a faint plate looks like a smudge.
    /// </summary>
    public void MakeWay(World world, BallOwner? player)
    {
        if (player is null || player.Destroyed || !Visible) return;
        float dt = world.Time.DeltaTime;
        bool isNew = player != named;
        sinceLook += dt;
        freeFor += dt;
        if (isNew || sinceLook > CheckInterval)
        {
            sinceLook = 0;
            bool belongsAtFeet = !Behind.IsLawn(world, PlaceAt(feet: false));
            if (isNew || isAway) isAtFeet = belongsAtFeet;
            Offset = isAtFeet ? atFeet : overHead;
            Rect reach = ReachAt(isAtFeet);
            float hides = Behind.Men(world, reach, player) + Behind.Men(world, reach, player, Foresight);
            if (freeFor < ReturnDelay || isNew) hides += Behind.Men(world, reach, player, ForesightBeforeShowing); // or it would only flash up
            float mayHide = IsBeingRead ? MostHiddenWhileReading : MostHidden;
            if ((belongsAtFeet != isAtFeet && !IsBeingRead) || IsTaken(world, PlaceAt(isAtFeet)) || hides > mayHide) freeFor = 0;
            else if (isNew) freeFor = ReturnDelay - SteeredFor;
        }
        isAway = freeFor < ReturnDelay;
        named = player;
        if (isAway) Alpha = 0;
        if (atFeet.Y - overHead.Y > LargestPlayer) VanishAtOnce();
        readFor = Alpha > 0 && !isNew ? readFor + dt : 0;
    }

    /// <summary>For a plate that must always be readable: it moves to where it hides nobody, and where no other player seems to own it.</summary>
    public void KeepClear(World world, BallOwner player)
    {
        // A plate that jumps is hard to follow.
        const float stays = 0.8f; // seconds for which another place must have been better
        const float pace = 10; // how quickly it moves there
        Vector2 middle = (overHead + atFeet + new Vector2(0, AbovePointer - BelowFeet)) / 2, aside = new(Frame.Width / 2 + Between, 0);
        ReadOnlySpan<Vector2> places = [overHead, atFeet, Whole(world, middle - aside), Whole(world, middle + aside)];
        bool isNew = player != named;
        if (isNew) (named, chosen) = (player, 0);
        int best = chosen;
        foreach (int next in (ReadOnlySpan<int>)[0, 1, 2, 3])
            if (OthersAt(places[next]) + MostHidden < OthersAt(places[best])) best = next;
        freeFor = best == chosen ? 0 : freeFor + world.Time.DeltaTime;
        if (isNew || freeFor > stays) (chosen, freeFor) = (best, 0);
        Vector2 still = places[chosen] - overHead;
        moved = isNew ? still : Vector2.Lerp(moved, still, 1 - MathF.Exp(-world.Time.DeltaTime * pace));
        Vector2 at = overHead + moved;
        Offset = new Vector2(MathF.Round(at.X), MathF.Round(at.Y));

        float OthersAt(Vector2 place)
        {
            Rect reach = new Rect(place.X, place.Y, Frame.Width, Frame.Height).Grow(Beside);
            return Behind.Men(world, reach, player) + Behind.Men(world, reach, player, Foresight);
        }
    }

    private Rect PlaceAt(bool feet) => new((feet ? atFeet : overHead).X, (feet ? atFeet : overHead).Y, Frame.Width, Frame.Height);

    /// <summary>The plate's place with the free space above and below it.</summary>
    private Rect ReachAt(bool feet)
    {
        Rect place = PlaceAt(feet);
        float above = feet ? Between : Beside;
        return place with { Y = place.Y - above, Height = place.Height + (feet ? above : above + Between) };
    }

    /// <summary>True if the place is covered by score, clock and pause at the top, or by hints at the bottom.</summary>
    private static bool IsTaken(World world, Rect ground) =>
        ground.Bottom > world.Ui.Size.Y - HudReach.FromBottom || HudReach.Covers(ground, world.Ui.Size);
}
