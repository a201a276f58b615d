/*
 * Builds one danger zone with its painted signs as children, hidden at first, and reuses it for
 * run after run. Enter places and shows it, Move shifts it, and Leave hides it until the next
 * Enter. It has no speed or clock of its own, so it only moves when the caller calls Move.
 */
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>A red field that moves towards −x. Streaks and an arrow show this even in a still picture.</summary>
internal sealed class RedTile
{
    public const string Name = "tile";

    private const float Wake = 9;

    private readonly SceneObject signs;

    public RedTile(PratciseData level, float size)
    {
        Zone = level.Object.AddChild(Name).Add(new PratciseCheckpoint
        {
            Parent = level, Name = Name, Size = new Vector2(size), Look = ZoneState.Danger,
        });
        signs = Zone.Object.AddChild("signs");
        var paint = new GroundPaint();
        foreach (float side in (ReadOnlySpan<float>)[-2.6f, 0, 2.6f])
        {
            // The streaks trail on the +x side, behind the movement. With size 10 they start at x
            // 5.4; the middle one ends at 14, the outer ones at 11.3.
            float end = size / 2 + Wake * (side == 0 ? 1 : 0.7f);
            paint.Stripe(new Vector3(size / 2 + 0.4f, 0, side), new Vector3(end, 0, side), 0.45f, ZoneMark.Danger.Fade(0.5f));
        }
        SceneObject wake = signs.AddChild("wake", new Vector3(0, GroundPictures.GroundHeight, 0));
        wake.Add(new MeshRenderer(paint.Build(), GroundPaint.Plain) { Order = -31 });
        SceneObject sign = signs.AddChild("sign", new Vector3(0.6f, 0, 0));
        sign.Yaw = 270;
        sign.Add(new GroundArrow { Count = 1, Size = 3.4f, Colour = Colour.White });
        Zone.Object.SetActive(false);
    }

    public PratciseCheckpoint Zone { get; }
    public bool IsOut => Zone.Object.ActiveSelf;
    public float X => Zone.Position.X;

    public void Enter(Vector3 at, int code)
    {
        Zone.Object.SetActive(true);
        (Zone.Position, Zone.IntData, Zone.Look) = (at, code, ZoneState.Danger);
        // Fade switches the signs off separately, and showing the zone again doesn't bring them
        // back.
        signs.SetActive(true);
    }

    /// <summary>
    /// A distance, not a speed; positive goes towards −x.
    /// </summary>
    public void Move(float way) => Zone.Position -= new Vector3(way, 0, 0);
    /// <summary>Call this when somebody has stepped on it.</summary>
    public void Fade() => signs.SetActive(false);
    public void Leave() => Zone.Object.SetActive(false);
}
