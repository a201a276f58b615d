using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// Shows where a pass would go: an aqua ring under the chosen team-mate, a broken ring under a possible one. If the key is held long enough for a
/// high pass, a wider ring appears around it. A player outside the picture gets a sign at the edge instead.
/// </summary>
public sealed class ReceiverMarks : Component
{
    // Seconds that a possible receiver must stay the same before he gets the ring, so that it doesn't flicker.
    private const float StableFor = 0.2f;

    private readonly Canvas canvas = new(-5);
    private readonly EdgeSign sign = new();
    private SoccerPlayer? possible, calm;
    /// <summary>The player with a ring.</summary>
    private SoccerPlayer? marked;
    /// <summary>The colour of his ring.</summary>
    private Colour colour;
    private float since;
    private SpriteRenderer chosenRing = null!, possibleRing = null!, landingRing = null!;
    /// <summary>The player who would get a pass now.</summary>
    public Func<SoccerPlayer?> Likely { get; init; } = static () => null;
    /// <summary>The key is down: when it is released, the marked player gets the ball.</summary>
    public Func<bool> IsPressed { get; init; } = static () => false;
    public Func<bool> IsLifted { get; init; } = static () => false;
    /// <summary>His shirt number.</summary>
    public Func<SoccerPlayer, string> NumberOf { get; init; } = static _ => "";

    /// <summary>False during celebrations.</summary>
    public bool IsWanted { get; set; } = true;

    /// <summary>The player whose number was clicked at the edge of the picture.</summary>
    public SoccerPlayer? SignUnder(Vector2 pixel) => sign.ManAt(World, pixel);

    protected override void Awake()
    {
        chosenRing = Object.Lay("chosen receiver", GroundPictures.Ring, GroundPictures.RingSize * 0.92f, GroundPictures.Aqua, 0);
        possibleRing = Object.Lay("possible receiver", GroundPictures.BrokenRing, GroundPictures.RingSize * 0.92f, Colour.White.Fade(0.9f), 0);
        landingRing = Object.Lay("he gets it from above", GroundPictures.Ring, GroundPictures.RingSize * 1.5f, GroundPictures.Aqua, 0);
        canvas.Children.Add(sign);
        World.Ui.Add(canvas, this);
    }

    protected override void LateUpdate()
    {
        SoccerPlayer? chosen = IsWanted ? Chosen() : null;
        SoccerPlayer? before = possible;
        possible = chosen is null && IsWanted ? Likely() : null;
        since = possible == before ? since + Time.DeltaTime : 0;
        if (possible is null || since >= StableFor || IsPressed()) calm = possible; // until then the ring stays where it was
        Place(possibleRing, calm);
        Place(chosenRing, chosen);
        (marked, colour) = (chosen ?? calm, chosen is null ? Colour.White : GroundPictures.Aqua);
        Place(landingRing, possible != null && IsLifted() ? possible : null);
    }

    protected override void FollowPicture() =>
        sign.PointTo(World, marked, marked is null ? "" : NumberOf(marked), colour,
            hasThumbs: PlayerInputManager.Instance is { IsOnScreen: true });

    protected override void OnDestroyed() => World.Ui.Remove(canvas);

    /// <summary>The receiver of a pass, from the kick until it arrives.</summary>
    private static SoccerPlayer? Chosen()
    {
        if (Ball.Instance?.Owner is SoccerPlayer { IsPlayerControlled: true, PassTarget: { } target }) return target;
        if (Ball.Instance is not { HasOwner: false, IsMoving: true, PreviousOwner.ParentTeam: { IsPlayerControlled: true } team }) return null;
        foreach (SoccerPlayer? player in team.Players)
            if (player is { IsPasee: true, IsPlayerControlled: false }) return player;
        return null;
    }

    private static void Place(SpriteRenderer ring, SoccerPlayer? player)
    {
        ring.Visible = player is { Destroyed: false };
        if (!ring.Visible) return;
        ring.Object.Position = player!.SeenAt with { Y = GroundPictures.GroundHeight };
    }
}
