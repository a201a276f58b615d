using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Shows on the grass where whoever has the ball would kick it. Swiping hands aim without it.</summary>
internal sealed class AimLine : Component
{
    private TackleLine line = null!;

    public required PratciseGame Game { get; init; }
    public float Length { get; set; } = 40;

    public static AimLine On(PratciseData level, PratciseGame game) => level.Object.AddChild("aim").Add(new AimLine { Game = game });

    protected override void Awake() => line = Object.Add(new TackleLine { Strong = true });

    protected override void LateUpdate()
    {
        bool aims = Game.Ball.Owner is { IsPlayerControlled: true } && Game.AimsWithArrow;
        if (aims) line.Setup(Game.Ball.Object, Game.Ball.Position + Game.Ball.Owner!.Object.Forward.Flat() * Length);
        line.Show(aims);
    }
}
