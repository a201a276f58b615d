using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// A carrier's feint against an opponent who just runs at him: he lets him come, and then passes him on the side to which he can no longer turn.
/// </summary>
internal sealed class Feint(AiTestPlayer man) : PlayerThought(man)
{
    // An opponent this close and this fast, who comes straight at him, wants to run into him.
    private const float Near = 6.5f; // units
    private const float Rushes = 6; // units a second
    private const float Straight = 0.8f; // cosine

    private const float Lasts = 0.45f; // seconds
    private const float Again = 1.1f; // seconds until the next feint
    private const float Turn = 75; // degrees from the opponent's direction
    private const float Steps = 9; // units

    private double began = double.NegativeInfinity;
    private Vector3 way;

    /// <summary>Where he takes the ball to get past somebody, or null.</summary>
    public Vector3? WayPast()
    {
        if (!HasBall) return null;
        double since = Man.World.Time.Now - began;
        if (since < Lasts) return Spot + way * Steps;
        if (since < Again || !Possession.HasSeenHim || Rusher is not { } rusher) return null;
        Vector3 comes = (Spot - rusher.Spot).Flat().Normalized(), right = Vector3.Transform(comes, Mathx.Turn(90));
        bool isAtTouchLine = MathF.Abs(Spot.Z) > PitchMeasures.HalfWidth - Steps;
        bool goesRight = isAtTouchLine ? right.Z * Spot.Z <= 0 : Vector3.Dot(right, (TargetPosition - Spot).Flat()) > 0;
        (began, way) = (Man.World.Time.Now, Vector3.Transform(comes, Mathx.Turn(goesRight ? Turn : -Turn)));
        if (Possession.IsStormedAt) // who only runs at him falls for it
        {
            rusher.Controller.Overreach(AiTeam!.Ball!.Position);
            Controller.WinDuel();
        }
        return Spot + way * Steps;
    }

    /// <summary>Only the user's player rushes like this. Computer players wait for the right moment.</summary>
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
