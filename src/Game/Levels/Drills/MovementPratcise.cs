using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>
/// Run through the numbered fields in their order. The first thing that a new player does: before it tells him what to do, it
/// bids him welcome.
/// </summary>
internal sealed class MovementPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "checkpoints:5 field", Numbers: "shift");

    private const string FirstRunKey = "pratciseFirstRun";
    private const int MostSteps = 2;
    /// <summary>Who stands at the edge of the field that he looks for has found it.</summary>
    private const float Almost = 1.5f;
    /// <summary>Who cuts a corner of another one, or only brushes it for so many seconds, goes on.</summary>
    private const float WellInside = 1.5f, Brushes = 0.3f;

    private PratciseCheckpoint[] checkpoints = [];
    private int next;
    private float earlyFor;
    private bool welcomes;
    private GroundArrow arrow = null!;

    protected override string Heading => welcomes ? Loc.Get("menu_tutorial_0") : base.Heading;
    protected override string Instructions => welcomes ? Loc.Get("onboarding_welcome") : base.Instructions;
    protected override Can Usable => welcomes ? Can.None : base.Usable;

    protected override void Build()
    {
        checkpoints = Zones("checkpoints");
        arrow = Object.AddChild("arrow").Add(new GroundArrow { Count = 2 });
        welcomes = Game.IsFirstLesson && World.Preferences.GetInt(FirstRunKey, 0) == 0;
    }

    /// <summary>The first tap only turns the page. Whoever runs off turns both.</summary>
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
        (next, earlyFor) = (0, 0);
        int before = int.MaxValue;
        foreach (PratciseCheckpoint zone in checkpoints[..^1])
        {
            int steps;
            do steps = Random.Range(-MostSteps, MostSteps + 1); while (steps == before);
            zone.Position += new Vector3(0, 0, steps * Number("shift"));
            before = steps;
        }
        MixUp(Game.ActualObjectives);
        FreeTheFirstWay(Me.Position);
        checkpoints[0].WhiteColors();
        if (Game.ActualObjectives == 0) ShowTheWay(Me.Position); else arrow.FadeOut();
    }

    /// <summary>
    /// Who has done it once must look out: fields change places with the next ones, and lie before each other. None lies far behind the last
    /// one: the man would be small at the far end of the picture.
    /// </summary>
    private void MixUp(int successes)
    {
        if (successes == 1) Swap(1, 2);
        if (successes > 1) Swap(0, 1);
        if (successes == 2) Swap(2, 3);
        if (successes > 2) Swap(3, 4);

        void Swap(int one, int other) =>
            (checkpoints[one].Position, checkpoints[other].Position) = (checkpoints[other].Position, checkpoints[one].Position);
    }

    /// <summary>Nobody begins by running into a field of which he could not know yet: the others make room.</summary>
    private void FreeTheFirstWay(Vector3 start)
    {
        const float room = 9;
        Vector3 way = checkpoints[0].Position - start;
        foreach (PratciseCheckpoint other in checkpoints[1..])
        {
            float share = (other.Position.X - start.X) / way.X, aside = way.Z * share;
            if (share is > 0 and < 1 && MathF.Abs(other.Position.Z - start.Z - aside) < room)
                other.Position = other.Position with { Z = start.Z + aside - MathF.CopySign(room, aside) };
        }
    }

    /// <summary>Who strays sees the field that he looks for. With the one after it, too, he would be small on an empty lawn.</summary>
    private protected override void Compose(Framing frame)
    {
        const float Strays = 16;
        base.Compose(frame);
        if (next + 1 < checkpoints.Length && HasWon != false && Vector3.Distance(Me.Position, checkpoints[next].Position) < Strays)
            frame.Add(checkpoints[next + 1]);
    }

    /// <summary>Before his feet, to the field that comes next; gone where it would lie over a number.</summary>
    private void PointAhead(Vector3 feet)
    {
        const float ahead = 4.5f, middle = 5.8f, near = 11, far = 13.5f, touches = 4.5f, clear = 6.5f;
        Vector3 way = checkpoints[next].Position - feet;
        way.Y = 0;
        arrow.Object.Position = feet.Flat() + Vector3.Normalize(way) * ahead;
        arrow.Object.Yaw = Mathx.YawOf(way);
        arrow.Strength = Mathx.InverseLerp(near, far, way.Length());
        Vector3 seen = feet.Flat() + Vector3.Normalize(way) * middle;
        foreach (PratciseCheckpoint other in checkpoints)
            if (other != checkpoints[next]) arrow.Strength *= Mathx.InverseLerp(touches, clear, Vector3.Distance(seen, other.Position.Flat()));
    }

    private void ShowTheWay(Vector3 feet)
    {
        PointAhead(feet);
        arrow.Show();
    }

    /// <summary>Fingers are shown where the stick is.</summary>
    protected override void Begin()
    {
        if (Game.ActualObjectives > 0 || !Game.Controls.Joystick.Visible) return;
        Vector2 stick = World.Ui.ToCanvas(Game.Controls.Joystick.Centre) - World.Ui.Size / 2;
        var centre = new Vector3(stick.X, -stick.Y, 0);
        Game.Screens.Hand.Setup(HandState.Swipe, centre, centre + new Vector3(110, 0, 0), isWorldPos: false, 0.15f, 0.6f);
    }

    protected override void Tick(float dt)
    {
        PointAhead(Me.Position);
        if (Game.Screens.Hand.IsActive && Me.Controller.IsMoving) HideHand();
        if (checkpoints[next].Depth(Me.Position) > -Almost)
        {
            Reach(checkpoints[next]);
            return;
        }
        PratciseCheckpoint? early = Array.Find(checkpoints[(next + 1)..], zone => zone.Depth(Me.Position) > WellInside);
        earlyFor = early == null ? 0 : earlyFor + dt;
        if (early != null && earlyFor > Brushes) Fail(early, Why.NotBefore(checkpoints[next].Label));
    }

    /// <summary>Behind the cones there is nothing to be found.</summary>
    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone.Name != "field" || who != Me.Object || IsBlocked) return;
        checkpoints[next].RedColors();
        Fail(Why.Left); // the picture goes with him
    }

    private void Reach(PratciseCheckpoint zone)
    {
        zone.GreenColors(audio: true);
        if (++next < checkpoints.Length)
        {
            checkpoints[next].WhiteColors();
            return;
        }
        arrow.FadeOut();
        Success();
    }
}
