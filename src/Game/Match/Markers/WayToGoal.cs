using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// When the user first has the ball in a half, an arrow at his player's feet points to the goal he attacks. After a change of ends many users run the
/// wrong way.
/// </summary>
internal sealed class WayToGoal : Component
{
    private const float Lasts = 4; // seconds with the ball

    private GroundArrow arrow = null!;
    /// <summary>The end that the user attacks: -1 or 1, or 0 if the computer plays both teams.</summary>
    private float end;
    private float left;

    /// <summary>The end to which the arrow points now, or 0.</summary>
    public float PointsTo { get; private set; }

    public required Game Game { get; init; }

    protected override void Awake()
    {
        arrow = Object.AddChild("arrow").Add(new GroundArrow());
        arrow.Object.SetActive(false);
    }

    protected override void LateUpdate()
    {
        float attacks = Game.UsersTeam is { IsPlayerControlled: true } team ? team.FieldSide.Attack() : 0;
        if (attacks != end) (end, left) = (attacks, Lasts);
        PointsTo = 0;
        if (left > 0 && Game is { IsPlaying: true, ControlledPlayer: { HasBall: true, Type: FieldObjectType.FieldPlayer } me })
        {
            (left, PointsTo) = (left - Time.DeltaTime, end);
            arrow.Lead(me.SeenAt, new Vector3(PitchMeasures.HalfLength * end, 0, 0));
            arrow.Show();
        }
        else arrow.FadeOut();
    }
}
