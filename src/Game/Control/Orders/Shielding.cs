using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Shields the ball: a player who receives it with an opponent at his side, and is not led anywhere yet, turns his back to him and steps
/// away.
/// </summary>
internal sealed class Shielding(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds until eyes have found the man who has it now, and units at which an opponent is at him.</summary>
    private const float FindsHim = 0.5f, AtHisSide = 7;
    /// <summary>Seconds for which the step may lead towards his own goal.</summary>
    private const float AStep = 0.2f;
    /// <summary>Units from which one is felt, and how much more than the way ahead he counts at most.</summary>
    private const float Presses = 14, MostFear = 3;
    /// <summary>So far from a line nobody steps towards it.</summary>
    private const float Room = 6;

    /// <summary>In every frame.</summary>
    public void Watch()
    {
        bool isLed = Steering.IsPushed || PassPress.PassDown || ShootPress.ShootDown;
        double hadIt = Time.Now - Kicks.OwnerSince;
        if (isLed || !IsMatchPlay || !HasBall || hadIt > FindsHim) return;
        if (Ball!.PreviousOwner?.ParentTeam == Player!.ParentTeam) StepAway(AtHisSide, mayGoHome: hadIt < AStep); // else he has won it, and runs on
    }

    /// <summary>From all who could come for it, and most from the nearest.</summary>
    /// <param name="near">Before somebody is so near he stands.</param>
    /// <param name="ahead">He also wants to get that way, and past whoever bars it.</param>
    /// <param name="mayGoHome">For a step: nobody wants to see his man carry the ball towards his own goal by himself.</param>
    public void StepAway(float near = Presses, Vector3 ahead = default, bool mayGoHome = false)
    {
        if (!Situation.CanMove || OtherTeam(Player!.ParentTeam) is not { } rivals) return;
        Vector3 way = ahead;
        bool isPressed = ahead != default;
        foreach (SoccerPlayer? rival in rivals.Players)
        {
            if (rival == null || (Player.Position - rival.Position).Flat() is var apart && apart.Length() is var far && far > Presses) continue;
            way += apart.Normalized() * MathF.Min(AtHisSide / MathF.Max(far, 0.1f), MostFear);
            isPressed |= far < near;
        }
        if (!isPressed) return;
        if (!mayGoHome && way.X * Player.ParentTeam!.FieldSide.Attack() < 0) way.X = ahead.X;
        if (Player.Position.Z * way.Z > 0 && MathF.Abs(Player.Position.Z) > PitchMeasures.HalfWidth - Room) way.Z = 0;
        if (Player.Position.X * way.X > 0 && MathF.Abs(Player.Position.X) > PitchMeasures.HalfLength - Room) way.X = 0;
        if (way != default) CurrentController!.InputMovePlayerTo(new Vector3(StickView.Towards(World, way), 0), AllowSprint, true);
    }
}
