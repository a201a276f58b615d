namespace Corvane.Dravolin.Progress;

/// <summary>Notified about progress when a level is completed.</summary>
public interface IProgressCallbackClient
{
    void AfterCompleteProgress(BaseChallengeDefinition dDef, GameType type);
    void AfterContinueProgress(GameType type);
    void AfterOpenAlreadyComplete(GameType type);
}

/// <summary>Progress on a map of levels that open one another, earn stars and lead to a qualification.</summary>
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

    /// <summary>The node that represents the qualification.</summary>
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

    /// <summary>Opens the following nodes, one with each step of the sequence, so enumerate it to the end.</summary>
    public virtual IEnumerable<int> ContinueProgress(int current)
    {
        foreach (TNode node in NextNodes(current))
        {
            if (node.Open) continue;
            node.Open = true;
            yield return node.LevelId;
        }
    }

    /// <summary>Completes a node without points and opens the following ones. Returns false if it was closed or already completed.</summary>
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

    /// <summary>Records the result of a level. Returns true if it was won for the first time.</summary>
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
        // If the player tried several times without returning to the map, the map shows all stars won meanwhile.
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
