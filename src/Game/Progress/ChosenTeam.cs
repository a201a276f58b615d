namespace Corvane.Dravolin.Progress;

public static class ChosenTeam
{
    /// <summary>The team that the player has in a competition; 0: none chosen, or somebody has changed the choice by hand.</summary>
    /// <param name="key">The preference that names it: Core.Selected...TeamIDKey.</param>
    public static int By(string key) => GameData.GetInt(key, out int team) ? team : 0;
}
