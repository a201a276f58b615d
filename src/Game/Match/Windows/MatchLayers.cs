namespace Corvane.Dravolin.Match.Windows;

/// <summary>Which window lies over which.</summary>
public static class MatchLayers
{
    public const int PowerBar = -6, Controls = 0, Hud = 5, Prompt = 10, Goal = 15, MatchDay = 20, Result = 30, Hand = 40, Wipe = 50;
}
