using Corvane.Engine.Animation;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// A free ball bounces off the legs, trunk or head of whoever is in its way and does not play it. A player's collider can't do that: it
/// serves to take the ball, and sleeps while he may not.
/// </summary>
public sealed class SolidBodies : Component
{
    /// <summary>Men farther from the ball need no look: no ball flies so far in a step, and no limb reaches so far.</summary>
    private const float Sight = 6;
    /// <summary>From the middle of the ball to the middle of what it touches: a trunk, a rival's legs, and a man who lies there.</summary>
    private const float Thick = 0.75f, Legs = 0.85f, ThickLying = 0.6f;
    /// <summary>Half the length of a body, without its round ends.</summary>
    private const float Half = 1.3f;
    /// <summary>Heights over the grass: the middle of a man who lies there, and the hips and chest of one who stands.</summary>
    private const float LiesAt = 0.35f, Hips = 1.6f, Chest = 2.4f;
    /// <summary>
    /// He puts a leg out to an opponent's kick that passes so near, though it is too fast for him to keep. The longer reach is for a man
    /// who tackles already, and for the user's.
    /// </summary>
    private const float Leg = 1.7f, StretchedLeg = 2;
    /// <summary>
    /// For so many seconds after a kick nobody gets a leg out: the ball meets his body or gets past him. Only a leg that is out already, since
    /// he tackles, blocks it so near.
    /// </summary>
    internal const float Surprised = 0.12f;
    private const float LegInTheWay = 1.75f;
    /// <summary>A shot that is seen to meet an opponent does meet him; who has had no time to move only with what he is, and not with a leg.</summary>
    private const float BlocksShot = 2, BlocksByStandingThere = 1.55f;
    /// <summary>A ball that will come so near is left to him if he can take it: it doesn't bounce off.</summary>
    internal const float Grasp = 1.05f;

    /// <summary>Units between kicker and opponent: so near a pass gets past him.</summary>
    internal const float UponHim = 4;

    /// <summary>Whom the present kick has already made duck or stretch a leg.</summary>
    private readonly HashSet<SoccerPlayer> stirred = [];
    private float sinceKick;

    public required ITeamGame Game { get; init; }
    public required Team[] Teams { get; init; }

    /// <summary>Looked at before each step of the ball: a hard kick beside somebody would be past him within one frame.</summary>
    protected override void FixedUpdate()
    {
        if (!Game.IsPlaying || Ball.Instance is not { HasOwner: false, IsMoving: true } ball) return;
        Vector3 place = ball.Movement.Body.Place;
        SoccerPlayer? playedPast = null; // of several the nearest: in the next step the ball meets no other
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
    /// What the user's side passes gets past an opponent who stands right before the kicker: else the ball would lie at his own foot again, as
    /// if he had never kicked it.
    /// </summary>
    internal static bool IsPlayedPast(Ball ball, SoccerPlayer man)
    {
        if (ball.SinceKick > Surprised || ball.WasReflected || ball.IsShot || man.Type != FieldObjectType.FieldPlayer) return false;
        return ball.PreviousOwner is SoccerPlayer { ParentTeam: { IsPlayerControlled: true } team } kicker && team != man.ParentTeam
            && Vector3.DistanceSquared(kicker.Position, man.Position) < UponHim * UponHim;
    }

    /// <summary>
    /// A hard ball just misses him: he ducks away from it or, if it is low and an opponent's, gets a leg out too late. Only moves his body.
    /// </summary>
    private void Stir(Ball ball, SoccerPlayer man, Vector3 place)
    {
        const float hard = 15, close = 3, foresees = 0.25f, knee = 1.2f, overHead = 4.2f, ducks = 1.1f; // units, a second, and seconds
        if (ball.SinceKick < sinceKick) stirred.Clear();
        sinceKick = ball.SinceKick;
        Vector3 pace = ball.Movement.Body.Velocity, from = (place - man.Position).Flat();
        if (place.Y > overHead || pace.LengthSquared() < hard * hard || man == ball.PreviousOwner || man.Type == FieldObjectType.Goalkeeper) return;
        float soon = -Vector3.Dot(from, pace) / pace.Flat().LengthSquared();
        Vector3 misses = from + pace.Flat() * soon;
        if (soon is <= 0 or > foresees || misses.Length() > close) return;
        if (IsGoingFor(man) || !man.Controller.CanUpdateMovement || !stirred.Add(man)) return;
        if (place.Y < knee && ball.PreviousOwner?.ParentTeam != man.ParentTeam) man.Controller.KnocksBall(misses);
        else man.Object.Get<Animator>()?.Body.Jolt(-misses.Normalized() * ducks);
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
        if (soon <= 0) return; // it has passed him
        Vector3 off = from + pace * MathF.Min(soon, dt);
        off -= axis * Math.Clamp(Vector3.Dot(off, axis), -Half, Half);
        if (ball.CanBeTakenBy(man) && (lies || IsGoingFor(man) || (from + pace * soon).Flat().LengthSquared() < Grasp * Grasp)) return;
        bool isRival = ball.PreviousOwner?.ParentTeam != man.ParentTeam, seesIt = ball.SinceKick > Surprised;
        bool hasLegOut = isRival && place.Y < Chest && (lies ? body.IsSlideFull() : body.IsTackling || (seesIt && body.CanUpdateMovement));
        float reach = hasLegOut ? LegOf(man, canStretch: seesIt && !lies) : lies ? ThickLying : isRival && place.Y < Hips ? Legs : Thick;
        if (ball.IsShot && isRival && !lies && place.Y < Chest) reach = MathF.Max(reach, seesIt ? BlocksShot : BlocksByStandingThere);
        if (off.LengthSquared() >= reach * reach) return;
        bool blocks = hasLegOut && !lies && !seesIt && !ball.WasReflected && !ball.IsShot && body.IsTackling;
        if (blocks && ball.PreviousOwner is SoccerPlayer kicker) man.Tackling.Block(kicker, ball);
        else ball.BounceOff(man, off.Normalized(), wantsIt: hasLegOut);
    }

    private static float LegOf(SoccerPlayer man, bool canStretch) =>
        !canStretch ? LegInTheWay : man.Controller.IsTackling || man.IsPlayerControlled ? StretchedLeg : Leg;

    /// <summary>He is after the ball and will stretch for it, so it need not come within his grasp.</summary>
    private static bool IsGoingFor(SoccerPlayer man) =>
        man.Type == FieldObjectType.Goalkeeper || (man.IsAtTheBall && man.Controller.CanUpdateMovement);
}
