using System.Globalization;
using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>The teams, kits and options of the last quick match. The next one starts with them, even on another day.</summary>
/// <param name="OfferedAt">How much easier opponents were when the game suggested this one, or <see cref="ByHand"/>.</param>
internal sealed record QuickMatchChoice(
    int Home, int Away, (KitType Type, int Id) HomeKit, (KitType Type, int Id) AwayKit, int[] Options, int OfferedAt)
{
    public const int ByHand = -1;

    private const string Key = "quickMatchChoice", OfferedKey = "quickMatchOfferedAt";
    private const int Teams = 6;

    /// <summary>Null if nothing has been chosen yet.</summary>
    public static QuickMatchChoice? Last
    {
        get
        {
            PreferenceStore kept = World.Current.Preferences;
            string[] words = kept.GetString(Key).Split(' ');
            int[] n = [.. words.Select(word => int.TryParse(word, CultureInfo.InvariantCulture, out int number) ? number : -1)];
            bool isWhole = n.Length == Teams + QuickMatchCustomization.Choices && n.All(number => number >= 0)
                && Database.Teams!.GetTeamById(n[0]) != null && Database.Teams.GetTeamById(n[1]) != null;
            return isWhole ? new(n[0], n[1], ((KitType)n[2], n[3]), ((KitType)n[4], n[5]), n[Teams..], kept.GetInt(OfferedKey, ByHand)) : null;
        }
    }

    public void Keep()
    {
        World.Current.Preferences.SetString(Key,
            string.Join(' ', [Home, Away, (int)HomeKit.Type, HomeKit.Id, (int)AwayKit.Type, AwayKit.Id, .. Options]));
        World.Current.Preferences.SetInt(OfferedKey, OfferedAt);
    }
}
