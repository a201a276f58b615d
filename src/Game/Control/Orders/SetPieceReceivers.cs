using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Decides who gets a throw-in, a corner or a goalkeeper's kick.</summary>
internal sealed class SetPieceReceivers(PlayerInputManager hands) : HandsPart(hands)
{
    public const float WidestThrow = 55; // degrees to either side

    // Units.
    private const float ShortThrow = 15, LongThrow = 50;
    private const float ShortGoalKick = 45;
    private const float GoalKickFinds = 22; // between the receiver and the place where the ball comes down

    /// <summary>The player to whom the arrow points. Holding the key finds one farther away. Null: the ball just goes in that direction.</summary>
    public SoccerPlayer? OfThrow(Team team, SoccerPlayer thrower, float power)
    {
        if (AlongArrow is not { } direction) return null;
        bool isTurned = Aiming.HasJustPointed && Game!.ShootingAngle.X != steppedTo;
        if (throwsTo is var (by, to) && by == thrower && !isTurned && Receivers.Beyond(power) == 0 && IsInReach(thrower, to)) return to;
        SoccerPlayer? mate = Receivers.MeantReceiver(team, thrower, direction, Mathx.Lerp(ShortThrow, LongThrow, Receivers.Beyond(power)));
        if (mate == null || !IsInReach(thrower, mate)) mate = null;
        throwsTo = mate != null ? (thrower, mate) : null;
        return mate;
    }

    private static bool IsInReach(SoccerPlayer thrower, SoccerPlayer man) => Vector3.Distance(thrower.Position, man.Position) < LongThrow;

    /// <summary>
    /// At a throw-in, a tapped key chooses the next player on that side, because it would hardly turn the arrow. A key that points roughly along the
    /// arrow keeps the marked player: keys only know eight directions.
    /// </summary>
    /// <param name="way">The direction of the key, over the ground.</param>
    /// <returns>False if the throw-in can't be aimed now.</returns>
    public bool StepAside(Vector3 way)
    {
        const float nextFrom = 4, sameWithin = 40; // degrees
        if (Player is not { ParentTeam: { } team } thrower || AlongArrow is not { } ahead) return false;
        Vector2 angle = Game!.ShootingAngle;
        float side = Mathx.DeltaAngle(angle.X, YawOf(way));
        if (MathF.Abs(side) < sameWithin)
        {
            steppedTo = angle.X;
            return true;
        }
        (SoccerPlayer? next, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == thrower || !IsInReach(thrower, mate)) continue;
            float yaw = YawOf(mate.Position - thrower.Position), off = Mathx.DeltaAngle(angle.X, yaw) * MathF.Sign(side);
            if (off > nextFrom && off < least && MathF.Abs(yaw) < WidestThrow) (next, least) = (mate, off);
        }
        if (next != null)
        {
            Game.SetShootingArrow(YawOf(next.Position - thrower.Position), angle.Y, noClamp: true);
            throwsTo = (thrower, next);
        }
        steppedTo = Game.ShootingAngle.X; // without a next player the last one stays
        return true;

        float YawOf(Vector3 there) => SetPieceTaps.ArrowYaw(SetPieceTaps.ToArrow(there.Flat()));
    }

    /// <summary>The arrow's angle after the last tapped key. If it is still the same, nobody has turned the arrow since.</summary>
    private float steppedTo = float.NaN;

    /// <summary>The chosen receiver, who stays the same until the arrow is turned, however the players move.</summary>
    private (SoccerPlayer By, SoccerPlayer To)? throwsTo;

    private Vector3? AlongArrow => SetPieceTaps.Arrow is { } arrow
        ? Vector3.Transform(arrow.Right, Mathx.Turn(Game!.ShootingAngle.X)).Flat().Normalized() : null;

    /// <summary>The receiver of a goal kick: the player nearest to where it would come down.</summary>
    public SoccerPlayer? OfGoalKick(float power)
    {
        if (Player is not { ParentTeam: { } team } keeper || AlongArrow is not { } direction) return null;
        float reach = PhysicsBallMovement.AngleKickReach(Game!.ShootingAngle.Y, power, Ball!.Movement.DragKoef);
        SoccerPlayer? mate = Receivers.MeantReceiver(team, keeper, direction, reach);
        return mate != null && Vector3.Distance(keeper.Position + direction * reach, mate.Position) < GoalKickFinds ? mate : null;
    }

    /// <summary>The receiver of a kick out of the goalkeeper's hands: near the place where it comes down, and preferably unmarked.</summary>
    public SoccerPlayer? OfKickOut(Team team, SoccerPlayer keeper, float power)
    {
        const float farthest = 45; // units
        if (OtherTeam(team) is not { } opponents) return null;
        Vector3 place = Delivery.KickOutAt(keeper, Receivers.PassAim(team), power);
        (SoccerPlayer? best, float least) = (null, farthest);
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer }) continue;
            Vector3 way = (mate.Position - keeper.Position).Flat();
            float off = Vector3.Distance(mate.Position, place) + Opposition.Costs(opponents, keeper, mate, way, way.Length());
            if (off < least) (best, least) = (mate, off);
        }
        return best;
    }

    /// <summary>The player on whom a corner would come down if the key were released now. His mark tells the user when to release it.</summary>
    public SoccerPlayer? OfCorner(Team team, float filled)
    {
        const float reach = 6; // units that he can move for a header
        if (Game is not { IsMatch: true } || AlongArrow is not { } direction) return null;
        float far = PhysicsBallMovement.AngleKickReach(Game.ShootingAngle.Y, ShootPress.PowerOfCorner(filled), Ball!.Movement.DragKoef);
        Vector3 place = Ball.Position + direction * far;
        return team.GetClosestPlayer(place, Player) is { } mate && Vector3.Distance(mate.Position, place) < reach ? mate : null;
    }

    /// <summary>
    /// The receiver of a short goal kick: the nearest on the side to which the stick or the arrow points, otherwise the nearest unmarked one.
    /// </summary>
    /// <param name="way">The direction of a click. Null: the stick points.</param>
    public SoccerPlayer? OfShortGoalKick(Vector3? way = null)
    {
        const float clearlyAside = 12; // degrees
        if (Player is not { ParentTeam: { } team } keeper || AlongArrow is not { } ahead) return null;
        if (way == null && Aiming.Points) way = Steering.Pointed;
        else if (way == null && MathF.Abs(Game!.ShootingAngle.X) > clearlyAside) // the arrow was turned before the press
            way = Vector3.Transform(ahead, Mathx.Turn(MathF.CopySign(90, Game.ShootingAngle.X)));
        return way is { } side // all players stand ahead of the keeper, so a push to the side means diagonally ahead
            ? Receivers.ReceiverTowards(team, keeper, keeper.Position + (ahead + side.Normalized()).Normalized() * ShortGoalKick)
            : Receivers.Freest(team, keeper, ahead, Receivers.ShortestMeant);
    }
}
