using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>What one, two and three stars require, and the points they bring.</summary>
internal sealed class PratciseResultRequirements : Widget
{
    private readonly Text[] labels = [.. Enumerable.Range(0, 3).Select(_ => new Text("", Theme.Body(32)) { Grow = 1 })];
    private readonly Text[] points = [.. Enumerable.Range(0, 3).Select(_ => new Text("", Theme.Figures(36), Theme.Sun))];
    private readonly Plate[] plates = new Plate[3];

    public PratciseResultRequirements()
    {
        var rows = new Column(10) { Width = PracticeResultUI.Wide, Align = Align.Stretch };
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

    /// <param name="times">Multiplier for the points. 0 if there are none.</param>
    public void SetRanks(BaseChallengeDefinition level, int times)
    {
        for (int i = 0; i < labels.Length; i++)
        {
            LevelChallengeRank? rank = level.GetRank(i);
            (plates[i].Visible, points[i].Visible) = (rank != null, times > 0);
            if (rank == null) continue;
            labels[i].Value = level.WordsOf(rank);
            points[i].Value = $"+{times * BaseChallengeDefinition.GetRankScore(level, i)}";
        }
    }
}
