using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>A tile in a list of teams: crest or flag, short name and strength.</summary>
public sealed class QuickMatchTeam : Button
{
    private const float RingWidth = 8;

    private static readonly Face Idle = Theme.Panel(Colour.White.Fade(0.1f), 22), Touched = Theme.Panel(Colour.White.Fade(0.2f), 22);
    private static readonly Face Marked = Theme.Panel(Theme.White, 22).Raised(18, 30, 0.4f), Ring = Theme.Panel(Theme.Sun, 28);

    private readonly Image logo = new();
    private readonly Text nameText, strength = new("", Theme.Figures(24)) { Left = 14, Top = 10, Alpha = 0.75f };
    private readonly Widget editedImg = new Plate(Theme.Disc(Theme.Azure) with { RimWidth = 3, Rim = Theme.White })
    {
        Right = 8, Top = 8, Width = 44, Height = 44, Children = { Widgets.Icon(Icons.Edit, 22) },
    };
    private readonly float crest;

    public QuickMatchTeam(Vector2 size)
    {
        (Width, Height, IsUpright, crest) = (size.X, size.Y, true, size.Y * 0.56f);
        nameText = new Text("", Theme.Display(size.X * 0.145f)) { Width = size.X - 40, Align = Align.Center };
        Children.Add(new Column(size.Y * 0.07f)
        {
            Children = { new Group { Width = size.X, Height = crest, Children = { logo } }, nameText },
        });
        Children.Add(strength, editedImg);
    }

    public TeamDefinition Team { get; private set; } = null!;

    public bool IsChosen
    {
        get;
        set
        {
            field = value;
            nameText.Colour = strength.Colour = value ? Theme.Ink : Theme.White;
        }
    }

    public bool TellsStrength { set => strength.Visible = value; }

    public void Setup(TeamDefinition team, bool edited)
    {
        (Team, Name, editedImg.Visible) = (team, "team " + team.ID, edited);
        bool isNation = team.Type == TeamType.Nation;
        (logo.Texture, logo.Height, logo.Bottom) = (team.Flag, isNation ? crest * 0.78f : crest, 0); // keeps the flag's corner clear of the number
        logo.Width = isNation ? logo.Height * 1.32f : crest;
        (nameText.Value, strength.Value) = (team.ShortName, $"{team.Stats.Overall}");
    }

    /// <summary>The selection frame is drawn around the ring of the chosen team, not over it.</summary>
    protected override Rect Outline => IsChosen ? Seen.Grow(RingWidth + 3) : Seen;

    protected override void Draw(Brush brush)
    {
        if (IsChosen) brush.Plate(Frame.Grow(RingWidth), Ring, Colour.White);
        brush.Plate(Frame, IsChosen ? Marked : IsHovered ? Touched : Idle, Colour.White);
    }
}
