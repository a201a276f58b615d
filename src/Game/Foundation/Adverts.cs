namespace Corvane.Dravolin.Foundation;

/// <summary>State of a video advert.</summary>
public enum AdState { None, Loaded, FailedToLoad, Opened, Started, Closed, LeftApp, Rewarded, OpenFailed, Capped }

/// <summary>Shows short adverts for coins. The game contains none, and sends nothing about the player anywhere.</summary>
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

/// <summary>Finds a provider that has an advert. Without one, the game offers the reward in another way or not at all.</summary>
public interface IAdFactory
{
    static IAdProvider? Instance { get; set; }
}

/// <summary>Placeholders for two advert services. Neither is connected, so they never have an advert.</summary>
public sealed class AdmobAds : IAdProvider
{
    public static AdmobAds Instance { get; } = new();
    public void ShowMediationTestSuite() { }
}

public sealed class IronSourceAds : IAdProvider;

/// <summary>Permission to track the player across apps. The game never asks for it, and never tracks.</summary>
public static class AppTracking
{
    public enum Status { NotAvailable = -1, NotDetermined, Restricted, Denied, Authorized }

    public static Status GetTrackingStatus() => Status.NotAvailable;
}

/// <summary>Settings from a server. There is none, so the game stays as it was installed.</summary>
public sealed class RemoteConfig
{
    /// <summary>A placeholder: there is no service.</summary>
    public const string ProductionEnvId = "00000000-0000-0000-0000-000000000000";

    public static RemoteConfig Instance { get; } = new();
    public static bool CanUse => false;
    public bool IsLoaded => false;
    public bool IsFetched => false;
    public void Init() { }
}

/// <summary>Marks an on-screen control that other software may draw. None does.</summary>
public sealed class CommonOnScreenControl : Component;

/// <summary>Ids of analytics events. The game counts none.</summary>
public static class AnalyticsConstants
{
    public const int CareerVersion = 13;
}
