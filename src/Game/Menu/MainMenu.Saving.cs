namespace Corvane.Dravolin.Menu;

/// <summary>Asks the player what to do if his progress can't be saved or loaded.</summary>
public sealed partial class MainMenu
{
    /// <summary>Asks before the player arrives on any screen. The menu has to be visible for that.</summary>
    private Wait AskFirst(ConfirmWindowContext what)
    {
        IsReady = true;
        return ConfirmWindow.Ask(what);
    }

    /// <summary>
    /// The game doesn't continue without the saved progress. But if the disk is full, the player may go on: the game keeps trying to save, and a mark
    /// in the top bar reminds him.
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

    /// <summary>Repeats until saving works, or until the player continues anyway.</summary>
    internal IEnumerator<Wait> AskToSaveAgain()
    {
        do yield return ConfirmWindow.Ask(World.Vault.IsFull ? ConfirmWindowContext.SaveGameFail : ConfirmWindowContext.SaveFolderFail);
        while (ConfirmWindow.IsConfirmed && !ProgressManager.Instance.SaveDirty());
        ProgressManager.Instance.PlaysOnUnsaved = !ConfirmWindow.IsConfirmed;
    }

    /// <summary>If a later release has saved the progress, lets the player leave without changing it.</summary>
    private IEnumerator<Wait> LookForNewer()
    {
        if (!ProgressManager.Instance.IsNewer) yield break;
        yield return AskFirst(ConfirmWindowContext.NewerVersion);
        if (!ConfirmWindow.IsConfirmed) yield return Wait.For(Leave());
        ProgressManager.Instance.BeginAnew();
    }

    /// <summary>Tells the player if progress was lost, so that he doesn't wonder where his coins or cups are.</summary>
    private IEnumerator<Wait> TellLoss()
    {
        _ = Currency.Instance; // makes sure that the balance is loaded too
        if (!ProgressManager.Instance.HidesLoss) yield break;
        yield return AskFirst(ConfirmWindowContext.Damaged);
        ProgressManager.Instance.KnowsLoss = true;
    }

    /// <summary>Asks about a club career saved in the first format: continue it, or start over with all new features.</summary>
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
