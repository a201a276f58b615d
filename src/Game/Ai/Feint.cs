using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// A carrier's feint before a man who just runs at him: he lets him come, and then passes him on the side to which that one can no longer
/// turn.
/// </summary>
internal sealed class Feint(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>Units and units a second: so near and so fast comes who means to run into him.</summary>
    private const float Near = 6.5f, Rushes = 6;
    /// <summary>Cosine: he runs straight at him.</summary>
    private const float Straight = 0.8f;
    /// <summary>Seconds that his steps aside take, and after which he may try it again.</summary>
    private const float Lasts = 0.45f, Again = 1.1f;
    /// <summary>Degrees from the other one's way, and how far on he runs.</summary>
    private const float Turn = 75, Steps = 9;

    private double began = double.NegativeInfinity;
    private Vector3 way;

    /// <summary>Where he goes with it, if somebody is to be left standing.</summary>
    public Vector3? WayPast()
    {
        if (!HasBall) return null;
        double since = Man.World.Time.Now - began;
        if (since < Lasts) return Spot + way * Steps;
        if (since < Again || !Man.HasSeenHim || Rusher is not { } rusher) return null;
        Vector3 comes = (Spot - rusher.Spot).Flat().Normalized(), right = Vector3.Transform(comes, Mathx.Turn(90));
        bool isAtTouchLine = MathF.Abs(Spot.Z) > PitchMeasures.HalfWidth - Steps;
        bool goesRight = isAtTouchLine ? right.Z * Spot.Z <= 0 : Vector3.Dot(right, (TargetPosition - Spot).Flat()) > 0;
        (began, way) = (Man.World.Time.Now, Vector3.Transform(comes, Mathx.Turn(goesRight ? Turn : -Turn)));
        return Spot + way * Steps;
    }

    /// <summary>Only hands rush: whoever has learnt to defend waits for his moment.</summary>
    private AiTestPlayer? Rusher
    {
        get
        {
            foreach (AiTestPlayer enemy in AiTeam!.Opponents!.Players)
            {
                if (!enemy.IsPlayerControlled || enemy.Type == FieldObjectType.Goalkeeper) continue;
                Vector3 to = (Spot - enemy.Spot).Flat();
                return to.Length() < Near && Vector3.Dot(to.Normalized(), enemy.WayIn(1)) > Rushes
                    && Vector3.Dot(to.Normalized(), enemy.Object.Forward) > Straight ? enemy : null;
            }
            return null;
        }
    }
}
