using System.Globalization;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>Who met whom, in what they came, and all that was chosen besides: the next quick match begins with it, also tomorrow.</summary>
internal sealed record QuickMatchChoice(int Home, int Away, (KitType Type, int Id) HomeKit, (KitType Type, int Id) AwayKit, int[] Options)
{
    private const string Key = "quickMatchChoice";
    private const int Teams = 6;

    /// <summary>None: nobody has chosen yet.</summary>
    public static QuickMatchChoice? Last
    {
        get
        {
            string[] words = World.Current.Preferences.GetString(Key).Split(' ');
            int[] n = [.. words.Select(word => int.TryParse(word, CultureInfo.InvariantCulture, out int number) ? number : -1)];
            bool isWhole = n.Length == Teams + QuickMatchCustomization.Choices && n.All(number => number >= 0)
                && Database.Teams!.GetTeamById(n[0]) != null && Database.Teams.GetTeamById(n[1]) != null;
            return isWhole ? new(n[0], n[1], ((KitType)n[2], n[3]), ((KitType)n[4], n[5]), n[Teams..]) : null;
        }
    }

    public void Keep() => World.Current.Preferences.SetString(Key,
        string.Join(' ', [Home, Away, (int)HomeKit.Type, HomeKit.Id, (int)AwayKit.Type, AwayKit.Id, .. Options]));
}
