using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>How far up the pitch the defenders stand. The line drops at once in front of an attacker who runs at it, and moves up slowly.</summary>
internal sealed class BackLine(AiTestTeam team) : TeamThought(team)
{
    /// <summary>Units that defenders stay closer to their goal than the foremost opponent.</summary>
    public const float GoalSide = 2;
    private const float Cushion = 12; // the same for a carrier whom nobody presses
    private const float Pressed = 7; // an opponent this close presses a carrier
    private const float WhenPressed = 0.3f; // seconds that defenders look ahead while the carrier is pressed
    private const float WhenFree = 0.9f; // the same while he is free, as he can play a long ball at any moment
    private const float Deepest = 15; // units from the goal line: defenders don't run into their own goalkeeper
    private const float StepsUp = 7; // units a second
    private const float BetweenLines = 14; // midfielders stand at least this far in front of the defenders

    /// <summary>Distance from the own goal line.</summary>
    public float Place { get; private set; }

    /// <summary>The same for midfielders, who come back behind the ball.</summary>
    public float Midfield => Math.Max(Place + BetweenLines, FromOwnLine(Team.BallSoon) - GoalSide);

    /// <summary>At a kick-off the line is the halfway line.</summary>
    public void Begin() => Place = PitchMeasures.HalfLength;

    public void Update(float dt)
    {
        var carrier = Ball!.Owner as AiTestPlayer;
        bool isFree = !HasBall && (carrier == null || (carrier.Room(carrier.Spot) > Pressed && carrier.Object.Forward.X * Side.Attack() < 0));
        float foresight = HasBall ? 0 : isFree ? WhenFree : WhenPressed;
        float line = isFree ? FromOwnLine(Team.BallSoon) - Cushion : float.MaxValue;
        foreach (AiTestPlayer enemy in Opponents!.Men)
        {
            if (enemy.Type == FieldObjectType.Goalkeeper) continue;
            float pace = -enemy.Object.Forward.X * Side.Attack() * enemy.Controller.RealAvgSpeed;
            line = Math.Min(line, FromOwnLine(enemy.Spot) - Math.Max(0, pace) * foresight - GoalSide);
        }
        Place = Math.Min(Math.Max(line, Deepest), Place + StepsUp * dt);
    }

    public float FromOwnLine(Vector3 at) => PitchMeasures.HalfLength + at.X * Side.Attack();
    public Vector3 AtMost(Vector3 place, float fromOwnLine) =>
        FromOwnLine(place) <= fromOwnLine ? place : place with { X = (fromOwnLine - PitchMeasures.HalfLength) * Side.Attack() };
}
