using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.UI;

/// <summary>Team colours for screens, on which white text stays readable.</summary>
public static class TeamColours
{
    private const float LightestGround = 0.42f, LightestToDeepen = 0.75f;
    /// <summary>Least saturation of a colour that isn't grey.</summary>
    private const float Colourful = 0.25f;
    private static readonly Colour ScreenBlue = Colour.Hex("#122A8C");
    /// <summary>For the opponent of a blue team, if he has no other dark colour than blue himself.</summary>
    private static readonly Colour Neutral = Colour.Hex("#5A6070");

    /// <param name="side">Needed because a team may play against itself.</param>
    public static KitRecipe Worn(this TeamDefinition team, TeamSide side) => TeamLooks.Here.Kit(team, side).Kit;

    /// <summary>The shirt's main colour, used for everything that represents the team in a match.</summary>
    public static Colour Shirt(this TeamDefinition team, TeamSide side) => Worn(team, side).First;

    /// <summary>A readable text colour for any background.</summary>
    public static Colour InkOn(this Colour ground) => ground.Lightness > 0.5f ? Theme.Ink : Theme.White;

    /// <summary>The first colour of the kit that works with white text, darkened if necessary. Azure if all are too light.</summary>
    public static Colour Ground(this KitRecipe kit)
    {
        foreach (Colour colour in (ReadOnlySpan<Colour>)[kit.First, kit.Second, kit.Shorts])
        {
            if (colour.Lightness <= LightestGround) return colour.IsLike(KitRecipe.Lawn) ? colour.Darker(0.25f) : colour;
            if (colour.Lightness < LightestToDeepen) return colour.Deeper();
        }
        return Theme.Azure;
    }

    /// <summary>A darker, more saturated colour: mixed with black, orange would turn brown.</summary>
    private static Colour Deeper(this Colour c)
    {
        const float saturation = 0.6f, brightness = 0.85f;
        float strongest = MathF.Max(c.R, MathF.Max(c.G, c.B));
        float Deepen(float part) => brightness * part * MathF.Pow(part / strongest, saturation);
        return new Colour(Deepen(c.R), Deepen(c.G), Deepen(c.B), c.A);
    }

    /// <summary>
    /// Colours for the two halves of a screen. If they are too similar, the opponent's changes, because players look for their own colour.
    /// </summary>
    public static (Colour Home, Colour Away) Grounds(KitRecipe home, KitRecipe away, bool awayIsMine) =>
        awayIsMine ? (home.GroundBeside(away), away.Ground()) : (home.Ground(), away.GroundBeside(home));

    /// <summary>A different colour if the first choice is too similar to the neighbour's.</summary>
    public static Colour GroundBeside(this KitRecipe kit, KitRecipe neighbour)
    {
        Colour own = kit.Ground(), other = neighbour.Ground();
        if (!own.RunsInto(other)) return own;
        foreach (Colour colour in (ReadOnlySpan<Colour>)[kit.Second, Theme.Azure])
            if (colour.Lightness <= LightestGround && !colour.RunsInto(other) && !colour.IsLike(KitRecipe.Lawn)) return colour;
        Colour amber = kit.First.Deeper().Darker(0.2f); // what is left of yellow
        return amber.Fullness > Colourful && !amber.RunsInto(other) ? amber : Neutral;
    }

    /// <summary>True if two large areas would look alike, like azure and dark blue.</summary>
    private static bool RunsInto(this Colour a, Colour b)
    {
        const float similarHue = 1 / 12f;
        if (a.IsLike(b)) return true;
        return a.Fullness > Colourful && b.Fullness > Colourful && MathF.Abs(MathF.IEEERemainder(HueOf(a) - HueOf(b), 1)) < similarHue;
    }

    /// <summary>Hue from 0 to 1: red 0, green 1/3, blue 2/3. Grey has none.</summary>
    private static float HueOf(Colour c)
    {
        float most = MathF.Max(c.R, MathF.Max(c.G, c.B)), full = c.Fullness;
        return (most == c.R ? (c.G - c.B) / full : most == c.G ? 2 + (c.B - c.R) / full : 4 + (c.R - c.G) / full) / 6;
    }

    /// <summary>Brightens colours that would disappear on the dark blue screens: dark blue, black and dark red.</summary>
    public static Colour OnNight(this Colour c)
    {
        const float likeScreen = 0.7f; // difference from the screen's blue
        const float dark = 0.35f;
        const float least = 0.3f; // black has no strongest part by which it could be divided
        bool isBlue = KitRecipe.Distance(c, ScreenBlue) <= likeScreen;
        if (!isBlue && c.Lightness > dark) return c;
        float strongest = MathF.Max(MathF.Max(c.R, c.G), MathF.Max(c.B, least));
        return new Colour(c.R / strongest, c.G / strongest, c.B / strongest, c.A).Lighter(isBlue ? 0.3f : 0.12f);
    }

    public static bool IsLike(this Colour a, Colour b) => KitRecipe.Distance(a, b) < 0.5f;

    public static Colour Darker(this Colour c, float by = 0.3f) => c.Mix(Colour.Black with { A = c.A }, by);
    public static Colour Lighter(this Colour c, float by = 0.15f) => c.Mix(Colour.White with { A = c.A }, by);
}
