using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Makes players watch the ball and stretch a leg for it. Only changes the picture.</summary>
public sealed class PlayerIK : Component
{
    // Seconds.
    private const float Foresight = 0.32f; // how long before the touch he gets his leg ready
    private const float TakesItDown = 0.25f; // how long he takes to control the ball after it

    // Units from the player to the ball.
    private const float Touch = 1.05f; // close enough to touch
    private const float TooHigh = 3.6f; // higher than his foot gets
    private const float SlipsBy = 6; // he puts out a leg for a free ball that passes this close
    private const float Blocks = 6.5f; // he tries to block the kick of an opponent this close
    private const float RunsBy = 3; // this close to a carrier, his foot begins to go for the ball
    private const float RunsByClose = 2; // this close, it goes all the way
    private const float LungesFrom = 7; // the same for a tackle
    private const float LungesFully = 4.5f;
    private const float AtHisLegs = 6; // a fast ball is at his legs in a moment
    private const float Covers = 26; // from farther away he can't hide the ball, however low the camera is
    private const float FarAway = 14; // he looks around now and then instead of at the ball
    private const float AtEase = 50; // from farther away he relaxes
    private const float OnHisToes = 32; // this close he is ready to run
    private const float RunUp = 4; // his own ball waits for a run-up, so he stands relaxed

    // Shares of a full movement.
    private const float NotQuite = 0.8f; // his leg falls short of a ball that he won't get
    private const float Threatens = 0.5f; // beside a carrier he only threatens to go for the ball, or it would look like his
    private const float OverHisBall = 0.75f; // with the ball at his feet he bends over it a little, ready to go

    private static readonly int[] Tackles = [Animator.Id("tackle_R_move_L"), Animator.Id("tackle_L_move_R"), Animator.Id("slide")];

    private Animator animator = null!;
    private BallOwner? player;
    private SeenStature? stature;
    private Vector3 wayBefore;
    private float sinceTaken;

    /// <summary>He looks at this object, whatever the ball does.</summary>
    public SceneObject? Greets { get; set; }

    protected override void Awake() => (animator, player, Enabled) = (Get<Animator>()!, Get<BallOwner>(), !World.IsUnseen);
    protected override void Start() => (stature = SeenStature.In(World)).Add(animator);
    protected override void OnDestroyed() => stature?.Remove(animator);

    protected override void LateUpdate()
    {
        if (Ball.Instance is not { } ball) return;
        bool own = ball.Owner is { } owner && owner.Object == Object;
        bool gameRuns = player is { ParentTeam.Game.IsPlaying: true }, inPlay = gameRuns && player!.Type == FieldObjectType.FieldPlayer;
        BodyPose body = animator.Body;
        Vector3 way = ball.Position - Object.Position, comes = (way - wayBefore) / MathF.Max(Time.DeltaTime, 1e-3f);
        wayBefore = way;
        sinceTaken = own && !ComesDown(ball) ? sinceTaken + Time.DeltaTime : 0;

        body.BallNear = way.LengthSquared() < AtHisLegs * AtHisLegs ? ball.SeenAt : null;
        if (way.LengthSquared() < Covers * Covers && ball.Owner is not { BallInHands: true }) // arms around the ball would count as hiding it
            ball.Get<SeenBall>()?.Notice(Get<FigureRenderer>(), way, comes, own);
        body.InOwnStep = !own;
        body.ReadyOnTheMove = !inPlay;
        body.Alert = Greets.Alive() != null || player is not { ParentTeam.Game.MenWantBall: true } ? 0
            : own ? OverHisBall * Mathx.InverseLerp(RunUp, RunsBy, way.Length()) : Mathx.InverseLerp(AtEase, OnHisToes, way.Length());
        body.LookAt = Greets.Alive() is { } greeted ? greeted.Position
            : own ? Glances(1.3f, 0.45f) ? ball.Position : null // mostly he looks where his animation looks
            : Glances(5.5f, 0.12f) && way.LengthSquared() > FarAway * FarAway ? Object.Position + Aside : ball.SeenAt;
        body.SquaresUpTo = inPlay ? WhomHeBars(ball) : null;
        body.Lunges = !own && IsTackling;
        if ((own ? TakesDown(ball) : body.Lunges ? LungesAt(ball, way) : GoesToMeet(ball, way, comes, inPlay)) is { } leg)
            (body.Meets, body.MeetsAt, body.MeetsIn) = leg with { At = leg.At - LeavesRoom(ball, way, comes) };
        else body.Meets = 0;
    }

    /// <summary>A defender in front of an opponent with the ball faces him and watches his feet.</summary>
    private Vector3? WhomHeBars(Ball ball)
    {
        const float near = 24; // units
        if (player!.IsPlayerControlled || ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier
            || carrier.ParentTeam == player.ParentTeam) return null;
        Vector3 way = (Object.Position - carrier.Position).Flat();
        return way.Length() < near && Vector3.Dot(way, carrier.Object.Forward) > 0 ? carrier.Position : null;
    }

    // ---------------------------------------------------------------- where his leg goes: how far, and when it must be there

    /// <summary>A ball that nobody stops flies past in front of his foot, not through it. So his foot stays this much closer to his body.</summary>
    private Vector3 LeavesRoom(Ball ball, Vector3 way, Vector3 comes)
    {
        const float quick = 15, before = 0.9f; // units a second, units
        bool getsPast = !ball.HasOwner && comes.Flat().Length() > quick
            && (SecondsUntil(Touch, way, comes) == float.MaxValue || (player is SoccerPlayer man && SolidBodies.IsPlayedPast(ball, man)));
        return getsPast ? (ball.SeenAt - Object.Position - animator.Body.Aside).Flat().Normalized() * before : default;
    }

    /// <summary>Off his chest, and not at his feet yet: one of them goes to meet it.</summary>
    private static bool ComesDown(Ball ball)
    {
        const float low = 0.8f;
        return ball.Owner is { BallInHands: false } && ball.SeenAt.Y > low;
    }

    private (float Share, Vector3 At, float In)? TakesDown(Ball ball)
    {
        bool plays = ball.Parent?.Get<BallAnchor>() is { NeedsFoot: true };
        return (plays ? 1 : Mathx.InverseLerp(TakesItDown, 0.05f, sinceTaken), ball.SeenAt, plays ? BallAnchor.Foresight : 0);
    }

    private bool IsTackling => Array.IndexOf(Tackles, animator.NextState(2) is var next and not 0 ? next : animator.CurrentState(2)) >= 0;

    private static (float Share, Vector3 At, float In)? LungesAt(Ball ball, Vector3 way) =>
        (Mathx.InverseLerp(LungesFrom, LungesFully, way.Flat().Length()), ball.SeenAt, 0);

    private (float Share, Vector3 At, float In)? GoesToMeet(Ball ball, Vector3 way, Vector3 comes, bool inPlay)
    {
        if (!ball.HasOwner && ball.IsMoving && SecondsUntil(Touch, way, comes) is var time and < Foresight
            && ball.SinceKick + time > Ball.CannotCatchTimeout) return Soon(ball, comes, time, 1); // until then nobody can take it
        if (!inPlay) return null;
        float away = way.Flat().Length();
        if (!ball.HasOwner && !LetsThrough(ball) && GoesWhereItPasses(ball, way, comes) is { } late) return Lunge(late);
        if (ball.Owner is not { BallInHands: false } carrier || carrier.ParentTeam == player!.ParentTeam) return null;
        if (carrier is SoccerPlayer { IsReleasing: true } && away < Blocks) return Lunge((1, ball.SeenAt, 0));
        if (PutsFootOut(way, comes)) return Lunge((NotQuite, ball.SeenAt, 0));
        return (Threatens * Mathx.InverseLerp(RunsBy, RunsByClose, away), ball.SeenAt, 0);

        (float, Vector3, float) Lunge((float, Vector3, float) leg)
        {
            animator.Body.Lunges = player!.Controller.CanUpdateMovement;
            return leg;
        }
    }

    private double putOut = double.NegativeInfinity;

    /// <summary>
    /// A player doesn't let an opponent run past with the ball as if it weren't there. Even if he can't win it, he puts out a foot and stumbles on.
    /// </summary>
    private bool PutsFootOut(Vector3 way, Vector3 comes)
    {
        const float reach = 4.6f; // units
        const float soon = 0.22f; // seconds until the ball passes him
        const float stays = 0.3f; // seconds that the foot stays out
        const float again = 1.6f; // seconds until he may do it again
        const float sways = 0.8f; // 1 is a hard push
        double since = Time.Now - putOut;
        if (since < stays) return true;
        if (since < again || player is not SoccerPlayer { IsPlayerControlled: false, Controller.CanUpdateMovement: true }) return false;
        (way, comes) = (way.Flat(), comes.Flat());
        float nearest = -Vector3.Dot(way, comes) / MathF.Max(comes.LengthSquared(), 1);
        if (way.Length() > reach || nearest > soon || Vector3.Dot(way, Object.Forward) < -1) return false;
        putOut = Time.Now;
        animator.Body.Jolt(way.Normalized() * sways);
        return true;
    }

    /// <summary>
    /// A leg that followed a hard ball would be too late. So it goes where the ball will pass closest and stays there for a moment.
    /// </summary>
    private static (float, Vector3, float)? GoesWhereItPasses(Ball ball, Vector3 way, Vector3 comes)
    {
        const float slow = 4, stays = 0.14f; // units a second, seconds
        float pace = comes.Flat().Length(), nearest = -Vector3.Dot(way.Flat(), comes.Flat()) / MathF.Max(pace * pace, 1);
        if (pace < slow || nearest is < -stays or > Foresight || (way + comes * nearest).Flat().Length() > SlipsBy) return null;
        float soon = MathF.Max(0, nearest), early = soon / Foresight;
        Vector3 there = ball.SeenAt + comes * nearest;
        there.Y = MathF.Max(Core.BallZeroY, there.Y + FootballMath.BallGravity.Y * nearest * soon / 2);
        return Height(there, ball) < TooHigh ? (NotQuite * (1 - early * early), there, soon) : null;
    }

    /// <summary>He doesn't reach for his own kick, or for a team-mate's pass to somebody else.</summary>
    private bool LetsThrough(Ball ball) => ball.PreviousOwner is not { } passer || passer == player
        || (passer.ParentTeam == player!.ParentTeam && !player.IsPlayerControlled && ball.IsPassed);

    private static (float, Vector3, float)? Soon(Ball ball, Vector3 comes, float time, float share)
    {
        Vector3 there = ball.SeenAt + comes * time;
        there.Y = MathF.Max(Core.BallZeroY, there.Y + FootballMath.BallGravity.Y * time * time / 2);
        return (Height(there, ball) < TooHigh ? share * (1 - time / Foresight) : 0, there, time);
    }

    /// <summary>The ball's real height: it may be drawn higher.</summary>
    private static float Height(Vector3 seen, Ball ball) => seen.Y + ball.Position.Y - ball.SeenAt.Y;

    // ---------------------------------------------------------------- where he looks

    /// <summary>True now and then, at a different time for each player.</summary>
    private bool Glances(float every, float share) => (Time.Now / every + animator.Offbeat * 17) % 1 < share;

    /// <summary>A look over one shoulder, then over the other.</summary>
    private Vector3 Aside => (Object.Right * ((int)(Time.Now / 5.5f) % 2 == 0 ? 6 : -6)) + Object.Forward * 2 + Vector3.UnitY * 2;

    /// <summary>Seconds until a ball that is <paramref name="way"/> from him and moves by <paramref name="comes"/> a second is this close.</summary>
    private static float SecondsUntil(float near, Vector3 way, Vector3 comes)
    {
        (way, comes) = (way.Flat(), comes.Flat());
        float pace = comes.LengthSquared(), nearest = -Vector3.Dot(way, comes) / MathF.Max(pace, 1e-3f);
        float miss = (way + comes * nearest).LengthSquared();
        return pace < 4 || nearest < 0 || miss > near * near ? float.MaxValue : MathF.Max(0, nearest - MathF.Sqrt((near * near - miss) / pace));
    }
}
