namespace Corvane.Dravolin.Tests;

/// <summary>The player's progress in the current world.</summary>
internal static class Kept
{
    public static T Get<T>() where T : IGameModeProgressNoKit, new() => ProgressManager.Instance.Get<T>();
}
