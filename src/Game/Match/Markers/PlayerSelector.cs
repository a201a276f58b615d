using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>The pointer over a player. If he is outside the picture, it waits at the edge and points to him.</summary>
public sealed class PlayerSelector : Component
{
    private const float Size = 36, EdgeGap = 10;
    private const float Larger = 48; // over a shirt of the same colour, where it would get lost among his team-mates
    private const float SameColour = 0.55f; // largest difference to such a shirt, summed over red, green and blue
    private const float OverHead = 14; // from its centre down to his hair; any higher, it would cover players behind him
    private const float HopHeight = 16; // how high it jumps when the user gets this player, or when a switch finds nobody else
    private const float PointsDown = 180; // degrees; its picture points upwards
    private const float ToMiddle = 2.4f; // from his head to his centre, in world units; he is in the picture while that is visible
    private const float LargestPlayer = 190; // the same in canvas units; a player who appears larger needs no pointer
    private const float BallMargin = 20; // the pointer fades this close to the edge of the ball; the ring still marks the player
    private const float OtherPointerMargin = 110; // distance to the other pointer at which this one fades
    private const float ReturnFactor = 1.4f; // and the factor for both distances at which it comes back
    private const float FadeSpeed = 12; // per second
    private const float AlphaOverOthers = 0.55f; // visible share where it covers a player behind, or it would seem to be his

    private readonly Canvas canvas = new(-5);
    private readonly Image image = new(GroundPictures.Pointer.Texture) { Width = Size, Height = Size, Left = 0, Top = 0, Visible = false };
    private StandingPicture standing = null!;
    private SceneObject? anchor;
    private float shows = 1, size = Size;
    private bool letsGo, isForward;

    public Colour Colour { get; set; } = GroundPictures.Sun;
    /// <summary>
    /// The pointer over the user's player. Null for that pointer itself. In a duel this one disappears, because everybody looks there anyway.
    /// </summary>
    public PlayerSelector? GivesWayTo { get; set; }
    /// <summary>False while nobody needs to find the player.</summary>
    public Func<bool> IsNeeded { get; set; } = static () => true;
    /// <summary>How far a panel at the top left reaches, which would cover the pointer. Canvas units.</summary>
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
        bool isLost = GivesWayTo == null && Man is { } man && man.ParentTeam?.ShirtOf(man) is { } shirt
            && KitRecipe.Distance(shirt, Colour) < SameColour;
        image.Width = image.Height = size = isLost ? Larger : Size;
        letsGo = false;
    }

    /// <summary>He has kicked the ball, and keeps his marks until it visibly leaves him.</summary>
    public void LetGo() => letsGo = true;

    private BallOwner? Man => anchor.Alive()?.GetInParents<BallOwner>();

    /// <summary>
    /// Draws the player in front of others, so that the user never loses him. Not in front of a player on the ground, because the two would seem to
    /// overlap.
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
        // A player on the ground no longer has the ball.
        bool isShown = canvas.Visible && IsNeeded() && (!isOpponents || Man is { Controller.IsOnTheGround: false });
        BringForward(true);
        image.Alpha = 0;
        standing.Hide();
        // In close-ups nobody is controlled.
        if (anchor.Alive() is not { } top || World.Stage.Camera is not { } camera || !isShown || World.Stage.Light.IsCloseUp) return;
        PointAt(top.Position, camera);
    }

    /// <summary>Places the pointer over his head or, if he is outside, at the edge of the picture.</summary>
    private void PointAt(Vector3 head, Camera camera)
    {
        Vector2 picture = World.Ui.Size, low = new(size / 2 + EdgeGap), high = picture - low;
        float hop = Man?.Controller.Indicators?.Hop ?? 0;
        Vector2 overHead = Seen(head) - new Vector2(0, OverHead + (size - Size) / 2 + HopHeight * hop);
        Vector2 middle = Seen(head - new Vector3(0, ToMiddle, 0));
        float panel = Math.Clamp(TopPanel.X + TopPanel.Y - overHead.X, 0, TopPanel.Y);
        low.Y += panel; // below the panel, sliding round its corner near its end
        Vector2 at = Vector2.Clamp(overHead, low, high);
        image.Offset = at - new Vector2(size / 2);
        image.Rotation = PointsDown + (middle.X > picture.X ? -90 : middle.X < 0 ? 90 : middle.Y < panel ? 180 : 0);
        float clear = shows < 1 ? ReturnFactor : 1;
        bool isNeedless = at == overHead && (middle.Y - overHead.Y > LargestPlayer || HidesBall(at, clear)
            || Man is { Controller.Indicators.Waits: true });
        bool isInADuel = GivesWayTo?.IsNear(image.Offset, OtherPointerMargin * clear) == true;
        image.Alpha = shows = Mathx.MoveTowards(shows, isNeedless || isInADuel ? 0 : 1, World.Time.DeltaTime * FadeSpeed);
        image.Tint = at == overHead ? Colour.Fade(AlphaOverOthers) : Colour;
        if (at == overHead && shows > 0) standing.Show(camera, at, size, Colour.Fade(shows));

        bool HidesBall(Vector2 place, float clear)
        {
            if (Ball.Instance is not { } played) return false;
            Vector2 ball = Seen(played.SeenAt);
            float radius = Vector2.Distance(ball, Seen(played.SeenAt + new Vector3(0, PitchMeasures.BallRadius, 0)));
            return Vector2.Distance(ball, place) < (BallMargin + 1.3f * radius) * clear; // the ball is drawn larger than it is
        }

        Vector2 Seen(Vector3 point)
        {
            Vector3 seen = camera.WorldToViewport(point);
            if (seen.Z < 0) seen = new Vector3(1 - seen.X, seen.Y > 0.5f ? -1 : 2, 0); // behind the camera, coordinates are upside down
            return World.Ui.FromViewport(seen);
        }
    }

    private bool IsNear(Vector2 place, float near) => image.Visible && canvas.Visible && Vector2.Distance(image.Offset, place) < near;

    protected override void OnDestroyed() => World.Ui.Remove(canvas);
}
