/*
 * Keeps a map's colours together with the faces made from them, so that its nodes share these
 * faces instead of building their own. Colours for the next node fall back to those of the
 * completed way unless an initializer sets them.
 */
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI.Maps;

/// <summary>The colours of a map: completed, next and locked.</summary>
/// <param name="Way">The line that is already completed.</param>
/// <param name="Dark">Locked nodes and lines, and the icons on completed ones.</param>
public sealed record MapLook(Colour Way, Colour WayEdge, Colour Dark)
{
    public Colour Next { get; init; } = Way;
    public Colour NextEdge { get; init; } = WayEdge;
    public Colour NextInk { get; init; } = Dark;
    public Colour Ring { get; init; } = Colour.White;
    public Colour DoneInk { get; init; } = Dark;

    internal Face LockedDisc { get; } = Disc(Dark, Dark.Mix(Theme.Ink, 0.5f));
    internal Face DoneDisc { get; } = Disc(Theme.White, Colour.Hex("#B9C6EA"));
    internal Face OpenDisc { get; } = Disc(Theme.Azure, Colour.Hex("#0D2FB0"));
    internal Face PrizeDisc { get; } = Disc(Theme.Sun, Theme.SunEdge);
    /// <summary>
    /// Made on first use, because Next and NextEdge may be set by an object initializer, which runs
    /// after the property initializers. LockedDisc can be made at once, as it needs only the
    /// constructor's Dark.
    /// </summary>
    internal Face NextDisc => field ??= Disc(Next, NextEdge);
    internal Face NamePlate { get; } = Theme.Plate(Dark.Mix(Theme.Ink, 0.45f), 9);
    internal Face NextPlate => field ??= Theme.Plate(Ring, 9);
    internal Face OuterRing => field ??= new Face(Colour.Clear) { Radius = 1000, RimWidth = 4, Rim = Ring.Fade(0.5f) };
    internal Face InnerRing => field ??= new Face(Colour.Clear) { Radius = 1000, RimWidth = 9, Rim = Ring };

    private static Face Disc(Colour fill, Colour edge) => Theme.Disc(fill).Raised(22, 30, 0.3f) with { EdgeDepth = 10, Edge = edge };
}
