using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>How strong a team is, in a row: attack, midfield and defence.</summary>
public sealed class TeamStatsUI : Row
{
    private readonly TeamStat attack, midfield, defense;

    public TeamStatsUI(float size = 30) : base(size / 1.5f)
    {
        (attack, midfield, defense) = (new("stat_attack", size), new("stat_midfield", size), new("stat_defence", size));
        foreach (TeamStat stat in (ReadOnlySpan<TeamStat>)[attack, midfield, defense]) Children.Add(stat);
    }

    public void SetStats(TeamAttributes stats)
    {
        attack.SetValue(stats.Attack);
        midfield.SetValue(stats.Midfield);
        defense.SetValue(stats.Defense);
    }
}

/// <summary>A number with its name before it.</summary>
public sealed class TeamStat : Row
{
    private readonly Text statValue;

    public TeamStat(string key, float size) : base(8)
    {
        statValue = new Text("", new TextStyle(size, 900) { Tabular = true, LineHeight = 1 }, Theme.Aqua);
        Children.Add(new Text(Loc.Get(key), new TextStyle(size * 0.8f, 600) { LineHeight = 1 }, Theme.Haze));
        Children.Add(statValue);
    }

    public void SetValue(int val) => statValue.Value = val.ToString(CultureInfo.InvariantCulture);
}
