using System.Numerics;
using Corvane.Dravolin.Pitch;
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
    /// <summary>From its middle to the bar of his breath.</summary>
    private const float BesidePointer = 25;
    /// <summary>The picture points upwards, the marker down to the player.</summary>
    private const float PointsDown = 180;
    /// <summary>From the pointer down to the middle of the man: while that is seen, he is in the picture.</summary>
    private const float ToMiddle = 2.4f;
    /// <summary>So near to a ball it is gone, until that is clear of it: a ball matters more, and he has his ring. It fades, parts a second.</summary>
    private const float AtBall = 26, Clear = 36, Fades = 12;

    private readonly Canvas canvas = new(-5);
    private readonly Image image = new(GroundPictures.Pointer.Texture) { Width = Size, Height = Size, Left = 0, Top = 0, Visible = false };
    /// <summary>Of the user's man.</summary>
    private BreathBar? breath;
    private SceneObject? anchor;
    private SpriteRenderer? ring, ball;
    private float fades = 1;
    private bool letsGo;

    public Colour Colour { get => image.Tint; set => image.Tint = value; }
    /// <summary>The pointer over the user's man; for his own there is none. Two of them in one place could not be read.</summary>
    public PlayerSelector? GivesWayTo { get; set; }
    /// <summary>How far a panel at the top left reaches, which would cover it; canvas units.</summary>
    public Vector2 TopPanel { get; set; }

    public PlayerSelector() => Colour = GroundPictures.Sun;

    /// <summary>On the grass, too: there it lies on nobody else. Filled it tells who has the ball, though his legs may hide it.</summary>
    public void LayRing()
    {
        const float size = GroundPictures.RingSize * 0.8f, filled = 0.35f;
        ball = Object.Lay("ball is his", GroundPictures.Disc, size * 0.88f, Colour.Fade(filled), 0);
        ring = Object.Lay("ring", GroundPictures.Ring, size, Colour, 0);
    }

    /// <summary>Beside the pointer stands how long he can still sprint.</summary>
    public void TellBreath() => canvas.Children.Add(breath = new BreathBar());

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
            BringForward(false);
            anchor = a;
        }
        image.Visible = a != null;
        if (breath != null) breath.Visible = a != null;
        letsGo = false;
    }

    /// <summary>He has kicked the ball, and keeps his marks until one can see it leave.</summary>
    public void LetGo() => letsGo = true;

    private BallOwner? Man => anchor.Alive()?.GetInParents<BallOwner>();
    private bool isForward;

    /// <summary>One must not lose sight of him behind somebody else. Only over a man on the ground he would seem to stand in him.</summary>
    private void BringForward(bool wanted)
    {
        if (Man is not { } man) return;
        wanted &= !man.Controller.IsEntangled;
        if (wanted == isForward) return;
        isForward = wanted;
        foreach (FigureRenderer body in man.Object.AllInChildren<FigureRenderer>()) body.Nearer = wanted ? BallPicture.SteeredNearer : 0;
    }

    protected override void FollowPicture()
    {
        const float seen = 1.5f;
        bool isAtHisFeet = Ball.Instance is { } kicked && anchor.Alive() is { } kicker
            && Vector3.Distance(kicked.Position.Flat(), kicker.Position.Flat()) < seen;
        if (letsGo && !isAtHisFeet) SetAnchor(null);
        bool isShown = canvas.Visible && (GivesWayTo == null || Man is { Controller.IsOnTheGround: false }); // who is down is no carrier any more
        if (ring != null) ring.Visible = ball!.Visible = isShown;
        BringForward(true);
        image.Alpha = 0;
        breath?.Follow(isShown && Man is { } runner ? runner.Controller.Stamina : 1, World.Time.DeltaTime);
        if (anchor.Alive() is not { } followed || World.Stage.Camera is not { } camera || !isShown) return;
        if (ring != null) ring.Object.Position = ball!.Object.Position = followed.Position with { Y = GroundPictures.GroundHeight };
        Vector2 size = World.Ui.Size, low = new(Size / 2 + EdgeGap), high = size - low;
        Vector2 p = Seen(followed.Position) - new Vector2(0, OverHead), man = Seen(followed.Position - new Vector3(0, ToMiddle, 0));
        float panel = Math.Clamp(TopPanel.X + TopPanel.Y - p.X, 0, TopPanel.Y);
        low.Y += panel; // it slides round the corner
        Vector2 at = Vector2.Clamp(p, low, high);
        image.Offset = at - new Vector2(Size / 2);
        if (breath != null) breath.Offset = at + new Vector2(BesidePointer, -breath.Height / 2);
        image.Rotation = PointsDown + (man.X > size.X ? -90 : man.X < 0 ? 90 : man.Y < panel ? 180 : 0);
        bool hidesBall = at == p && Ball.Instance is { } ofAll && Vector2.Distance(Seen(ofAll.SeenAt), at) < (fades < 1 ? Clear : AtBall);
        fades = Mathx.MoveTowards(fades, hidesBall ? 0 : 1, World.Time.DeltaTime * Fades);
        image.Alpha = GivesWayTo?.IsAt(image.Offset) == true ? 0 : fades;

        Vector2 Seen(Vector3 point)
        {
            Vector3 seen = camera.WorldToViewport(point);
            if (seen.Z < 0) seen = new Vector3(1 - seen.X, seen.Y > 0.5f ? -1 : 2, 0); // behind the camera everything is upside down
            return World.Ui.FromViewport(seen);
        }
    }

    /// <summary>Another one would lie on it.</summary>
    private bool IsAt(Vector2 place) => image.Visible && canvas.Visible && Vector2.Distance(image.Offset, place) < Size;

    protected override void OnDestroyed() => World.Ui.Remove(canvas);
}
