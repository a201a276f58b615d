namespace Corvane.Dravolin.Progress;

public static class ChosenTeam
{
    /// <summary>The player's team in a competition. 0 if none is chosen, or if the stored choice was tampered with.</summary>
    /// <param name="key">The preference that stores it: one of Core.Selected...TeamIDKey.</param>
    public static int By(string key) => GameData.GetInt(key, out int team) ? team : 0;
}
