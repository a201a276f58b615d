using Corvane.Dravolin.Practice;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// Shows on the grass where whoever has the ball would kick it, as far as nothing is in the way, and how far a pass rolls that is held just
/// now. Swiping hands aim without it.
/// </summary>
internal sealed class AimLine : Component
{
    private TackleLine line = null!;
    private SpriteRenderer end = null!;

    public required PratciseGame Game { get; init; }
    public float Length { get; set; } = 40;
    /// <summary>Where the power is the task: a ring lies where the ball will come to rest, and is green within this field.</summary>
    public Func<PratciseCheckpoint>? Into { get; set; }

    public static AimLine On(PratciseData level, PratciseGame game) => level.Object.AddChild("aim").Add(new AimLine { Game = game });

    protected override void Awake()
    {
        line = Object.Add(new TackleLine { Strong = true });
        end = Object.Lay("where it will lie", GroundPictures.Ring, 6, GroundPictures.Sun, GroundPictures.GroundHeight);
    }

    protected override void LateUpdate()
    {
        bool aims = Game.Ball.Owner is { IsPlayerControlled: true } && Game.AimsWithArrow;
        Vector3? rests = aims && Into != null ? Game.GameControls.PassRestsAt : null;
        if (aims) line.Setup(Game.Ball.Object, rests ?? Reaches(Game.Ball.Owner!.Object.Forward.Flat()));
        line.Show(aims);
        bool isOnItsWay = Game.Ball.Owner is not SoccerPlayer { State: not PlayerState.Passing };
        end.Visible = rests != null || (end.Visible && isOnItsWay);
        if (rests is { } place)
        {
            Object.Position = place.Flat();
            end.Colour = Into!().Depth(place) > 0 ? Theme.Mint : GroundPictures.Sun;
        }
        else if (end.Visible) Game.Ball.ShowAim(Object.Position, 0); // a mark where it first comes down would be taken for the end
    }

    /// <summary>Past a dummy's shoulder a thin line would find room where the ball does not.</summary>
    private Vector3 Reaches(Vector3 way) =>
        Game.Ball.Position + way * (Game.Ball.WouldMeet(Game.Ball.Position, way * Length, out float met) ? met : Length);
}
