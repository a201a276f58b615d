namespace Corvane.Dravolin.Foundation;

/// <summary>Short films against coins. Nothing of the kind is built in, and nothing about the player is sent anywhere.</summary>
public interface IAdProvider
{
    bool IsRewardedLoaded { get; }
    bool ShowRewarded();
}

/// <summary>Who has something to show; without anybody the game offers the reward in another way or not at all.</summary>
public interface IAdFactory
{
    static IAdProvider? Instance => null;
}
