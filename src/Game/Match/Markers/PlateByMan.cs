using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>A plate that goes with a man in the picture, over his head or at his feet, and takes care to hide nobody else.</summary>
internal abstract class PlateByMan : Widget
{
    /// <summary>Units in the world, above his hair.</summary>
    private const float OverHead = 0.3f;
    /// <summary>A man so far beyond the edge, as a share of the picture, has left it, and his plate goes.</summary>
    private const float Gone = 0.02f;
    /// <summary>The plate may hide so much of other men; see <see cref="Behind"/>.</summary>
    private const float Hardly = 0.12f;

    // Canvas units.
    /// <summary>Above the pointer that hangs over his head; below his feet; and to the edge of the picture.</summary>
    private const float AbovePointer = 50, BelowFeet = 48, Margin = 20;
    /// <summary>From over his head to his feet: who fills the picture, as at a throw-in, bears his name on his shirt.</summary>
    private const float Large = 400;
    /// <summary>Kept free between the plate and its own man, and on its other side: whoever stood there would seem to bear the name.</summary>
    private const float Between = 72, Beside = 24;
    /// <summary>The hints at the foot of the picture reach so high.</summary>
    private const float HintsReach = Theme.MarginBottom + 96;

    // Seconds.
    private const float Fades = 0.15f;
    /// <summary>Between two looks at what is in the way; and how far ahead these look while the plate is there, and before it comes.</summary>
    private const float Thinks = 0.1f, Foresight = 0.3f, Far = 0.8f;
    /// <summary>The plate comes back when nobody has been in its way for so long.</summary>
    private const float Patience = 0.6f;
    /// <summary>It names a new man only after this time: if he passes the ball on at once, nobody would read it.</summary>
    private const float SteeredFor = 1.1f;
    /// <summary>One that has just come stays so long to be read, even if it then hides so much of other men.</summary>
    private const float Reading = 0.9f, MeanwhileHides = 0.3f;

    private BallOwner? named;
    /// <summary>The plate's two places in this picture: where its upper left corner is then.</summary>
    private Vector2 overHead, atFeet;
    /// <summary>It stands at his feet when boards, a goal or the people beside the pitch are to be seen behind his head.</summary>
    private bool isAtFeet;
    /// <summary>Of a plate that must always be read: which place it has chosen, and how far it is from the one over his head, also on its way.</summary>
    private int chosen;
    private Vector2 moved;
    /// <summary>Somebody is in the way, or was a moment ago.</summary>
    private bool isAway;
    /// <summary>Seconds since the last look at what is in the way, and since anything was.</summary>
    private float sinceLook, freeFor;
    /// <summary>Seconds for which it has been there.</summary>
    private float readFor;
    private float shown;

    protected PlateByMan() => (Left, Top) = (0, 0);

    /// <summary>It has just come.</summary>
    private bool IsBeingRead => Visible && readFor is > 0 and < Reading;

    public bool Names(BallOwner player) => Visible && ReferenceEquals(named, player);

    /// <summary>Called first in each frame: finds the man in the picture.</summary>
    public void StandBy(World world, BallOwner? player)
    {
        if (player is null || player.Destroyed || world.Stage.Camera is not { } camera) return;
        Vector3 feet = player.Controller.Indicators?.Object.Position ?? player.Position;
        float head = player.Controller.Indicators is { } marks ? marks.Top.Position.Y - feet.Y : PitchMeasures.SeenHeight; // he may lie
        Vector3 seen = camera.WorldToViewport(feet + new Vector3(0, head + OverHead, 0));
        var at = new Vector2(seen.X, seen.Y);
        Vector2 half = Frame.Size / 2;
        overHead = Whole(world, world.Ui.FromViewport(seen) - half - new Vector2(0, AbovePointer));
        atFeet = Whole(world, world.Ui.FromViewport(camera.WorldToViewport(feet)) - half + new Vector2(0, BelowFeet));
        Offset = isAtFeet ? atFeet : overHead;
        float beyond = Vector2.Distance(at, Vector2.Clamp(at, Vector2.Zero, Vector2.One));
        Alpha = seen.Z > 0 && beyond < Gone ? 1 : 0;
    }

    /// <summary>Called last in each frame. Until then Alpha only says whether the plate should be there; now it comes or goes softly.</summary>
    public void Settle(float dt) => Alpha = shown = Mathx.MoveTowards(shown, Alpha > 0 ? 1 : 0, dt / Fades);

    public void VanishAtOnce() => Alpha = shown = 0;

    /// <summary>Whomever it names next counts as a new man, and the plate looks anew where it has room.</summary>
    public void Forget() => named = null;

    /// <summary>At the edge of the picture the plate stays whole. And it stands on whole units: letters must not tremble.</summary>
    private Vector2 Whole(World world, Vector2 at)
    {
        Vector2 last = Vector2.Max(new(Margin), world.Ui.Size - Frame.Size - new Vector2(Margin));
        at = Vector2.Clamp(at, new(Margin), last);
        return new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
    }

    // ---------------------------------------------------------------- whom it hides

    /// <summary>
    /// For a plate that is missed by nobody for a moment: it goes while it would lie over somebody, and before it changes its place. It goes
    /// at once, for a faint one looks like a smudge.
    /// </summary>
    public void MakeWay(World world, BallOwner? player)
    {
        if (player is null || player.Destroyed || !Visible) return;
        float dt = world.Time.DeltaTime;
        bool isNew = player != named;
        sinceLook += dt;
        freeFor += dt;
        if (isNew || sinceLook > Thinks)
        {
            sinceLook = 0;
            bool belongsAtFeet = !Behind.IsLawn(world, PlaceAt(feet: false));
            if (isNew || isAway) isAtFeet = belongsAtFeet;
            Offset = isAtFeet ? atFeet : overHead;
            Rect reach = ReachAt(isAtFeet);
            float hides = Behind.Men(world, reach, player) + Behind.Men(world, reach, player, Foresight);
            if (freeFor < Patience || isNew) hides += Behind.Men(world, reach, player, Far); // it would only flash up
            float mayHide = IsBeingRead ? MeanwhileHides : Hardly;
            if ((belongsAtFeet != isAtFeet && !IsBeingRead) || IsTaken(world, PlaceAt(isAtFeet)) || hides > mayHide) freeFor = 0;
            else if (isNew) freeFor = Patience - SteeredFor;
        }
        isAway = freeFor < Patience;
        named = player;
        if (isAway) Alpha = 0;
        if (atFeet.Y - overHead.Y > Large) VanishAtOnce();
        readFor = Alpha > 0 && !isNew ? readFor + dt : 0;
    }

    /// <summary>For a plate that must always be read: it stands where it hides nobody, and where nobody else seems to bear it.</summary>
    public void KeepClear(World world, BallOwner player)
    {
        const float stays = 0.8f, changes = 10; // seconds, and parts a second: eyes don't follow a plate that hops
        Vector2 middle = (overHead + atFeet + new Vector2(0, AbovePointer - BelowFeet)) / 2, aside = new(Frame.Width / 2 + Between, 0);
        ReadOnlySpan<Vector2> places = [overHead, atFeet, Whole(world, middle - aside), Whole(world, middle + aside)];
        bool isNew = player != named;
        if (isNew) (named, chosen) = (player, 0);
        int best = chosen;
        foreach (int next in (ReadOnlySpan<int>)[0, 1, 2, 3])
            if (OthersAt(places[next]) + Hardly < OthersAt(places[best])) best = next;
        freeFor = best == chosen ? 0 : freeFor + world.Time.DeltaTime;
        if (isNew || freeFor > stays) (chosen, freeFor) = (best, 0);
        Vector2 still = places[chosen] - overHead;
        moved = isNew ? still : Vector2.Lerp(moved, still, 1 - MathF.Exp(-world.Time.DeltaTime * changes));
        Vector2 at = overHead + moved;
        Offset = new Vector2(MathF.Round(at.X), MathF.Round(at.Y));

        float OthersAt(Vector2 place)
        {
            Rect reach = new Rect(place.X, place.Y, Frame.Width, Frame.Height).Grow(Beside);
            return Behind.Men(world, reach, player) + Behind.Men(world, reach, player, Foresight);
        }
    }

    private Rect PlaceAt(bool feet) => new((feet ? atFeet : overHead).X, (feet ? atFeet : overHead).Y, Frame.Width, Frame.Height);

    /// <summary>The place with the room that is kept free above and below it.</summary>
    private Rect ReachAt(bool feet)
    {
        Rect place = PlaceAt(feet);
        float above = feet ? Between : Beside;
        return place with { Y = place.Y - above, Height = place.Height + (feet ? above : above + Between) };
    }

    /// <summary>By score, clock and pause at the top, or by hints at the foot of the picture.</summary>
    private static bool IsTaken(World world, Rect ground) =>
        ground.Bottom > world.Ui.Size.Y - HintsReach || HudReach.Covers(ground, world.Ui.Size);
}
