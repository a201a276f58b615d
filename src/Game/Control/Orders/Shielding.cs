using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Protects the ball. A player who receives it with an opponent beside him, and isn't steered yet, turns his back to the opponent and steps away.
/// </summary>
internal sealed class Shielding(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds after receiving the ball.
    private const float UserFindsHim = 0.5f; // by now the user has seen his player, and steers
    private const float MayGoBackFor = 0.2f; // the first step may lead towards his own goal

    // Units.
    private const float AtHisSide = 7;
    private const float Presses = 14; // opponents farther away don't count
    private const float LineMargin = 6; // nobody steps towards a line that is this near

    private const float LargestWeight = 3; // of one opponent, compared with the wanted direction

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        bool isLed = Steering.IsPushed || PassPress.PassDown || ShootPress.ShootDown;
        double hadIt = Time.Now - Kicks.OwnerSince;
        if (isLed || !IsMatchPlay || !HasBall || hadIt > UserFindsHim) return;
        // After winning it he runs on instead.
        if (Ball!.PreviousOwner?.ParentTeam == Player!.ParentTeam) StepAway(AtHisSide, mayGoHome: hadIt < MayGoBackFor);
    }

    /// <summary>Moves away from all opponents nearby, most from the nearest.</summary>
    /// <param name="near">The player stands still until an opponent is this near.</param>
    /// <param name="ahead">A direction in which he also wants to get on, past opponents in his way.</param>
    /// <param name="mayGoHome">He may move towards his own goal. Only for a step: the user doesn't want to see more of that.</param>
    public void StepAway(float near = Presses, Vector3 ahead = default, bool mayGoHome = false)
    {
        if (!Situation.CanMove || OtherTeam(Player!.ParentTeam) is not { } rivals) return;
        Vector3 way = ahead;
        bool isPressed = ahead != default;
        foreach (SoccerPlayer? rival in rivals.Players)
        {
            if (rival == null || (Player.Position - rival.Position).Flat() is var apart && apart.Length() is var far && far > Presses) continue;
            way += apart.Normalized() * MathF.Min(AtHisSide / MathF.Max(far, 0.1f), LargestWeight);
            isPressed |= far < near;
        }
        if (!isPressed) return;
        if (!mayGoHome && way.X * Player.ParentTeam!.FieldSide.Attack() < 0) way.X = ahead.X;
        if (Player.Position.Z * way.Z > 0 && MathF.Abs(Player.Position.Z) > PitchMeasures.HalfWidth - LineMargin) way.Z = 0;
        if (Player.Position.X * way.X > 0 && MathF.Abs(Player.Position.X) > PitchMeasures.HalfLength - LineMargin) way.X = 0;
        if (way != default) CurrentController!.InputMovePlayerTo(new Vector3(StickView.Towards(World, way), 0), AllowSprint, true);
    }
}
