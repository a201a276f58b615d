using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// Shows where a pass would go: an aqua ring under the chosen team-mate, a broken one under another possible one, and a wider one round that while
/// the key is held so long that the ball will come down on him from above. Whoever is outside the picture has a sign at its edge instead.
/// </summary>
public sealed class ReceiverMarks : Component
{
    /// <summary>
    /// Seconds that a possible receiver must stay the same: rings that flash up tell nothing. Once the key is down each may be the last.
    /// </summary>
    private const float Calm = 0.2f;

    private readonly Canvas canvas = new(-5);
    private readonly EdgeSign sign = new();
    private SoccerPlayer? possible, calm;
    /// <summary>Who has a ring, and which colour it has.</summary>
    private SoccerPlayer? marked;
    private Colour colour;
    private float since;
    private SpriteRenderer chosenRing = null!, possibleRing = null!, landingRing = null!;
    /// <summary>To whom the user's player would pass now.</summary>
    public Func<SoccerPlayer?> Likely { get; init; } = static () => null;
    /// <summary>The key is down: whoever is marked when it is let go gets the ball.</summary>
    public Func<bool> IsPressed { get; init; } = static () => false;
    public Func<bool> IsLifted { get; init; } = static () => false;
    /// <summary>On his shirt.</summary>
    public Func<SoccerPlayer, string> NumberOf { get; init; } = static _ => "";

    /// <summary>Off while they celebrate: whoever has scored with a pass to him needs no ring any more.</summary>
    public bool IsWanted { get; set; } = true;

    /// <summary>Whom a click on a number at the edge of the picture means.</summary>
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
        if (possible is null || since >= Calm || IsPressed()) calm = possible; // until then the ring stays where it was
        Place(possibleRing, calm);
        Place(chosenRing, chosen);
        (marked, colour) = (chosen ?? calm, chosen is null ? Colour.White : GroundPictures.Aqua);
        Place(landingRing, possible != null && IsLifted() ? possible : null);
    }

    protected override void FollowPicture() =>
        sign.PointTo(World, marked, marked is null ? "" : NumberOf(marked), colour, PlayerInputManager.Instance is { IsOnScreen: true });

    protected override void OnDestroyed() => World.Ui.Remove(canvas);

    /// <summary>From the kick on, while a pass of the user's team is on its way.</summary>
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
        Vector3 aside = player!.Object.Get<Animator>()?.Body.Aside ?? default; // one looks for it where the man is drawn
        ring.Object.Position = (player.Position + aside) with { Y = GroundPictures.GroundHeight };
    }
}
