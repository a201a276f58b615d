using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// A control stays where its thumb is: while somebody runs under it, and just before, only its outline is left, and one sees him whole.
/// It is one or the other, never a faded button: that looks broken.
/// </summary>
internal sealed class Outline
{
    private const float FewSee = 0.1f, Ahead = 0.25f, Patience = 0.6f;

    private float freeFor = Patience;

    /// <summary>The rest of the control is gone.</summary>
    public bool IsAlone => freeFor < Patience;

    public void Follow(World world, Rect place)
    {
        bool isOver = Behind.Men(world, place) > FewSee || Behind.Men(world, place, soon: Ahead) > FewSee;
        freeFor = isOver ? 0 : freeFor + world.Time.DeltaTime;
    }
}
