using System.Numerics;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>The pointer over a player. When he is out of the picture it waits at the edge and shows where he is.</summary>
public sealed class PlayerSelector : Component
{
    private const float Size = 36, EdgeGap = 10;
    /// <summary>From its middle down to his hair, which it nearly touches: farther up it would lie on whoever stands behind him.</summary>
    private const float OverHead = 14;
    /// <summary>The picture points upwards, the marker down to the player.</summary>
    private const float PointsDown = 180;
    /// <summary>From the pointer down to the middle of the man: while that is seen, he is in the picture.</summary>
    private const float ToMiddle = 2.4f;
    /// <summary>Seconds in which the camera may still bring him into the picture: a pointer that flashes up at the edge tells nothing.</summary>
    private const float ComesIn = 0.1f;

    private readonly Canvas canvas = new(-5);
    private readonly Image image = new(GroundPictures.Pointer.Texture) { Width = Size, Height = Size, Left = 0, Top = 0, Visible = false };
    private SceneObject? anchor;
    private SpriteRenderer? ring;
    private float since, freeFor;

    public Colour Colour { get => image.Tint; set => image.Tint = value; }
    /// <summary>The pointer over the user's man; for his own there is none. Two of them side by side would leave open who is meant.</summary>
    public PlayerSelector? GivesWayTo { get; set; }
    /// <summary>How far a panel at the top left reaches, which would cover it; canvas units.</summary>
    public Vector2 TopPanel { get; set; }

    public PlayerSelector() => Colour = GroundPictures.Sun;

    /// <summary>On the grass, too: there it lies on nobody else.</summary>
    public void LayRing() => ring = Object.Lay("ring", GroundPictures.Ring, GroundPictures.RingSize * 0.8f, Colour, 0);

    protected override void Awake()
    {
        image.Name = Object.Name;
        canvas.Children.Add(image);
        World.Ui.Add(canvas, this);
    }

    public void Show(bool s) => canvas.Visible = s;

    public void SetAnchor(SceneObject? a)
    {
        if (a != null) canvas.Visible = true;
        if (a != anchor)
        {
            (since, freeFor) = (0, Patience);
            BringForward(false);
            anchor = a;
        }
        image.Visible = a != null;
    }

    private bool isForward;

    /// <summary>One must not lose sight of him behind somebody else. Only over a man on the ground he would seem to stand in him.</summary>
    private void BringForward(bool wanted)
    {
        if (anchor.Alive()?.GetInParents<BallOwner>() is not { } man) return;
        wanted &= !man.Controller.IsEntangled;
        if (wanted == isForward) return;
        isForward = wanted;
        foreach (FigureRenderer body in man.Object.AllInChildren<FigureRenderer>()) body.Nearer = wanted ? BallPicture.SteeredNearer : 0;
    }

    protected override void FollowPicture()
    {
        if (ring != null) ring.Visible = anchor.Alive() != null && canvas.Visible;
        BringForward(true);
        if (anchor.Alive() is not { } followed || World.Stage.Camera is not { } camera || !canvas.Visible) return;
        if (ring != null) ring.Object.Position = followed.Position with { Y = GroundPictures.GroundHeight };
        since += World.Time.DeltaTime;
        Vector2 size = World.Ui.Size, low = new(Size / 2 + EdgeGap), high = size - low;
        Vector2 p = Seen(followed.Position) - new Vector2(0, OverHead), man = Seen(followed.Position - new Vector3(0, ToMiddle, 0));
        float panel = Math.Clamp(TopPanel.X + TopPanel.Y - p.X, 0, TopPanel.Y);
        low.Y += panel; // it slides round the corner
        Vector2 at = Vector2.Clamp(p, low, high);
        image.Offset = at - new Vector2(Size / 2);
        image.Rotation = PointsDown + (man.X > size.X ? -90 : man.X < 0 ? 90 : man.Y < panel ? 180 : 0);
        image.Alpha = GivesWayTo == null ? 1 : AlphaBeside(GivesWayTo, new Rect(image.Offset.X, image.Offset.Y, Size, Size));
        if (since < ComesIn && Vector2.Clamp(man, Vector2.Zero, size) != man) image.Alpha = 0;

        Vector2 Seen(Vector3 point)
        {
            Vector3 seen = camera.WorldToViewport(point);
            if (seen.Z < 0) seen = new Vector3(1 - seen.X, seen.Y > 0.5f ? -1 : 2, 0); // behind the camera everything is upside down
            return World.Ui.FromViewport(seen);
        }
    }

    /// <summary>Seconds that an opponent's is seen in any case, and until it comes back; how much fainter it gets in one.</summary>
    private const float AtFirst = 0.6f, Patience = 0.2f, FadesBy = 15;

    /// <summary>
    /// An opponent's pointer goes beside the user's own, and before a board, in whose word it would be one more letter; but at first it shows
    /// whom to look for. The ring at his feet stays.
    /// </summary>
    private float AlphaBeside(PlayerSelector own, Rect place)
    {
        const float apart = 2.2f * Size;
        float dt = World.Time.DeltaTime;
        freeFor += dt;
        bool isBeside = own.image.Visible && own.canvas.Visible && Vector2.Distance(own.image.Offset, image.Offset) < apart;
        if (isBeside || (since > AtFirst && !Behind.IsLawn(World, place))) freeFor = 0;
        return Mathx.MoveTowards(image.Alpha, freeFor < Patience ? 0 : 1, FadesBy * dt);
    }

    protected override void OnDestroyed() => World.Ui.Remove(canvas);
}
