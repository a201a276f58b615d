using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>How far up the pitch the defenders stand. It drops at once, before whoever runs at them, and steps up slowly.</summary>
internal sealed class BackLine(AiTestTeam team) : TeamThought(team)
{
    /// <summary>So much nearer to the goal than the foremost opponent, and than a free carrier.</summary>
    public const float GoalSide = 2;
    private const float Cushion = 12;
    /// <summary>Seconds that defenders look ahead, before a pressed carrier and a free one.</summary>
    private const float WhenPressed = 0.3f, WhenFree = 0.9f;
    /// <summary>An opponent has his hands full with somebody so near.</summary>
    private const float Pressed = 7;
    /// <summary>Nobody drops into his own goalkeeper.</summary>
    private const float Deepest = 15;
    /// <summary>Units a second.</summary>
    private const float StepsUp = 7;
    /// <summary>Midfielders stand at least so far before the defenders.</summary>
    private const float BetweenLines = 14;

    /// <summary>From the own goal line.</summary>
    public float Place { get; private set; }

    /// <summary>The same for midfielders, who come back behind the ball.</summary>
    public float Midfield => Math.Max(Place + BetweenLines, FromOwnLine(Team.BallSoon) - GoalSide);

    /// <summary>At a kick-off it is the halfway line.</summary>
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
