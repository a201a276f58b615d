using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>Crest or flag, a short text above, the team's name, and its strength, which counts up to its value.</summary>
public sealed class QuickMatchSelectedTeam : Row
{
    private const float CountingTime = 0.25f; // seconds
    private const float CrestSize = 140;
    private const float FlagWidth = 140;
    /// <summary>Letters: a longer name of three words would need three lines.</summary>
    private const int LongName = 14;

    private readonly TextStyle usualName, smallName;
    private readonly Image logo = new() { Width = CrestSize, Height = CrestSize };
    private readonly Row rating;
    private readonly Text group = new("", Theme.Label()), strength = new("", new TextStyle(25, 700)), teamName, overall;

    public QuickMatchSelectedTeam(float nameRoom, float nameSize, bool fromRight = false) : base(26)
    {
        (usualName, smallName) = (Theme.Display(nameSize), Theme.Display(nameSize * 0.72f));
        teamName = new Text("", usualName) { Width = nameRoom, Height = nameSize * 1.5f, Align = fromRight ? Align.End : Align.Start };
        overall = new Counting { Width = 54, Align = Align.End };
        group.MaxWidth = nameRoom + 20; // slightly wider than the name, to keep the text large
        var words = new Column(3)
        {
            Width = nameRoom, Align = fromRight ? Align.End : Align.Start,
            Children = { group, teamName, (rating = new Row(8) { Children = { strength, overall } }) },
        };
        Children.Add(fromRight ? [words, logo] : [logo, words]);
    }

    /// <summary>False if all teams start equally strong.</summary>
    public bool TellsStrength { set => rating.Visible = value; }

    /// <summary>The text above the name.</summary>
    public string Above { set => group.Value = value; }

    /// <param name="above">For example "Your team". Null for the region.</param>
    public void Setup(TeamDefinition team, GameType competition = GameType.QuickMatch, string? above = null)
    {
        logo.Texture = TeamLooks.For(competition).Crest(team);
        logo.Height = team.Type == TeamType.Nation ? FlagWidth * 0.76f : CrestSize;
        group.Value = above ?? team.GetTypeName();
        string name = TeamNames.For(competition).Of(team);
        (teamName.Value, teamName.Style) = (name, name.Length > LongName && name.Count(' '.Equals) > 1 ? smallName : usualName);
        // In the club career, all teams of a league are nearly equal. That isn't their usual strength, so it has another name.
        strength.Value = Loc.Get(competition == GameType.RealCareer ? "label_strength_in_league" : "label_overall");
        ((Counting)overall).SetScoreAnimation(team.Stats.Overall);
    }

    /// <summary>A number that counts to its next value.</summary>
    private sealed class Counting() : Text("", Theme.Figures(34), Theme.Aqua)
    {
        private int from, to, told;
        private double began;

        public void SetScoreAnimation(int value)
        {
            (from, to, began) = (Canvas?.Root == null ? value : Shown, value, Now);
            Show();
        }

        private int Shown => from + (int)((to - from) * Math.Clamp((Now - began) / CountingTime, 0, 1));
        private void Show() => Value = $"{told = Shown}";

        protected override void Draw(Brush brush)
        {
            if (told != to) Show();
            base.Draw(brush);
        }
    }
}
