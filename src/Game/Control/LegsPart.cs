using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control;

/// <summary>Base of everything that a footballer's body does. What all of them need is with the <see cref="NewPlayerController"/>.</summary>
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
