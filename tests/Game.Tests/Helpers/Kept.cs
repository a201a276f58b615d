namespace Corvane.Dravolin.Tests;

/// <summary>What the player of the newest world has reached.</summary>
internal static class Kept
{
    public static T Get<T>() where T : IGameModeProgressNoKit, new() => ProgressManager.Instance.Get<T>();
}
