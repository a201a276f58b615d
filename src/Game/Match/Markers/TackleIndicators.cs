using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Markers;

public sealed class TackleIndicators : Component
{
    public void Hide() { }
    public void SetIsTackler(bool on) { }
    public void SetIsTacklee(bool on) { }
}
