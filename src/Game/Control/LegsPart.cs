using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control;

/// <summary>Base class for the parts of a footballer's body. Gives them short access to what they share.</summary>
internal abstract class LegsPart(NewPlayerController legs)
{
    protected NewPlayerController Legs => legs;

    protected Animator? Animator => legs.Animator;
    protected Ball? Ball => legs.Ball;
    protected IControlledGame? Game => legs.Game;
    protected SoccerPlayer Player => legs.Player;
    protected Vector3 Position => legs.Position;

    protected Errand Errand => legs.Errand;
    protected Strides Strides => legs.Strides;
    protected Breath Breath => legs.Breath;
    protected Clock Time => legs.World.Time;
    protected RandomSource Random => legs.World.Random;
}
