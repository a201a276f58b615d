using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A team's strength in a row: attack, midfield and defence.</summary>
public sealed class TeamStatsUI : Row
{
    private readonly TeamStat attack, midfield, defense;

    public TeamStatsUI() : base(20)
    {
        (attack, midfield, defense) = (new("stat_attack"), new("stat_midfield"), new("stat_defence"));
        Children.Add(attack, midfield, defense);
    }

    public void SetStats(TeamAttributes stats)
    {
        attack.SetValue(stats.Attack);
        midfield.SetValue(stats.Midfield);
        defense.SetValue(stats.Defense);
    }
}

/// <summary>A number with its name in front.</summary>
public sealed class TeamStat : Row
{
    private const float Size = 30;

    private readonly Text statValue;

    public TeamStat(string key) : base(8)
    {
        statValue = new Text("", new TextStyle(Size, 900) { Tabular = true, LineHeight = 1 }, Theme.Aqua);
        Children.Add(new Text(Loc.Get(key), new TextStyle(Size * 0.8f, 600) { LineHeight = 1 }, Theme.Haze));
        Children.Add(statValue);
    }

    public void SetValue(int val) => statValue.Value = val.ToString(CultureInfo.InvariantCulture);
}
