namespace Corvane.Dravolin.Menu;

/// <summary>What the player is asked when his progress cannot be written or read.</summary>
public sealed partial class MainMenu
{
    /// <summary>Before he arrives anywhere; the menu has to be seen for it.</summary>
    private Wait AskFirst(ConfirmWindowContext what)
    {
        IsReady = true;
        return ConfirmWindow.Ask(what);
    }

    /// <summary>
    /// Nothing goes on without what was kept. But when the disk takes nothing more, one may play on: it is tried again and again, and
    /// a mark in the top bar reminds of it.
    /// </summary>
    private IEnumerator<Wait> SaveDirtyGameSaves()
    {
        ProgressManager progress = ProgressManager.Instance;
        bool isSafe = progress.SaveDirty();
        while (progress.IsLocked)
        {
            yield return AskFirst(ConfirmWindowContext.LoadGameFail);
            if (!ConfirmWindow.IsConfirmed) yield return Wait.For(Leave());
            isSafe = progress.SaveDirty();
        }
        if (isSafe || progress.PlaysOnUnsaved) yield break;
        IsReady = true;
        yield return Wait.For(AskToSaveAgain());
    }

    /// <summary>Until the disk takes it, or the player goes on all the same.</summary>
    internal IEnumerator<Wait> AskToSaveAgain()
    {
        do yield return ConfirmWindow.Ask(World.Vault.IsFull ? ConfirmWindowContext.SaveGameFail : ConfirmWindowContext.SaveFolderFail);
        while (ConfirmWindow.IsConfirmed && !ProgressManager.Instance.SaveDirty());
        ProgressManager.Instance.PlaysOnUnsaved = !ConfirmWindow.IsConfirmed;
    }

    /// <summary>Whoever comes back from a later release by mistake can leave again: until he decides, its files stay as they are.</summary>
    private IEnumerator<Wait> LookForNewer()
    {
        if (!ProgressManager.Instance.IsNewer) yield break;
        yield return AskFirst(ConfirmWindowContext.NewerVersion);
        if (!ConfirmWindow.IsConfirmed) yield return Wait.For(Leave());
        ProgressManager.Instance.BeginAnew();
    }

    /// <summary>Nobody shall wonder where his coins or his cups are.</summary>
    private IEnumerator<Wait> TellLoss()
    {
        _ = Currency.Instance; // read, like all the rest
        if (!ProgressManager.Instance.HidesLoss) yield break;
        yield return AskFirst(ConfirmWindowContext.Damaged);
        ProgressManager.Instance.KnowsLoss = true;
    }

    /// <summary>A club career of the first format can go on as it is, or begin anew with all that came since.</summary>
    private IEnumerator<Wait> AskAboutFirstCareer()
    {
        const int first = 1;
        var career = ProgressManager.Instance.Get<RealCareerProgress>();
        if (career is not { Save: not null, WasUpdated: true, Version: first }) yield break;
        yield return AskFirst(ConfirmWindowContext.CareerVersion);
        if (ConfirmWindow.IsConfirmed) SelectTeam(GameModeType.RealCareer, 0);
        else
        {
            career.UpdateVersion();
            career.SaveProgress();
        }
    }

    private IEnumerator<Wait> Leave()
    {
        World.Quit();
        yield return Wait.Until(static () => false);
    }
}
