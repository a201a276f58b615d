using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice.Props;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// The base of all levels, so that each one contains only its own rules. It sets up players, camera and controls from the level's file, puts
/// everybody back before each attempt, and reports one result for each attempt. Override <see cref="Place"/> and whatever other steps the rules need;
/// end an attempt with <see cref="PratciseData.Success()"/> or <see cref="PratciseData.Fail()"/>.
/// </summary>
public abstract partial class LevelFrame : PratciseWithEmotions
{
    protected PratciseGame Game { get; private set; } = null!;
    protected PratciseDefinition Definition { get; private set; } = null!;
    protected CameraFollowTarget Camera => Game.CameraFollow;
    protected Ball Ball => Game.Ball;

    /// <summary>No attempt is running: whatever happens doesn't count.</summary>
    protected bool BlockAll { get; private set; } = true;
    /// <summary>How the last attempt ended. Null while one is running.</summary>
    public bool? HasWon { get; private set; }
    /// <summary>The last event. If the attempt is over, this is what ended it.</summary>
    public LevelNews News { get; private set; }

    /// <summary>The user's first player. For the one controlled right now, see the game's ControlledPlayer.</summary>
    protected SoccerPlayer Me => Mates[0];

    // ---------------------------------------------------------------- what a level overrides

    /// <summary>False if the ball lies loose at the start, or there is none.</summary>
    protected virtual bool StartsWithBall => true;

    /// <summary>Called once, after the players, zones and props from the file are in place: build the level's own things here.</summary>
    protected virtual void Build() { }
    /// <summary>Called before each attempt. Players are at their places, the first one has the ball, zones look as in the file.</summary>
    /// <param name="first">First of a series: the attempt waits for a tap. Otherwise it starts right after this.</param>
    protected virtual void Place(bool first) { }
    /// <summary>Called when the attempt begins.</summary>
    protected virtual void Begin() { }
    /// <summary>Called every frame of a running attempt.</summary>
    protected virtual void Tick(float dt) { }
    /// <summary>A player or the ball has entered a zone during an attempt.</summary>
    protected virtual void Entered(PratciseCheckpoint zone, SceneObject who) { }
    protected virtual void Left(PratciseCheckpoint zone, SceneObject who) { }
    /// <summary>This player has got the ball.</summary>
    protected virtual void GotBall(SoccerPlayer who) { }
    /// <summary>The ball has left the pitch.</summary>
    protected virtual void BallLeft(BallExit exit) => Fail(exit == BallExit.Goal && Ball.Position.X < 0 ? Why.OwnGoal : Why.Out);
    /// <summary>The attempt is over. Nothing counts any more, and all players are about to stop.</summary>
    protected virtual void Ended(bool won) { }

    /// <summary>Where to show the confetti after a success: above the player's head, because on his shirt it would look like holes.</summary>
    protected virtual Vector3 WonAt => (Game.ControlledPlayer ?? Me).Position + Vector3.UnitY * PitchMeasures.SeenHeight;

    /// <summary>True if, after a success, the next attempt continues right where this one ended.</summary>
    public virtual bool FlowsOn => false;

    protected virtual string Heading => Game.Title;
    /// <summary>The instructions, worded for the current input: keys or gestures.</summary>
    protected virtual string Instructions => Game.GameType == GameType.Qatar && Game.LongDescription is { Length: > 0 } ofCup ? ofCup
        : Game.AimsWithArrow ? Definition.DescriptionLong : Definition.DescriptionLongSwipe;

    /// <summary>What the controls allow in this level.</summary>
    protected internal virtual Can Usable => Layout.Can;

    /// <summary>For a shot that ends the attempt.</summary>
    /// <param name="why">Why it has failed if it is no goal. Null: the shot went wide.</param>
    protected void WinByGoal(BallExit exit, string? why = null)
    {
        if (exit == BallExit.Goal) Success(); else Fail(why ?? Why.Wide);
    }

    /// <summary>Fails and says briefly what went wrong: nobody learns from "not this time".</summary>
    protected void Fail(string why)
    {
        if (BlockAll) return;
        Game.WhyFailed = why;
        Fail();
    }

    /// <summary>
    /// Fails and marks the zone in red. If the message speaks of the yellow zone, the zone turns yellow instead, and is the only yellow one.
    /// </summary>
    protected void Fail(PratciseCheckpoint zone, string why = "")
    {
        if (BlockAll) return;
        if (why == Why.Outside)
        {
            foreach (PratciseCheckpoint other in zones.Where(z => z.Look == ZoneState.Next)) other.Look = ZoneState.Later;
            zone.WhiteColors();
        }
        else zone.RedColors();
        failedAt = zone;
        if ((why == Why.Red || why == Why.Guard) && News.Who is { } who) ShowTouch(zone.Nearest(who.Position));
        Fail(why);
    }

    // ---------------------------------------------------------------- the course of an attempt

    public sealed override void Init(PratciseDefinition def)
    {
        (Game, Definition) = (PratciseGame.Instance!, def);
        SetTheStage();
        Game.Screens.PowerBooster.Fills = IPowerBar.UsuallyFills * Layout.Gauge;
        // If the level is about shot power, the bar must not shoot by itself while the player still aims.
        Game.Screens.PowerBooster.Swings = Layout.Gauge < 1;
        Build();
        HandOver(Me);
        Game.GameControls.SetTeams(TeamA, TeamB);
        SetCamera();
        Game.GameControls.SetupControls(Layout.Can);
    }

    public sealed override void Restart(bool first)
    {
        BlockAll = true;
        (HasWon, failedAt) = (null, null);
        touch?.SetActive(false);
        EndLessons();
        Game.GameControls.InputEnabled = false;
        Ball.ForgetReport();
        RestartPlayerPosition();
        Place(first);
        ComposePicture(cut: true, withWords: first);
        if (first) ShowInstructions(); else if (!Game.StandsBy) Play();
    }

    public sealed override void Play()
    {
        HideInstructions();
        Game.GameControls.InputEnabled = true;
        BlockAll = false;
        Begin();
    }

    public void FlowOn()
    {
        HasWon = null;
        Game.CreateScoreText(WonAt, string.Format(PratciseGame.ObjectivesFormat, Game.ActualObjectives, Game.NumObjectives), Theme.Mint, size: 100);
        Place(first: false);
        Play();
    }

    public override void Success()
    {
        if (!End(won: true)) return;
        Cheer(WonAt);
        Game.PratciseSuccess();
    }

    public override void Fail()
    {
        if (End(won: false)) Game.PratciseFailed();
    }

    /// <returns>False if the attempt had already ended.</returns>
    protected bool End(bool won)
    {
        if (BlockAll) return false;
        BlockAll = true;
        (HasWon, ballAtEnd) = (won, BallSeen);
        Game.GameControls.InputEnabled = false;
        EndLessons();
        Ended(won);
        StopPlayers();
        return true;
    }

    // ---------------------------------------------------------------- events, ignored unless an attempt is running

    protected sealed override void Update()
    {
        KickThingsOver(Mates);
        KickThingsOver(Rivals);
        if (!BlockAll || HasWon == false) ComposePicture(cut: false);
        if (!BlockAll && Time.DeltaTime > 0)
        {
            News = default;
            Tick(Time.DeltaTime);
        }
        else if (BlockAll && !Game.Bubble.IsHidden && toldKeys != Game.AimsWithArrow) ShowInstructions();
    }

    public sealed override void UpdateProgress(PratciseCheckpoint checkpoint, SceneObject soccerPlayer)
    {
        if (BlockAll || checkpoint.Name == BoundsName) return;
        News = new("enters", checkpoint, soccerPlayer);
        Entered(checkpoint, soccerPlayer);
    }

    public sealed override void UpdateProgressExit(PratciseCheckpoint checkpoint, SceneObject soccerPlayer)
    {
        if (BlockAll) return;
        if (checkpoint.Name == BoundsName)
        {
            if (soccerPlayer == Ball.Object && !Ball.HasOwner) CheckFlags(goal: false, behindGoal: false, aut: true);
            return;
        }
        News = new("leaves", checkpoint, soccerPlayer);
        Left(checkpoint, soccerPlayer);
    }

    public sealed override void UpdateOnOwnerChanged(SceneObject soccerPlayer)
    {
        if (BlockAll || soccerPlayer.Get<SoccerPlayer>() is not { } player) return;
        News = new("has the ball", null, soccerPlayer);
        GotBall(player);
    }

    public sealed override void CheckFlags(bool goal, bool behindGoal, bool aut)
    {
        if (BlockAll) return;
        (string what, BallExit exit) = goal ? ("is in the goal", BallExit.Goal)
            : behindGoal ? ("is behind the goal", BallExit.BesideGoal) : ("is out", BallExit.OverTouchLine);
        News = new(what, null, Ball.Object);
        BallLeft(exit);
    }
}

/// <summary>Where the ball has left the pitch. Beside the goal, it went over the goal line.</summary>
public enum BallExit { Goal, BesideGoal, OverTouchLine }

/// <param name="What">Null if nothing happened but the passing of time.</param>
public readonly record struct LevelNews(string? What, PratciseCheckpoint? Zone, SceneObject? Who);
