using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control;

/// <summary>Starts the movements that send off the ball: passes, shots, penalties and throw-ins.</summary>
internal sealed class Kicking(NewPlayerController legs) : LegsPart(legs)
{
    // Shares of a clip that are skipped, so that the ball leaves sooner.
    private const float SkippedBackswing = 0.1f; // the user's player has swung back while the key was down
    private const float SkippedLeap = 0.23f; // for headers: the player has already leapt to meet the ball
    /// <summary>Clips of kicks to the side or behind take longer to reach the ball. Skipping more makes all kicks of the user equally fast.</summary>
    private static float SkippedBackswingFor(float angle) => MathF.Abs(angle) switch { > 135 => 0.2f, > 60 => 0.16f, _ => SkippedBackswing };

    // ---------------------------------------------------------------- kicks

    /// <param name="angle">Degrees from where the player faces to the target, positive to the right. It decides the clip.</param>
    public void PassAnim(Vector3 target, float angle)
    {
        Legs.ClearStops();
        Animator?.SetFloat(NewPlayerController.PassAngle, angle);
        Animator?.SetFloat(NewPlayerController.WindUp, Player.IsPlayerControlled ? SkippedBackswingFor(angle) : 0);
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
        Animator?.SetFloat(NewPlayerController.WindUp, header ? SkippedLeap : Player.IsPlayerControlled ? SkippedBackswingFor(angle) : 0);
        Animator?.SetTrigger(NewPlayerController.Kick);
        if (header) LeapFor(Position, 0);
        else KickTo(target);
    }

    private void KickTo(Vector3 target)
    {
        Animator?.Body.Kick(target);
        Legs.BallAnchorRootMotion?.Get<BallAnchor>()?.PlayTo(target, exactly: Game is { IsMatch: false });
    }

    private const float HeadHeight = 2.4f; // a higher ball is headed, not brought down first
    private const int Header = 5;

    /// <summary>Lifts the player's body off the ground in time for a header. This only changes the picture.</summary>
    /// <param name="place">Where the player will be then.</param>
    /// <param name="after">Seconds until the clip of the header begins.</param>
    public void LeapFor(Vector3 place, float after)
    {
        const float ballAhead = 0.57f, ballHeight = 3.7f; // units: where the clip meets the ball
        const float meetsAfter = 0.1f; // seconds into the clip
        Animator?.Body.Head((place + Legs.Transform.Forward * ballAhead) with { Y = ballHeight * Animator.Body.Stature }, after + meetsAfter);
    }

    /// <summary>The number of the clip: 0 and 2 for targets to the right, 1 and 3 to the left, 4 behind.</summary>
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
            Animator?.Play(NewPlayerController.OutWait, layer: 1); // the camera cuts, so no transition is needed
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
