/*
 * Filters a sound sample by sample; one Step computes all three outputs, and the public methods
 * pick one. The state lives in the struct, so each stream needs its own variable, called once per
 * sample in order.
 */
namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>Passes frequencies below, above or around a given one.</summary>
public struct Filter
{
    private float low, band, tuned, damped, g, h;

    public float Low(float x, float frequency, float damping = 1.2f) => Step(x, frequency, damping).Low;
    public float High(float x, float frequency, float damping = 1.2f) => Step(x, frequency, damping).High;
    /// <param name="damping">Small values give a narrow band that rings.</param>
    public float Band(float x, float frequency, float damping = 0.3f) => Step(x, frequency, damping).Band * damping;

    private (float Low, float Band, float High) Step(float x, float frequency, float damping)
    {
        // Recomputes the costly tangent only when the pitch moves by over 0.2%. The clamp stays
        // below half the sample rate, where the tangent grows without limit.
        if (MathF.Abs(frequency - tuned) > tuned * 0.002f || damping != damped)
        {
            (tuned, damped, g) = (frequency, damping, MathF.Tan(MathF.PI * Math.Clamp(frequency, 10, Wave.Rate * 0.45f) / Wave.Rate));
            h = 1 / (1 + damping * g + g * g);
        }
        float high = (x - (damping + g) * band - low) * h, b = g * high + band, l = g * b + low;
        band = g * high + b;
        low = g * b + l;
        return (l, b, high);
    }
}
