using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Marks;

/// <summary>A line on the grass from a player to the opponent or place he is going for.</summary>
public sealed class TackleLine : Component
{
    private LineRenderer line = null!;
    private SceneObject? start, end;
    private Vector3 endPosition;
    private bool hasEndPos, shown;

    /// <summary>For lines to a place that matters, which are yellow: in white they would look like lines of the pitch.</summary>
    public bool Strong { get; init; }

    protected override void Awake()
    {
        Colour ink = Strong ? GroundPictures.Sun : Colour.White;
        line = Object.Add(new LineRenderer(GroundPictures.Line)
        {
            StartWidth = 0.28f / GroundPictures.LineShare, EndWidth = (Strong ? 0.5f : 0.12f) / GroundPictures.LineShare, Order = -11, Visible = false,
            StartColour = ink.Fade(0.8f), EndColour = ink.Fade(Strong ? 0.8f : 0.15f),
        });
        line.Points.AddRange([default, default]);
    }

    public void Setup(SceneObject? from, SceneObject? to)
    {
        if (from == null) return;
        (start, end, hasEndPos) = (from, to, false);
    }

    public void Setup(SceneObject? from, Vector3 point)
    {
        if (from == null) return;
        (start, endPosition, hasEndPos) = (from, point with { Y = GroundPictures.GroundHeight }, true);
        if (shown) Draw();
    }

    public void Show(bool s)
    {
        shown = line.Visible = s;
        if (s) Draw(); // otherwise its first frame would show the old position
    }

    public Vector3 GetEndPosion() => end?.Position ?? endPosition;

    protected override void Update()
    {
        if (shown) Draw();
    }

    private void Draw()
    {
        if (start.Alive() is not { } from) return;
        if (!hasEndPos && end.Alive() == null) return;
        line.Points[0] = hasEndPos ? endPosition : end!.Position with { Y = GroundPictures.GroundHeight };
        line.Points[1] = from.Position with { Y = GroundPictures.GroundHeight };
    }
}
