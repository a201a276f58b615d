using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Beams of light that turn slowly behind something won.</summary>
public sealed class Rays : Widget
{
    private const int Beams = 24;
    private const float Size = 2000, DegreesASecond = 6;

    private static readonly Drawing Picture = new("rays", Size, Size, [.. Enumerable.Range(0, Beams).Select(Beam)]);

    private readonly Image wheel;

    public Rays(float strength = 0.14f) => Children.Add(wheel = new Image(Picture) { Width = 3400, Height = 3400, Alpha = strength });

    private static Stroke Beam(int i)
    {
        const float Middle = Size / 2;
        float from = i * MathF.Tau / Beams, to = from + MathF.Tau / Beams * 0.46f;
        return new Stroke($"M{Middle} {Middle}L{Point(from)}L{Point(to)}Z") { Fill = Colour.White.Fade(i % 2 == 0 ? 1 : 0.5f) };

        static string Point(float angle)
        {
            (float sin, float cos) = MathF.SinCos(angle);
            return FormattableString.Invariant($"{Middle + Middle * cos:0.#} {Middle + Middle * sin:0.#}");
        }
    }

    protected override bool ClipsChildren => true;

    protected override void Draw(Brush brush) => wheel.Rotation = (float)((Canvas?.Root?.World.Time.UnscaledNow ?? 0) * DegreesASecond % 360);
}
