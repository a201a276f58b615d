using System.Text.Json.Nodes;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.DevTools;

/// <summary>Collects a match's statistics for the report, and whether it ever got stuck.</summary>
public sealed class MatchObserver : Component, IObserver
{
    private Vector3 lastPlace;
    private GameState lastState;
    private float still;

    private int GoalKicksHome { get; set; }
    private int GoalKicksAway { get; set; }
    /// <summary>The longest time without progress of the ball or the match.</summary>
    public float LongestStandstill { get; private set; }
    /// <summary>Stored when the match ends, because its scene may be removed.</summary>
    public (int Home, int Away) Score { get; private set; }
    /// <summary>Goals in the penalty shoot-out.</summary>
    private (int Home, int Away) Penalties { get; set; }
    public GameTeamStats? Home { get; private set; }
    public GameTeamStats? Away { get; private set; }
    public bool IsOver { get; private set; }
    /// <summary>Times of the goals in seconds since the start, to look at them with `--shot`.</summary>
    public List<double> Goals { get; } = [];
    /// <summary>Times of corners, the user's goal kicks and the first kick of a shoot-out.</summary>
    public List<double> Corners { get; } = [];
    private readonly List<double> usersGoalKicks = [];
    private double? ShootoutAt { get; set; }
    private bool wasKickIn;
    /// <summary>Frames of open play, and those in which the user's player was on the screen.</summary>
    private int played, seen;

    protected override void Awake() => World.KeepAcrossScenes(Object);

    protected override void LateUpdate()
    {
        if (Game.Instance is not { IsReady: true } game || IsOver) return;
        (Home, Away, IsOver) = (game.Stats.Stats(0), game.Stats.Stats(1), game.IsOver);
        (int Home, int Away) score = (game.Score.HomeScore, game.Score.AwayScore);
        if (score.Home + score.Away > Score.Home + Score.Away) Goals.Add(Time.UnscaledNow);
        Score = score;
        Penalties = (game.Score.HomePenalties.Scored, game.Score.AwayPenalties.Scored);
        if (game.IsKickIn && !wasKickIn && game.Ball.Owner is { } keeper)
        {
            if (keeper.TeamSide == TeamSide.Home) GoalKicksHome++; else GoalKicksAway++;
            if (keeper.IsPlayerControlled) usersGoalKicks.Add(Time.UnscaledNow);
        }
        wasKickIn = game.IsKickIn;
        if (game.IsPlaying && game.ControlledPlayer is { } man)
        {
            played++;
            if (game.Camera.Sees(man.Position)) seen++;
        }
        if (game.State == GameState.Corner && lastState != GameState.Corner) Corners.Add(Time.UnscaledNow);
        if (game.IsPenaltyShootout) ShootoutAt ??= Time.UnscaledNow;
        if (Vector3.DistanceSquared(game.Ball.Position, lastPlace) > 0.25f || game.State != lastState || game.IsPaused)
            (lastPlace, lastState, still) = (game.Ball.Position, game.State, 0);
        still += Time.DeltaTime;
        LongestStandstill = MathF.Max(LongestStandstill, still);
    }

    public void WriteInto(JsonObject report)
    {
        if (this is not { Home: { } home, Away: { } away }) return;
        report["score"] = new JsonArray(Score.Home, Score.Away);
        report["goalsAt"] = new JsonArray([.. Goals.Select(t => JsonValue.Create(Math.Round(t, 1)))]);
        report["cornersAt"] = new JsonArray([.. Corners.Select(t => JsonValue.Create(Math.Round(t, 1)))]);
        report["goalKicksAt"] = new JsonArray([.. usersGoalKicks.Select(t => JsonValue.Create(Math.Round(t, 1)))]);
        if (ShootoutAt is { } kicks)
        {
            report["shootoutAt"] = Math.Round(kicks, 1);
            report["penalties"] = new JsonArray(Penalties.Home, Penalties.Away);
        }
        Pair("shots", s => s.GetShotsTotal);
        Pair("onTarget", s => s.GetShotsOnTargetTotal);
        Pair("passes", s => s.GetPassesTotal);
        Pair("passesCompleted", s => s.GetPassesCompleted);
        float held = home.GetPossessionTotal + away.GetPossessionTotal;
        Pair("possession", s => held > 0 ? (int)MathF.Round(100 * s.GetPossessionTotal / held) : 50);
        Pair("tackles", s => s.Tackles);
        Pair("corners", s => s.GetCornersTotal);
        Pair("throwIns", s => s.GetThrowInsTotal);
        Pair("saves", s => s.GetGkSavesTotal);
        report["goalKicks"] = new JsonArray(GoalKicksHome, GoalKicksAway);
        report["longestStandstillSeconds"] = Math.Round(LongestStandstill, 1);
        if (played > 0) report["userInPicture"] = Math.Round((double)seen / played, 3);
        report["finished"] = IsOver;

        void Pair(string name, Func<GameTeamStats, int> value) => report[name] = new JsonArray(value(home), value(away));
    }
}
