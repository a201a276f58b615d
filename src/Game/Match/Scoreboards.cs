using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Writes the score everywhere: over the pitch before a kick-off, on the screens of the stadium, and in the result window, with the scorers.
/// </summary>
internal sealed class Scoreboards(Game game) : MatchPart(game)
{
    /// <summary>Keeps a scorer and his minutes on one line.</summary>
    private const char NeverBreaks = '\u00A0';

    private MatchScore Score => Game.Score;

    /// <summary>Over the pitch, each team's score is on the side that it defends.</summary>
    private (Team Left, Team Right) Ends => Game.EndsAreChanged ? (Game.TeamB, Game.TeamA) : (Game.TeamA, Game.TeamB);

    public void PaintOverPitch()
    {
        (Team left, Team right) = Ends;
        Screens.FieldOverlay.SetHomeTeam(Game.LogoOf(left), GoalsOf(left));
        Screens.FieldOverlay.SetAwayTeam(Game.LogoOf(right), GoalsOf(right));
        Screens.FieldOverlay.SetNames(NameOf(left), NameOf(right));
        bool isHome = GameInfo.Instance.HomeTeamIsPc;
        float attack = isHome == !Game.EndsAreChanged ? 1 : -1;
        if (!GameInfo.Instance.HasUser) attack = 0;
        Screens.FieldOverlay.SetAttack(attack);
        Screens.Score.SetAttack(isHome ? TeamSide.Home : TeamSide.Away, attack);
    }

    /// <summary>Shows the score again before each kick-off.</summary>
    public void ShowOverPitch()
    {
        Screens.ShowScoreOverPitch(true);
        UpdateOverlayScore();
    }

    private void UpdateOverlayScore()
    {
        Screens.FieldOverlay.SetHomeScore(GoalsOf(Ends.Left));
        Screens.FieldOverlay.SetAwayScore(GoalsOf(Ends.Right));
    }

    private int GoalsOf(Team team) => team == Game.TeamA ? Score.HomeScore : Score.AwayScore;

    public void ShowInStadium() => Game.World.First<StadiumScenery>()?.Screens.Show(
        Game.LogoOf(Game.TeamA), FieldCanvas.Figure(Score.HomeScore), FieldCanvas.Figure(Score.AwayScore), Game.LogoOf(Game.TeamB));

    private (string Letters, Colour Shirt) NameOf(Team team)
    {
        TeamDefinition its = Game.TeamSheets.Of(team);
        return (TeamNames.Here.Letters(its), its.Shirt(team.TeamSide));
    }

    public void NameScorers() => Screens.Result.SetScorers(ScorersOf(Game.HomeTeam), ScorersOf(Game.AwayTeam));

    /// <summary>One team's scorers in order, for example "Almagro 12', 71'  Own goal 80'".</summary>
    private string ScorersOf(Team team)
    {
        var lines = new List<(int Id, string Words)>();
        int earlier = GoalsOf(team) - Game.MatchStats.Scorers.Count(goal => goal.For == team.TeamSide);
        if (earlier > 0) lines.Add((0, string.Format(Loc.Get("goals_earlier"), earlier))); // the user joined during the match
        foreach ((int id, bool ownGoal, int minute, TeamSide lucky) in Game.MatchStats.Scorers)
        {
            if (lucky != team.TeamSide || Game.GetPlayerByID(id)?.Definition is not { } man) continue;
            string name = ownGoal ? Loc.Get("own_goal") : NameOf(man);
            int at = lines.FindIndex(line => line.Id == id);
            if (at < 0) lines.Add((id, $"{name} {minute}'")); else lines[at] = (id, $"{lines[at].Words}, {minute}'");
        }
        return string.Join("   ", lines.Select(line => line.Words.Replace(' ', NeverBreaks)));
    }

    /// <summary>"Almagro", or "P. Almagro" if another player of that name has scored in this match.</summary>
    private string NameOf(TeamPlayerDefinition man)
    {
        string last = TeamCustomizationProgress.Instance.NameOf(man).Last;
        bool hasNamesake = Game.MatchStats.Scorers.Any(goal => !goal.OwnGoal && goal.PlayerId != man.PlayerId
            && Game.GetPlayerByID(goal.PlayerId)?.Definition is { } other && TeamCustomizationProgress.Instance.NameOf(other).Last == last);
        return hasNamesake ? TeamCustomizationProgress.Instance.ShortNameOf(man) : last;
    }
}
