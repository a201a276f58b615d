namespace Corvane.Dravolin.Control;

/// <summary>
/// Chooses to which side a player turns round. One who has just turned and must turn back does so the way he came, and not once round
/// himself.
/// </summary>
internal sealed class WayRound
{
    /// <summary>Degrees: from there on both ways are about as long; and so much he has turned if he is to turn back.</summary>
    private const float Half = 110, Much = 60;
    /// <summary>How soon it is forgotten; 1/s.</summary>
    private const float Forgets = 1.5f;

    /// <summary>Degrees to the right by which he has turned of late.</summary>
    private float turned;
    /// <summary>To the right or left, until he is round: whoever thought anew in every frame would turn to and fro.</summary>
    private float side;

    /// <param name="angle">Degrees on the shorter way.</param>
    /// <param name="hasWeight">Else he is round at once.</param>
    public float Choose(float angle, bool hasWeight)
    {
        if (!hasWeight || MathF.Abs(angle) < Half)
        {
            side = 0;
            return angle;
        }
        if (side == 0) side = MathF.Abs(turned) > Much ? -turned : angle;
        return angle * side > 0 ? angle : angle - MathF.CopySign(360, angle);
    }

    public void HasTurned(float degrees, float dt) => turned = turned * MathF.Exp(-dt * Forgets) + degrees;
}
