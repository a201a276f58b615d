using System.Globalization;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>After a match of the club career: what was earned, and the man of the match.</summary>
public sealed partial class GameResultWindow
{
    private const string GoalsFormat = "{0} ({1}x{2})", NameFormat = "{0} {1}";

    private readonly CoinLine matchResult = new(), goalsScored = new();
    private readonly CoinLine cleanSheet = new("result_cleansheet"), motm = new("stat_motm"), stadium = new("result_stadium");
    private readonly CoinLine total = new("label_total", isTotal: true);
    private readonly Image motmImage = new() { Width = 300, Height = 300 };
    private readonly Text motmName = new("", Theme.Display(38)) { Width = 380, Align = Align.Center };
    private Widget careerResults = null!;

    private CoinLine[] CoinLines => [matchResult, goalsScored, cleanSheet, motm, stadium, total];

    private Widget BuildCareer()
    {
        var figures = new Column { Height = 432 };
        foreach (StatisticRow row in careerStatistics) figures.Children.Add(row);
        var coins = new Column { Left = 0, Right = 0, Top = 12, Align = Align.Stretch };
        foreach (CoinLine line in CoinLines) coins.Children.Add(line);
        return careerResults = new Row(48)
        {
            Top = 420, Height = 432, Visible = false, Comes = From.Below.OneByOne,
            Children =
            {
                figures,
                new Plate(Theme.Panel(Theme.Ink.Fade(0.55f))) { Width = 660, Height = 432, Children = { coins } },
                new Column(14)
                {
                    Width = 380,
                    Children =
                    {
                        new Plate(Theme.Panel(Theme.White.Fade(0.12f))) { Width = 300, Height = 300, Children = { motmImage } },
                        motmName,
                    },
                },
            },
        };
    }

    private void ShowPay(Payslip pay)
    {
        matchResult.Set(pay.Result, Loc.Get(pay.ResultKey));
        int goals = pay.Goals / pay.PerGoal;
        goalsScored.Set(pay.Goals, string.Format(CultureInfo.InvariantCulture, GoalsFormat, Loc.Get("goals_scored"), goals, pay.PerGoal));
        cleanSheet.Set(pay.CleanSheet);
        motm.Set(pay.ManOfTheMatch);
        stadium.Set(pay.HomeStadium);
        total.Set(pay.Total);
        ShowBest(Database.Players?.GetTeamPlayerById(pay.BestPlayerId, pay.MyTeamId, pay.TheirTeamId), pay.MyTeamId);
    }

    private void ShowBest(TeamPlayerDefinition? best, int myTeamId)
    {
        motmName.Value = "";
        motmImage.Texture = null;
        if (best == null) return;
        (_, string first, string last) = best.TeamId == myTeamId
            ? TeamCustomizationProgress.Instance.NameOf(best) : (0, best.FirstName, best.LastName);
        motmName.Value = first.Length == 0 ? last : string.Format(CultureInfo.InvariantCulture, NameFormat, first, last);
        if (World.First<Game>()?.GetPlayerByID(best.PlayerId) is { } player
            && PlayerNameRender.GetMugShot(player.Get<FigureRenderer>(), out Texture? portrait))
            motmImage.Texture = portrait;
    }

    /// <summary>One after the other, the sum at the end.</summary>
    private void CountCoins()
    {
        CoinLine[] lines = CoinLines;
        for (int i = 0; i < lines.Length; i++)
        {
            lines[i].Animate(Change.Alpha, 0, 1, Theme.Small, delay: 0.3f + 0.22f * i);
            lines[i].Animate(Change.X, 50, 0, Theme.Standard, delay: 0.3f + 0.22f * i);
        }
    }

    private sealed class CoinLine : Widget
    {
        private readonly Text label, amount;

        public CoinLine(string key = "", bool isTotal = false)
        {
            Height = isTotal ? 84 : 64;
            label = new Text(key.Length > 0 ? Loc.Get(key) : "", Theme.Body(isTotal ? 36 : 29, isTotal ? 700 : 600)) { Width = 420 };
            amount = new Text("0", Theme.Figures(isTotal ? 46 : 34), Theme.Sun) { Width = 110, Align = Align.End };
            Children.Add(new Row(14) { Left = 32, Right = 32, Children = { label, amount, Widgets.Icon(Signs.Coin, 38) } });
        }

        public void Set(int coins, string? text = null)
        {
            if (text != null) label.Value = text;
            amount.Value = coins.ToString(CultureInfo.InvariantCulture);
            amount.Colour = coins > 0 ? Theme.Sun : Theme.Haze;
        }
    }
}
