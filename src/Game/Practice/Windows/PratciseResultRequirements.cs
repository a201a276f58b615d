using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>What one, two and three stars ask for, and what they bring.</summary>
internal sealed class PratciseResultRequirements : Widget
{
    private readonly Text[] labels = [.. Enumerable.Range(0, 3).Select(_ => new Text("", Theme.Body(32)) { Grow = 1 })];
    private readonly Text[] points = [.. Enumerable.Range(0, 3).Select(_ => new Text("", Theme.Figures(36), Theme.Sun))];
    private readonly Plate[] plates = new Plate[3];

    public PratciseResultRequirements()
    {
        var rows = new Column(10) { Width = 1000, Align = Align.Stretch };
        Children.Add(rows);
        for (int i = 0; i < labels.Length; i++)
        {
            var stars = new Row(4) { Width = 150 };
            for (int k = 0; k <= i; k++) stars.Children.Add(new Image(Signs.Star) { Width = 42, Height = 42 });
            plates[i] = new Plate(Theme.Panel(Theme.Ink.Fade(0.3f), 18))
            {
                Height = 70, Children = { new Row(22) { Left = 34, Right = 34, Children = { stars, labels[i], points[i] } } },
            };
            rows.Children.Add(plates[i]);
        }
    }

    /// <param name="level">Whose points its stars bring; null: none.</param>
    /// <param name="next">Only what the next star would have asked for.</param>
    public void SetRanks(ResultUIData data, BaseChallengeDefinition? level, bool next)
    {
        for (int i = 0; i < labels.Length; i++)
        {
            plates[i].Visible = i < data.Asked.Count && (!next || i == data.Stars);
            if (i < data.Asked.Count) labels[i].Value = data.Asked[i];
            points[i].Visible = data.PointsTimes > 0;
            if (level?.GetRank(i) != null) points[i].Value = $"+{data.PointsTimes * BaseChallengeDefinition.GetRankScore(level, i)}";
        }
    }
}
