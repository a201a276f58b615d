using System.Text;

namespace Corvane.Dravolin.Menu;

/// <summary>Something in the menu that can be opened by name: to look at it, and for the tools that try everything.</summary>
/// <param name="Open">With the number of an item; 0: none.</param>
public sealed record ScreenEntry(string Name, Action<MainMenu, int> Open)
{
    public static ScreenEntry Of(GameModeWrapper mode) => new(NameOf(mode.Type), (menu, id) => menu.GoTo(new Spot(mode.Type, id)));

    public static ScreenEntry Of(MenuPlace place) => new(NameOf(place.Context), (menu, id) => menu.GoTo(new Spot(place.Context, Id: id)));

    /// <summary>The menu is there and lets itself be led elsewhere.</summary>
    public static bool IsFree => MainMenu.Instance is { IsReady: true, BlockButtons: false, Current: null or { CanLeave: true } };

    /// <summary>Career_Basics reads "career-basics", QuickMatch "quick-match".</summary>
    public static string NameOf(Enum value)
    {
        string name = value.ToString().Replace("_", "");
        var words = new StringBuilder();
        for (int i = 0; i < name.Length; i++)
        {
            if (i > 0 && char.IsUpper(name[i]) && !char.IsUpper(name[i - 1])) words.Append('-');
            words.Append(char.ToLowerInvariant(name[i]));
        }
        return words.ToString();
    }
}
