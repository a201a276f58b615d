using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>A player in a line-up, with the user's own name and number for him, if any.</summary>
public readonly record struct SquadMember(TeamPlayerDefinition Player, string Place, string Name, int Number, bool IsCaptain)
{
    private const string NoSurname = "Surname";

    /// <summary>The abbreviations of a team's positions, in the user's language and according to its formation.</summary>
    public static string[] PlacesOf(int teamId) => [.. AITeamFormation.Of(teamId).Positions.Select(p => Loc.Get($"place_{p.Role}", $"{p.Role}"))];

    public static IEnumerable<SquadMember> Of(int teamId)
    {
        int captain = Database.Players!.GetTeamCaptainId(teamId), index = 0;
        string[] places = PlacesOf(teamId);
        foreach (TeamPlayerDefinition player in Database.Players!.GetPlayersByTeamId(teamId))
        {
            (int number, string first, string last) = TeamCustomizationProgress.Instance.NameOf(player);
            if (last.Length == 0) last = NoSurname;
            string name = first.Length == 0 ? last : $"{first[0]}. {last}";
            yield return new SquadMember(player, places.ElementAtOrDefault(index++) ?? "", name, number, player.PlayerId == captain);
        }
    }
}

/// <summary>Eleven rows with position, name and number. Mirrored for the team on the right.</summary>
public sealed class SquadList : Column
{
    private const int Places = 11;

    private readonly QuickMatchRosterPlayer[] roster;

    public SquadList(float width, float rowHeight, bool fromRight = false)
    {
        (Width, Align) = (width, Align.Stretch);
        roster = [.. Enumerable.Range(0, Places).Select(i => new QuickMatchRosterPlayer(i, width, rowHeight, fromRight))];
        foreach (QuickMatchRosterPlayer row in roster) Children.Add(row);
    }

    public float RowHeight
    {
        set
        {
            foreach (QuickMatchRosterPlayer row in roster) row.Height = value;
        }
    }

    public void SetRoster(int teamId)
    {
        int index = 0;
        foreach (SquadMember member in SquadMember.Of(teamId))
            if (index < Places) roster[index++].Setup(member);
        for (; index < Places; index++) roster[index].Alpha = 0;
    }
}

/// <summary>One row of a <see cref="SquadList"/>.</summary>
public sealed class QuickMatchRosterPlayer : Plate
{
    private const string Captain = "<color=#FFD60A>(C)</color>";
    private const float PlaceWidth = 50, NumberWidth = 40, Gap = 10, Inset = 14;

    private static readonly Face Shaded = Theme.Panel(Theme.Ink.Fade(0.3f), 10), Plain = new(Colour.Clear);

    private readonly Text posText, nameText, numText;
    private readonly bool fromRight;

    public QuickMatchRosterPlayer(int index, float width, float height, bool fromRight) : base(index % 2 == 0 ? Shaded : Plain)
    {
        (Height, this.fromRight) = (height, fromRight);
        float letters = MathF.Min(26, height * 0.52f), nameWidth = width - PlaceWidth - NumberWidth - 2 * (Gap + Inset);
        posText = new Text("", Theme.Name(22), Theme.Aqua) { Width = PlaceWidth };
        nameText = new Text("", Theme.Name(letters, 600)) { Width = nameWidth, Align = fromRight ? Align.End : Align.Start };
        numText = new Text("", Theme.Figures(letters)) { Width = NumberWidth, Align = fromRight ? Align.Start : Align.End };
        posText.Align = fromRight ? Align.End : Align.Start;
        Row row = new(Gap) { Left = Inset, Right = Inset };
        row.Children.Add(fromRight ? [numText, nameText, posText] : [posText, nameText, numText]);
        Children.Add(row);
    }

    public void Setup(SquadMember member)
    {
        Alpha = 1;
        posText.Value = member.Place;
        nameText.Value = !member.IsCaptain ? member.Name : fromRight ? $"{Captain} {member.Name}" : $"{member.Name} {Captain}";
        numText.Value = $"{member.Number}";
    }
}
