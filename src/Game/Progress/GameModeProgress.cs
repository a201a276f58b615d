namespace Corvane.Dravolin.Progress;

/// <summary>Is told about progress while a level is played.</summary>
public interface IProgressCallbackClient
{
    void AfterCompleteProgress(BaseChallengeDefinition dDef, GameType type);
    void AfterContinueProgress(GameType type);
    void AfterOpenAlreadyComplete(GameType type);
}

/// <summary>A map of levels that open one another, earn stars and lead to a qualification.</summary>
public abstract class GameModeProgress<TNode> : IGameModeProgress where TNode : BaseCareerProgressItem
{
    private IProgressCallbackClient? client;

    protected abstract GameType GameType { get; }

    public virtual void SetClient(IProgressCallbackClient? c) => client = c;

    public virtual bool GetProgressById(int challengeId, out TNode? node)
    {
        node = null;
        return false;
    }

    /// <summary>The node that stands for the qualification.</summary>
    public virtual TNode? QualifyNode => null;
    public virtual bool IsQualified => false;
    public virtual bool CanQualify => false;
    public virtual bool OpenButCantQualify => false;
    public virtual void ProceedToNextStage(int myTeamId) { }

    public virtual IEnumerable<int> NextNodeIds(int current) => [-1];

    public IEnumerable<TNode> NextNodes(int current)
    {
        foreach (int id in NextNodeIds(current))
            if (GetProgressById(id, out TNode? node)) yield return node!;
    }

    /// <summary>Opens what follows, one node for each step of the sequence: walk it to its end.</summary>
    public virtual IEnumerable<int> ContinueProgress(int current)
    {
        foreach (TNode node in NextNodes(current))
        {
            if (node.Open) continue;
            node.Open = true;
            yield return node.LevelId;
        }
    }

    /// <summary>Wins or claims a node without points, and opens what follows. False when it was closed or done before.</summary>
    public virtual bool CompleteNode(int id, out int[] opened)
    {
        opened = [];
        if (!GetProgressById(id, out TNode? node) || node is not { Open: true, Completed: false }) return false;
        (node.Completed, node.Seen) = (true, false);
        opened = [.. ContinueProgress(id)];
        SaveProgress();
        return true;
    }

    public bool CompleteNode(int id) => CompleteNode(id, out _);

    /// <summary>Takes in the result of a played level. True when it was won for the first time.</summary>
    /// <param name="_xpTo">Points that the attempt earned.</param>
    /// <param name="_xpFrom">Stars before the attempt.</param>
    public virtual bool CompleteProgress(BaseChallengeDefinition dDef, int myTeam, bool win, int _xpTo, out int _xpFrom)
    {
        _xpFrom = 0;
        if (!GetProgressById(dDef.Id, out TNode? node) || !node!.Open) return false;
        if (node.Completed && win) client?.AfterOpenAlreadyComplete(GameType);
        int stars = BaseChallengeDefinition.GetRankByScore(dDef, _xpTo);
        _xpFrom = node.NumStars;
        bool firstTime = !node.Completed;
        if (firstTime ? !win : stars <= node.NumStars) return false;

        GameInfo info = GameInfo.Instance;
        info.WasQualified = CanQualify && !OpenButCantQualify;
        // Whoever has tried again at once sees on the map all that he has won there.
        if (!info.CareerAnim && !info.NodeUpdate) info.OldStars = node.NumStars;
        info.NewStars = stars;
        node.Completed = true;
        node.SetStars(stars);
        if (firstTime)
        {
            foreach (int _ in ContinueProgress(dDef.Id)) { }
            info.CareerAnim = true;
            client?.AfterCompleteProgress(dDef, GameType);
        }
        else info.NodeUpdate = true;

        if (!IsQualified && CanQualify && QualifyNode is { } gate)
        {
            gate.Completed = true;
            if (myTeam >= 1) ProceedToNextStage(myTeam);
            client?.AfterContinueProgress(GameType);
        }
        SaveProgress();
        return firstTime;
    }
}
