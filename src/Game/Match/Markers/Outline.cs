using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// A control stays where its thumb is: while somebody runs under it, and just before, only its outline is left, and one sees him whole.
/// It is one or the other: half a button looks broken, and one that flickers is worse.
/// </summary>
internal sealed class Outline
{
    private const float FewSee = 0.1f, Ahead = 0.25f, Patience = 0.8f, ASecond = 20;

    private float freeFor = Patience;

    /// <summary>0: the control is whole; 1: only its outline is there.</summary>
    public float Share { get; private set; }

    public void Follow(World world, Rect place)
    {
        bool isOver = Behind.Men(world, place) > FewSee || Behind.Men(world, place, soon: Ahead) > FewSee;
        freeFor = isOver ? 0 : freeFor + world.Time.DeltaTime;
        Share = Mathx.MoveTowards(Share, freeFor < Patience ? 1 : 0, world.Time.DeltaTime * ASecond);
    }
}
