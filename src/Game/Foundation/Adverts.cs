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

/// <summary>Whether the player may be followed across programs. Nobody asks him, and nobody follows him.</summary>
public static class AppTracking
{
    public enum Status { NotAvailable = -1, NotDetermined, Restricted, Denied, Authorized }

    public static Status GetTrackingStatus() => Status.NotAvailable;
}

/// <summary>Settings from afar. There are none: the game is as it was installed.</summary>
public static class RemoteConfig
{
    public static bool CanUse => false;
}
