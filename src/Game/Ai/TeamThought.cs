using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Base class for everything that a team thinks about. The state they all need is in <see cref="AiTestTeam"/>.</summary>
internal abstract class TeamThought(AiTestTeam team)
{
    protected AiTestTeam Team => team;

    protected Ball? Ball => team.Ball;
    protected ITeamGame? Game => team.Game;
    protected bool HasBall => team.HasBall;
    protected AiTestTeam? Opponents => team.Opponents;
    protected Team ParentTeam => team.ParentTeam;
    protected AiTestPlayer[] Men => team.Men;
    protected FieldSide Side => team.Side;

    protected BallRunner BallRunner => team.BallRunner;
    protected PitchWorth PitchWorth => team.PitchWorth;
    protected Clock Time => team.World.Time;
    protected RandomSource Random => team.World.Random;
}
