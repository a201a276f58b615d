namespace Corvane.Dravolin.Control;

/// <summary>Chooses the side to which a player turns round. After a recent turn he turns back the way he came instead of spinning.</summary>
internal sealed class WayRound
{
    private const float LongTurn = 110; // degrees: from here on, both ways round are about as long
    private const float RecentTurn = 60; // degrees: a player who has just turned this far turns back the way he came
    private const float ForgetRate = 1.5f; // per second

    // Degrees to the right that the player has turned recently.
    private float turned;
    // The chosen side, negative for left. It is kept until the turn is over: choosing anew in every frame would make the player dither.
    private float side;

    /// <param name="angle">Degrees, the shorter way round.</param>
    /// <param name="hasWeight">False: the player turns at once, so the shorter way is always right.</param>
    public float Choose(float angle, bool hasWeight)
    {
        if (!hasWeight || MathF.Abs(angle) < LongTurn)
        {
            side = 0;
            return angle;
        }
        if (side == 0) side = MathF.Abs(turned) > RecentTurn ? -turned : angle;
        return angle * side > 0 ? angle : angle - MathF.CopySign(360, angle);
    }

    public void HasTurned(float degrees, float dt) => turned = turned * MathF.Exp(-dt * ForgetRate) + degrees;
}
