using System.Numerics;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>Number on the colour of his shirt, name on ink; leaned like all plates on the pitch.</summary>
internal sealed class NamePlate : Widget
{
    private const float Lean = 0.176f;
    private static readonly Colour Ink = Colour.Hex("#00071F");

    private static readonly TextStyle Figures = new(27, 900) { Condense = 0.9f, Tabular = true };
    private static readonly TextStyle Display = new(25, 900) { Condense = 0.84f, Lean = 8, Tracking = -0.025f, Capitals = true };

    private readonly Text number, name;
    private readonly Plate numberPlate, namePlate;
    private readonly Colour usual;

    public NamePlate(bool isOwn)
    {
        Name = isOwn ? "own name" : "opponent's name";
        usual = isOwn ? GroundPictures.Sun : GroundPictures.Coral;
        number = new Text("", Figures) { Left = 13, Right = 13 };
        name = new Text("", Display) { Left = 14, Right = 18 };
        numberPlate = new Plate(FaceOf(usual)) { Height = 40 };
        namePlate = new Plate(new Face(Ink.Fade(isOwn ? 1 : 0.75f)) { Radius = 7, Lean = Lean }) { Height = 40 };
        numberPlate.Children.Add(number);
        namePlate.Children.Add(name);
        var row = new Row(-3);
        row.Children.Add(numberPlate);
        row.Children.Add(namePlate);
        Children.Add(row);
        (Left, Top) = (0, 0);
    }

    private Face FaceOf(Colour ground) => new(ground) { Radius = 7, Lean = Lean, RimWidth = 3, Rim = usual };

    /// <param name="shirt">None: the colour of all who are for the user, or against him.</param>
    public void Set(string figure, string who, Colour? shirt = null)
    {
        (number.Value, name.Value) = (figure, who);
        (numberPlate.Visible, namePlate.Visible) = (figure.Length > 0, who.Length > 0);
        Colour ground = shirt ?? usual;
        (numberPlate.Face, number.Colour) = (FaceOf(ground), ground.InkOn());
    }

    /// <summary>Over the head, in the world, and then over the pointer, on the screen.</summary>
    private const float HeadHeight = 4.1f, AbovePointer = 50;
    /// <summary>To the edge of the picture.</summary>
    private const float Margin = 20;
    /// <summary>So far beyond the edge, as a share of the picture, he has left it.</summary>
    private const float Gone = 0.04f;

    public void StandOver(World world, BallOwner? player, float higher = 0)
    {
        if (player is null || player.Destroyed || world.Stage.Camera is not { } camera) return;
        Vector3 seen = camera.WorldToViewport(player.Position + new Vector3(0, HeadHeight, 0));
        var head = new Vector2(seen.X, seen.Y);
        Vector2 at = world.Ui.FromViewport(head) - new Vector2(Frame.Width / 2, AbovePointer + Frame.Height / 2 + higher);
        // It is never cut off: at the edge it stays whole, and fades when he leaves.
        Vector2 last = Vector2.Max(new(Margin), world.Ui.Size - Frame.Size - new Vector2(Margin));
        at = Vector2.Clamp(at, new(Margin), last);
        // Whole units: letters must not tremble.
        Offset = new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
        float beyond = Vector2.Distance(head, Vector2.Clamp(head, Vector2.Zero, Vector2.One));
        Alpha = seen.Z > 0 ? 1 - Mathx.Clamp01(beyond / Gone) : 0;
    }

    /// <summary>So long it stays where it is, at least.</summary>
    private const float Rests = 0.4f, StepsPerSecond = 6;
    /// <summary>Where men stand all around it, one sees them through it.</summary>
    private const float Thin = 0.4f, ThinsPerSecond = 3;
    /// <summary>In halves of its width.</summary>
    private float side, shownSide;
    private float rested, opaque = 1;
    private bool hidesSomebody;

    /// <summary>Whoever stands behind it shall be seen: it moves to one side of its pointer.</summary>
    public void StepAside(World world, BallOwner? player)
    {
        rested += world.Time.DeltaTime;
        if (rested > Rests && Visible)
        {
            rested = 0;
            float? free = null;
            foreach (float other in (ReadOnlySpan<float>)[side, 0, 1, -1])
            {
                Vector2 at = Offset + new Vector2(other * Frame.Width / 2, 0);
                if (MenBehind.Any(world, new Rect(at.X, at.Y, Frame.Width, Frame.Height), player)) continue;
                free = other;
                break;
            }
            (side, hidesSomebody) = (free ?? 0, free == null);
        }
        opaque = Mathx.MoveTowards(opaque, hidesSomebody ? Thin : 1, ThinsPerSecond * world.Time.DeltaTime);
        Alpha *= opaque;
        shownSide = Mathx.MoveTowards(shownSide, side, StepsPerSecond * world.Time.DeltaTime);
        float x = Offset.X + MathF.Round(shownSide * Frame.Width / 2);
        Offset = Offset with { X = Math.Clamp(x, Margin, world.Ui.Size.X - Frame.Width - Margin) };
    }
}
