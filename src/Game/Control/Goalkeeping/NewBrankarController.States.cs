/*
 * Groups the states and transitions of the goalkeeper's action layer into sets, and answers the
 * controller's questions by looking up actionState and actionTransition in them. The answers
 * decide what he may start: CanDive, for instance, refuses a new dive during a jump or run-out
 * unless he is getting up. Nothing here changes his state. A state or transition added to the
 * graph has to join the right sets, or these answers miss it.
 */
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>The goalkeeper's own layer of the animation graph, and questions about what plays there.</summary>
public sealed partial class NewBrankarController
{
    private const int ActionLayer = 3;
    /// <summary>
    /// Compared as a square, 25. At exactly 5 units the ball is neither rolling past him nor gone,
    /// since both tests are strict.
    /// </summary>
    private const float OutOfReach = 5; // units from a goalkeeper on the ground

    private static readonly int RunOut = Animator.Id("gkVybeh"), RunOutNum = Animator.Id("gkVybehNum"), DropKick = Animator.Id("vykop"),
        HandThrow = Animator.Id("passhands"), Mirrored = Animator.Id("mirrored"), Jump = Animator.Id("gkJump"),
        JumpNum = Animator.Id("gkJumpNum"), StaysUp = Animator.Id("gkStaysUp"), LookBack = Animator.Id("obzretie");

    internal static readonly int JumpHeight = Animator.Id("gkJumpHeight"), failedJump = Animator.Id("jumptoside_fail_backup");
    /// <summary>
    /// These ids must stay above the arrays below: static fields are initialised in textual order,
    /// so an array built earlier would hold zeros.
    /// </summary>
    private static readonly int
        masterCatch = Animator.Id("master_catch"), mediumCatch = Animator.Id("medium_jump_catch"), groundCatch = Animator.Id("dive_catch"),
        jumpCatch = Animator.Id("catch_easy_jump"),
        standWithBall = Animator.Id("stand_with_ball"),
        easyCatch = Animator.Id("easycatch"), pickUp = Animator.Id("zdvihnutie_lopty"),
        handThrowState = Animator.Id("rozohravka_rukou"), dropKickState = Animator.Id("vykop_z_ruk"),
        runOutCatch = Animator.Id("vybeh_catch"), runOutStandUp = Animator.Id("vybeh_standup"), runOutFail = Animator.Id("vybeh_fail"),
        getUp = Animator.Id("getUp");

    /// <summary>
    /// The jump sets include standWithBall, so a catch still counts as a jump while he stands with
    /// the ball. Transitions are listed by name in one direction only.
    /// </summary>
    private static readonly int[]
        dives = [masterCatch, mediumCatch, groundCatch, jumpCatch, failedJump],
        jumps = [.. dives, standWithBall],
        jumpTransitions = Ids(["None -> master_catch", "None -> dive_catch", "None -> catch_easy_jump", "None -> medium_jump_catch",
            "None -> jumptoside_fail_backup", "medium_jump_catch -> stand_with_ball", "master_catch -> None", "catch_easy_jump -> None",
            "stand_with_ball -> None", "jumptoside_fail_backup -> None", "dive_catch -> None",
            .. from rising in GoalkeeperGraph.Rising
               from save in (string[])["master_catch", "dive_catch", "catch_easy_jump", "medium_jump_catch"] select $"{rising} -> {save}",
            .. from caught in GoalkeeperGraph.CatchesStanding
               from save in GoalkeeperGraph.Dives select $"{caught} -> {save.State}"]),
        runOuts = [runOutCatch, runOutFail, runOutStandUp],
        runOutTransitions = Ids(
            "None -> vybeh_catch", "None -> vybeh_fail", "vybeh_fail -> None", "vybeh_catch -> vybeh_standup", "vybeh_standup -> None"),
        handThrowTransitions = Ids("None -> rozohravka_rukou", "rozohravka_rukou -> None");

    /// <summary>
    /// He lies along his right axis in these. jumpCatch is missing because he goes straight up in
    /// it.
    /// </summary>
    private static readonly int[] sideways = [masterCatch, mediumCatch, groundCatch, failedJump, standWithBall, getUp];

    private static readonly int[] rising = Ids(GoalkeeperGraph.Rising), catchesStanding = Ids(GoalkeeperGraph.CatchesStanding);

    private static bool IsKick(int state) => state == dropKickState || state == handThrowState || state == RunUpRight;

    /// <summary>
    /// Both 0 and None mean that no action plays.
    /// </summary>
    public override bool IsAnimating => actionState != 0 && actionState != None;
    protected override bool IsActing => IsAnimating || base.IsActing;
    public override bool IsInIdle => base.IsInIdle || (IsInDefending && !IsMoving);
    public override bool IsInIdleFull => !IsAnimating && base.IsInIdleFull;
    public override bool IsPassing(int state) => state == handThrowState || base.IsPassing(state);
    public override bool IsPassingTransition(int transition) => In(transition, handThrowTransitions) || base.IsPassingTransition(transition);
    /// <summary>
    /// The transitions count too, so this holds from the blend out of None, and Intervene doesn't
    /// trigger a second run-out meanwhile.
    /// </summary>
    public override bool IsInVybehFull => In(actionState, runOuts) || In(actionTransition, runOutTransitions);
    public override bool IsInJumpFull => In(actionState, jumps) || In(actionTransition, jumpTransitions);
    /// <summary>Others make room for him, but only when that can't cost them the ball.</summary>
    public override bool IsOnTheGround => base.IsOnTheGround || ((Player.HasBall || !PlayRuns || BallIsGone) && IsDownForMates);
    /// <summary>
    /// Without a ball this is false. At 6 units, 36 &gt; 25 makes it true.
    /// </summary>
    private bool BallIsGone => Ball != null && Vector3.DistanceSquared(Ball.Position, Position) > OutOfReach * OutOfReach;
    public override bool IsDownForMates => In(actionState, sideways) || In(actionState, runOuts);
    /// <summary>
    /// CanDive lets this outweigh a jump or run-out, so he can answer the next shot while rising.
    /// </summary>
    public override bool IsGettingUp => base.IsGettingUp || In(actionState, rising);
    public override Vector3 LiesAlong => In(actionState, sideways) ? Transform.Right : base.LiesAlong;
    public override bool IsActionTransition => actionTransition != 0 || base.IsActionTransition;
}
