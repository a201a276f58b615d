using System.Globalization;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>Name plates over the user's player and over an opponent with the ball, and a countdown while a goalkeeper holds the ball.</summary>
public sealed class PlayerNameDisplay : Component
{
    private const string NoName = "Nemam Meno";
    private const int FullTimer = 7;
    // Two players this close are in a duel, and only one plate shows.
    private static readonly Vector2 Apart = new(24, 80); // gap between their plates, in canvas units
    private const float Duel = 4.5f; // distance between the players, in world units
    private const float Parts = 1.35f; // factor for both before the second plate comes back

    private const float AloneBeforeName = 0.8f; // seconds that an opponent needs with the ball: nobody can read a name that flashes up

    private readonly Dictionary<int, (string Number, string Name)> names = new(22);
    private readonly Canvas canvas = new(-4), timerCanvas = new(-3) { Visible = false };
    private readonly NamePlate own = new(isOwn: true), enemy = new(isOwn: false);
    private readonly NamePlate timer = new(isOwn: true) { Name = "keeper's seconds" };
    private BallOwner? trackedPlayer, trackedEnemy;
    private BallOwner? controlled;
    private bool cameraIsValid = true;
    private int shownTimer = -1;
    private bool isDuel;
    private float alone;

    public bool NamesEnabled { get => canvas.Visible; set => canvas.Visible = value; }
    /// <summary>Seconds left for a goalkeeper with the ball in his hands.</summary>
    public int BrankarTimer { get; set; }
    public bool TimerEnable { get; set; } = true;

    protected override void Awake()
    {
        canvas.Children.Add(own);
        canvas.Children.Add(enemy);
        timerCanvas.Children.Add(timer);
        own.Visible = enemy.Visible = false;
        World.Ui.Add(canvas, this);
        World.Ui.Add(timerCanvas, this);
    }

    protected override void Start()
    {
        if (Ball.Instance is not { } ball) return;
        ball.OwnerChanged += OnOwnerChanged;
        UpdateActive();
    }

    protected override void OnEnabled()
    {
        CameraFollowTarget.CameraChanged += OnCameraChanged;
        GameBase.PlayerSwitched += OnPlayerSwitched;
    }

    protected override void OnDisabled()
    {
        CameraFollowTarget.CameraChanged -= OnCameraChanged;
        GameBase.PlayerSwitched -= OnPlayerSwitched;
    }

    protected override void OnDestroyed()
    {
        if (Ball.Instance is { } ball) ball.OwnerChanged -= OnOwnerChanged;
        World.Ui.Remove(canvas);
        World.Ui.Remove(timerCanvas);
    }

    /// <summary>Stores the text of a player's plate. The first registration counts.</summary>
    public void RegisterPlayer(TeamPlayerDefinition playerDef)
    {
        if (names.ContainsKey(playerDef.PlayerId)) return;
        TeamCustomizationProgress his = TeamCustomizationProgress.Instance;
        names[playerDef.PlayerId] = (his.NameOf(playerDef).Number.ToString(CultureInfo.InvariantCulture), his.ShortNameOf(playerDef));
    }

    private void OnPlayerSwitched(BallOwner player)
    {
        controlled = player;
        UpdateActive();
    }

    public void ToggleTimer(bool t) => timerCanvas.Visible = t;

    private void OnOwnerChanged(BallOwner? owner) => UpdateActive();

    private void OnCameraChanged(CameraMode mode, int index)
    {
        cameraIsValid = mode.Type == CameraFollowType.Moving;
        UpdateActive();
    }

    private void UpdateActive()
    {
        trackedPlayer = trackedEnemy = null;
        if (cameraIsValid)
        {
            BallOwner? owner = Ball.Instance?.Owner, last = owner ?? Ball.Instance?.PreviousOwner;
            trackedPlayer = owner is { ParentTeam.IsPlayerControlled: true } ? owner : controlled;
            if (last is { ParentTeam.IsPlayerControlled: false }) trackedEnemy = last; // also while he dribbles
        }
        Fill(own, trackedPlayer);
        Fill(enemy, trackedEnemy);
    }

    /// <summary>His shirt number.</summary>
    public string NumberOf(BallOwner man) => names.GetValueOrDefault(man.ID).Number ?? "";

    private void Fill(NamePlate plate, BallOwner? player)
    {
        if (player is not null && plate.Names(player)) return;
        plate.Visible = player is not null;
        plate.VanishAtOnce(); // until its position is known
        if (player is null) return;
        (string number, string name) = names.GetValueOrDefault(player.ID, ("", NoName));
        plate.Set(number, name, player.ParentTeam?.ShirtOf(player));
    }

    protected override void FollowPicture()
    {
        bool counting = trackedPlayer is { Type: FieldObjectType.Goalkeeper, BallInHands: true } && (BrankarTimer == FullTimer || TimerEnable);
        if (counting != timerCanvas.Visible) ToggleTimer(counting);
        own.StandBy(World, trackedPlayer);
        enemy.StandBy(World, trackedEnemy);
        own.MakeWay(World, trackedPlayer);
        enemy.MakeWay(World, trackedEnemy);
        isDuel = Meet(isDuel ? Parts : 1);
        alone = isDuel || trackedEnemy is null ? 0 : alone + Time.DeltaTime;
        if (alone < AloneBeforeName || !HasBallBeside(trackedEnemy)) enemy.Alpha = 0;
        if (counting) own.VanishAtOnce(); // the countdown takes its place
        own.Settle(Time.DeltaTime);
        enemy.Settle(Time.DeltaTime);
        if (!counting)
        {
            timer.Forget();
            return;
        }
        timer.StandBy(World, trackedPlayer);
        timer.KeepClear(World, trackedPlayer!);
        if (trackedPlayer!.Controller.Indicators is { IsAtTheGrass: < 1 }) timer.Alpha = 0; // it would stay on the grass while he jumps
        if (PlayerInputManager.Instance?.PowerBooster is { IsHidden: false, ShotPower: > 0 }) timer.Alpha = 0; // the player now watches the power bar
        if (shownTimer == BrankarTimer) return;
        shownTimer = BrankarTimer;
        timer.Set($"0:{shownTimer:00}", ""); // a number alone would look like a shirt number
    }

    /// <summary>Whether he still has the ball, or it is close. After a pass, his name would only hang over empty grass.</summary>
    private static bool HasBallBeside(BallOwner? man) =>
        man != null && Ball.Instance is { } ball && (ball.Owner == man || Vector3.Distance(ball.Position, man.Position) < Duel);

    /// <summary>In a duel one plate is enough: the user's, or none if it could seem to be the opponent's.</summary>
    private bool Meet(float within)
    {
        if (!own.Visible || !enemy.Visible) return false;
        if (Vector3.Distance(trackedPlayer!.Position, trackedEnemy!.Position) < Duel * within) return true;
        if (own.Alpha <= 0) return false;
        Vector2 apart = Vector2.Abs(enemy.Offset + enemy.Frame.Size / 2 - own.Offset - own.Frame.Size / 2);
        Vector2 least = ((own.Frame.Size + enemy.Frame.Size) / 2 + Apart) * within;
        return apart.X < least.X && apart.Y < least.Y;
    }
}
