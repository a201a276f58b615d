namespace Corvane.Dravolin.UI;

/// <summary>The order of windows, from back to front. Within a layer, the last one opened is in front.</summary>
public static class WindowLayers
{
    /// <summary>The shared background of the menu's screens.</summary>
    public const int Background = -20;
    public const int PowerBar = -6, Controls = 0, Hud = 5, Prompt = 10, Goal = 15, MatchDay = 20, Result = 30, Hand = 40;
    /// <summary>In front of everything in a match except its pause, which stops the wipe.</summary>
    public const int Wipe = 25;
    /// <summary>Also in front of a level's result.</summary>
    public const int Feast = 32;
    public const int Screen = 0, TopBar = 10, Word = 15, Popup = 20, Tutorial = 35, Question = 38;
    /// <summary>Achievements, in front of any open window.</summary>
    public const int Banner = 45;
    /// <summary>Covers everything while scenes change.</summary>
    public const int Cover = 90;
}
