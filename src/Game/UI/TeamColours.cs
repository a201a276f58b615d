using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.UI;

/// <summary>The colours a team plays in now, as the screens need them: white text must stay readable on them.</summary>
public static class TeamColours
{
    private const float LightestGround = 0.42f, LightestToDeepen = 0.75f;
    private static readonly Colour ScreenBlue = Colour.Hex("#122A8C");

    /// <param name="side">A team may play against itself.</param>
    public static KitRecipe Worn(this TeamDefinition team, TeamSide side) => TeamLooks.Here.Kit(team, side).Kit;

    /// <summary>What is seen on the pitch: everything in a match that stands for a team has this colour.</summary>
    public static Colour Shirt(this TeamDefinition team, TeamSide side) => Worn(team, side).First;

    /// <summary>For text on any ground.</summary>
    public static Colour InkOn(this Colour ground) => ground.Lightness > 0.5f ? Theme.Ink : Theme.White;

    /// <summary>
    /// The first of the kit's colours that carries white text, darker where it would vanish on the grass; a team all in light ones
    /// stands on azure.
    /// </summary>
    public static Colour Ground(this KitRecipe kit)
    {
        ReadOnlySpan<Colour> colours = [kit.First, kit.Second, kit.Shorts];
        foreach (Colour colour in colours)
            if (colour.Lightness <= LightestGround) return colour.IsLike(KitRecipe.Lawn) ? colour.Darker(0.25f) : colour;
        foreach (Colour colour in colours)
            if (colour.Lightness < LightestToDeepen) return colour.Deeper();
        return Theme.Azure;
    }

    /// <summary>Darker and fuller: orange with black in it would be brown.</summary>
    private static Colour Deeper(this Colour c)
    {
        const float fullness = 0.6f, light = 0.85f;
        float strongest = MathF.Max(c.R, MathF.Max(c.G, c.B));
        float Deepen(float part) => light * part * MathF.Pow(part / strongest, fullness);
        return new Colour(Deepen(c.R), Deepen(c.G), Deepen(c.B), c.A);
    }

    /// <summary>For the two halves of a screen. When both would look alike the opponent's changes: a player looks for his own colour.</summary>
    public static (Colour Home, Colour Away) Grounds(KitRecipe home, KitRecipe away, bool awayIsMine) =>
        awayIsMine ? (home.GroundBeside(away), away.Ground()) : (home.Ground(), away.GroundBeside(home));

    /// <summary>Another one when both would look alike.</summary>
    public static Colour GroundBeside(this KitRecipe kit, KitRecipe neighbour)
    {
        Colour own = kit.Ground(), other = neighbour.Ground();
        if (!own.RunsInto(other)) return own;
        foreach (Colour colour in (ReadOnlySpan<Colour>)[kit.Second, Theme.Azure])
            if (colour.Lightness <= LightestGround && !colour.RunsInto(other) && !colour.IsLike(KitRecipe.Lawn)) return colour;
        return Theme.Failure;
    }

    /// <summary>Beside one another two large faces look like one: azure and dark blue are both blue.</summary>
    private static bool RunsInto(this Colour a, Colour b)
    {
        const float colourful = 0.25f, turn = 1 / 12f;
        if (a.IsLike(b)) return true;
        return a.Fullness > colourful && b.Fullness > colourful && MathF.Abs(MathF.IEEERemainder(HueOf(a) - HueOf(b), 1)) < turn;
    }

    /// <summary>Once round the circle is 1; red 0, green a third, blue two thirds. Grey has none.</summary>
    private static float HueOf(Colour c)
    {
        float most = MathF.Max(c.R, MathF.Max(c.G, c.B)), full = c.Fullness;
        return (most == c.R ? (c.G - c.B) / full : most == c.G ? 2 + (c.B - c.R) / full : 4 + (c.R - c.G) / full) / 6;
    }

    /// <summary>Dark blue and black would vanish on the night blue of the screens, and dark red is dull there: they are seen in full light.</summary>
    public static Colour OnNight(this Colour c)
    {
        const float vanishes = 0.7f, dull = 0.35f, least = 0.3f;
        bool isBlue = KitRecipe.Distance(c, ScreenBlue) <= vanishes;
        if (!isBlue && c.Lightness > dull) return c;
        float strongest = MathF.Max(MathF.Max(c.R, c.G), MathF.Max(c.B, least));
        return new Colour(c.R / strongest, c.G / strongest, c.B / strongest, c.A).Lighter(isBlue ? 0.3f : 0.12f);
    }

    public static bool IsLike(this Colour a, Colour b) => KitRecipe.Distance(a, b) < 0.5f;

    public static Colour Darker(this Colour c, float by = 0.3f) => c.Mix(Colour.Black with { A = c.A }, by);
    public static Colour Lighter(this Colour c, float by = 0.15f) => c.Mix(Colour.White with { A = c.A }, by);
}
