/*
 * Takes sprint and stamina calls without any effect, keeping no state.
 */
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Markers;

public sealed class Sipka : Component
{
    public void Sprint(bool on) { }
    public void StaminaIndication(float fraction) { }
}
