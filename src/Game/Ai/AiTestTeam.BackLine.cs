using System.Numerics;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// How deep the defenders stand: always nearer to the goal than the foremost opponent. The line drops in time while the carrier is free and
/// looks up, holds while he is pressed, and steps up again together. In attack the middle of it stays behind as well.
/// </summary>
public sealed partial class AiTestTeam
{
    /// <summary>So much nearer to the goal than the foremost opponent, and than a free carrier.</summary>
    internal const float GoalSide = 2;
    private const float Cushion = 12;
    /// <summary>Seconds that defenders look ahead, before a pressed carrier and a free one.</summary>
    private const float WhenPressed = 0.3f, WhenFree = 0.9f;
    /// <summary>An opponent has his hands full with somebody so near.</summary>
    private const float Pressed = 7;
    /// <summary>Nobody drops into his own goalkeeper.</summary>
    private const float Deepest = 15;
    /// <summary>Units a second.</summary>
    private const float StepsUp = 7;

    /// <summary>From the own goal line.</summary>
    public float BackLine { get; private set; }

    internal float FromOwnLine(Vector3 at) => PitchMeasures.HalfLength + at.X * Side.Attack();
    internal Vector3 AtMost(Vector3 place, float fromOwnLine) =>
        FromOwnLine(place) <= fromOwnLine ? place : place with { X = (fromOwnLine - PitchMeasures.HalfLength) * Side.Attack() };

    private void UpdateBackLine(float dt)
    {
        var carrier = ball!.Owner as AiTestPlayer;
        bool isFree = !HasBall && (carrier == null || (carrier.Room(carrier.Spot) > Pressed && carrier.Object.Forward.X * Side.Attack() < 0));
        float foresight = HasBall ? 0 : isFree ? WhenFree : WhenPressed;
        float line = isFree ? FromOwnLine(BallSoon) - Cushion : float.MaxValue;
        foreach (AiTestPlayer enemy in opponents!.players)
        {
            if (enemy.Type == FieldObjectType.Goalkeeper) continue;
            float pace = -enemy.Object.Forward.X * Side.Attack() * enemy.Controller.RealAvgSpeed;
            line = Math.Min(line, FromOwnLine(enemy.Spot) - Math.Max(0, pace) * foresight - GoalSide);
        }
        BackLine = Math.Min(Math.Max(line, Deepest), BackLine + StepsUp * dt);
    }
}
