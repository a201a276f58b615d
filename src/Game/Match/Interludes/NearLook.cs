using Corvane.Dravolin.Match.Replay;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>
/// A short close-up after a shot that went out, while everybody takes position for the restart. Any press ends it, and doesn't affect a ball that is
/// waiting for the user. The players in it are <see cref="StandIn"/>s in front of a separate camera, so play continues as if nothing had happened.
/// </summary>
public sealed class NearLook : Component
{
    // Seconds since the ball went out.
    private const float StartDelay = 0.5f; // after the player has seen where the ball went
    private const float BeforeComputer = 2.1f; // end, if the computer restarts play: it takes its time anyway
    private const float BeforeUser = 1.6f; // end, if the user does: the wipe takes as long

    private const float PauseBetween = 15; // seconds between two close-ups, to keep them special

    private readonly List<StandIn> cast = [];
    private Camera eye = null!;
    private Variety variety = null!;
    private SoccerPlayer? kicker, toucher;
    private Glimpse? glimpse;
    private double calledAt = double.NegativeInfinity, endsAt;
    /// <summary>The user has pressed something since, and wants to play on.</summary>
    private bool isUnwanted, wasPushed;
    /// <summary>Seconds in which a press still belongs to what was shown before.</summary>
    private const float Reflex = 0.35f;
    /// <summary>When the close-up last ended by itself. A press right after that was still meant to end it.</summary>
    private double ended = double.NegativeInfinity;
    private const float SeesIt = 0.2f;

    /// <summary>The close-up is being shown.</summary>
    public bool IsOn { get; private set; }
    public required Game Game { get; init; }

    protected override void Awake()
    {
        eye = Object.Add(new Camera { Depth = 5, IsInsert = true, Enabled = false }); // in front of the match cameras
        variety = new Variety(Game, "glimpses", remembered: 5);
        for (int i = 0; i < Glimpse.Most; i++) cast.Add(new StandIn(World) { Friend = cast.FirstOrDefault() });
        Game.Ball.OwnerChanged += NoteKicker;
        World.FrameBegins += FrameBegins;
    }

    protected override void OnDestroyed()
    {
        Game.Ball.OwnerChanged -= NoteKicker;
        World.FrameBegins -= FrameBegins;
        World.Ui.PaintsFrom = int.MinValue;
    }

    private void NoteKicker(BallOwner? owner)
    {
        if (owner == null && Game.Ball.PreviousOwner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } man) kicker = man;
    }

    // ---------------------------------------------------------------- when to show it

    /// <summary>Called when the ball has crossed a goal line.</summary>
    /// <param name="last">The last player to touch it.</param>
    /// <param name="takers">The team that gets the ball.</param>
    /// <param name="isCorner">False for a goal kick.</param>
    internal void Call(BallOwner? last, Team takers, bool isCorner)
    {
        toucher = last as SoccerPlayer;
        if (!isCorner) kicker = toucher;
        if (Time.Now < calledAt + PauseBetween) return;
        // A defender's own clearance was no chance, and neither was a shot that went far wide.
        Team attackers = isCorner ? takers : Game.Opponents(takers);
        if (kicker?.ParentTeam != attackers || (!isCorner && !Game.Ball.IsJustWide)) return;
        Chance what = !isCorner ? Chance.Missed : toucher is { Type: FieldObjectType.Goalkeeper } ? Chance.Saved : Chance.Blocked;
        // A dummy has no feelings to show.
        Glimpse[] fit = [.. Glimpse.All.Where(g => (g.Of & what) != 0 && Array.TrueForAll(g.Men, part => Cast(part.Who) is { IsDummy: false }))];
        if (fit.Length == 0) return;
        glimpse = variety.Pick(Random.Apart(), fit, g => g.Name);
        (calledAt, isUnwanted, wasPushed) = (Time.Now, false, true);
        endsAt = calledAt + (takers.IsPlayerControlled ? BeforeUser : BeforeComputer);
    }

    /// <summary>Runs before anybody reads the controls, because presses now mean the pitch and not the close-up.</summary>
    private void FrameBegins(float dt)
    {
        bool isPressed = World.Input.AnyPressed;
        if (isPressed && (IsOn || Time.Now < ended + SeesIt) && Game.Controls is { IsOpenPlay: false } hands) hands.BlockTap();
        if (glimpse == null) return;
        bool isPushed = Game.Controls?.Keys.Axes is { } stick && stick != default;
        isUnwanted |= Time.Now > calledAt + Reflex && (isPressed || (isPushed && !wasPushed));
        isUnwanted |= IsOn && Game.Controls is { LoadsShot: true }; // a key that was held since before takes the set piece
        wasPushed = isPushed;
        bool isOver = Game.IsPaused || Game.Whistle.IsMatchFinishing || Time.Now >= endsAt || isUnwanted;
        if (IsOn)
        {
            if (isOver && !Game.Wipe.IsAhead) End(); else Film();
        }
        else if (isOver) glimpse = null;
        else if (Time.Now >= calledAt + StartDelay) Begin();
    }

    // ---------------------------------------------------------------- the picture

    private Vector3 middle, way;

    private void Begin()
    {
        const float away = 17, beforeGoalLine = 3, beforeTouchline = 14, besidePost = 5; // units
        Role about = glimpse!.Men[0].Who;
        bool hasAttacked = about is Role.Shooter or Role.HisFriend;
        // Attackers face the goal, defenders the pitch.
        float looks = kicker!.ParentTeam!.FieldSide.Attack() * (hasAttacked ? 1 : -1);
        (float aside, float ahead) = MathF.SinCos(glimpse.From * Mathx.Deg2Rad);
        way = new Vector3(looks * ahead, 0, -aside);
        // Neither the player nor the camera may stand in a net or behind a board.
        float x = PitchMeasures.HalfLength - beforeGoalLine, z = PitchMeasures.HalfWidth - beforeTouchline;
        Vector3 low = new(-x - MathF.Min(0, way.X * away), 0, -z - MathF.Min(0, way.Z * away)), high = new(x - MathF.Max(0, way.X * away), 0, z);
        middle = hasAttacked ? Vector3.Clamp((Cast(about) ?? kicker).Position.Flat(), low, high)
            // In front of his goal, the net would fill the background.
            : new Vector3(-looks * x, 0, PitchMeasures.GoalHalfWidth + besidePost);
        for (int i = 0; i < glimpse.Men.Length; i++)
        {
            Glimpse.Part part = glimpse.Men[i];
            if (Cast(part.Who) is { } man)
                cast[i].Play(man, part.Feels, middle + GoalParty.Beside(way, part.Place), Mathx.YawOf(way) + part.Turned);
        }
        Show(true);
        Game.Screens.Verdict.Lower();
        Film();
    }

    private SoccerPlayer? Cast(Role who) => who switch
    {
        Role.Shooter => kicker,
        Role.HisFriend => kicker!.ParentTeam!.GetClosestPlayer(kicker.Position, kicker),
        Role.Keeper => Game.Opponents(kicker!.ParentTeam!).Brankar,
        _ => toucher is { Type: FieldObjectType.FieldPlayer } && toucher.ParentTeam != kicker!.ParentTeam ? toucher
            : Game.Opponents(kicker!.ParentTeam!).GetClosestPlayer(kicker.Position),
    };

    private void Film()
    {
        const float away = 17, height = 2.3f; // units
        const float zoomsIn = 0.06f; // share of the picture's height per second
        const float turns = 2.5f; // degrees per second around the players
        float seconds = (float)(Time.Now - calledAt - StartDelay);
        Vector3 at = middle + Vector3.UnitY * glimpse!.Frame.Middle;
        Object.Position = middle + Vector3.Transform(way, Mathx.Turn(turns * (1 - seconds))) * away + Vector3.UnitY * height;
        Object.Rotation = Mathx.LookRotation(at - Object.Position);
        float high = glimpse.Frame.High * (1 - zoomsIn * seconds);
        eye.FieldOfView = 2 * Mathx.Rad2Deg * MathF.Atan(high / 2 / Vector3.Distance(at, Object.Position));
    }

    private void End()
    {
        foreach (StandIn man in cast) man.Leave();
        Game.Screens.Verdict.Hide(); // the message would cover the taker of the corner
        if (!isUnwanted) ended = Time.Now;
        glimpse = null;
        Show(false);
    }

    /// <summary>Hides everything else on the pitch while the close-up is shown: the players, their marks and the controls.</summary>
    private void Show(bool on)
    {
        IsOn = eye.Enabled = on;
        World.Ui.PaintsFrom = on ? WindowLayers.Hud : int.MinValue;
        Game.Screens.Transition.IsNeeded = !on;
        IEnumerable<Renderer> men = Game.AllPlayers.SelectMany(man => man.Object.AllInChildren<Renderer>());
        foreach (Renderer thing in men.Concat(Game.Ball.Object.AllInChildren<Renderer>()).Concat(ReplayStage.MarksIn(World))) thing.IsLeftOut = on;
        if (on) Game.Surroundings.LightFacesFrom(way);
        else Game.Surroundings.TurnLight(0);
    }
}
