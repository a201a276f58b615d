namespace Corvane.Dravolin.Foundation;

/// <summary>What a film that somebody may show is doing.</summary>
public enum AdState { None, Loaded, FailedToLoad, Opened, Started, Closed, LeftApp, Rewarded, OpenFailed, Capped }

/// <summary>Short films against coins. Nothing of the kind is built in, and nothing about the player is sent anywhere.</summary>
public interface IAdProvider
{
    void SetGDPRConsent(bool c) { }
    bool ShowRewarded() => false;
    bool ShowInterstitial() => false;
    AdState CurrentAdState => AdState.None;
    bool ShowAdIfPossible(bool rewarded, out bool flag) => flag = false;
    void ResetValues() { }
    bool RewardedGiveReward => false;
    bool IsRewardedLoaded => false;
    void RequestRewardBasedVideo() { }
    bool IsRequestingRewardAd => false;
    void StartCooldown() { }
    bool IsOnCooldown => false;
}

/// <summary>Who has something to show; without anybody the game offers the reward in another way or not at all.</summary>
public interface IAdFactory
{
    static IAdProvider? Instance { get; set; }
}

/// <summary>The two services that have a place here. Neither is connected: they answer that there is nothing.</summary>
public sealed class AdmobAds : IAdProvider
{
    public static AdmobAds Instance { get; } = new();
    public void ShowMediationTestSuite() { }
}

public sealed class IronSourceAds : IAdProvider;

/// <summary>Whether the player may be followed across programs. Nobody asks him, and nobody follows him.</summary>
public static class AppTracking
{
    public enum Status { NotAvailable = -1, NotDetermined, Restricted, Denied, Authorized }

    public static Status GetTrackingStatus() => Status.NotAvailable;
}

/// <summary>Settings from afar. There are none: the game is as it was installed.</summary>
public sealed class RemoteConfig
{
    /// <summary>Of no service: there is none.</summary>
    public const string ProductionEnvId = "00000000-0000-0000-0000-000000000000";

    public static RemoteConfig Instance { get; } = new();
    public static bool CanUse => false;
    public bool IsLoaded => false;
    public bool IsFetched => false;
    public void Init() { }
}

/// <summary>Marks a control that another maker's program may lay over the screen. None does.</summary>
public sealed class CommonOnScreenControl : Component;

/// <summary>Numbers by which counted events would be told apart. Nothing is counted.</summary>
public static class AnalyticsConstants
{
    public const int CareerVersion = 13;
}
