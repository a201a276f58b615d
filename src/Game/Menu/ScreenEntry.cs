using System.Text;

namespace Corvane.Dravolin.Menu;

/// <summary>A screen of the menu that can be opened by name. Used by developers, and by tools that try every screen.</summary>
/// <param name="Open">The second argument is the number of an item, or 0.</param>
public sealed record ScreenEntry(string Name, Action<MainMenu, int> Open)
{
    public static ScreenEntry Of(GameModeWrapper mode) => new(NameOf(mode.Type), (menu, id) => menu.GoTo(new Spot(mode.Type, id)));

    public static ScreenEntry Of(MenuPlace place) => new(NameOf(place.Context), (menu, id) => menu.GoTo(new Spot(place.Context, Id: id)));

    /// <summary>The menu is ready and can be sent to another screen.</summary>
    public static bool IsFree => MainMenu.Instance is { IsReady: true, BlockButtons: false, Current: null or { CanLeave: true } };

    /// <summary>Career_Basics becomes "career-basics", QuickMatch "quick-match".</summary>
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
