using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>
/// Run through the numbered fields in order. This is the first thing that a new user does, so it welcomes him before it tells him what to do.
/// </summary>
internal sealed class MovementPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "checkpoints:5 field", Numbers: "shift");

    private const string FirstRunKey = "pratciseFirstRun";
    private const int MostSteps = 2;

    private PratciseCheckpoint[] checkpoints = [];
    private int next;
    /// <summary>The shortest distance to the next field so far, or the distance when he was last called back.</summary>
    private float nearest;
    private double toldUntil;
    private PratciseScoreText? called;
    private bool welcomes;
    private GroundArrow arrow = null!;

    protected override string Heading => welcomes ? Loc.Get("menu_tutorial_0") : base.Heading;
    protected override string Instructions => welcomes ? Loc.Get("onboarding_welcome") : base.Instructions;
    protected internal override Can Usable => welcomes ? Can.None : base.Usable;

    protected override void Build()
    {
        checkpoints = Zones("checkpoints");
        arrow = Object.AddChild("arrow").Add(new GroundArrow { Count = 2 });
        welcomes = Game.IsFirstLesson && World.Preferences.GetInt(FirstRunKey, 0) == 0;
    }

    public override bool HasMorePages => welcomes;

    /// <summary>The first tap only turns the page. A user who runs off skips both pages.</summary>
    public override bool Prepare()
    {
        if (!welcomes) return true;
        welcomes = false;
        World.Preferences.SetInt(FirstRunKey, 1);
        ShowInstructions();
        return false;
    }

    protected override void Place(bool first)
    {
        (next, nearest) = (0, float.MaxValue);
        int before = int.MaxValue;
        foreach (PratciseCheckpoint zone in checkpoints[..^1])
        {
            int steps;
            do steps = Random.Range(-MostSteps, MostSteps + 1); while (steps == before);
            zone.Position += new Vector3(0, 0, steps * Number("shift"));
            before = steps;
        }
        checkpoints[0].WhiteColors();
        if (Game.ActualObjectives == 0) ShowTheWay(Me.Position); else arrow.FadeOut();
    }

    /// <summary>The picture includes the next field. The one after it is left out if he strays, or he would be small on an empty lawn.</summary>
    private protected override void Compose(Framing frame)
    {
        const float Strays = 16;
        base.Compose(frame);
        if (next + 1 < checkpoints.Length && HasWon != false && Vector3.Distance(Me.Position, checkpoints[next].Position) < Strays)
            frame.Add(checkpoints[next + 1]);
    }

    /// <summary>An arrow in front of his feet points to the next field. It fades where it would cover a number.</summary>
    private void PointAhead(Vector3 feet)
    {
        const float near = 5.2f; // units from the middle of the arrow: this close to the field it disappears
        const float far = 7.7f; // from farther away it shows fully
        const float touches = 4.5f; // this close to another number it disappears
        const float clear = 6.5f; // from farther away it shows fully
        Vector3 way = checkpoints[next].Position - feet;
        way.Y = 0;
        arrow.Lead(feet, checkpoints[next].Position);
        arrow.Strength = Mathx.InverseLerp(near, far, way.Length() - arrow.Middle);
        Vector3 seen = feet.Flat() + Vector3.Normalize(way) * arrow.Middle;
        foreach (PratciseCheckpoint other in checkpoints)
            if (other != checkpoints[next]) arrow.Strength *= Mathx.InverseLerp(touches, clear, Vector3.Distance(seen, other.Position.Flat()));
    }

    private void ShowTheWay(Vector3 feet)
    {
        PointAhead(feet);
        arrow.Show();
    }

    /// <summary>With touch, a hand shows where the stick is.</summary>
    protected override void Begin()
    {
        if (Game.ActualObjectives > 0 || !Game.GameControls.Joystick.Visible) return;
        Vector2 stick = World.Ui.ToCanvas(Game.GameControls.Joystick.Centre) - World.Ui.Size / 2;
        var centre = new Vector3(stick.X, -stick.Y, 0);
        Game.Screens.TutorialHand.Setup(HandState.Swipe, centre, centre + new Vector3(110, 0, 0), isWorldPos: false, 0.15f, 0.6f);
    }

    protected override void Tick(float dt)
    {
        // It is enough if his ring overlaps the field, or a beginner would wait there in vain.
        if (checkpoints[next].Depth(Me.Position) > -GroundPictures.RingSize / 2 || checkpoints[next].Depth(Ball.Position) > 0) Enter(checkpoints[next]);
        if (BlockAll) return;
        PointAhead(Me.Position);
        CallBack();
        if (Game.Screens.TutorialHand.IsActive && Me.Controller.IsMoving) HideHand();
    }

    /// <summary>Arrows on the grass are soon behind him. So if he runs off, a text tells him where to go, and again once he has read it.</summary>
    private void CallBack()
    {
        const float strays = 8; // units that he has run away from the field
        const float overHead = 6.5f; // units from the grass to the text
        const float reads = 2.5f; // seconds
        float far = Vector3.Distance(checkpoints[next].Position, Me.Position);
        if (far > nearest + strays && Time.Now > toldUntil)
        {
            called = Game.CreateScoreText(Me.Position, Why.NotBefore(checkpoints[next].Label), Theme.Sun, size: 60, lasts: reads);
            (nearest, toldUntil) = (far, Time.Now + reads);
        }
        if (called.Alive() is { } text) text.Object.Position = Me.Position + Vector3.UnitY * overHead; // if it stood still, he would run into it
        nearest = MathF.Min(nearest, far);
    }

    /// <summary>Removes that text, because the banner says the same.</summary>
    protected override void Ended(bool won) => called.Alive()?.Object.Destroy();

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone.Name != "field") Enter(zone);
    }

    private void Enter(PratciseCheckpoint zone)
    {
        zone.Mark();
        if (zone == checkpoints[next]) Reach(zone); else Fail(zone, Why.NotBefore(checkpoints[next].Label));
    }

    /// <summary>There is nothing beyond the cones.</summary>
    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone.Name == "field" && who == Me.Object) Fail(Why.Left); // without the field, because the camera follows him
    }

    private void Reach(PratciseCheckpoint zone)
    {
        zone.GreenColors();
        if (++next < checkpoints.Length)
        {
            checkpoints[next].WhiteColors();
            nearest = float.MaxValue;
            return;
        }
        arrow.FadeOut();
        Success();
    }
}
