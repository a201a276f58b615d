using Corvane.Engine.Desktop.Software;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Figures;

/// <summary>
/// Lighting constants for bodies, shared by <see cref="FigureShader"/> and the software painters (<see cref="BodyPainter"/>, <see cref="Tailor"/>),
/// so that both look the same. Light is relative to what a lamp or the sky gives.
/// </summary>
internal static class FigureLight
{
    public const float NearUntil = 25; // distance from the camera at which a body starts to count as distant, in units
    public const float AfarWithin = 40; // length of the transition

    /// <summary>Sky light reflected by the grass, and direct sky light.</summary>
    public static readonly Colour FromBelow = new(0.50f, 0.52f, 0.50f), FromAbove = new(0.96f, 0.90f, 0.84f);

    /// <summary>How far a lamp also lights the far side. Skin lets more light through, which also warms the edge of its shadow.</summary>
    public const float Wrap = 0.12f, SkinWrap = 0.20f, WarmEdge = 3;
    public static readonly Colour Warmth = new(0.14f, 0.03f, 0);

    /// <summary>Lamp light in folds and on open surfaces. Pale skin gets less, otherwise it would look white.</summary>
    public const float InNooks = 0.25f, InTheOpen = 1.13f, PaleSkin = 0.16f;

    /// <summary>Hair below the crown is in its own shadow, otherwise a head would look like a ball.</summary>
    public const float HairTurn = 0.55f, HairShade = 0.22f;

    /// <summary>Extra light in close-ups for players with their back to the lamp, who would otherwise be black.</summary>
    public const float FromTheCamera = 0.42f;
    /// <summary>The lamps on the camera's side also light skin, as a share of the main lamp. Otherwise a lowered face would be much darker than arms.</summary>
    public const float OnSkin = 0.8f;

    /// <summary>
    /// Surfaces that face up and away catch light from the stands, so that dark shirts stand out from the grass. With more of it, they would look
    /// like plastic from close by, and from afar like a differently coloured cape.
    /// </summary>
    public const float Rim = 0.35f, RimAtTheEdge = 1.1f, RimNearby = 0.45f, RimAfar = 0.22f;
    /// <summary>For lighting per vertex. With the full value, it would spread across a leg and make red socks pink.</summary>
    public const float RimAtCorners = 0.65f;

    /// <summary>How strongly cloth reflects the lamp, and how much more skin and other surfaces do.</summary>
    public const float Mirror = 0.03f, SkinMirrors = 0.07f, HairMirrors = 0.02f, BootsMirror = 0.22f;

    // ---------------------------------------------------------------- dark cloth

    /// <summary>Under so many lamps, black cloth is dark grey. Otherwise a player in black would look like a hole in the grass.</summary>
    public static readonly Colour Lift = new(0.085f, 0.09f, 0.115f);

    /// <summary>
    /// From afar, colours look weaker, so dark ones get more saturated, and dark green gets darker than the grass. The hue stays the same, so a shirt
    /// has one colour in all pictures.
    /// </summary>
    public const float Fuller = 0.7f, Darker = 0.08f, DarkerGreen = 30;
    /// <summary>How bright each colour looks to the eye.</summary>
    public static readonly Colour Grey = new(0.30f, 0.59f, 0.11f);

    /// <summary>Extra rim light on dark cloth, especially green, from afar. It makes players visible.</summary>
    public const float RimOfGreen = 2, RimOfDark = 2.2f;

    // ---------------------------------------------------------------- film

    /// <summary>Compresses bright colours like film, so that white shirts keep their folds.</summary>
    public const float Brightest = 1.6f, Exposure = 1.10f, Shoulder = 0.17f;
}
