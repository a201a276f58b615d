using Corvane.Dravolin.Match.Replay;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>
/// After a shot that went out one sees for a moment, from nearby, whom it hurts and whom it does not, while everybody is placed for the
/// restart; any press ends it, and does nothing else to a ball that waits for the user. <see cref="StandIn"/>s play it before a camera of
/// its own: play goes its way as if nobody had looked.
/// </summary>
public sealed class NearLook : Component
{
    // Seconds since the ball went out.
    /// <summary>One has seen where it went.</summary>
    private const float Begins = 0.5f;
    /// <summary>So long the user waits in any case: for the wipe, and for the computer, which takes its time with the ball.</summary>
    private const float BeforeComputer = 2.1f, BeforeUser = 1.6f;

    /// <summary>It stays something special: corner after corner is filmed as ever.</summary>
    private const float Rests = 15;

    private readonly List<StandIn> cast = [];
    private Camera eye = null!;
    private Variety variety = null!;
    private SoccerPlayer? kicker, toucher;
    private Glimpse? glimpse;
    private double calledAt = double.NegativeInfinity, endsAt;
    /// <summary>Hands have done something since: they want to play on.</summary>
    private bool isUnwanted, wasPushed;
    /// <summary>Seconds: so long after any change hands still do what they meant before it.</summary>
    private const float Reflex = 0.35f;
    /// <summary>When it was over by itself. A press that comes sooner after that than anybody can have seen it was still to end it.</summary>
    private double ended = double.NegativeInfinity;
    private const float SeesIt = 0.2f;

    /// <summary>On the air.</summary>
    public bool IsOn { get; private set; }
    public required Game Game { get; init; }

    protected override void Awake()
    {
        eye = Object.Add(new Camera { Depth = 5, IsInsert = true, Enabled = false }); // in front of whatever films the match
        variety = new Variety(Game, "glimpses", remembered: 5);
        for (int i = 0; i < Glimpse.Most; i++) cast.Add(new StandIn(World));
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

    // ---------------------------------------------------------------- when

    /// <summary>The ball is behind a goal line.</summary>
    /// <param name="last">Who touched it last.</param>
    /// <param name="takers">Who has it now.</param>
    /// <param name="isCorner">A goal kick, if not.</param>
    internal void Call(BallOwner? last, Team takers, bool isCorner)
    {
        toucher = last as SoccerPlayer;
        if (!isCorner) kicker = toucher;
        if (Time.Now < calledAt + Rests) return;
        // A defender's own clearance was no chance, nor what went far off the goal.
        Team attackers = isCorner ? takers : Game.Opponents(takers);
        if (kicker?.ParentTeam != attackers || (!isCorner && !Game.Ball.IsJustWide)) return;
        Chance what = !isCorner ? Chance.Missed : toucher is { Type: FieldObjectType.Goalkeeper } ? Chance.Saved : Chance.Blocked;
        // A board that stands in a goal feels nothing.
        Glimpse[] fit = [.. Glimpse.All.Where(g => (g.Of & what) != 0 && Array.TrueForAll(g.Men, part => Cast(part.Who) is { IsDummy: false }))];
        if (fit.Length == 0) return;
        glimpse = variety.Pick(Random.Apart(), fit, g => g.Name);
        (calledAt, isUnwanted, wasPushed) = (Time.Now, false, true);
        endsAt = calledAt + (takers.IsPlayerControlled ? BeforeUser : BeforeComputer);
    }

    /// <summary>Before anybody reads what the hands do: they mean the pitch as it is without this.</summary>
    private void FrameBegins(float dt)
    {
        bool isPressed = World.Input.AnyPressed;
        if (isPressed && (IsOn || Time.Now < ended + SeesIt) && Game.Controls is { IsOpenPlay: false } hands) hands.BlockInput();
        if (glimpse == null) return;
        bool isPushed = Game.Controls?.Keys.Axes is { } stick && stick != default;
        isUnwanted |= Time.Now > calledAt + Reflex && (isPressed || (isPushed && !wasPushed));
        wasPushed = isPushed;
        bool isOver = Game.IsPaused || Game.Whistle.IsMatchFinishing || Time.Now >= endsAt || isUnwanted;
        if (IsOn)
        {
            if (isOver && !Game.Wipe.IsAhead) End(); else Film();
        }
        else if (isOver) glimpse = null;
        else if (Time.Now >= calledAt + Begins) Begin();
    }

    // ---------------------------------------------------------------- the picture

    private Vector3 middle, way;

    private void Begin()
    {
        const float away = 17, beforeGoalLine = 3, beforeTouchline = 14, besidePost = 5;
        Role about = glimpse!.Men[0].Who;
        bool hasAttacked = about is Role.Shooter or Role.HisFriend;
        // Who attacked looks at the goal, who defends it looks at the pitch.
        float looks = kicker!.ParentTeam!.FieldSide.Attack() * (hasAttacked ? 1 : -1);
        (float aside, float ahead) = MathF.SinCos(glimpse.From * Mathx.Deg2Rad);
        way = new Vector3(looks * ahead, 0, -aside);
        // Neither he nor the camera stands in a net or behind a board.
        float x = PitchMeasures.HalfLength - beforeGoalLine, z = PitchMeasures.HalfWidth - beforeTouchline;
        Vector3 low = new(-x - MathF.Min(0, way.X * away), 0, -z - MathF.Min(0, way.Z * away)), high = new(x - MathF.Max(0, way.X * away), 0, z);
        middle = hasAttacked ? Vector3.Clamp((Cast(about) ?? kicker).Position.Flat(), low, high)
            // Before his goal the net behind him would be a white grid all over the picture.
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
        const float away = 17, height = 2.3f, comes = 0.06f, turns = 2.5f; // nearer a second, and degrees
        float seconds = (float)(Time.Now - calledAt - Begins);
        Vector3 at = middle + Vector3.UnitY * glimpse!.Frame.Middle;
        Object.Position = middle + Vector3.Transform(way, Mathx.Turn(turns * (1 - seconds))) * away + Vector3.UnitY * height;
        Object.Rotation = Mathx.LookRotation(at - Object.Position);
        float high = glimpse.Frame.High * (1 - comes * seconds);
        eye.FieldOfView = 2 * Mathx.Rad2Deg * MathF.Atan(high / 2 / Vector3.Distance(at, Object.Position));
    }

    private void End()
    {
        foreach (StandIn man in cast) man.Leave();
        Game.Screens.Verdict.Hide(); // one sees now how play goes on, and the word would lie over whoever takes the corner
        if (!isUnwanted) ended = Time.Now;
        glimpse = null;
        Show(false);
    }

    /// <summary>Whatever else is on the pitch, the signs for who plays there, and what one could do there are out of the picture meanwhile.</summary>
    private void Show(bool on)
    {
        IsOn = eye.Enabled = on;
        World.Ui.PaintsFrom = on ? WindowLayers.Hud : int.MinValue;
        Game.Screens.Transition.IsNeeded = !on;
        IEnumerable<Renderer> men = Game.AllPlayers.SelectMany(man => man.Object.AllInChildren<Renderer>());
        foreach (Renderer thing in men.Concat(Game.Ball.Object.AllInChildren<Renderer>()).Concat(ReplayStage.MarksIn(World))) thing.IsLeftOut = on;
        Game.Surroundings.TurnLight(!on || MathF.Abs(way.X) < MathF.Abs(way.Z) ? 0 : way.X > 0 ? 210 : 30); // on a side of their faces
    }
}
