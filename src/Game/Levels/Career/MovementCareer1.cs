using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A line of fields, each shown only when it is next. Their places change with every attempt.</summary>
internal sealed class MovementCareer1 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "checkpoints", Numbers: "shift");

    private const int MostSteps = 2;

    private PratciseCheckpoint[] checkpoints = [];
    private int next;
    private GroundArrow wayBack = null!;

    protected override void Build()
    {
        checkpoints = Zones("checkpoints");
        wayBack = Object.AddChild("way-back").Add(new GroundArrow { Count = 2, Strength = 0 });
    }

    protected override void Place(bool first)
    {
        next = 0;
        int before = int.MaxValue;
        foreach (PratciseCheckpoint zone in checkpoints)
        {
            if (zone != checkpoints[^1])
            {
                int steps = Random.Range(-MostSteps, MostSteps + 1);
                while (steps == before) steps = Random.Range(-1, 2);
                zone.Position += new Vector3(0, 0, steps * Number("shift"));
                before = steps;
            }
            if (zone == checkpoints[0]) zone.WhiteColors(); else zone.Hide();
        }
    }

    protected override void Begin() => wayBack.Show();
    protected override void Ended(bool won) => wayBack.FadeOut();

    /// <summary>The camera looks ahead, so a field that he has run past is out of the picture. An arrow points back to it.</summary>
    protected override void Tick(float dt)
    {
        const float before = 4.5f, passed = 5, far = 8; // units
        if (next == checkpoints.Length) return;
        Vector3 way = (checkpoints[next].Position - Me.Position).Flat();
        wayBack.Strength = Mathx.InverseLerp(passed, far, -way.X);
        if (wayBack.Strength <= 0) return;
        wayBack.Object.Position = Me.Position.Flat() + Vector3.Normalize(way) * before;
        wayBack.Object.Yaw = Mathx.YawOf(way);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone != checkpoints[next])
        {
            Fail(zone, zone.Name switch { "reds" => Why.Red, "border" => Why.Left, _ => Why.NotBefore(checkpoints[next].Label) });
            return;
        }
        zone.Mark();
        if (next > 0) checkpoints[next - 1].PlayParticles();
        zone.GreenColors(audio: false);
        if (++next == checkpoints.Length)
        {
            Success();
            return;
        }
        Game.Sound(SoundType.PratciseCheckpoint);
        checkpoints[next].WhiteColors();
        checkpoints[next].FadeIn();
    }
}
