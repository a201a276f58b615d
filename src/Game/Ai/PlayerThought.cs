using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Base class for everything that a computer player thinks about. The state they all need is in <see cref="AiTestPlayer"/>.</summary>
internal abstract class PlayerThought(AiTestPlayer man)
{
    protected AiTestPlayer Man => man;

    protected int Ahead => man.Ahead;
    protected AiTestTeam? AiTeam => man.AiParentTeam;
    protected AiTestPlayer? MarkedPlayer => man.MarkedPlayer;
    protected Vector3 Spot => man.Spot;
    protected Strength Strength => man.Strength;
    protected Vector3 TargetPosition => man.TargetPosition;

    protected Outlook Outlook => man.Outlook;
    protected Possession Possession => man.Possession;
    protected OnTheBall OnTheBall => man.OnTheBall;
    protected Shots Shots => man.Shots;
    protected OffTheBall OffTheBall => man.OffTheBall;
    protected KeyPasses KeyPasses => man.KeyPasses;
    protected Attacking Attacking => man.Attacking;
    protected Defending Defending => man.Defending;
    protected ElbowRoom ElbowRoom => man.ElbowRoom;
    protected RandomSource Random => man.World.Random;
    protected AbstractController Controller => man.Controller;
    protected Team? ParentTeam => man.ParentTeam;
    protected bool HasBall => man.HasBall;
    protected bool IsPlayerControlled => man.IsPlayerControlled;
    protected FieldObjectType Type => man.Type;
}
