using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// How long the user's man can still sprint. It comes faintly when he has lost some breath, is clear when little is left, and goes when he
/// has it again.
/// </summary>
internal sealed class BreathBar : Widget
{
    /// <summary>As high as the pointer beside it: over that his name may stand.</summary>
    private const float Wide = 13, High = 40, Rim = 3, Fades = 5;
    /// <summary>So much is left when it is worth a look; and from there on it turns red.</summary>
    private const float Fresh = 0.85f, Little = 0.5f;
    private const float Faint = 0.55f;

    private static readonly Face Trough = new(Theme.Ink.Fade(0.85f)) { Radius = Wide / 2 }, Empty = new(Theme.Failure) { Radius = Wide / 2 },
        Filling = new(Colour.White) { Radius = Wide / 2 - Rim };

    /// <summary>In so many sprints, of all matches, it tells its name for a moment; then he knows it.</summary>
    private const int Lessons = 4;
    private const string LessonsKey = "breathNamed";
    /// <summary>Seconds: so long the name is there, if nobody runs under it. It comes, and stays, only where nobody will be so soon.</summary>
    private const float Reads = 2.5f, FreeFor = 1, Ahead = 0.25f;
    /// <summary>A name that goes while more than this is left was not read: the lesson doesn't count.</summary>
    private const float Counts = 1.2f;

    private readonly Plate name = new(new Face(Theme.Ink.Fade(0.75f)) { Radius = 8 })
    {
        Left = Wide + 8, Height = 34, Alpha = 0, Children = { new Text(Loc.Get("control_sprint"), Theme.Body(22, 700)) { Left = 10, Right = 10 } },
    };
    private float share = 1;
    /// <summary>Seconds for which this sprint still has to tell the name.</summary>
    private float tells;

    public BreathBar()
    {
        (Left, Top, Width, Height, Alpha) = (0, 0, Wide, High, 0);
        Children.Add(name);
    }

    /// <param name="man">Whose breath it is; null: nobody's is to be seen.</param>
    public void Follow(World world, BallOwner? man)
    {
        float breath = man?.Controller.Stamina ?? 1, dt = world.Time.DeltaTime;
        bool isLow = breath < Fresh;
        if (Alpha == 0 && isLow) tells = world.Preferences.GetInt(LessonsKey) < Lessons ? Reads : 0;
        float clear = Mathx.Lerp(Faint, 1, Mathx.InverseLerp(Fresh, Little, breath));
        (share, Alpha) = (breath, Mathx.MoveTowards(Alpha, isLow && !HidesBall(world) ? clear : 0, Fades * dt));
        TellName(world, man, dt);
    }

    private bool HidesBall(World world)
    {
        const float ball = 9; // canvas units from its middle to its edge
        return Ball.Instance is { } played && world.Stage.Camera is { } camera
            && Seen.Grow(ball).Contains(world.Ui.FromViewport(camera.WorldToViewport(played.SeenAt)));
    }

    private void TellName(World world, BallOwner? man, float dt)
    {
        bool hasBegun = tells < Reads;
        bool isTold = tells > 0 && Alpha > 0 && IsFree(0) && IsFree(Ahead) && (hasBegun || IsFree(FreeFor));
        if (isTold && tells > Counts && tells - dt <= Counts) world.Preferences.SetInt(LessonsKey, world.Preferences.GetInt(LessonsKey) + 1);
        if (isTold) tells -= dt;
        else if (hasBegun) tells = 0; // it does not come back in this sprint
        name.Alpha = Mathx.MoveTowards(name.Alpha, isTold ? 1 : 0, Fades * dt);

        bool IsFree(float soon) => Behind.Men(world, name.Seen, man, soon) == 0;
    }

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, share > 0 ? Trough : Empty, Colour.White);
        Rect inner = Frame.Grow(-Rim);
        float height = inner.Height * share;
        if (height > 1)
            brush.Plate(inner with { Y = inner.Bottom - height, Height = height }, Filling, Theme.Failure.Mix(Theme.Sun, Mathx.Clamp01(share / Little)));
    }
}
