using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Base of everything in a match that has its own state, such as corners or the final whistle. The <see cref="Game"/> decides when it is active, and
/// holds what all parts share.
/// </summary>
internal abstract class MatchPart(Game game)
{
    protected Game Game => game;
    protected Ball Ball => game.Ball;
    protected Stadium? Stad => game.Stad;
    protected Team[] BothTeams => game.BothTeams;
    protected MatchScreens Screens => game.Screens;
    protected VirtualCameraDirector Cameras => game.VirtualCameraDirector;
    protected PlayerInputManager? Controls => game.Controls;
    protected AudioManager? Sounds => AudioManager.Instance;

    protected Clock Time => game.World.Time;
    protected RandomSource Random => game.World.Random;
    protected void Run(IEnumerator<Wait> steps) => game.Run(steps);
}
