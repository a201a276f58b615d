using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>To whom a throw-in, a corner or a goalkeeper's kick goes.</summary>
internal sealed class SetPieceReceivers(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Degrees to either side.</summary>
    public const float WidestThrow = 55;
    private const float ShortThrow = 15, LongThrow = 50, GoalKickFinds = 22, ShortGoalKick = 45;

    /// <summary>Who stands where the arrow points; the longer the key is held, the farther away. Nobody: the ball just goes there.</summary>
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
    /// A tapped key hardly turns the arrow of a throw-in: it means the next man on that side; and one that points about along the arrow the man who is
    /// ringed already, for keys know only eight ways.
    /// </summary>
    /// <param name="way">Over the ground, as the key points.</param>
    /// <returns>False: there is nobody to whom it could lead.</returns>
    public bool StepAside(Vector3 way)
    {
        const float clearly = 4, along = 40; // degrees
        if (Player is not { ParentTeam: { } team } thrower || AlongArrow is not { } ahead) return false;
        Vector2 angle = Game!.ShootingAngle;
        float side = Mathx.DeltaAngle(angle.X, YawOf(way));
        if (MathF.Abs(side) < along)
        {
            steppedTo = angle.X;
            return true;
        }
        (SoccerPlayer? next, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == thrower || !IsInReach(thrower, mate)) continue;
            float yaw = YawOf(mate.Position - thrower.Position), off = Mathx.DeltaAngle(angle.X, yaw) * MathF.Sign(side);
            if (off > clearly && off < least && MathF.Abs(yaw) < WidestThrow) (next, least) = (mate, off);
        }
        if (next != null)
        {
            Game.SetShootingArrow(YawOf(next.Position - thrower.Position), angle.Y, noClamp: true);
            throwsTo = (thrower, next);
        }
        steppedTo = Game.ShootingAngle.X; // nobody there: it stays with the last one
        return true;

        float YawOf(Vector3 there) => SetPieceTaps.ArrowYaw(SetPieceTaps.ToArrow(there.Flat()));
    }

    /// <summary>Where the arrow points since then, if nobody has turned it on.</summary>
    private float steppedTo = float.NaN;

    /// <summary>However they run about, he stays the one until the arrow is turned.</summary>
    private (SoccerPlayer By, SoccerPlayer To)? throwsTo;

    private Vector3? AlongArrow => SetPieceTaps.Arrow is { } arrow
        ? Vector3.Transform(arrow.Right, Mathx.Turn(Game!.ShootingAngle.X)).Flat().Normalized() : null;

    /// <summary>The same for a goal kick: whoever stands about where it would come down.</summary>
    public SoccerPlayer? OfGoalKick(float power)
    {
        if (Player is not { ParentTeam: { } team } keeper || AlongArrow is not { } direction) return null;
        float reach = PhysicsBallMovement.AngleKickReach(Game!.ShootingAngle.Y, power, Ball!.Movement.DragKoef);
        SoccerPlayer? mate = Receivers.MeantReceiver(team, keeper, direction, reach);
        return mate != null && Vector3.Distance(keeper.Position + direction * reach, mate.Position) < GoalKickFinds ? mate : null;
    }

    /// <summary>Whoever waits about where a goalkeeper's kick comes down, and rather a free man.</summary>
    public SoccerPlayer? OfKickOut(Team team, SoccerPlayer keeper, float power)
    {
        const float aboutThere = 45;
        if (OtherTeam(team) is not { } opponents) return null;
        Vector3 place = Delivery.KickOutAt(keeper, Receivers.PassAim(team), power);
        (SoccerPlayer? best, float least) = (null, aboutThere);
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer }) continue;
            Vector3 way = (mate.Position - keeper.Position).Flat();
            float off = Vector3.Distance(mate.Position, place) + Opposition.Costs(opponents, keeper, mate, way, way.Length());
            if (off < least) (best, least) = (mate, off);
        }
        return best;
    }

    /// <summary>On whom a corner would come down if the key were let go now: then is the moment.</summary>
    public SoccerPlayer? OfCorner(Team team, float filled)
    {
        const float head = 6; // units to which he gets for it
        if (Game is not { IsMatch: true } || AlongArrow is not { } direction) return null;
        float reach = PhysicsBallMovement.AngleKickReach(Game.ShootingAngle.Y, ShootPress.PowerOfCorner(filled), Ball!.Movement.DragKoef);
        Vector3 place = Ball.Position + direction * reach;
        return team.GetClosestPlayer(place, Player) is { } mate && Vector3.Distance(mate.Position, place) < head ? mate : null;
    }

    /// <summary>The nearest on the side to which he, or the arrow, points; or else the nearest who is free.</summary>
    /// <param name="way">To where he has clicked; none: the stick points.</param>
    public SoccerPlayer? OfShortGoalKick(Vector3? way = null)
    {
        const float clearlyAside = 12; // degrees
        if (Player is not { ParentTeam: { } team } keeper || AlongArrow is not { } ahead) return null;
        if (way == null && Aiming.Points) way = Steering.Pointed;
        else if (way == null && MathF.Abs(Game!.ShootingAngle.X) > clearlyAside) // he has turned the arrow before he pressed
            way = Vector3.Transform(ahead, Mathx.Turn(MathF.CopySign(90, Game.ShootingAngle.X)));
        return way is { } side // they all stand before him: who pushes to the side means one half left or right
            ? Receivers.ReceiverTowards(team, keeper, keeper.Position + (ahead + side.Normalized()).Normalized() * ShortGoalKick)
            : Receivers.Freest(team, keeper, ahead, Receivers.ShortestMeant);
    }
}
