using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control;

/// <summary>The movements that send a ball on its way: passes, shots, penalties and throws.</summary>
internal sealed class Kicking(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>Share of a kick's clip in which the foot swings back: the user's has done so while the key was down.</summary>
    private const float SwungBack = 0.1f;
    /// <summary>The same of a header: everybody has leapt to meet the ball, and it does not wait at his forehead.</summary>
    private const float Leapt = 0.23f;
    /// <summary>Clips to the side and behind take longer to the ball; a user's ball leaves as soon whatever its way.</summary>
    private static float SwungBackFor(float angle) => MathF.Abs(angle) switch { > 135 => 0.2f, > 60 => 0.16f, _ => SwungBack };

    // ---------------------------------------------------------------- kicks

    /// <param name="angle">From his facing to the target, + to the right: chooses the foot and the turn.</param>
    public void PassAnim(Vector3 target, float angle)
    {
        Legs.ClearStops();
        Animator?.SetFloat(NewPlayerController.PassAngle, angle);
        Animator?.SetFloat(NewPlayerController.WindUp, Player.IsPlayerControlled ? SwungBackFor(angle) : 0);
        Animator?.SetTrigger(NewPlayerController.Pass);
        KickTo(target);
    }

    public void ShootAnim(Vector3 target)
    {
        Legs.ClearStops();
        Vector3 way = (target - Position).Normalized(), ahead = Legs.Transform.Forward;
        bool header = Ball is { } high && high.Position.Y > HeadHeight && Vector3.Dot(way, ahead) > 0.3f;
        float angle = Mathx.SignedAngle(ahead, way);
        Animator?.SetInteger(NewPlayerController.KickNum, header ? Header : KickFor(angle));
        Animator?.SetFloat(NewPlayerController.WindUp, header ? Leapt : Player.IsPlayerControlled ? SwungBackFor(angle) : 0);
        Animator?.SetTrigger(NewPlayerController.Kick);
        if (header) LeapFor(Position, 0);
        else KickTo(target);
    }

    private void KickTo(Vector3 target)
    {
        Animator?.Body.Kick(target);
        Legs.BallAnchorRootMotion?.Get<BallAnchor>()?.PlayTo(target, exactly: Game is { IsMatch: false });
    }

    /// <summary>A ball that comes in above his chest is not brought down first.</summary>
    private const float HeadHeight = 2.4f;
    private const int Header = 5;

    /// <summary>Only seen: he leaves the ground in time for a header.</summary>
    /// <param name="place">Where he will be then.</param>
    /// <param name="after">Seconds until its clip begins.</param>
    public void LeapFor(Vector3 place, float after)
    {
        const float takes = 0.1f, ahead = 0.57f, high = 3.7f; // there the clip has the ball at his forehead
        Animator?.Body.Head((place + Legs.Transform.Forward * ahead) with { Y = high * Animator.Body.Stature }, after + takes);
    }

    /// <summary>0 and 2 serve targets to the right, 1 and 3 to the left, 4 those behind.</summary>
    private static int KickFor(float angle) => angle switch
    {
        > 135 or <= -135 => 4,
        > 55 => 2,
        > 0 => 0,
        > -55 => 1,
        _ => 3,
    };

    public void PenaltyAnim()
    {
        Legs.ClearStops();
        Animator?.SetTrigger(NewPlayerController.RunUp);
        Animator?.SetFloat(NewPlayerController.RunUpSpeed, 1);
    }

    public void ThrowAnim(Vector3 target, bool start = false)
    {
        Legs.ClearStops();
        if (start)
        {
            Animator?.Play(NewPlayerController.OutWait, layer: 1); // he is placed there in a cut
            Animator?.Body.Cut();
            Legs.BallAnchorRootMotion?.Get<BallAnchor>()?.TakeIn();
            return;
        }
        if (Ball?.Owner is SoccerPlayer { IsPlayerControlled: true } thrower && Game is { } game)
            thrower.SetAngle(game.ShootingAngle.X - (Ball.Position.Z < 0 ? 0 : 180));
        else Legs.LookAt(target);
        Animator?.SetTrigger(NewPlayerController.ThrowIn);
    }
}
