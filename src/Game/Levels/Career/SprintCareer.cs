/*
 * Sends both players to their own finish fields on every tick, and the first to enter his field
 * decides the race. The camera films an eye object that LateUpdate moves along X with the user's
 * player. The field asks remembers whether the hint to hold the button is showing, so Tick touches
 * the hint only when it has to change.
 */
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A race on two tracks without a ball. Both players run on their own. Holding the button makes the user's player sprint.</summary>
internal sealed class SprintCareer : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start rivals camera", Zones: "finish rivalFinish");

    private SceneObject eye = null!;
    private bool asks;

    private SoccerPlayer Rival => Rivals[0];

    protected override bool StartsWithBall => false;

    protected override void Build() => eye = Object.AddChild("eye of the race");

    protected override void Place(bool first)
    {
        Ball.Object.SetActive(false);
        asks = false;
        Game.CameraFollow.SetTarget(eye);
        // The eye must move before the forced update, or the camera would jump to where the last
        // attempt left it.
        UpdateCameraTarget();
        Game.CameraFollow.ForceUpdate();
    }

    protected override void Tick(float dt)
    {
        Me.MoveAndChangeState(Zone("finish").Position, allowSprint: false);
        Rival.MoveAndChangeState(Zone("rivalFinish").Position, allowSprint: false);
        bool sprints = Me.Controller.IsSprinting;
        // Different values mean that the hint already fits. After Place both are false, so the
        // first tick without a sprint shows it; when he sprints, both are true and it goes.
        if (sprints != asks) return;
        asks = !sprints;
        if (asks) AskToHold(); else StopAsking();
    }

    protected override void LateUpdate() => UpdateCameraTarget();
    private void UpdateCameraTarget() => eye.Position = Spot("camera").At with { X = Me.Position.X };

    private void AskToHold()
    {
        ShowHandAtSpecial(HandState.TapAndHold);
        SayWhatToPress(HandState.TapAndHold, Can.Special);
    }

    private void StopAsking()
    {
        HideHand();
        Game.Bubble.Hide();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Me.Object && zone.Name == "finish") Success();
        else if (who == Rival.Object && zone.Name == "rivalFinish")
        {
            zone.GreenColors(audio: false);
            Fail(Zone("finish"), Why.First);
        }
    }

    protected override void Ended(bool won) => StopAsking();
}
