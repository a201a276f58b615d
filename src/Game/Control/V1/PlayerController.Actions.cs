/*
 * Runs one action at a time, from the order to the return of normal movement. Orders such as
 * ShootAnim or TackleAnim call Play, which pauses PlayerMovement, notes the starting pose and
 * fires the animator's trigger. Update then calls FollowAction, which places the player, calls
 * Meet at the contact time, and at the end of the clip plays the linked next move or calls
 * EndAction. EndAction clears the shared state, and ActionEnds hands movement back to the agent.
 * While the field action is set, IsAnimating is true and MovePlayerTo refuses orders.
 */
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control.V1;

/// <summary>Kicks, tackles, tricks and moods. An action moves the player along the path of its clip, and he meets the ball on the way.</summary>
public partial class PlayerController
{
    private static readonly int Protest = Animator.Id("protest"), Protest2 = Animator.Id("protest2"), Celebrates = Animator.Id("celebrate2"),
        CelebratesRunning = Animator.Id("celebrate_run"), Stretches = Animator.Id("rozcvicka"), ThrowStance = Animator.Id("throw_stance"),
        Trophy = Animator.Id("trophy");

    /// <summary>
    /// Filled by PathOf the first time a move is needed, so each clip is recorded once for this
    /// player.
    /// </summary>
    private readonly Dictionary<FirstMove, ProceduralAnimation> paths = [];
    private FirstMove? action;
    private ProceduralAnimation? path;
    /// <summary>
    /// The pose at the start of the action. FollowAction computes every position from it instead of
    /// adding up steps, so frame times cause no drift.
    /// </summary>
    private Vector3 startPosition, forwardAxis, rightAxis;
    private float startYaw, sinceStart, turnBy, stretch = 1;
    private bool isTurning, mirrored, hasMet;
    private int lastTrick;

    // ---------------------------------------------------------------- running an action

    /// <param name="stretch">Factor for the clip's movement to the side.</param>
    protected void Play(FirstMove move, bool mirrored = false, float stretch = 1)
    {
        // Only the first action of a chain may pause: a second pause would overwrite the agent's
        // note that he was running, and he would stand still afterwards.
        if (action == null) agent.PauseMovement();
        (action, this.mirrored, this.stretch, sinceStart, hasMet) = (move, mirrored, stretch, 0, false);
        path = PathOf(move);
        (startPosition, startYaw, forwardAxis, rightAxis) = (Transform.Position, Transform.Yaw, Transform.Forward, Transform.Right);
        animator!.SetBool(FirstGraph.Mirror, mirrored);
        animator.SetTrigger(move.Trigger);
        ActionBegins(move);
    }

    /// <summary>The movement recorded in the clip of this action.</summary>
    protected ProceduralAnimation PathOf(FirstMove move) => paths.TryGetValue(move, out ProceduralAnimation? known) ? known
        : paths[move] = FootballerAnimation.Record(animator!.Graph, move.Name, move.ContactEvent);

    private void FollowAction(float dt)
    {
        // Without both a forward and a sideways curve nothing moves, and the action doesn't end
        // here either.
        if (action is not { } move || path is not { ZCurve: { } z, XCurve: { } x } way) return;
        sinceStart += dt;
        // Held at the end of the clip, so a long last frame can't carry him past the final point.
        float t = MathF.Min(sinceStart, z.Length);
        Transform.Position = (startPosition + rightAxis * ((mirrored ? -1 : 1) * stretch * x.At(t)) + forwardAxis * z.At(t)) with { Y = DefaultY };
        // A turn spreads its angle evenly over the clip: from yaw 10 with turnBy 120, he faces 70
        // halfway through. Other clips store a rotation about the vertical axis as y and w, which
        // hold half the angle, hence the factor 2: equal y and w give 45 degrees from Atan2 and a
        // turn of 90, or -90 when mirrored.
        if (isTurning) Transform.Rotation = Mathx.Turn(startYaw + turnBy * t / z.Length);
        else if (way is { RotationChange: true, RotYCurve: { } turnY, RotWCurve: { } turnW })
            Transform.Rotation = Mathx.Turn(startYaw + (mirrored ? -2 : 2) * MathF.Atan2(turnY.At(t), turnW.At(t)) * Mathx.Rad2Deg);
        if (!hasMet && move.ContactEvent.Length > 0 && sinceStart >= way.EventTime)
        {
            // Set before the call, because Meet may lead to a new Play, which clears the flag for
            // its own contact.
            hasMet = true;
            Meet(move);
        }
        // Meet may have ended or replaced the action; its successor must not be ended in its
        // place.
        if (action != move || sinceStart < z.Length) return;
        // The next move keeps the mirroring, but its stretch goes back to 1. ActionEnds runs only
        // after the last move of the chain.
        if (move.Next is { } next) Play(next, mirrored);
        else EndAction();
    }

    protected virtual void ActionBegins(FirstMove move)
    {
        if (move.IsKick || move == FirstMove.Tackle) ToggleColliders(false);
    }

    /// <summary>Ends the action, also when it is cut short.</summary>
    protected void EndAction()
    {
        // The state is cleared before ActionEnds runs, so IsAnimating is already false there and a
        // nested call returns at once.
        if (action is not { } done) return;
        (action, path, isTurning) = (null, null, false);
        ActionEnds(done);
    }

    protected virtual void ActionEnds(FirstMove done)
    {
        // A tackled player's colliders stay off until the timer in Update runs out, even if his
        // action ends earlier.
        if (!isTackled) ToggleColliders(true);
        if (done.IsTrick) trickTimer = Core.TrickCooldown;
        player.SafeUnlock();
        // False if he stood still before the action or was stopped during it; then he gets no new
        // speed.
        if (!agent.ResumeMovement()) return;
        // MoveByDirection expects the reverse of the running direction, so he runs towards
        // LookDirection, which MovePlayerTo set before the turn.
        if (done == FirstMove.TurnLeft || done == FirstMove.TurnRight) agent.MoveByDirection(-LookDirection);
        // Comes after MoveByDirection and sets the top speed anew, without the sprint factor. He
        // carries on well into his speeding up instead of from zero.
        agent.PresetMovement(0.8f, 1, true);
    }

    /// <summary>The foot has met the ball or the opponent.</summary>
    protected virtual void Meet(FirstMove move)
    {
        // Passes, shots and throws take effect here, at the contact, and not when the order is
        // given. The flag for FinishTackling tells a slide from a standing tackle.
        if (move == FirstMove.PassIn || move == FirstMove.PassOut) player.FinishPassing();
        else if (move == FirstMove.Shoot || move == FirstMove.RunUp) player.FinishShooting();
        else if (move == FirstMove.Throw) player.FinishThrowing();
        else if (move == FirstMove.Tackle) player.FinishTackling(false);
        else if (move == FirstMove.Slide) player.FinishTackling(true);
        else if (move.IsTrick && Game is { } game && player is { IsPlayerControlled: true, ParentTeam: { } team }) game.TrickShown(team.TeamSide);
    }

    /// <summary>Turns on the spot. After that the player runs on in the new direction.</summary>
    private void Turn(float angle)
    {
        // A turn never interrupts a running action.
        if (IsAnimating) return;
        (isTurning, turnBy) = (true, angle);
        Play(angle > 0 ? FirstMove.TurnRight : FirstMove.TurnLeft);
    }

    // ---------------------------------------------------------------- with the ball

    public override void PassAnim(Vector3 target, float angle) => Play(angle > 0 ? FirstMove.PassOut : FirstMove.PassIn);
    public override void ShootAnim(Vector3 target) => Play(FirstMove.Shoot);
    public override void PenaltyAnim() => Play(FirstMove.RunUp);

    public override void ThrowAnim(Vector3 target, bool start = false)
    {
        // Has to come before Play, which takes the axes of the path from the way he faces now.
        LookAt(target);
        // With start true he only takes up the stance; a second call with false leaves it and
        // throws.
        animator?.SetBool(ThrowStance, start);
        if (!start) Play(FirstMove.Throw);
    }

    public override bool SpecialMoveAnim()
    {
        if (!CanSpecialMove) return false;
        int next = Random.Range(0, FirstMove.Tricks.Length - 1);
        // Draws from the last trick upwards move up by one: after trick 1, the draws 0, 1 and 2
        // give tricks 0, 2 and 3.
        lastTrick = next >= lastTrick ? next + 1 : next; // never the same twice in a row
        Play(FirstMove.Tricks[lastTrick]);
        return true;
    }

    // ---------------------------------------------------------------- duels

    public override void TackleAnim(bool slide) => Play(slide ? FirstMove.Slide : FirstMove.Tackle);

    /// <summary>
    /// Lets callers read the path without playing the clip; it is recorded now if it isn't known
    /// yet. Recording needs the animator's graph, hence the null.
    /// </summary>
    public override ProceduralAnimation? GetTackleAnimation => animator == null ? null : PathOf(FirstMove.Tackle);
    public override ProceduralAnimation? GetSlideAnimation => animator == null ? null : PathOf(FirstMove.Slide);

    public override void Stagger(bool slide, Vector3 push = default)
    {
        // Ends any running action and clears the agent's movement first, so he doesn't run on once
        // the clip is over.
        StopCharacter(true, true);
        Play(slide ? FirstMove.Fall : FirstMove.Stagger);
    }

    // ---------------------------------------------------------------- moods

    public override void ForceStopAnimations()
    {
        EndAction();
        animator?.SetTrigger(FirstGraph.Stop);
    }

    public override void Celebrate(bool c, bool run = false, float offset = 0)
    {
        // The ball is given up only when the mood begins, not when it is switched off.
        if (c && player.HasBall) player.GiveBall(null);
        // At most one of the two flags is on, and c = false clears both.
        animator?.SetBool(CelebratesRunning, c && run);
        animator?.SetBool(Celebrates, c && !run);
    }

    /// <summary>
    /// A path of one point drops any points still queued and runs there without a sprint.
    /// </summary>
    public override void CelebrateRun(Vector3 target) => MovePlayerOnPath([target]);

    public override void Cry(bool c, bool rootMotion = true, int animId = 0, float offset = 0)
    {
        if (c && player.HasBall) player.GiveBall(null);
        // rootMotion picks which of the two protest flags is set; the other is cleared.
        animator?.SetBool(Protest, c && rootMotion);
        animator?.SetBool(Protest2, c && !rootMotion);
    }

    public override void Stretch(bool s) => animator?.SetBool(Stretches, s);
    public override void HoldTrophy(bool s) => animator?.SetBool(Trophy, s);
}
