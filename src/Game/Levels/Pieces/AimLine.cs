using Corvane.Dravolin.Practice;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// Shows on the grass where whoever has the ball would kick it, and how far a pass rolls that is held just now. Swiping hands aim without it.
/// </summary>
internal sealed class AimLine : Component
{
    private TackleLine line = null!;
    private SpriteRenderer end = null!;

    public required PratciseGame Game { get; init; }
    public float Length { get; set; } = 40;
    /// <summary>Where the power is the task: a ring lies where the ball will come to rest.</summary>
    public bool ShowsEnd { get; set; }

    public static AimLine On(PratciseData level, PratciseGame game) => level.Object.AddChild("aim").Add(new AimLine { Game = game });

    protected override void Awake()
    {
        line = Object.Add(new TackleLine { Strong = true });
        end = Object.Lay("where it will lie", GroundPictures.Ring, 5, GroundPictures.Sun, GroundPictures.GroundHeight);
    }

    protected override void LateUpdate()
    {
        bool aims = Game.Ball.Owner is { IsPlayerControlled: true } && Game.AimsWithArrow;
        Vector3? rests = aims && ShowsEnd ? Game.GameControls.PassRestsAt : null;
        if (aims) line.Setup(Game.Ball.Object, rests ?? Game.Ball.Position + Game.Ball.Owner!.Object.Forward.Flat() * Length);
        line.Show(aims);
        end.Visible = rests != null;
        if (rests is { } place) Object.Position = place.Flat();
    }
}
