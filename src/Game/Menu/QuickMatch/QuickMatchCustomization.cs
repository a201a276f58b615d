using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>Options of a match besides its teams.</summary>
public enum MatchOption { Location, Weather, MatchLength, GameMode }

/// <summary>Stadium, weather, length and rules of the next match. Each option wraps around.</summary>
public sealed class QuickMatchCustomization
{
    private static readonly string[] GameTimes = ["2", "4", "6", "8", "10"];

    private readonly CareerProgress career;
    public const int Choices = 4;

    private readonly int[] chosen = new int[Choices];
    private readonly bool[] isFixed = new bool[Choices];

    public QuickMatchCustomization(CareerProgress career)
    {
        this.career = career;
        SetDefault();
    }

    /// <summary>Each cup has its own names for the cities.</summary>
    public GameType GameType { get; set; }
    /// <summary>The club that plays at home, and its stadium. Null if the match has no hosts.</summary>
    public (int Location, string Name)? Hosts { get; set; }

    public int LocationID => chosen[(int)MatchOption.Location];
    public int WeatherID => chosen[(int)MatchOption.Weather];
    public int MatchLengthID => chosen[(int)MatchOption.MatchLength];
    public int GameModeID => chosen[(int)MatchOption.GameMode];
    public bool IsFixed(MatchOption option) => isFixed[(int)option];

    /// <summary>In order. 0 is the classic game.</summary>
    private static DailyChallengeSpecialDefinition[] SpecialModes { get; } = [.. Database.DailyChallenges?.AllSpecialModes ?? []];
    private DailyChallengeSpecialDefinition? Special => GameModeID == 0 ? null : SpecialModes[GameModeID - 1];
    public SpecialMode GameMode => Special?.ModeType ?? SpecialMode.None;

    /// <summary>
    /// A special rule must be won in the daily challenges before it can be used here. If the match itself requires it, it is always allowed.
    /// </summary>
    public bool IsModeUnlocked => GameModeID == 0 || IsFixed(MatchOption.GameMode) || career.IsSpecialModeOpen(GameMode);

    // ---------------------------------------------------------------- choosing

    /// <summary>Returns to the classic game if the player only looked at a locked rule.</summary>
    public void LeaveLockedMode()
    {
        if (!IsModeUnlocked) SetGameMode(SpecialMode.None);
    }

    public void SetDefault() => (chosen[0], chosen[1], chosen[2], chosen[3]) = (Core.CustomizationLocations, 0, 0, 0);

    /// <summary>Makes all options changeable again.</summary>
    public void Unlock() => Array.Clear(isFixed);

    /// <summary>All current choices, to restore them later.</summary>
    public int[] Chosen
    {
        get => [.. chosen];
        set
        {
            for (int i = 0; i < Choices; i++)
            {
                (int first, int count) = RangeOf((MatchOption)i);
                chosen[i] = Math.Clamp(value[i], first, first + count - 1);
            }
        }
    }

    public void SetLocation(int id) => chosen[(int)MatchOption.Location] = Math.Clamp(id, 1, Core.CustomizationLocations);
    public void SetPlace(int stadium, int weather)
    {
        SetLocation(stadium);
        chosen[(int)MatchOption.Weather] = Math.Clamp(weather, 0, Core.CustomizationWeathers - 1);
    }

    public void SetMatchLength(int index) => chosen[(int)MatchOption.MatchLength] = Math.Clamp(index, 0, Core.CustomizationMatchLengths - 1);
    private void SetGameMode(SpecialMode mode) =>
        chosen[(int)MatchOption.GameMode] = Array.FindIndex(SpecialModes, s => s.ModeType == mode) + 1;

    public void LockGameMode(SpecialMode mode)
    {
        SetGameMode(mode);
        isFixed[(int)MatchOption.GameMode] = true;
    }

    public void LockMatchLength(int index)
    {
        SetMatchLength(index);
        isFixed[(int)MatchOption.MatchLength] = true;
    }

    /// <summary>Fixes all options, because a match in progress continues as it was.</summary>
    public void LockAsBegun((int Stadium, int Weather, int Length) setting)
    {
        SetPlace(setting.Stadium, setting.Weather);
        LockMatchLength(setting.Length - 1);
        isFixed[(int)MatchOption.Location] = isFixed[(int)MatchOption.Weather] = true;
    }

    public void Step(MatchOption option, int by)
    {
        if (IsFixed(option)) return;
        (int first, int count) = RangeOf(option);
        chosen[(int)option] = first + (chosen[(int)option] - first + by + count) % count;
    }

    private static (int First, int Count) RangeOf(MatchOption option) => option switch
    {
        MatchOption.Location => (1, Core.CustomizationLocations),
        MatchOption.Weather => (0, Core.CustomizationWeathers),
        MatchOption.MatchLength => (0, Core.CustomizationMatchLengths),
        _ => (0, 1 + SpecialModes.Length),
    };

    /// <summary>Applies the options to the match. The club career keeps its own length.</summary>
    public void SetGameCustomization(GameInfo info) => info.SetGameParams(LocationID, WeatherID, MatchLengthID + 1, GameMode);

    // ---------------------------------------------------------------- texts

    public string Text(MatchOption option) => option switch
    {
        MatchOption.Location => City,
        MatchOption.Weather => WeatherID == 0 ? Loc.Get("button_random") : Loc.Get($"weather_{WeatherID}"),
        MatchOption.MatchLength => string.Format(Loc.Get("settings_minutes"), GameTimes[MatchLengthID]),
        _ => Special?.LocalizedTitle ?? Loc.Get("gamemode_classic"),
    };

    private string City => Hosts is var (location, name) && location == LocationID ? name
        : ModeInfo.Of(GameType).Cities is var cities && LocationID == 1 ? cities.First : cities.Second;

    public Texture Icon(MatchOption option) => option switch
    {
        MatchOption.Location => Icons.Stadium,
        MatchOption.Weather => WeatherID switch { 1 => Icons.Sun, 2 => Icons.Rain, 3 => Icons.Snow, _ => Icons.Dice },
        MatchOption.MatchLength => Icons.Clock,
        _ => IsModeUnlocked ? Icons.Ball : Icons.Lock,
    };

    /// <summary>Explains the rule.</summary>
    public string GameModeDescription => Special?.LocalizedLongDescription ?? Loc.Get("gamemode_classic_desc");
}
