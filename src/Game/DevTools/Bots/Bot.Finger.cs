using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>Taps and swipes on the pitch: slower than a key, and never quite exact.</summary>
public abstract partial class Bot
{
    protected override bool HasWonBall => Me is { HasBall: true };

    /// <summary>Seconds between seeing and touching. A running player has moved on by then.</summary>
    protected virtual float Pointing => 0.25f;
    /// <summary>Inaccuracy of a fingertip, in pixels.</summary>
    protected const float Fingertip = 15;
    /// <summary>Error in the length of a quick swipe, as a share of it. The sideways error is half as large.</summary>
    protected virtual float StrokeMisses => 0.2f;
    /// <summary>Seconds of a swipe at the goal.</summary>
    private const float Flick = 0.2f;
    private float pointsFor;
    private Action? pointed;

    /// <summary>The hand is moving to its target.</summary>
    protected bool IsPointing => pointed != null;

    private void Point(Action touch)
    {
        if (pointed == null) (pointed, pointsFor) = (touch, Pointing);
    }

    private void MoveHand()
    {
        if (pointed is not { } touch || (pointsFor -= Time.UnscaledDeltaTime) > 0) return;
        pointed = null;
        touch();
    }

    /// <param name="missesBy">Error in pixels.</param>
    protected void TapAt(Vector3 place, float missesBy = Fingertip)
    {
        Vector2 at = Seen(place) + Scatter(missesBy);
        Point(() => Stroke(at, at, 0.08f));
    }

    /// <summary>Swipes from the ball. A mouse starts from where it is, which is quicker.</summary>
    protected void SwipeTo(Vector3 place, float seconds)
    {
        const float longEnough = 0.2f; // share of the screen's height
        (Vector2 from, Vector2 to) = (Seen(Ball.Position), Seen(place));
        bool fromHere = HasMouse && Vector2.Distance(Input.Pointer, to) > longEnough * Input.ScreenSize.Y;
        if (fromHere) from = Input.Pointer;
        Vector2 miss = (to - from) * StrokeMisses, aside = new Vector2(-miss.Y, miss.X) / 2;
        to += Scatter(Fingertip) + miss * Random.Range(-1f, 1f) + aside * Random.Range(-1f, 1f);
        if (fromHere) Stroke(from, to, seconds); else Point(() => Stroke(from, to, seconds));
    }

    private Vector2 Scatter(float pixels) => new(Random.Range(-pixels, pixels), Random.Range(-pixels, pixels));

    protected void ChaseByFinger(float seconds = 0.8f) => Stroke(Seen(Ball.Position), Seen(Ball.Position), seconds, chase: true);

    protected void SetPieceByFinger()
    {
        if (Game.Controls is { IsSwipe: false }) // gestures don't work with buttons on the screen
        {
            SetPieceByKeys();
            return;
        }
        if (Random.Value > 0.2f) return;
        if (Game.IsThrowIn || Game.State == GameState.Corner)
        {
            // From a corner of the pitch he may not see anybody. Then he plays into the open.
            TapAt(Random.Value < 0.7f && FreeMate(60, -60) is { } mate ? mate.Position : Ball.Position * 0.7f);
        }
        else Stroke(Seen(Ball.Position), Seen(Goal with { Y = 3, Z = Random.Range(-7f, 7f) }), 0.25f);
    }
}
