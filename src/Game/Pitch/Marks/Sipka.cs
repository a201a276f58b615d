using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Marks;

/// <summary>
/// Arrows in front of the user's player. One shows his direction, two more show that he sprints, and their colour shows how long he still can.
/// </summary>
public sealed class Sipka : Component
{
    private static readonly Colour Red = GroundPictures.Coral, Yellow = GroundPictures.Sun;

    private SpriteRenderer prvaSipka = null!, druhaSipka = null!, tretiaSipka = null!;

    protected override void Awake()
    {
        float ground = GroundPictures.GroundBelow(Object);
        prvaSipka = Object.Lay("arrow", GroundPictures.Pointer, 1.15f, Yellow, ground, 2.45f);
        druhaSipka = Object.Lay("sprint arrow", GroundPictures.Chevron, 0.95f, Yellow, ground, 3.15f);
        tretiaSipka = Object.Lay("sprint arrow", GroundPictures.Chevron, 0.95f, Yellow, ground, 3.75f);
    }

    public void ToggleSipkaEnabled(bool b)
    {
        prvaSipka.Visible = b;
        druhaSipka.Visible = tretiaSipka.Visible = false;
    }

    public void Sprint(bool b) => druhaSipka.Visible = tretiaSipka.Visible = b;

    /// <param name="staminaPerc">1 fresh, 0 exhausted.</param>
    public void StaminaIndication(float staminaPerc) =>
        prvaSipka.Colour = druhaSipka.Colour = tretiaSipka.Colour = Red.Mix(Yellow, Mathx.Clamp01(staminaPerc));
}
