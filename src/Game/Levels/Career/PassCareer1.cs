using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>The pass must go through a gate in the middle. After the first success the gate slides to and fro, then faster.</summary>
internal sealed class PassCareer1 : PassLevel
{
    public static readonly Needs Needs = new(Places: "start:2", Zones: "stand:2 gate fence:2");

    private const float HalfGate = 7;
    private const float Turns = 7.5f; // distance from the middle where the gate turns round

    private PratciseCheckpoint gate = null!;
    private PratciseCheckpoint[] fences = [];
    private SceneObject posts = null!;
    private float speed, z, way = -1;
    private bool slides;

    protected override void Build()
    {
        base.Build();
        (gate, fences) = (Zone("gate"), Zones("fence"));
        posts = gate.Object;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Toys.Put(posts, "gate-post", new Vector3(0, 0, side * HalfGate), solid: false);
            float length = fences[0].Size.Y;
            GroundMarks.Border(posts, new Vector3(0, 0, side * HalfGate), new Vector3(0, 0, side * (HalfGate + length)));
        }
        GroundMarks.Line(posts, new Vector3(0, 0, 0.8f - HalfGate), new Vector3(0, 0, HalfGate - 0.8f), GroundPictures.Sun, 0.8f);
    }

    protected override void Place(bool first)
    {
        float before = z;
        base.Place(first);
        speed = Game.ActualObjectives switch { 0 => 0, 1 => 5, _ => 10 };
        slides = speed > 0;
        SetMiddle(slides ? before : 0);
    }

    /// <summary>Moves the gate, and its fences with it.</summary>
    private void SetMiddle(float to)
    {
        z = to;
        gate.Position = new Vector3(0, 0, z);
        for (int i = 0; i < 2; i++)
        {
            float beside = HalfGate + fences[i].Size.Y / 2;
            fences[i].Position = new Vector3(0, 0, z + (i == 0 ? -beside : beside));
        }
    }

    protected override void Tick(float dt)
    {
        base.Tick(dt);
        if (!slides) return;
        SetMiddle(z + way * speed * dt);
        if (MathF.Abs(z) > Turns) way = -MathF.Sign(z);
    }

    /// <summary>A ball that is through the gate has made it, so the gate stops.</summary>
    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object) return;
        if (fences.Contains(zone)) Fail(zone, Why.Gate);
        if (zone != gate) return;
        slides = false;
        Game.Sound(SoundType.PratciseCheckpoint);
    }
}
