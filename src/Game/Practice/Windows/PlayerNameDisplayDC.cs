using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Markers;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>Shows the user's name from the daily ranking over the controlled player.</summary>
public sealed class PlayerNameDisplayDC : Component
{
    private readonly Canvas canvas = new(-4);
    private readonly NamePlate plate = new(isOwn: true) { Visible = false };

    public required PratciseGame Game { get; init; }
    /// <summary>The player below the name. Null while the camera stands still or shows somebody else.</summary>
    public BallOwner? TrackedPlayer { get; private set; }

    protected override void Awake()
    {
        canvas.Children.Add(plate);
        World.Ui.Add(canvas, this);
    }

    protected override void OnDestroyed() => World.Ui.Remove(canvas);

    public void SetPlayerName(string name) => plate.Set("", name);

    /// <summary>With a single player on the pitch, the name is unnecessary and would hide the level's own texts.</summary>
    private bool IsAlone => Game.Data is { TeamA.Players.Length: 1, TeamB.Players.Length: 0 };

    protected override void FollowPicture()
    {
        bool follows = Game is { CameraFollow.CurrentMode.Type: CameraFollowType.Moving, Screens.ResultUi.IsHidden: true };
        TrackedPlayer = !follows ? null : Game.Ball.Owner is { ParentTeam.IsPlayerControlled: true } holder ? holder : Game.ControlledPlayer;
        plate.Visible = TrackedPlayer is not null && !IsAlone;
        plate.StandBy(World, TrackedPlayer);
    }
}
