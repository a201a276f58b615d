using Corvane.Dravolin.Match.Replay;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>
/// A shot was held or went out: television shows it once more, slowly and from nearby, while the goalkeeper gets up or the ball is fetched, and
/// nobody could play on. The match stands still meanwhile; any press leads back to it.
/// </summary>
public sealed class SecondLook : Component
{
    // Seconds.
    /// <summary>One has seen what happened, and everybody is still where he was.</summary>
    private const float AfterSave = 0.4f, AfterMiss = 0.5f;
    /// <summary>So much is shown. Of what went out the end is left out: there is only a ball behind the goal.</summary>
    private const float Scene = 0.9f, BehindGoal = 0.4f;
    private const float Rests = 30;
    /// <summary>Units a second: what comes more slowly is only picked up.</summary>
    private const float HardShot = 36;
    /// <summary>Whoever has pressed something so shortly before wants to play on.</summary>
    private const float Hurry = 0.25f;

    private static readonly CloseView[] Views = Enum.GetValues<CloseView>();

    private Variety variety = null!;
    private double due = double.PositiveInfinity, seen = double.NegativeInfinity, pressed = double.NegativeInfinity;
    private bool isOut;

    public required Game Game { get; init; }

    protected override void Awake()
    {
        variety = new Variety(Game, "second-looks");
        GameTeamStats.StatUpdated += NoteShot;
        World.FrameBegins += FrameBegins;
    }

    protected override void OnDestroyed()
    {
        GameTeamStats.StatUpdated -= NoteShot;
        World.FrameBegins -= FrameBegins;
    }

    /// <summary>The goalkeeper was at the ball, or it was a goal.</summary>
    private void NoteShot(int side, GameStatType type, bool isOnTarget)
    {
        if (type == GameStatType.Shot && isOnTarget && IsRested && Game.Ball.Speed > HardShot) (due, isOut) = (Time.Now + AfterSave, false);
    }

    /// <summary>A shot went behind the goal line.</summary>
    /// <returns>Whether it will be seen once more.</returns>
    internal bool Call()
    {
        if (!IsRested) return false;
        (due, isOut) = (Time.Now + AfterMiss, true);
        return true;
    }

    private bool IsRested => Time.Now > seen + Rests;

    private void FrameBegins(float dt)
    {
        if (World.Input.AnyPressed) pressed = Time.Now;
        if (Time.Now < due || Game.ReplayManager is not { ReplayActive: false } film) return;
        due = double.PositiveInfinity;
        if (Game.IsPaused || Game.Whistle.IsMatchFinishing || Game.IsPenaltyShootout) return;
        if (Time.Now < pressed + Hurry || !(isOut || IsHeldOnTheGround)) return;
        seen = Time.Now;
        film.ShowAgain(Scene, isOut ? BehindGoal : 0, variety.Pick(Random.Apart(), Views, view => view.ToString()));
    }

    /// <summary>By a goalkeeper who has thrown himself after it.</summary>
    private bool IsHeldOnTheGround => Game is { IsPlaying: true, GoalScene.IsOn: false }
        && Game.Ball.Owner is SoccerPlayer { Type: FieldObjectType.Goalkeeper, BallInHands: true, Controller.IsReady: false };
}
