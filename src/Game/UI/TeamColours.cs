using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.UI;

/// <summary>Team colours as the screens need them: white text must stay readable on them.</summary>
public static class TeamColours
{
    private const float LightestGround = 0.42f;

    public static float Lightness(this Colour c) => 0.299f * c.R + 0.587f * c.G + 0.114f * c.B;

    /// <summary>The first of its colours that carries white text; a team all in light ones plays on azure.</summary>
    public static Colour Ground(this TeamDefinition team)
    {
        Colour first = team.FlagColor with { A = 1 }, second = team.AlternateColor with { A = 1 };
        return first.Lightness() <= LightestGround ? first : second.Lightness() <= LightestGround ? second
            : first.Lightness() < 0.75f ? first.Mix(Colour.Black, 0.35f) : Theme.Azure;
    }

    /// <summary>The away side changes when both would look alike.</summary>
    public static Colour GroundBeside(this TeamDefinition away, TeamDefinition home)
    {
        Colour own = away.Ground(), other = home.Ground();
        if (!Alike(own, other)) return own;
        Colour second = away.AlternateColor with { A = 1 };
        return second.Lightness() <= LightestGround && !Alike(second, other) ? second : Alike(Theme.Azure, other) ? Theme.Failure : Theme.Azure;
    }

    private static bool Alike(Colour a, Colour b) => MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B) < 0.5f;

    public static Colour Darker(this Colour c, float by = 0.3f) => c.Mix(Colour.Black with { A = c.A }, by);
    public static Colour Lighter(this Colour c, float by = 0.15f) => c.Mix(Colour.White with { A = c.A }, by);
}
