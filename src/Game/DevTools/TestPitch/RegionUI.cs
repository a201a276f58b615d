/*
 * Draws one cell of the pitch grid as a coloured tile with a whole number on it. Awake adds the
 * tile, so Level can be set only after that, while Weight adds a sprite for a character when a
 * number first needs it. The character textures are static and shared, but the sprites stay in the
 * cell's own list and are used again.
 */
using System.Globalization;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>
/// The values are indexes into the Colours of RegionUI, so both must keep the same order.
/// </summary>
public enum RegionLevel { Low, Medium, High, VeryHigh, Best }

/// <summary>One cell of the <see cref="RegionsUI"/>: a tile on the grass with its number.</summary>
internal sealed class RegionUI(Vector2 size) : Component
{
    private const float Alpha = 0.35f, Gap = 0.94f, FigureSize = 0.5f, FigureStep = 0.21f;
    private const int Most = 999;

    private static readonly Colour[] Colours =
        [new(0.5f, 0.5f, 0.5f, Alpha), new(1, 0, 0, Alpha), new(0, 0, 1, Alpha), new(0, 1, 0, Alpha), new(1, 0, 1, 2 * Alpha)];

    private static readonly Material Ground = new("unlit") { Blend = Blend.Alpha };
    /// <summary>All cells share these textures of digits and the minus sign.</summary>
    private static readonly Dictionary<char, Material> Figures = "-0123456789".ToDictionary(c => c, c => new Material("unlit")
    {
        Blend = Blend.Alpha, Texture = new Lettering(c.ToString(), Theme.Figures(100), Colour.White, Theme.Ink.Fade(0.35f)),
    });

    private readonly List<SpriteRenderer> figures = [];
    private SpriteRenderer tile = null!;
    private int weight;

    protected override void Awake() => tile = Object.Add(new SpriteRenderer(Ground, size * Gap) { Colour = Colours[0], Order = -5 });

    public RegionLevel Level { set => tile.Colour = Colours[(int)value]; }

    /// <summary>Empty if unknown.</summary>
    public int Weight
    {
        set
        {
            value = Math.Clamp(value, -Most, Most);
            // A new cell holds 0 and has no figures, so setting 0 at first rightly leaves it
            // blank.
            if (value == weight) return;
            weight = value;
            string text = value == 0 ? "" : value.ToString(CultureInfo.InvariantCulture);
            // Runs over the longer of text and list, so going from "-25" to "7" also reaches the
            // two sprites left over and hides them.
            for (int i = 0; i < Math.Max(text.Length, figures.Count); i++)
            {
                if (i == figures.Count)
                    figures.Add(Object.AddChild("figure").Add(new SpriteRenderer(Ground, new Vector2(size.X * FigureSize)) { Order = -4 }));
                figures[i].Visible = i < text.Length;
                if (i >= text.Length) continue;
                figures[i].Material = Figures[text[i]];
                // Centres the text: on a cell 10 wide, three characters sit at -2.1, 0 and 2.1.
                figures[i].Object.LocalPosition = new Vector3((i - (text.Length - 1) / 2f) * size.X * FigureStep, 0, 0);
            }
        }
    }
}
