using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Whoever is played the ball with an opponent at his side and is not led anywhere yet turns his back to him and steps away: no foot gets past
/// his body to the ball.
/// </summary>
internal sealed class Shielding(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds until eyes have found the man who has it now, and units at which an opponent is at him.</summary>
    private const float FindsHim = 0.5f, AtHisSide = 7;
    /// <summary>So far from a line nobody steps towards it.</summary>
    private const float Room = 6;

    /// <summary>In every frame.</summary>
    public void Watch()
    {
        bool isLed = Steering.IsPushed || PassPress.PassDown || ShootPress.ShootDown;
        if (isLed || !IsMatchPlay || !HasBall || Time.Now - Kicks.OwnerSince > FindsHim) return;
        if (Ball!.PreviousOwner?.ParentTeam == Player!.ParentTeam) StepAway(); // else he has won it, and runs on
    }

    public void StepAway()
    {
        if (!Situation.CanMove || OtherTeam(Player!.ParentTeam)?.GetClosestPlayer(Player.Position) is not { } rival) return;
        Vector3 way = (Player.Position - rival.Position).Flat();
        if (way.Length() > AtHisSide) return;
        if (Player.Position.Z * way.Z > 0 && MathF.Abs(Player.Position.Z) > PitchMeasures.HalfWidth - Room) way.Z = 0;
        if (Player.Position.X * way.X > 0 && MathF.Abs(Player.Position.X) > PitchMeasures.HalfLength - Room) way.X = 0;
        if (way != default) CurrentController!.InputMovePlayerTo(new Vector3(StickView.Towards(World, way), 0), AllowSprint, true);
    }
}
