using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice.Props;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// What all levels have in common, so that each writes only its own rules: players, camera and controls from the level's file,
/// everybody back at his place before each attempt, one result for each attempt. Override <see cref="Place"/> and whichever of
/// the other steps the rules need; end an attempt with <see cref="PratciseData.Success()"/> or <see cref="PratciseData.Fail()"/>.
/// </summary>
public abstract partial class LevelFrame : PratciseWithEmotions
{
    protected PratciseGame Game { get; private set; } = null!;
    protected PratciseDefinition Definition { get; private set; } = null!;
    protected CameraFollowTarget Camera => Game.CameraFollow;
    protected Ball Ball => Game.Ball;

    /// <summary>No attempt is live: nothing that happens counts.</summary>
    protected bool BlockAll { get; private set; } = true;
    /// <summary>How the attempt ended; nothing yet while it is live.</summary>
    public bool? HasWon { get; private set; }
    /// <summary>What was reported last: by this the attempt ended, if it is over.</summary>
    public LevelNews News { get; private set; }

    /// <summary>The user's first man. Whom he steers now says the game's ControlledPlayer.</summary>
    protected SoccerPlayer Me => Mates[0];

    // ---------------------------------------------------------------- what a level writes

    /// <summary>Off where the ball lies loose, or there is none.</summary>
    protected virtual bool StartsWithBall => true;

    /// <summary>Once, when players, zones and props of the file stand: for things of the level's own.</summary>
    protected virtual void Build() { }
    /// <summary>Before each attempt. The players stand at their places, the first one has the ball, zones look as in the file.</summary>
    /// <param name="first">Of a series: waits for a tap; else the attempt is live after this.</param>
    protected virtual void Place(bool first) { }
    /// <summary>The attempt begins.</summary>
    protected virtual void Begin() { }
    /// <summary>Every frame of a live attempt.</summary>
    protected virtual void Tick(float dt) { }
    /// <summary>Somebody, or the ball, enters a zone during a live attempt.</summary>
    protected virtual void Entered(PratciseCheckpoint zone, SceneObject who) { }
    protected virtual void Left(PratciseCheckpoint zone, SceneObject who) { }
    /// <summary>Somebody has the ball now.</summary>
    protected virtual void GotBall(SoccerPlayer who) { }
    /// <summary>The ball has left the pitch.</summary>
    protected virtual void BallLeft(bool goal, bool behindGoal, bool aut) => Fail(goal && Ball.Position.X < 0 ? Why.OwnGoal : Why.Out);
    /// <summary>The attempt is over. Nobody counts any more; players of both sides are about to stop.</summary>
    protected virtual void Ended(bool won) { }

    /// <summary>Where one looks at that moment.</summary>
    protected virtual Vector3 WonAt => (Game.ControlledPlayer ?? Me).Position + Vector3.UnitY * 2;

    /// <summary>After a success the next attempt goes on at once from where this one has ended.</summary>
    public virtual bool FlowsOn => false;

    protected virtual string Heading => Game.Title;
    /// <summary>In the words of the hand that plays now.</summary>
    protected virtual string Instructions => Game.GameType == GameType.Qatar && Game.LongDescription is { Length: > 0 } ofCup ? ofCup
        : Game.AimsWithArrow ? Definition.DescriptionLong : Definition.DescriptionLongSwipe;

    /// <summary>What the hand that plays now may do.</summary>
    protected internal virtual Can Usable => Layout.Can;

    /// <summary>Fails and says in a few words what went wrong: nobody learns from "not this time".</summary>
    protected void Fail(string why)
    {
        if (BlockAll) return;
        Game.WhyFailed = why;
        Fail();
    }

    /// <summary>Fails and shows where: in red, unless the banner calls the field the yellow one. Then it is the only one.</summary>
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
        Fail(why);
    }

    // ---------------------------------------------------------------- the order of things

    public sealed override void Init(PratciseDefinition def)
    {
        (Game, Definition) = (PratciseGame.Instance!, def);
        SetTheStage();
        Game.Screens.PowerBooster.Fills = IPowerBar.UsuallyFills * Layout.Gauge;
        Game.Screens.PowerBooster.Swings = Layout.Gauge < 1; // where the power is the task, nobody shoots who still aims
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
        EndLessons();
        Game.GameControls.InputEnabled = false;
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

    /// <returns>False: the attempt had ended already.</returns>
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

    // ---------------------------------------------------------------- reports, only while they count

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
        News = new(goal ? "is in the goal" : behindGoal ? "is behind the goal" : "is out", null, Ball.Object);
        BallLeft(goal, behindGoal, aut);
    }
}

/// <param name="What">Nothing: only time has gone by.</param>
public readonly record struct LevelNews(string? What, PratciseCheckpoint? Zone, SceneObject? Who);
