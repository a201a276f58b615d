using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Markers;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>In a daily challenge the user is somebody: the name that stands on the ladder floats over his man.</summary>
public sealed class PlayerNameDisplayDC : Component
{
    private readonly Canvas canvas = new(-4);
    private readonly NamePlate plate = new(isOwn: true) { Visible = false };

    public required PratciseGame Game { get; init; }
    /// <summary>Whom it names now; nobody while the camera stands still, or has somebody else in view.</summary>
    public BallOwner? TrackedPlayer { get; private set; }

    protected override void Awake()
    {
        canvas.Children.Add(plate);
        World.Ui.Add(canvas, this);
    }

    protected override void OnDestroyed() => World.Ui.Remove(canvas);

    public void SetPlayerName(string name) => plate.Set("", name);

    /// <summary>Nobody takes him for another: a name would only hide what the level writes over his head.</summary>
    private bool IsAlone => Game.Data is { TeamA.Players.Length: 1, TeamB.Players.Length: 0 };

    protected override void FollowPicture()
    {
        bool follows = Game is { CameraFollow.CurrentMode.Type: CameraFollowType.Moving, Screens.ResultUi.IsHidden: true };
        TrackedPlayer = !follows ? null : Game.Ball.Owner is { ParentTeam.IsPlayerControlled: true } holder ? holder : Game.ControlledPlayer;
        plate.Visible = TrackedPlayer is not null && !IsAlone;
        plate.StandBy(World, TrackedPlayer);
    }
}
