using Corvane.Dravolin.Pitch;
using Timer = Corvane.Dravolin.Foundation.Timer;

namespace Corvane.Dravolin.Ai.V1;

public enum AIState { Init, AIStart, RecalculateWeights, AIEnd }

/// <summary>
/// The AI of a team of the first generation. The players take turns: each looks at his grid anew and is sent to his best cell. If two want the same
/// cell, one of them looks for another.
/// </summary>
public sealed class TeamAI : TeamAIBase
{
    /// <summary>Raised when the selected player has decided. A tool that watches him pauses the match then.</summary>
    public static event Action<TeamAI>? WeightsReady;
    /// <summary>Milliseconds that a player's decision took. Only measured while somebody listens.</summary>
    public static event Action<double>? Thought;

    private readonly List<AIController> unmarked = new(11);
    private AIController[] players = [];
    private RegionMarks<AIController> regionMarks = new(0);
    private AIState state;
    private bool isWorking, skipPlayer;
    private int currentPlayer = -1, usingWeightsFrame;

    public AI Settings { get; init; } = new();
    public Team ParentTeam { get; private set; } = null!;

    public override void Setup(Team team) => ParentTeam = team;

    /// <summary>Gives every player his cells and the settings of his role.</summary>
    public override void SetupPlayers()
    {
        if (ParentTeam is not { Game.RegionFactory: { } grid, AiFormation: { } shape }) return;
        FormationPosition[] places = FormationSO.From(shape, grid).Positions;
        SoccerPlayer?[] squad = ParentTeam.Players;
        for (int i = 0; i < squad.Length; i++)
            if (squad[i] is RegionPlayer man) man.SetupFormation(grid, places[i]);
        players = [.. squad.Select(p => p?.Get<AIController>()).OfType<AIController>()];
        foreach (AIController mind in players) mind.Setup(Settings);
        regionMarks = new RegionMarks<AIController>(grid.Count);
    }

    public override void InitAI()
    {
        if (isWorking) return;
        (isWorking, state) = (true, AIState.Init);
        Run(Work());
    }

    public override void StartPlaying() => state = AIState.AIStart;

    public override void SwitchSide()
    {
        foreach (AIController mind in players) mind.ParentPlayer.ResetRegions();
    }

    public override void Tick(float dt)
    {
        // Nobody would ever fetch a loose ball outside all areas. So the closest player goes for it, wherever it is.
        RegionPlayer? fetcher = Ball.Instance is { HasOwner: false } ball
            ? ParentTeam.GetClosestPlayer(ball.IsBallMovingToTarget ? ball.Target : ball.Position) as RegionPlayer : null;
        foreach (AIController mind in players) mind.ParentPlayer.FetchesBall = ReferenceEquals(mind.ParentPlayer, fetcher);
        foreach (AIController mind in players) mind.ParentPlayer.Tick(dt);
    }

    // ---------------------------------------------------------------- whose turn it is

    private IEnumerator<Wait> Work()
    {
        while (true)
        {
            yield return Wait.Frame;
            if (state == AIState.AIStart) state = AIState.RecalculateWeights;
            if (state != AIState.RecalculateWeights || Time.DeltaTime == 0) continue;
            if (Thought == null) DoRecalculateWeightsSingle();
            else
            {
                Timer.Start("AI_Single");
                DoRecalculateWeightsSingle();
                Thought(Timer.StopAndReturnMS("AI_Single"));
            }
            if (!skipPlayer)
            {
                if (players[currentPlayer].ParentPlayer.IsSelected) WeightsReady?.Invoke(this);
                players[currentPlayer].DoUsingWeights();
            }
            while (++usingWeightsFrame < Settings.UpdateFrameTimeout) yield return Wait.Frame;
            if (ParentTeam.Game is { IsPlaying: false }) state = AIState.AIEnd;
        }
    }

    private void DoRecalculateWeightsSingle()
    {
        usingWeightsFrame = 0;
        currentPlayer = (currentPlayer + 1) % players.Length;
        AIController mind = players[currentPlayer];
        long turn = players.Length * Settings.UpdateFrameTimeout, now = Time.Frame;
        skipPlayer = now < mind.NextUpdate || (now - mind.LastUpdate <= turn && Settings.UseSkipUpdateBall
            && mind.DistanceToBall > Settings.SkipUpdateBallDistance);
        if (skipPlayer) return;
        mind.DoWeights(null);
        mind.SetUpdated(now, now + players.Length);
        if (mind.BestRegion != null) ShareOut(mind);
        mind.ParentPlayer.WeightsRecalculated();
        regionMarks.Clear();
    }

    /// <summary>If two players want the same cell, the one who chose last gives way.</summary>
    private void ShareOut(AIController mind)
    {
        for (int i = players.Length - 1; i > 0; i--)
        {
            AIController mate = players[(currentPlayer + i) % players.Length];
            if (mate.ParentPlayer.Type != FieldObjectType.Goalkeeper && mate.BestRegion is { } theirs) regionMarks.MarkRegion(theirs, mate);
        }
        regionMarks.MarkRegion(mind.BestRegion!, mind);
        if (!regionMarks.RegionsAreOvermarked) return;
        foreach (RegionMark<AIController> contested in regionMarks.OvermarkedRegions) contested.LockFor(contested.GetMarkee(0)!, unmarked);
        if (unmarked.Contains(mind)) mind.DoWeights(regionMarks);
        unmarked.Clear();
    }
}
