using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Windows;

public sealed class GameTime : Component
{
    public int GameMinutes { get; private set; }
    public bool ShouldFinish => false;
    public bool IsHalfTime => false;
    public bool IsFullTime => false;
    public bool IsFirstOverTimeEnd => false;
    public bool IsSecondOverTimeEnd => false;
    public bool IsFirstHalf => true;
    public bool IsSecondHalf => false;
    public bool IsFirstOverTime => false;
    public bool IsSecondOverTime => false;

    public void Setup(int gameTimeMult) { }
    public void StartPlaying() { }
    public void PausePlaying() { }
    public void SetGameTime(int minutes, int seconds) => GameMinutes = minutes;
    public void SetHalfTime() { }
    public void SetFullTime() { }
    public void SetFirstOverTimeEnd() { }
    public void Show(bool s) { }
}
