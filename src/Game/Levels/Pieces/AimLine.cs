using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// A line on the grass that shows where the player with the ball would kick it, up to the first obstacle, and how far the pass being held now would
/// roll. If the pass would go to a team-mate, it leads to him. Users who swipe aim without it.
/// </summary>
internal sealed class AimLine : Component
{
    private TackleLine line = null!;
    private SpriteRenderer end = null!;

    public required PratciseGame Game { get; init; }
    public float Length { get; set; } = 40;
    /// <summary>For tasks about power: a ring shows where the ball will come to rest, and turns green inside this field.</summary>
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
        if (aims) line.Setup(Game.Ball.Object, rests ?? Reaches(Receiver is { } mate
            ? (mate.Position - Game.Ball.Position).Flat() : Game.Ball.Owner!.Object.Forward.Flat() * Length));
        line.Show(aims);
        bool isOnItsWay = Game.Ball.Owner is not SoccerPlayer { State: not PlayerState.Passing };
        end.Visible = rests != null || (end.Visible && isOnItsWay);
        if (rests is { } place)
        {
            Object.Position = place.Flat();
            end.Colour = Into!().Depth(place) > 0 ? Theme.Mint : GroundPictures.Sun;
        }
        else if (end.Visible) Game.Ball.ShowAim(Object.Position, 0); // otherwise a landing mark would look like the end of the pass
    }

    private SoccerPlayer? Receiver => Game.GameControls.Allowed.HasFlag(Can.Pass) ? Game.GameControls.LikelyReceiver : null;

    /// <summary>Up to the first obstacle that the ball would hit. A thin line would fit past a dummy's shoulder where the ball doesn't.</summary>
    private Vector3 Reaches(Vector3 way) =>
        Game.Ball.Position + (Game.Ball.WouldMeet(Game.Ball.Position, way, out float met) ? way.Normalized() * met : way);
}
