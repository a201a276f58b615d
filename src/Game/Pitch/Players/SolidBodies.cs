using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Nobody is air to a free ball: it bounces off the legs, trunk or head of whoever is in its way and does not play it. His collider is
/// there to take the ball and sleeps while he cannot; his body never does.
/// </summary>
public sealed class SolidBodies : Component
{
    /// <summary>No ball gets farther in a frame, no limb is longer.</summary>
    private const float Sight = 6;
    /// <summary>From the middle of the ball to the middle of a trunk that it touches, and of one that lies there.</summary>
    private const float Thick = 0.75f, ThickLying = 0.6f;
    /// <summary>Half of him, without the round ends.</summary>
    private const float Half = 1.3f, LiesAt = 0.35f, Hips = 1.6f;
    /// <summary>
    /// Whom an opponent's kick passes beside gets a leg to it, though it is too fast for him to keep: farther out if he tackles already, or
    /// is the user's man, for whom somebody has pressed.
    /// </summary>
    private const float Leg = 1.7f, StretchedLeg = 2, Chest = 2.4f;
    /// <summary>Seconds after a kick in which nobody gets a leg out: a ball struck right before him meets his body or gets past him.</summary>
    private const float Surprised = 0.12f;
    /// <summary>What comes so near he takes, if he can.</summary>
    private const float Grasp = 1.05f;

    public required ITeamGame Game { get; init; }
    public required Team[] Teams { get; init; }

    /// <summary>Before each step of the ball: a kick beside somebody would else be past him already.</summary>
    protected override void FixedUpdate()
    {
        if (!Game.IsPlaying || Ball.Instance is not { HasOwner: false, IsMoving: true } ball) return;
        Vector3 place = ball.Movement.Body.Place;
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
            {
                if (man is not { IsDummy: false } || Vector3.DistanceSquared(man.Position, place) >= Sight * Sight) continue;
                Stir(ball, man, place);
                if (ball.MayMeet(man)) Meet(ball, man, place, Time.FixedDeltaTime);
            }
    }

    /// <summary>Who has stirred for this kick.</summary>
    private readonly HashSet<SoccerPlayer> stirred = [];
    private float sinceKick;

    /// <summary>
    /// A hard ball just misses him: he ducks away from it or, if it is low and theirs, gets a leg out too late. Only seen.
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
        if (soon is <= 0 or > foresees || misses.Length() > close || IsGoingFor(man) || !man.Controller.CanUpdateMovement || !stirred.Add(man)) return;
        if (place.Y < knee && ball.PreviousOwner?.ParentTeam != man.ParentTeam) man.Controller.KnocksBall(misses);
        else man.Object.Get<Animator>()?.Body.Jolt(-misses.Normalized() * ducks);
    }

    private static void Meet(Ball ball, SoccerPlayer man, Vector3 place, float dt)
    {
        if (place.Y < Hips && ball.IsShotOfHisSide(man))
        {
            ball.Movement.Body.Ignored = man.Object.Get<Collider>();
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
        bool puts = place.Y < Chest && !lies && ball.SinceKick > Surprised && (body.IsTackling || body.CanUpdateMovement)
            && ball.PreviousOwner?.ParentTeam != man.ParentTeam;
        float reach = lies ? ThickLying : !puts ? Thick : body.IsTackling || man.IsPlayerControlled ? StretchedLeg : Leg;
        if (off.LengthSquared() < reach * reach) ball.BounceOff(man, off.Normalized(), wantsIt: puts);
    }

    /// <summary>He has his eye on it, and stretches for it when it comes no nearer.</summary>
    private static bool IsGoingFor(SoccerPlayer man) =>
        man.Type == FieldObjectType.Goalkeeper || (man.IsAtTheBall && man.Controller.CanUpdateMovement);
}
