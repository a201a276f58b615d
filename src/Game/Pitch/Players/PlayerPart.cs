namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Base class for what a player does with the ball. The state they all need is in <see cref="SoccerPlayer"/>.</summary>
internal abstract class PlayerPart(SoccerPlayer player)
{
    protected SoccerPlayer Player => player;

    protected IPitchGame? Game => player.Game;
    protected Ball? GameBall => player.GameBall;

    protected Tackling Tackling => player.Tackling;
    protected Clock Time => player.World.Time;
    protected RandomSource Random => player.World.Random;
    protected AbstractController Controller => player.Controller;
    protected Team? ParentTeam => player.ParentTeam;
    protected Vector3 Position => player.Position;
    protected Ball? Ball => player.Ball;
    protected bool IsPlayerControlled => player.IsPlayerControlled;
    protected bool IsLocked => player.IsLocked;
}
