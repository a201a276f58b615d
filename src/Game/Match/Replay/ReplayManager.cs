using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>
/// Replays the last seconds of a match, slower and from close up, after a goal or from the pause. The match stops meanwhile and then continues
/// unchanged. A goal is shown from the last pass on, and the shot a second time from behind the goal.
/// </summary>
public sealed class ReplayManager : GameWindow
{
    // Seconds.
    private const float After = 0.95f; // shown after a goal; the celebration has already been seen
    private const float Joy = 2; // recorded after a goal, however long the celebration lasts, so that the goal stays in the recording
    private const float InTheNet = 0.5f; // after the goal, before the shot is shown again from behind the goal
    private const float Scene = 8; // shown at most when opened from the pause
    private static readonly float[] Speeds = [1, 0.5f, 0.25f];
    private const int Slow = 1;

    private WatchButton watch = null!;
    private ReplayBar bar = null!;
    private ReplayCamera eye = null!;
    private ReplayStage stage = null!;

    private Film? film;
    private ReplayMan[] men = [];
    /// <summary>Everybody except the goalkeepers, who are always worth showing, even half hidden.</summary>
    private ReplayMan[] fieldPlayers = [];
    private FilmSound? heard;
    private LastGoal goal = null!;
    private Ball? filmed;
    /// <summary>The ball's number in the recording.</summary>
    private int ball;
    /// <summary>The last picture in which the ball was free and moving.</summary>
    private int lastRolled;
    private ReplayEye asItWas = null!;
    /// <summary>The first and the last picture shown.</summary>
    private float from, to;
    /// <summary>The picture shown now.</summary>
    private float replayFrame;
    /// <summary>A goal is replayed once, and then the match continues. If the user takes control of the replay, it repeats instead.</summary>
    private bool endsByItself;
    /// <summary>The shot is now shown from behind the goal.</summary>
    private bool isSecondLook;
    private bool autoPlay;
    private int autoPlaySpeed;
    /// <summary>The user asked for the replay while the ball was still in the net. It starts as soon as possible.</summary>
    private bool isAsked;

    /// <summary>A replay is being shown, and the match stands still.</summary>
    public bool ReplayActive { get; private set; }
    public bool HasFilm => film is { Taken: > Film.PerSecond };
    /// <summary>The ball has been played. Before that, there is nothing to replay.</summary>
    public bool HasPlay => lastRolled > 0;

    // ---------------------------------------------------------------- window

    protected override Canvas Build() => new(WindowLayers.Goal)
    {
        Children =
        {
            new Button // a click that misses it would end the celebration and lose the replay
            {
                Right = HudReach.FromRight, Top = 0, Clicked = ToggleReplay,
                Children =
                {
                    (watch = new WatchButton("replay", Theme.DarkButton)
                    {
                        Left = 50, Right = 14, Top = Theme.MarginTop, Bottom = 50, Height = 88, Comes = From.Above, Clicked = ToggleReplay,
                    }),
                },
            },
        },
    };

    /// <summary>Shows or hides the replay button during a celebration.</summary>
    public void ToggleCanvas(bool active)
    {
        if (active && HasFilm) Show(); else Hide();
        if (active && isAsked) ReplayMode(true);
        isAsked = false;
    }

    // ---------------------------------------------------------------- life

    protected override void Awake()
    {
        base.Awake();
        eye = new ReplayCamera(Object);
        stage = new ReplayStage(World);
        World.Ui.Add((bar = new ReplayBar(this)).Canvas, this);
        World.FrameBegins += FrameBegins;
    }

    protected override void OnDestroyed()
    {
        World.FrameBegins -= FrameBegins;
        if (ReplayActive) World.IsHeld = false;
    }

    /// <summary>Starts recording. Call this when both teams are on the pitch.</summary>
    public void Init(Camera camera, Ball played, IEnumerable<SoccerPlayer> players)
    {
        (asItWas, filmed) = (new ReplayEye(camera), played);
        men = [.. players.Where(p => p.Get<FigureRenderer>() != null).Select(p => new ReplayMan(p))];
        fieldPlayers = [.. men.Where(m => !m.IsGoalkeeper)];
        ball = men.Length;
        film = new Film([.. men, new ReplayBall(played), .. World.All<FollowShadowBall>().Select(s => new ReplayObject(s.Object)),
            .. World.All<GoalPicture>().Select(g => new ReplayNet(g)), .. World.All<StadiumScenery>().Select(s => new ReplayCrowd(s)), asItWas]);
        heard = new FilmSound(film);
        if (AudioManager.Instance is { } sounds) sounds.HeardOnPitch += heard.Record;
        goal = new LastGoal(film);
        played.OwnerChanged += owner =>
        {
            if (owner == null) goal.NoteKick();
        };
    }

    protected override void Update()
    {
        if (!IsHidden) watch.Follow(World.Input);
    }

    /// <summary>Runs last, when all players are in their final pose for this frame.</summary>
    protected override void FollowPicture()
    {
        bool isTold = goal is { IsLastPlay: true } && filmed is { HasOwner: false } && film!.Taken > goal.Moment + Joy * Film.PerSecond;
        if (!isTold) film?.Record(Time.DeltaTime);
        if (HasFilm && filmed is { HasOwner: false, IsMoving: true }) lastRolled = film!.Taken;
    }

    /// <summary>The ball is in the net.</summary>
    public void Mark()
    {
        isAsked = false;
        if (film != null) goal.Note();
    }

    // ---------------------------------------------------------------- start and end

    public void ToggleReplay() => ReplayMode(!ReplayActive);

    /// <summary>Switches between two frames.</summary>
    public void ReplayMode(bool active) => World.AtFrameEnd(() =>
    {
        if (active == ReplayActive || !HasFilm) return;
        if (active) ChooseScene();
        World.IsHeld = ReplayActive = eye.Enabled = active;
        film!.ToggleReplayMode(active);
        if (active) stage.Clear(except: bar.Canvas); else stage.GiveBack();
        if (active) bar.Canvas.Open(atOnce: true); else bar.Canvas.Close(atOnce: true);
        if (active) ShowMoment(passed: 0); // this frame is still drawn, and already by the replay camera
    });

    private void ChooseScene()
    {
        bool isGoal = goal.IsLastPlay;
        int last = film!.Taken - 1;
        // During a throw-in, show the play before it and not the waiting.
        if (!isGoal && film.SceneBegins(last, film.First) is var waits && waits > Math.Max(lastRolled, film.First)) last = waits - 1;
        to = isGoal ? MathF.Min(last, goal.Moment + After * Film.PerSecond) : last;
        from = isGoal ? MathF.Max(film.First, goal.Attack) : LastPlayBegins(film, last);
        if (isGoal) bar.SetRange(from, to, goal.Moment); else bar.SetRange(film.First, last, goal.Moment);
        (replayFrame, autoPlaySpeed, autoPlay) = (from, Slow, false);
        ToggleAutoPlay();
        ChangeAutoPlaySpeed(0);
        (endsByItself, isSecondLook, eye.View) = (isGoal, false, ReplayView.Touchline);
    }

    /// <summary>
    /// The picture in which the ball started to move after the last wipe. If there has hardly been any play since, includes what happened before the
    /// wipe.
    /// </summary>
    private int LastPlayBegins(Film reel, int last)
    {
        const int Least = 2 * Film.PerSecond;
        int earliest = Math.Max(reel.First, last - (int)(Scene * Film.PerSecond)), begins = reel.SceneBegins(last, earliest);
        while (begins < last && reel.Rests(ball, begins)) begins++;
        return last - begins < Least ? earliest : begins;
    }

    // ---------------------------------------------------------------- playback

    /// <summary>The replay key has been pressed.</summary>
    public bool IsWished => ControlKeys.IsShowPressed(World.Input);

    private void FrameBegins(float dt)
    {
        if (IsWished)
        {
            if (IsHidden && !ReplayActive) isAsked = true; else ToggleReplay();
        }
        if (!ReplayActive) return;
        bar.NameKeys(World.Input);
        bool runs = autoPlay && !bar.IsDragged;
        if (runs)
        {
            float next = replayFrame + dt * Film.PerSecond * Pace;
            if (endsByItself && next > (isSecondLook ? to : goal.Moment + InTheNet * Film.PerSecond)) LookAgain();
            else
            {
                heard!.Play(replayFrame, next, Pace);
                replayFrame = next > to ? from : next;
            }
            bar.ShowFrame(replayFrame);
        }
        ShowMoment(passed: runs ? dt * Pace : 0);
    }

    private void ShowMoment(float passed)
    {
        film!.Show(replayFrame);
        eye.Look(film, ball, replayFrame, MathF.Sign(film.Around(ball, to, 1).X), asItWas);
        foreach (ReplayMan man in fieldPlayers) man.ClearTheView(eye);
        stage.GoOn(passed);
    }

    /// <summary>The pass is shown at full speed, the shot in slow motion.</summary>
    private float Pace => endsByItself && replayFrame < goal.Shot ? 1 : Speeds[autoPlaySpeed];

    private void LookAgain()
    {
        if (isSecondLook) ToggleReplay();
        else (isSecondLook, replayFrame, eye.View) = (true, goal.Shot, ReplayView.BehindGoal);
    }

    /// <summary>The space bar continues the match, as everywhere else, until the user takes control of the replay.</summary>
    internal void GoOn()
    {
        if (endsByItself && World.Input.IsHeld(Key.Space)) ToggleReplay(); else ToggleAutoPlay();
    }

    public void ToggleAutoPlay()
    {
        (autoPlay, endsByItself) = (!autoPlay, false);
        bar.ShowPlaying(autoPlay);
    }

    public void ChangeReplayFrame(float value) => (replayFrame, endsByItself) = (value, false);

    /// <param name="by">Steps towards slower.</param>
    public void ChangeAutoPlaySpeed(int by)
    {
        (autoPlaySpeed, endsByItself) = ((autoPlaySpeed + by + Speeds.Length) % Speeds.Length, false);
        bar.ShowSpeed(autoPlaySpeed switch { 0 => "1×", Slow => "½×", _ => "¼×" });
    }

    internal void ChangeView(int by)
    {
        endsByItself = false;
        int views = Enum.GetValues<ReplayView>().Length;
        eye.View = (ReplayView)(((int)eye.View + by + views) % views);
    }
}
