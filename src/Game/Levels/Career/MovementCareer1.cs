/*
 * Leads the player through the checkpoints in array order, with next as the index of the one that
 * is due. Place resets that index, shifts the fields sideways and shows only the first. Entered
 * then either fails the attempt or advances the index and reveals the following field, while Tick
 * keeps the ground arrow directed at it.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A line of fields, each shown only when it is next. Their places change with every attempt.</summary>
internal sealed class MovementCareer1 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "checkpoints", Numbers: "shift");

    private const int MostSteps = 2;

    private PratciseCheckpoint[] checkpoints = [];
    private int next;
    private GroundArrow way = null!;

    protected override void Build()
    {
        checkpoints = Zones("checkpoints");
        way = Object.AddChild("way").Add(new GroundArrow { Count = 2, Strength = 0 });
    }

    protected override void Place(bool first)
    {
        next = 0;
        // Matches no possible step, so the first field takes whatever is drawn.
        int before = int.MaxValue;
        foreach (PratciseCheckpoint zone in checkpoints)
        {
            if (zone != checkpoints[^1])
            {
                // Draws -2 to 2 steps. A repeat of the previous field's value is drawn again from
                // -1 to 1, so neighbours never get equal shifts: after 1, a second 1 becomes -1 or
                // 0.
                int steps = Random.Range(-MostSteps, MostSteps + 1);
                while (steps == before) steps = Random.Range(-1, 2);
                zone.Position += new Vector3(0, 0, steps * Number("shift"));
                before = steps;
            }
            if (zone == checkpoints[0]) zone.WhiteColors(); else zone.Hide();
        }
    }

    protected override void Begin() => way.Show();
    protected override void Ended(bool won) => way.FadeOut();

    /// <summary>An arrow points to the next field while that is outside the picture: far aside, or behind him.</summary>
    protected override void Tick(float dt)
    {
        // After the last field next equals the array length, and there is nothing left to point
        // to.
        if (next < checkpoints.Length) way.LeadOutside(Me.Position, checkpoints[next].Position);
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
