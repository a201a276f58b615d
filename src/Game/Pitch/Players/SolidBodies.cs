using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Makes a free ball bounce off players who are in its way but don't play it. Their colliders can't do that: they are there for taking the ball, and
/// are off while a player may not take it.
/// </summary>
public sealed class SolidBodies : Component
{
    // Distances are in units.
    private const float Sight = 6; // players farther from the ball are skipped: neither the ball nor a limb gets that far in one step

    // From the middle of the ball to the middle of what it hits.
    private const float Thick = 0.75f; // a trunk
    private const float Legs = 0.85f; // an opponent's legs
    private const float ThickLying = 0.6f; // a player on the ground

    private const float Half = 1.3f; // half the length of a body, without its rounded ends
    private const float LiesAt = 0.35f; // height of the middle of a player on the ground
    private const float Hips = 1.6f, Chest = 2.4f; // heights of a standing player

    // An opponent puts a leg out to a kick that passes this close, even if it is too fast to control.
    private const float Leg = 1.7f;
    private const float StretchedLeg = 2; // for the user's player, and for players who are already tackling

    /// <summary>Seconds after a kick in which nobody can react with a leg. Only one that is already out in a tackle blocks the ball.</summary>
    internal const float Surprised = 0.12f;
    private const float LegInTheWay = 1.75f; // reach of such a leg

    // A shot that seems to hit an opponent does hit him.
    private const float BlocksShot = 2;
    private const float BlocksByStandingThere = 1.55f; // if he had no time to move

    /// <summary>A ball that will come this close to a player who can take it doesn't bounce off him.</summary>
    internal const float Grasp = 1.05f;
    /// <summary>A pass gets past an opponent who is this close to the kicker.</summary>
    internal const float UponHim = 4;

    /// <summary>Players who have already ducked or put out a leg because of the current kick.</summary>
    private readonly HashSet<SoccerPlayer> stirred = [];
    private float sinceKick;

    public required ITeamGame Game { get; init; }
    public required Team[] Teams { get; init; }

    /// <summary>Runs before each physics step: within one frame a hard kick would already be past.</summary>
    protected override void FixedUpdate()
    {
        if (!Game.IsPlaying || Ball.Instance is not { HasOwner: false, IsMoving: true } ball) return;
        Vector3 place = ball.Movement.Body.Place;
        SoccerPlayer? playedPast = null; // the closest of them: the ball meets no other in the next step, and can ignore only one
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
            {
                if (man is not { IsDummy: false } || Vector3.DistanceSquared(man.Position, place) >= Sight * Sight) continue;
                Stir(ball, man, place);
                if (!IsPlayedPast(ball, man))
                {
                    if (ball.MayMeet(man)) Meet(ball, man, place, Time.FixedDeltaTime);
                }
                else if (playedPast == null || Vector3.DistanceSquared(man.Position, place) < Vector3.DistanceSquared(playedPast.Position, place))
                    playedPast = man;
            }
        if (playedPast != null) FlyThrough(ball, playedPast);
    }

    /// <summary>
    /// A pass by the user's team gets past an opponent right in front of the kicker. Otherwise the ball would end up at the kicker's feet again, as
    /// if he had never kicked it.
    /// </summary>
    internal static bool IsPlayedPast(Ball ball, SoccerPlayer man)
    {
        if (ball.SinceKick > Surprised || ball.WasReflected || ball.IsShot || man.Type != FieldObjectType.FieldPlayer) return false;
        return ball.PreviousOwner is SoccerPlayer { ParentTeam: { IsPlayerControlled: true } team } kicker && team != man.ParentTeam
            && Vector3.DistanceSquared(kicker.Position, man.Position) < UponHim * UponHim;
    }

    /// <summary>
    /// A hard ball just misses a player: he ducks away from it, or, if an opponent has kicked it low or at the goal, puts a leg out too late. Only
    /// animates him.
    /// </summary>
    private void Stir(Ball ball, SoccerPlayer man, Vector3 place)
    {
        const float hard = 15; // units a second
        const float close = 3; // units
        const float knee = 1.2f; // heights
        const float overHead = 4.2f;
        const float foresees = 0.25f; // seconds
        const float ducks = 1.1f; // 1 is a hard push
        const float legStaysOut = 0.2f; // seconds
        if (ball.SinceKick < sinceKick) stirred.Clear();
        sinceKick = ball.SinceKick;
        Vector3 pace = ball.Movement.Body.Velocity, from = (place - man.Position).Flat();
        if (place.Y > overHead || pace.LengthSquared() < hard * hard || man == ball.PreviousOwner || man.Type == FieldObjectType.Goalkeeper) return;
        float soon = -Vector3.Dot(from, pace) / pace.Flat().LengthSquared();
        Vector3 misses = from + pace.Flat() * soon;
        if (soon is <= 0 or > foresees || misses.Length() > close) return;
        bool isRivals = ball.PreviousOwner?.ParentTeam != man.ParentTeam;
        bool isTheirShot = isRivals && ball.IsShot && place.Y < PitchMeasures.BodyHeight;
        if ((IsGoingFor(man) && !isTheirShot) || !man.Controller.CanUpdateMovement || !stirred.Add(man)) return;
        if (isTheirShot) man.Body?.ThrowOut(place + pace * soon, legStaysOut, hand: false);
        else if (place.Y < knee && isRivals) man.Controller.KnocksBall(misses);
        else man.Body?.Jolt(-misses.Normalized() * ducks);
    }

    private static void FlyThrough(Ball ball, SoccerPlayer man) => ball.Movement.Body.Ignored = man.Object.Get<Collider>();

    private static void Meet(Ball ball, SoccerPlayer man, Vector3 place, float dt)
    {
        if (place.Y < Hips && ball.IsShotOfHisSide(man))
        {
            FlyThrough(ball, man);
            return;
        }
        AbstractController body = man.Controller;
        bool lies = body.IsOnTheGround || body.IsDownForMates;
        Vector3 axis = lies ? body.LiesAlong : Vector3.UnitY;
        Vector3 from = place - man.Position - Vector3.UnitY * (lies ? LiesAt : Half);
        Vector3 pace = ball.Movement.Body.Velocity - (lies ? default : man.WayIn(1));
        Vector3 across = pace - axis * Vector3.Dot(pace, axis);
        float soon = -Vector3.Dot(from, across) / MathF.Max(across.LengthSquared(), 1);
        if (soon <= 0) return; // the ball has passed him
        Vector3 off = from + pace * MathF.Min(soon, dt);
        off -= axis * Math.Clamp(Vector3.Dot(off, axis), -Half, Half);
        bool canTakeIt = ball.CanBeTakenBy(man);
        if (canTakeIt && (IsGoingFor(man) || (!lies && (from + pace * soon).Flat().LengthSquared() < Grasp * Grasp))) return;
        bool isRival = ball.PreviousOwner?.ParentTeam != man.ParentTeam, isReady = man.HasFootReady;
        bool seesIt = isReady || ball.SinceKick > Surprised;
        bool stretches = lies ? !canTakeIt && body.IsSlideFull() : body.IsTackling || (seesIt && body.CanUpdateMovement);
        bool hasLegOut = isRival && place.Y < Chest && stretches;
        float reach = hasLegOut ? LegOf(man, canStretch: seesIt && !lies) : lies ? ThickLying : isRival && place.Y < Hips ? Legs : Thick;
        if (ball.IsShot && isRival && !lies && place.Y < Chest) reach = MathF.Max(reach, seesIt ? BlocksShot : BlocksByStandingThere);
        if (off.LengthSquared() >= reach * reach) return;
        bool blocks = hasLegOut && !lies && !ball.WasReflected && !ball.IsShot && (isReady || (!seesIt && body.IsTackling));
        if (blocks && ball.PreviousOwner is SoccerPlayer kicker) man.Tackling.Block(kicker, ball);
        else ball.BounceOff(man, off.Normalized(), wantsIt: hasLegOut);
    }

    private static float LegOf(SoccerPlayer man, bool canStretch) =>
        !canStretch ? LegInTheWay : man.Controller.IsTackling || man.IsPlayerControlled ? StretchedLeg : Leg;

    /// <summary>He goes for the ball and will stretch for it, so it need not come within his grasp.</summary>
    private static bool IsGoingFor(SoccerPlayer man) =>
        man.Type == FieldObjectType.Goalkeeper || (man.IsAtTheBall && man.Controller.CanUpdateMovement);
}
