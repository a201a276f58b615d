using System.Globalization;
using System.Runtime.CompilerServices;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Practice;

/// <summary>What went wrong in an attempt, in a few words: nobody learns from "not this time".</summary>
public static class Why
{
    // Of the ball.
    public static string Out => Say();
    public static string Wide => Say();
    public static string Weak => Say();
    public static string Beside => Say();
    public static string Blocked => Say();
    public static string Stray => Say();
    public static string Saved => Say();
    public static string Lost => Say();

    // Of the player.
    public static string Outside => Say();
    public static string Half => Say();
    public static string Left => Say();
    public static string Red => Say();
    public static string Coins => Say();
    public static string Late => Say();
    public static string Time => Say();

    // Of the rival.
    public static string First => Say();
    public static string Through => Say();
    public static string Scored => Say();

    /// <param name="what">Has to be done before.</param>
    public static string NotBefore(string what) => string.Format(CultureInfo.CurrentCulture, Loc.Get("pratcise_failed_order"), what);

    private static string Say([CallerMemberName] string name = "") => Loc.Get("pratcise_failed_" + name.ToLowerInvariant());
}
