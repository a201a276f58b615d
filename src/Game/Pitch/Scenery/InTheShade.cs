using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Darkens players and the ball while they are in the shadow of a stand.</summary>
internal sealed class InTheShade(params Material[] looks) : Component
{
    private static readonly Colour Tone = PitchLight.Shade;

    protected override void LateUpdate()
    {
        float sun = World.Stage.Light.Share?.Invoke(Object.Position) ?? 1;
        Colour tone = Tone.Mix(Colour.White, sun);
        foreach (Material look in looks) look.Colour = tone.Fade(look.Colour.A);
    }
}
