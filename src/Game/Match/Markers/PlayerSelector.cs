using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>The pointer over a player. When he is out of the picture it waits at the edge and shows where he is.</summary>
public sealed class PlayerSelector : Component
{
    private const float Size = 36, EdgeGap = 10;
    /// <summary>From its middle down to his hair, which it nearly touches: farther up it would lie on whoever stands behind him.</summary>
    private const float OverHead = 14;
    /// <summary>So high it hops as he becomes the user's man, or as a press gives nobody else.</summary>
    private const float Hops = 16;
    /// <summary>The picture points upwards, the marker down to the player.</summary>
    private const float PointsDown = 180;
    /// <summary>From the pointer down to the middle of the man: while that is seen, he is in the picture.</summary>
    private const float ToMiddle = 2.4f;
    /// <summary>From his head to his middle, in canvas units: who fills the picture, as before a kick-off, needs no pointer.</summary>
    private const float Large = 190;
    /// <summary>Where the pointer would lie on the ball it fades: so near its edge. The ring still marks him.</summary>
    private const float AtBall = 20;
    /// <summary>So near another pointer there is a duel; and what has faded comes back only when it is so many times as far away.</summary>
    private const float Duel = 110, Clear = 1.4f;
    /// <summary>Parts a second.</summary>
    private const float Fades = 12;

    /// <summary>So much of it lies on whoever stands behind him; else it would seem to be his.</summary>
    private const float Shimmer = 0.55f;

    private readonly Canvas canvas = new(-5);
    private readonly Image image = new(GroundPictures.Pointer.Texture) { Width = Size, Height = Size, Left = 0, Top = 0, Visible = false };
    private StandingPicture standing = null!;
    private SceneObject? anchor;
    private float shows = 1;
    private bool letsGo, isForward;

    public Colour Colour { get; set; } = GroundPictures.Sun;
    /// <summary>
    /// The pointer over the user's man; for his own there is none. Where both men fight for the ball one looks anyway: there a second pointer
    /// only hides something.
    /// </summary>
    public PlayerSelector? GivesWayTo { get; set; }
    /// <summary>How far a panel at the top left reaches, which would cover it; canvas units.</summary>
    public Vector2 TopPanel { get; set; }

    protected override void Awake()
    {
        image.Name = Object.Name;
        canvas.Children.Add(image);
        World.Ui.Add(canvas, this);
        standing = new StandingPicture(Object, GroundPictures.Pointer);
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
        letsGo = false;
    }

    /// <summary>He has kicked the ball, and keeps his marks until one can see it leave.</summary>
    public void LetGo() => letsGo = true;

    private BallOwner? Man => anchor.Alive()?.GetInParents<BallOwner>();

    /// <summary>
    /// He is drawn before the others, so that one never loses sight of him; but not over a man on the ground, in whom he would seem to stand.
    /// </summary>
    private void BringForward(bool wanted)
    {
        if (Man is not { } man) return;
        wanted &= !man.Controller.IsEntangled;
        if (wanted == isForward) return;
        isForward = wanted;
        foreach (FigureRenderer body in man.Object.AllInChildren<FigureRenderer>()) body.Nearer = wanted ? BallPicture.SteeredNearer : 0;
    }

    private bool IsBallAtHisFeet
    {
        get
        {
            const float near = 1.5f;
            return Ball.Instance is { } played && anchor.Alive() is { } his && Vector3.Distance(played.Position.Flat(), his.Position.Flat()) < near;
        }
    }

    protected override void FollowPicture()
    {
        if (letsGo && !IsBallAtHisFeet) SetAnchor(null);
        bool isOpponents = GivesWayTo != null;
        bool isShown = canvas.Visible && (!isOpponents || Man is { Controller.IsOnTheGround: false }); // who is down is no carrier any more
        BringForward(true);
        image.Alpha = 0;
        standing.Hide();
        // From nearby one looks at somebody, and nobody is steered yet.
        if (anchor.Alive() is not { } top || World.Stage.Camera is not { } camera || !isShown || World.Stage.Light.IsCloseUp) return;
        PointAt(top.Position, camera);
    }

    /// <summary>Over his head; or at the edge of the picture, turned to where he is.</summary>
    private void PointAt(Vector3 head, Camera camera)
    {
        Vector2 picture = World.Ui.Size, low = new(Size / 2 + EdgeGap), high = picture - low;
        float hop = Man?.Controller.Indicators?.Hop ?? 0;
        Vector2 overHead = Seen(head) - new Vector2(0, OverHead + Hops * hop), middle = Seen(head - new Vector3(0, ToMiddle, 0));
        float panel = Math.Clamp(TopPanel.X + TopPanel.Y - overHead.X, 0, TopPanel.Y);
        low.Y += panel; // below the panel; towards its end it slides round the corner
        Vector2 at = Vector2.Clamp(overHead, low, high);
        image.Offset = at - new Vector2(Size / 2);
        image.Rotation = PointsDown + (middle.X > picture.X ? -90 : middle.X < 0 ? 90 : middle.Y < panel ? 180 : 0);
        float clear = shows < 1 ? Clear : 1;
        bool isNeedless = at == overHead && (middle.Y - overHead.Y > Large || HidesBall(at, clear));
        bool isInADuel = GivesWayTo?.IsNear(image.Offset, Duel * clear) == true;
        image.Alpha = shows = Mathx.MoveTowards(shows, isNeedless || isInADuel ? 0 : 1, World.Time.DeltaTime * Fades);
        image.Tint = at == overHead ? Colour.Fade(Shimmer) : Colour;
        if (at == overHead && shows > 0) standing.Show(camera, at, Size, Colour.Fade(shows));

        bool HidesBall(Vector2 place, float clear)
        {
            if (Ball.Instance is not { } played) return false;
            Vector2 ball = Seen(played.SeenAt);
            float radius = Vector2.Distance(ball, Seen(played.SeenAt + new Vector3(0, PitchMeasures.BallRadius, 0)));
            return Vector2.Distance(ball, place) < (AtBall + 1.3f * radius) * clear; // it is drawn larger than it is
        }

        Vector2 Seen(Vector3 point)
        {
            Vector3 seen = camera.WorldToViewport(point);
            if (seen.Z < 0) seen = new Vector3(1 - seen.X, seen.Y > 0.5f ? -1 : 2, 0); // behind the camera everything is upside down
            return World.Ui.FromViewport(seen);
        }
    }

    private bool IsNear(Vector2 place, float near) => image.Visible && canvas.Visible && Vector2.Distance(image.Offset, place) < near;

    protected override void OnDestroyed() => World.Ui.Remove(canvas);
}
