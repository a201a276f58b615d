using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>An opponent dribbles towards the red field. Take the ball off him before he gets there.</summary>
internal sealed class DefenceCareer1 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "target");

    private const float Spread = 15;
    /// <summary>Closer, but still inside the picture, because a finger has to find him.</summary>
    private const float BackForFingers = 5;

    private bool runs, handShows;

    private SoccerPlayer Dribbler => Rivals[0];

    /// <summary>A finger points at whom to chase, so it needs no stick.</summary>
    protected internal override Can Usable => Game.IsSwipe ? Layout.Can & ~Can.Move : Layout.Can;

    protected override void Place(bool first)
    {
        Game.GameControls.SetupControls(Usable);
        Vector3 start = Spot(RivalPlaces).At with { Z = Random.Range(-Spread, Spread) };
        Dribbler.Controller.SetMaxSpeed(Number("pace", 1));
        if (Game.IsSwipe) start.X -= BackForFingers;
        Dribbler.SetPosition(start, useDefaultY: true);
        Dribbler.GiveBall(Ball);
        runs = handShows = false;
    }

    protected override void Tick(float dt)
    {
        if (Game.GameControls.Allowed != Usable) Game.GameControls.SetupControls(Usable); // the user may have switched to the keys
        if (!Dribbler.HasBall)
        {
            Success();
            return;
        }
        // With a finger, the user has time to find him first. For everybody else he runs at once.
        bool mayRun = !Game.IsSwipe || Me.IsFocusing;
        bool stands = runs && !Dribbler.Controller.IsMoving; // somebody has bumped into him
        if (stands || (!runs && mayRun)) runs = Dribbler.MoveAndChangeState(Zone("target").Position, allowSprint: false);
        if (Game.IsSwipe && Game.ActualObjectives == 0) Teach();
    }

    /// <summary>Teaches that holding a finger on the pitch sends the player after the ball.</summary>
    private void Teach()
    {
        bool needed = !Me.IsFocusing && Me.Controller.CanTackle;
        if (needed == handShows) return;
        handShows = needed;
        if (needed) ShowHand(HandState.TapAndHold, Dribbler.Position); else HideHand();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Dribbler.Object && Dribbler.HasBall) Fail(zone, Why.Through);
    }
}
